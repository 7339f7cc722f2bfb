/*
 * Builds a runtime object for the products the shop sells, registers them in one container that is
 * searched by product id, and answers the questions of shop and menus about them. Initialize fills
 * the container from the config tables and fixed id lists, runs the callbacks handed to Join, and
 * then calls Init on the whole. Offers, monthly packs and shop offers also sit in lists of their
 * own, which share the same objects. Trails are kept as controllers, and just their steps paid in
 * the store have an entry in the container. A lookup by product id sets everything up if that has
 * not happened yet.
 */
#include "meta/shop/iap_controller.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/passes/account_pass_table.h"
#include "config/shop/continuous_bundle_table.h"
#include "config/shop/iap_product_ids.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/event_star_record.h"
#include "domain/records/periods_record.h"
#include "domain/records/season_event_records.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "domain/time/time_manager.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/continuous_bundle.h"
#include "meta/shop/pass_track_runtimes.h"
#include "meta/shop/premium_card_runtimes.h"
#include "meta/shop/shop_coin_raw_bundle_runtime.h"
#include "meta/shop/shop_offer_runtime.h"
#include "meta/shop/starter_pack_bundle_runtime.h"
#include "meta/shop/subscription_bundle_runtime.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/utils/item_rules.h"
#include "ui/framework/windows/game_data_access.h"

namespace {

constexpr int kStarterPackSets = 2;
constexpr int kRerollsOfGemCard = 1;
// 30 days of 86,400 seconds.
constexpr int kGemCardSeconds = 2'592'000;

/// The entries of a list that match, in its order.
template <class T>
std::vector<T> Select(const std::vector<T>& list, auto matches) {
  std::vector<T> selected;
  std::ranges::copy_if(list, std::back_inserter(selected), matches);
  return selected;
}

/// Who bought a pack before there were two sets stays with the first.
void ChooseStarterPackSet() {
  // A stored choice of 0 or 1 stays as it is. Another value, such as -1, is replaced: by 0 if the
  // player has bought a pack, by 1 if not. The result is in range, so later calls leave it alone.
  StarterPackRoammingData& packs = *PlayerData::Manager().StarterPackRoammingData;
  const bool isChosen = packs.VersionSelectedPack >= 0 && packs.VersionSelectedPack < kStarterPackSets;
  if (!isChosen) packs.VersionSelectedPack = packs.IsBuyAnyPack() ? 0 : 1;
}

/// Whether one that costs no money can still be taken. `event` has the counts of what was bought.
bool HasFreeBundle(const std::vector<EventBundleConfig>& rows, auto& event, Scope& scope) {
  // The events share the day's ads.
  const bool hasAd = scope.Resolve<IGameData>()->GetAdsRuntime(AdsType::EventDiceBundle)->CanShowAds();
  // A row with a limit of 2 counts while 0 or 1 were taken and drops out at 2. When no ad can be
  // shown, only the Free rows are left to count.
  return std::ranges::any_of(rows, [&](const EventBundleConfig& row) {
    const bool isFree = row.rewardType == RewardType::Free || (row.rewardType == RewardType::Ads && hasAd);
    return isFree && event->GetBundleUserData(row.bundleId).value < row.limit;
  });
}

}  // namespace

void IAPController::Initialize() {
  ChooseStarterPackSet();
  Config = ConfigUtils::GetDatabase<ShopScriptableObject>();
  // A new container instead of an emptied one, so a call still running on the old one can finish.
  // Runtimes fetched before no longer belong to the controller and have to be fetched again.
  AllBundleRuntimes = std::make_shared<BundleRuntimeContainer>(resolver);
  AddOffers();
  AddPasses();
  AddStarterPacks();
  // GetShopOffetRuntime returns early while this list has entries. Without the clear, a second
  // build would leave the shop offers out of the new container.
  shopOfferRuntimes.clear();
  GetShopOffetRuntime();
  AddContinuousBundles();
  AddCards();
  // The joined products come before Init, so that they are set up together with the rest.
  for (const Products& products : joined) products(*AllBundleRuntimes);
  AllBundleRuntimes->Init();
}

