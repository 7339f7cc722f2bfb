#pragma once

/// Undoes what a start with the clock ahead has left in the player's records, where it would stop energy, logins and
/// quests until that date. A time of something past that lies ahead becomes now, and for a day or week see
/// `Periods::Turn`. Cards, boosts and pauses keep theirs. Until the clock is synced, only energy is seen to.
/// To be called at each midnight too, before anything begins the new day.
void PullBackFutureTimes();
