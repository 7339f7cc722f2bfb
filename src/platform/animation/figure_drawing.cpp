/*
 * Draws a posed figure slot by slot, and measures its box at rest. For each slot the pose picks a
 * sprite and a tint, and the slot's settings pick one of three ways to draw it: stiff on one bone,
 * bent along a chain of bones, or smeared along the path of a swing. In all three the sprite's
 * bounds and the bones' rest places share one space of pixels, from which Carrier takes a point to
 * where its bone is now.
 */
#include "platform/animation/figure.h"
#include "platform/draw/painter.h"
#include "platform/draw/svg.h"
#include "platform/math/geometry.h"

namespace {

constexpr int kBendSteps = 12;
constexpr int kSmearSteps = 32;

Color ColorAt(const Pose& pose, int channel) {
  const auto value = [&](int offset) { return Math::Clamp01(pose[channel + offset]); };
  return {value(Rig::kRed), value(Rig::kGreen), value(Rig::kBlue), value(Rig::kAlpha)};
}

/// Takes a point of the drawing to where a bone carries it.
Affine Carrier(const Rig& rig, const std::vector<Affine>& placed, int bone) {
  // The bone's rest place is taken off first. For a bone resting at (10, 0) and now moved,
  // unturned, to (50, 50), the point (12, 0) goes to (52, 50).
  return placed[bone] * Affine::Translation(-rig.bones[bone].at);
}

/// Joins each pair of vertices to the next pair.
void DrawStrip(Painter& painter, const Sprite& sprite, std::span<const MeshVertex> pairs) {
  std::vector<int> indices;
  // Two triangles to each step: 26 vertices give 12 quads. Fewer than two pairs give nothing.
  for (int i = 0; i + 3 < std::ssize(pairs); i += 2)
    indices.insert(indices.end(), {i, i + 1, i + 2, i + 2, i + 1, i + 3});
  painter.DrawMesh(sprite, pairs, indices);
}

}  // namespace

const Sprite& Figure::SpriteIn(int slot) const {
  // Reads the pose as it stands, so EnsurePosed must have run. The value is a whole index, which
  // blending switches and never mixes.
  return sprites[static_cast<size_t>(pose[rig->SlotChannel(slot) + Rig::kPart])];
}

Rect Figure::RestBounds() const {
  if (!rig) return {};
  if (!restPixels) {
    // Measured once for each skin and kept in pixels, so that a change of `scale` does not need it
    // measured again.
    restPixels.emplace();
    for (size_t slot = 0; slot < rig->slots.size(); ++slot) {
      if (sprites[slot]) restPixels = restPixels->Union(sprites[slot].Bounds());
    }
  }
  const Vec2 a = PixelsToUnits() * restPixels->Min(), b = PixelsToUnits() * restPixels->Max();
  // A scale of -1 swaps left and right, so the corners are sorted anew.
  return Rect::FromMinMax(glm::min(a, b), glm::max(a, b));
}

bool Figure::IsReadyToDraw() const {
  return std::ranges::none_of(sprites, [](const Sprite& each) { return each && each.Picture()->IsBeingMeasured(); });
}

void Figure::Draw(Painter& painter) const {
  if (!rig) return;
  EnsurePosed();
  const auto saved = painter.Save();
  // Taken once before the loop. Each slot sets its transform and tint from these and not from what
  // the slot before it left behind.
  const Affine figureSpace = painter.state.transform * PixelsToUnits();
  const Color figureTint = painter.state.tint * ColorAt(pose, rig->FigureChannel());

  for (int i = 0; i < std::ssize(rig->slots); ++i) {
    const Rig::Slot& slot = rig->slots[i];
    const Sprite& sprite = SpriteIn(i);
    painter.state.tint = figureTint * ColorAt(pose, rig->SlotChannel(i));
    if (!sprite || painter.state.tint.a <= 0) continue;
    painter.state.transform = figureSpace;
    if (slot.smear > 0) {
      DrawSmear(painter, slot, sprite);
    } else if (!slot.bends.empty()) {
      DrawBent(painter, slot, sprite);
    } else {
      painter.Apply(Carrier(*rig, placed, slot.bone));
      painter.DrawSprite(sprite, sprite.Bounds());
    }
  }
}

