#include "platform/ui/key_focus.h"

#include <algorithm>
#include <limits>
#include <ranges>
#include <tuple>

#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"
#include "platform/assets/device_texts.h"
#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/draw/screen.h"
#include "platform/input/input.h"
#include "platform/input/on_screen_controls.h"
#include "platform/math/geometry.h"
#include "platform/scene/scenes.h"
#include "platform/ui/canvas.h"
#include "platform/ui/first_choice.h"
#include "platform/ui/inspect.h"
#include "platform/ui/next_control.h"
#include "platform/ui/pointer_router.h"
#include "platform/ui/press_delay.h"
#include "platform/ui/press_guard.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/slider.h"
#include "platform/ui/tab_strip.h"

namespace {

constexpr char kStyleKey[] = "ui/key_focus";
constexpr float kScrollShare = 0.4f;   // of a view at a time, so that what had the focus stays in sight
constexpr float kFillSeconds = 0.05f;  // until the rows that come into view are there
constexpr float kRepeatDelay = 0.4f;
constexpr float kRepeatSeconds = 0.11f;
constexpr double kNever = std::numeric_limits<double>::max();
constexpr float kSecondsBetweenLooks = 0.1f;
constexpr float kOpeningSeconds = 0.5f;  // in which a window comes within reach, at most

struct KeyFocusStyle {
  BoxStyle ring;
  float margin = 0;
  float sliderStep = 0;
  FIELDS(KeyFocusStyle, ring, margin, sliderStep)
};

const KeyFocusStyle& Style() { return *Assets::Load<KeyFocusStyle>(kStyleKey); }
float RingWidth() { return Style().margin + Style().ring.outlineWidth; }

/// Among the tabs that Q, E and the shoulder buttons change, where a window has several rows of them.
class TabKeys : public Component {
 public:
  bool movesRing = false;  // and opens nothing, as among places that are windows of their own
  FIELDS(TabKeys, movesRing)
};

Ref<TabKeys> KeysOf(const ITabStrip& strip) {
  return dynamic_cast<const Component&>(strip).GetComponentInChildren<TabKeys>(Inactive::Include);
}

const SceneObject& TappedPart(const Component& control) {
  const auto choice = control.GetComponent<FirstChoice>();
  return choice && choice->tapAt ? *choice->tapAt : control.Owner();
}

/// Where a tap reaches the control.
std::optional<Vec2> TapPoint(const Component& control) {
  if (!control.IsActiveAndEnabled()) return std::nullopt;
  const SceneObject& part = TappedPart(control);
  // A veil is tapped in its middle, or where its `tapAt` lies.
  const auto* selectable = dynamic_cast<const Selectable*>(&control);
  if (selectable && selectable->feedback) return UiInspect::TapPoint(part);
  if (!UiInspect::IsShowing(part)) return std::nullopt;
  const SceneObject* obstacle = UiInspect::Obstacle(part);
  if (obstacle && obstacle != &control.Owner()) return std::nullopt;
  return UiInspect::ScreenCenter(part);
}

bool IsWithinReach(const Component& control) { return TapPoint(control).has_value(); }

bool IsPaid(const Ref<Selectable>& control) {
  const auto* choice = FirstChoice::Of(control->Owner());
  return choice && choice->isPaid;
}

bool IsGoal(const Ref<Selectable>& control) {
  const auto* choice = FirstChoice::Of(control->Owner());
  return choice && choice->isGoal;
}

/// Whether a list has dropped down from the control.
bool IsOpen(const Selectable& control) {
  const auto list = control.GetComponentInChildren<Canvas>();
  return list && &list->Owner() != &control.Owner() && list->GetComponentInChildren<Selectable>();
}

constexpr std::initializer_list<Control> kConfirmKeys{Control::Enter, Control::Space, Control::ButtonSouth};

struct Arrow {
  Vec2 direction;
  std::initializer_list<Control> keys;
};
const Arrow kArrows[] = {{{-1, 0}, {Control::LeftArrow, Control::A, Control::DpadLeft}},
                         {{1, 0}, {Control::RightArrow, Control::D, Control::DpadRight}},
                         {{0, 1}, {Control::UpArrow, Control::W, Control::DpadUp}},
                         {{0, -1}, {Control::DownArrow, Control::S, Control::DpadDown}}};

bool WasAnyPressed(std::initializer_list<Control> controls) { return std::ranges::any_of(controls, Input::WasPressed); }
bool IsAnyHeld(std::initializer_list<Control> controls) { return std::ranges::any_of(controls, Input::IsHeld); }

/// Ends the press of a control that is held, once the key is up. A tap ends by itself.
void EndHeldPress() {
  if (IsAnyHeld(kConfirmKeys)) return;
  for (const Pointer& pointer : Input::Pointers()) {
    if (pointer.id == Pointer::kKeys && pointer.phase == PointerPhase::Held) {
      InputFeed::PointerUp(Pointer::kKeys, pointer.position);
    }
  }
}

int Depth(const SceneObject& object) {
  const SceneObject* parent = UiTree::Parent(object);
  return parent ? Depth(*parent) + 1 : 0;
}

/// The tabs that the player means: those with the keys' names beside them, or else the outermost, since a page's own
/// lie further out than those of its panels.
Ref<ITabStrip> OutermostTabs() {
  Ref<ITabStrip> outermost;
  int leastDepth = std::numeric_limits<int>::max();
  for (const Ref<ITabStrip>& strip : Scenes::FindComponents<ITabStrip>()) {
    const auto tabs = strip->TabControls();
    const auto tab = std::ranges::find_if(tabs, [](const auto& control) { return control && IsWithinReach(*control); });
    if (tab == tabs.end()) continue;
    const int depth = KeysOf(*strip) ? -1 : Depth((*tab)->Owner());
    if (depth < leastDepth) outermost = strip;
    leastDepth = std::min(leastDepth, depth);
  }
  return outermost;
}

/// Empty if there are no tabs, or none is open.
Ref<Selectable> OpenTab() {
  const Ref<ITabStrip> strip = OutermostTabs();
  const auto tabs = strip ? strip->TabControls() : std::vector<Ref<Selectable>>();
  const int open = strip ? strip->OpenTab() : -1;
  return open >= 0 && open < std::ssize(tabs) ? tabs[open] : nullptr;
}

SceneObject& WindowOf(const Component& control) { return Canvas::WindowOf(control.Owner()); }

/// False if it was at its end.
bool ScrollOn(ScrollView& scroll, Vec2 direction) {
  if (!scroll.scrollable) return false;
  const Vec2 before = scroll.Offset();
  scroll.SetOffset(before + Vec2(direction.x, -direction.y) * scroll.LocalRect().Size() * kScrollShare);
  return glm::length(scroll.Offset() - before) > 1;
}

/// What can only be read has nothing for the ring to move to.
void ScrollText(Vec2 direction) {
  for (const Ref<ScrollView>& scroll : Scenes::FindComponents<ScrollView>()) {
    const auto controls = scroll->GetComponentsInChildren<Selectable>();
    const bool isText = std::ranges::none_of(
        controls, [](const auto& control) { return control->IsInteractable() && IsWithinReach(*control); });
    if (isText && UiInspect::TapPoint(scroll->Owner()) && ScrollOn(*scroll, direction)) return;
  }
}

/// The innermost that the player can scroll. What is held still, as a reel is, is no list to him.
Ref<ScrollView> ListAround(Ref<ScrollView> scroll) {
  while (scroll && !scroll->scrollable) scroll = scroll->Outer();
  return scroll;
}
Ref<ScrollView> ListOf(const Selectable& control) { return ListAround(control.GetComponentInParent<ScrollView>()); }

Vec2 CenterOf(const Selectable& control) { return control.GetRectTransform().ScreenRect().Center(); }

/// The button back, which may lie too far aside to be the next one up.
Ref<Selectable> WayOutAbove(const Selectable& from, const std::vector<Ref<Selectable>>& controls) {
  const auto found = std::ranges::find_if(controls, [&](const Ref<Selectable>& control) {
    const auto choice = control->GetComponent<FirstChoice>();
    return choice && choice->isWayOut && !choice->sign && control->feedback && CenterOf(*control).y > CenterOf(from).y;
  });
  return found != controls.end() ? *found : nullptr;
}

}  // namespace

