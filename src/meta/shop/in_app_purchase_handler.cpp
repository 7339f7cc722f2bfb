/*
 * Takes a store purchase from the question whether it may start to the moment the store can forget
 * it. A completed payment is counted, then either granted through GiveRewards or put on a pending
 * list that is kept in the preferences. That list is worked off when the menu scene loads or the
 * player's data is reloaded. Both ways keep one order: mark the payment as given, wait until the
 * save is stored, and only then call Finish. An interruption before that leaves the payment open
 * at the store, and isGiven in the player's record keeps a repeated report from granting it twice.
 */
#include "meta/shop/in_app_purchase_handler.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/quests/quest_types.h"
#include "config/shop/iap_product_ids.h"
#include "config/shop/shop_table.h"
#include "domain/cloud/cloud_save.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/player/until_stored.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/periods_record.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/rewards.h"
#include "domain/time/period_begun.h"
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
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/windows/game_data_access.h"

REGISTER_COMPONENT(InAppPurchaseHandler)

namespace {

// The key of the saved list. Under a different key, purchases already waiting on a device would
// not be found.
constexpr const char* kPreference = "PendingProducts";
constexpr float kRestoreDelay = 3;

auto Transaction(const std::string& id) {
  // The id is copied into the lambda, so the predicate does not depend on the caller's string.
  return [id](const PendingProduct& product) { return product.transactionId == id; };
}

PaymentUserData& PaymentOf(const std::string& transactionId) {
  // A reference into the player's record: what is written through it lasts only once that record
  // is saved.
  return PlayerData::Manager().ShopRoammingData->GetPayment(transactionId);
}

bool IsGiven(const std::string& transactionId) { return PaymentOf(transactionId).isGiven; }

ShopIAPType TypeOf(const std::string& productId) {
  return ConfigUtils::GetDatabase<ShopScriptableObject>()->GetShopIAPType(productId);
}

}  // namespace

void InAppPurchaseHandler::Inject(Scope& scope) {
  iapController = scope.Resolve<IAPController>();
  questManager = scope.Resolve<QuestManager>();
  gameData = scope.Resolve<IGameData>();
}

void InAppPurchaseHandler::OnEnable() {
  // Comes before the subscriptions, so that a report is checked against the purchases already
  // waiting.
  LoadPending();
  // The subscriptions below end when the component is disabled, but this hook stays. Once the
  // component is gone, it answers true and holds nothing back.
  Global<PurchaseServices>().canPurchase = [self = Ref(this)](const std::string& productId) {
    return !self || self->CanPurchase(productId);
  };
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
  // Reloaded data may lack goods that were granted before, so what is owed has to be worked out
  // again.
  Bus::Subscribe<ReloadData>(this, [this] { RestorePendingProducts().Forget(); }).Until(DisableToken());
}

bool InAppPurchaseHandler::IsPendingProduct(const std::string& productId) const {
  return std::ranges::any_of(_pendingProducts, [&](const PendingProduct& product) {
    // A payment that IsOwn rejects stays in the list but does not block this player.
    return product.productId == productId && PaymentOf(product.transactionId).IsOwn();
  });
}

void InAppPurchaseHandler::ClearAllPendingProducts() {
  // Empties the list alone. The payments in the player's record stay, so AddOwed can bring back
  // those that were paid and not given.
  _pendingProducts.clear();
  SavePending();
}

// More than a question: before it says yes, it notes the period in the shop record and stores the
// save. Ask it only when a purchase is about to start.
bool InAppPurchaseHandler::CanPurchase(const std::string& productId) const {
  const std::shared_ptr<IBundleRuntime> runtime = iapController->GetBundleRuntime(productId);
  // Packs of gems may be bought again and again, also while a payment is on its way.
  if (TypeOf(productId) != ShopIAPType::Gem) {
    // A pending payment for the product that includes this one blocks it too.
    if (IsPendingProduct(productId) || (runtime && IsPendingProduct(runtime->IncludedIn()))) {
      PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeShop("in_app_purchase_pending")).Forget();
      return false;
    }
    if (runtime && !runtime->CanBuy()) {
      PopupUtility::ShowToastLimitBuy().Forget();
      return false;
    }
  }
  // Remembers which period the player is about to pay for. OnPurchasePending copies it into the
  // payment, and GiveRewards compares it with the time when the goods are granted. A product
  // without a runtime, or a period that is over, is noted as 0, which GiveRewards treats as no
  // period.
  const int64_t periodEnd = runtime ? runtime->PeriodEnd() : 0;
  const bool isOver = PeriodBegun(periodEnd).IsOver() || Periods::HasShown(periodEnd);
  PlayerData::Manager().ShopRoammingData->Ask(productId, isOver ? 0 : periodEnd);
  PlayerData::Manager().ShopRoammingData.Save();
  // Nobody should pay for what cannot be kept.
  if (PlayerData::StoreCachedFile()) return true;
  PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeShop("purchase_cannot_save")).Forget();
  return false;
}

