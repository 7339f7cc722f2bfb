/*
 * Draws a shape for each kind of effect, computed from its age, and then its particles on top.
 * Draw sets up the rotation and squash, so the methods for the kinds work around the origin and
 * along +x. Progress drives shapes that play through, such as a slash or burst, and Presence those
 * that hold steady, such as a beam or aura. The shapes keep nothing between frames: whatever must
 * stay put from one frame to the next comes from the seed.
 */
#include "platform/draw/effect.h"

#include "platform/draw/line_renderer.h"
#include "platform/math/geometry.h"

REGISTER_COMPONENT(Effect)

namespace {

constexpr float kFadeSeconds = 0.1f;
constexpr Color kWarningShade{0.16f, 0, 0.05f, 1};

// Fast at first: halfway through it has already reached 0.875.
float EaseOut(float t) { return 1 - std::pow(1 - Math::Clamp01(t), 3.0f); }
Color Faded(Color color, float opacity) { return color.WithAlpha(color.a * Math::Clamp01(opacity)); }

void DrawGlow(Painter& painter, Vec2 centre, float width, Color color) {
  const auto saved = painter.Save();
  painter.state.blend = Blend::Additive;
  painter.DrawSprite(Sprite::Get("effects/glow"), Rect::FromCenter(centre, Vec2(width)), color);
}

/// A bright rim with a haze inside it.
void DrawShockwave(Painter& painter, float radius, float thickness, Color rim, Color haze) {
  // Stops run from the outside in. The minimum in the last one keeps it from lying outside the
  // haze when the rim is thick.
  const RingStop stops[] = {{radius + 0.07f, Color::kClear},
                            {radius, rim},
                            {radius - thickness, rim},
                            {radius - thickness - 0.07f, haze},
                            {std::min(radius * 0.55f, radius - thickness - 0.07f), Color::kClear}};
  painter.FillRings({0, 0}, stops);
}

}  // namespace

float Effect::Progress() const {
  if (duration <= 0) return 1;
  // With a duration of 2, an age of 5 gives 0.5 while a loop plays, and 1 once it has stopped.
  return loop && IsPlaying() ? std::fmod(age / duration, 1.0f) : std::min(age / duration, 1.0f);
}

float Effect::Presence() const {
  // A loop fades only after it is stopped; other effects also fade over their last 0.1 seconds.
  const float left = loop ? kFadeSeconds - sinceStop : std::min(duration - age, kFadeSeconds - sinceStop);
  // Doubling the age makes the fade in take 0.05 seconds, half as long as the fade out.
  return Math::Clamp01(std::min(age * 2, left) / kFadeSeconds);
}

Vec2 Effect::Birthplace() {
  Vec2 place = ParticleSystem::Birthplace();
  if (kind == EffectKind::Beam) place.x += random.Value() * length;
  // An arc of 150 puts sparks between -75 and 45 degrees, leaving out the part where the sweep
  // begins. At 0.45 of the size they start just inside the outer edge, which is at half.
  if (kind == EffectKind::Slash) place += Math::DirectionAt(random.Range(-0.5f, 0.3f) * arc) * size * 0.45f;
  // Particles are drawn outside the posed space, so their starting points are posed here.
  return Pose() * place;
}

void Effect::Draw(Painter& painter) {
  // A stopped loop is drawn a little longer so that it can fade. The age test leaves out one that
  // has not begun.
  if (IsPlaying() || (loop && age > 0 && sinceStop < kFadeSeconds)) {
    const auto saved = painter.Save();
    painter.Apply(Pose());
    // Shapes keep their own colour against a bright sky; only glows and sparks add.
    painter.state.blend = Blend::Normal;
    switch (kind) {
      case EffectKind::Slash:
        DrawSlash(painter);
        break;
      case EffectKind::Burst:
        DrawBurst(painter);
        break;
      case EffectKind::Impact:
        DrawImpact(painter);
        break;
      case EffectKind::Beam:
        DrawBeam(painter);
        break;
      case EffectKind::Aura:
        DrawAura(painter);
        break;
      case EffectKind::Projectile:
        DrawProjectile(painter);
        break;
      case EffectKind::Warning:
        DrawWarning(painter);
        break;
    }
  }
  ParticleSystem::Draw(painter);
}

