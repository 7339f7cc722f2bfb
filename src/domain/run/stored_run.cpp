#include "domain/run/stored_run.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/tables/game_config_table.h"
#include "domain/player/player_data.h"
#include "domain/records/event_record.h"
#include "domain/records/event_survival_record.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/rewards.h"
#include "domain/run/battle_data.h"
#include "platform/device/device.h"
#include "platform/storage/preferences.h"

namespace {

// In the save.
constexpr const char* kEntry = "__unbegun_run";  // the entry that was paid, until the first room is there
constexpr const char* kPurchases = "__run_purchases";
constexpr const char* kEnded = "__paid_run";  // the id of the last run that has ended; its snapshot is void

struct Entry {
  GameMode mode = GameMode::Campaign;
  int eventId = 0;
  FIELDS(Entry, mode, eventId)
};

struct Purchase {
  RunPurchase what{};
  ItemPtr price;
  int id = 0;
  int lastExit = 0;     // the room whose exit the run had taken last
  bool isHeld = false;  // the run has resumed from there, and it is still to be used
  FIELDS(Purchase, what, price, id, lastExit, isHeld)
};

struct Purchases {
  std::string runId;
  std::vector<Purchase> all;
  FIELDS(Purchases, runId, all)
};

Purchases LoadPurchases() { return SaveFiles::Load<Purchases>(kPurchases); }

void Store(const Purchases& purchases) {
  purchases.all.empty() ? SaveFiles::DeleteKey(kPurchases) : SaveFiles::Save(kPurchases, purchases);
  PlayerData::RequestSave();
}

auto FindHeld(Purchases& purchases, RunPurchase what) {
  return std::ranges::find_if(purchases.all, [what](const Purchase& each) { return each.isHeld && each.what == what; });
}

void AddBoon(GameProgress& progress, int id) {
  const auto held = std::ranges::find(progress.ActivatedBoons, id, &BoonSave::boonId);
  held == progress.ActivatedBoons.end() ? progress.ActivatedBoons.push_back({id, 1}) : void(++held->boonLevel);
}

void TakeOne(int& count) { count = std::max(0, count - 1); }

/// Gives back one of the day's runs, which dungeons and Survival limit. A run that an ad has paid for comes back as one
/// of them.
void GiveBackPlay(const Entry& entry) {
  PlayerData& player = PlayerData::Manager();
  if (entry.mode == GameMode::Dungeon) {
    player.EventRoammingData.Update([&](auto& record) { TakeOne(record.GetWeeklyEvent(entry.eventId).CountPlay); });
  } else if (entry.mode == GameMode::Survival) {
    player.EventSurvivalRoammingData.Update([](auto& record) { TakeOne(record.UserData.CountPlay); });
  }
}

void GiveBackEntry() {
  if (!SaveFiles::KeyExists(kEntry)) return;
  const auto entry = SaveFiles::Load<Entry>(kEntry);
  SaveFiles::DeleteKey(kEntry);
  const auto table = ConfigUtils::GetDatabase<GameConfigScriptableObject>();
  const int type = entry.mode == GameMode::Dungeon ? entry.eventId : 0;
  Utils::AddRewards(table->GetGameModeCost(entry.mode, type), "unbegun_run", {.showPopup = false});
  GiveBackPlay(entry);
}

void GiveBack(const Purchases& purchases) {
  if (purchases.all.empty()) return;
  for (const Purchase& each : purchases.all) {
    if (each.price) {
      Utils::AddRewards(each.price, "lost_run", {.showPopup = false});
    } else if (each.what != RunPurchase::Reroll) {
      const AdsType ad = each.what == RunPurchase::Revive ? AdsType::Revive : AdsType::BoonLucky;
      TakeOne(PlayerData::Manager().ShopRoammingData->GetAdsUserData(ad).Count);
    }
  }
  Store({});
}

/// Null if there is none that can be read.
std::shared_ptr<GameProgress> ReadSnapshot() {
  if (!StoredRun::HasProgressionSave()) return nullptr;
  try {
    return std::make_shared<GameProgress>(
        FromJson<GameProgress>(Json::Parse(Preferences::GetString(StoredRun::SAVE_KEY))));
  } catch (const std::exception& error) {
    Preferences::KeepCopy(fmt::format("{}: {}", StoredRun::SAVE_KEY, error.what()));
    return nullptr;
  }
}

bool CanResume(const GameProgress& progress) {
  const bool hasEnded = SaveFiles::KeyExists(kEnded) && SaveFiles::Load<std::string>(kEnded) == progress.RunId;
  return !hasEnded && progress.AppVersion == Device::AppVersion();
}

}  // namespace

