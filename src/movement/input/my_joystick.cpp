/*
 * Sets the stick's mask on enabling and resets it on disabling, but only if both references are
 * set.
 */
#include "movement/input/my_joystick.h"

#include "platform/input/on_screen_controls.h"

REGISTER_COMPONENT(MyJoystick)

void MyJoystick::OnEnable() {
  if (joystickScript && joystickMask) joystickScript->mask = joystickMask;
}

void MyJoystick::OnDisable() {
  if (joystickScript && joystickMask) joystickScript->mask.Reset();
}
