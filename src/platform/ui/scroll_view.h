#pragma once

#include "platform/math/color.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/pointer_events.h"

/// A window onto content that is larger than it, moved by dragging, flicking and the wheel. Content that is smaller
/// stays where its anchors put it.
class ScrollView : public RectMask, public IDragHandler, public IWheelHandler {
 public:
  bool horizontal = false;
  bool vertical = true;
  bool elastic = true;         // a drag can pull it past its ends
  bool scrollable = true;      // off holds it still for the player, while code can still move it
  Ref<RectTransform> content;  // the first child, unless set
  Color indicator{1, 1, 1, 0.25f};
  FIELDS(ScrollView, horizontal, vertical, elastic, scrollable, content, indicator)

  Vec2 velocity{0};  // of the content, in units a second

  /// How far the view is from the content's left and top edges, and how far it can be.
  Vec2 Offset() const;
  Vec2 MaxOffset() const;
  /// Stops it and moves it, no further than its ends.
  void SetOffset(Vec2 offset);
  /// The offset as a share of the greatest: 0 at the left and at the top.
  Vec2 NormalizedOffset() const;
  void SetNormalizedOffset(Vec2 share);
  /// Moves as little as it takes to bring something inside the content into view.
  void Reveal(const RectTransform& target, float margin = 0);
  bool IsDragging() const { return draggingPointer.has_value(); }
  /// The view whose content this one is part of, if any.
  Ref<ScrollView> Outer() const;

  void OnBind() override;
  void OnLateFrame() override;
  void OnDisable() override;
  void DrawOver(Painter& painter) override;

  void OnGrab(const PointerEvent& event) override;
  bool AcceptsDrag(Vec2 direction) const override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnWheel(const PointerEvent& event) override;

 protected:
  /// Moves it, also past its ends.
  void MoveTo(Vec2 offset);
  /// The player has taken hold of it, or code has moved it.
  virtual void StopMoving() { velocity = Vec2(0); }

 private:
  bool Moves(Axis axis) const { return axis == kAxisX ? horizontal : vertical; }
  Rect ContentRect() const;
  void Coast(float seconds);

  std::optional<int> draggingPointer;
  Vec2 pull{0};  // since the drag began
  Vec2 offsetAtGrab{0};
  Vec2 lastOffset{0};
};
