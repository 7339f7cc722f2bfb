#include "ai/abilities/clip_cue.h"
#include "ai/abilities/curve_move.h"
#include "ai/abilities/room_probe.h"
#include "ai/actions/manoeuvre_actions.h"
#include "ai/bosses/boss_3007/boss_3007_skills.h"
#include "ai/brains/boss_brains.h"
#include "combat/actors/base_enemy.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"
#include "movement/graphics/sprite_rotators.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"

// Skyrend's moves. He has no weight, so he stays wherever one of them leaves him.

using ComponentUtilities::GetComponentInBranch;

namespace {

/// The room between the walls, centred as high above the floor as the hero is tall.
struct MapSetup {
  void SetupBounds(const CharacterActor& actor) {
    constexpr float kFloorWithin = 100;
    const RaycastHit2D floor = Physics2D::Raycast(actor.Center(), {0, -1}, kFloorWithin, Layers::WallMask);
    if (!floor) return Log::Error("No ground found");
    RoomProbe::From(floor.point + Vec2(0, actor.BodySize.y)).MeasureWalls(mapBounds);
  }

  float Left() const { return mapBounds.Min().x; }
  float Right() const { return mapBounds.Max().x; }
  bool IsRight(Vec3 place) const { return place.x > mapBounds.center.x; }

  Bounds mapBounds;
};

/// Where his dashes across the room begin: beyond the walls, and above the floor.
struct DashStarts {
  Vec3 Left(const MapSetup& room) const {
    return {room.Left() + rightOffset.x, room.mapBounds.center.y + rightOffset.y, 0};
  }
  Vec3 Right(const MapSetup& room) const {
    return {room.Right() - leftOffset.x, room.mapBounds.center.y + leftOffset.y, 0};
  }

  Vec2 rightOffset{-10, 35};
  Vec2 leftOffset{-10, 25};
};

}  // namespace

/// A dash through the hero and on. The first of a series takes aim. Each then shows the way of the next, from the other
/// side, which that one takes wherever the hero has gone.
class AI3007CrossfireDashAction : public ScriptedAction, public DashStarts {
 public:
  AI3007CrossfireDashAction() { coolDown = 2; }

  void OnInitialized() override {
    ScriptedAction::OnInitialized();
    dash = GetComponentInBranch<Enemy3007CrossfireDash>(*brain);
    rotator = GetComponentInBranch<CharacterSpriteRotator>(*brain);
    scripted = brain.As<Enemy3007Brain>();
  }

  Task<> DoSkill(CancelToken token) override {
    const Ref<BaseEnemy> self = agent.As<BaseEnemy>();
    if (self->IsOffField()) self->LeaveField(/*canBeHit=*/true);  // on his way through the room
    if (!_target) co_return;
    room.SetupBounds(*_target->characterActor);
    FacingTarget();
    dash->EndAim();
    const Vec3 startPos = characterActor->Position();
    const bool isFirst = scripted->GetCurrentIndexInGroup() == firstDashActionIndex;
    const Vec3 aim =
        isFirst ? _target->MidPosition() : scripted->CrossfireTargetPositionMemory.value_or(_target->MidPosition());
    const Vec3 direction = Math::Normalized(aim - startPos);
    const Vec3 end = startPos + direction * distance;
    if (isFirst) {
      co_await dash->ArmAtTarget(end, token);
      co_await Delay(aimTime, token);
      dash->EndAim();
    }

    rotator->PointAlong(Vec2(direction));
    fxGo = Rental(co_await self->SpawnOwned(dash->fxPrefab, {.rotation = rotator->GetTransform().LocalRotation(),
                                                             .parent = characterActor->GetTransform(),
                                                             .token = token}));
    NextWarning(LifeToken()).Forget();
    co_await MoveAlongCurve(characterActor, {.end = end, .duration = dashTime, .progress = dashSpeedCurve}, token);
  }

