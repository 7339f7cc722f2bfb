/*
 * Runs a boss's turns as coroutines: breathing fire, spitting shots, rising, leaping with
 * grenades, prowling and diving. Each move first awaits the base's DoSkill, then steers the skill
 * components with delays and clip lengths, and passes its token on so that those waits can be
 * cancelled. The moves share the character's gravity switch: the rise leaves it off, while the
 * leap and the dive turn it on again at their end. State set in one move can therefore carry over
 * into the next.
 */
#include "ai/abilities/clip_cue.h"
#include "ai/abilities/fall.h"
#include "ai/actions/skill_move.h"
#include "ai/bosses/boss_3015/boss_3015_skills.h"
#include "combat/actors/character.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/animation/animation_type.h"
#include "movement/body/character_actor.h"
#include "movement/graphics/sprite_rotators.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"

// Wickthroat's moves. He rises and stays up there, until a dive or a leap brings him down.

using ComponentUtilities::GetComponentInBranch;

/// Rears up, and fills the air in front of him with fire.
class AI3015FireBreathAction : public SkillMove<Enemy3015Shoot> {
 public:
  Task<> DoSkill(CancelToken token) override {
    co_await SkillMove::DoSkill(token);
    co_await WaitForEndOf(chargedAnimation, token);
    ShowAttack(true);
    // Not awaited, so the fire runs alongside the delay below. It holds the same token as the
    // move.
    skill->ShootFire(token).Forget();
    co_await Delay(activeTime, token);
  }

  void OnFinish() override {
    SkillMove::OnFinish();
    // DoSkill never switches the attack off itself, so the animation depends on this call to end.
    ShowAttack(false);
  }

 private:
  float activeTime = 0;
  AnimationType chargedAnimation = AnimationType::air_attack_0;
  FIELDS(AI3015FireBreathAction, activeTime, chargedAnimation)
};
REGISTER_TYPE(AI3015FireBreathAction)

/// Spits low and high, in any order. His clips' "shoot" looses the shots.
class AI3015FireShotAction : public SkillMove<Enemy3015Shoot> {
 public:
  Task<> DoSkill(CancelToken token) override {
    constexpr const char* kTriggers[] = {"Attack", "Attack2", "Attack3"};
    Subscriptions shots;
    // Subscribed before the first wait and held in a local, so the clip event is heard for as long
    // as this run lasts. The shots take the life token instead of the move's, so cancelling the
    // move's token does not reach shots already loosed.
    shots += OnClipEvent(*agent.As<Character>(), "shoot", [&] { skill->ShootFire(fireSpeed, LifeToken()).Forget(); });
    co_await SkillMove::DoSkill(token);
    std::vector<size_t> _shuffleArray;
    for (size_t i = 0; i < shootAnimations.size(); ++i) _shuffleArray.push_back(i);
    // Shuffles indices instead of clips, so that each clip keeps its own trigger. The order 2, 0,
    // 1 plays Attack3, Attack, Attack2, and each is played once.
    Random::Shuffle(_shuffleArray);
    for (const size_t i : _shuffleArray) {
      // Done before every clip, because the hero may have changed sides during the last one.
      FacingTarget();
      // A fourth clip would have index 3 and no trigger, so its length would only be waited out.
      if (i < std::size(kTriggers)) TriggerAnimation(kTriggers[i]);
      co_await WaitForEndOf(shootAnimations[i], token);
    }
  }

 private:
  float fireSpeed = 0;
  std::vector<AnimationType> shootAnimations;  // of the triggers Attack, Attack2 and Attack3
  FIELDS(AI3015FireShotAction, fireSpeed, shootAnimations)
};
REGISTER_TYPE(AI3015FireShotAction)

/// Rises straight up, and stays there.
class AI3015JumpAction : public SkillMove<Enemy3015Shoot> {
 public:
  Task<> DoSkill(CancelToken token) override {
    const auto jump = GetComponentInBranch<Enemy3015Jump>(*brain);
    co_await SkillMove::DoSkill(token);
    const Vec3 top = jump->CalculateJumpPoint(jumpHeight);
    co_await Delay(delayBeforeJump, token);
    // Nothing in this move turns gravity on again, which is what keeps him up after it ends.
    fall->EnableGravity = false;
    characterActor->ForceNotGrounded();
    co_await jump->Jump(top, jumpDuration, token);
    co_await Delay(delayAfterJump, token);
  }

