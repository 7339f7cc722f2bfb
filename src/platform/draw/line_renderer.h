#pragma once

#include <deque>
#include <vector>

#include "platform/draw/drawable.h"

/// A line through points: an aiming laser, a chain, or with `jaggedness` a bolt of lightning.
class LineRenderer : public Drawable {
 public:
  LineRenderer() { sortingLayer = SortingLayer::Effects; }

  std::vector<Vec2> points{{0, 0}, {0, 0}};
  bool worldSpace = true;
  float width = 0.2f;
  Paint paint;  // its top colour is the line's, its bottom colour the glow's
  float glowWidth = 0;
  float jaggedness = 0;    // how far it strays sideways; the ends stay put
  float flickerRate = 24;  // new jagged shapes a second
  FIELDS(LineRenderer, points, worldSpace, width, paint, glowWidth, jaggedness, flickerRate)

  void SetPosition(int index, Vec2 point) { points.at(index) = point; }
  void SetEnds(Vec2 start, Vec2 end) { points = {start, end}; }

  void Draw(Painter& painter) override;

 protected:
  Affine Space() const override;
};

/// The fading streak behind something that moves. It starts afresh each time it is enabled.
class TrailRenderer : public Drawable {
 public:
  TrailRenderer() { sortingLayer = SortingLayer::Projectiles; }

  float time = 0.2f;  // seconds that a point lasts
  float width = 0.6f;
  Paint paint;  // its top colour at the head
  bool emitting = true;
  FIELDS(TrailRenderer, time, width, paint, emitting)

  /// After a teleport.
  void Clear() { samples.clear(); }

  void OnEnable() override;
  void OnLateFrame() override;
  void Draw(Painter& painter) override;

 protected:
  Affine Space() const override { return {}; }

 private:
  struct Sample {
    Vec2 position;
    float age;
  };

  std::deque<Sample> samples;  // the newest first
};

/// `path` broken into short strokes that stray up to `jaggedness` from it. One seed gives one shape.
std::vector<Vec2> Jagged(std::span<const Vec2> path, float jaggedness, uint64_t seed);
/// A line in the paint's top colour, with an additive glow in its bottom colour.
void DrawGlowingLine(Painter& painter, std::span<const Vec2> path, float width, float glowWidth, const Paint& paint);