  void OnFinish() override {
    ScriptedAction::OnFinish();
    PoolManager::Despawn(std::exchange(fxGo, {}));
    rotator->Disable = false;
    if (const Ref<BaseEnemy> self = agent.As<BaseEnemy>(); self->IsOffField()) self->LeaveField();
  }

 private:
  Task<> NextWarning(CancelToken token) {
    if (scripted->GetForecastAction() != forecastNextAction) co_return;
    co_await Delay(nextWarningTime, token);
    const Vec3 aim = _target->MidPosition();
    scripted->CrossfireTargetPositionMemory = aim;
    const Vec3 start = aim.x < room.mapBounds.center.x ? Right(room) : Left(room);
    co_await dash->NextAim(start, start + Math::Normalized(aim - start) * distance, token);
  }

  float distance = 80;
  float dashTime = 0.7f;
  Curve dashSpeedCurve = Curve::EaseInOut();
  float aimTime = 0.8f;
  float nextWarningTime = 2;     // from the start of the flight
  int forecastNextAction = 31;   // the teleport that leads to another dash
  int firstDashActionIndex = 1;  // in its group
  FIELDS(AI3007CrossfireDashAction, distance, dashTime, dashSpeedCurve, aimTime, nextWarningTime, forecastNextAction,
         firstDashActionIndex, rightOffset, leftOffset)

  Ref<Enemy3007CrossfireDash> dash;
  Ref<CharacterSpriteRotator> rotator;
  Ref<Enemy3007Brain> scripted;
  MapSetup room;
  Rental fxGo;
};
REGISTER_TYPE(AI3007CrossfireDashAction)

/// A teleport of his script, by where the hero stands as it begins.
class AI3007TeleportBase : public AITeleportAction {
 public:
  void OnStart() override {
    DetectTarget();
    targetPos = (_target ? _target->characterActor : characterActor)->Position();
    if (_target) room.SetupBounds(*_target->characterActor);
    AITeleportAction::OnStart();
  }

  void OnComplete() override { CompleteTurn(cooldown); }

  float cooldown = 2;
  FIELDS(AI3007TeleportBase, cooldown)

 protected:
  MapSetup room;
  Vec3 targetPos{0};
};

/// Out of the room, to where the next dash across it begins.
class AI3007CrossfireDashTeleport : public AI3007TeleportBase, public DashStarts {
 public:
  /// On the far side of where he will aim.
  Vec3 GetTargetPosition() override {
    const Ref<Enemy3007Brain> scripted = brain.As<Enemy3007Brain>();
    Vec3 aim = targetPos;
    if (scripted->GetCurrentIndexInGroup() != 0) aim = scripted->CrossfireTargetPositionMemory.value_or(aim);
    return room.IsRight(aim) ? Left(room) : Right(room);
  }

  Task<> Teleport(Vec3 targetPosition) override {
    constexpr float kNearCentre = 3;
    const Vec3 here = characterActor->Position();
    if (glm::distance(Vec2(here), Vec2(room.mapBounds.center)) <= kNearCentre) {
      Log::Info("No need to teleport");
      return AITeleportAction::Teleport(here);
    }
    agent.As<BaseEnemy>()->LeaveField();
    return AITeleportAction::Teleport(targetPosition);
  }

  FIELDS(AI3007CrossfireDashTeleport, rightOffset, leftOffset)
};
REGISTER_TYPE(AI3007CrossfireDashTeleport)

/// Beside the wall that is away from the hero.
class AI3007Teleport : public AI3007TeleportBase {
 public:
  Vec3 GetTargetPosition() override {
    const float height = room.mapBounds.center.y + offset.y;
    agent.As<BaseEnemy>()->ReturnToField();
    return {room.IsRight(targetPos) ? room.Left() + offset.x : room.Right() - offset.x, height, 0};
  }

 private:
  Vec2 offset{5, 5};
  FIELDS(AI3007Teleport, offset)
};
REGISTER_TYPE(AI3007Teleport)

