/*
 * Builds convex shapes, measures the gap or overlap between two of them, sweeps one towards
 * another and cuts concave outlines into convex pieces. `Polygon` merges close corners and makes
 * the order anticlockwise, and the side normals rely on that order to point outwards. The tests
 * work on bare outlines and bring the radii in separately: `Separate` subtracts them from the
 * finished distance, while `Sweep` adds them up into the reach at which two outlines count as
 * touching. `Sweep` calls `Separate` first, so its travel tests deal only with shapes that start
 * apart.
 */
#include "platform/physics/convex_shape.h"

#include "platform/math/geometry.h"

namespace {

constexpr float kTolerance = 1e-5f;
// Corners closer together than this are merged, so that no side is too short to have a reliable
// direction.
constexpr float kLeastSide = 1e-4f;
// Stands in where two points coincide and give no direction, so that a normal keeps unit length.
constexpr Vec2 kAnyDirection(0, 1);

/// One side of a shape's outline. A line has two, back to back, and a point none.
struct Side {
  Vec2 start;
  Vec2 along;
  float length;

  // The right-hand side of the direction of travel, which is outside when the corners run
  // anticlockwise: a bottom side along (1, 0) gives (0, -1).
  Vec2 Normal() const { return {along.y, -along.x}; }
};

int SideCount(const ConvexShape& shape) { return shape.count > 1 ? shape.count : 0; }

Side SideOf(const ConvexShape& shape, int index) {
  const Vec2 start = shape.points[index];
  const Vec2 span = shape.points[index + 1 < shape.count ? index + 1 : 0] - start;
  const float length = glm::length(span);
  return {start, length > 0 ? span / length : kAnyDirection, length};
}

// Sums a fan of triangles around the first corner. It is positive for an anticlockwise outline,
// negative for a clockwise one and 0 for fewer than three corners; a unit square gives 1 + 1 = 2.
float DoubleArea(std::span<const Vec2> outline) {
  float area = 0;
  for (size_t i = 2; i < outline.size(); ++i) area += Math::Cross(outline[i - 1] - outline[0], outline[i] - outline[0]);
  return area;
}

/// What the sides of one outline tell about the corners of another. Radii play no part.
struct Survey {
  float gap = -Math::kInfinity;  // the widest along any side's normal
  Vec2 gapNormal = kAnyDirection;
  Vec2 gapCorner{0};
  float nearestSquared = Math::kInfinity;
  Vec2 nearestOnSide{0};
  Vec2 nearestCorner{0};
};

// For each side it finds the corner that lies lowest over that side's line, and keeps the side
// where this lowest height is greatest. A positive gap means that the line parts the two outlines.
// A point has no sides, so its gap stays at minus infinity and its nearest distance at infinity,
// and the survey made the other way round wins.
Survey SurveySides(const ConvexShape& sides, const ConvexShape& corners) {
  Survey survey;
  for (int i = 0; i < SideCount(sides); ++i) {
    const Side side = SideOf(sides, i);
    float gap = Math::kInfinity;
    Vec2 deepest(0);
    for (const Vec2& corner : corners.Points()) {
      const Vec2 offset = corner - side.start;
      if (const float height = glm::dot(offset, side.Normal()); height < gap) {
        gap = height;
        deepest = corner;
      }
      // The clamp keeps the foot on the side itself, so beyond an end the distance is measured to
      // that end.
      const Vec2 foot = side.start + side.along * Math::Clamp(glm::dot(offset, side.along), 0, side.length);
      if (const float squared = Math::SqrLength(corner - foot); squared < survey.nearestSquared) {
        survey.nearestSquared = squared;
        survey.nearestOnSide = foot;
        survey.nearestCorner = corner;
      }
    }
    if (gap > survey.gap) {
      survey.gap = gap;
      survey.gapNormal = side.Normal();
      survey.gapCorner = deepest;
    }
  }
  return survey;
}

Separation SeparateOutlines(const ConvexShape& shape, const ConvexShape& other) {
  if (shape.count == 1 && other.count == 1) {
    const Vec2 offset = shape.points[0] - other.points[0];
    const float distance = glm::length(offset);
    return {distance, distance > kTolerance ? offset / distance : kAnyDirection, other.points[0]};
  }
  const Survey ofOther = SurveySides(other, shape);
  const Survey ofShape = SurveySides(shape, other);
  // The normal must lead from the other shape to the first. A side of the other already faces that
  // way, while one of the first has to be flipped. In both cases the point ends up on the other
  // shape.
  const Separation bySide = ofOther.gap >= ofShape.gap ? Separation{ofOther.gap, ofOther.gapNormal,
                                                                    ofOther.gapCorner - ofOther.gapNormal * ofOther.gap}
                                                       : Separation{ofShape.gap, -ofShape.gapNormal, ofShape.gapCorner};
  // Every side's line is crossed here, so the outlines overlap, and the greatest of the negative
  // gaps is the shortest way out.
  if (bySide.distance < -kTolerance) return bySide;

  // Two convex outlines that lie apart are nearest at a corner of at least one of them, so the two
  // surveys cover every case.
  const bool onOthersSide = ofOther.nearestSquared <= ofShape.nearestSquared;
  const Vec2 onShape = onOthersSide ? ofOther.nearestCorner : ofShape.nearestOnSide;
  const Vec2 onOther = onOthersSide ? ofOther.nearestOnSide : ofShape.nearestCorner;
  const float distance = glm::distance(onShape, onOther);
  // A side's own normal is exact, where the line between two close points is mostly rounding error.
  if (distance <= bySide.distance + 2 * kTolerance) return {bySide.distance, bySide.normal, onOther};
  // For a point at (4, 5) and a box from (0, 0) to (1, 1), the widest gap along a side's normal is
  // 4, but the corner (1, 1) is 5 away, with the normal (0.6, 0.8). The distance exceeds
  // kTolerance here, so the division is never by zero.
  return {distance, (onShape - onOther) / distance, onOther};
}

/// How far a point travels until it is `reach` in front of a side.
std::optional<float> TravelToSide(Vec2 point, Vec2 direction, const Side& side, float reach) {
  // How much height each unit of travel takes off. Motion along the side or away from it gives no
  // hit.
  const float approach = -glm::dot(direction, side.Normal());
  if (approach < kTolerance) return std::nullopt;
  const Vec2 offset = point - side.start;
  const float height = glm::dot(offset, side.Normal()) - reach;
  // A point already behind the line cannot meet this side from the front.
  if (height < -kTolerance) return std::nullopt;
  const float travel = std::max(height, 0.0f) / approach;
  const float along = glm::dot(offset + direction * travel, side.along);
  // Landing beyond either end is a miss for this side; a neighbouring side or a corner may still
  // be met.
  if (along < -kTolerance || along > side.length + kTolerance) return std::nullopt;
  return travel;
}

/// How far a point travels until it is within `reach` of another.
std::optional<float> TravelToCorner(Vec2 point, Vec2 direction, Vec2 corner, float reach) {
  const float ahead = glm::dot(corner - point, direction);
  const float aside = Math::Cross(direction, corner - point);
  if (ahead <= 0 || std::abs(aside) >= reach) return std::nullopt;
  // Goes to the point level with the corner and steps back to the circle of radius `reach` around
  // it: 10 ahead, 3 aside and a reach of 5 give 10 - 4 = 6.
  return std::max(ahead - std::sqrt(reach * reach - aside * aside), 0.0f);
}

// True for a left turn and also for a straight line. `FindEar` uses it as well to ask whether a
// point is on the left of a line.
bool IsConvexCorner(Vec2 before, Vec2 corner, Vec2 after) { return Math::Cross(corner - before, after - corner) >= 0; }

bool IsConvex(const std::vector<Vec2>& outline) {
  const size_t size = outline.size();
  for (size_t i = 0; i < size; ++i) {
    if (!IsConvexCorner(outline[i], outline[(i + 1) % size], outline[(i + 2) % size])) return false;
  }
  return true;
}

/// The first corner that can be cut off without cutting into the rest of the outline.
size_t FindEar(const std::vector<Vec2>& outline) {
  const size_t size = outline.size();
  for (size_t i = 0; i < size; ++i) {
    const Vec2 a = outline[(i + size - 1) % size];
    const Vec2 b = outline[i];
    const Vec2 c = outline[(i + 1) % size];
    const auto inside = [&](Vec2 p) {
      return p != a && p != b && p != c && IsConvexCorner(a, b, p) && IsConvexCorner(b, c, p) &&
             IsConvexCorner(c, a, p);
    };
    // Needs an anticlockwise outline, because only then does a left turn mark a corner that sticks
    // out.
    if (IsConvexCorner(a, b, c) && std::ranges::none_of(outline, inside)) return i;
  }
  throw std::invalid_argument("The outline of a polygon crosses itself");
}

}  // namespace

