#pragma once

#include "platform/core/task.h"

/// Shows the small loading overlay until the work has ended, in whatever way. A failure is logged, and gives false.
Task<bool> WhileLoading(Task<> work);
