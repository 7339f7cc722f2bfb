/*
 * Turns the textual paths of controls and sticks into enumerators by comparing them with a table
 * of names. Matching is exact, also in upper and lower case, and an unknown path gives `nullopt`.
 */
#include "platform/input/control.h"

namespace {

// In the order of `Control`.
constexpr std::array<std::string_view, kControlCount> kNames = {
    // clang-format off
    "a", "b", "c", "d", "e", "f", "g", "h", "i", "j", "k", "l", "m",
    "n", "o", "p", "q", "r", "s", "t", "u", "v", "w", "x", "y", "z",
    "0", "1", "2", "3", "4", "5", "6", "7", "8", "9",
    "f1", "f2", "f3", "f4", "f5", "f6", "f7", "f8", "f9", "f10", "f11", "f12",
    "space", "enter", "escape", "tab", "backspace", "backquote", "shift", "ctrl", "alt",
    "upArrow", "downArrow", "leftArrow", "rightArrow",
    "buttonSouth", "buttonEast", "buttonWest", "buttonNorth", "leftShoulder", "rightShoulder",
    "leftTrigger", "rightTrigger", "select", "dpad/up", "dpad/down", "dpad/left", "dpad/right",
    "rightButton",
    // clang-format on
};
// Too many names do not compile, but too few would leave empty ones at the end. This catches them,
// though not two names that are swapped.
static_assert(!kNames.back().empty());

constexpr std::string_view kKeyboard = "<Keyboard>/";
constexpr std::string_view kGamepad = "<Gamepad>/";
constexpr std::string_view kMouse = "<Mouse>/";

// A bare name fits whatever the device, but a prefix has to be the control's own: "a" and
// "<Keyboard>/a" are found, "<Gamepad>/a" is not.
bool NamesControl(std::string_view path, std::string_view device, std::string_view name) {
  return path == name || (path.starts_with(device) && path.substr(device.size()) == name);
}

}  // namespace

std::optional<Control> ParseControl(std::string_view path) {
  for (int i = 0; i < kControlCount; ++i) {
    const auto control = static_cast<Control>(i);
    const std::string_view device = IsKeyboardKey(control)           ? kKeyboard
                                    : control == Control::MouseRight ? kMouse
                                                                     : kGamepad;
    if (NamesControl(path, device, kNames[i])) return control;
  }
  return std::nullopt;
}

std::optional<Stick> ParseStick(std::string_view path) {
  if (NamesControl(path, kGamepad, "leftStick")) return Stick::Left;
  if (NamesControl(path, kGamepad, "rightStick")) return Stick::Right;
  return std::nullopt;
}
