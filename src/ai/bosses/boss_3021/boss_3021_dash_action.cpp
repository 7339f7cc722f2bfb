/*
 * Runs a skill on two tracks: a coroutine chosen by `skillType`, and handlers that the clip's
 * "shoot", "move" and "fall" events call while the action runs. The slam needs both, as its
 * coroutine switches gravity off and the "fall" handler brings her down and switches it on again.
 * The feint flag and count link the coroutine, the handlers and the choice of the next turn. The
 * teleport action sets the same gravity flag, which the slash reads to choose between walking and
 * appearing beside the hero.
 */
#include "ai/bosses/boss_3021/boss_3021_dash_action.h"

#include "ai/abilities/clip_cue.h"
#include "ai/abilities/fall.h"
#include "ai/bosses/boss_3021/boss_3021_dash.h"
#include "ai/bosses/boss_3021/boss_3021_summon.h"
#include "ai/brains/phased_brain.h"
#include "combat/actors/base_enemy.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/math/random_utils.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"

REGISTER_TYPE(AI3021DashAction)
REGISTER_TYPE(AI3021TeleportAction)

using ComponentUtilities::GetComponentInBranch;

void AI3021DashAction::OnInitialized() {
  AIActionBase::OnInitialized();
  _enemy3021Dash = GetComponentInBranch<Enemy3021Dash>(*brain);
  _enemy3021Summon = characterActor->GetComponent<Enemy3021Summon>();
  _fall = GetComponentInBranch<Fall>(*brain);
  _fakeOutCount = 0;
}

void AI3021DashAction::OnStart() {
  AIActionBase::OnStart();
  const Character& self = *agent.As<Character>();
  // Cleared here as well as in `OnFinish`, so that a start without a finish before it cannot leave
  // two handlers on one event.
  whileRunning.Clear();
  whileRunning += OnClipEvent(self, "shoot", [this] { HandleShootEvent(); });
  whileRunning += OnClipEvent(self, "move", [this] { HandleMoveEvent(); });
  whileRunning += OnClipEvent(self, "fall", [this] { HandleFallEvent().Forget(); });
}

void AI3021DashAction::OnFinish() {
  AIActionBase::OnFinish();
  whileRunning.Clear();
}

Task<> AI3021DashAction::DoSkill(CancelToken token) {
  co_await AIActionBase::DoSkill(token);
  // The routines below use the target without testing it again.
  if (!_target) co_return;
  if (skillType == ESkillType::RoyalDash) co_await SetupRoyalDash(token);
  if (skillType == ESkillType::RoyalSlam) co_await SetupRoyalSlam(token);
  if (skillType == ESkillType::RoyalSlash) co_await SetupRoyalSlash(token);
}

Task<> AI3021DashAction::SetupRoyalDash(CancelToken token) {
  // The side is decided once, so the dash still ends at the opposite corner if the hero crosses
  // the room during the charge.
  const bool isHeroOnLeft = _enemy3021Dash->IsLeftBound(_target->MidPosition());
  const Vec3 start = _enemy3021Dash->CalculateMapCorner(isHeroOnLeft, distanceFromTarget.x);
  co_await _enemy3021Dash->SpawnAppearFx(start, token);
  characterActor->Teleport(start);
  agent.As<BaseEnemy>()->ReturnToField();
  FacingTarget();
  SetBoolAnimation("Attack", true);
  _enemy3021Dash->SetupDamage(&Enemy3021Config::damageRoyalDash);
  co_await Delay(agent.As<Character>()->GetAnimationDuration(chargeAnimation), token);
  SetBoolAnimation("Dash", true);
  co_await _enemy3021Dash->ProcessDashWithSpeed(
      dashSpeed, _enemy3021Dash->CalculateMapCorner(!isHeroOnLeft, distanceFromTarget.x), token);
  // This is reached even if the dash itself is cancelled, because `ProcessDash` absorbs that.
  SetBoolAnimation("Dash", false);
}

bool AI3021DashAction::CheckFakeOut() const {
  // With `totalFakeOut` at 2, the count may be 0 but not 1, so one feint is followed by a real
  // slam. The count outlives the run and returns to 0 when a slam lands. Only the sideways
  // distance to the hero matters.
  return _fakeOutCount < totalFakeOut - 1 && MathUtils::RandomRate(static_cast<float>(fakeOutPercent)) &&
         std::abs(_target->MidPosition().x - agent->MidPosition().x) > fakeOutThreshold;
}

// The clip brings her down by its "fall".
Task<> AI3021DashAction::SetupRoyalSlam(CancelToken token) {
  constexpr float kSlamSeconds = 0.5f;
  _fall->EnableGravity = false;
  _isActiveFakeOut = false;
  _enemy3021Dash->SetupDamage(&Enemy3021Config::damageRoyalSlam);
  co_await Delay(agent.As<Character>()->GetAnimationDuration(chargeAnimation), token);
  if (CheckFakeOut()) {
    _isActiveFakeOut = true;
    ++_fakeOutCount;
    Vec3 stop = _enemy3021Dash->CalculateGroundPoint();
    // With the floor at 0, her height at 10 and `slamProcess` at 30, she stops at 3.
    stop.y += std::abs(characterActor->Position().y - stop.y) * static_cast<float>(slamProcess) / 100;
    co_await _enemy3021Dash->ProcessDash(slamDuration, stop, token);
    // Gravity is still off here, so she hangs where the feint stopped.
    co_return;
  }
  SetBoolAnimation("Attack", true);
  co_await Delay(kSlamSeconds, token);
  SetBoolAnimation("Attack", false);
}

