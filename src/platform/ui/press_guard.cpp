#include "platform/ui/press_guard.h"

#include <algorithm>

#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/draw/screen.h"
#include "platform/input/on_screen_controls.h"
#include "platform/scene/scenes.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/first_choice.h"
#include "platform/ui/key_focus.h"
#include "platform/ui/pointer_router.h"
#include "platform/ui/selectable.h"

namespace {

constexpr double kAnswerSeconds = 3;   // in which a press opens its window, at most
constexpr double kPauseSeconds = 0.5;  // in which the back key brings the pause
constexpr float kReach = 0.05f;        // of the screen's height: so far a finger strays at one place

class PressedInRows : public Component {
 public:
  float after = 0;  // so many seconds after the press that brings its page back, where nobody knows which one that is
  FIELDS(PressedInRows, after)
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

/// A close or back button that costs nothing, or a backdrop, which presses it.
bool IsWayOut(SceneObject& control) {
  const auto* choice = FirstChoice::Of(control);
  return (choice && choice->isWayOut && !choice->isPaid) || IsBackdrop(control);
}

bool LeadsOn(SceneObject& control) {
  const auto* choice = FirstChoice::Of(control);
  return choice && !choice->isPaid;
}

bool IsFightControl(SceneObject& control) {
  return UiTree::Find<OnScreenButton>(control) || UiTree::Find<OnScreenStick>(control);
}

}  // namespace

REGISTER_COMPONENT(PressedInRows)

double PressGuard::SecondsOfDark(const Selectable& control) const {
  // Every control that is drawn asks.
  const bool mayPressOn = Clock::UnscaledTime() < latest.at + kAnswerSeconds + kStopSeconds;
  const bool isUnderHand = mayPressOn && (latest.place || Global<KeyFocus>().Focused() == &control);
  const bool isNew = isUnderHand && CameAt(WindowOf(control.Owner())) > latest.at;
  return isNew ? SecondsUntilTaken(control.Owner(), latest.place) : SecondsUntilReady(control.Owner());
}

double PressGuard::SecondsUntilTaken(SceneObject& control, std::optional<Vec2> place) const {
  if (UiTree::Find<OnScreenButton>(control) || IsVeil(control)) return 0;
  return std::max(SecondsUntilReady(control), SecondsOfPressingOn(control, place));
}

bool PressGuard::IsPressingOn(SceneObject& control, std::optional<Vec2> place) const {
  if (!place || !latest.place) return !place && !latest.place;
  // All of a control that has come refuses a finger that strays, and looks so. One that was there keeps its look, and
  // what lies beside a popup is everywhere.
  const bool isWhole = CameAt(WindowOf(control)) > latest.at && !IsBackdrop(control);
  const Rect rect = isWhole ? control.GetComponent<RectTransform>()->ScreenRect() : Rect::FromCenter(*place, Vec2(0));
  return rect.Expanded(kReach * Screen::Height()).Contains(*latest.place);
}

double PressGuard::StopSeconds(SceneObject& control) const {
  if (IsWayOut(control)) return latest.isWayOut ? 0 : kStopSeconds;
  if (latest.isInFight) return kStopSeconds;
  if (LeadsOn(control)) return 0;
  const auto inRows = control.GetComponent<PressedInRows>();
  return inRows ? inRows->after : kStopSeconds;
}

double PressGuard::SecondsOfPressingOn(SceneObject& control, std::optional<Vec2> place) const {
  SceneObject& window = WindowOf(control);
  if (latest.window.Get() == &window || !IsPressingOn(control, place)) return 0;
  const double cameAt = CameAt(window);
  // Nothing has closed since, so he has only missed the control, as by a click beside a popup.
  if (cameAt <= latest.at && latest.window && latest.window->IsActive()) return 0;
  // What comes over a fight gives him time to stop anyway.
  if (latest.isInFight && cameAt > latest.at) return 0;
  // He may have pressed on until its answer came.
  const double since = cameAt < latest.at + kAnswerSeconds ? std::max(latest.at, cameAt) : latest.at;
  return std::max(since + StopSeconds(control) - Clock::UnscaledTime(), 0.0);
}

double PressGuard::CameAt(SceneObject& window) const {
  const auto found = windows.find(window.InstanceId());
  return found != windows.end() ? found->second.cameAt : kLongAgo;
}

double PressGuard::SecondsUntilReady(SceneObject& control) const {
  double seconds = SecondsUntilSeen(control);
  UiTree::ForEach<IPressDelay>(
      control, [&](const IPressDelay& delay) { seconds = std::max(seconds, delay.SecondsUntilReady()); });
  return seconds;
}

bool PressGuard::TakesBack() const { return SecondsUntilFrontIsSeen() == 0; }

bool PressGuard::IsFighting() const { return latest.isInFight && SecondsUntilFrontIsSeen() > kLightUpSeconds; }

double PressGuard::SecondsUntilFrontIsSeen() const {
  SceneObject* front = PointerRouter::HitTest(Screen::Size() / 2.f);
  return front ? SecondsUntilSeen(*front) : 0;
}

double PressGuard::SecondsUntilSeen(SceneObject& control) const {
  const double now = Clock::UnscaledTime();
  if (now >= allSeenAt) return 0;
  const auto found = windows.find(WindowOf(control).InstanceId());
  return found != windows.end() ? std::max(found->second.seenAt - now, 0.0) : 0;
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
      const double seenAt = now + SecondsToSee();
      windows[window->InstanceId()] = {Rental(*window), now, seenAt};
      allSeenAt = std::max(allSeenAt, seenAt);
    }
  }
}

double PressGuard::SecondsToSee() {
  const double now = Clock::UnscaledTime();
  const auto control = Scenes::FindComponent<OnScreenButton>(Inactive::Include);
  const bool isOverFight = control && windows.contains(WindowOf(control->Owner()).InstanceId());
  // Once the window in which he pressed has gone, he is in the fight. What comes then, be it another choice, comes by
  // itself.
  const bool hasAnswered = !(latest.window && latest.window->IsActive());
  latest.isInFight = isOverFight && (latest.isInFight || hasAnswered);
  const bool isAnswer = now < askedAt + kAnswerSeconds && !latest.isInFight;
  // The first one covers nothing that a press could have been meant for.
  if (windows.empty() || isAnswer) return 0;
  return isOverFight && now > pauseAskedAt + kPauseSeconds ? kStopSeconds : kSeenSeconds;
}

void PressGuard::NotePress(SceneObject& control, std::optional<Vec2> place) {
  const double now = Clock::UnscaledTime();
  const bool isVeil = IsVeil(control);
  const bool isInFight = IsFightControl(control) || (isVeil && latest.isInFight);
  const bool isAnywhere = isInFight || isVeil;
  latest = {place, now, isAnywhere ? Rental() : Rental(WindowOf(control)), isInFight, IsWayOut(control)};
  // What comes after a way out comes by itself.
  askedAt = isAnywhere || latest.isWayOut ? kLongAgo : now;
}

void PressGuard::NoteBack() {
  // In a battle it asks for the pause, elsewhere it closes something. The next press is a new one.
  if (Scenes::FindComponent<OnScreenButton>()) pauseAskedAt = Clock::UnscaledTime();
  askedAt = kLongAgo;
  NoteMove();
}

void PressGuard::NoteFight() {
  latest = {.at = Clock::UnscaledTime(), .isInFight = true};
  askedAt = kLongAgo;
}
