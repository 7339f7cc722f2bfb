/*
 * Plays one cast of the fishing event from the positions of things on the screen. First it waits
 * for the arrow to reach the zone and taps the stop button; then it presses and lifts a finger to
 * keep the fish near the middle of the catch zone, until neither stage shows. Each stage has its
 * own time limit.
 */
#include "bots/menu_bot/angler.h"

#include <optional>

#include "platform/input/input.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/showing.h"
#include "platform/ui/inspect.h"

namespace {

constexpr char kStop[] = "StopReelItIn";
constexpr double kLongestCast = 20;  // in seconds

bool Shows(const char* name) { return !Showing::Find(name).empty(); }

/// What lies on the bar of a stage, in pixels of the screen; nothing while it does not show.
Rect Mark(const char* name) {
  const auto found = Showing::Find(name);
  return found.empty() ? Rect() : UiInspect::VisibleRect(*found.front());
}

bool IsArrowInZone() {
  const Rect zone = Mark("ReelItIn/Epic");
  const float arrow = Mark("ReelItIn/Arrow").Center().x;
  return arrow > zone.x && arrow < zone.x + zone.width;
}

/// The finger on the button that makes the fish swim right.
class Line {
 public:
  // Lifts the finger however the cast ends, also when an exception passes through.
  ~Line() { Hold(false); }

  void Hold(bool holds) {
    // The point is also the state, set only while the finger is down. So a repeated call sends
    // nothing, and the release goes to where the press was.
    if (holds == point.has_value()) return;
    constexpr int kFinger = 0;
    if (holds) {
      const auto buttons = Showing::Find("CatchFish/Click");
      // Without a button in sight the point stays empty, and the next call tries again.
      point = buttons.empty() ? std::nullopt : Showing::TapPoint(*buttons.front());
      if (point) InputFeed::PointerDown(kFinger, *point);
    } else {
      InputFeed::PointerUp(kFinger, *point);
      point.reset();
    }
  }

 private:
  std::optional<Vec2> point;
};

}  // namespace

bool Angler::IsCasting() { return Shows(kStop) || Shows("CatchFish"); }

void Angler::FinishCast(Playtest& playtest) {
  playtest.RunUntil([] { return !Shows(kStop) || IsArrowInZone(); }, kLongestCast);
  if (Shows(kStop)) playtest.Tap(kStop);
  Line line;
  playtest.RunUntil(
      [&] {
        const bool hasNet = Shows("CatchFish/FxCanAutoCatch");
        // With the fish at 300 and the middle at 400 the finger presses; at 450 it lets go.
        line.Hold(!hasNet && Mark("CatchFish/Fish").Center().x < Mark("CatchZoneBG").Center().x);
        if (hasNet) playtest.Tap("CatchFish/AutoCatch");
        return !IsCasting();
      },
      kLongestCast);
}