REGISTER_COMPONENT(TabKeys)

ASSET_CHECK(KeyFocus) { Style(); }

KeyFocus::KeyFocus() {
  const auto showTexts = [] { ShowTextsFor(EnumName(Input::Device())); };
  showTexts();
  Input::DeviceChanged().Subscribe(this, showTexts);
  Input::ControlsUpdated().Subscribe(this, &KeyFocus::Update);
  Input::FingerDown().Subscribe(this, [this] {
    if (std::ranges::count(Input::Pointers(), Pointer::kKeys, &Pointer::id) > 0) return;
    focused = nullptr;
    usesKeys = false;
    places.clear();
  });
}

bool KeyFocus::IsPlaying() {
  // Asked all through a fight, so it must not walk the battle's objects.
  return std::ranges::any_of(Canvas::All(), [](const Canvas* canvas) {
    return std::ranges::any_of(canvas->GetComponentsInChildren<OnScreenButton>(),
                               [](const auto& button) { return IsWithinReach(*button); });
  });
}

void KeyFocus::PlaceRing(const Selectable& control, const Painter& painter) {
  if (focused == &control && !painter.state.clip.IsEmpty()) ringPlace = painter.state;
}

void KeyFocus::DrawRing(Painter& painter) {
  if (!ringPlace || !focused) return;
  const auto saved = painter.Save();
  painter.state = *std::exchange(ringPlace, std::nullopt);
  // It lies around the control, so at the edge of a list it stands out a little.
  const float scale = std::sqrt(std::abs(painter.state.transform.Determinant()));
  painter.state.clip = painter.state.clip.Expanded(RingWidth() * scale);
  painter.DrawBox(focused->LocalRect().Expanded(Style().margin), Style().ring);
}

