#include "platform/draw/scenery.h"

#include "platform/core/clock.h"
#include "platform/draw/camera.h"
#include "platform/math/random.h"

REGISTER_COMPONENT(Backdrop)
REGISTER_COMPONENT(Terrain)

namespace {

// The backdrop is composed for a view whose middle is this far above the ground.
constexpr float kEyeHeight = 10.6f;
constexpr float kHorizon = -11.8f;

}  // namespace

void Backdrop::Draw(Painter& painter) {
  // From here on the origin is the middle of the view, and the view has its usual height however the camera zooms.
  const Rect seen = painter.VisibleRect();
  const float zoom = seen.height / Camera::kDefaultHeight;
  painter.Apply(Affine::Of(seen.Center(), 0, Vec2(zoom)));
  const Rect view = painter.VisibleRect().Expanded(0.1f);
  const Vec2 travel = seen.Center() / zoom - Vec2(0, kEyeHeight);

  DrawSky(painter, view);
  for (const Layer* layer : {&far, &middle, &near}) {
    if (!layer->sprite) continue;
    const Rect bounds = layer->sprite.WorldBounds();
    const Rect tile = bounds.Moved(-travel * layer->parallax - Vec2(bounds.Center().x, kEyeHeight));
    const float left = tile.x + std::floor((view.x - tile.x) / tile.width) * tile.width;
    painter.DrawTiled(layer->sprite, {left, tile.y, view.XMax() - left, tile.height}, tile.Size(), layer->color);
    if (tile.y > view.y) painter.FillRect({view.x, view.y, view.width, tile.y + 0.1f - view.y}, layer->color);
  }
}

void Backdrop::DrawSky(Painter& painter, const Rect& view) const {
  const float band = (view.YMax() - kHorizon) / std::max<float>(sky.size() - 1.0f, 1);
  for (size_t i = 0; i < sky.size(); ++i) {
    const bool last = i + 1 == sky.size();
    const float top = view.YMax() - i * band, bottom = last ? view.y : top - band - 0.1f;
    painter.FillRect({view.x, bottom, view.width, top - bottom}, {sky[i], sky[last ? i : i + 1]});
  }

  const Sprite dot = Sprite::Get("effects/dot");
  RandomGenerator random(stars);
  for (int i = 0; i < stars * 2; ++i) {
    const Vec2 at{random.Range(-60.0f, 60.0f), random.Range(5.0f, 17.0f)};
    const float twinkle = 0.55f + 0.2f * std::sin(Clock::UnscaledTime() * random.Range(0.5f, 2.5f) + i);
    painter.DrawSprite(dot, Rect::FromCenter(at, Vec2(random.Range(0.1f, 0.24f))), Color::kWhite.WithAlpha(twinkle));
  }

  const RingStop halo[] = {{moonRadius * 3.2f, Color::kClear}, {0, moonGlow}};
  if (moonGlow.a > 0) painter.FillRings(moonPosition, halo);
  painter.FillCircle(moonPosition, moonRadius, moon);
}

void Terrain::Draw(Painter& painter) {
  const Rect rect{-size.x / 2, -size.y, size.x, size.y};
  painter.DrawBox(rect.Expanded(body.outlineWidth / 2), body);
  painter.DrawBox({rect.x, -turfHeight, rect.width, turfHeight}, {.fill = turf, .radius = body.radius});
  const Rect tuft = tufts.WorldBounds();
  painter.DrawTiled(tufts, {rect.x + body.radius, tuft.y, rect.width - 2 * body.radius, tuft.height}, tuft.Size(),
                    turf);
}
