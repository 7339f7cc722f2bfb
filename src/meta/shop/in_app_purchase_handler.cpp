#include "meta/shop/in_app_purchase_handler.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/quests/quest_types.h"
#include "config/shop/iap_product_ids.h"
#include "config/shop/shop_table.h"
#include "domain/cloud/cloud_save.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/player/until_stored.h"
#include "domain/records/analytics_record.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/rewards.h"
#include "meta/quests/quest_manager.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/scene/scenes.h"
#include "platform/services/attribution_client.h"
#include "platform/storage/preferences.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/windows/game_data_access.h"

REGISTER_COMPONENT(InAppPurchaseHandler)

namespace {

constexpr const char* kPreference = "PendingProducts";
constexpr float kRestoreDelay = 3;

auto Transaction(const std::string& id) {
  return [id](const PendingProduct& product) { return product.transactionId == id; };
}

}  // namespace

void InAppPurchaseHandler::Inject(Scope& scope) {
  iapController = scope.Resolve<IAPController>();
  questManager = scope.Resolve<QuestManager>();
  gameData = scope.Resolve<IGameData>();
}

void InAppPurchaseHandler::OnEnable() {
  IStoreClient& store = StoreClient();
  store.completed.Subscribe(this, &InAppPurchaseHandler::ProcessCompletePurchase).Until(DisableToken());
  store.failed.Subscribe(this, &InAppPurchaseHandler::OnPurchaseFailed).Until(DisableToken());
  store.pending.Subscribe(this, &InAppPurchaseHandler::OnPurchasePending).Until(DisableToken());
  Scenes::OnLoaded()
      .Subscribe(this,
                 [this](Scene& scene, SceneMode) {
                   if (scene.name == PopupUtility::MenuScene) RestorePendingProducts().Forget();
                 })
      .Until(DisableToken());
}

bool InAppPurchaseHandler::IsPendingProduct(const std::string& productId) const {
  return std::ranges::count(_pendingProducts, productId, &PendingProduct::productId) > 0;
}

void InAppPurchaseHandler::ClearAllPendingProducts() {
  _pendingProducts.clear();
  SavePending();
}

bool InAppPurchaseHandler::CanPurchase(const std::string& productId) const {
  if (!PopupUtility::ConnectInternet(true, true)) return false;
  if (!IsPendingProduct(productId)) return true;
  PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeShop("in_app_purchase_pending")).Forget();
  return false;
}

void InAppPurchaseHandler::OnPurchaseFailed(const std::string&, const std::string& message) const {
  PopupUtility::SetActiveMiniLoading(false).Forget();
  ZQAnalyticsService::purchase_failed(message);
  PopupUtility::ShowToast(purchaseFailedMessage);
}

void InAppPurchaseHandler::OnPurchasePending(const StorePurchase& purchase) {
  PopupUtility::SetActiveMiniLoading(false).Forget();
  AddPending(purchase, false);
  Log::Info("Add pending product: {}", purchase.product.id);
}

Task<> InAppPurchaseHandler::ProcessCompletePurchase(StorePurchase purchase) {
  PopupUtility::SetActiveMiniLoading(false).Forget();
  co_await WaitForGame();
  PlayerData& player = PlayerData::Manager();
  player.AnalyticsRoamingData.Update([&](AnalyticsRoamingData& statistics) {
    ++statistics.iapCount;
    statistics.totalPurchase += static_cast<float>(purchase.product.price);
  });
  player.ShopRoammingData.Update([&](ShopRoammingData& shop) { shop.BuyBundle(purchase.product.id); });
  Track(purchase);
  if (CanGiveRewardsNow(purchase)) Guarded("a purchase", [&] { GiveRewards(purchase.product.id); });
  co_await UntilStored(DestroyToken());
  StoreClient().Finish(purchase.transactionId);
}

void InAppPurchaseHandler::Track(const StorePurchase& purchase) const {
  const AnalyticsRoamingData& statistics = *PlayerData::Manager().AnalyticsRoamingData;
  const StoreProduct& product = purchase.product;
  ZQAnalyticsService::set_iap_count(ToText(statistics.iapCount));
  ZQAnalyticsService::set_total_purchase(ToText(statistics.totalPurchase));
  ZQAnalyticsService::purchase_success(purchase.transactionId, product.id, product.currency, product.price,
                                       statistics.iapCount);
  if (!ZQAnalyticsService::isEnableAnalytics()) return;
  AttributionClient().TrackPurchase(product.id, purchase.transactionId, product.currency, product.price);
}

