#pragma once

#include "platform/core/task.h"
#include "platform/core/wait.h"
#include "platform/ui/label.h"
#include "ui/battle/flourish.h"

/// Shows each number from `first` down to 1 for a step of unscaled time. Effects on the label replay as it changes.
inline Task<> CountDown(Ref<Label> label, int first, float step, CancelToken token) {
  for (int number = first; number > 0; --number) {
    const std::string text = std::to_string(number);
    if (label->Text() != text) {
      label->SetText(text);
      RestartEffect(label->Owner());
    }
    co_await DelayUnscaled(step, token);
  }
}