void InAppPurchaseHandler::OnPurchaseFailed(const std::string& productId, const std::string& message) const {
  // The period end that this returns is dropped, since no payment will carry it.
  PlayerData::Manager().ShopRoammingData->Answer(productId);
  PopupUtility::SetActiveMiniLoading(false).Forget();
  ZQAnalyticsService::purchase_failed(message);
  PopupUtility::ShowToast(purchaseFailedMessage);
}

void InAppPurchaseHandler::OnPurchasePending(const StorePurchase& purchase) {
  PopupUtility::SetActiveMiniLoading(false).Forget();
  const std::string& id = purchase.product.id;
  // The store reminds us at each start.
  if (std::ranges::any_of(_pendingProducts, Transaction(purchase.transactionId))) return;
  AddPending(purchase, false);
  Log::Info("Add pending product: {}", id);
  PaymentUserData& payment = PaymentOf(purchase.transactionId);
  // Owner and period are filled in once. A later report must not hand the payment to whoever plays
  // now, nor move it to another period.
  if (payment.userId.empty()) {
    payment.userId = PlayerData::Manager().AccountRoamingData->userId;
    payment.periodEnd = PlayerData::Manager().ShopRoammingData->Answer(id);
  }
  // The bonus that the player was shown comes with this payment, even if he buys the pack again before it arrives.
  auto& shop = PlayerData::Manager().ShopRoammingData;
  // The first pending payment for a pack that is not in bonusProducts gets hasBonus and puts the
  // pack there. A second payment for the same pack finds it in the list and gets no bonus.
  if (TypeOf(id) == ShopIAPType::Gem && std::ranges::count(shop->bonusProducts, id) == 0) {
    payment.hasBonus = true;
    shop->bonusProducts.push_back(id);
    Bus::Publish(RefreshScreenShop{});  // An open shop offers no second one.
  }
  PlayerData::RequestSave();
}

Task<> InAppPurchaseHandler::ProcessCompletePurchase(StorePurchase purchase) {
  PopupUtility::SetActiveMiniLoading(false).Forget();
  // The store may report before the tables and the player's data are ready. The purchase is taken
  // by value because it has to outlive this wait.
  co_await WaitForGame();
  const std::string& id = purchase.transactionId;
  // Comes before the rewards, so that a payment whose rewards fail is still in the record, where
  // AddOwed finds it.
  Count(purchase);
  if (CanGiveRewardsNow(purchase)) {
    Guarded("a purchase", [&] { GiveRewards(purchase.product.id, id); });
    // GiveRewards failed or turned the payment down. It is kept as paid, and the next restore
    // tries again.
    if (!IsGiven(id)) AddPending(purchase, true);
  }
  // Until the player has what he paid for, the store keeps reporting it.
  if (!IsGiven(id)) co_return;
  // If the game ends before this wait is over, the payment is reported again. Either the grant was
  // lost with the save and is made anew, or isGiven was stored and only this wait and Finish
  // remain.
  co_await UntilStored(DestroyToken());
  StoreClient().Finish(id);
}

void InAppPurchaseHandler::Count(const StorePurchase& purchase) const {
  PlayerData& player = PlayerData::Manager();
  const bool isNew = player.ShopRoammingData->CountPayment({.transactionId = purchase.transactionId,
                                                            .productId = purchase.product.id,
                                                            .userId = player.AccountRoamingData->userId,
                                                            .price = static_cast<float>(purchase.product.price)});
  if (isNew) Track(purchase);
}

