#pragma once

#include <memory>
#include <string>

#include "config/core/base_item.h"

class BattleData;
struct GameProgress;

/// What a player can buy within a run, with currency or by watching an ad.
ENUM(RunPurchase, Revive, Reroll, Boon)

/// The run as it is on disk, from its payment to its end. The save holds, beside the wallet, what it has cost and not
/// yet given; the preferences hold the snapshot from which it resumes.
///
/// A run that is cut short goes on from its snapshot, with all that was bought since then. If it cannot, what it has
/// cost comes back. One that was paid out or given up leaves nothing.
namespace StoredRun {

/// The preference that holds the snapshot.
inline constexpr const char* SAVE_KEY = "GameProgression";

/// To be called in the frame in which the player pays for the run.
void Begin(const BattleData& run);
/// A room is there, and what was bought in the one before has served. From the first on, no earlier run can resume.
void EnterRoom(const BattleData& run, bool isFirst);

/// To be called in the frame of the payment. An ad and a reroll that comes with a card have no price, and only a boon
/// has an id.
void Buy(const BattleData& run, RunPurchase what, const ItemPtr& price = nullptr, int id = 0);
/// Whether the resumed run has one that was bought before.
bool IsHeld(RunPurchase what);
/// Uses up such a purchase of the resumed run. False if there is none.
bool Use(const BattleData& run, RunPurchase what);

void SaveGame(const GameProgress& progress, bool inBackground = false);
/// The snapshot has all that was bought until now.
void Settle();
bool HasProgressionSave();
/// The snapshot alone. The next start then takes the run for one that cannot resume.
void DeleteSave();

/// For the start of the game: gives the run that can resume. Null if there is none, and its costs have come back.
std::shared_ptr<GameProgress> LoadGame();
/// Gives the run that is about to go on from there what was bought since.
void Resume(GameProgress& progress);

/// The run has been paid out, or the player has given it up. Stores the save, with whatever it was paid.
void End(const std::string& runId);

}  // namespace StoredRun
