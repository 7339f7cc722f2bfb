#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <set>

#include "platform/input/control.h"
#include "platform/math/vector.h"

union SDL_Event;
struct SDL_Window;

/// Passes the window's keyboard, mouse, touch and gamepad events on to `InputFeed`.
class SdlInput {
 public:
  explicit SdlInput(SDL_Window* window) : window(window) {}

  void Handle(const SDL_Event& event);
  /// A touchpad is none.
  static bool HasTouchScreen();

 private:
  /// Whatever is held as the window goes away is let go of, and presses nothing.
  void OnWindow(int what);
  void OnMouseButton(const SDL_Event& event);
  void PressMouse(int x, int y);
  void ShowMouse(int x, int y);
  /// Whoever plays with keys or a gamepad sees no arrow and nothing lit up below it, until the mouse is used again.
  void HideMouse();
  void OnKey(const SDL_Event& event);
  void OnFinger(const SDL_Event& event);
  void OnAxis(int gamepad, int axis, float value);
  void OnGamepadRemoved(int gamepad);
  /// Of several gamepads those that lie idle must not hold back the one that is played.
  void FeedSticks() const;
  Vec2 MousePosition(int x, int y) const;

  SDL_Window* window;
  std::map<Control, std::set<int>> keysDown;  // there are two keys for some controls
  std::map<int, std::array<Vec2, 2>> sticks;  // of each gamepad, left and right
  int gamepadInUse = -1;
  /// A click before then only brings the window forward. In SDL's milliseconds.
  uint64_t behindUntil = 0;
  static constexpr uint64_t kBehind = UINT64_MAX;  // as long as another has the focus
  /// SDL does not see the mouse's button go up while the window is minimised, and then takes its next press for none.
  bool missesPress = false;
};