void IAPController::Join(Products products) {
  // Before the first build the callback is just stored, and Initialize runs it later. Afterwards
  // it runs at once, and Init is called again on the same container to take in what it added.
  if (AllBundleRuntimes->Count() > 0) {
    products(*AllBundleRuntimes);
    AllBundleRuntimes->Init();
  }
  // Last, because the move takes the callback out of `products`, which the call above still needs.
  joined.push_back(std::move(products));
}

void IAPController::AddOffers() {
  BundleRuntimes.clear();
  for (const BundleConfigItem& row : Config->bundle) {
    BundleRuntimes.push_back(std::make_shared<BundleRuntime>(row.productId));
    AllBundleRuntimes->Add(BundleRuntimes.back());
  }
  // Packs of gems get no list here; they are reached through the container by product id.
  for (const RawIapConfigItem& row : Config->gems) {
    AllBundleRuntimes->Add(std::make_shared<ShopCoinRawBundleRuntime>(row));
  }
  // Sorts this list alone, after the same objects went into the container in table order.
  // GetBundleShowInMainMenu hands the sorted order on.
  Utils::ExchangeSortBy(BundleRuntimes, [](const auto& offer) { return offer->Config()->priority; });

  MonthlyPacks.clear();
  for (const char* productId : {IAPProductIds::MonthlyPack, IAPProductIds::SpecialMonthlyPack}) {
    MonthlyPacks.push_back(std::make_shared<MonthlyPackBundleRuntime>(productId));
    AllBundleRuntimes->Add(MonthlyPacks.back());
  }
}

void IAPController::AddPasses() {
  // Each group has two lanes.
  for (int i = 0; i < std::ssize(IAPProductIds::AccountPass); ++i) {
    AllBundleRuntimes->Add(std::make_shared<AccountPassBundleRuntime>(i / 2, IAPProductIds::AccountPass[i], i % 2));
  }
  for (int i = 0; i < std::ssize(IAPProductIds::TowerPass); ++i) {
    AllBundleRuntimes->Add(
        std::make_shared<BasePassBundleRuntime>(BasePassType::Tower, i / 2, IAPProductIds::TowerPass[i], i % 2));
  }
  // Here a group has a single id, so the index is the group itself.
  for (int group = 0; group < std::ssize(IAPProductIds::CampaignPass); ++group) {
    AllBundleRuntimes->Add(std::make_shared<CampaignPassBundleRuntime>(group, IAPProductIds::CampaignPass[group]));
  }
  AllBundleRuntimes->Add(std::make_shared<BattlePassNormalBundleRuntime>());
  AllBundleRuntimes->Add(std::make_shared<BattlePassPremiumBundleRuntime>());
}

void IAPController::AddStarterPacks() {
  // Both sets are registered, whichever one VersionSelectedPack holds, so the packs of the other
  // set keep their runtimes too.
  for (int set = 0; set < kStarterPackSets; ++set) {
    for (int pack = 0; pack < StarterPackRoammingData::PackCount; ++pack) {
      AllBundleRuntimes->Add(std::make_shared<StarterPackBundleRuntime>(pack, set));
    }
  }
}

void IAPController::AddContinuousBundles() {
  ContinuousBundle.clear();
  const auto table = ConfigUtils::GetDatabase<ContinuousBundleScriptableObject>();
  // Called for its side effect: an id that has no trail yet gets one in ContinuousBundle. A
  // repeated bundleId adds nothing.
  for (const ContinuousBundleConfig& row : table->configs) GetContinuousBundleController(row.bundleId);
  for (const auto& trail : ContinuousBundle) {
    for (const ContinuousBundleLevelConfig& step : trail->Config().levelConfigs) {
      // Only steps paid in the store have to be found by product id. The others are left to their
      // trail.
      if (step.rewardType != RewardType::IAP) continue;
      AllBundleRuntimes->Add(std::make_shared<ContinuousBundleRuntime>(trail->GetLevelController(step.level)));
    }
  }
}

