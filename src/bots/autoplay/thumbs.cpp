/*
 * Turns a list of held keys into touches of two simulated thumbs. Hold is meant to be called
 * repeatedly with the full list of keys: the left thumb steers the stick, while the right one
 * presses a single button at a time. Changing buttons takes two calls, one to lift and one to
 * press, with the waiting button kept in between.
 */
#include "bots/autoplay/thumbs.h"

#include <algorithm>
#include <array>
#include <utility>

#include "platform/draw/screen.h"
#include "platform/input/input.h"
#include "platform/playtest/showing.h"

namespace {

constexpr int kLeft = 1, kRight = 2;
constexpr float kFullTilt = 0.09f;  // of the screen's height

struct OnScreenKey {
  Control key;
  const char* button;
};
/// Of those that are wanted at once, the last gets the thumb.
constexpr std::array<OnScreenKey, 4> kButtons = {
    {{Control::Space, "Jump"}, {Control::J, "Attack"}, {Control::L, "Skill/Content"}, {Control::K, "Dash"}}};

// Gives null while this thumb is not on the screen.
const Pointer* Find(int thumb) {
  const auto pointer = std::ranges::find(Input::Pointers(), thumb, &Pointer::id);
  return pointer == Input::Pointers().end() ? nullptr : &*pointer;
}

void Lift(int thumb) {
  if (const Pointer* pointer = Find(thumb)) InputFeed::PointerUp(thumb, pointer->position);
}

// Does nothing if the control is not found or has no point to tap.
void Touch(int thumb, const std::string& control) {
  const auto found = Showing::Find("UIBattle/" + control);
  const auto point = found.empty() ? std::nullopt : Showing::TapPoint(*found.front());
  if (point) InputFeed::PointerDown(thumb, *point);
}

/// The stick comes to where the thumb lands, and is tilted from there.
void Steer(Vec2 tilt) {
  const Pointer* thumb = Find(kLeft);
  // No direction lifts the thumb, so the next one sets it down afresh. Landing takes a call of its
  // own, and the tilt follows in a later one.
  if (tilt == Vec2(0)) return Lift(kLeft);
  if (!thumb) return Touch(kLeft, "Stick/Base");
  // Measured from where the thumb landed, not from where it is now, so repeated calls do not add
  // up. On a screen 1000 high, full tilt is 90 away.
  InputFeed::PointerMove(kLeft, thumb->startPosition + tilt * kFullTilt * Screen::Size().y);
}

}  // namespace

void Thumbs::Hold(const std::vector<Control>& keys) {
  const auto isIn = [](const std::vector<Control>& list, Control key) { return std::ranges::count(list, key) > 0; };
  const auto wants = [&](Control key) { return isIn(keys, key); };
  // A and D together cancel out: 1 - 1 is 0.
  Steer(Vec2(wants(Control::D) - wants(Control::A), -wants(Control::S)));

  for (const auto& [key, button] : kButtons) {
    // Only a key that was not wanted in the previous call counts, so a held key does not claim the
    // thumb again after losing it.
    if (wants(key) && !isIn(wanted, key)) next = button;
  }
  wanted = keys;
  if (pressed.empty()) {
    // The exchange empties next, so that one request gives one press.
    pressed = std::exchange(next, {});
    if (!pressed.empty()) Touch(kRight, pressed);
  } else if (!next.empty() || !wants(std::ranges::find(kButtons, pressed, &OnScreenKey::button)->key)) {
    // With Attack down and K newly wanted, this call lifts the thumb and the next one presses
    // Dash. Without a new button, the thumb lifts once the pressed button's key is no longer
    // wanted.
    Lift(kRight);
    pressed.clear();
  }
}
