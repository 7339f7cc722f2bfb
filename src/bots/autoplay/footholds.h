#pragma once

#include <vector>

#include "platform/math/rect.h"

class SceneObject;

/// A level stretch that can be stood on.
struct Foothold {
  float left = 0;
  float right = 0;
  float y = 0;
  bool oneWay = false;
  float bottom = 0;  // of what carries it

  /// The nearest x that is safely on it.
  float Nearest(float x) const;
  /// How far x lies beyond its ends.
  float DistanceTo(float x) const;
};

/// What a player sees at a glance of a room: where one can stand, what hurts, and which jump leads where.
class Footholds {
 public:
  Footholds() = default;
  explicit Footholds(const SceneObject& room);

  /// From wall to wall, whatever stands on it.
  const Foothold& Floor() const { return floor; }
  /// The highest one under the point, or else the floor. Null in a room without any.
  const Foothold* Below(Vec2 point) const;
  /// The nearest one that lies no more than `height` under the point, or null.
  const Foothold* Near(Vec2 point, float height) const;
  /// The next one on the way. It is `to` itself when there is no way.
  const Foothold& NextStep(const Foothold& from, const Foothold& to) const;
  /// The trap so near to the point, or null. Who stands higher than its top is safe from it.
  const Rect* TrapAt(Vec2 point, float margin) const;
  /// The point's x or, if that is in a trap, the x beside the trap on the side of `towards`.
  float OffTraps(Vec2 point, float towards, float margin) const;

 private:
  /// Where a block on them is too high to jump over.
  void CutAtWalls();

  std::vector<Foothold> all;  // from the lowest up
  Foothold floor;
  std::vector<Rect> traps;
};