ConvexShape ConvexShape::Circle(Vec2 center, float radius) { return {{center}, 1, std::max(radius, 0.0f)}; }

ConvexShape ConvexShape::Capsule(Vec2 from, Vec2 to, float radius) {
  if (glm::distance(from, to) < kLeastSide) return Circle(from, radius);
  return {{from, to}, 2, std::max(radius, 0.0f)};
}

ConvexShape ConvexShape::Box(Vec2 center, Vec2 size, float degrees) {
  // Skipping the rotation at 0 degrees keeps the sides exactly parallel to the axes.
  const Vec2 right = degrees == 0 ? Vec2(1, 0) : Math::DirectionAt(degrees);
  const Vec2 x = right * (size.x / 2);
  const Vec2 y = Math::Perpendicular(right) * (size.y / 2);
  return Polygon(std::array{center - x - y, center + x - y, center + x + y, center - x + y});
}

ConvexShape ConvexShape::Polygon(std::span<const Vec2> corners) {
  if (corners.empty() || corners.size() > kMaxPoints) throw std::invalid_argument("A convex shape has 1 to 8 corners");
  ConvexShape shape{{corners.front()}};
  for (const Vec2& corner : corners.subspan(1)) {
    const auto isNear = [&](Vec2 kept) { return Math::SqrLength(corner - kept) < kLeastSide * kLeastSide; };
    // Compares with every corner kept so far, not just the last. A box of size (2, 0) thus keeps
    // two corners and becomes a line.
    if (std::ranges::none_of(shape.Points(), isNear)) shape.points[shape.count++] = corner;
  }
  if (shape.count < 3) return shape;

  const float area = DoubleArea(shape.Points());
  if (std::abs(area) < kLeastSide * kLeastSide) {
    // The corners lie practically on one line, so the two furthest apart along it are its ends:
    // (0, 0), (2, 0), (1, 0) becomes the line from (0, 0) to (2, 0). The axis cannot be zero,
    // since close corners were merged above.
    const Vec2 axis = shape.points[1] - shape.points[0];
    const auto [from, to] = std::ranges::minmax(shape.Points(), {}, [&](Vec2 point) { return glm::dot(point, axis); });
    return Capsule(from, to, 0);
  }
  if (area < 0) std::reverse(shape.points.begin(), shape.points.begin() + shape.count);
  return shape;
}

