#pragma once

#include <optional>

#include "config/stage_events/stage_event_table.h"
#include "domain/messages/battle_messages.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"

class BattleData;
class IEventStage;
class MapManager;
class UnitManager;

/// Brings the figures of the stage events into the room. The battle's scope hands it out.
class IEventStageService {
 public:
  virtual ~IEventStageService() = default;
  /// The current figure is done.
  virtual void FinishEvent() = 0;
  /// Places a figure of that kind to the right of the position. Nothing waits for it.
  virtual void CreateEvent(EEventInGame type, Vec3 position) = 0;
  /// Draws an event for that kind of room and places it. Gives nothing when none is drawn.
  virtual Task<Ref<IEventStage>> CreateEventStage(::CreateEventStage message) = 0;
  virtual Ref<IEventStage> GetCurrentEventStage() const = 0;
};

/// Also holds the clear of each campaign room but the last until its figure, if it gets one, has left.
class EventStageService : public Component, public IEventStageService {
 public:
  void FinishEvent() override;
  void CreateEvent(EEventInGame type, Vec3 position) override { PlaceFromPool(type, position).Forget(); }
  Task<Ref<IEventStage>> CreateEventStage(::CreateEventStage message) override;
  Ref<IEventStage> GetCurrentEventStage() const override { return currentEventStage; }

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  Task<> OnActiveBeforeEndMap(::CreateEventStage message, CancelToken token);
  /// Null for no event.
  const GameEventStageConfig* Draw(RoomType roomType, RoomDifficulty roomDifficulty) const;
  /// On the ground, some way to the right of the point and within the room. None where there is no ground below it,
  /// since a figure that cannot be reached would hold the clear for good.
  std::optional<Vec3> PlaceBeside(Vec3 point, EEventInGame type) const;
  Task<> PlaceFromPool(EEventInGame type, Vec3 position);

  float wallMargin = 13;  // which also keeps a figure out of the exit
  FIELDS(EventStageService, wallMargin)

  Ref<GameEventStageScriptableObject> _db;
  Ref<BattleData> _battleData;
  Ref<Scope> _resolver;
  Ref<UnitManager> _unitManager;
  Ref<MapManager> mapManager;  // the arena has none
  std::optional<TaskSource<>> completeSourceEventStage;
  Ref<IEventStage> currentEventStage;
};
