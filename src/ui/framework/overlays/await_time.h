#pragma once

#include "platform/core/task.h"

/// For a press that needs the back end's time. After a start without a network that press may be the first to ask for
/// it, and so waits a moment for the answer. Ends as cancelled if the player doesn't wait.
Task<> AwaitServerTime();
