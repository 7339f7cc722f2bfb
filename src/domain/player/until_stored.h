#pragma once

#include "platform/core/cancel.h"
#include "platform/core/task.h"

/// Ends once whatever has been saved, granted or paid so far is on disk, which it tries until it works. Await it before
/// the game confirms a payment to the store.
Task<> UntilStored(CancelToken token);
