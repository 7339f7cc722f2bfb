/*
 * Answers what a player can see and tap, in screen pixels. VisibleRect is the base: it flushes the
 * layout and cuts an object's rectangle down by masks and screen, and IsShowing and the tap
 * functions build on it. Obstacle and TapPoint add the pointer router's hit test. Letters and
 * TextOf collect labels, while Overflows reports text and rows that do not fit.
 */
#include "platform/ui/inspect.h"

#include "platform/draw/screen.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/layout.h"
#include "platform/ui/pointer_router.h"
#include "platform/ui/scroll_view.h"

namespace {

constexpr float kTolerance = 2;

/// What the screen and the masks on and above the object leave of a rectangle.
Rect Unmasked(const SceneObject& object, Rect visible) {
  for (const SceneObject* above = &object; above; above = UiTree::Parent(*above)) {
    if (const RectMask* mask = UiTree::Find<RectMask>(*above)) {
      visible = visible.Intersection(mask->GetRectTransform().ScreenRect());
    }
    // Masks above a canvas do not cut what is in it. The break comes after the mask test, so one
    // on the canvas's own object still counts.
    if (UiTree::Find<Canvas>(*above)) break;
  }
  return visible.Intersection(Rect::FromMinMax(Vec2(0), Screen::Size()));
}

/// Where the letters are on the screen, without the room above and below them.
Rect InkRect(Label& label) {
  const TextLayout& text = label.Layout();
  const Vec2 topLeft = text.OriginIn(label.LocalRect());
  // Taken off at the top and bottom: a font size of 50 loses 10 units at each.
  const Vec2 room(0, text.FontSize() * 0.2f);
  const Affine toScreen = UiTree::ToScreen(label.Owner());
  const Vec2 from = toScreen * (topLeft - room), to = toScreen * (topLeft + Vec2(text.Size().x, -text.Size().y) + room);
  // `to` starts out as the lower corner, so the corners are sorted again to give a proper minimum
  // and maximum.
  return Rect::FromMinMax(glm::min(from, to), glm::max(from, to));
}

/// How far the lists that it lies in scroll each way.
Vec2 Travel(const Label& label) {
  Vec2 travel(0);
  // Sums nested lists, so a label in a sideways list inside an upright one has travel both ways.
  for (Ref<ScrollView> list = label.GetComponentInParent<ScrollView>(); list; list = list->Outer()) {
    travel += list->MaxOffset();
  }
  return travel;
}

bool IsCutOff(Label& label) {
  const SceneObject& object = label.Owner();
  // A label that is wholly hidden is not reported, just one that shows in part.
  if (label.Text().empty() || !UiInspect::IsShowing(object)) return false;
  const Rect ink = InkRect(label);
  const Vec2 lost = ink.Size() - Unmasked(object, ink).Size(), travel = Travel(label);
  // Letters lost along an axis that can scroll are excused, since the player can bring them into
  // view. Ten pixels lost in width count if the lists move up and down alone.
  return (lost.x > kTolerance && travel.x <= 0) || (lost.y > kTolerance && travel.y <= 0);
}

/// Whether a row or column with a picture of its own behind it is longer than that.
bool RunsOut(const LineLayout& line) {
  // Without a picture there is no visible frame to run out of.
  if (!UiTree::Find<Image>(line.Owner()) || !UiInspect::IsShowing(line.Owner())) return false;
  const Axis axis = dynamic_cast<const RowLayout*>(&line) ? kAxisX : kAxisY;
  const Rect frame = line.GetRectTransform().ScreenRect();
  return std::ranges::any_of(line.Items(), [&](RectTransform* item) {
    const Rect rect = item->ScreenRect();
    // The part of the item outside the frame along the line: 120 pixels with 100 inside leave 20,
    // which is over the tolerance.
    return rect.Size()[axis] - rect.Intersection(frame).Size()[axis] > kTolerance;
  });
}

}  // namespace