bool InAppPurchaseHandler::CanGiveRewardsNow(const StorePurchase& purchase) {
  LoadPending();
  const auto entry = std::ranges::find_if(_pendingProducts, Transaction(purchase.transactionId));
  if (entry != _pendingProducts.end()) {
    entry->isSuccessful = true;
    SavePending();
    Log::Info("Saved: {} to give rewards later", purchase.transactionId);
    return false;
  }
  if (!ScreenNavigator::ContainerManager()->IsActivityShowing("ScreenLoading")) return true;
  AddPending(purchase, true);
  Log::Info("Add pending product in ProcessCompletePurchase: {}", purchase.transactionId);
  return false;
}

void InAppPurchaseHandler::GiveRewards(const std::string& productId) {
  const std::shared_ptr<IBundleRuntime> runtime = iapController->GetBundleRuntime(productId);
  ItemList rewards = runtime ? runtime->Rewards() : ItemList();
  std::erase_if(rewards, [](const ItemPtr& item) { return item->Quantity == 0; });
  if (!rewards.empty()) {
    const std::string source = runtime->RewardSource();
    // A fallen hero is offered the revive as soon as the gems are there.
    const bool showPopup = std::ranges::count(IAPProductIds::ReviveGems, productId) == 0;
    Utils::AddRewards(rewards,
                      source.empty() ? Format(ZQAnalyticsServiceSource::iap_product_tracking, productId) : source,
                      {.showPopup = showPopup});
  }
  const ShopIAPType type = ConfigUtils::GetDatabase<ShopScriptableObject>()->GetShopIAPType(productId);
  iapController->BuyBundle(productId);
  Bus::Publish(AfterBuyIAPComplete(productId, type, LocalizeUtils::GetProductName(productId)));
  Bus::Publish(RefreshNoti{});  // A lane of a pass opens rewards that were reached before.
  Log::Info("Purchase give reward completed: {}", productId);
  if (runtime && runtime->CanShowPopupToastSuccess()) PopupUtility::ShowToast(purchaseSuccessMessage);
  questManager->Trigger(QuestType::PurchaseAnyPack, 1);
  PlayerData::StoreCachedFile();
  Utils::SaveAllPlayerData(true);
}

Task<> InAppPurchaseHandler::RestorePendingProducts() {
  LoadPending();
  if (_pendingProducts.empty()) co_return;
  is_RestorePurchasing = true;
  try {
    co_await DelayUnscaled(kRestoreDelay, DestroyToken());
    co_await WaitForGame();
    GivePendingRewards();
  } catch (...) {
    Log::Exception("the pending purchases");
  }
  is_RestorePurchasing = false;
  Log::Info("Restored pending products");
  Log::Info("Remain pending products: {}", _pendingProducts.size());
}

void InAppPurchaseHandler::GivePendingRewards() {
  const std::vector<PendingProduct> waiting = _pendingProducts;
  for (const PendingProduct& product : waiting) {
    if (!product.isSuccessful) continue;
    // One that fails stays for the next time, and does not keep the others waiting.
    Guarded(product.productId, [&] {
      GiveRewards(product.productId);
      std::erase_if(_pendingProducts, Transaction(product.transactionId));
      SavePending();
    });
  }
}

Task<> InAppPurchaseHandler::WaitForGame() const {
  return WaitUntil([this] { return gameData->IsInitialized && ConfigUtils::IsDonePreload(); }, DestroyToken());
}

void InAppPurchaseHandler::AddPending(const StorePurchase& purchase, bool isSuccessful) {
  _pendingProducts.push_back({purchase.product.id, purchase.transactionId, isSuccessful});
  SavePending();
}

void InAppPurchaseHandler::LoadPending() {
  if (!Preferences::HasKey(kPreference)) return;
  std::vector<PendingProduct> loaded;
  FromJson(Json::Parse(Preferences::GetString(kPreference)), loaded);
  _pendingProducts = std::move(loaded);
}

void InAppPurchaseHandler::SavePending() const {
  Preferences::SetString(kPreference, ToJson(_pendingProducts).Dump());
  Preferences::Save();
}
