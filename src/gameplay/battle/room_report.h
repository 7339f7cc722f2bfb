#pragma once

#include <cstdint>
#include <string>

#include "platform/core/ref.h"

class BattleData;
class Hero;

/// A room as analytics know it. The modes number their worlds and rooms in ways of their own, which the player's own
/// statistics take no notice of.
struct RoomReport {
  /// In the campaign's numbering.
  static RoomReport Of(const BattleData& run);

  void Start(const BattleData& run) const;
  /// The result is 0 for a loss, 1 for a win and 2 for a run that was abandoned. It also counts the try.
  void End(const BattleData& run, const Ref<Hero>& hero, int result) const;

  std::string levelMode;
  int worldId = 0;
  int roomId = 0;
  std::string roomName;
  int64_t damage = 0;
  int seconds = 0;
};
