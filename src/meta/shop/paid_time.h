#pragma once

/// What was paid for by days, such as a card, loses none to a clock that was behind: once that is put right, what was
/// bought meanwhile begins then. To be called every now and then.
void FollowClock();
