#pragma once

#include "config/core/base_item.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"
#include "ui/framework/widgets/second_ticker.h"

class Button;
class IGameData;
class Image;
class Label;

/// The balance of one currency in a bar, which redraws it. Its plus button leads to where more can be had, and
/// is gone where there is no such place.
class UICurrencyItem : public Component {
 public:
  virtual void RefreshUI();
  void SetId(int newId);

  void Inject(Scope& scope) override;
  void OnCreate() override;
  void OnStart() override { LoadIcon().Forget(); }
  void OnEnable() override;

 protected:
  bool isStarted = false;

 private:
  Task<> LoadIcon();
  void GetMore() const;

  bool IsTruncateFormateQuantity = true;
  Ref<Label> textQuantity;
  Ref<Image> icon;
  Ref<Button> buttonItem;
  Ref<Button> buttonItemShop;
  ItemType itemType = ItemType::Gem;
  int id = 0;  // that of the running star event, for its currencies, unless another is set
  FIELDS(UICurrencyItem, IsTruncateFormateQuantity, textQuantity, icon, buttonItem, buttonItemShop, itemType, id)
  Ref<IGameData> gameData;
  bool isIdSet = false;
};

/// The energy, and the time to its next point. Energy comes back only here: all that is due is granted at once.
class UIEnergyItem : public UICurrencyItem {
 public:
  static int MaximumEnergy();

  void Refresh();
  void RefreshUI() override;

  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override { countdown.Stop(); }
  void OnAppFocus(bool focused) override;

 private:
  /// Tells whether a whole period had passed.
  static bool UpdateStamina();
  void UpdateUIStamina();
  void IUpdateCooldowStamina();

  Ref<Label> textTime;
  Ref<Image> imageTime;
  FIELDS(UIEnergyItem, textTime, imageTime)
  float _currentTime = 0;  // seconds to the next point
  SecondTicker countdown;
};

/// Keeps the currency items below it up to date.
class UICurrency : public Component {
 public:
  void Refresh() { RefreshUI(); }
  void RefreshUI();

  void OnBind() override { items = GetComponentsInChildren<UICurrencyItem>(Inactive::Include); }
  void OnStart() override;
  void OnEnable() override;

 private:
  std::vector<Ref<UICurrencyItem>> items;
  bool isStart = false;
};
