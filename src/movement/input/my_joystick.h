#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"

class OnScreenStick;
class RectTransform;

/// While it is enabled, the on-screen stick takes only the touches that land in one area of the screen.
class MyJoystick : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;

  Ref<OnScreenStick> joystickScript;
  Ref<RectTransform> joystickMask;
  FIELDS(MyJoystick, joystickScript, joystickMask)
};