void InAppPurchaseHandler::Track(const StorePurchase& purchase) const {
  const AnalyticsRoamingData& statistics = *PlayerData::Manager().AnalyticsRoamingData;
  const StoreProduct& product = purchase.product;
  ZQAnalyticsService::set_iap_count(ToText(statistics.iapCount));
  ZQAnalyticsService::set_total_purchase(ToText(statistics.totalPurchase));
  ZQAnalyticsService::purchase_success(purchase.transactionId, product.id, product.currency, product.price,
                                       statistics.iapCount);
  // The switch decides about the attribution call alone; the calls above are made either way.
  if (!ZQAnalyticsService::isEnableAnalytics()) return;
  AttributionClient().TrackPurchase(product.id, purchase.transactionId, product.currency, product.price);
}

bool InAppPurchaseHandler::CanGiveRewardsNow(const StorePurchase& purchase) {
  if (IsGiven(purchase.transactionId)) return false;
  LoadPending();
  const auto entry = std::ranges::find_if(_pendingProducts, Transaction(purchase.transactionId));
  // A payment that is already on the list is not granted on the spot, even if nothing is loading.
  // It is marked as paid and left to RestorePendingProducts, which also finishes it at the store.
  if (entry != _pendingProducts.end()) {
    entry->isSuccessful = true;
    SavePending();
    Log::Info("Saved: {} to give rewards later", purchase.transactionId);
    return false;
  }
  if (!ScreenNavigator::ContainerManager()->IsActivityShowing("ScreenLoading")) return true;
  // Entered as already paid, so the next restore grants it without a further report.
  AddPending(purchase, true);
  Log::Info("Add pending product in ProcessCompletePurchase: {}", purchase.transactionId);
  return false;
}

void InAppPurchaseHandler::GiveRewards(const std::string& productId, const std::string& transactionId,
                                       ItemList* toShow) {
  auto& shop = PlayerData::Manager().ShopRoammingData;
  PaymentUserData& payment = shop->GetPayment(transactionId);
  // A new report and the restore can both bring the same transaction. A payment that is not the
  // player's own is left untouched, so it still counts as not given.
  if (payment.isGiven || !payment.IsOwn()) return;
  // OnPurchasePending listed the product to keep the bonus from other purchases. It comes off
  // before Rewards is asked, so that the record looks as it did when the bonus was promised to
  // this payment.
  if (payment.hasBonus) std::erase(shop->bonusProducts, productId);
  const std::shared_ptr<IBundleRuntime> runtime = iapController->GetBundleRuntime(productId);
  ItemList rewards = runtime ? runtime->Rewards() : ItemList();
  // A periodEnd of 0 ties the payment to no period, so it is never late.
  const bool isOfEarlierPeriod = payment.periodEnd > 0 && PeriodBegun(payment.periodEnd).IsOver();
  if (isOfEarlierPeriod && runtime) {
    std::ranges::move(runtime->TakeLate(payment.periodEnd), std::back_inserter(rewards));
  }
  std::erase_if(rewards, [](const ItemPtr& item) { return item->Quantity == 0; });
  // One that brings nothing of its own period any more is for the present one.
  const bool isOfThisPeriod = !isOfEarlierPeriod || rewards.empty();
  // Marked before anything is handed out, so that another call for this transaction, even one set
  // off by the lines below, turns back at the top.
  payment.isGiven = true;
  payment.hasBonus = false;
  shop.Save();
  if (!rewards.empty()) {
    // Rewards come from a runtime alone, so it cannot be null here.
    const std::string source = runtime->RewardSource();
    // In a fight no window may come between the player and what he needs the gems for.
    const bool isInFight = std::ranges::count(IAPProductIds::ReviveGems, productId) > 0;
    const bool showPopup = !toShow && !isInFight;
    if (!toShow && isInFight) PopupUtility::ShowToast(purchaseSuccessMessage);
    const ItemList received = Utils::AddRewards(
        rewards, source.empty() ? Format(ZQAnalyticsServiceSource::iap_product_tracking, productId) : source,
        {.showPopup = showPopup});
    if (toShow) toShow->insert(toShow->end(), received.begin(), received.end());
  }
  if (isOfThisPeriod) iapController->BuyBundle(productId);
  Bus::Publish(AfterBuyIAPComplete(productId, TypeOf(productId), LocalizeUtils::GetProductName(productId)));
  Log::Info("Purchase give reward completed: {}", productId);
  if (runtime && runtime->CanShowPopupToastSuccess()) PopupUtility::ShowToast(purchaseSuccessMessage);
  questManager->Trigger(QuestType::PurchaseAnyPack, 1);
  PlayerData::StoreCachedFile();
  Utils::SaveAllPlayerData(true);
}

