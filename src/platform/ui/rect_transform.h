#pragma once

#include <array>
#include <optional>

#include "platform/data/fields.h"
#include "platform/math/rect.h"
#include "platform/math/scalar.h"
#include "platform/scene/component.h"

/// Indexes a Vec2.
enum Axis { kAxisX = 0, kAxisY = 1 };

/// The part of its parent that a rectangle is tied to, in fractions from the bottom left. In data: a name such as
/// "top-left", "center", "fill" or "bottom-edge", or [minX, minY, maxX, maxY].
struct Anchors {
  Vec2 min{0.5f};
  Vec2 max{0.5f};

  static Anchors Point(Vec2 point) { return {point, point}; }
  static Anchors Fill() { return {Vec2(0), Vec2(1)}; }

  bool Stretches(Axis axis) const { return min[axis] != max[axis]; }
  Vec2 Center() const { return (min + max) / 2.0f; }
  bool operator==(const Anchors&) const = default;
};
void ReadJson(const Json& json, Anchors& anchors, JsonReader& reader);

/// Room along the four edges. In data: one number, [across, down] or [left, top, right, bottom].
struct Insets {
  Vec2 low{0};   // left and bottom
  Vec2 high{0};  // right and top

  Vec2 Total() const { return low + high; }
  Rect Inside(const Rect& rect) const { return Rect::FromMinMax(rect.Min() + low, rect.Max() - high); }
};
void ReadJson(const Json& json, Insets& insets, JsonReader& reader);

/// The rectangle of a UI object, kept in place within the nearest rectangle above it. It sets the local position of
/// the object's transform, and moving the transform moves it too. UI world space is screen pixels, y up.
class RectTransform : public Component {
 public:
  /// The object's rectangle, which is added if it has none.
  static RectTransform& Of(SceneObject& object);

  /// In the object's own space, where the pivot is the origin.
  Rect LocalRect() const;
  Vec2 Size() const;
  void SetSize(Vec2 size);
  void SetSize(Axis axis, float length);

  /// Of the pivot, from its anchor.
  Vec2 AnchoredPosition() const;
  void SetAnchoredPosition(Vec2 position);

  const Anchors& GetAnchors() const { return anchor; }
  void SetAnchors(const Anchors& anchors);
  /// Unless one is set, the middle of the anchors: a corner for what hangs in a corner.
  Vec2 Pivot() const { return pivot.value_or(anchor.Center()); }
  void SetPivot(Vec2 fraction);
  /// Counts only on the axes that stretch.
  const Insets& Margin() const { return margin; }
  void SetMargin(const Insets& insets);
  /// Makes it cover its parent.
  void Fill();

  /// Bottom left, top left, top right, bottom right.
  std::array<Vec3, 4> WorldCorners() const;
  /// The upright box around the corners.
  Rect ScreenRect() const;
  Vec2 ScreenToLocal(Vec2 point) const;
  bool ContainsScreenPoint(Vec2 point) const { return LocalRect().Contains(ScreenToLocal(point)); }

  RectTransform* ParentRect() const;

  /// For layouts: puts its low edge `start` from the parent's bottom left, and makes it `length` long.
  void Place(Axis axis, float start, float length);

  void OnBind() override { Resolve(); }
  void OnEnable() override;
  void OnDisable() override;
  void OnParentChanged() override;

 private:
  friend class UiLayout;

  /// Works out size and position anew, and passes a change of shape on to the rectangles below.
  void Resolve();
  void EnsureResolved() const;
  void ResolveBelow(SceneObject& object);
  /// Takes over a move that was made through the transform.
  void AbsorbMove();

  Anchors anchor;
  std::optional<Vec2> pivot;
  Vec2 at{0};
  Vec2 size{100};  // counts only on the axes that do not stretch
  Insets margin;
  FIELDS(RectTransform, anchor, pivot, at, size, margin)

  std::optional<Rect> resolved;
  Vec2 placedAt{0};  // the local position that was last given to the transform
  Ref<SceneObject> placedUnder;
  bool layoutQueued = false;
};
