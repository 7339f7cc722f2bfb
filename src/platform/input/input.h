#pragma once

#include <optional>
#include <span>
#include <string>

#include "platform/core/event.h"
#include "platform/data/enum.h"
#include "platform/input/control.h"
#include "platform/math/vector.h"

enum class PointerPhase { Began, Held, Ended, Cancelled };

/// A finger on the screen, or the mouse while its left button is down. Positions are in window pixels, from the
/// bottom left corner with y up. A pointer always has one frame of `Began` and a later one of `Ended` or `Cancelled`.
struct Pointer {
  static constexpr int kMouse = -1;
  static constexpr int kKeys = -2;  // where a key presses the control in the ring: see `KeyFocus`

  int id = kMouse;
  PointerPhase phase = PointerPhase::Began;
  Vec2 position;
  Vec2 delta;  // since the last frame
  Vec2 startPosition;
};

/// One keystroke meant for a text field. Held keys repeat, and pasting arrives as `Insert`.
struct TextEdit {
  enum class Kind { Insert, Backspace, Delete, Left, Right, Home, End, Submit };

  Kind kind = Kind::Insert;
  std::string text;  // UTF-8, for `Insert`
};

/// What the player holds in his hands. The mouse is none of them, as it goes with any.
ENUM(InputDevice, Touch, Keyboard, Gamepad)

/// What the player's devices are doing in this frame. Events are applied in the frame's input phase, at most one
/// change per button and pointer, so a press shorter than a frame is still seen as a press and then a release.
namespace Input {

/// 0 to 1: triggers are analogue.
float Value(Control control);
bool IsHeld(Control control);
bool WasPressed(Control control);
bool WasReleased(Control control);
/// The gamepad's stick or the on-screen one, whichever is pushed further.
Vec2 Value(Stick stick);

std::span<const Pointer> Pointers();
/// Where the mouse is, pressed or not; nothing while it is outside the window.
std::optional<Vec2> MousePosition();
/// Notches turned in this frame; y is positive away from the player.
Vec2 Wheel();
std::span<const TextEdit> TextEdits();

/// While a text field has the keyboard, no key but Escape reaches the game.
void SetTextEntry(bool active);
bool IsTextEntry();

/// The device that was used last.
InputDevice Device();
Event<>& DeviceChanged();
/// The gamepad that the player holds has gone, as when its battery is empty.
Event<>& GamepadLost();

/// Raised once a frame when the pointers are up to date and before actions are read: the UI dispatches from here, so
/// that an on-screen control acts in the frame in which it is touched.
Event<>& PointersUpdated();
/// Raised once a frame, after `PointersUpdated`, when all controls have their values.
Event<>& ControlsUpdated();
/// Every new finger or click, wherever it lands, with its position.
Event<Vec2>& FingerDown();

}  // namespace Input

/// Where events come in: from the window, from a playtest, and from the on-screen controls.
namespace InputFeed {

void SetControl(Control control, float value);
/// Before the player has touched anything.
void SetDevice(InputDevice device);
inline void Press(Control control) { SetControl(control, 1); }
inline void Release(Control control) { SetControl(control, 0); }
void SetStick(Stick stick, Vec2 value);

/// The on-screen controls are a second gamepad, so that letting go of one does not release the real button.
void SetVirtualButton(Control control, bool held);
void SetVirtualStick(Stick stick, Vec2 value);

void PointerDown(int id, Vec2 position);
void PointerMove(int id, Vec2 position);
void PointerUp(int id, Vec2 position);
void MouseLeft();
void Wheel(Vec2 notches);
void Edit(TextEdit edit);

/// Lets go of everything as well.
void GamepadRemoved();

/// Lets go of every key and cancels every pointer, as when the window loses the focus.
void ReleaseAll();

}  // namespace InputFeed
