#pragma once

#include "ui/framework/utils/time_utils.h"

/// A popup that stops the game while it is up. Its own waits must run on unscaled time.
template <class Popup>
class TimeFreezing : public Popup {
 public:
  void OnEnable() override {
    Popup::OnEnable();
    Utils::PauseTime();
  }

  void OnDisable() override {
    Popup::OnDisable();
    Utils::ResumeTime();
  }
};
