/*
 * Paints a world's sky, its parallax silhouettes and its blocks of ground from gradients, boxes
 * and tiled sprites. Both drawables work from back to front, so the order of their calls decides
 * what covers what. The moving parts that they share keep no state between frames: their pose
 * follows from the clock alone, and their copies are worked out afresh from what the painter can
 * see.
 */
#include "platform/draw/scenery.h"

#include "platform/core/clock.h"
#include "platform/draw/camera.h"
#include "platform/draw/svg.h"
#include "platform/math/random.h"

REGISTER_COMPONENT(Backdrop)
REGISTER_COMPONENT(Terrain)

namespace {

// The backdrop is composed for a view whose middle is this far above the ground.
constexpr float kEyeHeight = 10.6f;
// Measured from the middle of the view. Below it the last sky colour goes on unchanged.
constexpr float kHorizon = -11.8f;
constexpr Color kDepths = Color::FromRgb(0x0d0b1a);
constexpr float kTileWidth = 60;      // of a layer that only has moving parts
constexpr float kOpeningTime = 0.1f;  // in seconds, of an eye

}  // namespace

void MovingPart::Draw(Painter& painter, float spacing, Color tint) const {
  // Doubles keep the fraction exact enough after hours of play. With a period of 4 and a start of
  // 0.25, a time of 10 gives 2.75 turns and a phase of 0.75. The period must not be 0.
  const double turn = Clock::Time() / period + start;
  const auto phase = static_cast<float>(turn - std::floor(turn));
  // Both are in seconds and negative outside the shown share, which the clamp turns into 0. With
  // `shown` {0.2, 0.6} and a period of 4, phase 0.21 is 0.04 seconds after opening, so the part is
  // 0.4 open.
  const float sinceShown = (phase - shown.x) * period, untilHidden = (shown.y - phase) * period;
  // Without this a part that is always there would blink whenever its period starts again.
  const bool isAlways = shown.x <= 0 && shown.y >= 1;
  const float openness = isAlways ? 1 : std::clamp(std::min(sinceShown, untilHidden) / kOpeningTime, 0.0f, 1.0f);
  if (openness == 0 || !sprite || sprite.Picture()->IsBeingMeasured()) return;

  const float wave = std::sin(phase * waves * glm::two_pi<float>());
  // The squeeze is nothing at a wave of 1 and complete at -1. A squeeze of 0.2 then leaves 0.8 of
  // the size, and one of 2 leaves -1, which is a mirror image.
  const Vec2 size = scale * (Vec2(1) - squeeze * (0.5f - wave / 2)) * Vec2(1, openness);
  const Vec2 place = at + sway * wave + travel * phase;
  const float angle = swing * wave + turns * phase * 360;
  // Whichever of the row can be seen.
  const Rect view = painter.VisibleRect(), bounds = sprite.WorldBounds();
  const float step = every > 0 ? every : spacing;
  // The distance from the pivot to the farthest corner, so that a copy counts as visible at any
  // angle, with half as much again to spare.
  const float reach = glm::length(glm::max(glm::abs(bounds.Min()), glm::abs(bounds.Max()))) * scale * 1.5f;
  // The first copy that can reach into the view. With the view from -10, a reach of 2, a place of
  // 1 and a step of 5, ceil(-2.6) = -2 gives -9. Counting from `place` keeps the copies still
  // while the view scrolls.
  const float first = place.x + std::ceil((view.x - reach - place.x) / step) * step;
  for (float x = first; x < view.XMax() + reach; x += step) {
    const auto saved = painter.Save();
    painter.Apply(Affine::Of({x, place.y}, angle, size));
    painter.DrawSprite(sprite, color.value_or(tint));
  }
}

void Backdrop::Draw(Painter& painter) {
  // From here on the origin is the middle of the view, and the view has its usual height however the camera zooms.
  const Rect seen = painter.VisibleRect();
  const float zoom = seen.height / Camera::kDefaultHeight;
  painter.Apply(Affine::Of(seen.Center(), 0, Vec2(zoom)));
  const Rect view = painter.VisibleRect().Expanded(0.1f);
  // How far the view is from the one that the backdrop was composed for. At zoom 1 a centre of (3,
  // 10.6) gives (3, 0), and a layer with parallax 0.5 has its foot at (-1.5, -10.6). At parallax 1
  // the eye height cancels out and the foot is on the ground.
  const Vec2 travel = seen.Center() / zoom - Vec2(0, kEyeHeight);

  DrawSky(painter, view);
  for (const Layer* layer : {&far, &middle, &near}) {
    DrawLayer(painter, view, *layer, -travel * layer->parallax - Vec2(0, kEyeHeight), true);
  }
  // Follows the camera sideways only, as its height is tied to the top of the view.
  DrawLayer(painter, view, hung, {-travel.x * hung.parallax, view.YMax()}, false);
}

