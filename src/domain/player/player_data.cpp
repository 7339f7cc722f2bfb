#include "domain/player/player_data.h"

#include <stdexcept>
#include "platform/core/log.h"

#include "domain/player/marked_records.h"
#include "domain/player/until_stored.h"
#include "domain/records/analytics_record.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/records/gacha_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/milestone_pass_records.h"
#include "domain/records/ranked_records.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/records/seen_items_record.h"
#include "domain/records/starter_pack_record.h"
#include "platform/core/clock.h"
#include "platform/core/frame_loop.h"
#include "platform/core/global.h"
#include "platform/core/wait.h"

namespace {

struct StoreState {
  PlayerData* _manager = nullptr;
  bool isQuitApp = false;
  /// The stores that `Manager` made. They outlive their `Dispose`, as callers may still hold one.
  std::vector<std::unique_ptr<PlayerData>> made;
};

constexpr double kBetweenRequestedSaves = 0.5;
constexpr float kBetweenAttempts = 3;

/// Answers the requests for a save. Those that come in quick succession share one.
class RequestedSaves : public Object {
 public:
  RequestedSaves() { FrameLoop::On(Phase::EndOfFrame).Subscribe(this, &RequestedSaves::Answer); }

  bool isRequested = false;

 private:
  void Answer() {
    const PlayerData* store = Global<StoreState>()._manager;
    if (!isRequested || !store || Clock::RealTime() < notBefore || SaveFiles::IsStoringInBackground()) return;
    isRequested = false;
    notBefore = Clock::RealTime() + kBetweenRequestedSaves;
    store->SaveRecords();
    SaveFiles::StoreInBackground(store->EncryptionSettings);
  }

  double notBefore = 0;
};

}  // namespace

PlayerData::PlayerData() : EncryptionSettings(SaveFiles::DefaultSettings().At(SaveLocation::File)) {
  if (!Global<StoreState>()._manager) Global<StoreState>()._manager = this;

  // Players' saves hold these keys, odd underscores and all.
  const auto add = [this](auto& slot, std::string_view key) {
    slot.Bind(key, EncryptionSettings);
    loadOrder.push_back(&slot);
  };
  add(AccountRoamingData, "__account");
  add(MasteryRoamingData, "__mastery");
  add(CurrencyRoammingData, "__currency");
  add(InventoryRoammingData, "__inventory");
  add(ItemSelectRoamingData, "__item_select");
  add(SettingRoammingData, "__setting");
  add(HeroRoammingData, "__hero");
  add(AnalyticsRoamingData, "__analytics");
  add(CampaignRoammingData, "__campaign");
  add(ShopRoammingData, "__shop");
  add(GachaRoammingData, "__gacha");
  add(TutorialData, "__tutorial");
  add(EventRoammingData, "__event");
  add(FeatureUnlockRoamingData, "__unlockfeature");
  add(QuestRoammingData, "__quest");
  add(BattlePassRoammingData, "__battlepass");
  add(AccountPassRoamingData, "__account_pass");
  add(DailyLoginRoammingData, "__dailylogin");
  add(SevenDayRoammingData, "__sevenday");
  add(FeatureTutorialRoamingData, "__featuretutorial");
  add(InventoryCacheNewRoammingData, "__inventory_cache_new");
  add(StarterPackRoammingData, "__starter_pack");
  add(IdleChestRoamingData, "__idlechest");
  add(RuneInventoryRoammingData, "__rune_inventory");
  add(DailyQuestRoammingData, "__dailyquestnormal");
  add(WeeklyQuestRoammingData, "__weeklyquestnormal");
  add(TowerRoammingData, "___tower");
  add(AllPassRoamingData, "__all_pass");
  add(ContinuousBundleRoammingData, "__continuous_bundle");
  add(PremiumCardsRoamingData, "__premium_cards");
  add(EventDiceRoammingData, "__event_dice");
  add(GoldMineRoammingData, "___gold_mine");
  add(BossRaidRoammingData, "___bossraid");
  add(EventLotteryRoammingData, "__event_lottery");
  add(GamePassRoamingData, "__game_pass");
  add(EventGoldMineX2RoammingData, "__event_gold_mine_x2");
  add(EventSummerRoammingData, "__event_summer");
  add(EventSurvivalRoammingData, "___survival");
  add(EventStarRoammingData, "___eventstar");
  add(ArenaRoammingData, "___arena");
  // Loaded only by whoever asks for it.
  LeaderboardRoamingData.Bind("__leaderboard", EncryptionSettings);
}

PlayerData::~PlayerData() {
  if (auto* marked = FindGlobal<MarkedRecords>()) {
    for (const RecordSlotBase* slot : loadOrder) marked->Drop(*slot);
    marked->Drop(LeaderboardRoamingData);
  }
  StoreState* state = FindGlobal<StoreState>();
  if (state && state->_manager == this) state->_manager = nullptr;
}

PlayerData& PlayerData::Manager() {
  PlayerData* store = ManagerOrNull();
  if (!store) throw std::logic_error("The player's data is gone: the game is quitting");
  return *store;
}

