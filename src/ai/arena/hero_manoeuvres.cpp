/*
 * Moves an arena hero by timed presses and stick directions. Starting a manoeuvre launches its
 * `DoAction` and does not wait for it; the coroutine then completes the action itself. Most
 * patterns are lists of beats handed to `Dodge`, while moving ones also steer. The two walking
 * actions at the end work from `OnUpdate` instead, frame by frame.
 */
#include "ai/arena/hero_manoeuvres.h"

#include "ai/arena/hero_brain.h"
#include "ai/engine/black_board.h"
#include "combat/actors/character.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"
#include "platform/math/random.h"
#include "platform/scene/transform.h"

REGISTER_TYPE(HeroSingleJump)
REGISTER_TYPE(HeroDoubleJump)
REGISTER_TYPE(HeroSingleJumpDash)
REGISTER_TYPE(HeroDoubleJumpDash)
REGISTER_TYPE(HeroDash)
REGISTER_TYPE(HeroDashToCenter)
REGISTER_TYPE(HeroMoveJump)
REGISTER_TYPE(HeroMoveDoubleJump)
REGISTER_TYPE(HeroGetCloserTarget)
REGISTER_TYPE(HeroMoveTowardTarget)

namespace {

constexpr auto kJump = &HeroBrain::SetJump;
constexpr auto kDash = &HeroBrain::SetDash;

Vec3 LevelOffset(const Component& from, const Component& to) {
  return (to.GetTransform().Position() - from.GetTransform().Position()) * Vec3(1, 0, 1);
}

// Only x reaches the stick, but depth counts in the length: an offset of (3, 0, 4) gives 0.6, and
// (3, 0, 0) gives 1.
Vec2 StickTowards(const Component& from, const Component& to) { return {Math::Normalized(LevelOffset(from, to)).x, 0}; }

}  // namespace

void HeroManoeuvre::OnStart() {
  HeroActionBase::OnStart();
  DoAction().Forget();
}

// The beats are taken by value so that the coroutine owns them across its waits; the caller's list
// is gone by then.
Task<> HeroManoeuvre::Play(std::vector<Beat> beats) {
  for (const Beat& beat : beats) {
    if (beat.wait > 0) co_await Wait(beat.wait);
    co_await Press(beat.button);
  }
}

Task<> HeroManoeuvre::Dodge(std::vector<Beat> beats) {
  co_await Play(std::move(beats));
  // The request is dropped after the last release, so `ChooseDodgeType` still sees it while the
  // pattern plays.
  DisableDodge();
  CompleteAction();
}

Task<> HeroManoeuvre::PulseStick(Vec2 direction, float time) {
  while (time > 0) {
    heroBrain->SetMovement(direction);
    time -= Clock::DeltaTime();
    co_await Wait(INPUT_BUFFER);
  }
}

bool HeroManoeuvre::IsTargetWithin(float distance) {
  // Height is ignored: an opponent straight overhead is at distance 0.
  return FindTarget() && std::abs(_target->MidPosition().x - agent->MidPosition().x) < distance;
}

std::optional<Vec3> HeroManoeuvre::Refuge(float minDistance) {
  const Vec2 center = blackBoard->GetVector2(GameWorldIds::DetectionOriginOffset);
  // A middle of exactly zero counts as not measured, and gives no refuge.
  if (Math::Approximately(center, Vec2(0)) || !IsTargetWithin(minDistance)) return std::nullopt;
  return ToVec3(center);
}

Task<> HeroSingleJump::DoAction() {
  co_await Press(kJump);
  CompleteAction();
}

Task<> HeroDoubleJump::DoAction() { return Dodge({{0, kJump}, {TIME_BETWEEN_JUMPS, kJump}}); }

Task<> HeroSingleJumpDash::DoAction() { return Dodge({{0, kJump}, {TIME_JUMP_TO_DASH, kDash}}); }

Task<> HeroDoubleJumpDash::DoAction() {
  return Dodge({{0, kJump}, {TIME_BETWEEN_JUMPS, kJump}, {TIME_JUMP_TO_DASH, kDash}});
}