 private:
  float jumpHeight = 0;
  float jumpDuration = 0;
  float delayBeforeJump = 0;
  float delayAfterJump = 0;
  FIELDS(AI3015JumpAction, jumpHeight, jumpDuration, delayBeforeJump, delayAfterJump)
};
REGISTER_TYPE(AI3015JumpAction)

/// Leaps in front of the hero, and throws lanterns on the way. He does without if the hero is out of reach.
class AI3015JumpThrowGrenadeAction : public SkillMove<Enemy3015Shoot> {
 public:
  Task<> DoSkill(CancelToken token) override {
    const auto jump = GetComponentInBranch<Enemy3015Jump>(*brain);
    Subscriptions shots;
    shots += OnClipEvent(*agent.As<Character>(), "shoot", [&] {
      FacingTarget();
      // Worked out when the clip's event comes, so each throw aims at where the hero is then, even
      // though the landing point was fixed earlier.
      const auto points = skill->CalculateGrenadesEndPoint(_target->MidPosition(), totalGrenade, grenadesSpacing);
      skill->ThrowGrenade(points, grenadesHeight, grenadeSpeed, LifeToken()).Forget();
    });
    // Clears the answer of the last run before the first wait, since SetBlackBoardValue reads it
    // after the move.
    _isInRangeAttack = false;
    co_await SkillMove::DoSkill(token);
    // Measured after the base's wait, from middle to middle, with the limit included: at a reach
    // of 5, a hero 5 away is leapt at and one 5.1 away is not. No hero counts as out of reach.
    _isInRangeAttack = _target && glm::distance(_target->MidPosition(), agent->MidPosition()) <= attackRangedDistance;
    if (!_isInRangeAttack) co_return;
    // Fixed before the charge, so a hero who moves during chargedTime is not followed.
    const Vec3 landing = jump->CalculateJumpPoint(*_target, distanceToTarget);
    co_await Delay(chargedTime, token);
    fall->EnableGravity = false;
    characterActor->ForceNotGrounded();
    co_await jump->Jump(landing, jumpDuration, jumpHeight, token);
    // Weight comes back only after the whole path is flown, so he falls from its end and not
    // during it.
    fall->EnableGravity = true;
    TriggerAnimation("Attack2");
    co_await WaitForEndOf(landAnimation, token);
  }

  // A run that never leapt hands the turn on to the next action instead of writing the usual
  // values.
  void SetBlackBoardValue() override { _isInRangeAttack ? SkillMove::SetBlackBoardValue() : PassTurn(Next()); }

 private:
  float attackRangedDistance = 0;
  float distanceToTarget = 0;  // from where he lands
  float jumpHeight = 0;
  int totalGrenade = 0;
  std::vector<float> grenadesHeight;   // of each, above the higher end of its way
  std::vector<float> grenadesSpacing;  // of each, from the one before it
  float grenadeSpeed = 0;              // up to that height
  float jumpDuration = 0;
  float chargedTime = 0;
  AnimationType landAnimation = AnimationType::attack_3_2;
  FIELDS(AI3015JumpThrowGrenadeAction, attackRangedDistance, distanceToTarget, jumpHeight, totalGrenade, grenadesHeight,
         grenadesSpacing, grenadeSpeed, jumpDuration, chargedTime, landAnimation)

  bool _isInRangeAttack = false;
};
REGISTER_TYPE(AI3015JumpThrowGrenadeAction)

/// Prowls up to the hero, or to one of two places by the walls.
class AI3015MoveAction : public SkillMove<Enemy3015Shoot> {
 public:
  NESTED_ENUM(MoveType, ToTarget, RandomPoint)

  Task<> DoSkill(CancelToken token) override {
    move = GetComponentInBranch<Enemy3015Move>(*brain);
    co_await SkillMove::DoSkill(token);
    co_await (moveType == MoveType::ToTarget ? MoveToTarget(token) : MoveRandomPoint(token));
  }

