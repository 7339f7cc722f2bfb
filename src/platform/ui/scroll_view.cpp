/*
 * Turns drags, flicks, wheel steps and calls from code into an offset and moves the content to it.
 * The offset is not stored but worked out from where the content stands. During a drag, which
 * belongs to one pointer, `OnDrag` moves the content and `OnLateFrame` measures its velocity;
 * after the release `OnLateFrame` hands that velocity to `Coast`, which lets it fade or springs
 * the content back from past an end. Offsets grow to the right and downwards while velocity is the
 * content's own, so `kContentDirection` converts between them.
 */
#include "platform/ui/scroll_view.h"

#include "platform/core/clock.h"
#include "platform/draw/painter.h"
#include "platform/ui/layout.h"

namespace {

/// The content moves left and up as the offset grows.
constexpr Vec2 kContentDirection{-1, 1};
constexpr float kSpeedLeftAfterASecond = 0.05f;
constexpr float kRestingSpeed = 5;
constexpr float kSettledDistance = 2;
constexpr float kSpringSeconds = 0.09f;
constexpr float kVelocitySmoothing = 20;
constexpr float kWheelStep = 130;
constexpr float kIndicatorWidth = 6;
constexpr float kIndicatorInset = 14;  // clears a rounded corner
constexpr float kShortestIndicator = 48;

/// Pulling past an end moves the content less and less, and never by the whole view.
float Resisted(float beyond, float view) { return beyond * 0.5f * view / (std::abs(beyond) * 0.5f + view); }

}  // namespace

void ScrollView::OnBind() {
  RectMask::OnBind();
  // Without a child it stays null, and the methods that measure or move the content check for
  // that.
  if (!content && GetTransform().ChildCount() > 0) content = RectTransform::Of(GetTransform().Child(0).Owner());
}

Rect ScrollView::ContentRect() const {
  const Rect rect = content->LocalRect();
  return rect.Moved(content->GetTransform().LocalPosition());
}

Vec2 ScrollView::MaxOffset() const {
  if (!content) return Vec2(0);
  // Content smaller than the view gives 0 rather than a negative limit, and so does an axis that
  // is switched off.
  return glm::max(content->Size() - LocalRect().Size(), Vec2(0)) * Vec2(horizontal, vertical);
}

Vec2 ScrollView::Offset() const {
  if (!content) return Vec2(0);
  const Rect view = LocalRect(), rect = ContentRect();
  const Vec2 spare = glm::max(view.Size() - rect.Size(), Vec2(0));
  const Vec2 pivot = content->Pivot();
  // The spare room makes small content count as offset 0 where its pivot rests it. Content 300
  // wide, centred in a view of 400 with pivot 0.5, starts 50 inside: -50 + 100 * 0.5 = 0.
  const Vec2 offset(view.x - rect.x + spare.x * pivot.x, rect.YMax() - view.YMax() + spare.y * (1 - pivot.y));
  return offset * Vec2(horizontal, vertical);
}

void ScrollView::MoveTo(Vec2 offset) {
  if (!content) return;
  const Vec2 step = (offset - Offset()) * Vec2(horizontal, vertical);
  // Only the difference is applied, so the anchored position need not be 0 at offset 0.
  content->SetAnchoredPosition(content->AnchoredPosition() + step * kContentDirection);
}

void ScrollView::SetOffset(Vec2 offset) {
  UiLayout::Flush();
  StopMoving();
  MoveTo(glm::clamp(offset, Vec2(0), MaxOffset()));
}

Vec2 ScrollView::NormalizedOffset() const {
  return {Math::InverseLerp(0, MaxOffset().x, Offset().x), Math::InverseLerp(0, MaxOffset().y, Offset().y)};
}

void ScrollView::SetNormalizedOffset(Vec2 share) {
  // `SetOffset` flushes too, but its argument is worked out before that, and `MaxOffset` needs the
  // finished layout.
  UiLayout::Flush();
  SetOffset(share * MaxOffset());
}

void ScrollView::Reveal(const RectTransform& target, float margin) {
  UiLayout::Flush();
  const Rect view = LocalRect().Expanded(-margin), onScreen = target.ScreenRect();
  const Vec2 below = glm::max(view.Min() - GetRectTransform().ScreenToLocal(onScreen.Min()), Vec2(0));
  const Vec2 above = glm::max(GetRectTransform().ScreenToLocal(onScreen.Max()) - view.Max(), Vec2(0));
  // At most one of the two is above 0 on an axis unless the target is larger than the view less
  // its margins. A target that sticks out 30 above the top gives `above.y` = 30, so the offset
  // falls by 30 and the content comes down.
  SetOffset(Offset() + (below - above) * kContentDirection);
}

void ScrollView::OnLateFrame() {
  const float seconds = Clock::UnscaledDeltaTime();
  if (!content || seconds <= 0) return;
  if (IsDragging()) {
    const Vec2 latest = (Offset() - lastOffset) * kContentDirection / seconds;
    // Blending evens out jerky frames: at 60 frames a second the latest speed counts for a third,
    // and from 0.05 seconds a frame it replaces the old one. A finger that rests before letting go
    // thus loses its flick.
    velocity = glm::mix(velocity, latest, Math::Clamp01(seconds * kVelocitySmoothing));
  } else {
    Coast(seconds);
  }
  lastOffset = Offset();
}