Task<> AI3021DashAction::Approach(CancelToken token) {
  SetBoolAnimation("Move", true);
  // The target is read anew in every frame. The test of the speed prevents an endless loop in
  // which she never gets nearer.
  while (glm::distance(_target->MidPosition(), agent->MidPosition()) > distanceToStrike && moveSpeed > 0) {
    const Vec3 towards = Math::Normalized(_target->MidPosition() - agent->MidPosition());
    characterActor->Teleport(characterActor->Position() + Vec3(towards.x * moveSpeed * Clock::DeltaTime(), 0, 0));
    co_await NextFrame(token);
  }
}

Task<> AI3021DashAction::SetupRoyalSlash(CancelToken token) {
  const Character& self = *agent.As<Character>();
  // The gravity flag tells whether she stands or was left in the air. From the air she appears in
  // front of the hero: if he is at 10, faces right and the distance is 7, she goes to 17, or to 3
  // if 17 is outside.
  if (_fall->EnableGravity) {
    co_await Approach(token);
  } else {
    const float ahead = _target->characterActor->FacingSign() * distanceToStrike;
    characterActor->Teleport(_enemy3021Dash->CalculateDistanceTarget(_target->MidPosition(), ahead));
  }
  SetBoolAnimation("Move", false);
  FacingTarget();
  _enemy3021Dash->SetupDamage(&Enemy3021Config::damageRoyalSlash);
  co_await Delay(self.GetAnimationDuration(chargeAnimation), token);
  if (!MathUtils::RandomRate(thirdHitChange)) co_return;
  FacingTarget();
  SetBoolAnimation("Attack", true);
  co_await Delay(self.GetAnimationDuration(thirdAnimation), token);
  SetBoolAnimation("Attack", false);
}

void AI3021DashAction::HandleShootEvent() {
  const CancelToken token = TokenHandler().Token();
  // A feint stops above the floor, so it sends no waves.
  if (skillType == ESkillType::RoyalSlam && !_isActiveFakeOut) _enemy3021Summon->SummonShockWave(shockWaveSpeed, token);
  if (skillType == ESkillType::RoyalSlash) _enemy3021Summon->SummonEnergy(energySpeed, token).Forget();
}

void AI3021DashAction::HandleMoveEvent() {
  // She serves as her own target here. At 18, facing right with a distance of 5 and a wall at 20,
  // 23 is outside and the lunge goes to 13 instead.
  const Vec3 end =
      _enemy3021Dash->CalculateDistanceTarget(agent->MidPosition(), characterActor->FacingSign() * moveDistance);
  _enemy3021Dash->ProcessDashWithSpeed(moveSpeed, end, TokenHandler().Token()).Forget();
}

Task<> AI3021DashAction::HandleFallEvent() {
  const CancelToken token = TokenHandler().Token();
  co_await _enemy3021Dash->ProcessDash(slamDuration, _enemy3021Dash->CalculateGroundPoint(), token);
  // The token has to be checked because `ProcessDash` returns normally when cancelled. Without
  // this, a slam that was cut short would count as landed, resetting the feints and restoring
  // gravity.
  if (_isActiveFakeOut || token.IsCancelled()) co_return;
  _fakeOutCount = 0;
  _fall->EnableGravity = true;
  SetBoolAnimation("Attack", false);
}

void AI3021DashAction::SetBlackBoardValue() {
  if (!brain.As<EnemyBrainVer2>()) return;
  // After a feint the base's values are left alone and the group starts over. The flag changes
  // only in the slam, so the other skills take the ordinary way.
  if (!_isActiveFakeOut) AIActionBase::SetBlackBoardValue();
  PassTurn({.startsGroupOver = _isActiveFakeOut});
}

void AI3021TeleportAction::OnInitialized() {
  ScriptedAction::OnInitialized();
  _enemy3021Teleport = GetComponentInBranch<Enemy3021Teleport>(*brain);
  _fall = GetComponentInBranch<Fall>(*brain);
}

Task<> AI3021TeleportAction::DoSkill(CancelToken token) {
  co_await ScriptedAction::DoSkill(token);
  if (!_target) co_return;
  // Decided by the configured offset, not by the height she reaches: 0 lets her fall, 5 keeps her
  // up. It is set first because `Process` may end after it returns.
  _fall->EnableGravity = teleportOption.distanceFromTarget.y <= 0;
  teleportOption.TargetPosition = Vec2(_target->MidPosition());
  _enemy3021Teleport->Process(teleportOption, token);
}
