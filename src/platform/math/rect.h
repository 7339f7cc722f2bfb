#pragma once

#include <algorithm>

#include "platform/math/vector.h"

class Json;
class JsonReader;
class JsonWriter;

/// An upright rectangle, given by its lowest corner and its size.
struct Rect {
  float x = 0;
  float y = 0;
  float width = 0;
  float height = 0;

  static Rect FromMinMax(Vec2 min, Vec2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }
  static Rect FromCenter(Vec2 center, Vec2 size) {
    return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
  }

  float XMax() const { return x + width; }
  float YMax() const { return y + height; }
  Vec2 Min() const { return {x, y}; }
  Vec2 Max() const { return {XMax(), YMax()}; }
  Vec2 Size() const { return {width, height}; }
  Vec2 Center() const { return PointAt(Vec2(0.5f)); }
  bool IsEmpty() const { return width <= 0 || height <= 0; }

  /// The point at a fraction of the width and the height.
  Vec2 PointAt(Vec2 fraction) const { return Min() + Size() * fraction; }

  /// The upper edges are outside, so that rectangles side by side share no point.
  bool Contains(Vec2 point) const { return point.x >= x && point.x < XMax() && point.y >= y && point.y < YMax(); }
  bool Overlaps(const Rect& other) const {
    return other.XMax() > x && other.x < XMax() && other.YMax() > y && other.y < YMax();
  }
  Vec2 ClosestPoint(Vec2 point) const { return glm::min(glm::max(point, Min()), Max()); }

  /// What both cover; empty when they do not overlap.
  Rect Intersection(const Rect& other) const {
    const Vec2 min = glm::max(Min(), other.Min());
    return FromMinMax(min, glm::max(min, glm::min(Max(), other.Max())));
  }
  Rect Union(const Rect& other) const { return FromMinMax(glm::min(Min(), other.Min()), glm::max(Max(), other.Max())); }

  /// Grown by `margin` on every side.
  Rect Expanded(float margin) const { return {x - margin, y - margin, width + 2 * margin, height + 2 * margin}; }
  Rect Moved(Vec2 offset) const { return {x + offset.x, y + offset.y, width, height}; }

  friend bool operator==(const Rect&, const Rect&) = default;
};

/// An upright box in the world, given by its centre and its size. Its faces count as inside.
struct Bounds {
  Vec3 center{0};
  Vec3 size{0};

  static Bounds FromMinMax(Vec3 min, Vec3 max) { return {(min + max) / 2.0f, max - min}; }

  Vec3 Extents() const { return size / 2.0f; }
  Vec3 Min() const { return center - Extents(); }
  Vec3 Max() const { return center + Extents(); }
  Rect ToRect() const { return Rect::FromCenter(Vec2(center), Vec2(size)); }

  Vec3 ClosestPoint(Vec3 point) const { return glm::min(glm::max(point, Min()), Max()); }
  bool Contains(Vec3 point) const { return ClosestPoint(point) == point; }
  bool Intersects(const Bounds& other) const { return Bounds{center, size + other.size}.Contains(other.center); }

  /// Grows to take in a point or another box.
  void Encapsulate(Vec3 point) { Encapsulate(Bounds{point}); }
  void Encapsulate(const Bounds& other) {
    *this = FromMinMax(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
  }

  friend bool operator==(const Bounds&, const Bounds&) = default;
};

/// As a field: `[x, y, width, height]`.
void ReadJson(const Json& json, Rect& value, JsonReader& reader);
Json WriteJson(const Rect& value, JsonWriter& writer);

/// As a field: `{"center": [x, y], "size": [width, height]}`.
void ReadJson(const Json& json, Bounds& value, JsonReader& reader);
Json WriteJson(const Bounds& value, JsonWriter& writer);
