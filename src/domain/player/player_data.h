#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "domain/player/record_slot.h"
#include "platform/storage/save_files.h"

// Each is defined in domain/records/. Include only those you use.
struct AccountPassRoamingData;
struct AccountRoamingData;
struct AllPassRoamingData;
struct AnalyticsRoamingData;
struct ArenaRoammingData;
struct BattlePassRoammingData;
struct BossRaidRoammingData;
struct CampaignRoammingData;
struct ContinuousBundleRoammingData;
struct CurrencyRoammingData;
struct DailyLoginRoammingData;
struct DailyQuestRoammingData;
struct EventDiceRoammingData;
struct EventGoldMineX2RoammingData;
struct EventLotteryRoammingData;
struct EventRoammingData;
struct EventStarRoammingData;
struct EventSummerRoammingData;
struct EventSurvivalRoammingData;
struct FeatureTutorialRoamingData;
struct FeatureUnlockRoamingData;
struct GachaRoammingData;
struct GamePassRoamingData;
struct GoldMineRoammingData;
struct HeroRoammingData;
struct IdleChestRoamingData;
struct InventoryCacheNewRoammingData;
struct InventoryRoammingData;
struct ItemSelectRoamingData;
struct LeaderboardRoamingData;
struct MasteryRoamingData;
struct PremiumCardsRoamingData;
struct QuestRoammingData;
struct RuneInventoryRoammingData;
struct SettingRoammingData;
struct SevenDayRoammingData;
struct ShopRoammingData;
struct StarterPackRoammingData;
struct TowerRoammingData;
struct TutorialData;
struct WeeklyQuestRoammingData;

/// Everything the player owns and has done outside a battle: one record for each feature, kept in memory and saved
/// under its own key. See docs/player-data.md.
///
///     PlayerData::Manager().HeroRoammingData->HeroSelected = id;
///     PlayerData::Manager().HeroRoammingData.Save();
class PlayerData {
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
  /// The same, but null once it has been disposed of. For code that may run while the game quits.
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

  /// The file that the records are read from and saved to.
  SaveSettings EncryptionSettings;
  /// Set while the operator console has another player's save loaded.
  bool EnableAdminApi = false;

  RecordSlot<::AccountPassRoamingData> AccountPassRoamingData;
  RecordSlot<::AccountRoamingData> AccountRoamingData;
  RecordSlot<::AllPassRoamingData> AllPassRoamingData;
  RecordSlot<::AnalyticsRoamingData> AnalyticsRoamingData;
  RecordSlot<::ArenaRoammingData> ArenaRoammingData;
  RecordSlot<::BattlePassRoammingData> BattlePassRoammingData;
  RecordSlot<::BossRaidRoammingData> BossRaidRoammingData;
  RecordSlot<::CampaignRoammingData> CampaignRoammingData;
  RecordSlot<::ContinuousBundleRoammingData> ContinuousBundleRoammingData;
  RecordSlot<::CurrencyRoammingData> CurrencyRoammingData;
  RecordSlot<::DailyLoginRoammingData> DailyLoginRoammingData;
  RecordSlot<::DailyQuestRoammingData> DailyQuestRoammingData;
  RecordSlot<::EventDiceRoammingData> EventDiceRoammingData;
  RecordSlot<::EventGoldMineX2RoammingData> EventGoldMineX2RoammingData;
  RecordSlot<::EventLotteryRoammingData> EventLotteryRoammingData;
  RecordSlot<::EventRoammingData> EventRoammingData;
  RecordSlot<::EventStarRoammingData> EventStarRoammingData;
  RecordSlot<::EventSummerRoammingData> EventSummerRoammingData;
  RecordSlot<::EventSurvivalRoammingData> EventSurvivalRoammingData;
  RecordSlot<::FeatureTutorialRoamingData> FeatureTutorialRoamingData;
  RecordSlot<::FeatureUnlockRoamingData> FeatureUnlockRoamingData;
  RecordSlot<::GachaRoammingData> GachaRoammingData;
  RecordSlot<::GamePassRoamingData> GamePassRoamingData;
  RecordSlot<::GoldMineRoammingData> GoldMineRoammingData;
  RecordSlot<::HeroRoammingData> HeroRoammingData;
  RecordSlot<::IdleChestRoamingData> IdleChestRoamingData;
  RecordSlot<::InventoryCacheNewRoammingData> InventoryCacheNewRoammingData;
  RecordSlot<::InventoryRoammingData> InventoryRoammingData;
  RecordSlot<::ItemSelectRoamingData> ItemSelectRoamingData;
  RecordSlot<::LeaderboardRoamingData> LeaderboardRoamingData;
  RecordSlot<::MasteryRoamingData> MasteryRoamingData;
  RecordSlot<::PremiumCardsRoamingData> PremiumCardsRoamingData;
  RecordSlot<::QuestRoammingData> QuestRoammingData;
  RecordSlot<::RuneInventoryRoammingData> RuneInventoryRoammingData;
  RecordSlot<::SettingRoammingData> SettingRoammingData;
  RecordSlot<::SevenDayRoammingData> SevenDayRoammingData;
  RecordSlot<::ShopRoammingData> ShopRoammingData;
  RecordSlot<::StarterPackRoammingData> StarterPackRoammingData;
  RecordSlot<::TowerRoammingData> TowerRoammingData;
  RecordSlot<::TutorialData> TutorialData;
  RecordSlot<::WeeklyQuestRoammingData> WeeklyQuestRoammingData;

 private:
  std::vector<RecordSlotBase*> loadOrder;
  bool isFirstInit = false;
};
