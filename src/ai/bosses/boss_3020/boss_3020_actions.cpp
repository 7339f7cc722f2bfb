/*
 * Runs the moves of a boss as coroutines: dropping, flying between walls, striking, spinning and
 * teleporting. Each DoSkill awaits the base's part, gives up if there is no target, and then
 * follows the branch its skillType selects. The dash and strike moves subscribe to animation cues
 * before that, so that shock waves, lunges and landings keep time with the clips. Movement goes
 * mostly through Enemy3020Dash, with end points held inside the room by the shared InRoom. Gravity
 * links the moves: AI3020Dash switches it off, and a real slam, the cane's landing or the end of
 * the spin switches it on again.
 */
#include <set>

#include "ai/abilities/aim_warning.h"
#include "ai/abilities/clip_cue.h"
#include "ai/abilities/tuned_hits.h"
#include "ai/actions/ai_action_base.h"
#include "ai/bosses/boss_3020/boss_3020_skills.h"
#include "combat/actors/base_enemy.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/math/geometry_utils.h"
#include "foundation/math/random_utils.h"
#include "movement/animation/animation_type.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"

// Jolly Toll's moves. Most leave him in the air, for the next to bring him down.

namespace {

/// His four skills. Each may take more than one action.
ENUM(ESkillType, CandySlam, ZoomZoomZoom, CandyStrike, CandySpin)

}  // namespace

/// What his moves share.
class AI3020Action : public ScriptedAction {
 public:
  // His branch must hold all three parts, since the moves use them directly. They are looked up
  // after the base has been initialized.
  void OnInitialized() override {
    ScriptedAction::OnInitialized();
    _enemy3020Dash = ComponentUtilities::GetComponentInBranch<Enemy3020Dash>(*brain);
    _enemy3020Summon = ComponentUtilities::GetComponentInBranch<Enemy3020Summon>(*brain);
    _enemy3020Strike = ComponentUtilities::GetComponentInBranch<Enemy3020Strike>(*brain);
  }

 protected:
  // The moves wait by clip length, so a change to an animation also changes their timing.
  float LengthOf(AnimationType clip) const { return agent.As<Character>()->GetAnimationDuration(clip); }
  Vec3 ToHero() const { return _target->MidPosition() - agent->MidPosition(); }
  /// With no part of him in a wall.
  Vec3 InRoom(Vec2 place) const {
    Bounds room = _enemy3020Dash->Room();
    // Narrowing by a full width leaves half a body free at either wall: a room 40 wide and a body
    // of 4 leave 36, so he stays 2 away from each side. In a room narrower than he is, the size
    // becomes 0 rather than negative. The height is not narrowed.
    room.size.x = std::max(room.size.x - characterActor->DefaultBodySize().x, 0.0f);
    return ToVec3(MathUtils::ClampToBound(place, room));
  }
  // The height counts from the floor of the room, not from where he is now.
  Vec3 Below(float height = 0) const {
    return InRoom({agent->MidPosition().x, _enemy3020Dash->Room().Min().y + height});
  }

  Ref<Enemy3020Dash> _enemy3020Dash;
  Ref<Enemy3020Summon> _enemy3020Summon;
  Ref<Enemy3020Strike> _enemy3020Strike;
};

/// A drop out of the air, which may be a feint, or flights from wall to wall that end near the hero.
class AI3020Dash : public AI3020Action {
 public:
  void OnInitialized() override {
    AI3020Action::OnInitialized();
    _fakeOutCount = 0;
  }

  // The feint flag is cleared first, because SetBlackBoardValue and Next read it after the move
  // and must not see the last one's answer.
  Task<> DoSkill(CancelToken token) override {
    _isFake = false;
    _enemy3020Dash->ActiveGravity(false);
    Subscriptions listening;
    if (skillType == ESkillType::CandySlam) {
      // Subscribed before the base's part, so that no early cue is missed. The handler refers to
      // this coroutine's token, so the subscription must not outlive the call; being a local, it
      // does not.
      listening += OnClipEvent(*agent.As<Character>(), "shoot", [&] {
        _enemy3020Summon->ShowLanding();
        _enemy3020Summon->SummonShockWaves(shockWaveSpeed, token);
      });
    }
    co_await AI3020Action::DoSkill(token);
    if (!_target) co_return;
    if (skillType == ESkillType::CandySlam) co_await CandySlam(token);
    if (skillType == ESkillType::ZoomZoomZoom) co_await ZoomZoomDash(token);
  }

