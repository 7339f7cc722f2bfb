#pragma once

#include <vector>

#include "platform/ui/widget.h"

/// Lays out what has changed, once a frame. Nothing is done for a tree in which nothing changed.
class UiLayout : public Object {
 public:
  /// Running totals, for tests and benchmarks.
  struct Work {
    int64_t rectsResolved = 0;
    int64_t groupsArranged = 0;
    int64_t textsSet = 0;

    int64_t Total() const { return rectsResolved + groupsArranged + textsSet; }
  };

  UiLayout();

  /// Lays out now, for code that needs sizes in the frame in which it changed them.
  static void Flush();
  /// Says that this rectangle's size, content or children changed.
  static void MarkDirty(RectTransform& rect);
  static Work& WorkDone();

  /// How long a rectangle wants to be: what its content asks for if it is fitted, otherwise what it is.
  static float Measure(RectTransform& rect, Axis axis);

 private:
  static void Arrange(RectTransform& rect, Axis axis);

  std::vector<Ref<RectTransform>> dirty;
  Work work;
};

/// Sizes its object to its text or to the children of its layout.
class SizeFitter : public Widget {
 public:
  NESTED_ENUM(Fit, None, Width, Height, Both)

  Fit fit = Fit::Both;
  Vec2 minSize{0};
  Vec2 maxSize{Math::kInfinity};
  FIELDS(SizeFitter, fit, minSize, maxSize)

  bool Fits(Axis axis) const { return fit == Fit::Both || fit == (axis == kAxisX ? Fit::Width : Fit::Height); }

  void OnEnable() override { UiLayout::MarkDirty(GetRectTransform()); }
};

/// How a child takes part in its parent's layout.
class LayoutItem : public Widget {
 public:
  float grow = 0;       // above 0, its length is this share of what the others leave
  bool ignore = false;  // stays where its anchors put it
  FIELDS(LayoutItem, grow, ignore)
};

/// Places the active children of its object. After changing a field, call UiLayout::MarkDirty.
class LayoutGroup : public Widget {
 public:
  Insets padding;
  Anchors align;  // where the children gather when there is room to spare
  FIELDS(LayoutGroup, padding, align)

  /// The enabled group on this object, or null.
  static LayoutGroup* On(const SceneObject* object);

  std::vector<RectTransform*> Items() const;
  virtual void Arrange(Axis axis) = 0;

  void OnEnable() override { UiLayout::MarkDirty(GetRectTransform()); }
  void OnChildrenChanged() override;

 protected:
  /// Where a block of this length starts, from the group's low edge.
  float AlignedStart(Axis axis, float length) const;
  float InnerLength(Axis axis) const { return LocalRect().Size()[axis] - padding.Total()[axis]; }
};

/// Children one after another.
class LineLayout : public LayoutGroup {
 public:
  float spacing = 16;
  bool stretch = false;  // children fill it crosswise
  FIELDS(LineLayout, spacing, stretch)

  std::optional<float> ContentLength(Axis axis) override;
  void Arrange(Axis axis) override;

 protected:
  explicit LineLayout(Axis direction) : direction(direction) {}

 private:
  Axis direction;
};

/// From left to right.
class RowLayout : public LineLayout {
 public:
  RowLayout() : LineLayout(kAxisX) {}
};

/// From top to bottom.
class ColumnLayout : public LineLayout {
 public:
  ColumnLayout() : LineLayout(kAxisY) {}
};

/// Cells of one size, in rows from the top left.
class GridLayout : public LayoutGroup {
 public:
  Vec2 cell{140};
  Vec2 spacing{16};
  int columns = 0;  // with neither this nor `rows`, as many as fit
  int rows = 0;
  FIELDS(GridLayout, cell, spacing, columns, rows)

  std::optional<float> ContentLength(Axis axis) override;
  void Arrange(Axis axis) override;

 private:
  /// Columns and rows.
  glm::ivec2 Shape(int count) const;
  float BlockLength(Axis axis, int cells) const;
};
