#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/data/fields.h"
#include "platform/data/json.h"
#include "platform/math/vector.h"

/// The short form in which a room is written: the member "room" of its template. The floor is at y = 0 and the middle
/// at x = 0. See docs/rooms.md.
struct RoomPlan {
  // The hardest jump that a room may ask for: so far up, across such a gap.
  static constexpr float kJumpHeight = 8;
  static constexpr float kJumpLength = 9;

  /// A ledge, a block or a row of traps, by the middle of its top.
  struct Strip {
    float Left() const { return x - width / 2; }
    float Right() const { return x + width / 2; }
    bool Carries(Vec2 foot) const { return foot.y == y && foot.x >= Left() && foot.x <= Right(); }

    float x = 0;
    float y = 0;
    float width = 0;
    FIELDS(Strip, x, y, width)
  };

  struct Spawn {
    std::string enemy;
    float x = 0;
    float y = 0;
    float delay = 0;         // from the start of the wave
    std::vector<int> after;  // the entries of its wave whose deaths bring it, sooner than its delay if it has one
    float ambush = 0;        // it comes when the hero is this near
    FIELDS(Spawn, enemy, x, y, delay, after, ambush)
  };

  /// The places of each wave.
  using Layout = std::vector<std::vector<Vec2>>;

  /// The template node that it stands for.
  Json Expand() const;
  /// What would keep the room from being played, a line each.
  std::vector<std::string> Faults() const;

  std::string scenery;  // a file in assets/scenery/
  std::string kind = "MapConfiguration";
  float width = 80;
  float height = 34;
  std::optional<Vec2> entrance;  // near the left wall, unless given
  std::optional<Vec2> exit;      // near the right
  std::vector<Strip> ledges;     // one-way
  std::vector<Strip> blocks;     // solid down to the floor
  std::vector<Strip> traps;
  std::vector<std::vector<Spawn>> waves;
  std::vector<Layout> layouts;
  FIELDS(RoomPlan, scenery, kind, width, height, entrance, exit, ledges, blocks, traps, waves, layouts)
};
