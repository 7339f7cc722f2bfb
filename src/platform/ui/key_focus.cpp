#include "platform/ui/key_focus.h"

#include <algorithm>
#include <limits>

#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"
#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/draw/painter.h"
#include "platform/input/input.h"
#include "platform/input/on_screen_controls.h"
#include "platform/math/geometry.h"
#include "platform/scene/scenes.h"
#include "platform/ui/canvas.h"
#include "platform/ui/inspect.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/slider.h"
#include "platform/ui/tab_strip.h"

namespace {

constexpr char kStyleKey[] = "ui/key_focus";
// Apart from the mouse and from any real finger.
constexpr int kPointerId = -2;
// A control in line with the focus beats a nearer one off to the side.
constexpr float kSidewaysCost = 2.5f;
constexpr float kPauseSeconds = 0.5f;
constexpr float kSecondsBetweenLooks = 0.1f;

struct KeyFocusStyle {
  BoxStyle ring;
  float margin = 0;
  float sliderStep = 0;
  FIELDS(KeyFocusStyle, ring, margin, sliderStep)
};

const KeyFocusStyle& Style() { return *Assets::Load<KeyFocusStyle>(kStyleKey); }

/// Marks the control that a window is about, so that the ring starts there.
class FirstChoice : public Component {
 public:
  Ref<SceneObject> tapAt;  // for a veil whose middle is covered: something that lies where it is not
  bool isHeld = false;     // the key presses it for as long as it is down
  FIELDS(FirstChoice, tapAt, isHeld)
};

const SceneObject& TappedPart(const Component& control) {
  const auto choice = control.GetComponent<FirstChoice>();
  return choice && choice->tapAt ? *choice->tapAt : control.Owner();
}

bool IsWithinReach(const Component& control) {
  if (!control.IsActiveAndEnabled() || !UiInspect::IsShowing(TappedPart(control))) return false;
  const SceneObject* obstacle = UiInspect::Obstacle(TappedPart(control));
  return !obstacle || obstacle == &control.Owner();
}

constexpr std::initializer_list<Control> kConfirmKeys{Control::Enter, Control::Space, Control::ButtonSouth};

bool WasAnyPressed(std::initializer_list<Control> controls) { return std::ranges::any_of(controls, Input::WasPressed); }

/// Ends the press of a control that is held, once the key is up. A tap ends by itself.
void EndHeldPress() {
  if (std::ranges::any_of(kConfirmKeys, Input::IsHeld)) return;
  for (const Pointer& pointer : Input::Pointers()) {
    if (pointer.id == kPointerId && pointer.phase == PointerPhase::Held) {
      InputFeed::PointerUp(kPointerId, pointer.position);
    }
  }
}

bool IsPlaying() {
  // Asked all through a fight, so it must not walk the battle's objects.
  return std::ranges::any_of(Canvas::All(), [](const Canvas* canvas) {
    return std::ranges::any_of(canvas->GetComponentsInChildren<OnScreenButton>(),
                               [](const auto& button) { return IsWithinReach(*button); });
  });
}

int Depth(const SceneObject& object) {
  const SceneObject* parent = UiTree::Parent(object);
  return parent ? Depth(*parent) + 1 : 0;
}

/// The tabs that the player means: a page's own lie further out than those of its panels.
Ref<ITabStrip> OutermostTabs() {
  Ref<ITabStrip> outermost;
  int leastDepth = std::numeric_limits<int>::max();
  for (const Ref<ITabStrip>& strip : Scenes::FindComponents<ITabStrip>()) {
    const auto tabs = strip->TabControls();
    const auto tab = std::ranges::find_if(tabs, [](const auto& control) { return control && IsWithinReach(*control); });
    const int depth = tab == tabs.end() ? leastDepth : Depth((*tab)->Owner());
    if (depth < leastDepth) outermost = strip;
    leastDepth = std::min(leastDepth, depth);
  }
  return outermost;
}

/// Shows which keys do something, to those who use keys.
class KeySigns : public Widget {
 public:
  void Affect(Painter& painter) override {
    if (Global<KeyFocus>().IsTouched()) painter.Tint(Color::kWhite.WithAlpha(0));
  }
};

Vec2 CenterOf(const Selectable& control) { return control.GetRectTransform().ScreenRect().Center(); }

}  // namespace

REGISTER_COMPONENT(FirstChoice)
REGISTER_COMPONENT(KeySigns)

ASSET_CHECK(KeyFocus) { Style(); }

KeyFocus::KeyFocus() {
  Input::ControlsUpdated().Subscribe(this, &KeyFocus::Update);
  Input::FingerDown().Subscribe(this, [this] {
    const auto pointers = Input::Pointers();
    if (std::ranges::find(pointers, kPointerId, &Pointer::id) != pointers.end()) return;
    focused = nullptr;
    usesKeys = false;
    isTouched = std::ranges::none_of(pointers, [](const Pointer& pointer) { return pointer.id == Pointer::kMouse; });
  });
}

void KeyFocus::DrawRing(const Selectable& control, Painter& painter) const {
  if (focused == &control) painter.DrawBox(control.LocalRect().Expanded(Style().margin), Style().ring);
}

