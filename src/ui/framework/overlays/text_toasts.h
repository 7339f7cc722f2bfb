#pragma once

#include "platform/core/reactive.h"
#include "platform/navigation/window.h"

class Label;

/// A toast that leaves by itself after a while.
class TimedToast : public ToastWindow {
 public:
  void HideToast() override;

  void OnDisable() override { timer.Cancel(); }

 protected:
  /// Takes the place of the wait that is running.
  void HideAfterDelay(TimeKind clock);

  float timeDelay = 2;
  FIELDS(TimedToast, timeDelay)

  CancelSource timer;
};

/// One that shows a text.
class TimedTextToast : public TimedToast {
 protected:
  void Show(std::string text, TimeKind clock);

 private:
  Ref<Label> txtContent;
  FIELDS(TimedTextToast, txtContent)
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
