#pragma once

/// The message that the player's progress no longer reaches the disk, or does again.
struct SaveTrouble {
  bool hasBegun = false;
};
