#include "platform/ui/press_guard.h"

#include <algorithm>
#include <utility>

#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/draw/screen.h"
#include "platform/input/on_screen_controls.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/first_choice.h"
#include "platform/ui/key_focus.h"
#include "platform/ui/pointer_router.h"
#include "platform/ui/selectable.h"

namespace {

constexpr double kPauseSeconds = 0.6;  // that ends a row
constexpr double kSeenSeconds = 0.5;   // in which everybody sees what has come; in a fight it takes twice as long
constexpr double kMeantSeconds = 2.5;  // for which nobody presses on at what he does not mean
constexpr double kAnswerSeconds = 3;   // in which a press opens its window, at most
constexpr float kReach = 0.1f;         // of the screen's height: so far a finger strays at one place

class PressedInRows : public Component {
  FIELDS(PressedInRows)
};

/// A list that has dropped down belongs to the window that it lies in.
SceneObject& WindowOf(SceneObject& control) {
  SceneObject& window = Canvas::WindowOf(control);
  SceneObject* around = window.GetComponent<Canvas>() ? UiTree::Parent(window) : nullptr;
  return around && Canvas::RootOf(*around) ? WindowOf(*around) : window;
}

/// What lies beside a popup.
bool IsBackdrop(SceneObject& control) { return &Canvas::WindowOf(control) == &control; }

bool IsVeil(SceneObject& control) {
  const auto* selectable = UiTree::Find<Selectable>(control);
  return selectable && !selectable->feedback && !IsBackdrop(control);
}

/// A close or back button, or a backdrop, which presses it.
bool IsWayOut(SceneObject& control) {
  const auto choice = control.GetComponent<FirstChoice>();
  return (choice && choice->isWayOut) || IsBackdrop(control);
}

bool IsGuidedTo(const SceneObject& control) {
  const auto guided = Global<KeyFocus>().Guided();
  return guided && &guided->Owner() == &control;
}

bool IsSamePlace(std::optional<Vec2> place, std::optional<Vec2> other) {
  if (!place || !other) return !place && !other;
  return glm::distance(*place, *other) < kReach * Screen::Height();
}

}  // namespace

REGISTER_COMPONENT(PressedInRows)

bool PressGuard::Takes(SceneObject& control, std::optional<Vec2> place) const {
  if (UiTree::Find<OnScreenButton>(control) || IsVeil(control)) return true;
  SceneObject& window = WindowOf(control);
  if (!IsSeen(window)) return false;
  if (!IsInRow(place) || usedIn.Get().Get() == &window || KeyFocus::IsPlaying()) return true;
  if (isInFight && Clock::UnscaledTime() < steeredAt + kMeantSeconds) return false;
  if (IsGuidedTo(control)) return true;
  if (IsWayOut(control)) return !isInFight && (isClosing || IsSeen(window, kMeantSeconds));
  const auto choice = control.GetComponent<FirstChoice>();
  return (choice && !choice->isPaid) || control.GetComponent<PressedInRows>();
}

bool PressGuard::TakesBack() const {
  SceneObject* front = PointerRouter::HitTest(Screen::Size() / 2.f);
  return !front || IsSeen(WindowOf(*front));
}

bool PressGuard::IsFighting() const {
  const double now = Clock::UnscaledTime();
  // The pause is no part of it, as the player has asked for that.
  return isInFight && now < foughtAt + kPauseSeconds && now >= usedAt + kAnswerSeconds;
}

bool PressGuard::IsInRow(std::optional<Vec2> place) const {
  if (IsFighting()) return true;
  return std::ranges::any_of(presses, [&](const Press& press) {
    return Clock::UnscaledTime() < press.at + kPauseSeconds && IsSamePlace(press.place, place);
  });
}

bool PressGuard::IsSeen(SceneObject& window, double seconds) const {
  const auto found = windows.find(window.InstanceId());
  return found == windows.end() || Clock::UnscaledTime() >= found->second.seenAt + seconds;
}

void PressGuard::NoteWindows() {
  const double now = Clock::UnscaledTime();
  for (const Canvas* canvas : Canvas::All()) {
    if (!canvas->receivesInput || Canvas::RootOf(canvas->Owner()) != canvas) continue;
    for (SceneObject* window : UiTree::Children(canvas->Owner())) {
      const auto known = windows.find(window->InstanceId());
      if (known != windows.end() && known->second.window) continue;
      if (!window->IsActiveSelf() || CanvasGroup::AlphaOf(*window) <= 0) continue;
      std::erase_if(windows, [](const auto& entry) { return !entry.second.window; });
      // The first one covers nothing that a press could have been meant for.
      const bool isExpected = windows.empty() || now < usedAt + kAnswerSeconds;
      const double unseenSeconds = isExpected ? 0 : isInFight ? 2 * kSeenSeconds : kSeenSeconds;
      windows[window->InstanceId()] = {Rental(*window), now + unseenSeconds};
      isClosing |= !isExpected;  // once it has been seen
    }
  }
}

void PressGuard::NotePress(std::optional<Vec2> place, bool hitsControl) {
  if (!hitsControl && !IsInRow(place)) return;
  const double now = Clock::UnscaledTime();
  if (IsFighting()) foughtAt = now;
  std::erase_if(presses, [&](const Press& press) {
    return now >= press.at + kPauseSeconds || (hitsControl && !IsSamePlace(press.place, place));
  });
  presses.push_back({place, now});
}

void PressGuard::NoteUse(SceneObject& control) {
  if (UiTree::Find<OnScreenButton>(control) || UiTree::Find<OnScreenStick>(control)) return NoteFight();
  // A veil takes presses that were meant for anything, so it is no sign that the player has turned to its window.
  const bool isVeil = IsVeil(control);
  usedIn = isVeil ? Rental() : Rental(WindowOf(control));
  isInFight &= isVeil;
  // What comes after a way out comes by itself.
  isClosing = isVeil || IsWayOut(control);
  usedAt = isClosing ? kLongAgo : Clock::UnscaledTime();
}

void PressGuard::NoteBack() {
  // In a fight it opens the pause, and the jump that follows means no button there.
  if (!isInFight) presses.clear();
  usedAt = isInFight ? Clock::UnscaledTime() : kLongAgo;
}

void PressGuard::NoteFight(bool steers) {
  if (!std::exchange(isInFight, true)) usedAt = kLongAgo;
  usedIn = {};
  isClosing = false;
  foughtAt = Clock::UnscaledTime();
  if (steers) steeredAt = foughtAt;
}
