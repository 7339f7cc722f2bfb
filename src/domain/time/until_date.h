#pragma once

#include <cstdint>

#include "platform/core/task.h"

/// Lasts until the game's clock shows that second. Whatever ends at a date waits with this: frame time stands still in
/// a pause and in the background, and knows nothing of a clock that is put right.
Task<> UntilDate(int64_t seconds, CancelToken token);
