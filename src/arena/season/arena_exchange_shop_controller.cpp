/*
 * Sells arena offers for coins by sending a purchase claim to the server. ExchangeItem checks the
 * connection and the price and asks the player; a yes runs Confirm, which calls BuyExchangeShop
 * and then the caller's callback. Offers come from the config table, while purchase counts come
 * from the arena record, which may be null. Inject has to run first, because the other methods
 * work through the references it resolves.
 */
#include "arena/season/arena_exchange_shop_controller.h"

#include "arena/season/arena_mode_controller.h"
#include "config/core/config_utils.h"
#include "config/core/item_texts.h"
#include "config/core/localize_utils.h"
#include "meta/claims/server_claims.h"
#include "platform/core/scope.h"
#include "ui/framework/popup_utility.h"

namespace {

ItemPtr PriceOf(const ArenaExchangeShopItem& offer) { return MakeItem(ItemType::ExchangeShop, offer.coinCost); }

}  // namespace

void ArenaExchangeShopController::Inject(Scope& scope) {
  arena = scope.Resolve<ArenaModeController>();
  users = scope.Resolve<UserModelsServices>();
  claims = scope.Resolve<ServerClaims>();
}

bool ArenaExchangeShopController::CanAsk() const {
  // An admin is turned away before the connection is checked.
  return !users->IsAdmin() && PopupUtility::ConnectInternet(true, true);
}

const ArenaExchangeShopItem* ArenaExchangeShopController::GetExchangeShopConfig(int id) const {
  return FindRow(ConfigUtils::GetDatabase<ArenaPvPConfig>()->exchangeShopItems, &ArenaExchangeShopItem::exchangeId, id);
}

UserValueData ArenaExchangeShopController::GetExchangeShopUserData(int id) const {
  const auto record = users->ArenaData;
  // A missing record reads as zero purchases. BuyExchangeShop therefore tests the record itself
  // instead of relying on this.
  return record ? record->ExchangeShop.GetUserValue(id) : UserValueData{id, 0};
}

void ArenaExchangeShopController::ExchangeItem(const ArenaExchangeShopItem& itemData,
                                               std::function<void()> onConfirmExchange) {
  const ItemPtr price = PriceOf(itemData);
  if (!PopupUtility::ConnectInternet(true, true) || !PopupUtility::CanSpentCurrency(price)) return;
  // The answer comes later, so the handler keeps the offer's id and not the reference to itemData.
  PopupUtility::ShowPopupConfirmYesNo(
      LocalizeUtils::GetLocalizeCommon("confirm", {LocalizeUtils::GetTitle(*price)}),
      LocalizeUtils::GetLocalizeEvent("buy_exchange_shop_desc"),
      [self = Ref(this), id = itemData.exchangeId, onConfirmExchange] {
        if (self) self->Confirm(id, onConfirmExchange).Forget();
      },
      [] {});
}

Task<> ArenaExchangeShopController::Confirm(int id, std::function<void()> onConfirmExchange) {
  // Stopping here skips the callback too, while a stop inside BuyExchangeShop still reaches it.
  if (!CanAsk()) co_return;
  co_await BuyExchangeShop(id);
  if (onConfirmExchange) onConfirmExchange();
}

Task<> ArenaExchangeShopController::BuyExchangeShop(int id) {
  if (!CanAsk()) co_return;
  const auto record = users->ArenaData;
  const ArenaExchangeShopItem* offer = GetExchangeShopConfig(id);
  // With a limit of 3, a count of 2 passes and a count of 3 stops. These exits come before the
  // loading sign is shown, so they need not hide it.
  if (!record || !offer || record->ExchangeShop.GetUserValue(id).value >= offer->buyLimit) co_return;

  co_await PopupUtility::SetActiveMiniLoading(true);
  const ResponsePtr reply = co_await claims->Make(
      kPurchaseClaim, ToJson(ArenaRequestBuyExchageShop{
                          .UID = record->UID, .IdExchangeShop = id, .ExchangeShopCoin = offer->coinCost}));
  // The player may have spent the coins on another device.
  if (reply && reply->IsRefused) co_await arena->RefetchRecord();
  co_await PopupUtility::SetActiveMiniLoading(false);
  if (!ServerClaims::HasAnswer(reply) || reply->IsSuccess) co_return;
  // The general error appears only if the price can still be paid; otherwise the lack of coins is
  // the reason.
  if (PopupUtility::CanSpentCurrency(PriceOf(*offer))) PopupUtility::SomethingWentWrong();
}
