#pragma once

/// Undoes what a start with the clock ahead has left in the player's records, where it would stop energy, logins and
/// quests until that date. A time of something past that lies ahead becomes now, and a day or week that ends after the
/// current one is over. Cards, boosts and pauses keep theirs. Until the clock is synced, only energy is seen to.
void PullBackFutureTimes();
