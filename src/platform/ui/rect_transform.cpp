/*
 * Turns anchors, margin, size and pivot into a rectangle within the nearest one above, and writes
 * its place into the transform. The setters change their fields and call Resolve, which goes on to
 * the rectangles below only if the local shape has changed. Reading the shape resolves it first if
 * that has not happened yet. `placedAt` holds what was last written to the transform, so any
 * difference from it is a move made from outside, which is folded into `at`.
 */
#include "platform/ui/rect_transform.h"

#include "platform/ui/layout.h"

namespace {

constexpr std::pair<std::string_view, Anchors> kNamedAnchors[] = {
    {"top-left", {{0, 1}, {0, 1}}},    {"top", {{0.5f, 1}, {0.5f, 1}}},          {"top-right", {{1, 1}, {1, 1}}},
    {"left", {{0, 0.5f}, {0, 0.5f}}},  {"center", {{0.5f, 0.5f}, {0.5f, 0.5f}}}, {"right", {{1, 0.5f}, {1, 0.5f}}},
    {"bottom-left", {{0, 0}, {0, 0}}}, {"bottom", {{0.5f, 0}, {0.5f, 0}}},       {"bottom-right", {{1, 0}, {1, 0}}},
    {"fill", {{0, 0}, {1, 1}}},        {"top-edge", {{0, 1}, {1, 1}}},           {"bottom-edge", {{0, 0}, {1, 0}}},
    {"left-edge", {{0, 0}, {0, 1}}},   {"right-edge", {{1, 0}, {1, 1}}},         {"across", {{0, 0.5f}, {1, 0.5f}}},
    {"down", {{0.5f, 0}, {0.5f, 1}}},
};

Vec2 PairAt(const Json& list, size_t x, size_t y) { return {list.At(x).AsFloat(), list.At(y).AsFloat()}; }

}  // namespace

void ReadJson(const Json& json, Anchors& anchors, JsonReader&) {
  if (json.IsArray() && (json.Size() == 2 || json.Size() == 4)) {
    // Two numbers are read twice and give a point. Of four, the second pair starts at index 2.
    anchors = {PairAt(json, 0, 1), PairAt(json, json.Size() - 2, json.Size() - 1)};
    return;
  }
  for (const auto& [name, named] : kNamedAnchors) {
    if (json != Json(name)) continue;
    anchors = named;
    return;
  }
  json.Expected("an anchor such as \"top-left\", \"fill\" or \"bottom-edge\", or two or four numbers");
}

void ReadJson(const Json& json, Insets& insets, JsonReader&) {
  if (json.IsNumber()) {
    insets = {Vec2(json.AsFloat()), Vec2(json.AsFloat())};
  } else if (json.Size() == 2) {
    insets = {PairAt(json, 0, 1), PairAt(json, 0, 1)};
  } else if (json.Size() == 4) {
    // [1, 2, 3, 4] gives low (1, 4) and high (3, 2), as low is left and bottom.
    insets = {PairAt(json, 0, 3), PairAt(json, 2, 1)};
  } else {
    json.Expected("a number, [across, down] or [left, top, right, bottom]");
  }
}

RectTransform& RectTransform::Of(SceneObject& object) { return *object.GetOrAddComponent<RectTransform>(); }

RectTransform* RectTransform::ParentRect() const {
  for (SceneObject* above = UiTree::Parent(Owner()); above; above = UiTree::Parent(*above)) {
    if (RectTransform* rect = above->GetComponent<RectTransform>().Get()) return rect;
  }
  return nullptr;
}

void RectTransform::EnsureResolved() const {
  if (!resolved) const_cast<RectTransform*>(this)->Resolve();
}

Rect RectTransform::LocalRect() const {
  EnsureResolved();
  return *resolved;
}

Vec2 RectTransform::Size() const { return LocalRect().Size(); }

void RectTransform::SetSize(Vec2 newSize) {
  for (const Axis axis : {kAxisX, kAxisY}) SetSize(axis, newSize[axis]);
}

void RectTransform::SetSize(Axis axis, float length) {
  const float growth = length - Size()[axis];
  if (growth == 0) return;
  // A stretched axis gets its length from the margins, so they give up the growth, split by the
  // pivot. Growing from 100 to 120 with a pivot of 0.25 takes 5 off the low margin and 15 off the
  // high one.
  if (anchor.Stretches(axis)) {
    margin.low[axis] -= growth * Pivot()[axis];
    margin.high[axis] -= growth * (1 - Pivot()[axis]);
  }
  size[axis] = length;
  Resolve();
}

Vec2 RectTransform::AnchoredPosition() const {
  // Before the first Resolve, `placedAt` says nothing about the transform, so `at` stands alone.
  return resolved ? at + (Vec2(GetTransform().LocalPosition()) - placedAt) : at;
}

void RectTransform::AbsorbMove() {
  // This must come before `placedAt` changes, or the move would be lost.
  at = AnchoredPosition();
  placedAt = GetTransform().LocalPosition();
}

