/*
 * Fills its slots with gem offers from the shop table; a click closes the popup and then starts
 * the purchase.
 */
#include "ui/battle/results/popup_buy_gem_revive.h"

#include "config/core/config_utils.h"
#include "config/shop/shop_table.h"
#include "ui/framework/items/shop_pack_items.h"
#include "ui/framework/utils/service_utils.h"

REGISTER_COMPONENT(PopupBuyGemRevive)

namespace {

constexpr size_t kFirstBattleOffer = 6;  // those before it are the shop's own

}  // namespace

Task<> PopupBuyGemRevive::Initialize(Args args) {
  _onClose = args.GetOr<std::function<void()>>(0, {});
  Refresh();
  return BasePopup::Initialize(args);
}

void PopupBuyGemRevive::Refresh() {
  const auto& offers = ConfigUtils::GetDatabase<ShopScriptableObject>()->gems;
  for (size_t index = 0; index < gems.size(); ++index) {
    // Slot 0 takes offer 6 and slot 1 offer 7, so the table needs six offers more than there are
    // slots.
    gems[index]->SetData(offers.at(kFirstBattleOffer + index), [this](const auto& offer) { HandleOnClickGem(offer); });
  }
}

void PopupBuyGemRevive::HandleOnClickGem(const RawIapConfigItem& offer) {
  Close();
  Utils::PurchaseWithId(offer.productId);
}

void PopupBuyGemRevive::DidPopExit(Args args) {
  BasePopup::DidPopExit(args);
  // Runs whether or not an offer was clicked; PopupRevive uses it to start its countdown again.
  if (_onClose) _onClose();
}