  /// After a feint the same group starts over, at once.
  void SetBlackBoardValue() override {
    AI3020Action::SetBlackBoardValue();
    if (_isFake) RequestCooldown(0);
  }
  NextMove Next() const override { return {.startsGroupOver = _isFake}; }

 private:
  // The count is tested first, so no lot is drawn once the limit is reached. With the defaults and
  // the hero far enough away, two feints in a row come in 0.7 * 0.7 = 49% of cases, and the third
  // drop is then real. Only the horizontal distance matters, and at exactly 10 he does not feint.
  bool IsFakeOut() const {
    return _fakeOutCount < totalFakeOut && MathUtils::RandomRate(fakeOutChange) &&
           std::abs(ToHero().x) > fakeOutThreshold;
  }

  // Whether to feint is decided after the wind-up, by where the hero is then. A feint leaves
  // gravity off and keeps the count, so he hangs in the air for the next try; a real slam resets
  // both.
  Task<> CandySlam(CancelToken token) {
    co_await Delay(LengthOf(chargeAnimation), token);
    ArmOwnHitBoxes(*agent.As<Character>(), 1 + _enemy3020Strike->GetCandySlamDamageMultiply());
    _isFake = IsFakeOut();
    if (_isFake) {
      ++_fakeOutCount;
      const float height = characterActor->Position().y - _enemy3020Dash->Room().Min().y;
      // From 20 above the floor and with dashProcess 50 he stops at 10. The time is that of a full
      // drop, so the feint covers half the way at half the speed.
      co_return co_await _enemy3020Dash->ProcessDash(dashDuration, Below(height * dashProcess / 100), token);
    }
    TriggerAnimation("Attack");
    // Not awaited, because the drop runs alongside the slam clip. The wait below lasts for the
    // whole clip and keeps the listener for the shock waves alive meanwhile.
    _enemy3020Dash->ProcessDash(dashDuration, Below(), token).Forget();
    co_await Delay(LengthOf(slamAnimation), token);
    _fakeOutCount = 0;
    _enemy3020Dash->ActiveGravity(true);
  }

  // Makes one to totalFly flights with a pause after each, then approaches the hero.
  Task<> ZoomZoomDash(CancelToken token) {
    characterActor->ForceNotGrounded();
    for (int left = MathUtils::Random(1, totalFly + 1); left > 0; --left) {
      const Vec3 place = InRoom(CalculateZoomDashPosition());
      characterActor->FacingTarget(place);
      co_await _enemy3020Dash->ProcessDashWithSpeed(flySpeed, place, token);
      co_await Delay(delayAfterDash, token);
    }
    FacingTarget();
    // Measured between their middles. From 25 away with a threshold of 15 he flies 10 towards the
    // hero; from 15 or nearer he stays put. InRoom may shorten the way further.
    const float left = glm::length(ToHero()) - targetDistanceThreshold;
    if (left <= 0) co_return;
    const Vec3 end = characterActor->Position() + Math::Normalized(ToHero()) * left;
    co_await _enemy3020Dash->ProcessDashWithSpeed(flySpeed, InRoom(end), token);
  }

  /// Somewhere along the left wall, the right one or the ceiling: each in turn, in any order.
  Vec3 CalculateZoomDashPosition() {
    const Vec2 min(_enemy3020Dash->Room().Min()), max(_enemy3020Dash->Room().Max());
    const Vec2 inset(characterActor->BodySize.x / 2, characterActor->BodySize.y);
    // The set is a member, so it carries over between uses: after a use with two flights, the next
    // begins with the region still left.
    if (_boundChoosePosition.empty()) _boundChoosePosition = {1, 2, 3};
    const int region =
        *std::next(_boundChoosePosition.begin(), MathUtils::Random(0, static_cast<int>(_boundChoosePosition.size())));
    _boundChoosePosition.erase(region);
    // His position is taken at his feet, so the highest place lies a body's height below the
    // ceiling.
    const float top = max.y - inset.y;
    if (region == 1) return ToVec3(MathUtils::RandomPoint(min, Vec2(min.x + inset.x, top)));
    if (region == 2) return ToVec3(MathUtils::RandomPoint(Vec2(max.x - inset.x, min.y), Vec2(max.x, top)));
    // Both corners have the same height, so only x varies along the ceiling.
    return ToVec3(MathUtils::RandomPoint(Vec2(min.x + inset.x, top), Vec2(max.x - inset.x, top)));
  }

