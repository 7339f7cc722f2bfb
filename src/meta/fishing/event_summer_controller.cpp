/*
 * Runs the summer fishing event on top of SeasonEvent: maps, rods, the fish atlas and two exchange
 * shops. DoCatchFish leads to CatchFish, which draws and grants prizes, then has WeighFish record
 * each fish and work out its tokens. AddWeight raises the total weight, on which the rod, the open
 * maps and the normal shop's tiers depend. Progress lives in the player's record; MapId and the
 * offer lists are kept here and built by ReInit once the server configuration is known.
 */
#include "meta/fishing/event_summer_controller.h"

#include <algorithm>
#include <ranges>

#include "config/core/config_utils.h"
#include "config/quests/quest_types.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/season_event_records.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/log.h"
#include "platform/text/format.h"
#include "server/title/server_manager.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"

namespace {

using OfferList = std::vector<std::shared_ptr<ExchangeItemController>>;

// Null if no offer has the id, so callers must check.
std::shared_ptr<ExchangeItemController> FindOffer(const OfferList& offers, int id) {
  const auto found = std::ranges::find(offers, id, &ExchangeItemController::Id);
  return found == offers.end() ? nullptr : *found;
}

}  // namespace

EventSummerController::EventSummerController()
    : SeasonEvent(EFeature::EventSummer, {.quests = QuestCategoryType::EventSummer,
                                          .screen = "ScreenEventSummer",
                                          .triggerQuests = &QuestManager::SetTriggerEventSummer}) {}

void EventSummerController::Initialize() {
  // Set before the base initializes, since the maps, rods and shops are all read through Config.
  Config = ConfigUtils::GetDatabase<EventSummerScriptableObject>();
  SeasonEvent::Initialize();
}

void EventSummerController::ReInit() {
  // ShopTiers needs the season's ConfigId, so nothing is built before the server has answered. A
  // filled list means the offers exist already, and a repeated call would append them twice.
  if (!HasConfigServer() || !exchangeItems.empty()) return;
  for (const bool isGold : {false, true}) {
    OfferList& offers = isGold ? exchangeItemsGold : exchangeItems;
    const char* source = isGold ? ZQAnalyticsServiceSource::event_summer_exchange_item_gold
                                : ZQAnalyticsServiceSource::event_summer_exchange_item;
    for (const ExchangeEventSummerItemConfig& tier : ShopTiers(isGold)) {
      for (const ExchangeExtendItemConfig& offer : tier.exchanges) {
        offers.push_back(MakeExchangeItem(offer, offer.spentType, source));
      }
    }
  }
  // The map is not chosen until now; it follows from the weight already in the record.
  UpdateMapId();
}

void EventSummerController::Forget() {
  SeasonEvent::Forget();
  // ReInit tests only exchangeItems before it appends to both lists, so gold offers left here
  // would be doubled at the next build.
  exchangeItemsGold.clear();
}

EventSummerRoammingData& EventSummerController::UserData() { return *PlayerData::Manager().EventSummerRoammingData; }
SeasonEventUserData& EventSummerController::Record() const { return UserData(); }
RecordSlotBase& EventSummerController::Slot() const { return PlayerData::Manager().EventSummerRoammingData; }
EventDiceConfigServer& EventSummerController::ConfigServer() const { return ServerManager::Instance()->eventSummer; }

void EventSummerController::StartSeason(int64_t season) { UserData().CheckAndResetEvent(season); }

const std::vector<EventBundleConfig>& EventSummerController::Bundles() const {
  return ConfigUtils::GetDatabase<ShopScriptableObject>()->eventSummer;
}

// Bundles paid for with gems never count as daily here, even where the base would say so.
bool EventSummerController::IsDaily(const EventBundleConfig& bundle) const {
  return SeasonEvent::IsDaily(bundle) && bundle.rewardType != RewardType::Gem;
}

void EventSummerController::NextBonus() {
  // Steps round in a circle: with three bonuses the index goes 0, 1, 2, 0. ListBonus must not be
  // empty, or the remainder would divide by zero.
  _indexBonus = (_indexBonus + 1) % static_cast<int>(ListBonus.size());
  OnRefresh();
}

const RodConfig& EventSummerController::GetRodConfig() const { return Config->GetRodConfig(UserData().rarityRod); }

// The range is tested first, so a bad id gives false and does not read past the maps.
bool EventSummerController::CanSelectMap(int mapId) const {
  return mapId >= 0 && mapId < MapCount() &&
         UserData().totalWeightFish >= static_cast<float>(Config->maps[mapId].weightRequirement);
}

// The requirement of the first map that is still closed. With requirements of 0, 50 and 200, a
// total of 60 gives 200; once all are open, the last one stays as the goal.
int EventSummerController::GetWeightNextMap() const {
  for (int map = 0; map < MapCount(); ++map) {
    if (!CanSelectMap(map)) return Config->maps[map].weightRequirement;
  }
  return Config->maps.back().weightRequirement;
}