Task<> InAppPurchaseHandler::RestorePendingProducts() {
  if (PlayerData::Manager().EnableAdminApi) co_return;  // The open save is another player's.
  LoadPending();
  // Comes after LoadPending, which replaces the whole list and would drop these entries.
  AddOwed();
  is_RestorePurchasing = !_pendingProducts.empty();
  try {
    co_await DelayUnscaled(kRestoreDelay, DestroyToken());
    co_await WaitForGame();
    // Among them may be some that the store has reported since, behind the loading screen.
    if (const std::vector<std::string> given = GivePendingRewards(); !given.empty()) {
      // The grants must be stored before the store forgets the payments. Entries are then removed
      // by transaction and not all at once, because others may have joined the list during the
      // wait.
      co_await UntilStored(DestroyToken());
      for (const std::string& transaction : given) {
        std::erase_if(_pendingProducts, Transaction(transaction));
        StoreClient().Finish(transaction);
      }
      SavePending();
    }
  } catch (...) {
    // Caught here so that the flag below is cleared after a failure too. Entries not yet removed
    // wait for the next restore.
    Log::Exception("the pending purchases");
  }
  is_RestorePurchasing = false;
  if (!Preferences::HasKey(kPreference)) co_return;  // Nothing has ever been pending.
  Log::Info("Restored pending products");
  Log::Info("Remain pending products: {}", _pendingProducts.size());
}

std::vector<std::string> InAppPurchaseHandler::GivePendingRewards() {
  std::vector<std::string> given;
  ItemList received;
  // A copy, because granting publishes messages and triggers quests, and a change to
  // _pendingProducts in between would break the loop.
  const std::vector<PendingProduct> waiting = _pendingProducts;
  for (const auto& [product, transaction, isSuccessful] : waiting) {
    // Still unpaid. CanGiveRewardsNow sets the flag when the store reports the payment as
    // completed.
    if (!isSuccessful) continue;
    // One that fails stays for the next time, and does not keep the others waiting.
    Guarded(product, [&] { GiveRewards(product, transaction, &received); });
    // Also true for a payment granted earlier whose Finish was never reached. It goes into the
    // list again and is finished this time.
    if (IsGiven(transaction)) given.push_back(transaction);
  }
  if (!received.empty()) PopupUtility::ShowPopupReward(received);
  return given;
}

Task<> InAppPurchaseHandler::WaitForGame() const {
  // Bound to the component's destruction and not to its disabling, so a purchase under way is not
  // cut off when the component is switched off.
  return WaitUntil([this] { return gameData->IsInitialized && ConfigUtils::IsDonePreload(); }, DestroyToken());
}

void InAppPurchaseHandler::AddPending(const StorePurchase& purchase, bool isSuccessful) {
  _pendingProducts.push_back({purchase.product.id, purchase.transactionId, isSuccessful});
  // Saved at once, so that the entry survives a restart.
  SavePending();
}

void InAppPurchaseHandler::AddOwed() {
  for (const PaymentUserData& payment : PlayerData::Manager().ShopRoammingData->payments) {
    const bool isOwed = payment.isCounted && !payment.isGiven && payment.IsOwn() && !payment.productId.empty();
    if (!isOwed || std::ranges::any_of(_pendingProducts, Transaction(payment.transactionId))) continue;
    // Payments are counted when the store reports them completed, hence the true. The entry is not
    // saved here, since the next restore can find it in the record again.
    _pendingProducts.push_back({payment.productId, payment.transactionId, true});
  }
}

void InAppPurchaseHandler::LoadPending() {
  // Without a saved list, the one in memory stays as it is.
  if (!Preferences::HasKey(kPreference)) return;
  try {
    _pendingProducts = FromJson<std::vector<PendingProduct>>(Json::Parse(Preferences::GetString(kPreference)));
  } catch (const JsonError& error) {
    // The store still knows of every payment whose goods have not come, and reports it again.
    Preferences::KeepCopy(fmt::format("{}: {}", kPreference, error.what()));
    // When reading fails, the assignment above has not happened, so the list in memory replaces
    // the unreadable text and the next load works again.
    SavePending();
  }
}

void InAppPurchaseHandler::SavePending() const {
  // Writes the whole list, even an empty one. From the first save on the key exists, which
  // RestorePendingProducts uses to tell whether anything was ever pending.
  Preferences::SetString(kPreference, ToJson(_pendingProducts).Dump());
  Preferences::Save();
}