void IAPController::AddCards() {
  AllBundleRuntimes->Add(std::make_shared<BossRaidSweepCardBundleRuntime>());
  AllBundleRuntimes->Add(std::make_shared<GoldMineSweepCardBundleRuntime>());
  AllBundleRuntimes->Add(std::make_shared<IdleQuickHuntPremiumCardBundleRuntime>());
  AllBundleRuntimes->Add(std::make_shared<DungeonForeverPremiumCardBundleRuntime>());
  AllBundleRuntimes->Add(std::make_shared<DungeonPremiumCardBundleRuntime>());
  using GemCard = NewMonthlyPackBundleRuntime;
  AllBundleRuntimes->Add(std::make_shared<GemCard>(IAPProductIds::GemCard, kRerollsOfGemCard, kGemCardSeconds));
  AllBundleRuntimes->Add(std::make_shared<GemCard>(IAPProductIds::PermanentGemCard, 0, GemCard::kPermanent));
}

std::shared_ptr<IBundleRuntime> IAPController::GetBundleRuntime(const std::string& productId) {
  // An empty container means that nothing is set up yet, so the first lookup builds everything.
  if (AllBundleRuntimes->Count() == 0) Initialize();
  return AllBundleRuntimes->Get(productId);
}

void IAPController::BuyBundle(const std::string& productId) {
  // An unknown id leaves a log entry and changes nothing, so callers need not check the product
  // first.
  if (const auto runtime = GetBundleRuntime(productId)) return runtime->BuyBundle();
  Log::Info("[IAPController][BuyBundle] not found bundle {}", productId);
}

void IAPController::NewDay() {
  auto& shop = PlayerData::Manager().ShopRoammingData;
  if (!Periods::Begins("shop", shop->timeNewDay, TimeManager::Instance().EndTimeOfDaySeconds())) return;
  shop.Save();
  // The copied pointer keeps this container alive through the call, even if a runtime sets off
  // Initialize and AllBundleRuntimes is replaced meanwhile.
  const auto runtimes = AllBundleRuntimes;
  runtimes->NewDay();
}

void IAPController::Update() {
  // Held for the same reason as in NewDay.
  const auto runtimes = AllBundleRuntimes;
  runtimes->Update();
}

void IAPController::CheckConditionBundle(TriggerBundleType triggerBundleType) {
  for (const auto& offer : BundleRuntimes) offer->CheckCondition(triggerBundleType);
}

void IAPController::CheckConditionBundle(const std::vector<TriggerBundleType>& triggerBundleTypes) {
  // An offer is asked once for each entry of the list, so a repeated type asks it again.
  for (const TriggerBundleType type : triggerBundleTypes) CheckConditionBundle(type);
}

void IAPController::CheckConditionBundle() {
  for (const auto& offer : BundleRuntimes) offer->CheckCondition();
  // The versions that take a type leave the trails out; only this one reaches them.
  for (const auto& trail : ContinuousBundle) trail->CheckCondition();
}

std::vector<std::shared_ptr<BundleRuntime>> IAPController::GetBundleShowInMainMenu() const {
  return Select(BundleRuntimes, [](const auto& offer) { return offer->CanShowBundleInMainMenu(); });
}

std::shared_ptr<BundleRuntime> IAPController::GetBundleShowSlot(int indexSlot) const {
  std::shared_ptr<BundleRuntime> best;
  for (const auto& offer : BundleRuntimes) {
    if (offer->Config()->slotShow != indexSlot || !offer->CanShowBundle()) continue;
    // Strictly greater, so among equals the one that comes first in BundleRuntimes wins:
    // priorities 3, 5, 5 give the first 5.
    if (!best || offer->Config()->priority > best->Config()->priority) best = offer;
  }
  return best;
}

