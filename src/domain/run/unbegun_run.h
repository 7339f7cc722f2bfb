#pragma once

class BattleData;

/// The run that the player has paid for, until its first room is there. If the game ends while that still loads, the
/// price comes back at the next start.
namespace UnbegunRun {

/// To be called in the frame of the payment.
void Keep(const BattleData& run);
void HasBegun();
void GiveBack();

}  // namespace UnbegunRun
