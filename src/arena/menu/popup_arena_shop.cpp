/*
 * Lists the configured exchange offers as rows in a scroll view and lets the player buy them.
 * Initialize reads the controller from the arguments and starts RefreshUI, which builds the rows
 * while the list is empty and then paints them. A purchase or a clearing of purchases repaints the
 * same rows. Row i shows offer i of `exchangeShopItems`, so the two must stay in the same order
 * and of matching length.
 */
#include "arena/menu/popup_arena_shop.h"

#include <algorithm>

#include "arena/season/arena_mode_controller.h"
#include "config/modes/arena_table.h"
#include "foundation/logging/debug.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "server/cloud/cloud_routes.h"
#include "server/cloud/cloud_transport.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIArenaExchangeItem)
REGISTER_COMPONENT(PopupArenaShop)

// An offer

void UIArenaExchangeItem::OnStart() {
  UIBaseItem::OnStart();
  buyButton->AddListener(this, [this] {
    if (onBuy) onBuy();
  });
}

void UIArenaExchangeItem::SetCost(int cost) { ShowPrice(costTxt, MakeItem(ItemType::ExchangeShop, cost)); }

// A negative count is shown as 0 and treated as sold out. With a limit of 3 and 5 recorded
// purchases, `left` is -2: the label says 0, the row is marked and its button is off.
void UIArenaExchangeItem::SetBuyLimit(int left) {
  buyLimitTxt->SetText(Format(buyLimitFormat.Text(), std::max(left, 0)));
  SetActiveClaimAndBlack(left < 1);
  buyButton->SetActiveButton(left >= 1);
}

// The popup

void PopupArenaShop::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  Resolver = scope;
}

void PopupArenaShop::OnStart() {
  BasePopup::OnStart();
  ShowPart(clearShop, false);
  clearShop->AddListener(this, [this] { ClearPurchases().Forget(); });
}

Task<> PopupArenaShop::Initialize(Args args) {
  args.Read(_controller);
  // Runs on its own, so the popup does not wait for its rows. `_controller` has to be read before,
  // because building and painting both go through it.
  RefreshUI().Forget();
  return BasePopup::Initialize(args);
}

Task<> PopupArenaShop::RefreshUI() {
  try {
    if (m_AllItemExchanges.empty()) co_await WhileLoading(CreateItem());
    co_return RefreshShop();
  } catch (const std::exception& error) {
    Debug::LogError(fmt::format("## Failed to instantiate item with exception: {}", error.what()));
  }
  // Reached after an exception alone, since the successful path returns inside the try block.
  Close();
}

Task<> PopupArenaShop::CreateItem() {
  // The rows are created from the key without waiting, so the asset is loaded before the loop.
  co_await Assets::Fetch(itemAsset.key);
  for (size_t i = 0; i < _controller->ArenaConfig->exchangeShopItems.size(); ++i) {
    m_AllItemExchanges.push_back(Instantiate<UIArenaExchangeItem>(
        itemAsset.key, {.parent = scrollRect->content->GetTransform(), .scope = Resolver.Get()}));
  }
}

void PopupArenaShop::RefreshShop() {
  for (size_t i = 0; i < m_AllItemExchanges.size(); ++i) {
    Refresh(*m_AllItemExchanges[i], _controller->ArenaConfig->exchangeShopItems.at(i));
  }
}

void PopupArenaShop::Refresh(UIArenaExchangeItem& row, const ArenaExchangeShopItem& offer) {
  const int left =
      offer.buyLimit - _controller->ExchangeShopController->GetExchangeShopUserData(offer.exchangeId).value;
  row.SetData(offer.GetBaseItem()).Forget();
  row.SetCost(offer.coinCost);
  row.SetBuyLimit(left);
  // The action holds its own copies of the offer and the count, which go stale after a purchase.
  // The RefreshShop that follows one therefore gives each row a new action. `self` guards against
  // a popup that is gone when the answer arrives.
  row.SetBuyAction([this, offer, left] {
    if (left < 1) return;
    _controller->ExchangeShopController->ExchangeItem(offer, [self = Ref(this)] {
      if (self) self->RefreshShop();
    });
  });
}

Task<> PopupArenaShop::ClearPurchases() {
  co_await AzureFunctionAPI::PostAzureFunction(
      AzureFunctionsUtility::GetEndPointUrl(CloudRoutes::Developer::kClearExchangeShop.path),
      std::to_string(_controller->UserServerData()->UID));
  // Read after the request, so that the record changed is the one in use by now.
  const auto record = _controller->UserServerData();
  record->ExchangeShop = {};
  Resolver->Resolve<UserModelsServices>()->UpdateArenaUserDataLocal(*record);
  RefreshShop();
}