PlayerData* PlayerData::ManagerOrNull() {
  StoreState& state = Global<StoreState>();
  if (!state._manager && !state.isQuitApp) state.made.emplace_back(std::make_unique<PlayerData>())->FirstInitialize();
  return state._manager;
}

void PlayerData::ClearQuitApp() { Global<StoreState>().isQuitApp = false; }

void PlayerData::FirstInitialize() {
  if (!isFirstInit) Initialize(true);
  isFirstInit = true;
}

void PlayerData::Initialize(bool cached) {
  Log::Info("PlayerData PlayerData Manager Initialized");
  const Json content = SaveFiles::LoadContent(EncryptionSettings);
  for (RecordSlotBase* slot : loadOrder) slot->InitFrom(content);
  InventoryRoammingData->Init();
  RuneInventoryRoammingData->Init();
  InventoryCacheNewRoammingData->Cache();

  StarterPackRoammingData->FixData();
  BossRaidRoammingData->FixData();
  AnalyticsRoamingData->FixData();
  GachaRoammingData->FixData();
  FeatureTutorialRoamingData->FixData();
  MasteryRoamingData->Artifact.FixData();
  AllPassRoamingData->FixData();

  if (cached) SaveFiles::CacheFile(EncryptionSettings);
}

void PlayerData::CheckReadable(const Json& content) const {
  for (const auto& [key, entry] : content.Members()) {
    const Json& value = entry.At("value");
    for (const RecordSlotBase* slot : loadOrder) {
      if (slot->DataKey() == key) slot->CheckReadable(value);
    }
  }
}

bool PlayerData::SaveAll() {
  SaveRecords();
  return SaveFiles::StoreCachedFile(EncryptionSettings);
}

void PlayerData::RequestSave() { Global<RequestedSaves>().isRequested = true; }

void PlayerData::SaveRecords() const {
  // The gacha record is not among them: it is saved with each draw.
  const RecordSlotBase* const saveOrder[] = {&AccountRoamingData,
                                             &TutorialData,
                                             &ShopRoammingData,
                                             &CampaignRoammingData,
                                             &AnalyticsRoamingData,
                                             &HeroRoammingData,
                                             &SettingRoammingData,
                                             &ItemSelectRoamingData,
                                             &InventoryRoammingData,
                                             &CurrencyRoammingData,
                                             &MasteryRoamingData,
                                             &EventRoammingData,
                                             &FeatureUnlockRoamingData,
                                             &QuestRoammingData,
                                             &BattlePassRoammingData,
                                             &AccountPassRoamingData,
                                             &DailyLoginRoammingData,
                                             &SevenDayRoammingData,
                                             &FeatureTutorialRoamingData,
                                             &InventoryCacheNewRoammingData,
                                             &StarterPackRoammingData,
                                             &IdleChestRoamingData,
                                             &DailyQuestRoammingData,
                                             &RuneInventoryRoammingData,
                                             &WeeklyQuestRoammingData,
                                             &TowerRoammingData,
                                             &AllPassRoamingData,
                                             &ContinuousBundleRoammingData,
                                             &PremiumCardsRoamingData,
                                             &EventDiceRoammingData,
                                             &GoldMineRoammingData,
                                             &BossRaidRoammingData,
                                             &EventLotteryRoammingData,
                                             &GamePassRoamingData,
                                             &EventGoldMineX2RoammingData,
                                             &EventSummerRoammingData,
                                             &EventSurvivalRoammingData,
                                             &EventStarRoammingData,
                                             &ArenaRoammingData};
  for (const RecordSlotBase* slot : saveOrder) slot->Save();
  MarkedRecords::Instance().WriteAll();
}

void PlayerData::UnloadAll() {
  for (RecordSlotBase* slot : loadOrder) slot->Unload();
}

void PlayerData::Dispose() {
  Global<StoreState>().isQuitApp = true;
  UnloadAll();
  Global<StoreState>()._manager = nullptr;
  EncryptionSettings = {.path = {}};
}

bool PlayerData::StoreCachedFile() {
  PlayerData& store = Manager();
  bool& isRequested = Global<RequestedSaves>().isRequested;
  isRequested ? store.SaveRecords() : MarkedRecords::Instance().WriteAll();
  const bool isStored = SaveFiles::StoreCachedFile(store.EncryptionSettings);
  if (isStored) isRequested = false;
  return isStored;
}

Task<> UntilStored(CancelToken token) {
  while (!PlayerData::StoreCachedFile()) co_await DelayReal(kBetweenAttempts, token);
}

void PlayerData::DeleteFile() {
  const SaveSettings& settings = Manager().EncryptionSettings;
  if (SaveFiles::FileExists(settings)) {
    Log::Info("Deleting PlayerData file at path: {}", settings.path);
  } else {
    Log::Warning("No PlayerData file found at path: {}", settings.path);
  }
  // Even without a file there may be a copy in memory, which the next store would bring back.
  SaveFiles::DeleteFile(settings);
}
