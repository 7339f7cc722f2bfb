/*
 * Turns lists of points into ribbons for the painter, afresh on each draw. LineRenderer passes its
 * points through Jagged, which it seeds from the clock, and hands the result to DrawGlowingLine.
 * TrailRenderer keeps its own points instead: OnLateFrame ages, drops and adds samples, and Draw
 * turns what is left into a tapering ribbon.
 */
#include "platform/draw/line_renderer.h"

#include "platform/core/clock.h"
#include "platform/math/random.h"

REGISTER_COMPONENT(LineRenderer)
REGISTER_COMPONENT(TrailRenderer)

std::vector<Vec2> Jagged(std::span<const Vec2> path, float jaggedness, uint64_t seed) {
  if (jaggedness <= 0 || path.empty()) return {path.begin(), path.end()};
  RandomGenerator random(seed);
  std::vector<Vec2> points{path.front()};
  for (size_t i = 1; i < path.size(); ++i) {
    const Vec2 along = path[i] - path[i - 1];
    const float length = glm::length(along);
    // A stretch 10 long with a jaggedness of 0.5 gets 10 strokes, so 9 points are added between
    // its ends. Two equal points give 0 strokes, which keeps the division by `length` below from
    // running on zero.
    const int strokes = std::min(Math::CeilToInt(length / (2 * jaggedness)), 64);
    for (int k = 1; k < strokes; ++k) {
      const float share = (k + random.Range(-0.3f, 0.3f)) / strokes;
      const float stray = random.Range(-0.2f, 1.0f) * (k % 2 ? jaggedness : -jaggedness);
      points.push_back(path[i - 1] + along * share + Vec2(-along.y, along.x) / length * stray);
    }
    points.push_back(path[i]);
  }
  return points;
}

void DrawGlowingLine(Painter& painter, std::span<const Vec2> path, float width, float glowWidth, const Paint& paint) {
  if (path.size() < 2) return;
  const auto ribbon = [&](float across, Color color) {
    std::vector<RibbonPoint> points;
    for (const Vec2& point : path) points.push_back({point, across, color});
    return points;
  };
  if (glowWidth > 0) {
    const auto saved = painter.Save();
    painter.state.blend = Blend::Additive;
    std::vector<RibbonPoint> glow = ribbon(width + 2 * glowWidth, paint.bottom.WithAlpha(paint.bottom.a * 0.7f));
    // It fades out beyond both ends as well as sideways.
    const auto beyond = [&](Vec2 end, Vec2 before) {
      const Vec2 onward = end == before ? Vec2(0) : glm::normalize(end - before);
      return RibbonPoint{end + onward * glowWidth, width + glowWidth, Color::kClear};
    };
    glow.insert(glow.begin(), beyond(path[0], path[1]));
    glow.push_back(beyond(path.back(), path[path.size() - 2]));
    painter.DrawRibbon(glow, 1);
  }
  painter.DrawRibbon(ribbon(width, paint.top));
}

Affine LineRenderer::Space() const { return worldSpace ? Affine() : Drawable::Space(); }

void LineRenderer::Draw(Painter& painter) {
  if (points.empty()) return;
  // The seed holds still between ticks of the flicker, so the shape does too. The last point's x
  // lets lines with different ends differ at the same moment.
  const uint64_t seed = Math::ToInt64(Clock::Time() * flickerRate) * 31 + Math::ToInt64(points.back().x);
  DrawGlowingLine(painter, Jagged(points, jaggedness, seed), width, glowWidth, paint);
}

void TrailRenderer::OnEnable() {
  Drawable::OnEnable();
  Clear();
}

void TrailRenderer::OnLateFrame() {
  for (Sample& sample : samples) sample.age += Clock::DeltaTime();
  while (!samples.empty() && samples.back().age >= time) samples.pop_back();
  const Vec2 here = DrawnTransform(GetTransform()).origin;
  if (emitting && (samples.empty() || glm::distance(samples.front().position, here) > 0.05f))
    samples.push_front({here, 0});
}

void TrailRenderer::Draw(Painter& painter) {
  std::vector<RibbonPoint> ribbon;
  for (const auto& [position, age] : samples) {
    // 1 for a new sample and 0 at the end of its life: with a `time` of 0.2, an age of 0.05 leaves
    // 0.75 of the width and alpha.
    const float left = Math::InverseLerp(time, 0, age);
    const Color tone = paint.At(left);
    ribbon.push_back({position, width * left, tone.WithAlpha(tone.a * left)});
  }
  painter.DrawRibbon(ribbon, 0.4f);
}
