#pragma once

#include "config/core/base_item.h"
#include "platform/assets/string_tables.h"
#include "platform/data/asset_ref.h"
#include "platform/math/color.h"
#include "ui/framework/widgets/second_ticker.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;
class Label;
class QuestManager;

/// What the scouts have gathered since the last claim. It goes on filling while it is open.
class PopupIdleChest : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void DidPopExit(Args args) override;
  void Inject(Scope& scope) override;
  void OnCreate() override;
  void OnAppPause(bool paused) override { OnAppFocus(!paused); }
  void OnAppFocus(bool focused) override;

 private:
  static constexpr const char* MAX_HUNT_TIME_FORMAT = "24:00:00";

  void Refresh();
  void Tick();
  /// The time that the scouts are out, and the one until a new claim.
  void WarmUpHunt();
  void CooldownNextClaim();
  void RefreshClaimable();
  void ShowClaimable(bool isReady);
  void RefreshBadge();
  void RefreshMaxTimeBadge();
  const ItemList& GenerateDueRewards() const;
  void RepaintRewards(const ItemList& rewards);
  void OnClaim();
  void OnQuickHunt();

  Ref<Label> huntWarmUpTime;
  Ref<Label> claimableCooldownTime;
  Ref<SceneObject> readyToClaimGo;
  Ref<SceneObject> cooldownGo;
  Ref<Label> coinsPerHour;
  Ref<Label> expsPerHour;
  LocalizedString unitPerHour;
  Ref<Transform> rewardContainer;
  AssetRef itemTemplate;
  Ref<SceneObject> empty;  // shows while there is nothing to claim
  Ref<BaseButton> claimButton;
  Ref<BaseButton> quickHuntButton;
  Ref<SceneObject> quickHuntNotice;
  Ref<SceneObject> maxTimeNotice;
  Color smallTimeColor = Color::kWhite;
  Color claimableTimeColor = Color::kGreen;
  Color maxTimeColor = Color::kRed;
  LocalizedString avaiableIn;
  LocalizedString huntedTimeKey;
  FIELDS(PopupIdleChest, huntWarmUpTime, claimableCooldownTime, readyToClaimGo, cooldownGo, coinsPerHour, expsPerHour,
         unitPerHour, rewardContainer, itemTemplate, empty, claimButton, quickHuntButton, quickHuntNotice,
         maxTimeNotice, smallTimeColor, claimableTimeColor, maxTimeColor, avaiableIn, huntedTimeKey)

  SecondTicker ticker;
  int64_t shownIntervals = 0;  // the full ones at the last refresh
  bool isCoolingDown = false;
  Ref<QuestManager> questManager;
};