float EventSummerController::ShownCatch(int goal) {
  constexpr float kShownStep = 0.1f;
  const float total = UserData().totalWeightFish;
  const auto needed = static_cast<float>(goal);
  return total < needed ? std::min(total, needed - kShownStep) : total;
}

// Goes from the last map down and stops at the first that is open, so MapId ends on the highest
// one. If none is open, it keeps its value.
void EventSummerController::UpdateMapId() {
  for (int map = MapCount() - 1; map >= 0; --map) {
    if (!CanSelectMap(map)) continue;
    MapId = map;
    break;
  }
  // mapUnlock only rises, so a map is reported once even though this runs after every fish. A jump
  // from map 0 to map 2 reports map 2 alone.
  if (UserData().mapUnlock >= MapId) return;
  UserData().mapUnlock = MapId;
  ZQAnalyticsService::unlock_rarity_weight(Format("unlock_map_{0}", MapId));
}

void EventSummerController::AddWeight(float weight) {
  EventSummerRoammingData& record = UserData();
  record.totalWeightFish += weight;
  // The goal is that of the present rod, and a single fish lifts the rod by one step at most; if
  // the total also passes the next goal, the next fish brings the next step. Legendary is left out
  // because the enum value after it would not be a rod.
  if (record.rarityRod != RarityRodType::Legendary &&
      record.totalWeightFish >= static_cast<float>(GetRodConfig().weightFinish)) {
    record.rarityRod = static_cast<RarityRodType>(static_cast<int>(record.rarityRod) + 1);
    ZQAnalyticsService::unlock_rarity_weight(Format("unlock_rod_{0}", EnumName(record.rarityRod)));
  }
  // After the new total is stored, since the open maps are worked out from it.
  UpdateMapId();
  for (const ExchangeEventSummerItemConfig& tier : ShopTiers(false)) {
    // For the tiers of the normal shop, these entries only mark which have been reported. Claiming
    // one gives the player nothing, but stops the same tier from being reported again.
    ValueUserData& reported = record.unlockGoldShops.GetItem(tier.require);
    if (!reported.CanClaim() || record.totalWeightFish < static_cast<float>(tier.require)) continue;
    reported.Claim();
    ZQAnalyticsService::unlock_rarity_weight(Format("unlock_normal_shop_{0}", tier.require));
  }
  SaveData();
}

// Every fish in every rarity row of the map must be known; a row without fish counts as complete.
// An id outside the maps makes at() throw.
bool EventSummerController::IsUnlockAllFish(int mapId) const {
  const std::vector<FishType>& known = UserData().fishesUnlocked;
  return std::ranges::all_of(Config->maps.at(mapId).rarityFishes, [&](const RarityFishConfig& row) {
    return std::ranges::all_of(row.fishes, [&](FishType fish) { return std::ranges::count(known, fish) > 0; });
  });
}

// The position in the result is the map id.
std::vector<bool> EventSummerController::CompleteMaps() const {
  std::vector<bool> complete;
  for (int map = 0; map < MapCount(); ++map) complete.push_back(IsUnlockAllFish(map));
  return complete;
}

bool EventSummerController::CanClaimAtlas(int mapId) const {
  return IsUnlockAllFish(mapId) && UserData().claimedAtlasMap.GetItem(mapId).CanClaim();
}

bool EventSummerController::CanShowNotiAtlas() const {
  return std::ranges::any_of(std::views::iota(0, MapCount()), [this](int map) { return CanClaimAtlas(map); });
}

void EventSummerController::ClaimAtlas(int mapId) {
  if (!CanClaimAtlas(mapId)) return;
  // Marked as claimed before the reward is given, so anything that asks CanClaimAtlas while it is
  // being added already gets no.
  UserData().claimedAtlasMap.GetItem(mapId).Claim();
  // A clone is handed over, which keeps the table's own reward out of the player's items.
  Utils::AddRewards(Config->maps[mapId].reward.Clone(), ZQAnalyticsServiceSource::event_summer_atlas);
  SaveData();
}

void EventSummerController::DoCatchFish(bool isSuccess, int gachaTier) {
  if (isSuccess) {
    CatchFish(gachaTier);
  } else {
    Utils::AddRewards(RewardCatchFail(), ZQAnalyticsServiceSource::event_summer);
  }
  OnRefresh();
}

