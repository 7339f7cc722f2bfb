#pragma once

#include "platform/core/task.h"
#include "platform/core/wait.h"
#include "platform/ui/label.h"
#include "ui/battle/flourish.h"

/// Shows each number from `first` down to 1 for a step of unscaled time. Effects on the label replay with each.
inline Task<> CountDown(Ref<Label> label, int first, float step, CancelToken token) {
  for (int number = first; number > 0; --number) {
    label->SetText(std::to_string(number));
    RestartEffect(label->Owner());
    co_await DelayUnscaled(step, token);
  }
}