/// Glides back in from beyond the nearer wall, to the middle of the room.
class AI3007MoveOutAction : public ScriptedAction {
 public:
  AI3007MoveOutAction() { coolDown = 2; }

  Task<> DoSkill(CancelToken token) override {
    if (_target) room.SetupBounds(*_target->characterActor);
    const Vec3 center = room.mapBounds.center;
    const bool isLeft = characterActor->Position().x < center.x;
    const float height = center.y + startOffset.y;
    characterActor->Teleport(Vec3(isLeft ? room.Left() + startOffset.x : room.Right() - startOffset.x, height, 0));
    characterActor->FacingTarget(center);
    co_await MoveAlongCurve(
        characterActor, {.end = {center.x, height, 0}, .duration = moveOutTime, .progress = moveOutSpeedCurve}, token);
    agent.As<BaseEnemy>()->ReturnToField();
  }

 private:
  Vec2 startOffset{-10, 20};
  float moveOutTime = 0.5f;
  Curve moveOutSpeedCurve = Curve::EaseInOut();
  FIELDS(AI3007MoveOutAction, startOffset, moveOutTime, moveOutSpeedCurve)

  MapSetup room;
};
REGISTER_TYPE(AI3007MoveOutAction)

/// Sends three feathers at the hero, on the beats of his clip.
class Ai3007PhantomStrikeAction : public ScriptedAction {
 public:
  Ai3007PhantomStrikeAction() { coolDown = 2; }

  Task<> DoSkill(CancelToken token) override {
    constexpr int kFeathers = 3;
    constexpr float kRest = 0.76f;
    const auto strike = GetComponentInBranch<Enemy3007PhantomStrike>(*brain);
    const auto shoot = [&](int) {
      if (_target) strike->Shoot(_target->MidPosition(), token).Forget();
    };
    co_await ScriptedAction::DoSkill(token);
    strike->Initialize(token).Forget();
    co_await WaitForClip(agent.As<Character>(), {.count = kFeathers, .delay = kRest, .onEvent = shoot}, token);
  }
};
REGISTER_TYPE(Ai3007PhantomStrikeAction)

/// Drops to the floor on the clip's "fall", and sends a ball of storm through the middle of the room to the wall.
class AI3007RollingQuake : public ScriptedAction {
 public:
  AI3007RollingQuake() { coolDown = 2; }

  Task<> DoSkill(CancelToken token) override {
    constexpr float kRest = 0.533f;
    constexpr float kFloorWithin = 50;
    const auto quake = GetComponentInBranch<Enemy3007RollingQuake>(*brain);
    co_await WaitForClip(agent.As<Character>(), {.event = "fall"}, token);
    co_await quake->Initialize(token);
    FacingRoomCenter();
    const RaycastHit2D floor = Physics2D::Raycast(characterActor->Center(), {0, -1}, kFloorWithin, Layers::WallMask);
    if (!floor) {
      Log::Error("{} finds no floor to slam", brain->Owner().name);
      co_return;
    }
    co_await MoveAlongCurve(characterActor,
                            {.end = ToVec3(floor.point), .duration = slamTime, .progress = slamSpeedCurve}, token);
    FacingRoomCenter();
    quake->StartRoll({_mapCenter.x > characterActor->Position().x ? 1 : -1, 0, 0});
    co_await Delay(kRest, token);
  }

 private:
  void FacingRoomCenter() {
    const RoomProbe room = RoomProbe::From((_target ? _target->characterActor : characterActor)->Center());
    if (!room.HasWalls()) return;
    _mapCenter = ToVec3(room.BetweenWalls());
    characterActor->ResetInterpolationRotation();
    characterActor->FacingTarget(_mapCenter);
  }

  float slamTime = 0.4f;
  Curve slamSpeedCurve = Curve::EaseInOut();
  FIELDS(AI3007RollingQuake, slamTime, slamSpeedCurve)

  Vec3 _mapCenter{0};
};
REGISTER_TYPE(AI3007RollingQuake)
