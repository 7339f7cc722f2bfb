#pragma once

/// The app was paused or resumed.
struct ApplicationPause {
  bool IsPause = false;
};

/// The player's records were replaced, by a restore or a tool; whatever was read from them is stale.
struct ReloadData {};

/// Everything has caught up with a `ReloadData`.
struct ReloadDataComplete {};

/// A new game day began.
struct NewDay {};

/// The day that the login calendar's free claim was for is over, and the next one's begins.
struct LoginDayEnds {};

/// The developer panel moved the clock on to the next day.
struct NextTime {};

/// The game clock took the back end's time.
struct SyncTimeServer {};