void ScrollView::Coast(float seconds) {
  const Vec2 before = Offset(), limit = MaxOffset();
  Vec2 offset = before, speed = velocity * kContentDirection;
  for (const Axis axis : {kAxisX, kAxisY}) {
    const float end = Math::Clamp(offset[axis], 0, limit[axis]);
    const float beyond = std::abs(offset[axis] - end);
    // Already heading back, or at rest, just past an end. At offset -1.5 with speed 40 the product
    // is 60, so the content settles at 0 instead of coasting inwards with the speed of the spring.
    const bool hasSprungBack = beyond > 0 && (end - offset[axis]) * speed[axis] >= 0;
    if (beyond > kSettledDistance) {
      offset[axis] = Math::SmoothDamp(offset[axis], end, speed[axis], kSpringSeconds, Math::kInfinity, seconds);
    } else if (std::abs(speed[axis]) > kRestingSpeed && !hasSprungBack) {
      // The power makes the slowing independent of the frame rate: 1000 units a second become 50
      // after one second, however many frames that took.
      speed[axis] *= std::pow(kSpeedLeftAfterASecond, seconds);
      offset[axis] += speed[axis] * seconds;
    } else {
      speed[axis] = 0;
      offset[axis] = end;
    }
  }
  velocity = speed * kContentDirection;
  if (!elastic) offset = glm::clamp(offset, Vec2(0), limit);
  if (offset != before) MoveTo(offset);
}

void ScrollView::OnDisable() {
  // Otherwise `IsDragging` would stay true after a drag cut short, and no new one could begin.
  draggingPointer.reset();
  StopMoving();
}

void ScrollView::OnGrab(const PointerEvent&) {
  if (scrollable) StopMoving();
}

Ref<ScrollView> ScrollView::Outer() const {
  const SceneObject* parent = UiTree::Parent(Owner());
  return parent ? parent->GetComponentInParent<ScrollView>() : nullptr;
}

bool ScrollView::AcceptsDrag(Vec2 direction) const {
  if (!scrollable || !content || IsDragging()) return false;
  // An exact diagonal counts as vertical.
  const Axis axis = std::abs(direction.x) > std::abs(direction.y) ? kAxisX : kAxisY;
  if (Moves(axis)) return true;
  // A crosswise drag is left to a view around this one, if that moves that way.
  const Ref<ScrollView> outer = Outer();
  return !outer || !outer->Moves(axis);
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
  if (!scrollable || IsDragging()) return;
  draggingPointer = event.pointerId;
  pull = Vec2(0);
  offsetAtGrab = lastOffset = Offset();
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (draggingPointer != event.pointerId) return;
  pull += UiTree::ToScreen(Owner()).Inverse().Direction(event.delta) * kContentDirection;
  // Counted from the grab rather than from the last event, so that the resistance past an end is
  // applied once to the whole pull and does not build up.
  const Vec2 wanted = offsetAtGrab + pull;
  Vec2 offset = glm::clamp(wanted, Vec2(0), MaxOffset());
  for (const Axis axis : {kAxisX, kAxisY}) {
    // In a view of 400, a pull of 200 past the end shows as 200 * 0.5 * 400 / (100 + 400) = 80.
    if (elastic) offset[axis] += Resisted(wanted[axis] - offset[axis], LocalRect().Size()[axis]);
  }
  MoveTo(offset);
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
  if (draggingPointer == event.pointerId) draggingPointer.reset();
}

void ScrollView::OnWheel(const PointerEvent& event) {
  if (!scrollable || IsDragging()) return;
  const Vec2 before = Offset();
  // A view that does not move vertically takes the ordinary wheel sideways: a wheel y of -1
  // becomes 1 on x, which is 130 units to the right.
  const Vec2 notches = vertical ? Vec2(event.wheel.x, -event.wheel.y) : Vec2(event.wheel.x - event.wheel.y, 0);
  SetOffset(before + notches * kWheelStep);
  // One that cannot go on does not hold up the view around it.
  const Ref<ScrollView> outer = Offset() == before ? Outer() : nullptr;
  if (outer) outer->OnWheel(event);
}

void ScrollView::DrawOver(Painter& painter) {
  const Rect view = LocalRect();
  for (const Axis axis : {kAxisX, kAxisY}) {
    if (MaxOffset()[axis] < 1 || indicator.a <= 0) continue;
    const float room = view.Size()[axis] - 2 * kIndicatorInset;
    const float length = std::max(kShortestIndicator, room * view.Size()[axis] / content->Size()[axis]);
    // With a view of 400 and content of 1600, the room is 372 and the bar 93 long, so it travels
    // from 14 to 293 and ends 14 short of the far edge.
    const float travel = kIndicatorInset + (room - length) * NormalizedOffset()[axis];
    const Rect bar = axis == kAxisX
                         ? Rect{view.x + travel, view.y, length, kIndicatorWidth}
                         : Rect{view.XMax() - kIndicatorWidth, view.YMax() - travel - length, kIndicatorWidth, length};
    painter.DrawBox(bar, {.fill = indicator, .radius = kIndicatorWidth});
  }
}

REGISTER_COMPONENT(ScrollView)
