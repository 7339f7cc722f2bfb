/*
 * Gives the arena hero's actions a common start, finish, way of aiming and timed button press, and
 * adds the actions that rest and that decide to dodge. They talk to the rest of the brain through
 * the blackboard: a start records the action's id, and `CompleteAction` requests a cooldown before
 * completing. `HeroCooldownAction` waits that cooldown out and clears its flag. Waits use
 * `LifeToken`, so dropping the current manoeuvre ends them as well.
 */
#include "ai/arena/hero_action_base.h"

#include "ai/abilities/room_probe.h"
#include "ai/arena/hero_brain.h"
#include "ai/engine/black_board.h"
#include "combat/actors/hero.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"
#include "platform/math/random.h"

REGISTER_TYPE(HeroCooldownAction)
REGISTER_TYPE(HeroIdleAction)
REGISTER_TYPE(CheckDodgeAction)

void HeroActionBase::OnInitialized() {
  heroBrain = brain.As<HeroBrain>();
  if (!heroBrain) throw std::logic_error(TypeNameOf(*this) + " needs a HeroBrain on " + brain->Owner().name);
  _target = heroBrain->Target;
  BlackboardActionBase::OnInitialized();
}

void HeroActionBase::OnStart() {
  BlackboardActionBase::OnStart();
  blackBoard->SetInt(GameWorldIds::LastAction, actionId);
}

void HeroActionBase::DetectTarget() {
  // The search runs only if the brain had no opponent at initialization. It is not repeated once
  // an object was found, even if that object has no `Character`; `FindTarget` then keeps returning
  // false.
  if (hasTarget || _target) return;
  Ref<SceneObject> object = blackBoard->GetGameObject(gameObjectKeyName);
  if (!object) {
    if (!heroBrain->Target) return Log::Error("{} has no target on {}", TypeNameOf(*this), brain->Owner().name);
    object = heroBrain->Target->Owner();
    blackBoard->SetGameObject(gameObjectKeyName, object);
  }
  hasTarget = true;
  _target = object->GetComponent<Character>();
}

bool HeroActionBase::FindTarget() {
  DetectTarget();
  return static_cast<bool>(_target);
}

void HeroActionBase::FacingTarget(Vec3 targetPosition) {
  const bool found = FindTarget();
  // Without a point and without an opponent the hero keeps his facing.
  if (!Math::Approximately(targetPosition, Vec3(0))) {
    characterActor->FacingTarget(targetPosition);
  } else if (found) {
    characterActor->FacingTarget(_target->MidPosition());
  }
}

void HeroActionBase::CompleteAction() {
  // The rest is requested before `Complete`, so that the choice of the next action can already
  // take it into account.
  Guarded("HeroActionBase::SetBlackBoardValue", [this] { SetBlackBoardValue(); });
  Complete();
}

void HeroActionBase::SetBlackBoardValue() {
  if (isUsingCooldown) RequestCooldown(coolDown);
}

void HeroActionBase::DisableDodge() { blackBoard->SetBool(GameWorldIds::IsDodgeActive, false); }

CancelToken HeroActionBase::LifeToken() const {
  return BlackboardActionBase::LifeToken() | heroBrain->manoeuvre.Token();
}

Task<> HeroActionBase::Wait(int milliseconds) const {
  // The cast comes before the division: 50 becomes 0.05 seconds, where whole numbers would give 0.
  return Delay(static_cast<float>(milliseconds) / 1000, LifeToken());
}

Task<> HeroActionBase::Press(Button button) {
  ((*heroBrain).*button)(true);
  co_await Wait(INPUT_BUFFER);
  ((*heroBrain).*button)(false);
}

std::optional<Vec2> HeroActionBase::MeasureCenter(Vec2 origin) {
  const RoomProbe room = RoomProbe::From(origin);
  if (!room.HasWalls()) return std::nullopt;
  return room.BetweenWalls();
}

void HeroCooldownAction::OnStart() {
  HeroActionBase::OnStart();
  SetPriorityLevel(PriorityLevel::Medium);
  WaitForComplete().Forget();
}

Task<> HeroCooldownAction::WaitForComplete() {
  FacingTarget();
  // Taking the cancel as a result lets the lines below run either way; otherwise a dropped rest
  // would leave `CooldownActive` set.
  co_await DelayOnActor(characterActor, blackBoard->GetFloat(GameWorldIds::CooldownTimer), LifeToken()).WasCancelled();
  if (blackBoard) blackBoard->SetBool(GameWorldIds::CooldownActive, false);
  Complete();
}

void CheckDodgeAction::OnInitialized() {
  HeroActionBase::OnInitialized();
  isMeasureCenter = false;
}

void CheckDodgeAction::OnStart() {
  HeroActionBase::OnStart();
  const int dodgeType = Random::Range(0, 2);
  FacingTarget();
  // The kind is written before the flag, so whoever sees the dodge active also finds its kind.
  blackBoard->SetInt(GameWorldIds::DodgeAction, dodgeType);
  blackBoard->SetBool(GameWorldIds::IsDodgeActive, true);
  CalculateCenter();
  CompleteAction();
}

void CheckDodgeAction::CalculateCenter() {
  // Measures once per initialization, even if that fails: without both walls the blackboard's
  // offset stays as it was.
  if (std::exchange(isMeasureCenter, true)) return;
  if (const std::optional<Vec2> center = MeasureCenter(Vec2(agent->MidPosition()))) {
    centerOffset = *center;
    blackBoard->SetVector2(GameWorldIds::DetectionOriginOffset, centerOffset);
  }
}
