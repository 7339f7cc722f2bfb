/*
 * Carries out an event's exchange offers and draws their cards. A tap calls Buy, which asks the
 * player; a yes starts DelayRewardCurrency, which waits briefly, checks again, then counts,
 * charges and grants. The count lives in the record behind UserData, which the card reads for what
 * is left. Init has to run and SecondsLeft has to be set before an offer is used.
 */
#include "meta/live_events/exchange_item.h"

#include "config/core/item_texts.h"
#include "config/core/localize_utils.h"
#include "config/rewards/reward_lists.h"
#include "domain/records/value_user_data.h"
#include "domain/rewards/currency_operations.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "platform/core/wait.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/popup_utility.h"

REGISTER_COMPONENT(UIExchangeShopItem)

namespace {

constexpr float kPause = 0.2f;  // in which leaving the shop still takes the exchange back

}  // namespace

void ExchangeItemController::Init(int id, ValueUserData& userData, const ExchangeItemConfig& config, std::string source,
                                  ItemType spentsType, int spentId) {
  Id = id;
  // The record and config are kept by address, so both must outlive this offer or be replaced by
  // another Init.
  UserData = &userData;
  Config = &config;
  _source = std::move(source);
  Rewards = Utils::ConvertBaseItem(config.rewards);
  Spents = MakeItem(spentsType, config.spentAmount, spentId);
}

bool ExchangeItemController::CanBuy() const { return SecondsLeft() > 0 && UserData->value < Config->limit; }

bool ExchangeItemController::CanExchange() const {
  return CanBuy() && PlayerDataCurrencyExtension::CanSpentCurrency(*Spents);
}

std::string ExchangeItemController::GetLimit() const {
  return LocalizeUtils::GetLocalizeCommon("limit", {Config->limit - UserData->value, Config->limit});
}

void ExchangeItemController::Buy() {
  if (!CanBuy() || !PopupUtility::CanSpentCurrency(Spents)) return;
  PopupUtility::ShowPopupConfirmYesNo(
      LocalizeUtils::GetLocalizeCommon("confirm", {LocalizeUtils::GetTitle(*Spents)}),
      LocalizeUtils::GetLocalizeEvent("buy_exchange_shop_desc"),
      [self = Ref(this)] {
        if (self) self->DelayRewardCurrency().Forget();
      },
      [] {});
}

Task<> ExchangeItemController::DelayRewardCurrency() {
  // Nothing has been charged or counted during the pause, so CancelCts has nothing to undo.
  co_await Delay(kPause, _cts.Renew() | DestroyToken());
  // An earlier exchange may have been completed since this one was asked for.
  if (!CanExchange()) co_return;
  // Listeners to the payment might let go of the offer; the shared pointer keeps it alive to the
  // last line.
  const auto keep = shared_from_this();
  ++UserData->value;  // First, because the shop shows what is left of the offer as it hears of the payment.
  Utils::SettlePrice({Spents}, _source);
  Utils::AddRewards(Rewards, _source);
  if (OnBuyAction) OnBuyAction();
  if (SaveAction) SaveAction();
}

void ExchangeItemController::Buy(int stack) {
  // The limit is not tested here, so the caller has to keep stack within what is left.
  UserData->value += stack;
  if (OnBuyAction) OnBuyAction();
  if (SaveAction) SaveAction();
}

void UIExchangeShopItem::OnStart() {
  buttonExchange->AddListener(this, [this] { OnClickButtonExchange(); });
}

void UIExchangeShopItem::OnClickButtonExchange() { _controller->Buy(); }

void UIExchangeShopItem::SetData(std::shared_ptr<ExchangeItemController> controller) {
  _controller = std::move(controller);
  Refresh();
}

void UIExchangeShopItem::Refresh() {
  // The card shows the first reward alone, and at(0) needs the offer to have one.
  const ItemPtr& reward = _controller->Rewards.at(0);
  uiItem->SetData(reward).Forget();
  textTitle->SetText(LocalizeUtils::GetTitle(*reward));
  textLimit->SetText(_controller->GetLimit());
  ShowPrice(textSpent, _controller->Spents);
  Utils::ShowSprite(iconSpent, Utils::GetIcon(*_controller->Spents)).Forget();
  // CanBuy leaves the balance out, so an offer the player cannot afford is not marked.
  goDeactive->SetActive(!_controller->CanBuy());
}
