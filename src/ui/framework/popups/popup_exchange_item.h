#pragma once

#include "config/core/base_item.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;
class Label;
class Slider;
class UIListBaseItem;
class UIResourceItem;

/// The argument of "PopupExchangeItem": the terms of one exchange.
struct PopupExchangeDataSource {
  ItemPtr source;  // the currency that is paid
  ItemPtr result;
  int price = 0;
  int maxBuy = 0;
  std::string sourceTracking;
  /// With the number of exchanges that were made.
  std::function<void(int)> OnBuyStack;
  ItemList additionRewardsExchange;
  std::optional<int64_t> secondsLeft;  // of the season that the offer belongs to
};

/// Trades a currency for rewards, as many times as the player chooses.
class PopupExchangeItem : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void OnStart() override;

 private:
  /// What so many exchanges cost and give.
  ItemPtr Cost(int count) const;
  ItemList Rewards(int count) const;
  void SetCount(int count);
  void Exchange();

  Ref<UIResourceItem> m_SourceItem;
  Ref<UIListBaseItem> m_ResultItem;
  Ref<Slider> m_Slider;
  Ref<Label> m_Quantity;
  Ref<BaseButton> m_ExchangeBtn;
  Ref<BaseButton> m_SubtractExchangeBtn;
  Ref<BaseButton> m_PlusExchangeBtn;
  Ref<UIResourceItem> m_CostItem;
  FIELDS(PopupExchangeItem, m_SourceItem, m_ResultItem, m_Slider, m_Quantity, m_ExchangeBtn, m_SubtractExchangeBtn,
         m_PlusExchangeBtn, m_CostItem)
  int m_CurrentExchange = 0;
  int m_MaxExchange = 0;
  int m_MinExchange = 0;
  PopupExchangeDataSource data;
};