void Effect::DrawEmblem(Painter& painter, float width, float opacity) const {
  if (!emblem) return;
  const auto saved = painter.Save();
  painter.Apply(Affine::Of({0, 0}, emblemSpin * age));
  // The longer side becomes 1, so a 100 by 50 emblem is drawn `width` wide and half as high.
  const Vec2 shape = emblem.Size() / std::max(emblem.Size().x, emblem.Size().y);
  painter.DrawSprite(emblem, Rect::FromCenter({0, 0}, shape * width), Faded(Color::kWhite, opacity));
}

void Effect::DrawSlash(Painter& painter) const {
  constexpr int kPoints = 28;
  // The head completes the arc at t = 0.425 while the tail has hardly left: at t = 0.5 the tail is
  // at about 0.11. The blade then shortens from behind.
  const float t = Progress(), head = EaseOut(0.15f + t * 2), tail = head * t * t * t * 0.9f;
  // Full until 0.55 of the way, then down to nothing at the end.
  const float opacity = Math::InverseLerp(1, 0.55f, t);
  std::vector<RibbonPoint> blade, glow;
  for (int i = 0; i <= kPoints; ++i) {
    const float along = float(i) / kPoints;
    // The power moves the widest point towards the head, to about 0.63 of the way. The 0.999 keeps
    // rounding from making the width at the tip negative.
    const float width = size * 0.15f * std::sin(Math::kPi * std::pow(along, 1.5f) * 0.999f) * (1 - 0.6f * t);
    // Taking off the width keeps the blade's outer edge on a circle `size` across, however thick
    // it is. An arc of 150 runs from 75 degrees down to -75.
    const Vec2 at = Math::DirectionAt(arc * (0.5f - Math::Lerp(tail, head, along))) * (size - width) / 2.0f;
    const Color tone = Math::Lerp(paint.At(along * 1.6f), Color::kWhite, (along - 0.45f) * 1.8f);
    blade.push_back({at, width, Faded(tone, std::min(along * 2.2f, 1.0f) * opacity)});
    glow.push_back({at, width * 2.6f, Faded(paint.bottom, along * opacity * 0.7f)});
  }
  painter.state.blend = Blend::Additive;
  painter.DrawRibbon(glow, 1);
  painter.state.blend = Blend::Normal;
  painter.DrawRibbon(blade);
}

void Effect::DrawBurst(Painter& painter) const {
  // Grows from 0.3 of its full radius. The rim thins with the square of the time left: a fifth of
  // the radius at first, a twentieth halfway.
  const float t = Progress(), left = 1 - t, radius = size / 2 * (0.3f + 0.7f * EaseOut(t));
  DrawGlow(painter, {0, 0}, size * 1.7f, Faded(paint.bottom, left * 1.2f));
  DrawShockwave(painter, radius, radius * 0.2f * left * left, Faded(paint.At(left), left * 1.2f),
                Faded(paint.bottom, left * 0.7f));
  DrawGlow(painter, {0, 0}, size * 1.1f * left, Faded(paint.top, left));
  DrawEmblem(painter, radius * 1.2f, left * 2);
}

void Effect::DrawImpact(Painter& painter) const {
  constexpr int kRays = 9;
  const float t = Progress(), left = 1 - t;
  DrawGlow(painter, {0, 0}, size * 1.2f, Faded(paint.bottom, left));
  // Starting from the same seed in every frame keeps the rays in place. The order of the draws
  // below matters too, as each takes the next number.
  RandomGenerator shape(seed);
  for (int i = 0; i < kRays; ++i) {
    // Rays are 40 degrees apart and stray by up to 12, so neighbours keep at least 16 between
    // them.
    const Vec2 out = Math::DirectionAt((i + shape.Range(-0.3f, 0.3f)) * 360 / kRays);
    const float reach = size / 2 * shape.Range(0.65f, 1.0f);
    // Both ends arrive at `reach` when t is 1, so a ray flies outward and shrinks to nothing.
    const float from = reach * (0.15f + 0.85f * t * t), to = reach * (0.5f + 0.5f * EaseOut(t));
    const RibbonPoint ray[] = {{out * from, 0, paint.top},
                               {out * Math::Lerp(from, to, 0.35f), size * 0.085f * left, paint.top},
                               {out * to, 0, paint.top}};
    painter.DrawRibbon(ray);
  }
  DrawGlow(painter, {0, 0}, size * 0.6f * left, Color::kWhite);
}