void StoredRun::Begin(const BattleData& run) {
  // The arena keeps its own count.
  if (!run.IsPractice && run.gameMode != GameMode::ArenaPvP) SaveFiles::Save(kEntry, Entry{run.gameMode, run.EventId});
}

void StoredRun::EnterRoom(const BattleData& run, bool isFirst) {
  if (isFirst) Preferences::DeleteKey(SAVE_KEY);
  if (SaveFiles::KeyExists(kEntry)) {
    SaveFiles::DeleteKey(kEntry);
    PlayerData::RequestSave();
  }
  // One that has resumed takes no more snapshots, and may resume from the same one.
  if (!run.RunFromSaved) Settle();
}

void StoredRun::Buy(const BattleData& run, RunPurchase what, const ItemPtr& price, int id) {
  Purchases purchases = LoadPurchases();
  if (purchases.runId != run.RunId) purchases = {.runId = run.RunId};
  purchases.all.push_back({what, price, id, run.GameProgress->RoomId});
  Store(purchases);
}

bool StoredRun::IsHeld(RunPurchase what) {
  Purchases purchases = LoadPurchases();
  return FindHeld(purchases, what) != purchases.all.end();
}

bool StoredRun::Use(const BattleData& run, RunPurchase what) {
  Purchases purchases = LoadPurchases();
  const auto held = FindHeld(purchases, what);
  if (held == purchases.all.end()) return false;
  held->isHeld = false;
  held->lastExit = run.GameProgress->RoomId;
  Store(purchases);
  return true;
}

void StoredRun::SaveGame(const GameProgress& progress, bool inBackground) {
  Preferences::SetString(SAVE_KEY, ToJson(progress).Dump());
  inBackground ? Preferences::SaveInBackground() : void(Preferences::Save());
}

void StoredRun::Settle() {
  Purchases purchases = LoadPurchases();
  if (std::erase_if(purchases.all, [](const Purchase& each) { return !each.isHeld; }) > 0) Store(purchases);
}

bool StoredRun::HasProgressionSave() { return Preferences::HasKey(SAVE_KEY); }

void StoredRun::DeleteSave() {
  Preferences::DeleteKey(SAVE_KEY);
  Preferences::Save();
}

std::shared_ptr<GameProgress> StoredRun::LoadGame() {
  GiveBackEntry();
  std::shared_ptr<GameProgress> progress = ReadSnapshot();
  if (progress && !CanResume(*progress)) progress = nullptr;
  if (!progress && HasProgressionSave()) DeleteSave();
  // With a save from the cloud they may be of another run.
  const Purchases purchases = LoadPurchases();
  if (!progress || purchases.runId != progress->RunId) GiveBack(purchases);
  return progress;
}

void StoredRun::Resume(GameProgress& progress) {
  Purchases purchases = LoadPurchases();
  if (purchases.runId != progress.RunId) return;
  std::erase_if(purchases.all, [&](const Purchase& each) { return !each.isHeld && each.lastExit < progress.RoomId; });
  for (Purchase& each : purchases.all) {
    if (each.what == RunPurchase::Boon) {
      AddBoon(progress, each.id);
    } else {
      each.isHeld = true;
    }
  }
  Store(purchases);
}

void StoredRun::End(const std::string& runId) {
  SaveFiles::Save(kEnded, runId);
  for (const char* cost : {kEntry, kPurchases}) SaveFiles::DeleteKey(cost);
  // The snapshot not before that, or a crash in between would cost the player both.
  if (PlayerData::StoreCachedFile()) DeleteSave();
}