void KeyFocus::Guide(Ref<Selectable> control) {
  guided = std::move(control);
  if (guided) wasMoved = false;
}

void KeyFocus::Update() {
  PressGuard& guard = Global<PressGuard>();
  if (Input::WasPressed(Control::Escape)) {
    guard.NoteBack();
    early.clear();
  }
  EndHeldPress();
  const bool wasPressed = focused && focused == pressed;
  // A list has dropped down from it, or it has no more to give.
  const bool isDone = wasPressed && (IsOpen(*focused) || (wasDue && !FirstChoice::Of(focused->Owner())));
  if (focused && (isDone || !IsWithinReach(*focused))) {
    if (wasMoved) RememberPlace();
    focused = nullptr;
    nextRepeat = kNever;
  }
  if (focused && stepAfterScroll) {
    if (Clock::UnscaledTime() < stepAfterScroll->dueAt) return;
    const LateStep late = *std::exchange(stepAfterScroll, std::nullopt);
    // Its window may have closed meanwhile.
    if (late.list && &WindowOf(*late.list) == &WindowOf(*focused)) return Step(late.direction);
  }
  Keys keys{.direction = ReadStep(),
            .confirm = WasAnyPressed(kConfirmKeys),
            .back = Input::WasPressed(Control::ButtonEast),
            .tabStep = WasAnyPressed({Control::E, Control::RightShoulder}) -
                       WasAnyPressed({Control::Q, Control::LeftShoulder}),
            .at = Clock::UnscaledTime()};
  const bool usedKeys = usesKeys;
  // With a finger down, it is the on-screen controls that press.
  usesKeys |= keys.Any() && Input::Pointers().empty();
  if (!usesKeys || (!keys.Any() && early.empty() && keys.at < nextLook)) return;
  nextLook = keys.at + kSecondsBetweenLooks;

  if (IsPlaying()) {
    if (keys.Any()) guard.NoteFight();
    // What is held, or was just pressed, is not meant for the window that comes.
    nextRepeat = kNever;
    early.clear();
    return;
  }
  if (guard.IsFighting()) {
    nextRepeat = kNever;
    if (keys.direction != Vec2(0)) early = {{.direction = keys.direction, .at = keys.at}};
    if (focused) early.clear();  // It may still steer the hero, so it brings the ring, but moves none.
    keys = {.confirm = keys.confirm};
  } else if (!focused && Candidates().empty()) {
    const bool hasChosen = !early.empty() && early.back().confirm;
    if (keys.Any() && !keys.back && !hasChosen) early.push_back(keys);
    nextRepeat = kNever;  // What is held was not meant for the window that comes.
    if (!early.empty() && keys.at > early.back().at + kOpeningSeconds) early.clear();
  } else {
    if (!focused && usedKeys) Answer({});  // The ring comes first, as for a patient player.
    // What was pressed before a window came by itself moves no ring there.
    if (focused && guard.SecondsUntilSeen(focused->Owner()) > 0) early.clear();
    const Ref<Selectable> seen = focused;
    for (const Keys& waiting : std::exchange(early, {})) {
      Answer(waiting);
      // What costs is pressed only once the player has seen the ring there.
      if (!focused || focused == seen || !IsPaid(focused)) continue;
      focused->Owner().GetOrAddComponent<PressDelay>()->Start(PressGuard::kStopSeconds);
    }
  }
  Answer(keys);
}