  // Selects the branch in DoSkill; of the four skills only CandySlam and ZoomZoomZoom have one in
  // this class.
  ESkillType skillType = ESkillType::CandySlam;
  // The drop.
  float fakeOutChange = 70;     // percent
  float fakeOutThreshold = 10;  // it is never feinted with the hero nearer than this
  float dashProcess = 50;       // percent of his height at which a feint stops
  int totalFakeOut = 2;         // in a row
  float dashDuration = 0.067f;
  AnimationType chargeAnimation = AnimationType::attack_0;
  AnimationType slamAnimation = AnimationType::attack_0_1;
  float shockWaveSpeed = 20;
  // The flights.
  float delayAfterDash = 0.3f;
  int totalFly = 3;
  float flySpeed = 10;
  float targetDistanceThreshold = 15;  // how far short of the hero they end
  FIELDS(AI3020Dash, skillType, fakeOutChange, fakeOutThreshold, dashProcess, totalFakeOut, dashDuration,
         chargeAnimation, slamAnimation, shockWaveSpeed, delayAfterDash, totalFly, flySpeed, targetDistanceThreshold)

  std::set<int> _boundChoosePosition;  // the regions that are left
  bool _isFake = false;
  int _fakeOutCount = 0;
};
REGISTER_TYPE(AI3020Dash)

/// The ram after his flights, the strike with the cane, or the spin.
class AI3020Strike : public AI3020Action {
 public:
  // The cues do the moving for the ram and the cane strike, while this coroutine aims, arms the
  // hit boxes and waits out the clip. Returning early would end the subscriptions, and a later cue
  // would do nothing.
  Task<> DoSkill(CancelToken token) override {
    const Character& self = *agent.As<Character>();
    Subscriptions listening;
    listening += OnClipEvent(self, "move", [&] {
      _enemy3020Dash->ProcessDashWithSpeed(moveSpeed, CalculateDashToTarget(), token).Forget();
    });
    listening += OnClipEvent(self, "slam", [&] { Slam(token).Forget(); });
    listening += OnClipEvent(self, "shoot", [&] {
      if (skillType != ESkillType::ZoomZoomZoom) return;
      const Vec2 ahead(characterActor->FacingSign(), 0);
      _enemy3020Summon->SummonSingleShockWave(ahead, _enemy3020Strike->GetZoomDamageMultiply(), shockWaveSpeed, token)
          .Forget();
    });
    co_await AI3020Action::DoSkill(token);
    if (!_target) co_return;
    FacingTarget();
    // Remembered so that the ram goes where the warning pointed, even if the hero has moved by the
    // time of the "move" cue.
    _targetPosition = _target->MidPosition();
    ArmOwnHitBoxes(*agent.As<Character>(), GetDamageMultiply());
    if (skillType == ESkillType::CandySpin) co_return co_await ExecuteCandySpin(token);
    if (skillType == ESkillType::CandyStrike) co_return co_await ExecuteCandyStrike(token);
    AimWarning(*characterActor, "RamWarning/Lunge", _targetPosition);
    co_await Delay(LengthOf(meleeAnimation), token);
  }

 private:
  // The config gives a share on top of the normal damage, so 0.5 becomes 1.5. A skill without its
  // own share keeps the factor 1.
  float GetDamageMultiply() const {
    if (skillType == ESkillType::ZoomZoomZoom) return 1 + _enemy3020Strike->GetZoomDamageMultiply();
    if (skillType == ESkillType::CandyStrike) return 1 + _enemy3020Strike->GetCandyStrikeDamageMultiply();
    if (skillType == ESkillType::CandySpin) return 1 + _enemy3020Strike->GetCandySpinDamageMultiply();
    return 1;
  }

  // The aim gives only the direction; the way is moveDistance long, even past the aim, until
  // InRoom cuts it. For the strike the aim is on the floor ahead: from (0, 4), facing right with
  // moveDistance 10 and the floor at 0, it is (10, 0), and he ends near (9.28, 0.29).
  Vec3 CalculateDashToTarget() const {
    const Bounds room = _enemy3020Dash->Room();
    const Vec3 here = characterActor->Position();
    Vec3 aim = _target->MidPosition();
    if (skillType == ESkillType::ZoomZoomZoom) aim = _targetPosition;
    if (skillType == ESkillType::CandyStrike) {
      const float ahead = here.x + moveDistance * characterActor->FacingSign();
      aim = {Math::Clamp(ahead, room.Min().x, room.Max().x), room.Min().y, 0};
    }
    return InRoom(here + Math::Normalized(aim - here) * moveDistance);
  }

