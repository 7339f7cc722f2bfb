#pragma once

#include <array>

#include "config/live_events/fishing_table.h"
#include "meta/live_events/season_event.h"
#include "platform/core/event.h"

struct EventSummerRoammingData;

/// A fish of the latest catch.
struct FishData {
  ItemPtr fish;
  float weight = 0;  // in kilograms
};

/// The fishing event. Whoever lands a fish wins what swims in the chosen water. The weight of all fish of the season
/// earns better rods, and opens further waters and offers of the exchange.
class EventSummerController : public SeasonEvent {
 public:
  static constexpr std::array ListBonus{1, 2, 5, 10, 20};

  EventSummerController();
  void Initialize() override;
  void ReInit() override;
  static EventSummerRoammingData& UserData();

  /// A cast costs as many hooks as its bonus. A catch pays as often, and a fish that got away leaves the hooks broken.
  int Bonus() const { return ListBonus.at(_indexBonus); }
  void NextBonus();
  ItemPtr ItemSpent() const { return MakeItem(ItemType::Hook, Bonus()); }
  ItemPtr RewardCatchFail() const { return MakeItem(ItemType::BrokenHook, Bonus()); }
  /// Grants what a cast has brought, and shows it.
  void DoCatchFish(bool isSuccess, int gachaTier);
  /// Adds a fish to the season's catch.
  void AddWeight(float weight);

  const RodConfig& GetRodConfig() const;
  const EventSummerGachaTier& GetGachaTierConfig(int gachaTier) const { return Config->gachaTiers.at(gachaTier); }

  int MapCount() const { return static_cast<int>(Config->maps.size()); }
  bool CanSelectMap(int mapId) const;
  /// What opens the next water; for the last one, what has opened it.
  int GetWeightNextMap() const;
  /// The season's catch, beside a goal: never rounded up to that.
  static float ShownCatch(int goal);

  bool IsUnlockAllFish(int mapId) const;
  bool CanClaimAtlas(int mapId) const;
  void ClaimAtlas(int mapId);
  bool CanShowNotiAtlas() const;
  bool CanShowNotiAtlas(int mapId) const { return mapId < MapCount() && CanClaimAtlas(mapId); }

  /// The tiers of the exchange for shells, or of that for pearls.
  const EventSummerScriptableObject::Shop& ShopTiers(bool isGold) const;
  /// Null on a miss.
  std::shared_ptr<ExchangeItemController> GetExchangeItem(int id) const;
  std::shared_ptr<ExchangeItemController> GetExchangeItemGold(int id) const;
  void CancelAllCtsExchangeItem() override;
  bool CanShowNotiExchangeShopGold() const;

  Ref<EventSummerScriptableObject> Config;
  int MapId = 0;       // where the player fishes
  int AtlasMapId = 0;  // the water at which the guide was left open
  Event<> OnRefresh;

 protected:
  EventDiceConfigServer& ConfigServer() const override;
  SeasonEventUserData& Record() const override;
  RecordSlotBase& Slot() const override;
  void StartSeason(int64_t season) override;
  void Forget() override;
  const std::vector<EventBundleConfig>& Bundles() const override;
  bool IsDaily(const EventBundleConfig& bundle) const override;

 private:
  /// Moves on to the best water that the weight has opened.
  void UpdateMapId();
  std::vector<bool> CompleteMaps() const;
  void CatchFish(int gachaTier);
  /// Weighs the fish, and adds the shells and pearls that they pay to `tokens`.
  std::vector<FishData> WeighFish(const ItemList& caught, ItemList& tokens);

  int _indexBonus = 0;
  std::vector<std::shared_ptr<ExchangeItemController>> exchangeItemsGold;
};