void EventSummerController::CatchFish(int gachaTier) {
  // Taken before the catch is recorded; compared at the end, it shows which maps this very catch
  // has completed.
  const std::vector<bool> wasComplete = CompleteMaps();
  // The rarity is drawn once for the whole cast, so all the bonus draws below share it. The gacha
  // tier only sets the odds.
  const RarityFishType rarity = GetGachaTierConfig(gachaTier).GetRandomRarity();
  Log::Info("gacha rarity: {} => rarity: {}", gachaTier, rarity);
  // Looked up before the fish are weighed, because their weight may open a new map and move MapId.
  const EventSummerRewardRarityConfig& prizes = Config->GetRewardRarityConfig(MapId, rarity);
  ItemList caught;
  // A bonus of 3 means three separate random draws from the same prizes, not one draw tripled.
  for (int draw = 0; draw < Bonus(); ++draw) {
    // The table's own items are copied as they are merged, before the next draw changes them.
    const ItemList granted = Utils::AddRewards(Utils::CombineBaseItem(prizes.GetRandom()),
                                               ZQAnalyticsServiceSource::event_summer, {.showPopup = false});
    // The granted items are collected, and not the drawn ones, so the popup shows what was really
    // added.
    for (const ItemPtr& item : granted) Log::Info("rewardCatchFish_{}: {}", draw, item->ToString());
    caught.insert(caught.end(), granted.begin(), granted.end());
  }
  // Kept apart from the catch, because WeighFish is still walking through `caught` while it adds
  // tokens.
  ItemList tokens;
  const std::vector<FishData> fishes = WeighFish(caught, tokens);
  // Granted without a popup and then joined to the catch, so that one window shows everything.
  Utils::AddRewards(tokens, ZQAnalyticsServiceSource::event_summer, {.showPopup = false});
  caught.insert(caught.end(), tokens.begin(), tokens.end());
  // A catch may hold no fish at all, and then the ordinary reward popup is enough.
  if (fishes.empty()) {
    PopupUtility::ShowPopupReward(caught);
  } else {
    ScreenNavigator::ContainerManager()->LoadModalAsync("PopupEventSummerRewardItem", {caught, fishes}).Forget();
  }
  for (int map = 0; map < MapCount(); ++map) {
    // Reports only maps that were incomplete before this cast and are complete now.
    if (wasComplete[map] || !IsUnlockAllFish(map)) continue;
    ZQAnalyticsService::unlock_fish_collection(Format("unlock_fish_collection_{0}", map));
  }
}

// Records the fish of a catch and adds to `tokens` what they are worth, without granting it. Other
// items are skipped. Each entry is weighed once, so three entries of the same fish give three
// weights, all of which count towards the total.
std::vector<FishData> EventSummerController::WeighFish(const ItemList& caught, ItemList& tokens) {
  std::vector<FishData> fishes;
  for (const ItemPtr& item : caught) {
    if (item->ItemType != ItemType::Fish) continue;
    const FishType fish = static_cast<FishType>(item->DbKey);
    const WeightFishConfig& row = Config->GetWeightFishConfig(fish);
    // Asked once and kept, so the popup, the total and the analytics all use the same weight.
    const float weight = row.GetWeight();
    fishes.push_back({item, weight});
    std::vector<FishType>& known = UserData().fishesUnlocked;
    // Comes before AddWeight, whose save then includes the new fish as well. The list holds each
    // kind once.
    if (std::ranges::count(known, fish) == 0) known.push_back(fish);
    AddWeight(weight);
    // A legendary fish brings a gold shop token on top of the usual ones: two fish, one of them
    // legendary, leave three entries.
    if (row.rarity == RarityFishType::Legendary) {
      tokens.push_back(MakeItem(ItemType::ExcahngeGoldShop, 1));
      Log::Info("rewardExchangeGoldShop_{}", tokens.back()->ToString());
    }
    tokens.push_back(MakeItem(ItemType::ExchangeFishShop, row.GetExchangeFishShop()));
    Log::Info("rewardExchangeFishShop_{}", tokens.back()->ToString());
    ZQAnalyticsService::earn_fish_event_summer(fish, ZQAnalyticsServiceSource::event_summer, weight);
  }
  return fishes;
}

// Both shops have different tiers for each season configuration, so this is of use only once
// ConfigId is known.
const EventSummerScriptableObject::Shop& EventSummerController::ShopTiers(bool isGold) const {
  return isGold ? Config->GetExchangeItemGoldConfigs(ConfigId()) : Config->GetExchangeItemConfigs(ConfigId());
}

// Each shop searches only its own list, so the same id may appear in both without confusion.
std::shared_ptr<ExchangeItemController> EventSummerController::GetExchangeItem(int id) const {
  return FindOffer(exchangeItems, id);
}

std::shared_ptr<ExchangeItemController> EventSummerController::GetExchangeItemGold(int id) const {
  return FindOffer(exchangeItemsGold, id);
}

void EventSummerController::CancelAllCtsExchangeItem() {
  SeasonEvent::CancelAllCtsExchangeItem();
  // The base knows nothing of the gold offers, so they are cancelled here.
  for (const auto& offer : exchangeItemsGold) offer->CancelCts();
}

// Speaks for the gold shop alone; one offer that can be exchanged is enough.
bool EventSummerController::CanShowNotiExchangeShopGold() const {
  return std::ranges::any_of(exchangeItemsGold, [](const auto& offer) { return offer->CanExchange(); });
}