void KeyFocus::Answer(const Keys& keys) {
  PressGuard& guard = Global<PressGuard>();
  if (keys.back && guard.TakesBack()) {
    InputFeed::Press(Control::Escape);
    InputFeed::Release(Control::Escape);
    return;
  }
  if (keys.tabStep != 0 || keys.direction != Vec2(0)) guard.NoteMove();
  if (keys.tabStep != 0) return ChangeTab(keys.tabStep);
  if (focused && keys.direction != Vec2(0)) return Step(keys.direction);
  // Nothing is pressed that the player has not seen inside the ring, except a veil, which has none.
  if (focused && keys.confirm) return Press();
  // A window's controls come within reach one after another, so the choice is made anew until the player moves it.
  if (!focused || !wasMoved) FocusFirstChoice(keys.direction, keys.confirm);
  if (!focused) return ScrollText(keys.direction);
  if (keys.confirm && !focused->feedback) Press();
}

void KeyFocus::FocusFirstChoice(Vec2 steering, bool isAskedFor) {
  std::erase_if(places, [](const auto& entry) { return !entry.second.window; });
  focused = nullptr;
  wasMoved = false;
  const std::vector<Ref<Selectable>> controls = Candidates();
  if (controls.empty()) return;
  const Ref<Selectable> openTab = OpenTab();
  const bool isSteering = steering != Vec2(0);
  const auto rank = [&](const Ref<Selectable>& control) {
    const auto* choice = FirstChoice::Of(control->Owner());
    const bool isPaid = choice && choice->isPaid;
    const int kind = control == guided                          ? 5
                     : choice && !isPaid && !choice->isWayOut   ? 4
                     : isPaid && (isSteering || choice->isGoal) ? 3
                     : control == openTab                       ? 2
                     : choice && choice->isWayOut               ? 1
                                                                : 0;
    const Rect rect = UiInspect::VisibleRect(control->Owner());
    const Vec2 fromMiddle = rect.Center() - Screen::Size() / 2.f;
    // Among equals, such as cards, the step that brings the ring also chooses.
    return std::tuple(kind, control->feedback ? std::round(rect.width * rect.height) : 0,
                      std::round(glm::dot(fromMiddle, steering)), -std::round(glm::length(fromMiddle)));
  };
  focused = std::ranges::max(controls, {}, rank);
  if (focused == guided) return;
  // It returns to where the player has left it, but not where Enter closes the window, and to a goal only when he asks
  // again.
  const Ref<Selectable> last = focused->feedback ? LastChoice(*focused, controls) : nullptr;
  if (last && !IsGoal(last)) {
    focused = last;
    wasMoved = true;
  } else if (IsGoal(focused)) {
    // A step or a press only shows what costs, and the next press counts once the player has seen that.
    wasMoved = (isSteering || isAskedFor) && Global<PressGuard>().SecondsUntilSeen(focused->Owner()) == 0;
    const double seconds = isSteering ? PressGuard::kSeenSeconds : PressGuard::kStopSeconds;
    if (wasMoved) focused->Owner().GetOrAddComponent<PressDelay>()->Start(seconds);
    if (!wasMoved) focused = nullptr;
  } else if (focused->feedback && (std::get<0>(rank(focused)) == 0 || IsPaid(focused))) {
    // Nothing here is harmless, so the player must choose. Before presses count, a step may be meant for the hero.
    const bool counts = Global<PressGuard>().Takes(focused->Owner(), {});
    wasMoved = isSteering ? counts || !IsPaid(focused) : isAskedFor && counts && std::ranges::none_of(controls, IsPaid);
    if (!wasMoved) focused = nullptr;
  }
}