Task<> HeroDash::DoAction() {
  // With `minDistance` 2, an opponent 1.5 away sends him towards the middle, and one 5 away is
  // faced. If he is close but the middle is unknown, neither branch runs and the hero dashes the
  // way he already looks.
  if (const std::optional<Vec3> refuge = Refuge(minDistance)) {
    FacingTarget(*refuge);
  } else if (!IsTargetWithin(minDistance)) {
    FacingTarget();
  }
  return Dodge({{0, kDash}});
}

Task<> HeroDashToCenter::DoAction() {
  const Vec3 body = characterActor->Center();
  const std::optional<Vec2> center = MeasureCenter(Vec2(body));
  // With no middle found the stick goes to positive x. With one at (-3, 4) from the body it gets
  // -0.6.
  co_await PulseStick({center ? Math::Normalized(ToVec3(*center) - body).x : 1, 0}, timeToMove);
  co_await Dodge({{0, kDash}});
}

Task<> HeroMoveJump::DoAction() {
  FacingTarget();
  // The button stays down throughout the move and one `INPUT_BUFFER` longer, which makes it a held
  // jump.
  heroBrain->SetJump(true);
  co_await Move();
  co_await Wait(INPUT_BUFFER);
  heroBrain->SetJump(false);
  CompleteAction();
}

Task<> HeroMoveJump::Move() {
  if (!_target) co_return;
  const Vec3 destination = Refuge(minDistance).value_or(_target->MidPosition());
  co_await PulseStick(Vec2(Math::Normalized(destination - agent->MidPosition())), timeToMove);
}

void HeroMoveJump::CompleteAction() {
  // Doing this in the override drops the request whichever caller completes the action.
  DisableDodge();
  HeroActionBase::CompleteAction();
}

Task<> HeroMoveDoubleJump::DoAction() {
  FacingTarget();
  // Not awaited, so that the jumps happen during the run and not after it.
  Move().Forget();
  co_await Play({{0, kJump}, {TIME_BETWEEN_JUMPS, kJump}});
  DisableDodge();
}

Task<> HeroMoveDoubleJump::Move() {
  // The direction is fixed at the start: he runs on even if the opponent gets behind him. Without
  // a target he stands still until the time is up.
  const Vec2 stick = _target ? StickTowards(*brain, *_target) : Vec2(0);
  float time = timeToMove;
  while (time > 0) {
    heroBrain->SetMovement(stick);
    time -= Clock::DeltaTime();
    // One frame passes for each frame's time subtracted, so unlike `PulseStick` this lasts about
    // `timeToMove` seconds.
    co_await NextFrame(LifeToken());
  }
  CompleteAction();
}

void HeroGetCloserTarget::OnStart() {
  HeroActionBase::OnStart();
  _hasJumpAction = _hasDashAction = _hasDoneAction = false;
  // At 0.2 that is a jump in 10% of runs, a dash in 10%, and neither in 80%.
  if (Random::Value() < chanceToJumpOrDash) (Random::Value() < 0.5f ? _hasJumpAction : _hasDashAction) = true;
  _delayAction = Random::Range(delayActionRange.x, delayActionRange.y);
  FacingTarget();
}

void HeroGetCloserTarget::OnUpdate() {
  if (_delayAction > 0) {
    _delayAction -= Clock::DeltaTime();
    return;
  }
  if (!_target) return;
  if (std::abs(LevelOffset(*brain, *_target).x) > xOffset) {
    heroBrain->SetMovement(StickTowards(*brain, *_target));
    // The flag is set on the first step out of reach, so the chosen jump or dash is pressed at
    // most once per run.
    if (!std::exchange(_hasDoneAction, true)) {
      if (_hasJumpAction) DoJump().Forget();
      if (_hasDashAction) DoDash().Forget();
    }
  }
  FacingTarget();
}

Task<> HeroGetCloserTarget::DoJump() {
  Log::Info("Jumping");
  return Press(kJump);
}

Task<> HeroGetCloserTarget::DoDash() {
  Log::Info("Dashing");
  return Press(kDash);
}

void HeroMoveTowardTarget::OnUpdate() {
  if (!FindTarget()) return;
  FacingTarget();
  heroBrain->SetMovement(StickTowards(*brain, *_target));
}