namespace UiInspect {

Rect VisibleRect(const SceneObject& object) {
  const Canvas* root = Canvas::RootOf(object);
  // An empty result stands for hidden: inactive, without an enabled root canvas, or faded out
  // entirely.
  if (!object.IsActive() || !root || !root->IsEnabled() || CanvasGroup::AlphaOf(object) <= 0) return {};
  // Rectangles read before this could be out of date.
  UiLayout::Flush();
  return Unmasked(object, object.GetComponentInParent<RectTransform>()->ScreenRect());
}

bool IsShowing(const SceneObject& object) { return !VisibleRect(object).IsEmpty(); }

// Means something only while the object shows; otherwise it is the centre of an empty rectangle.
Vec2 ScreenCenter(const SceneObject& object) { return VisibleRect(object).Center(); }

// Null both when nothing is in the way and when nothing is hit at all, so TapPoint tests for a hit
// separately.
SceneObject* Obstacle(const SceneObject& object) {
  SceneObject* hit = PointerRouter::HitTest(ScreenCenter(object));
  if (!hit || hit->GetTransform().IsChildOf(object.GetTransform())) return nullptr;
  // A hit on something that holds the object is no obstacle.
  return object.GetTransform().IsChildOf(hit->GetTransform()) ? nullptr : hit;
}

std::optional<Vec2> TapPoint(const SceneObject& object) {
  const Rect visible = VisibleRect(object);
  if (visible.IsEmpty()) return std::nullopt;
  const SceneObject* middle = PointerRouter::HitTest(visible.Center());
  // The middle is preferred, and may be hit through a parent of the object.
  if (middle && !Obstacle(object)) return visible.Center();
  // A whole window in front leaves nothing free.
  if (middle && middle->GetComponentInParent<RectTransform>()->ScreenRect().Intersection(visible) == visible)
    return std::nullopt;
  // The veil around a popup is covered in its middle, so a player taps beside the panel.
  for (const float y : {0.04f, 0.5f, 0.96f}) {
    // Tries nine points, the middle of each row first. On 1920 x 1080 the first is about (960,
    // 43), near the bottom edge.
    for (const float x : {0.5f, 0.04f, 0.96f}) {
      const Vec2 point = visible.PointAt({x, y});
      const SceneObject* hit = PointerRouter::HitTest(point);
      // Stricter than Obstacle: a hit on a parent does not count here.
      if (hit && hit->GetTransform().IsChildOf(object.GetTransform())) return point;
    }
  }
  return std::nullopt;
}

std::vector<Rect> Letters() {
  UiLayout::Flush();
  std::vector<Rect> letters;
  for (const Canvas* canvas : Canvas::All()) {
    // The search below a root also reaches the canvases inside it, so taking those too would list
    // their labels twice.
    if (Canvas::RootOf(canvas->Owner()) != canvas) continue;
    for (const Ref<Label>& label : canvas->Owner().GetComponentsInChildren<Label>()) {
      if (label->IsActiveAndEnabled() && !label->Text().empty() && IsShowing(label->Owner()))
        letters.push_back(Unmasked(label->Owner(), InkRect(*label)));
    }
  }
  return letters;
}

std::string TextOf(const SceneObject& object) {
  std::string joined;
  for (const Ref<Label>& label : object.GetComponentsInChildren<Label>()) {
    if (!label->IsActiveAndEnabled() || label->Text().empty()) continue;
    if (!joined.empty()) joined += ' ';
    // Tags are removed just where the style reads them as such; elsewhere they are part of the
    // visible text.
    joined += label->Style().richText ? TextLayout::StripTags(label->Text()) : label->Text();
  }
  return joined;
}

std::vector<std::string> Overflows(const SceneObject& root) {
  UiLayout::Flush();
  std::vector<std::string> problems;
  for (const Ref<Label>& label : root.GetComponentsInChildren<Label>()) {
    if (!label->IsActiveAndEnabled()) continue;
    // Being cut by a mask or the screen and outgrowing its own box are separate faults, so one
    // label can give two entries.
    if (IsCutOff(*label))
      problems.push_back(fmt::format("{}: \"{}\" is cut off", label->Owner().Path(), label->Text()));
    if (!label->Overflows()) continue;
    const Vec2 needed = label->Layout().Size(), box = label->LocalRect().Size();
    problems.push_back(fmt::format("{}: \"{}\" takes {:.0f} x {:.0f} in a box of {:.0f} x {:.0f}",
                                   label->Owner().Path(), label->Text(), needed.x, needed.y, box.x, box.y));
  }
  for (const Ref<LineLayout>& line : root.GetComponentsInChildren<LineLayout>()) {
    if (line->IsActiveAndEnabled() && RunsOut(*line)) problems.push_back(line->Owner().Path() + " is too short");
  }
  return problems;
}

std::vector<std::string> Overflows() {
  std::vector<std::string> problems;
  for (const Canvas* canvas : Canvas::All()) {
    // Nested canvases are covered by the search from their root.
    if (Canvas::RootOf(canvas->Owner()) != canvas) continue;
    std::ranges::move(Overflows(canvas->Owner()), std::back_inserter(problems));
  }
  return problems;
}

}  // namespace UiInspect
