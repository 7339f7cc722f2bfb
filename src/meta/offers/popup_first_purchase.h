#pragma once

#include "config/core/config_constants.h"
#include "meta/notifications/notify_item.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;
class Label;
class UIListBaseItem;
class UIListSkeletonHero;

/// The gift that comes with a first purchase. Its argument is the number of the gift.
class PopupFirstPurchase : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void OnCreate() override;
  int ABValue() const { return abValue; }

 private:
  void Refresh();
  void Claim();
  void GoToStarterPacks();

  Ref<UIListBaseItem> m_ListRewardItem;
  Ref<BaseButton> m_ClaimButton;
  Ref<BaseButton> m_GotoStartPackButton;
  Ref<Label> description;
  FIELDS(PopupFirstPurchase, m_ListRewardItem, m_ClaimButton, m_GotoStartPackButton, description)

  int abValue = 0;
};

/// Shows the hero that the gift brings, if it brings one.
class FirstPurchaseHeroABTest : public Component, public IDecorator {
 public:
  Task<> Setup(Ref<Component> source, CancelToken token) override;

 private:
  Ref<UIListSkeletonHero> skeletonHero;
  std::string animationRun = "appear";
  std::string animationIdle = "idle";
  FIELDS(FirstPurchaseHeroABTest, skeletonHero, animationRun, animationIdle)
};

class IRemoteConfigService;

/// Opens the popup of the gift that the remote config has chosen.
Task<> OpenFirstPurchase(Ref<IRemoteConfigService> remoteConfig);

/// Opens the gift of the first purchase, at long intervals, until it was claimed.
class NotifyPopupFirstPurchase : public Object, public INotifyPopup {
 public:
  explicit NotifyPopupFirstPurchase(Ref<IRemoteConfigService> remoteConfig) : remoteConfig(std::move(remoteConfig)) {}
  int Priority() const override { return ConfigConstants::PriorityShow_First_Purchase(); }
  Task<> Action() override;

 private:
  Ref<IRemoteConfigService> remoteConfig;
};
