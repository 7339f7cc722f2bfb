#pragma once

#include "platform/core/cancel.h"
#include "platform/core/task.h"

/// Ends once whatever has been saved, granted or paid so far is on disk, which it tries until it works. Await it before
/// the game confirms anything to a store or a back end.
Task<> UntilStored(CancelToken token);
