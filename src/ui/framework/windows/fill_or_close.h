#pragma once

#include "platform/core/ref.h"
#include "platform/core/task.h"

class StackedWindow;

/// Lets the window be filled from the back end. If that fails, it closes and the player is told, unless they have left
/// it already. The small loading overlay ends with it.
Task<> FillOrClose(Ref<StackedWindow> window, Task<> filling);