void KeyFocus::Press() {
  // What an item says has been read. Where Enter closes the window, the next press does.
  if (focused == pressed) {
    for (const Ref<Selectable>& control : Candidates()) {
      const bool isVeil = !control->feedback && control->GetComponent<FirstChoice>();
      if (isVeil && &WindowOf(*control) == &WindowOf(*focused)) focused = control;
    }
  }
  if (Global<PressGuard>().Takes(focused->Owner(), {})) Tap(*focused);
}

void KeyFocus::RememberPlace() {
  SceneObject& window = WindowOf(*focused);
  places[window.InstanceId()] = {Rental(window), focused, focused->Owner().name, CenterOf(*focused),
                                 focused == pressed && wasDue};
}

Ref<Selectable> KeyFocus::LastChoice(const Selectable& choice, const std::vector<Ref<Selectable>>& controls) const {
  const auto found = places.find(WindowOf(choice).InstanceId());
  if (found == places.end()) return nullptr;
  const Place& place = found->second;
  const auto mayReturnTo = [&](const Ref<Selectable>& control) {
    return !place.wasDue || FirstChoice::Of(control->Owner());
  };
  if (place.control && std::ranges::count(controls, place.control) > 0 && mayReturnTo(place.control)) {
    const Rect rect = place.control->GetRectTransform().ScreenRect();
    // A list that was filled anew may show another row with it.
    if (glm::distance(rect.Center(), place.center) < std::max(rect.width, rect.height)) return place.control;
  }
  // It has gone, or has no more to give, as a reward that was claimed. The next of its kind takes its place.
  Ref<Selectable> nearest;
  for (const Ref<Selectable>& control : controls) {
    if (control->Owner().name != place.name || !mayReturnTo(control)) continue;
    const auto distance = [&](const Selectable& other) { return glm::distance(CenterOf(other), place.center); };
    if (!nearest || distance(*control) < distance(*nearest)) nearest = control;
  }
  return nearest;
}

void KeyFocus::Tap(const Selectable& control) {
  const std::optional<Vec2> point = TapPoint(control);
  if (!point || dynamic_cast<const Slider*>(&control)) return;
  // Once used, it is the player's own place, unless he was led there. But a game within the window leaves the ring
  // where he had led it.
  wasMoved |= guided != &control && !places.contains(WindowOf(control).InstanceId());
  pressed = focused;
  wasDue = FirstChoice::Of(control.Owner()) != nullptr;
  Global<PointerRouter>().PressByKey(*point);
  const auto choice = control.GetComponent<FirstChoice>();
  if (!choice || !choice->isHeld) InputFeed::PointerUp(Pointer::kKeys, *point);
}

void KeyFocus::ChangeTab(int step) {
  const Ref<ITabStrip> strip = OutermostTabs();
  if (!strip) return;
  const auto tabs = strip->TabControls();
  const int count = static_cast<int>(tabs.size());
  const Ref<TabKeys> keys = KeysOf(*strip);
  const bool movesRing = keys && keys->movesRing;
  const auto here = movesRing ? std::ranges::find(tabs, focused) : tabs.end();
  const int open = here != tabs.end() ? static_cast<int>(here - tabs.begin()) : std::max(strip->OpenTab(), 0);
  for (int i = 1; i < count; ++i) {
    const Ref<Selectable>& tab = tabs[(open + count + i * step % count) % count];
    if (!tab || !tab->IsActiveAndEnabled() || !tab->IsInteractable()) continue;
    if (movesRing) return Focus(tab);
    if (const auto scroll = tab->GetComponentInParent<ScrollView>()) scroll->Reveal(tab->GetRectTransform());
    // The new page is not the one on which the ring was moved.
    places.erase(WindowOf(*tab).InstanceId());
    focused = nullptr;
    return Tap(*tab);
  }
}

