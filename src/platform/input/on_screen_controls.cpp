/*
 * Turns touches into the input of a virtual gamepad. Both components remember the ids of the
 * pointers they accepted, ignore the others, and pass the result to `InputFeed`. Being disabled
 * counts as lifting the finger, so that nothing stays held. The stick measures in radii of its
 * base, so its thresholds hold at any size.
 */
#include "platform/input/on_screen_controls.h"

#include "platform/draw/screen.h"
#include "platform/input/input.h"
#include "platform/math/scalar.h"
#include "platform/scene/transform.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/inspect.h"

namespace {

constexpr float kThumbSlack = 0.035f;  // of the screen's height

}  // namespace

// Rejecting a bad path here lets the handlers below unwrap `ParseControl` without a check.
void OnScreenButton::AfterLoad() {
  if (!ParseControl(control)) throw JsonError(fmt::format("there is no control \"{}\"", control));
}

void OnScreenButton::OnPointerDown(const PointerEvent& event) {
  if (!CanvasGroup::AllowsInteraction(Owner())) return;
  fingers.insert(event.pointerId);
  InputFeed::SetVirtualButton(ParseControl(control).value(), true);
}

void OnScreenButton::OnPointerUp(const PointerEvent& event) {
  // `erase` gives 0 for a finger whose press was refused. With two fingers down, lifting one keeps
  // the button held.
  if (fingers.erase(event.pointerId) && fingers.empty()) InputFeed::SetVirtualButton(*ParseControl(control), false);
}

void OnScreenButton::OnDisable() {
  if (!std::exchange(fingers, {}).empty()) InputFeed::SetVirtualButton(*ParseControl(control), false);
}

SceneObject* OnScreenButton::Beside(Vec2 screenPoint) {
  SceneObject* nearest = nullptr;
  // At a height of 1080 the reach starts at 37.8 pixels and shrinks to the distance of the nearest
  // button so far.
  float least = kThumbSlack * Screen::Height();
  for (const Canvas* canvas : Canvas::All()) {
    for (const Ref<OnScreenButton>& button : canvas->GetComponentsInChildren<OnScreenButton>()) {
      const float distance =
          glm::distance(button->GetRectTransform().ScreenRect().ClosestPoint(screenPoint), screenPoint);
      if (distance >= least || !button->IsActiveAndEnabled() || !UiInspect::TapPoint(button->Owner())) continue;
      nearest = &button->Owner();
      least = distance;
    }
  }
  return nearest;
}

Vec2 OnScreenStick::Tilt(Vec2 screenPoint) const {
  const Rect rect = base->LocalRect();
  // On a base 200 wide, a touch 50 to the right of the middle gives 0.5.
  return (base->ScreenToLocal(screenPoint) - rect.Center()) / (rect.Size() / 2.f);
}

void OnScreenStick::Follow(Vec2 thumb) {
  const Rect rect = base->ScreenRect();
  const Vec2 tilt = Tilt(thumb);
  const Vec2 room = fullTilt * rect.Size() / 2.f;
  // Up to a tilt of 1 the weight is 1 and the base stays. At a tilt of 2 it is 0.5, so the base
  // moves halfway to the thumb, which is then right on its rim.
  Vec2 middle = glm::mix(thumb, rect.Center(), 1 / std::max(glm::length(tilt), 1.f));
  for (const int axis : {0, 1}) {
    // Only the side being pushed towards needs room: a base 200 wide with a full tilt of 0.55
    // keeps its middle 55 pixels from that edge.
    if (tilt[axis] < -deadZone) middle[axis] = std::max(middle[axis], room[axis]);
    if (tilt[axis] > deadZone) middle[axis] = std::min(middle[axis], Screen::Size()[axis] - room[axis]);
  }
  base->GetTransform().Translate(Vec3(middle - rect.Center(), 0));
}

void OnScreenStick::OnPointerDown(const PointerEvent& event) {
  if (finger || !CanvasGroup::AllowsInteraction(Owner())) return;
  if (mask && !mask->ScreenRect().Contains(event.position)) return;
  if (startMode == StickStartMode::StartInside && glm::length(Tilt(event.position)) > 1) return;
  finger = event.pointerId;
  engaged = startMode != StickStartMode::PanInside;
  // Saved before the base moves, as `LetGo` puts it back here.
  home = base->AnchoredPosition();
  if (startMode == StickStartMode::MoveToTouch) {
    base->GetTransform().Translate(Vec3(event.position - base->ScreenRect().Center(), 0));
  }
  // The touch itself already tilts the stick, without waiting for a movement.
  OnDrag(event);
}

void OnScreenStick::OnDrag(const PointerEvent& event) {
  if (event.pointerId != finger) return;
  if (startMode == StickStartMode::MoveToTouch) Follow(event.position);
  const Vec2 tilt = Tilt(event.position);
  const float length = glm::length(tilt);
  // Once engaged, the stick stays so when the thumb slides off the base.
  engaged |= length <= 1;
  if (!engaged) return;
  const Vec2 direction = length > 0 ? tilt / length : Vec2(0);
  knob->SetAnchoredPosition(direction * std::min(length, 1.f) * base->Size() / 2.f);
  // A thumb that slants still means sideways.
  const Vec2 meant = std::abs(direction.y) < std::abs(direction.x) ? Vec2(Math::Sign(direction.x), 0) : direction;
  // With a dead zone of 0.12 and a full tilt of 0.55, a length of 0.335 gives half strength.
  InputFeed::SetVirtualStick(Stick::Left, meant * std::clamp((length - deadZone) / (fullTilt - deadZone), 0.f, 1.f));
}

void OnScreenStick::OnPointerUp(const PointerEvent& event) {
  if (event.pointerId == finger) LetGo();
}

void OnScreenStick::LetGo() {
  // Without a finger `home` may never have been set, so the base must not be moved there.
  if (!std::exchange(finger, std::nullopt)) return;
  InputFeed::SetVirtualStick(Stick::Left, {});
  if (base) base->SetAnchoredPosition(home);
  if (knob) knob->SetAnchoredPosition({});
}

REGISTER_COMPONENT(OnScreenButton)
REGISTER_COMPONENT(OnScreenStick)
