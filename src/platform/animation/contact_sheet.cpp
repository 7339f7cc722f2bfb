/*
 * Draws clips of a rig into one PNG, a row of ten frames for each. Every row gets a fresh figure
 * that plays its clip through the ordinary update, stepped from one chosen time to the next, so
 * the events raised on the way land in the caption of the frame that reaches them. The rows share
 * one painter, whose origin moves from cell to cell.
 */
#include "platform/animation/contact_sheet.h"

#include "platform/animation/figure.h"
#include "platform/draw/painter.h"
#include "platform/draw/renderer.h"
#include "platform/draw/text_layout.h"
#include "platform/draw/texture_atlas.h"
#include "platform/draw/window_target.h"

namespace {

constexpr int kFrames = 10;
constexpr Vec2 kCell{200, 200};
constexpr float kFloor = 26;  // the strip under the feet, for the captions
constexpr Color kSky = Color::FromRgb(0x5e3470), kGround = Color::FromRgb(0x1a1733), kHit = Color::FromRgb(0xd92f4b);

/// Evenly spaced, but drawn towards the keys, so that a strike of two frames is not missed.
std::vector<float> FrameTimes(const AnimationClip& clip) {
  // The start and the end count as keys too. Sorting has to come first, since `unique` only drops
  // neighbours, and a time left in twice would use up frames on a gap of no length.
  std::vector<float> times = clip.keyTimes;
  times.insert(times.end(), {0, clip.Duration()});
  std::ranges::sort(times);
  times.erase(std::unique(times.begin(), times.end()), times.end());

  std::vector<float> frames;
  for (int frame = 0; frame < kFrames; ++frame) {
    // `place` counts in keys, not seconds, so each gap between keys gets the same share of frames.
    // With times 0, 0.1 and 1, frame 3 of a clip that does not loop lands at 0.67 and shows 0.067
    // s. A looping clip stops one frame short of its end, which would repeat the first.
    const float place = static_cast<float>(frame) / (clip.loop ? kFrames : kFrames - 1) * (times.size() - 1);
    const size_t key = static_cast<size_t>(place);
    frames.push_back(Math::Lerp(times[key], times[std::min(key + 1, times.size() - 1)], place - key));
  }
  return frames;
}

void DrawLabel(Painter& painter, const std::string& text, const Rect& rect, TextAlign align) {
  painter.DrawText(TextLayout(text, {.size = 16, .minSize = 9, .align = align, .wrap = false}, rect.Size()), rect);
}

void DrawRow(Painter& painter, const std::shared_ptr<const Rig>& rig, const AnimationClip& clip) {
  Figure figure(rig);
  // Pixels to a unit, so that the figure fills 62% of the cell's height: one 2 units tall gets 62.
  // The last value keeps a rig without pictures from dividing by zero.
  const float unit = 0.62f * kCell.y / std::max({figure.RestBounds().YMax(), figure.RestBounds().width * 0.6f, 0.1f});
  std::string caption;
  figure.event.Subscribe([&](TrackEntry&, const AnimationEvent& event) { caption += " " + event.name; });
  const TrackEntry& entry = figure.SetAnimation(0, clip, false);

  float left = 0;
  for (const float time : FrameTimes(clip)) {
    caption = fmt::format("{:.2f}", time);
    // An update takes a step and not a time, hence the difference. The frame at 0 is a step of
    // nothing.
    figure.Update(time - entry.Time());
    const bool hits = std::ranges::any_of(clip.timeline.switches, [time](const Timeline::Switch& entry) {
      return entry.collidersOnly && time >= entry.span.from && time < entry.span.to;
    });
    const Rect strip{left, 0, kCell.x - 2, kFloor};
    painter.FillRect(strip, hits ? kHit : kGround);
    DrawLabel(painter, caption, strip, TextAlign::Center);

    const auto saved = painter.Save();
    painter.Apply(Affine::Of({left + kCell.x * 0.45f, kFloor}, 0, Vec2(unit)));
    figure.Draw(painter);
    left += kCell.x;
  }
  DrawLabel(painter, clip.name + (clip.loop ? " (loop)" : ""), {6, kCell.y - 24, 400, 24}, TextAlign::Left);
}

}  // namespace

void SaveContactSheet(std::shared_ptr<const Rig> rig, const std::filesystem::path& file,
                      const std::vector<std::string>& clipNames) {
  std::vector<const AnimationClip*> clips;
  // The pointers lead into the rig, which `rig` keeps alive. An unknown name throws before
  // anything is drawn.
  for (const std::string& name : clipNames) clips.push_back(&rig->GetClip(name));
  if (clipNames.empty()) {
    for (const AnimationClip& clip : rig->clips) clips.push_back(&clip);
  }
  if (clips.empty()) return;

  const Vec2 size = kCell * Vec2(kFrames, clips.size());
  DrawList list{static_cast<int>(size.x), static_cast<int>(size.y), std::bit_cast<Pixel>(kSky.ToBytes())};
  TextureAtlas atlas;
  Painter painter(list, atlas, size);
  painter.Apply(Affine::Translation({0, size.y}));
  for (const AnimationClip* clip : clips) {
    // Not undone after the row, so the moves add up and each clip lands one cell further on.
    painter.Apply(Affine::Translation({0, -kCell.y}));
    DrawRow(painter, rig, *clip);
  }
  Bitmap sheet;
  RasteriseFrame(list, atlas, sheet);
  SavePng(sheet, file);
}
