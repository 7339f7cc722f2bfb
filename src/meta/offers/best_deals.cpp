/*
 * Fills the shop's page of offers and draws each offer as a cell of a recycling list. A refresh
 * filters the controller's offers into datas and sorts them; the list then asks back for the
 * count, the size and the cell of an index, and the cell is bound to its offer through SetData.
 * Both button handlers of a cell read the offer stored there, so SetData has to come before a
 * press. Offers are shared with the controller, not copied, so turning off a notification in a
 * cell changes the controller's own object.
 */
#include "meta/offers/best_deals.h"

#include <algorithm>

#include "config/core/localize_utils.h"
#include "config/shop/offers.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/shop_record.h"
#include "domain/time/time_manager.h"
#include "foundation/helpers/app_scope.h"
#include "meta/offers/ui_bundle.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/iap_controller.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/playtest/gallery.h"
#include "platform/services/store_client.h"
#include "platform/ui/label.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/utils/item_rules.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"

REGISTER_COMPONENT(UIShopBestDealItem)
REGISTER_COMPONENT(UIShopBestDeal)

namespace {

// In seconds, the unit of NowInSeconds.
constexpr int64_t kPause = 2;  // between two presses on one offer
constexpr size_t kMostInShortList = 3;

}  // namespace

void UIShopBestDealItem::OnCreate() {
  buttonClick->AddListener(this, &UIShopBestDealItem::Buy);
  buttonTurnOffNoti->onClick.Subscribe(this, &UIShopBestDealItem::TurnOffNoti);
}

void UIShopBestDealItem::SetData(std::shared_ptr<BundleRuntime> offer) {
  data = std::move(offer);
  const BundleConfigItem& config = *data->Config();
  const std::string productId = data->ProductId();
  for (const Ref<Image>& image : icons) {
    ShowPart(image, !config.icon.empty());
    // The sprite loads on its own, so the texts and rewards below are filled in without waiting
    // for it.
    if (!config.icon.empty()) Utils::ShowSprite(image, Utils::GetSpriteAtlasMainMenu(config.icon)).Forget();
  }
  // Without a configured background the images stay as they are, whereas a missing icon hides its
  // images.
  if (!config.background.empty()) {
    for (const Ref<Image>& image : background) {
      Utils::ShowSprite(image, Utils::GetSpriteAtlasMainMenu(config.background)).Forget();
    }
  }
  textProfit->SetText(OfferProfit(config.profit));
  // Only the first title is written. The template must have at least one, or at throws.
  textTitles.at(0)->SetText(LocalizeUtils::GetProductName(productId));
  textPrice->SetText(StoreClient().PriceText(productId));
  textLimit->SetText(LocalizeUtils::GetLocalizeCommon("limit", {1, 1}));

  const ItemList rewards = data->Rewards();
  // Three rewards still go into the short list, four into the long one. Both parents are switched
  // each time, because a reused cell may have shown the other list before.
  const bool isLong = rewards.size() > kMostInShortList;
  ShowPart(ListBaseItem->GetTransform().Parent(), !isLong);
  ShowPart(ListBaseItemLong->GetTransform().Parent(), isLong);
  (isLong ? ListBaseItemLong : ListBaseItem)->SetData(rewards);

  ShowOfferTime(TimeRemain, data->GetTimeRemain(), TimeRemainFormatType::AutoFull);
  noti->SetData(productId);
  ShowPart(buttonTurnOffNoti, data->CanShowNotiInShop());
}

void UIShopBestDealItem::Buy() {
  const int64_t now = TimeManager::Instance().NowInSeconds();
  const std::string productId = data->ProductId();
  // A press at second 100 sets timeClick to 102, so presses at 100 and 101 are ignored and one at
  // 102 goes through. The product is compared too, since a reused cell may hold another offer by
  // then, which can be bought at once.
  if (now < timeClick && productIdClick == productId) return;
  timeClick = now + kPause;
  productIdClick = productId;
  Utils::PurchaseWithId(productId);
}

void UIShopBestDealItem::TurnOffNoti() {
  // The offer changes first, so that the badge is refreshed against the new state.
  data->TurnOffNotiInShop();
  noti->Refresh();
  ShowPart(buttonTurnOffNoti, false);
}

void UIShopBestDeal::Inject(Scope& scope) { iapController = scope.Resolve<IAPController>(); }

Task<> UIShopBestDeal::Refresh() {
  // A hidden page keeps its old datas until it is refreshed while active.
  if (!Owner().IsActive()) return {};
  datas.clear();
  std::ranges::copy_if(iapController->BundleRuntimes, std::back_inserter(datas),
                       [](const auto& offer) { return offer->CanShowBundleInShop(); });
  // The order follows the configured priority; the price plays no part.
  Utils::ExchangeSortBy(datas, [](const auto& offer) { return offer->Config()->priority; });
  empty->SetActive(datas.empty());
  // The first refresh attaches this page as the delegate, later ones reload. datas must be
  // complete before either, since the list takes its number of cells from it.
  scrollRect->Delegate() ? scrollRect->ReloadData() : scrollRect->SetDelegate(this);
  return {};
}

Task<Ref<ListCell>> UIShopBestDeal::GetCellView(Ref<RecyclingList> list, int dataIndex) {
  // Held by its own pointer across the wait below, during which a refresh may clear datas.
  const std::shared_ptr<BundleRuntime> offer = datas.at(dataIndex);
  const std::string key = offer->Config()->prefabBestDealName;
  // Each offer names its own template, which has to be loaded before the list can build a cell
  // from it. The wait ends if the page is destroyed.
  co_await Assets::Fetch(key).WithCancellation(DestroyToken());
  const Ref<UIShopBestDealItem> cell = list->GetCellView<UIShopBestDealItem>(key);
  cell->SetData(offer);
  co_return cell;
}

GALLERY(BestDeals) {
  AddInMenu(gallery, "offers/BestDeals", [](Playtest&) {
    Scope& scope = *Global<AppScope>().scope;
    // The records are set before the conditions are checked, so that the check sees them.
    PlayerData::Manager().AnalyticsRoamingData->openChestGold = 30;
    PlayerData::Manager().ShopRoammingData->GetBundleUserData("bundle_keys").isFirstShowPopup = true;
    scope.Resolve<IAPController>()->CheckConditionBundle();
    const Ref<Transform> menu = ScreenNavigator::ContainerManager()->GetScreen()->GetTransform();
    Instantiate<UIShopBestDeal>("UIShopBestDeal.prefab", {.parent = menu, .scope = &scope})->Refresh().Forget();
  });
}
