/*
 * Plays the game in short turns through input alone. A turn first looks for a button that answers
 * an open window and presses it by tap or gamepad; otherwise, or after a tap, the pilot picks keys
 * for some frames and the witness looks at the result. The held controls carry over from turn to
 * turn, so all key changes go through Hold, which sends only the differences.
 */
#include "bots/autoplay/auto_player.h"

#include <algorithm>
#include <cmath>

#include "platform/assets/assets.h"
#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/input/input.h"
#include "platform/navigation/window_layers.h"
#include "platform/navigation/window_stack.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/showing.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/inspect.h"
#include "platform/ui/key_focus.h"
#include "platform/ui/selectable.h"

namespace {

constexpr int kFramesBetweenLooks = 15;
constexpr double kPatienceSeconds = 30;

// The pilot thinks in keys; those it uses are translated here, and any other control passes
// unchanged.
Control OnGamepad(Control key) {
  switch (key) {
    case Control::A:
      return Control::DpadLeft;
    case Control::D:
      return Control::DpadRight;
    case Control::S:
      return Control::DpadDown;
    case Control::Space:
      return Control::ButtonSouth;
    case Control::J:
      return Control::ButtonWest;
    case Control::K:
      return Control::ButtonEast;
    case Control::L:
      return Control::RightShoulder;
    default:
      return key;
  }
}

}  // namespace

AutoPlayer::AutoPlayer(Playtest& playtest, PlayedWith means)
    : playtest(playtest),
      habits(Assets::Load<AutoplayHabits>(AutoplayHabits::kKey)),
      pilot(Engine::Options().seed),
      taste(Engine::Options().seed + 1),
      means(means) {}

void AutoPlayer::Play() {
  if (const auto button = ChooseButton()) {
    // Lets go of everything first, so that no fighting key is still down while the window is
    // answered.
    Hold({});
    if (means == PlayedWith::Gamepad) return PressByGamepad(*button);
    playtest.TapAt(*button);
  }
  for (int frame = 0; frame < kFramesBetweenLooks; ++frame) {
    Hold(pilot.Decide());
    playtest.Step();
  }
  witness.Look();
}

std::optional<Vec2> AutoPlayer::ChooseButton() {
  const auto layers = WindowLayers::Current();
  const bool isAskedAtStart = !Showing::Find("PopupActivityYesNo").empty();
  const Ref<StackedWindow> popup = layers ? layers->Find<ModalContainer>()->Top() : nullptr;
  // Taking the window out here makes both early returns forget it, so only one that stays
  // unanswered from look to look keeps its old start time.
  const Ref<StackedWindow> before = std::exchange(unanswered, nullptr);
  if (!popup && !isAskedAtStart) return std::nullopt;
  // The order of the groups is their priority: a later one counts only if nothing in the earlier
  // ones can be tapped.
  for (const auto& group : habits->buttons) {
    std::vector<Vec2> points;
    for (const std::string& name : group) {
      for (const auto& button : Showing::Find(name)) {
        if (const auto point = Showing::TapPoint(*button)) points.push_back(*point);
      }
    }
    if (!points.empty()) return taste.Pick(points);
  }
  unanswered = popup;
  // A window seen for the first time starts the clock. The same one, still unanswered more than 30
  // seconds later, fails the playtest. The question at the start has no window here, so it
  // restarts the clock at each look.
  if (!popup || popup != before) {
    unansweredSince = Clock::RealTime();
  } else if (Clock::RealTime() - unansweredSince > kPatienceSeconds) {
    throw PlaytestFailure(
        fmt::format("{} waits, and assets/{}.json lists none of its buttons", popup->Key(), AutoplayHabits::kKey));
  }
  return std::nullopt;
}

void AutoPlayer::PressByGamepad(Vec2 button) {
  constexpr int kMostSteps = 12;
  constexpr double kRestSeconds = 1;  // since presses that come right out of the fight don't move the ring
  playtest.Wait(kRestSeconds);
  Rect last;
  // If the ring has not arrived after 12 steps, nothing is pressed, and the next turn tries anew.
  for (int step = 0; step < kMostSteps; ++step) {
    const Ref<Selectable> ring = Global<KeyFocus>().Focused();
    const Rect place = ring ? UiInspect::VisibleRect(ring->Owner()) : Rect();
    if (place.Contains(button)) return playtest.Hold({Control::ButtonSouth}, 0);
    // With a way of (5, -2) the first press goes right. If the ring has not moved since, the next
    // goes down.
    const Vec2 way = button - place.Center();
    // Where nothing lies in that direction, the other one leads on.
    const bool goesAcross = (std::abs(way.x) > std::abs(way.y)) != (ring && place == last);
    last = place;
    playtest.Hold({goesAcross ? (way.x > 0 ? Control::DpadRight : Control::DpadLeft)
                              : (way.y > 0 ? Control::DpadUp : Control::DpadDown)},
                  0);
  }
}

// `keys` is the whole set that shall be down, so an empty one releases all.
void AutoPlayer::Hold(std::vector<Control> keys) {
  if (means == PlayedWith::Thumbs) return thumbs.Hold(keys);
  // Translated before the comparison, since `held` keeps the controls as they were sent.
  if (means == PlayedWith::Gamepad) std::ranges::transform(keys, keys.begin(), OnGamepad);
  for (const Control key : held) {
    if (std::ranges::count(keys, key) == 0) InputFeed::Release(key);
  }
  for (const Control key : keys) {
    if (std::ranges::count(held, key) == 0) InputFeed::Press(key);
  }
  held = std::move(keys);
}
