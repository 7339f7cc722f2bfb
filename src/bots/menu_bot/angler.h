#pragma once

class Playtest;

/// Fishes in the fishing event, by what a player sees there.
namespace Angler {

/// Between its first moment and the landing or the loss of the fish.
bool IsCasting();
/// Stops the arrow, and then keeps the fish in the catch zone.
void FinishCast(Playtest& playtest);

}  // namespace Angler
