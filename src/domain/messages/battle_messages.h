#pragma once

#include <functional>

#include "platform/math/vector.h"

enum class GameMode;
enum class ItemType;
enum class RoomDifficulty;
enum class RoomType;

/// A room has loaded and play begins.
struct OnRoomStarted {
  int RoomId = 0;
  int WorldId = 0;
  ::RoomDifficulty RoomDifficulty{};
  ::RoomType RoomType{};
};

/// The hero took an exit that leads to a room of this type.
struct NextMap {
  RoomType lastRoom{};
  /// Set by the handler that starts the move, after which the exit announces no further entry.
  mutable bool isTaken = false;
};

/// Every enemy of the room is dead.
struct KillAllEnemy {};

/// Awaited before the exit opens: a bounty hunt, a devil or a valkyrie may appear in this room.
struct CreateEventStage {
  GameMode gameMode{};
  RoomType roomType{};
  RoomDifficulty roomDifficult{};
  bool isEndMap = false;
  Vec2 spawnPos{};
  std::function<void()> callback;
};

/// The wave changed, so the HUD must redraw.
struct RefreshUIBattle {};

/// The run was won.
struct Victory {};

/// The run was lost.
struct Defeat {};

/// The hero came back by way of the revive popup.
struct Revive {};

/// The player is leaving the battle.
struct OnExitBattle {};

/// Opens the angel room's offer.
struct ShowPopupAngleRoom {};

/// Opens the lucky boon's offer.
struct ShowPopupLuckyBoon {};

/// Drops a reward in the room.
struct SpawnRewardInGame {
  ItemType itemType{};
  Vec3 position{};
  float value = 0;
};

/// The survival crew points changed.
struct CrewPointData {
  int Point = 0;
};

/// Shows or hides the survival banner.
struct BannerData {
  bool IsActive = false;
};

// Apart from the rest, because an object in the room has the same name.
namespace Messages {

/// The gold mine's lucky trigger fired.
struct GoldMineLuckyTrigger {};

}  // namespace Messages
