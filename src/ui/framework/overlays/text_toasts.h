#pragma once

#include "platform/core/reactive.h"
#include "platform/navigation/window.h"

class Label;

/// A toast that shows a text and leaves by itself after a while.
class TimedTextToast : public ToastWindow {
 public:
  void HideToast() override;

  void OnDisable() override { timer.Cancel(); }

 protected:
  void Show(std::string text, TimeKind clock);

 private:
  Task<> DelayHide(TimeKind clock, CancelToken token);

  Ref<Label> txtContent;
  float timeDelay = 2;
  FIELDS(TimedTextToast, txtContent, timeDelay)

  CancelSource timer;
};

/// Carries every short notice of the game, and also leaves during a pause. Its argument is the text.
class ToastMessage : public TimedTextToast {
 public:
  Task<> Initialize(Args args) override;
  void HideToast() override;

  /// True once it has been hidden.
  ReactiveProperty<bool> IsCompleted{false};
};

/// Shows the level that was reached, which is its argument, for a span of game time.
class ToastLevelUp : public TimedTextToast {
 public:
  Task<> Initialize(Args args) override;
};
