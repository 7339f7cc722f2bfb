#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "config/enums/game_mode.h"
#include "config/enums/item_types.h"
#include "config/shop/offers.h"
#include "domain/records/entry_list.h"
#include "platform/time/date_time.h"

/// A named counter.
struct TrackerValue {
  std::string TrackerName;
  int Value = 0;
  FIELDS(TrackerValue, TrackerName, Value)
};

/// How much of one currency was ever earned and spent.
struct ResourceStatisticsReport {
  ItemType itemType = ItemType::Gem;
  int id = 0;
  int64_t spent = 0;
  int64_t earn = 0;
  FIELDS(ResourceStatisticsReport, itemType, id, spent, earn)
};

/// How many runs of one mode were begun in one world.
struct GameModeStatistics {
  GameMode gameMode = GameMode::Campaign;
  int WorldId = 0;
  int RunOrder = 0;
  FIELDS(GameModeStatistics, gameMode, WorldId, RunOrder)
};

/// Names a room of any mode.
struct RoomIdentifier {
  bool operator==(const RoomIdentifier&) const = default;

  ::GameMode GameMode = GameMode::Campaign;
  int WorldId = 0;
  int RoomId = 0;
  FIELDS(RoomIdentifier, GameMode, WorldId, RoomId)
};

/// How the player has fared in one room.
struct RoomStatistics {
  RoomIdentifier roomIdentifier;
  int loseCount = 0;
  int winCount = 0;
  FIELDS(RoomStatistics, roomIdentifier, loseCount, winCount)
};

/// The offers of one category that are on at present.
struct BundleCategoryStatistics {
  /// One that was not on before makes the category new.
  void AddProduct(const std::string& productId);
  void RemoveProduct(const std::string& productId) { std::erase(productIds, productId); }
  void SetNew(bool value) { isNew = value; }

  BundleCategory cat = BundleCategory::Flashsale;
  std::vector<std::string> productIds;
  bool isNew = false;
  FIELDS(BundleCategoryStatistics, cat, productIds, isNew)
};

/// The player's lifetime statistics. Analytics report them, and offers and notices go by some.
struct AnalyticsRoamingData {
  AnalyticsRoamingData();

  /// Fills in what a new or an old save lacks.
  void FixData();
  /// Whether the game is of a later version than the one that the player began with.
  static bool IsNewUser();

  TrackerValue& GetTracker(const std::string& name) { return Tracker.FindOrAdd(&TrackerValue::TrackerName, name); }
  /// Counts a gain or, if negative, a loss. Saves.
  void ResourceStatistic(ItemType type, int id, int64_t amount);
  GameModeStatistics& GetGameModeStatics(GameMode mode, int worldId);
  /// A run begins. Saves.
  void CountRun(GameMode mode, int worldId);
  BundleCategoryStatistics& GetBundleCategoryStatistics(BundleCategory category);

  /// A result of 1 is a win and one of 0 a loss.
  RoomStatistics& AddRoomStatistics(RoomIdentifier room, int result);
  /// Null for a room that was never played.
  RoomStatistics* GetRoomStatistics(RoomIdentifier room);
  /// The losses in all the rooms of a campaign world.
  int LoseCountWorld(int worldId) const;
  /// The wins in the room of a campaign world that was played first.
  int WinCountWorld(int worldId) const;

  std::string createdDate;  // in en-US form
  int64_t onlineTime = 0;   // seconds in the foreground
  DateTime lastPlayedDate;
  int dayPlayed = 0;
  int iapCount = 0;
  float totalPurchase = 0;
  float adCount = 0;
  double adRevenue = 0;
  int heroCount = 0;
  float highestHeroAttack = 0;
  int64_t achieveCoin = 0;
  int64_t spentCoin = 0;
  int64_t achieveGem = 0;
  int64_t spentGem = 0;
  int64_t achieveHeroKey = 0;
  int64_t spentHeroKey = 0;
  int64_t achieveEquipmentKey = 0;
  int64_t spentEquipmentKey = 0;
  int64_t achievePetKey = 0;
  int64_t spentPetKey = 0;
  int campaignCurrent = 0;  // 1000 + world * 1000 + room
  EntryList<RoomStatistics> roomStatistics;
  EntryList<GameModeStatistics> gameModeStatitics;
  int openChestHero = 0;
  int openChestGold = 0;
  int openChestSilver = 0;
  int openChestRune = 0;
  EntryList<BundleCategoryStatistics> bundleCategories;
  int openChestEquipmentS = 0;
  int openChestHeroS = 0;
  int openChestEquipmentBanner = 0;
  EntryList<ResourceStatisticsReport> ResourceStatistics;
  EntryList<TrackerValue> Tracker;
  std::string versionBorn;  // the version that was first installed
  FIELDS(AnalyticsRoamingData, createdDate, onlineTime, lastPlayedDate, dayPlayed, iapCount, totalPurchase, adCount,
         adRevenue, heroCount, highestHeroAttack, achieveCoin, spentCoin, achieveGem, spentGem, achieveHeroKey,
         spentHeroKey, achieveEquipmentKey, spentEquipmentKey, achievePetKey, spentPetKey, campaignCurrent,
         roomStatistics, gameModeStatitics, openChestHero, openChestGold, openChestSilver, openChestRune,
         bundleCategories, openChestEquipmentS, openChestHeroS, openChestEquipmentBanner, ResourceStatistics, Tracker,
         versionBorn)
};
