#pragma once

#include "platform/data/fields.h"
#include "platform/draw/material.h"
#include "platform/draw/painter.h"
#include "platform/scene/component.h"

/// The world's layers, from back to front.
ENUM(SortingLayer, Backdrop, Scenery, Ground, Default, Units, Projectiles, Effects, Foreground, Darkness, Hud)

/// Anything that is drawn in the world. A subclass that overrides `OnEnable` or `OnDisable` calls these too.
class Drawable : public Component {
 public:
  SortingLayer sortingLayer = SortingLayer::Default;
  int sortingOrder = 0;  // higher is in front; among equals, what was enabled later
  Color color{1, 1, 1, 1};
  Blend blend = Blend::Normal;
  Material material;
  FIELDS(Drawable, sortingLayer, sortingOrder, color, blend, material)

  void OnEnable() override;
  void OnDisable() override;

  /// The painter is in the object's own space, and has the colour, blend and material.
  virtual void Draw(Painter& painter) = 0;

 protected:
  /// The space that `Draw` works in, when that is not the object's own.
  virtual Affine Space() const;

 private:
  friend class DrawOrder;
};

/// Sorts all that is drawn on and below its object as one thing, so that two figures never interleave.
class SortingGroup : public Component {
 public:
  SortingLayer sortingLayer = SortingLayer::Default;
  int sortingOrder = 0;
  Color color{1, 1, 1, 1};  // tints the whole group
  bool inWorld = true;      // off for a branch that a window shows through `DrawBranch`
  FIELDS(SortingGroup, sortingLayer, sortingOrder, color, inWorld)

  /// Draws what is in the group. The painter is in its object's space.
  void DrawBranch(Painter& painter) const;

  void OnEnable() override;
  void OnDisable() override;
};

/// Draws every enabled `Drawable`, back to front. The painter is in world space.
void DrawWorld(Painter& painter);

/// Local space to world space, seen from the front.
Affine DrawnTransform(const Transform& transform);