 private:
  Task<> MoveToTarget(CancelToken token) const {
    // Reads the hero's place anew each frame, so the chase follows him, and ends if the target is
    // gone.
    while (_target) {
      const float x = _target->MidPosition().x;
      // Only the horizontal gap counts, and he keeps his own height. With the hero at x = 10 and a
      // range of 2, a boss coming from x = 4 stops once he reaches 8.
      if (std::abs(x - agent->MidPosition().x) <= attackRangedDistance) co_return;
      move->Move({x, characterActor->Position().y, 0}, moveSpeed);
      co_await NextFrame(token);
    }
  }

  Task<> MoveRandomPoint(CancelToken token) const {
    const std::vector<Vec3> _randomPoint = move->MappingRandomPoint(distanceToBounds);
    if (_randomPoint.empty()) co_return;
    // Picked once, before the loop, so he keeps to one place for the whole walk.
    const Vec3 end = Random::Pick(_randomPoint);
    while (glm::distance(characterActor->Position(), end) > thresholdDistanceToEndPoint) {
      move->Move(end, moveSpeed);
      co_await NextFrame(token);
    }
  }

  float moveSpeed = 0;
  MoveType moveType = MoveType::ToTarget;
  float attackRangedDistance = 0;       // from the hero, where he stops
  std::vector<float> distanceToBounds;  // of the places
  float thresholdDistanceToEndPoint = 0;
  FIELDS(AI3015MoveAction, moveSpeed, moveType, attackRangedDistance, distanceToBounds, thresholdDistanceToEndPoint)

  Ref<Enemy3015Move> move;
};
REGISTER_TYPE(AI3015MoveAction)

/// Dives at the hero, nose first.
class AI3015RushAction : public SkillMove<Enemy3015Shoot> {
 public:
  void OnInitialized() override {
    SkillMove::OnInitialized();
    // Fetched at initialization and not in DoSkill, because OnFinish needs it through Land as
    // well.
    rotator = GetComponentInBranch<CharacterSpriteRotator>(*brain);
  }

  Task<> DoSkill(CancelToken token) override {
    constexpr float kDrawnDown = -90;
    const auto rush = GetComponentInBranch<Enemy3015Rush>(*brain);
    co_await SkillMove::DoSkill(token);
    if (!_target) co_return;
    SetBoolAnimation("Attack", true);
    fall->EnableGravity = false;
    // The warning and the dive share this one point. It does not follow the hero, who has
    // delayBeforeRush to get away from it.
    const Vec3 end = rush->CalculateEndPoint(_target->MidPosition());
    rush->ShowWarningVFX(end, token).Forget();
    co_await Delay(delayBeforeRush, token);
    // Takes the direction after the delay, from where he is now to the fixed end. The angle is the
    // heading of the undrawn turn, in degrees: straight down.
    rotator->PointAlong(Vec2(end - characterActor->Position()), kDrawnDown);
    ShowAttack(true, "Attack2", "Attack");
    co_await rush->Rush(end, rushDuration, token);
    SetBoolAnimation("Attack2", false);
    TriggerAnimation("Attack3");
    co_await NextFrame(token);
    Land();
    co_await WaitForEndOf(landingAnimation, token);
    co_await Delay(delayAfterRush, token);
  }

  void OnFinish() override {
    SkillMove::OnFinish();
    Land();
  }

 private:
  // Called on landing and again from OnFinish. Both lines set fixed values, so the second call is
  // harmless, and a run that found no hero still ends with gravity on, even if an earlier rise had
  // left it off.
  void Land() const {
    fall->EnableGravity = true;
    rotator->Disable = false;
  }

  float delayBeforeRush = 0;  // after its warning
  float delayAfterRush = 0;
  float rushDuration = 0;
  AnimationType landingAnimation = AnimationType::air_attack_0;
  FIELDS(AI3015RushAction, delayBeforeRush, delayAfterRush, rushDuration, landingAnimation)

  Ref<CharacterSpriteRotator> rotator;
};
REGISTER_TYPE(AI3015RushAction)
