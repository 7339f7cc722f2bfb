#pragma once

#include "platform/draw/drawable.h"
#include "platform/ui/graphic.h"

/// Shows things of the world inside a window: the effects, particles and sprites on its object and below it, which
/// are placed and sized in world units around the object's pivot.
class WorldView : public Graphic {
 public:
  float unitSize = 32;  // canvas units to a world unit
  FIELDS(WorldView, unitSize)

  void OnCreate() override;

 protected:
  void DrawContent(Painter& painter, const Rect& rect) override;

 private:
  Ref<SortingGroup> group;
};
