/*
 * Remembers the mode and event of a paid run until it begins, and otherwise gives back its cost
 * and the play it used. The save has one entry for this, so a newer payment replaces an older one.
 * Once the entry is gone, both ways of ending it do nothing.
 */
#include "domain/run/unbegun_run.h"

#include "config/core/config_utils.h"
#include "config/tables/game_config_table.h"
#include "domain/player/player_data.h"
#include "domain/records/event_record.h"
#include "domain/records/event_survival_record.h"
#include "domain/rewards/rewards.h"
#include "domain/run/battle_data.h"

namespace {

constexpr const char* kKey = "__unbegun_run";

struct PaidRun {
  GameMode mode = GameMode::Campaign;
  int eventId = 0;
  FIELDS(PaidRun, mode, eventId)
};

/// Those of the day are limited in some modes. A run that an ad has paid for comes back as one of them.
void GiveBackPlay(const PaidRun& run) {
  PlayerData& player = PlayerData::Manager();
  // Stops at zero, since the count may have been reset after the payment.
  const auto giveBack = [](int& plays) { plays = std::max(0, plays - 1); };
  if (run.mode == GameMode::Dungeon) {
    player.EventRoammingData.Update([&](auto& record) { giveBack(record.GetWeeklyEvent(run.eventId).CountPlay); });
  } else if (run.mode == GameMode::Survival) {
    player.EventSurvivalRoammingData.Update([&](auto& record) { giveBack(record.UserData.CountPlay); });
  }
}

}  // namespace

void UnbegunRun::Keep(const BattleData& run) {
  // The arena keeps its own count.
  if (!run.IsPractice && run.gameMode != GameMode::ArenaPvP) SaveFiles::Save(kKey, PaidRun{run.gameMode, run.EventId});
}

void UnbegunRun::HasBegun() {
  if (!SaveFiles::KeyExists(kKey)) return;
  SaveFiles::DeleteKey(kKey);
  PlayerData::RequestSave();
}

void UnbegunRun::GiveBack() {
  if (!SaveFiles::KeyExists(kKey)) return;
  const auto run = SaveFiles::Load<PaidRun>(kKey);
  // Deleted before anything is given, so a second call finds no entry and cannot refund twice.
  SaveFiles::DeleteKey(kKey);
  const auto table = ConfigUtils::GetDatabase<GameConfigScriptableObject>();
  // Only dungeons are priced by event. Other modes look up their cost with 0.
  const int type = run.mode == GameMode::Dungeon ? run.eventId : 0;
  Utils::AddRewards(table->GetGameModeCost(run.mode, type), "unbegun_run", {.showPopup = false});
  GiveBackPlay(run);
}
