#pragma once

#include <vector>

#include "config/rewards/reward_lists.h"
#include "platform/data/stable_list.h"

ENUM(RarityFishType, Rare, Epic, Legendary)
ENUM(RarityRodType, Rare, Epic, Legendary)
ENUM(FishType, PinkShrimp, PinkSalamander, Snail, PurpleSpottedClownfish, StarSquid, Seahorse, NorwegianSalmon,
     SeaUrchin, FlyingFish, Jellyfish, Stonefish, Flounder, KoiFish, GoldenCarp, StarryStingray, BluefinTuna,
     HammerheadShark, Swordfish, Lanternfish, Barracuda, DragonBeardFish, Octopus, Whale, RainbowEel)

/// Offers that open at a total catch weight.
struct ExchangeEventSummerItemConfig {
  int require = 0;
  std::vector<ExchangeExtendItemConfig> exchanges;
  FIELDS(ExchangeEventSummerItemConfig, require, exchanges)
};

/// An offer that opens at a total catch weight, as a spreadsheet row.
struct ExchangeEventSummerItemConfigCsv : ExchangeExtendItemConfig {
  int require = 0;
  FIELDS(ExchangeEventSummerItemConfigCsv, require)
};

struct RodConfig {
  RarityRodType rarityRod = RarityRodType::Rare;
  int weightFinish = 0;  // the total catch at which the next rod takes over
  float autoCatchDuration = 0;
  float catchBarSize = 0;
  FIELDS(RodConfig, rarityRod, weightFinish, autoCatchDuration, catchBarSize)
};

struct RarityFishConfig {
  RarityFishType rarityFish = RarityFishType::Rare;
  std::vector<FishType> fishes;
  FIELDS(RarityFishConfig, rarityFish, fishes)
};

/// One rarity of one map as a spreadsheet row.
struct EventSummerMapConfigCsv {
  int mapId = 0;
  int weightRequirement = 0;
  RarityFishType rarityFish = RarityFishType::Rare;
  std::vector<FishType> fish;
  BaseItemConfig reward;
  FIELDS(EventSummerMapConfigCsv, mapId, weightRequirement, rarityFish, fish, reward)
};

/// A place to fish.
struct EventSummerMapConfig {
  /// Adds an empty row when there is none.
  RarityFishConfig& GetRarityFishConfig(RarityFishType rarityFish);
  void Convert(const EventSummerMapConfigCsv& row);

  int mapId = 0;
  int weightRequirement = 0;  // the total catch that opens it
  StableList<RarityFishConfig> rarityFishes;
  BaseItem reward;  // for catching every kind of fish here
  FIELDS(EventSummerMapConfig, mapId, weightRequirement, rarityFishes, reward)
};

/// How good a cast was: how the fish fights, and how rare it may be.
struct EventSummerGachaTier {
  /// Throws when there are no weights.
  RarityFishType GetRandomRarity() const;

  int gachaTier = 0;
  float intervalTime = 0;  // seconds between two jumps of the catch zone
  float progessionBarIncreaseSpeed = 0;
  float progessionBarDecreaseSpeed = 0;
  std::vector<float> rarity;  // weights, in RarityFishType order
  FIELDS(EventSummerGachaTier, gachaTier, intervalTime, progessionBarIncreaseSpeed, progessionBarDecreaseSpeed, rarity)
};

/// A reward of from `quantity` to `quantityMax` items.
struct EventSummerRewardItemConfig : BaseItemRateConfig {
  /// Every draw overwrites the quantity of the one shared record, so copy it before the next.
  ItemPtr GetRandom() const;

  int quantityMax = 0;
  FIELDS(EventSummerRewardItemConfig, quantityMax)
};

/// Rewards of which a catch wins exactly one.
struct EventSummerRandomRewardItemConfig {
  /// Throws when there are none.
  ItemPtr GetRandom() const;

  int groupId = 0;
  std::vector<EventSummerRewardItemConfig> rewards;
  FIELDS(EventSummerRandomRewardItemConfig, groupId, rewards)
};

/// An `EventSummerRandomRewardItemConfig` as a spreadsheet row.
struct EventSummerRandomRewardItemConfigCsv {
  int mapId = 0;
  RarityFishType rarityFish = RarityFishType::Rare;
  int groupId = 0;
  std::vector<EventSummerRewardItemConfig> rewardRate;
  FIELDS(EventSummerRandomRewardItemConfigCsv, mapId, rarityFish, groupId, rewardRate)
};

/// What a catch of one rarity pays in one map.
struct EventSummerRewardRarityConfig {
  /// One reward from each group.
  ItemList GetRandom() const;
  /// Adds an empty group when there is none.
  EventSummerRandomRewardItemConfig& GetRewardRarityConfig(int groupId);
  void Convert(const EventSummerRandomRewardItemConfigCsv& row) {
    GetRewardRarityConfig(row.groupId).rewards = row.rewardRate;
  }

  int mapId = 0;
  RarityFishType rarityFish = RarityFishType::Rare;
  StableList<EventSummerRandomRewardItemConfig> rewardRaritys;
  FIELDS(EventSummerRewardRarityConfig, mapId, rarityFish, rewardRaritys)
};

/// What one kind of fish weighs, in kilograms, and how many shop tokens it pays.
struct WeightFishConfig {
  float GetWeight() const;
  int GetExchangeFishShop() const;

  FishType fish = FishType::PinkShrimp;
  RarityFishType rarity = RarityFishType::Rare;
  float weightMin = 0;
  float weightMax = 0;
  int exchangeFishShopMin = 0;
  int exchangeFishShopMax = 0;  // included
  FIELDS(WeightFishConfig, fish, rarity, weightMin, weightMax, exchangeFishShopMin, exchangeFishShopMax)
};