Rect ConvexShape::GetBounds() const {
  Vec2 min = points[0];
  Vec2 max = points[0];
  for (const Vec2& point : Points()) {
    min = glm::min(min, point);
    max = glm::max(max, point);
  }
  return Rect::FromMinMax(min - radius, max + radius);
}

ConvexShape ConvexShape::Moved(Vec2 offset) const {
  ConvexShape moved = *this;
  // Entries past `count` stay zero, because the defaulted comparison looks at the whole array.
  for (int i = 0; i < count; ++i) moved.points[i] += offset;
  return moved;
}

ConvexShape ConvexShape::Grown(float margin) const { return {points, count, radius + margin}; }

namespace Shapes {

Separation Separate(const ConvexShape& shape, const ConvexShape& other) {
  Separation separation = SeparateOutlines(shape, other);
  // Circles of radius 1 and 2 with centres 5 apart are 5 - 3 = 2 apart. The point then moves from
  // the other's outline out to its surface.
  separation.distance -= shape.radius + other.radius;
  separation.point += separation.normal * other.radius;
  return separation;
}

std::optional<Impact> Sweep(const ConvexShape& moving, Vec2 direction, float maxDistance, const ConvexShape& target) {
  const Separation start = Separate(moving, target);
  if (start.distance <= 0) {
    const bool isRay = moving.count == 1 && moving.radius == 0;
    return Impact{0, direction == Vec2(0) ? start.normal : -direction, isRay ? moving.points[0] : start.point};
  }
  // Each unit of travel closes the gap by at most one unit, so a wider gap than `maxDistance`
  // cannot be closed.
  if (start.distance > maxDistance || direction == Vec2(0)) return std::nullopt;

  const float reach = moving.radius + target.radius;
  std::optional<Impact> first;
  const auto isFirst = [&](std::optional<float> travel) {
    // The first hit has to be within `maxDistance` and later ones strictly nearer, so on a tie the
    // earlier test wins.
    return travel && (first ? *travel < first->distance : *travel <= maxDistance);
  };
  for (int i = 0; i < SideCount(target); ++i) {
    const Side side = SideOf(target, i);
    for (const Vec2& corner : moving.Points()) {
      if (const auto travel = TravelToSide(corner, direction, side, reach); isFirst(travel)) {
        first = {*travel, side.Normal(), corner + direction * *travel - side.Normal() * moving.radius};
      }
    }
  }
  for (int i = 0; i < SideCount(moving); ++i) {
    const Side side = SideOf(moving, i);
    for (const Vec2& corner : target.Points()) {
      // Seen from the moving shape, the target's corners come towards it, hence the reversed
      // direction and the flipped normal.
      if (const auto travel = TravelToSide(corner, -direction, side, reach); isFirst(travel)) {
        first = {*travel, -side.Normal(), corner - side.Normal() * target.radius};
      }
    }
  }
  for (const Vec2& own : moving.Points()) {
    for (const Vec2& corner : target.Points()) {
      const auto travel = TravelToCorner(own, direction, corner, reach);
      // On a tie a side wins, so that the seam between two floor pieces reads as flat.
      if (isFirst(travel) && (!first || *travel < first->distance - kTolerance)) {
        const Vec2 normal = Math::Normalized(own + direction * *travel - corner);
        first = {*travel, normal, corner + normal * target.radius};
      }
    }
  }
  return first;
}

std::vector<std::vector<Vec2>> CutIntoConvexPieces(std::vector<Vec2> outline) {
  if (outline.empty()) return {};
  if (DoubleArea(outline) < 0) std::ranges::reverse(outline);
  std::vector<std::vector<Vec2>> pieces;
  // Each round cuts off one triangle and removes one corner, so the loop ends. A convex outline of
  // 10 corners is still too large and loses two triangles, which leaves a piece of 8.
  while (outline.size() > ConvexShape::kMaxPoints || (outline.size() > 3 && !IsConvex(outline))) {
    const size_t size = outline.size();
    const size_t ear = FindEar(outline);
    pieces.push_back({outline[(ear + size - 1) % size], outline[ear], outline[(ear + 1) % size]});
    outline.erase(outline.begin() + static_cast<std::ptrdiff_t>(ear));
  }
  pieces.push_back(std::move(outline));
  return pieces;
}

}  // namespace Shapes
