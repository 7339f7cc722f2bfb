#pragma once

#include "platform/data/enum.h"

/// Which buttons a change of size reaches: all of them, or only those in the layout editor.
ENUM(UpdateType, All, Editor)

/// The edited control layout was saved.
struct SaveRequestEditButtonChanged {
  int size = 0;
  int joystickMode = 0;
};

/// A button was moved.
struct ChangeAnchorPosButton {};

/// The size of the buttons changed.
struct UpdateSizeButton {
  int size = 0;
  UpdateType updateType = UpdateType::All;
};

/// The joystick mode changed.
struct ChangeJoystickMode {
  int joystickMode = 0;
};