void Effect::DrawBeam(Painter& painter) const {
  const float width = size * Presence() * (0.92f + 0.08f * std::sin(age * 50));
  std::vector<Vec2> path{{0, 0}, {length, 0}};
  if (jaggedness > 0) {
    // The bolt takes a new shape 24 times a second. Halo and core share this path, so the core
    // stays inside.
    path = Jagged(path, jaggedness, seed + Math::ToInt(age * 24));
  } else {
    // Round ends for a straight beam.
    for (const Vec2& end : path) painter.FillCircle(end, width / 2, paint.bottom);
  }
  DrawGlowingLine(painter, path, width, width * 1.1f, paint.bottom);
  DrawGlowingLine(painter, path, width * 0.5f, width * 0.25f, {Math::Lerp(paint.top, Color::kWhite, 0.7f), paint.top});
  for (const Vec2& end : {path.front(), path.back()}) {
    DrawGlow(painter, end, width * 4, paint.bottom);
    DrawGlow(painter, end, width * 2.2f, Color::kWhite);
  }
}

void Effect::DrawAura(Painter& painter) const {
  const float presence = Presence(), beat = std::sin(age * 5);
  // Swells from 0.7 of its radius as it appears, then breathes between 0.94 and 1.
  const float radius = size / 2 * (0.97f + 0.03f * beat) * (0.7f + 0.3f * presence);
  DrawGlow(painter, {0, 0}, size * 1.4f, Faded(paint.bottom, presence * (0.45f + 0.1f * beat)));
  DrawShockwave(painter, radius, 0.04f, Faded(paint.top, presence * 0.75f), Faded(paint.bottom, presence * 0.35f));
  DrawEmblem(painter, radius, presence);
}

void Effect::DrawProjectile(Painter& painter) const {
  // Draw still calls this while a stopped loop fades, but a projectile vanishes at once.
  if (!IsPlaying()) return;
  // The tail grows out over the first 0.1 seconds, then flickers by 12 percent.
  const float tail = length * Math::Clamp01(age / kFadeSeconds) * (1 + 0.12f * std::sin(age * 40));
  DrawGlow(painter, {0, 0}, size * 3.8f, Faded(paint.bottom, 0.85f));
  const RibbonPoint streak[] = {{{0, 0}, size * 0.85f, paint.bottom}, {{-tail, 0}, 0, Faded(paint.bottom, 0.4f)}};
  if (tail > 0) painter.DrawRibbon(streak);
  // An emblem takes the place of the round core.
  if (emblem) return DrawEmblem(painter, size * 1.6f, 1);
  painter.FillCircle({0, 0}, size / 2, paint.top);
}

void Effect::DrawWarning(Painter& painter) const {
  // The fill reaches the edge at the moment the attack lands.
  const float t = Progress(), opacity = Math::Clamp01(age / kFadeSeconds);
  // Without a length the zone is a circle `size` across; otherwise it starts at the origin and
  // runs along +x.
  const bool round = length <= 0;
  const Rect zone = round ? Rect::FromCenter({0, 0}, Vec2(size)) : Rect{0, -size / 2, length, size};
  const float radius = round ? size : 0.15f * std::max(1.0f, std::min(size, length)),
              flash = 0.75f + 0.25f * std::sin(t * t * 40);
  // A circle fills from its centre, an oblong from its near end: one of length 10 is filled to 5
  // halfway through.
  const Rect filled = round ? Rect::FromCenter({0, 0}, Vec2(size * t)) : Rect{0, zone.y, length * t, size};
  // Darkened first, or red would be lost on a floor of its own colour.
  painter.DrawBox(zone, {.fill = kWarningShade.WithAlpha(0.45f * paint.bottom.a * opacity), .radius = radius});
  painter.DrawBox(filled, {.fill = Faded(paint.bottom, 0.55f * opacity), .radius = radius});
  painter.DrawBox(zone, {.fill = Faded(paint.bottom, 0.38f * opacity),
                         .radius = radius,
                         .outline = Faded(Math::Lerp(paint.At(0.3f), Color::kWhite, 0.5f), flash * opacity),
                         .outlineWidth = 0.18f,
                         .glow = Faded(paint.bottom, 0.35f * flash * opacity),
                         .glowWidth = 0.5f});
}
