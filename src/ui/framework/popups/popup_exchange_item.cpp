/*
 * Lets the player choose how many times to trade one item for others, then pays and grants.
 * Initialize works out the limits from the stock and the price, and after that the slider and both
 * step buttons go through SetCount, which keeps the count in range and redraws everything.
 * Exchange closes the popup, pays, and only then adds the rewards and calls the buyer's callback.
 */
#include "ui/framework/popups/popup_exchange_item.h"

#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/rewards/rewards.h"
#include "platform/ui/label.h"
#include "platform/ui/slider.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/currency/resource_item.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/seasonal_window.h"

namespace {

constexpr int kMostAtOnce = 100;

// Passes on the key, type and branch only; an instance's uniqueKey is not carried over.
ItemPtr Plain(const BaseItem& item, int64_t quantity) {
  return std::make_shared<BaseItem>(item.DbKey, quantity, item.ItemType, item.BranchType);
}

ItemPtr CopyOf(const BaseItem& item, int64_t quantity) {
  // Items are shared pointers, so the quantity is written to a clone. The original must keep its
  // amount for one exchange.
  const ItemPtr copy = item.Clone();
  copy->Quantity = quantity;
  return copy;
}

}  // namespace

void PopupExchangeItem::OnStart() {
  m_ExchangeBtn->AddListener(this, &PopupExchangeItem::Exchange);
  m_Slider->onValueChanged.Subscribe(this, [this](float value) { SetCount(static_cast<int>(value)); });
  m_SubtractExchangeBtn->AddListener(this, [this] { SetCount(m_CurrentExchange - 1); });
  m_PlusExchangeBtn->AddListener(this, [this] { SetCount(m_CurrentExchange + 1); });
}

Task<> PopupExchangeItem::Initialize(Args args) {
  // Without arguments the data already held is used, and the check below rejects it if it is
  // incomplete.
  if (!args.Empty()) data = args.Get<PopupExchangeDataSource>(0);
  if (!data.source || !data.result) throw std::invalid_argument("An exchange needs something to pay and to give");

  const int64_t stock =
      PlayerData::Manager().CurrencyRoammingData->GetCurrency(data.source->ItemType, data.source->DbKey).value;
  m_SourceItem->SetData(CopyOf(*data.source, stock));
  ItemList offered{data.result->Clone()};
  offered.insert(offered.end(), data.additionRewardsExchange.begin(), data.additionRewardsExchange.end());
  m_ResultItem->SetData(std::move(offered));

  // The smallest limit wins: maxBuy 30, the cap of 100 and a stock of 250 at price 20 give min(30,
  // 100, 12) = 12. A price of 0 gives 0 and avoids a division by zero.
  m_MaxExchange = std::min({data.maxBuy, kMostAtOnce, data.price == 0 ? 0 : static_cast<int32_t>(stock) / data.price});
  // This is 0 unless the maximum is negative. It keeps the minimum from exceeding the maximum,
  // which std::clamp in SetCount requires.
  m_MinExchange = std::min(m_MaxExchange, 0);
  m_Slider->SetRange(m_MinExchange, m_MaxExchange);
  SetCount(m_MinExchange);
  if (data.secondsLeft) CloseWithSeason(this, *data.secondsLeft).Forget();
  return BasePopup::Initialize(std::move(args));
}

void PopupExchangeItem::SetCount(int count) {
  m_CurrentExchange = std::clamp(count, m_MinExchange, m_MaxExchange);
  ShowPart(m_PlusExchangeBtn, m_CurrentExchange < m_MaxExchange);
  ShowPart(m_SubtractExchangeBtn, m_CurrentExchange > m_MinExchange);
  m_Quantity->SetText(std::to_string(m_CurrentExchange));
  // Set without notifying, because the slider's listener calls SetCount again.
  m_Slider->SetValueWithoutNotify(m_CurrentExchange);
  // The quantity in the view's data is that of one exchange, so 5 shows as 15 at a count of 3.
  // Only the text is set here; changing the data would multiply it again at the next step.
  m_ResultItem->OnUpdate([&](IBaseItem& view) { view.SetTextQuantity(m_CurrentExchange * view.Data->Quantity); });
  m_CostItem->SetData(CopyOf(*data.source, Cost(m_CurrentExchange)->Quantity));
}

// Widened before multiplying: 100 times a price of 30,000,000 is 3,000,000,000, too much for a
// 32-bit int.
ItemPtr PopupExchangeItem::Cost(int count) const { return Plain(*data.source, int64_t{count} * data.price); }

ItemList PopupExchangeItem::Rewards(int count) const {
  ItemList rewards{Plain(*data.result, count * data.result->Quantity)};
  for (const ItemPtr& extra : data.additionRewardsExchange) rewards.push_back(CopyOf(*extra, count * extra->Quantity));
  return rewards;
}

void PopupExchangeItem::Exchange() {
  // Kept in a local, because the member is set to 0 before the payment uses the count.
  const int count = m_CurrentExchange;
  if (count < 1)
    return PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeCommon("event_star_require_min")).Forget();

  // So that a second tap, while the popup waits its turn to close, cannot pay again.
  m_CurrentExchange = 0;
  Close();
  // If the payment fails, the popup is already closing, and neither the rewards nor the callback
  // follow.
  if (!PopupUtility::Pay(Cost(count), data.sourceTracking)) return;
  Utils::AddRewards(Rewards(count), data.sourceTracking);
  if (data.OnBuyStack) data.OnBuyStack(count);
}

REGISTER_COMPONENT(PopupExchangeItem)
