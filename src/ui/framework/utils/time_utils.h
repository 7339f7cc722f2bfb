#pragma once

#include <functional>

#include "platform/core/clock.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"

namespace Utils {

/// There is one time scale, and the last caller wins.
inline void SetTimeScale(float timeScale) { Clock::SetTimeScale(timeScale); }
inline void PauseTime() { SetTimeScale(0); }
inline void ResumeTime() { SetTimeScale(1); }

/// Calls back and waits, so many times or until `mono` goes away. A wait of 0 does nothing at all.
Task<> Loops(Ref<Component> mono, float timeWait, std::function<void()> callback, int countMaxLoop = 100,
             CancelToken token = {});

/// Reports the progress each frame, from 0 to exactly 1, unless `mono` is destroyed first.
void RunUpdateForSecond(Ref<Component> mono, float totalTime, std::function<void(float)> onUpdate,
                        std::function<void()> onComplete = {});

}  // namespace Utils