void Backdrop::DrawLayer(Painter& painter, const Rect& view, const Layer& layer, Vec2 foot, bool fillBelow) {
  // Without a sprite the bounds serve just as the spacing of the parts.
  const Rect bounds = layer.sprite ? layer.sprite.WorldBounds() : Rect{0, 0, kTileWidth, 0};
  const auto drawParts = [&](bool behind) {
    const auto saved = painter.Save();
    painter.Apply(Affine::Translation(foot));
    for (const MovingPart& part : layer.parts) {
      if (part.behind == behind) part.Draw(painter, bounds.width, layer.color);
    }
  };
  drawParts(true);
  if (layer.sprite) {
    const Rect tile = bounds.Moved(foot - Vec2(bounds.Center().x, 0));
    // The last tile edge at or before the view's left: with tiles 20 wide from -5 and a view from
    // -30, floor(-1.25) = -2 gives -45.
    const float left = tile.x + std::floor((view.x - tile.x) / tile.width) * tile.width;
    painter.DrawTiled(layer.sprite, {left, tile.y, view.XMax() - left, tile.height}, tile.Size(), layer.color);
    if (fillBelow && tile.y > view.y) {
      // Reaches 0.1 into the silhouette so that no seam shows.
      painter.FillRect({view.x, view.y, view.width, tile.y + 0.1f - view.y}, layer.color);
    }
  }
  drawParts(false);
}

void Backdrop::DrawSky(Painter& painter, const Rect& view) const {
  // Three colours make two gradients down to the horizon and a plain strip below. The lower bound
  // of 1 avoids dividing by zero for a single colour, which fills the whole view.
  const float band = (view.YMax() - kHorizon) / std::max<float>(sky.size() - 1.0f, 1);
  for (size_t i = 0; i < sky.size(); ++i) {
    const bool last = i + 1 == sky.size();
    const float top = view.YMax() - i * band, bottom = last ? view.y : top - band - 0.1f;
    painter.FillRect({view.x, bottom, view.width, top - bottom}, {sky[i], sky[last ? i : i + 1]});
  }

  const Sprite dot = Sprite::Get("effects/dot");
  // The same seed in each frame keeps the stars in place. The draws must keep their number and
  // order, or later stars would jump.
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
  // The origin is the middle of the top edge: a size of 12 x 1.1 spans -6 to 6 and -1.1 to 0.
  const Rect rect{-size.x / 2, -size.y, size.x, size.y};
  if (hem) {
    const Rect fringe = hem.WorldBounds();
    // Drawn first so that the body covers its upper part, and inset by the radius to stay clear of
    // the rounded corners.
    painter.DrawTiled(hem, {rect.x + body.radius, rect.y + fringe.y, rect.width - 2 * body.radius, fringe.height},
                      fringe.Size(), hemColor);
  }
  painter.DrawBox(rect.Expanded(body.outlineWidth / 2), body);
  if (face || !parts.empty()) DrawFace(painter, {rect.x, rect.y, rect.width, rect.height - turfHeight});
  painter.DrawBox({rect.x, -turfHeight, rect.width, turfHeight}, {.fill = turf, .radius = body.radius});
  const Rect tuft = tufts.WorldBounds();
  painter.DrawTiled(tufts, {rect.x + body.radius, tuft.y, rect.width - 2 * body.radius, tuft.height}, tuft.Size(),
                    turf);
}

void Terrain::DrawFace(Painter& painter, const Rect& rect) const {
  const auto saved = painter.Save();
  painter.Clip(rect);
  // Without a face the whole rect is the tile, which spaces the moving parts by its width.
  const Vec2 tile = face ? face.WorldBounds().Size() : rect.Size();
  // Columns are counted for half the width, so a tile edge falls on the middle. A rect of 12 x 5
  // with tiles of 5 x 2 takes 2 columns to either side and 3 rows, and the clip cuts off the
  // excess.
  const Vec2 count = glm::ceil(Vec2(rect.width / 2, rect.height) / tile);
  for (int row = 0; row < count.y; ++row) {
    const float bottom = rect.YMax() - (row + 1) * tile.y;
    const auto upright = painter.Save();
    // Mirrors the row about its own middle, so that equal edges meet at the seams. With a bottom
    // of -4 and a height of 2, y = -4 becomes -2.
    if (isDeep && row % 2 == 1) painter.Apply({{1, 0}, {0, -1}, {0, 2 * bottom + tile.y}});
    painter.DrawTiled(face, {-count.x * tile.x, bottom, 2 * count.x * tile.x, tile.y}, tile, faceColor);
  }
  if (isDeep) {
    // The tops of the second and third rows. The second fades into the dark and the rest is solid,
    // with a height of 0 if the rect ends sooner.
    const float second = rect.YMax() - tile.y, third = second - tile.y;
    painter.FillRect({rect.x, third, rect.width, tile.y}, {kDepths.WithAlpha(0), kDepths});
    painter.FillRect({rect.x, rect.y, rect.width, std::max(third - rect.y, 0.0f)}, kDepths);
  }
  // After the darkness, which therefore does not dim them, but still within the clip.
  for (const MovingPart& part : parts) part.Draw(painter, tile.x, faceColor);
}