Vec2 KeyFocus::ReadStep() {
  const Vec2 stick = Input::Value(Stick::Left);
  Vec2 step{0};
  if (glm::length(stick) <= kPressPoint) {
    stickStep = Vec2(0);
  } else if (glm::dot(stick, stickStep) < 0.5f * glm::length(stick)) {
    // Well past a diagonal it points elsewhere, which is a step of its own.
    step = std::abs(stick.x) > std::abs(stick.y) ? Vec2(Math::Sign(stick.x), 0) : Vec2(0, Math::Sign(stick.y));
    stickStep = step;
  }
  bool isHeld = stickStep == heldStep;
  for (const Arrow& arrow : kArrows) {
    if (WasAnyPressed(arrow.keys)) step = arrow.direction;
    isHeld |= arrow.direction == heldStep && IsAnyHeld(arrow.keys);
  }
  const double now = Clock::UnscaledTime();
  if (step != Vec2(0)) {
    heldStep = step;
    nextRepeat = now + kRepeatDelay;
    return step;
  }
  if (!isHeld) heldStep = Vec2(0);
  if (heldStep == Vec2(0) || now < nextRepeat) return Vec2(0);
  nextRepeat = now + kRepeatSeconds;
  return heldStep;
}

void KeyFocus::Step(Vec2 direction) {
  if (const Ref<Slider> slider = focused.As<Slider>(); slider && direction.x != 0) {
    return slider->SetValue(slider->Value() +
                            direction.x * Style().sliderStep * (slider->MaxValue() - slider->MinValue()));
  }
  const std::vector<Ref<Selectable>> controls = Candidates();
  // A list is left only at its end.
  for (Ref<ScrollView> scroll = ListOf(*focused); scroll; scroll = ListAround(scroll->Outer())) {
    if (const Ref<Selectable> next = NextControl(*focused, controls, direction, scroll.Get())) return Focus(next);
    if (!ScrollOn(*scroll, direction)) continue;
    stepAfterScroll = {direction, scroll, Clock::UnscaledTime() + kFillSeconds};
    return;
  }
  if (const Ref<Selectable> next = NextControl(*focused, controls, direction)) return Focus(next);
  if (const Ref<Selectable> wayOut = direction.y > 0 ? WayOutAbove(*focused, controls) : nullptr) return Focus(wayOut);
  ScrollText(direction);
}

void KeyFocus::Focus(Ref<Selectable> control) {
  // Into a list that has dropped down, which will close.
  if (focused && &WindowOf(*focused) != &WindowOf(*control)) RememberPlace();
  // A key that is still held has led here, and does not mean to turn it.
  if (heldStep.x != 0 && control.Is<Slider>()) heldStep = Vec2(0);
  focused = control;
  pressed = nullptr;
  wasMoved = true;
  moved();
  for (Ref<ScrollView> scroll = ListOf(*control); scroll; scroll = ListAround(scroll->Outer())) {
    scroll->Reveal(control->GetRectTransform(), RingWidth());
  }
}

std::vector<Ref<Selectable>> KeyFocus::Candidates() const {
  // What is scrolled out of sight can be reached from within its own list.
  const Ref<ScrollView> list = focused ? ListOf(*focused) : nullptr;
  auto controls = Scenes::FindComponents<Selectable>();
  std::erase_if(controls, [&](const Ref<Selectable>& control) {
    const bool scrolledWithFocus = list && ListOf(*control) == list;
    return !control->IsActiveAndEnabled() || !control->IsInteractable() || control->LocalRect().IsEmpty() ||
           !(scrolledWithFocus || IsWithinReach(*control));
  });
  return controls;
}
