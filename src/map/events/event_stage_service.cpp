/*
 * Draws an event for a cleared room, places its figure within reach, and holds the room's clear
 * until the figure leaves. OnActiveBeforeEndMap opens a task source, CreateEventStage draws,
 * places and shows the figure, and the figure's Dettach calls FinishEvent, which completes the
 * source. When no figure comes, FinishEvent is called from here instead. Figures made through
 * CreateEvent take a separate path by the pool and are not recorded as the current one.
 */
#include "map/events/event_stage_service.h"

#include "combat/units/unit_manager.h"
#include "config/core/config_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/run/battle_data.h"
#include "foundation/layers.h"
#include "foundation/math/random_utils.h"
#include "foundation/pools/pool_manager.h"
#include "map/events/event_stage.h"
#include "map/rooms/base_map_configuration.h"
#include "map/rooms/map_manager.h"
#include "platform/assets/instantiate.h"
#include "platform/core/bus.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/math/scalar.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(EventStageService)

namespace {
constexpr Vec3 kOffStage{10000, 10000, 0};
constexpr float kRayLength = 1000;
constexpr float kResourceHuntShift = 10;
constexpr float kShift = 25;
constexpr float kWallRoom = 3;
constexpr float kTrapMargins[] = {5, 3, 1};  // the best leaves room to land beside the figure
constexpr float kFarthestShift = 50;
constexpr float kZeroSquared = 9.99999944e-11f;
}  // namespace

void EventStageService::FinishEvent() {
  currentEventStage.Reset();
  // Completing the source may resume the waiting clear, which can lead to a new source being put
  // in the member; the copy keeps this one alive meanwhile.
  if (const auto waiting = completeSourceEventStage) waiting->SetResult();
}

Task<Ref<IEventStage>> EventStageService::CreateEventStage(::CreateEventStage message) {
  const GameEventStageConfig* config = Draw(message.roomType, message.roomDifficult);
  if (!config) co_return nullptr;
  // A position of practically zero means "beside the last kill". Any other, such as (0.1, 0) with
  // a squared length of 0.01, is used as given, without the search in PlaceBeside.
  const bool isByLastKill = glm::dot(message.spawnPos, message.spawnPos) < kZeroSquared;
  const std::optional<Vec3> place =
      isByLastKill ? PlaceBeside(_unitManager->LastPositionEnemyKilled, config->eventType) : ToVec3(message.spawnPos);
  if (!place) co_return nullptr;

  // Instantiate is not awaited, so the asset has to be fetched before it.
  co_await Assets::Fetch(config->path).WithCancellation(DestroyToken());
  const auto figure = Instantiate<BaseEventStage>(config->path, {.position = *place, .scope = &*_resolver});
  // The old figure goes before the new one is recorded, because its Dettach reaches FinishEvent,
  // which resets currentEventStage.
  if (currentEventStage) currentEventStage->Dettach().Forget();
  currentEventStage = figure;
  figure->Initialize(*config);
  if (message.callback) figure->AssignCallback(message.callback);
  co_await figure->Appear();
  co_return figure;
}

void EventStageService::Inject(Scope& scope) {
  _resolver = scope;
  _battleData = scope.Resolve<BattleData>();
  _unitManager = scope.Resolve<UnitManager>();
  mapManager = scope.TryResolve<MapManager>();
}

void EventStageService::OnStart() {
  _db = ConfigUtils::GetDatabase<GameEventStageScriptableObject>();
  Bus::SubscribeAsync<::CreateEventStage>(this, &EventStageService::OnActiveBeforeEndMap);
}

Task<> EventStageService::OnActiveBeforeEndMap(::CreateEventStage message, CancelToken token) {
  if (_battleData->gameMode != GameMode::Campaign || message.isEndMap) co_return;
  // The task is taken before any figure exists, so one that leaves before the wait below begins
  // still ends it.
  const Task<> finished = completeSourceEventStage.emplace().GetTask();
  Ref<IEventStage> stage;
  // An exception leaves stage empty and is then treated like a draw without an event, so the room
  // goes on.
  try {
    stage = co_await CreateEventStage(message);
  } catch (const std::exception&) {
    Log::Exception("a stage event");
  }
  if (!stage) co_return FinishEvent();
  co_await finished.WithCancellation(token);
}

const GameEventStageConfig* EventStageService::Draw(RoomType roomType, RoomDifficulty roomDifficulty) const {
  const std::vector<GameEventStageQueryResult> candidates = _db->GetEventsForRoom(roomType, roomDifficulty);
  const auto* drawn = MathUtils::RandomWeight(candidates, &GameEventStageQueryResult::rate);
  if (!drawn || drawn->eventType == EEventInGame::None) return nullptr;
  // The run count is checked after the draw, and nothing is drawn in its place: an event with a
  // runTrigger of 5, drawn at a run count of 3, means no event.
  return PlayerData::Manager().CampaignRoammingData->runCount < drawn->runTrigger ? nullptr : _db->GetConfig(drawn->id);
}

std::optional<Vec3> EventStageService::PlaceBeside(Vec3 point, EEventInGame type) const {
  const RaycastHit2D ground = Physics2D::Raycast(ToVec2(point), {0, -1}, kRayLength, Layers::WallMask);
  if (!ground) return std::nullopt;
  Vec3 place(ground.point.x + (type == EEventInGame::ResourceBountyHunt ? kResourceHuntShift : kShift), ground.point.y,
             0);
  // These limits hold only when no room corners are known: a place at 100 is then searched from 50
  // to 150.
  float low = place.x - kFarthestShift, high = place.x + kFarthestShift;
  const Ref<BaseMapConfiguration> room = mapManager ? mapManager->CurrentMap : nullptr;
  if (room && room->GetBottomRightCorner()) {
    low = room->GetBottomLeftCorner()->x + kWallRoom;
    high = room->GetBottomRightCorner()->x - wallMargin;
    // With corners at 0 and 100 and a wallMargin of 13, the range is 3 to 87, so a kill at 80
    // shifted by 25 to 105 ends up at 87.
    place.x = Math::Clamp(place.x, low, high);
  }
  // The exit stays shut until the figure has been touched, so that must be possible, and must not cost health.
  const auto isFree = [&](float x, float margin) {
    return x >= low && x <= high && Physics2D::OverlapCircle({x, place.y}, margin, Layers::DamageMask, 1).empty();
  };
  // Each margin is tried over the whole range before the next smaller one, so a distant spot with
  // 5 clear beats a near one with 3. Within a margin the nearest spot wins, the left one first.
  for (const float margin : kTrapMargins) {
    for (float shift = 0; shift <= high - low; ++shift) {
      for (const float x : {place.x - shift, place.x + shift}) {
        if (isFree(x, margin)) return Vec3(x, place.y, place.z);
      }
    }
  }
  // With no free spot at even the smallest margin, the figure still comes, at the unsearched
  // place.
  return place;
}

Task<> EventStageService::PlaceFromPool(EEventInGame type, Vec3 position) {
  const GameEventStageConfig* config = _db->GetConfig(static_cast<int>(type));
  const std::optional<Vec3> place = PlaceBeside(position, type);
  if (!config || !place) co_return;
  // Spawned far away and moved in only after Initialize has hidden it and closed it to touches.
  const Ref<SceneObject> object =
      co_await PoolManager::Spawn(config->path, {.position = kOffStage, .extraCapacity = 1, .token = DestroyToken()});
  const Ref<IEventStage> stage = object->GetComponent<IEventStage>();
  stage->Initialize(*config);
  object->GetTransform().SetPosition(*place);
  co_await stage->Appear();
}
