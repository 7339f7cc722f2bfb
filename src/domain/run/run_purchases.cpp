/*
 * Keeps the purchases of one run in a single save entry, read afresh by each function, so no state
 * lives in memory. Purchases start out not held. Resuming grants the boons at once and marks
 * revives and rerolls as held, to be found and used one at a time. Settling drops what is not
 * held, and a lost run turns the rest back into rewards and ad views.
 */
#include "domain/run/run_purchases.h"

#include <algorithm>

#include "domain/player/player_data.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/rewards.h"
#include "domain/run/battle_data.h"

namespace {

constexpr const char* kKey = "__run_purchases";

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

Purchases Load() { return SaveFiles::KeyExists(kKey) ? SaveFiles::Load<Purchases>(kKey) : Purchases(); }

// An empty list removes the key and the run id with it.
void Store(const Purchases& purchases) {
  purchases.all.empty() ? SaveFiles::DeleteKey(kKey) : SaveFiles::Save(kKey, purchases);
  PlayerData::RequestSave();
}

auto FindHeld(Purchases& purchases, RunPurchase what) {
  return std::ranges::find_if(purchases.all, [what](const Purchase& each) { return each.isHeld && each.what == what; });
}

void AddBoon(GameProgress& progress, int id) {
  const auto held = std::ranges::find(progress.ActivatedBoons, id, &BoonSave::boonId);
  held == progress.ActivatedBoons.end() ? progress.ActivatedBoons.push_back({id, 1}) : void(++held->boonLevel);
}

}  // namespace

void RunPurchases::Keep(const BattleData& run, RunPurchase what, const ItemPtr& price, int id) {
  Purchases purchases = Load();
  // Purchases of another run are dropped here without a refund.
  if (purchases.runId != run.RunId) purchases = {.runId = run.RunId};
  purchases.all.push_back({what, price, id, run.GameProgress->RoomId});
  Store(purchases);
}

void RunPurchases::Settle() {
  Purchases purchases = Load();
  if (std::erase_if(purchases.all, [](const Purchase& each) { return !each.isHeld; }) > 0) Store(purchases);
}

void RunPurchases::Forget() {
  if (SaveFiles::KeyExists(kKey)) Store({});
}

void RunPurchases::Resume(GameProgress& progress) {
  Purchases purchases = Load();
  if (purchases.runId != progress.RunId) return;
  // With a snapshot of room 5, a purchase stamped 4 is already in it and goes, while one stamped 5
  // came later and stays.
  std::erase_if(purchases.all, [&](const Purchase& each) { return !each.isHeld && each.lastExit < progress.RoomId; });
  for (Purchase& each : purchases.all) {
    if (each.what == RunPurchase::Boon) {
      // The boon stays listed, so another resume from the same snapshot adds it again. Resuming
      // the same progress object twice would raise it twice.
      AddBoon(progress, each.id);
    } else {
      each.isHeld = true;
    }
  }
  Store(purchases);
}

bool RunPurchases::IsHeld(RunPurchase what) {
  Purchases purchases = Load();
  return FindHeld(purchases, what) != purchases.all.end();
}

bool RunPurchases::Use(const BattleData& run, RunPurchase what) {
  Purchases purchases = Load();
  const auto held = FindHeld(purchases, what);
  if (held == purchases.all.end()) return false;
  held->isHeld = false;
  // The new stamp lets a resume from this exit hold it again, and one from a later exit drop it.
  held->lastExit = run.GameProgress->RoomId;
  Store(purchases);
  return true;
}

void RunPurchases::GiveBack() {
  const Purchases purchases = Load();
  for (const Purchase& each : purchases.all) {
    if (each.price) {
      Utils::AddRewards(each.price, "lost_run", {.showPopup = false});
    } else if (each.what != RunPurchase::Reroll) {
      const AdsType ad = each.what == RunPurchase::Revive ? AdsType::Revive : AdsType::BoonLucky;
      int& watched = PlayerData::Manager().ShopRoammingData->GetAdsUserData(ad).Count;
      watched = std::max(0, watched - 1);
    }
  }
  Forget();
}