void RectTransform::SetAnchoredPosition(Vec2 position) {
  // Without this, Resolve would add an earlier move of the transform on top of the new position.
  AbsorbMove();
  if (at == position) return;
  at = position;
  Resolve();
}

void RectTransform::SetAnchors(const Anchors& anchors) {
  anchor = anchors;
  Resolve();
}

void RectTransform::SetPivot(Vec2 fraction) {
  pivot = fraction;
  Resolve();
}

void RectTransform::SetMargin(const Insets& insets) {
  margin = insets;
  Resolve();
}

void RectTransform::Fill() {
  AbsorbMove();
  at = Vec2(0);
  margin = {};
  SetAnchors(Anchors::Fill());
}

void RectTransform::Place(Axis axis, float start, float length) {
  const Anchors corner = Anchors::Point(Vec2(0));
  AbsorbMove();
  // The position is that of the pivot: start 10, length 40 and pivot 0.5 give 30.
  const float position = start + length * Pivot()[axis];
  if (anchor == corner && at[axis] == position && size[axis] == length) return;
  // Size and pivot are read before the anchor changes. Both may follow from the old anchors, and
  // the other axis has to keep its length once it no longer stretches.
  size = Size();
  pivot = Pivot();
  anchor = corner;
  at[axis] = position;
  size[axis] = length;
  Resolve();
}

void RectTransform::Resolve() {
  const RectTransform* parent = ParentRect();
  const Rect around = parent ? parent->LocalRect() : Rect{};
  ++UiLayout::WorkDone().rectsResolved;

  const Rect span = Rect::FromMinMax(around.PointAt(anchor.min), around.PointAt(anchor.max));
  Vec2 extent = size, origin = span.Min();
  // With a span from 0 to 200, margins of 10 and 30 and a pivot of 0.5, the extent is 160 and the
  // origin 10 + 80 = 90. Margins wider than the span give a length of 0.
  for (const Axis axis : {kAxisX, kAxisY}) {
    if (!anchor.Stretches(axis)) continue;
    extent[axis] = std::max(0.0f, margin.Inside(span).Size()[axis]);
    origin[axis] += margin.low[axis] + extent[axis] * Pivot()[axis];
  }

  Transform& transform = GetTransform();
  const Vec3 local = transform.LocalPosition();
  // Under a new parent, a changed local position is taken as already right there, so `at` is
  // measured afresh from the new origin. Otherwise the change counts as a move and is added to
  // `at`.
  const bool keptItsPlaceOnScreen = resolved && placedUnder.Get() != UiTree::Parent(Owner()) && Vec2(local) != placedAt;
  at = keptItsPlaceOnScreen ? Vec2(local) - origin : AnchoredPosition();
  placedAt = origin + at;
  placedUnder = UiTree::Parent(Owner());
  transform.SetLocalPosition(Vec3(placedAt, local.z));

  const Vec2 corner = -extent * Pivot();
  const Rect rect{corner.x, corner.y, extent.x, extent.y};
  // The rectangles below are placed relative to this one, so a mere move ends here. `resolved` is
  // set before going on, because they read it through LocalRect.
  if (resolved == rect) return;
  resolved = rect;
  ResolveBelow(Owner());
  UiLayout::MarkDirty(*this);
  UiTree::ForEach<Widget>(Owner(), [](Widget& widget) { widget.OnResized(); });
}

void RectTransform::ResolveBelow(SceneObject& object) {
  for (SceneObject* child : UiTree::Children(object)) {
    RectTransform* rect = child->GetComponent<RectTransform>().Get();
    // An object without a rectangle is passed through, since those below it are tied to the next
    // one above.
    if (!rect) {
      ResolveBelow(*child);
    } else if (rect->resolved) {  // The others may not have their fields yet, and resolve when they do.
      rect->Resolve();
    }
  }
}

std::array<Vec3, 4> RectTransform::WorldCorners() const {
  const Rect rect = LocalRect();
  const Affine toScreen = UiTree::ToScreen(Owner());
  const auto corner = [&](float x, float y) { return Vec3(toScreen * rect.PointAt({x, y}), 0); };
  return {corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)};
}

Rect RectTransform::ScreenRect() const {
  // Starting from the infinities lets the first corner set both bounds. All four are compared, as
  // a rotation can make any of them the lowest.
  Vec2 min(Math::kInfinity), max(-Math::kInfinity);
  for (const Vec2 corner : WorldCorners()) {
    min = glm::min(min, corner);
    max = glm::max(max, corner);
  }
  return Rect::FromMinMax(min, max);
}

Vec2 RectTransform::ScreenToLocal(Vec2 point) const { return UiTree::ToScreen(Owner()).Inverse() * point; }

void RectTransform::OnEnable() {
  EnsureResolved();
  UiLayout::MarkDirty(*this);
}

void RectTransform::OnDisable() { UiLayout::MarkDirty(*this); }

void RectTransform::OnParentChanged() {
  // Before that the fields may not be there yet, and OnBind resolves anyway.
  if (resolved) Resolve();
}

REGISTER_COMPONENT(RectTransform)