void Figure::DrawBent(Painter& painter, const Rig::Slot& slot, const Sprite& sprite) const {
  // The chain at rest, from its first bone to its last. It needs two bones at least, in different
  // places, since its length divides below.
  const Vec2 start = rig->bones[slot.bends.front()].at, chain = rig->bones[slot.bends.back()].at - start;
  const int last = static_cast<int>(slot.bends.size()) - 1;
  const bool runsAcross = std::abs(chain.x) >= std::abs(chain.y);

  std::array<MeshVertex, 2 * (kBendSteps + 1)> strip;
  for (int i = 0; i < std::ssize(strip); ++i) {
    // The vertices come in pairs: `i / 2` is the step along the strip, and `i % 2` the side.
    const float along = static_cast<float>(i / 2) / kBendSteps, side = i % 2;
    const Vec2 uv = runsAcross ? Vec2(along, side) : Vec2(side, along), point = sprite.Bounds().PointAt(uv);
    // A bone has a point to itself half way to the next bone, and shares it evenly at the joint.
    const float link = Math::Clamp(glm::dot(point - start, chain) / Math::SqrLength(chain) * last - 0.5f, 0, last);
    // With three bones `last` is 2. A quarter of the way along `link` is 0, the first bone alone;
    // at the middle joint it is 0.5, half each. At the far end it can reach 2, where the limit
    // keeps `first + 1` inside the list.
    const int first = std::min(static_cast<int>(link), last - 1);
    const auto carried = [&](int index) { return Carrier(*rig, placed, slot.bends[index]) * point; };
    strip[i] = {Math::Lerp(carried(first), carried(first + 1), link - first), uv};
  }
  DrawStrip(painter, sprite, strip);
}

void Figure::DrawSmear(Painter& painter, const Rig::Slot& slot, const Sprite& sprite) const {
  const TrackEntry* entry = GetCurrent(0);
  if (!entry || !entry->clip.smear) return;
  const AnimationClip& clip = entry->clip;
  const float now = entry->loop ? Math::Repeat(entry->Time(), clip.Duration()) : entry->Time();
  // The last `slot.smear` seconds, cut to the clip's own span. For a span from 0.2 to 0.4 and a
  // smear of 0.1, at 0.45 it runs from 0.35 to 0.4, and from 0.5 on there is none.
  const float from = std::max(clip.smear->from, now - slot.smear), to = std::min(clip.smear->to, now);
  if (from >= to) return;

  // The path comes from the clip and not from past frames, so it is as round at 30 frames a second as at 144.
  Pose earlier = pose;
  std::vector<Affine> earlierPlaced;
  std::array<MeshVertex, 2 * (kSmearSteps + 1)> strip;
  for (int step = 0; step <= kSmearSteps; ++step) {
    const float share = static_cast<float>(step) / kSmearSteps, time = Math::Lerp(from, to, share);
    // `earlier` began as the present pose, so what this clip does not move stays as it is now.
    clip.Sample(time, false, earlier);
    rig->Place(earlier, age, pinned, earlierPlaced);
    const Affine carrier = Carrier(*rig, earlierPlaced, slot.bone);
    // Full until half the smear's time has passed, then fading to nothing: at three quarters it is
    // 0.5. The root thins the tail as well.
    const Color fade = Color::kWhite.WithAlpha(std::min(1.0f, 2 * (1 - (now - time) / slot.smear)) * std::sqrt(share));
    // It narrows towards its tail into a crescent.
    const Vec2 inner = sprite.Bounds().PointAt({1 - share, 0.5f}), outer = sprite.Bounds().PointAt({1, 0.5f});
    // At the tail `share` is 0 and both vertices meet on the outer edge; at the head they span the
    // sprite's whole width.
    strip[2 * step] = {carrier * inner, {0, 0.5f}, fade};
    strip[2 * step + 1] = {carrier * outer, {1, 0.5f}, fade};
  }
  DrawStrip(painter, sprite, strip);
}
