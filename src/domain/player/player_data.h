#pragma once

#include <memory>
#include <string_view>

#include "domain/player/record_slot.h"
#include "platform/storage/save_files.h"

/// Everything the player owns and has done outside a battle: one record for each feature, kept in memory and saved
/// under its own key. See docs/player-data.md.
///
///     PlayerData::Manager().HeroRoammingData->HeroSelected = id;
///     PlayerData::Manager().HeroRoammingData.Save();
class PlayerData : public RecordStore {
 public:
  /// The cloud entry that carries every record without an entry of its own.
  static constexpr std::string_view CommonDataKey = "__CommonData";
  /// The only member of a cloud entry's envelope.
  static constexpr std::string_view COMPRESSEDKEY = "compressed";
  /// The least number of seconds between two uploads that are not forced.
  static constexpr float SAVE_INTERVAL = 300;

  /// Becomes the player's store if there is none yet. A further one serves to look at another player's save.
  PlayerData();
  PlayerData(const PlayerData&) = delete;
  ~PlayerData();

  /// The player's store, loaded on first use. Throws once it has been disposed of.
  static PlayerData& Manager();
  /// Like `Manager`, but null once the store has been disposed of. For code that may run while the game quits.
  static PlayerData* ManagerOrNull();
  /// Lets `Manager` make a store again after a `Dispose`.
  static void ClearQuitApp();

  /// `Initialize(true)`, unless this has been called before.
  void FirstInitialize();
  /// Reads every record from disk and brings old saves up to date. With `cached`, the file's copy in memory is read
  /// anew as well.
  void Initialize(bool cached);
  /// Throws JsonError unless `Initialize` would read all of this content of a save file.
  void CheckReadable(const Json& content) const;
  /// Saves the records and writes the file. False when that failed, which has been reported.
  bool SaveAll();
  /// Has the same done at the end of a frame within half a second, without waiting for the disk.
  static void RequestSave();
  /// Saves the records to the file's copy in memory.
  void SaveRecords() const;
  void UnloadAll();
  void Dispose();

  /// A checkpoint: writes the records, as they were last saved, to disk.
  static bool StoreCachedFile();
  static void DeleteFile();

  /// Set while the operator console has another player's save loaded.
  bool EnableAdminApi = false;

  // The records, in the order in which they are loaded. Each is defined in domain/records/: include only those you use.
  // Players' saves hold these keys, odd underscores and all.
  RecordSlot<struct AccountRoamingData> AccountRoamingData{*this, "__account"};
  RecordSlot<struct MasteryRoamingData> MasteryRoamingData{*this, "__mastery"};
  RecordSlot<struct CurrencyRoammingData> CurrencyRoammingData{*this, "__currency"};
  RecordSlot<struct InventoryRoammingData> InventoryRoammingData{*this, "__inventory"};
  RecordSlot<struct ItemSelectRoamingData> ItemSelectRoamingData{*this, "__item_select"};
  RecordSlot<struct SettingRoammingData> SettingRoammingData{*this, "__setting"};
  RecordSlot<struct HeroRoammingData> HeroRoammingData{*this, "__hero"};
  RecordSlot<struct AnalyticsRoamingData> AnalyticsRoamingData{*this, "__analytics"};
  RecordSlot<struct CampaignRoammingData> CampaignRoammingData{*this, "__campaign"};
  RecordSlot<struct ShopRoammingData> ShopRoammingData{*this, "__shop"};
  RecordSlot<struct GachaRoammingData> GachaRoammingData{*this, "__gacha", RecordUse::SavedByItself};
  RecordSlot<struct TutorialData> TutorialData{*this, "__tutorial"};
  RecordSlot<struct EventRoammingData> EventRoammingData{*this, "__event"};
  RecordSlot<struct FeatureUnlockRoamingData> FeatureUnlockRoamingData{*this, "__unlockfeature"};
  RecordSlot<struct QuestRoammingData> QuestRoammingData{*this, "__quest"};
  RecordSlot<struct BattlePassRoammingData> BattlePassRoammingData{*this, "__battlepass"};
  RecordSlot<struct AccountPassRoamingData> AccountPassRoamingData{*this, "__account_pass"};
  RecordSlot<struct DailyLoginRoammingData> DailyLoginRoammingData{*this, "__dailylogin"};
  RecordSlot<struct SevenDayRoammingData> SevenDayRoammingData{*this, "__sevenday"};
  RecordSlot<struct FeatureTutorialRoamingData> FeatureTutorialRoamingData{*this, "__featuretutorial"};
  RecordSlot<struct InventoryCacheNewRoammingData> InventoryCacheNewRoammingData{*this, "__inventory_cache_new"};
  RecordSlot<struct StarterPackRoammingData> StarterPackRoammingData{*this, "__starter_pack"};
  RecordSlot<struct IdleChestRoamingData> IdleChestRoamingData{*this, "__idlechest"};
  RecordSlot<struct RuneInventoryRoammingData> RuneInventoryRoammingData{*this, "__rune_inventory"};
  RecordSlot<struct DailyQuestRoammingData> DailyQuestRoammingData{*this, "__dailyquestnormal"};
  RecordSlot<struct WeeklyQuestRoammingData> WeeklyQuestRoammingData{*this, "__weeklyquestnormal"};
  RecordSlot<struct TowerRoammingData> TowerRoammingData{*this, "___tower"};
  RecordSlot<struct AllPassRoamingData> AllPassRoamingData{*this, "__all_pass"};
  RecordSlot<struct ContinuousBundleRoammingData> ContinuousBundleRoammingData{*this, "__continuous_bundle"};
  RecordSlot<struct PremiumCardsRoamingData> PremiumCardsRoamingData{*this, "__premium_cards"};
  RecordSlot<struct EventDiceRoammingData> EventDiceRoammingData{*this, "__event_dice"};
  RecordSlot<struct GoldMineRoammingData> GoldMineRoammingData{*this, "___gold_mine"};
  RecordSlot<struct BossRaidRoammingData> BossRaidRoammingData{*this, "___bossraid"};
  RecordSlot<struct EventLotteryRoammingData> EventLotteryRoammingData{*this, "__event_lottery"};
  RecordSlot<struct GamePassRoamingData> GamePassRoamingData{*this, "__game_pass"};
  RecordSlot<struct EventGoldMineX2RoammingData> EventGoldMineX2RoammingData{*this, "__event_gold_mine_x2"};
  RecordSlot<struct EventSummerRoammingData> EventSummerRoammingData{*this, "__event_summer"};
  RecordSlot<struct EventSurvivalRoammingData> EventSurvivalRoammingData{*this, "___survival"};
  RecordSlot<struct EventStarRoammingData> EventStarRoammingData{*this, "___eventstar"};
  RecordSlot<struct ArenaRoammingData> ArenaRoammingData{*this, "___arena"};
  RecordSlot<struct ClaimsRoamingData> ClaimsRoamingData{*this, "__claims"};
  RecordSlot<struct PeriodsRoamingData> PeriodsRoamingData{*this, "__ended_seasons"};
  RecordSlot<struct LeaderboardRoamingData> LeaderboardRoamingData{*this, "__leaderboard", RecordUse::OnRequest};

 private:
  bool isFirstInit = false;
};
