#pragma once

#include "config/core/base_item.h"

class BattleData;
struct GameProgress;

/// What a player can buy within a run, with currency or by watching an ad.
ENUM(RunPurchase, Revive, Reroll, Boon)

/// What has been bought in the room that is being played, kept in the save beside the wallet. A run that resumes goes
/// back to its last exit, where the player has all that again without paying twice. If the run cannot resume, the price
/// comes back.
namespace RunPurchases {

/// To be called in the frame of the payment. An ad and a reroll that comes with a card have no price, and only a boon
/// has an id.
void Keep(const BattleData& run, RunPurchase what, const ItemPtr& price = nullptr, int id = 0);
/// The room is done with, or the run's snapshot has it all.
void Settle();
/// The run has ended, or the player has given it up.
void Forget();

/// For a run that is about to resume from there.
void Resume(GameProgress& progress);
/// Whether the resumed run has one that was bought before.
bool IsHeld(RunPurchase what);
/// Takes that. False if there is none.
bool Use(const BattleData& run, RunPurchase what);

/// For a run that is lost.
void GiveBack();

}  // namespace RunPurchases
