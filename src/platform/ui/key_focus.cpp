#include "platform/ui/key_focus.h"

#include <algorithm>

#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"
#include "platform/core/clock.h"
#include "platform/draw/painter.h"
#include "platform/input/input.h"
#include "platform/input/on_screen_controls.h"
#include "platform/math/geometry.h"
#include "platform/scene/scenes.h"
#include "platform/ui/inspect.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/slider.h"

namespace {

constexpr char kStyleKey[] = "ui/key_focus";
// Apart from the mouse and from any real finger.
constexpr int kPointerId = -2;
// A control in line with the focus beats a nearer one off to the side.
constexpr float kSidewaysCost = 2.5f;
constexpr float kPauseSeconds = 0.5f;

struct KeyFocusStyle {
  BoxStyle ring;
  float margin = 0;
  float sliderStep = 0;
  FIELDS(KeyFocusStyle, ring, margin, sliderStep)
};

const KeyFocusStyle& Style() { return *Assets::Load<KeyFocusStyle>(kStyleKey); }

bool IsWithinReach(const Component& control) {
  return control.IsActiveAndEnabled() && UiInspect::IsShowing(control.Owner()) && !UiInspect::Obstacle(control.Owner());
}

bool IsPlaying() {
  return std::ranges::any_of(Scenes::FindComponents<OnScreenButton>(),
                             [](const auto& button) { return IsWithinReach(*button); });
}

Vec2 CenterOf(const Selectable& control) { return control.GetRectTransform().ScreenRect().Center(); }

}  // namespace

ASSET_CHECK(KeyFocus) { Style(); }

KeyFocus::KeyFocus() {
  Input::ControlsUpdated().Subscribe(this, &KeyFocus::Update);
  Input::FingerDown().Subscribe(this, [this] {
    const auto pointers = Input::Pointers();
    if (std::ranges::find(pointers, kPointerId, &Pointer::id) == pointers.end()) focused = nullptr;
  });
}

void KeyFocus::DrawRing(const Selectable& control, Painter& painter) const {
  if (focused == &control) painter.DrawBox(control.LocalRect().Expanded(Style().margin), Style().ring);
}

void KeyFocus::Update() {
  if (focused && !IsWithinReach(*focused)) focused = nullptr;
  const Vec2 direction = ReadStep();
  const bool confirms = Input::WasPressed(Control::Enter) || Input::WasPressed(Control::ButtonSouth);
  if (direction == Vec2(0) && !confirms) return;
  // These keys also steer, jump and attack. A popup that opens in a fight takes none until the fingers have paused.
  if (Clock::UnscaledTime() < playingUntil || IsPlaying()) {
    playingUntil = Clock::UnscaledTime() + kPauseSeconds;
    return;
  }

  if (!focused) {
    const auto candidates = Candidates();
    const auto area = [](const Ref<Selectable>& control) {
      const Rect rect = UiInspect::VisibleRect(control->Owner());
      return control->feedback ? rect.width * rect.height : 0;
    };
    // The largest control is nearly always the one that the window is about.
    if (!candidates.empty()) Focus(*std::ranges::max_element(candidates, {}, area));
  } else if (!confirms) {
    Step(direction);
  } else if (!focused.Is<Slider>()) {
    const Vec2 center = UiInspect::ScreenCenter(focused->Owner());
    InputFeed::PointerDown(kPointerId, center);
    InputFeed::PointerUp(kPointerId, center);
  }
}

Vec2 KeyFocus::ReadStep() {
  const Vec2 stick = Input::Value(Stick::Left);
  const bool wasPushed = std::exchange(stickPushed, glm::length(stick) > kPressPoint);
  if (stickPushed && !wasPushed) {
    return std::abs(stick.x) > std::abs(stick.y) ? Vec2(Math::Sign(stick.x), 0) : Vec2(0, Math::Sign(stick.y));
  }
  const auto pressed = [](Control key, Control pad) { return Input::WasPressed(key) || Input::WasPressed(pad); };
  if (pressed(Control::LeftArrow, Control::DpadLeft)) return {-1, 0};
  if (pressed(Control::RightArrow, Control::DpadRight)) return {1, 0};
  if (pressed(Control::UpArrow, Control::DpadUp)) return {0, 1};
  if (pressed(Control::DownArrow, Control::DpadDown)) return {0, -1};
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