void KeyFocus::Update() {
  EndHeldPress();
  if (focused && !IsWithinReach(*focused)) focused = nullptr;
  const Vec2 direction = ReadStep();
  const bool confirms = WasAnyPressed(kConfirmKeys);
  const int tabStep =
      WasAnyPressed({Control::E, Control::RightShoulder}) - WasAnyPressed({Control::Q, Control::LeftShoulder});
  const bool pressed = confirms || direction != Vec2(0) || tabStep != 0;
  // With a finger down, it is the on-screen controls that press.
  usesKeys |= pressed && Input::Pointers().empty();
  isTouched &= !usesKeys;
  const float now = Clock::UnscaledTime();
  if (!usesKeys || (!pressed && now < nextLook)) return;
  nextLook = now + kSecondsBetweenLooks;

  // These keys also steer, jump and attack. A popup that opens in a fight takes none until the fingers have paused.
  if ((confirms && now < playingUntil) || IsPlaying()) playingUntil = now + kPauseSeconds;
  if (now < playingUntil) return;

  if (tabStep != 0) return ChangeTab(tabStep);
  // Nothing is pressed that the player has not seen inside the ring, except a veil, which has none.
  if (focused && pressed) return confirms ? Tap(*focused) : Step(direction);
  // A window's controls come within reach one after another, so the choice is made anew until the player moves it.
  if (!focused || !wasMoved) FocusFirstChoice();
  if (confirms && focused && !focused->feedback) Tap(*focused);
}

void KeyFocus::FocusFirstChoice() {
  const auto rank = [](const Ref<Selectable>& control) {
    const Rect rect = UiInspect::VisibleRect(control->Owner());
    // Where none is marked, the largest control is nearly always the one that the window is about.
    return std::pair(!!control->GetComponent<FirstChoice>(),
                     control->feedback ? std::round(rect.width * rect.height) : 0);
  };
  focused = nullptr;
  wasMoved = false;
  if (const auto candidates = Candidates(); !candidates.empty()) focused = std::ranges::max(candidates, {}, rank);
}

void KeyFocus::Tap(const Selectable& control) {
  if (dynamic_cast<const Slider*>(&control)) return;
  const Vec2 point = UiInspect::ScreenCenter(TappedPart(control));
  InputFeed::PointerDown(kPointerId, point);
  const auto choice = control.GetComponent<FirstChoice>();
  if (!choice || !choice->isHeld) InputFeed::PointerUp(kPointerId, point);
}

void KeyFocus::ChangeTab(int step) const {
  const Ref<ITabStrip> strip = OutermostTabs();
  if (!strip) return;
  const auto tabs = strip->TabControls();
  const int count = static_cast<int>(tabs.size());
  const int open = std::max(strip->OpenTab(), 0);
  for (int i = 1; i < count; ++i) {
    const Ref<Selectable>& tab = tabs[(open + count + i * step % count) % count];
    if (!tab || !tab->IsActiveAndEnabled() || !tab->IsInteractable()) continue;
    if (const auto scroll = tab->GetComponentInParent<ScrollView>()) scroll->Reveal(tab->GetRectTransform());
    return Tap(*tab);
  }
}

Vec2 KeyFocus::ReadStep() {
  const Vec2 stick = Input::Value(Stick::Left);
  const bool wasPushed = std::exchange(stickPushed, glm::length(stick) > kPressPoint);
  if (stickPushed && !wasPushed) {
    return std::abs(stick.x) > std::abs(stick.y) ? Vec2(Math::Sign(stick.x), 0) : Vec2(0, Math::Sign(stick.y));
  }
  using enum Control;
  if (WasAnyPressed({LeftArrow, A, DpadLeft})) return {-1, 0};
  if (WasAnyPressed({RightArrow, D, DpadRight})) return {1, 0};
  if (WasAnyPressed({UpArrow, W, DpadUp})) return {0, 1};
  if (WasAnyPressed({DownArrow, S, DpadDown})) return {0, -1};
  return {0, 0};
}

void KeyFocus::Step(Vec2 direction) {
  if (const Ref<Slider> slider = focused.As<Slider>(); slider && direction.x != 0) {
    return slider->SetValue(slider->Value() +
                            direction.x * Style().sliderStep * (slider->MaxValue() - slider->MinValue()));
  }
  Ref<Selectable> nearest;
  float leastCost = Math::kInfinity;
  for (const Ref<Selectable>& control : Candidates()) {
    const Vec2 offset = CenterOf(*control) - CenterOf(*focused);
    const float ahead = glm::dot(offset, direction);
    const float cost = ahead + kSidewaysCost * std::abs(Math::Cross(offset, direction));
    if (ahead < 1 || cost >= leastCost) continue;
    nearest = control;
    leastCost = cost;
  }
  if (nearest) Focus(nearest);
}

void KeyFocus::Focus(Ref<Selectable> control) {
  focused = control;
  wasMoved = true;
  if (const auto scroll = control->GetComponentInParent<ScrollView>()) scroll->Reveal(control->GetRectTransform());
}

std::vector<Ref<Selectable>> KeyFocus::Candidates() const {
  // What is scrolled out of sight can be reached from within its own scroll view.
  const Ref<ScrollView> scroll = focused ? focused->GetComponentInParent<ScrollView>() : nullptr;
  auto controls = Scenes::FindComponents<Selectable>();
  std::erase_if(controls, [&](const Ref<Selectable>& control) {
    const bool scrolledWithFocus = scroll && control->GetComponentInParent<ScrollView>() == scroll;
    return !control->IsActiveAndEnabled() || !control->IsInteractable() ||
           !(scrolledWithFocus || IsWithinReach(*control));
  });
  return controls;
}
