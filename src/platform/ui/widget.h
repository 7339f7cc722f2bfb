#pragma once

#include "platform/ui/rect_transform.h"
#include "platform/ui/tree.h"

class Painter;

/// A component that takes part in drawing, hitting or laying out a UI object. A canvas goes through its objects in
/// tree order, and on each calls `Affect` on every enabled widget, then `Draw`, then the children, then `DrawOver`.
class Widget : public Component {
 public:
  RectTransform& GetRectTransform() const;
  Rect LocalRect() const { return GetRectTransform().LocalRect(); }

  /// Changes how this object and all below it are drawn: tint, clip, look or transform.
  virtual void Affect(Painter&) {}
  /// The painter is in the object's own space.
  virtual void Draw(Painter&) {}
  virtual void DrawOver(Painter&) {}

  /// False keeps a pointer at this point from this object and from all below it.
  virtual bool LetsPointerIn(Vec2 /*localPoint*/) const { return true; }
  /// Whether the rectangle stops pointers even though nothing on it handles them.
  virtual bool StopsPointer() const { return false; }

  /// The length that its content asks for. Heights are asked once widths are settled.
  virtual std::optional<float> ContentLength(Axis) { return std::nullopt; }
  virtual void OnResized() {}

  /// A subclass that overrides this calls it too.
  void OnBind() override { GetRectTransform(); }

 protected:
  /// For `Affect`: draws it larger or smaller, wherever its pivot is.
  void ScaleAboutCenter(Painter& painter, float scale) const;

 private:
  mutable Ref<RectTransform> rectTransform;
};