  // The landing effect and gravity wait for the drop to finish, so that they come when he is down.
  Task<> Slam(CancelToken token) {
    const Task<> drop = _enemy3020Dash->ProcessDash(slamDuration, Below(), token);
    FacingTarget();
    co_await drop;
    _enemy3020Summon->ShowLanding();
    _enemy3020Dash->ActiveGravity(true);
  }

  Task<> ExecuteCandyStrike(CancelToken token) {
    while (glm::length(ToHero()) > meleeThresholdDistance) {
      FacingTarget();
      // Only the sideways part of the direction counts, so he walks more slowly towards a hero
      // above him: with the hero 6 across and 8 up, at 0.6 of moveStep. His height stays as it is.
      const float step = moveStep * Clock::DeltaTime() * Math::Normalized(ToHero()).x;
      const Vec3 here = characterActor->Position();
      characterActor->Teleport(Vec3(here.x + step, here.y, 0));
      co_await NextFrame(token);
    }
    AimWarning(*characterActor, "Warning", CalculateDashToTarget());  // off a ledge he comes down
    SetBoolAnimation("Attack", true);
    // Spans the clip whose cues start the lunge and the slam, so those still find their listeners.
    co_await Delay(LengthOf(meleeAnimation), token);
    SetBoolAnimation("Attack", false);
  }

  // Expects him in the air already, since nothing here switches gravity off. He winds up, chases
  // the hero for spinDuration, then falls.
  Task<> ExecuteCandySpin(CancelToken token) {
    constexpr float kUntilLanding = 0.34f;
    co_await Delay(LengthOf(chargeAnimation), token);
    SetBoolAnimation("Attack", true);
    FacingTarget();
    co_await _enemy3020Dash->SmoothFollowTarget(_target, spinDuration, moveSpeed, spinInertiaTime, velocityFly, token);
    SetBoolAnimation("Attack", false);
    _enemy3020Dash->ActiveGravity(true);
    // Goes by a fixed time and not by touching the ground, so the landing clip fits only a fall of
    // about this length.
    co_await Delay(kUntilLanding, token);
    TriggerAnimation("Landing");
  }

  ESkillType skillType = ESkillType::CandySlam;
  float shockWaveSpeed = 20;
  float slamDuration = 0.067f;
  float moveSpeed = 10;
  float moveDistance = 10;
  AnimationType chargeAnimation = AnimationType::attack_3;
  AnimationType meleeAnimation = AnimationType::attack_1;
  float meleeThresholdDistance = 7;
  // Used by ExecuteCandyStrike alone; the lunge and the spin take moveSpeed.
  float moveStep = 1;  // the speed of his walk
  float spinDuration = 7;
  float spinInertiaTime = 1;
  float velocityFly = 15;
  FIELDS(AI3020Strike, skillType, shockWaveSpeed, slamDuration, moveSpeed, moveDistance, chargeAnimation,
         meleeAnimation, meleeThresholdDistance, moveStep, spinDuration, spinInertiaTime, velocityFly)

  Vec3 _targetPosition{0};
};
REGISTER_TYPE(AI3020Strike)

/// High above the hero.
class AI3020Teleport : public AI3020Action {
 public:
  // The height is counted from the floor, not from the hero: with the floor at 0 and the default
  // 20 he appears at 20 however high the hero is, or lower if the ceiling is. He turns only after
  // the jump, as the hero may then be on his other side.
  Task<> DoSkill(CancelToken token) override {
    co_await AI3020Action::DoSkill(token);
    if (!_target) co_return;
    const Vec2 above(_target->MidPosition().x, _enemy3020Dash->Room().Min().y + distanceFromGround);
    ComponentUtilities::GetComponentInBranch<Enemy3020Teleport>(*brain)->ProcessTeleport(InRoom(above));
    FacingTarget();
  }

 private:
  float distanceFromGround = 20;
  FIELDS(AI3020Teleport, distanceFromGround)
};
REGISTER_TYPE(AI3020Teleport)

/// Only turns him to the hero.
class AI3020Summon : public AI3020Action {};
// Registered as a move of its own, though all its behaviour is inherited.
REGISTER_TYPE(AI3020Summon)
