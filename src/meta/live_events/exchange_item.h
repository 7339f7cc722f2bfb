#pragma once

#include <functional>
#include <string>

#include "config/core/base_item.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"

class BaseButton;
class Image;
class Label;
class UIBaseItem;
struct ExchangeItemConfig;
struct ValueUserData;

/// An offer of an event's exchange: so much of the event's currency for a reward, a limited number of times a season.
class ExchangeItemController : public Object {
 public:
  void Init(int id, ValueUserData& userData, const ExchangeItemConfig& config, std::string source, ItemType spentsType,
            int spentId = 0);

  bool CanBuy() const;
  /// Also whether the player can pay.
  bool CanExchange() const;
  bool IsUnlock() const { return !OnUnlockPredicate || OnUnlockPredicate(); }
  /// How many are left, as the player reads it.
  std::string GetLimit() const;

  /// Asks first.
  void Buy();
  /// Takes note of exchanges that a popup has charged and granted.
  void Buy(int stack);
  /// Drops an exchange that was confirmed a moment ago.
  void CancelCts() { _cts.Cancel(); }

  int Id = 0;
  const ExchangeItemConfig* Config = nullptr;
  ValueUserData* UserData = nullptr;
  ItemList Rewards;
  ItemList AdditionRewards;  // what an exchange of many at once pays on top
  ItemPtr Spents;
  std::function<void()> SaveAction;
  std::function<void()> OnBuyAction;
  std::function<bool()> OnUnlockPredicate;
  std::function<int64_t()> SecondsLeft;  // of the season

 private:
  Task<> DelayRewardCurrency();

  std::string _source;
  CancelSource _cts;
};

/// The card of an offer.
class UIExchangeShopItem : public Component {
 public:
  virtual void OnClickButtonExchange();
  virtual void SetData(std::shared_ptr<ExchangeItemController> controller);
  virtual void Refresh();

  void OnStart() override;

 protected:
  std::shared_ptr<ExchangeItemController> _controller;
  Ref<Label> textLimit;

 private:
  Ref<Label> textTitle;
  Ref<Label> textSpent;
  Ref<Image> iconSpent;
  Ref<BaseButton> buttonExchange;
  Ref<SceneObject> goDeactive;
  Ref<UIBaseItem> uiItem;
  FIELDS(UIExchangeShopItem, textTitle, textLimit, textSpent, iconSpent, buttonExchange, goDeactive, uiItem)
};
