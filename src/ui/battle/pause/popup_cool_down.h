#pragma once

#include "platform/core/reactive.h"
#include "ui/battle/time_freezing.h"
#include "ui/framework/windows/base_popup.h"

class Label;

/// Counts three, two, one before the game goes on. It waits while the player is in another program, and starts again
/// when he comes back.
class PopupCoolDown : public TimeFreezing<BasePopup> {
 public:
  Task<> Initialize(Args args) override;
  Task<> Delay();

  void OnAppPause(bool paused) override { OnAppFocus(!paused); }
  void OnAppFocus(bool focused) override { focused ? Delay().Forget() : _cancellationTokenSource.Cancel(); }

  /// True once it has closed itself.
  ReactiveProperty<bool> IsCompleted{false};

 private:
  Ref<Label> textTime;
  int count = 3;
  float step = 0.55f;
  FIELDS(PopupCoolDown, textTime, count, step)

  CancelSource _cancellationTokenSource;
};
