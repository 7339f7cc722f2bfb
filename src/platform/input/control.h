#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

/// A key, or a button of the gamepad or mouse. Left and right modifier keys count as one.
enum class Control : uint8_t {
  // clang-format off
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
  F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
  Space, Enter, Escape, Tab, Backspace, Backquote, Shift, Ctrl, Alt, UpArrow, DownArrow, LeftArrow, RightArrow,
  ButtonSouth, ButtonEast, ButtonWest, ButtonNorth, LeftShoulder, RightShoulder, LeftTrigger, RightTrigger,
  Select, DpadUp, DpadDown, DpadLeft, DpadRight,
  MouseRight,
  // clang-format on
};
inline constexpr int kControlCount = static_cast<int>(Control::MouseRight) + 1;

enum class Stick : uint8_t { Left, Right };

/// A control counts as held above this value.
inline constexpr float kPressPoint = 0.5f;

constexpr bool IsKeyboardKey(Control control) { return control < Control::ButtonSouth; }

/// Reads a path such as "<Keyboard>/leftArrow" or "<Gamepad>/buttonSouth", or just its last part.
std::optional<Control> ParseControl(std::string_view path);
/// Reads "<Gamepad>/leftStick" or "<Gamepad>/rightStick", or just the last part.
std::optional<Stick> ParseStick(std::string_view path);