const std::vector<std::shared_ptr<ShopOfferRuntime>>& IAPController::GetShopOffetRuntime() {
  // Filling the list also registers the offers, so this early return keeps them from being added
  // to the container twice. The first fill reads Config, which Initialize must have set.
  if (!shopOfferRuntimes.empty()) return shopOfferRuntimes;
  for (const auto* rows : {&Config->offer, &Config->rune_Offer}) {
    for (const OfferConfigItem& row : *rows) {
      shopOfferRuntimes.push_back(std::make_shared<ShopOfferRuntime>(row.productId));
      AllBundleRuntimes->Add(shopOfferRuntimes.back());
    }
  }
  return shopOfferRuntimes;
}

std::vector<std::shared_ptr<ShopOfferRuntime>> IAPController::GetShopOffetRuntime(EOffer offerType,
                                                                                  EOfferCategory category) {
  return Select(GetShopOffetRuntime(), [&](const auto& offer) {
    return offer->Config().offer == offerType && offer->Config().category == category;
  });
}

std::shared_ptr<ContinuousBundleController> IAPController::GetContinuousBundleController(int id) {
  const auto found = std::ranges::find(ContinuousBundle, id, [](const auto& trail) { return trail->Id; });
  if (found != ContinuousBundle.end()) return *found;
  // An unknown id makes a new trail instead of returning null. This appends to ContinuousBundle,
  // so it must not happen while that list is looped over. AddContinuousBundles alone registers
  // paid steps, so a trail first made after it has none in the container.
  const auto trail = std::make_shared<ContinuousBundleController>();
  trail->Inject(*resolver);
  trail->SetData(id);
  return ContinuousBundle.emplace_back(trail);
}

std::vector<std::shared_ptr<ContinuousBundleController>> IAPController::GetContinuousBundlesCanShowInMenu() const {
  auto shown = Select(ContinuousBundle, [](const auto& trail) { return trail->CanShowBundle(); });
  // The method is const, but the trails behind the pointers change here, so asking for this list
  // is not without effect. Trails that do not show are left as they are.
  for (const auto& trail : shown) trail->CheckAndResetReward();
  return shown;
}

bool IAPController::CanShowNotiBundleAll() const {
  return std::ranges::any_of(BundleRuntimes, [](const auto& offer) { return offer->CanShowNotiInShop(); });
}

bool IAPController::IsFreeMonthlyRewardDaily() const {
  // Looks at the packs from AddOffers alone; the gem cards from AddCards are not in this list.
  return std::ranges::any_of(MonthlyPacks,
                             [](const auto& pack) { return pack->IsActive() && !pack->IsClaimedDaily(); });
}

bool IAPController::CanShowNotiEventDiceBundle() const {
  return HasFreeBundle(Config->eventDice, PlayerData::Manager().EventDiceRoammingData, *resolver);
}

bool IAPController::CanShowNotiEventLotteryBundle() const {
  return HasFreeBundle(Config->eventLottery, PlayerData::Manager().EventLotteryRoammingData, *resolver);
}

bool IAPController::CanShowNotiEventSummerBundle() const {
  return HasFreeBundle(Config->eventSummer, PlayerData::Manager().EventSummerRoammingData, *resolver);
}

// Without a callback the answer is no. The test comes first because calling an empty std::function
// throws.
bool IAPController::CanShowNotiEventStarBundle() const { return hasFreeStarPack && hasFreeStarPack(); }

int IAPController::FreeRerolls() {
  int rerolls = 0;
  for (const char* productId : {IAPProductIds::GemCard, IAPProductIds::PermanentGemCard}) {
    // Not checked for null, because AddCards registers both ids and the lookup builds the
    // container if need be. If both cards are active, their rerolls add up.
    const auto card = GetBundleRuntime<NewMonthlyPackBundleRuntime>(productId);
    if (card->IsActive()) rerolls += card->SkipReroll;
  }
  return rerolls;
}
