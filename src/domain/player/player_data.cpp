/*
 * Loads the player's records from one save file and decides when they go back. `Initialize` hands
 * a single reading of the file to the slots, then brings the data up to date. Saving has two
 * steps: records go to the file's copy in memory, then that copy goes to disk, either directly
 * through `SaveAll` and `StoreCachedFile` or in the background through `RequestedSaves`. The
 * current store and the quit flag are shared, so after `Dispose` no store is made on demand until
 * `ClearQuitApp`.
 */
#include "domain/player/player_data.h"

#include <stdexcept>

#include "domain/player/marked_records.h"
#include "domain/player/save_trouble.h"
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
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/storage/save_health.h"

namespace {

// `_manager` need not be in `made`: the constructor registers whichever store comes first, whoever
// owns it.
struct StoreState {
  PlayerData* _manager = nullptr;
  bool isQuitApp = false;
  /// The stores that `Manager` made. They outlive their `Dispose`, as callers may still hold one.
  std::vector<std::unique_ptr<PlayerData>> made;
};

constexpr double kBetweenRequestedSaves = 0.5;
constexpr double kLongestUnstored = 10;  // for what nobody asks to have stored
constexpr float kBetweenAttempts = 3;

/// Answers the requests for a save. Those that come in quick succession share one, and what failed is tried again. A
/// record that was saved without one follows a little later.
class RequestedSaves : public Object {
 public:
  RequestedSaves() { FrameLoop::On(Phase::EndOfFrame).Subscribe(this, &RequestedSaves::Answer); }

  bool isRequested = false;

 private:
  void Answer() {
    const PlayerData* store = Global<StoreState>()._manager;
    if (!store || !IsDue()) return;
    isRequested = false;
    lastWrite = Clock::RealTime();
    store->SaveRecords();
    // Cleared before the disk write has ended. From here a failure shows through `HasStoreFailed`,
    // and a record saved meanwhile starts a new wait.
    MarkedRecords::Instance().unstoredSince.reset();
    SaveFiles::StoreInBackground(store->EncryptionSettings);
  }

  // With the last write at 20.0, a request made at 20.2 is due from 20.5 and a failed store from
  // 23.0. A record first marked at 21.0, with no request, is due from 31.0.
  bool IsDue() {
    if (SaveFiles::IsStoringInBackground()) return false;
    const bool hasFailed = SaveFiles::HasStoreFailed();
    // Published only when the state flips, so a failure that lasts through several attempts is
    // announced once.
    if (std::exchange(isInTrouble, hasFailed) != hasFailed) Bus::Publish(SaveTrouble{hasFailed});
    const double now = Clock::RealTime();
    const double pause = now - lastWrite;
    const std::optional<double> unstoredSince = MarkedRecords::Instance().unstoredSince;
    return (isRequested && pause >= kBetweenRequestedSaves) || (hasFailed && pause >= kBetweenAttempts) ||
           (unstoredSince && now >= *unstoredSince + kLongestUnstored);
  }

  // Even at time 0 the pause is then 3 seconds, so the first request need not wait.
  double lastWrite = -kBetweenAttempts;
  bool isInTrouble = false;
};

}  // namespace

PlayerData::PlayerData() {
  // The slots are built before this body runs. They hold a reference to these settings, so they
  // see what is set here.
  EncryptionSettings = SaveFiles::DefaultSettings().At(SaveLocation::File);
  if (!Global<StoreState>()._manager) Global<StoreState>()._manager = this;
}

PlayerData::~PlayerData() {
  if (auto* marked = FindGlobal<MarkedRecords>()) {
    // The marked list holds bare pointers, which would dangle once this store's slots are
    // destroyed.
    for (const RecordSlotBase* slot : slots) marked->Drop(*slot);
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
  // The constructor sets `_manager`, so calls made while `FirstInitialize` is still loading get
  // this same store and do not make a second one.
  if (!state._manager && !state.isQuitApp) state.made.emplace_back(std::make_unique<PlayerData>())->FirstInitialize();
  return state._manager;
}

void PlayerData::ClearQuitApp() { Global<StoreState>().isQuitApp = false; }

void PlayerData::FirstInitialize() {
  Global<RequestedSaves>();  // It stores also what nobody asks for.
  if (!isFirstInit) Initialize(true);
  // Set last, so that if `Initialize` throws, another call loads again.
  isFirstInit = true;
}

void PlayerData::Initialize(bool cached) {
  Log::Info("PlayerData PlayerData Manager Initialized");
  const Json content = SaveFiles::LoadContent(EncryptionSettings);
  for (RecordSlotBase* slot : slots) {
    if (slot->use != RecordUse::OnRequest) slot->InitFrom(content);
  }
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

// Keys that belong to no slot are passed over. The loaded records stay as they are, since each
// slot reads into a temporary object.
void PlayerData::CheckReadable(const Json& content) const {
  for (const auto& [key, entry] : content.Members()) {
    const Json& value = entry.At("value");
    for (const RecordSlotBase* slot : slots) {
      if (slot->DataKey() == key) slot->CheckReadable(value);
    }
  }
}

bool PlayerData::SaveAll() {
  SaveRecords();
  return SaveFiles::StoreCachedFile(EncryptionSettings);
}

void PlayerData::RequestSave() { Global<RequestedSaves>().isRequested = true; }

// `Save` normally only marks a slot, so `WriteAll` has to follow. It also writes slots of the
// other uses if they are marked.
void PlayerData::SaveRecords() const {
  for (const RecordSlotBase* slot : slots) {
    if (slot->use == RecordUse::Always) slot->Save();
  }
  MarkedRecords::Instance().WriteAll();
}

void PlayerData::UnloadAll() {
  for (RecordSlotBase* slot : slots) {
    if (slot->use != RecordUse::OnRequest) slot->Unload();
  }
}

// The flag must be set before `_manager` is cleared, or the next `ManagerOrNull` would make a new
// store. Unloading still writes marked records under the current settings, so those are emptied
// last.
void PlayerData::Dispose() {
  Global<StoreState>().isQuitApp = true;
  UnloadAll();
  Global<StoreState>()._manager = nullptr;
  EncryptionSettings = {.path = {}};
}

bool PlayerData::StoreCachedFile() {
  PlayerData& store = Manager();
  bool& isRequested = Global<RequestedSaves>().isRequested;
  // A pending request covers all the records that are saved together; without one, the marked ones
  // are enough.
  isRequested ? store.SaveRecords() : MarkedRecords::Instance().WriteAll();
  const bool isStored = SaveFiles::StoreCachedFile(store.EncryptionSettings);
  // After a failure the request and the waiting time stay, so `RequestedSaves` still has them to
  // answer.
  if (isStored) {
    isRequested = false;
    MarkedRecords::Instance().unstoredSince.reset();
  }
  return isStored;
}

// Each attempt gathers the marked records again, so what is saved during a 3-second pause goes
// along with the next one.
Task<> UntilStored(CancelToken token) {
  co_await EndOfFrame(token);  // What is being granted or paid right now may be half done.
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
