#include "ai/abilities/curve_move.h"
#include "ai/abilities/fall.h"
#include "ai/actions/skill_move.h"
#include "ai/enemies/generic_executors.h"
#include "combat/actors/character.h"
#include "movement/animation/animation_type.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"

// Lord Clinker's moves. His leap and his teleports take his weight away, and his dash gives it back.

/// Leaps straight to the wall that is away from the hero.
class EnemyJump : public EnemyActionBase {
 public:
  bool IsOnLeftMapCenter(Vec3 targetPosition) const { return IsOnLeftSide(targetPosition); }

  /// Given the hero's side. It is half his body further to the right than the distance says.
  Vec3 CalculateJumpPoint(bool isOnLeftSide, Vec3 distanceToWall) const {
    const float half = _characterActor->BodySize.x / 2;
    const float x = isOnLeftSide ? _mapBound.Max().x - distanceToWall.x : _mapBound.Min().x + distanceToWall.x;
    return LimitedToMapBound(x + half, _mapBound.Min().y + distanceToWall.y);
  }

  Task<> StartJump(Vec3 jumpPosition, float jumpSpeed, CancelToken cancelToken) const {
    const float way = glm::distance(jumpPosition, _characterActor->Position());
    return MoveAlongCurve(_characterActor, {.end = jumpPosition, .duration = jumpSpeed > 0 ? way / jumpSpeed : 0},
                          std::move(cancelToken));
  }
};
REGISTER_COMPONENT(EnemyJump)

/// Spins on the spot, flies forward in a bow of fire, and brakes. To a hero on a ledge he rises as he spins.
class AI3014DashAction : public SkillMove<EnemyDash> {
 public:
  Task<> DoSkill(CancelToken token) override {
    co_await ScriptedAction::DoSkill(token);
    fall->EnableGravity = false;
    const Vec3 rise(0, HeightOfHero(), 0);
    const Vec3 end = skill->CalculateEndPoint(dashDistance + rise);
    skill->ActivateHologramEffect();
    if (rise.y > 0) characterActor->ForceNotGrounded();
    const float windUp = agent.As<Character>()->GetAnimationDuration(beforeJumpAnim);
    const CurveMove up{.end = characterActor->Position() + rise, .duration = windUp, .progress = Curve::EaseInOut()};
    co_await MoveAlongCurve(characterActor, up, token);
    characterActor->Teleport(characterActor->Position() + Vec3(0, dashDistance.y, 0));
    TriggerAnimation("Attack");
    co_await skill->Dash(end, dashDuration, dashAccelerationCurve, token);
    TriggerAnimation("Attack2");
    fall->EnableGravity = true;
    co_await Delay(delayAfterDash, token);
    TriggerAnimation("Attack3");
    co_await Delay(selfCoolDown, token);
  }

 private:
  /// Of the ledge that the hero stands on, above his own ground; 0 for any other hero.
  float HeightOfHero() const {
    constexpr float kStep = 3;
    if (!_target || !_target->characterActor->IsGrounded()) return 0;
    const float height = _target->characterActor->Position().y - characterActor->Position().y;
    return height > kStep ? height : 0;
  }

  float selfCoolDown = 0;
  Vec3 dashDistance{0};  // ahead, and up before it
  float dashDuration = 0;
  Curve dashAccelerationCurve = Curve::EaseInOut();
  float delayAfterDash = 0;
  AnimationType beforeJumpAnim = AnimationType::attack_3;
  FIELDS(AI3014DashAction, selfCoolDown, dashDistance, dashDuration, dashAccelerationCurve, delayAfterDash,
         beforeJumpAnim)
};
REGISTER_TYPE(AI3014DashAction)

class AI3014JumpToSideAction : public SkillMove<EnemyJump> {
 public:
  Task<> DoSkill(CancelToken token) override {
    co_await ScriptedAction::DoSkill(token);
    if (!_target) co_return;
    fall->EnableGravity = false;
    characterActor->ForceNotGrounded();
    const bool isHeroLeft = skill->IsOnLeftMapCenter(_target->MidPosition());
    if (!isHeroLeft) characterActor->SetYaw(Vec3(1, 0, 0));
    co_await skill->StartJump(skill->CalculateJumpPoint(isHeroLeft, distanceToWall), jumpSpeed, token);
    FacingTarget();
    TriggerAnimation("Attack1");
  }

 private:
  Vec3 distanceToWall{0};  // and to the floor
  float jumpSpeed = 0;
  FIELDS(AI3014JumpToSideAction, distanceToWall, jumpSpeed)
};
REGISTER_TYPE(AI3014JumpToSideAction)

/// To the wall that is away from the hero.
class AI3014TeleportAction : public SkillMove<EnemyTeleport> {
 public:
  Task<> DoSkill(CancelToken token) override {
    co_await ScriptedAction::DoSkill(token);
    if (!_target) co_return;
    fall->EnableGravity = false;
    skill->Teleport(skill->CalculateEndPoint(skill->IsLeftSide(_target->MidPosition()), distanceToWall));
  }

 private:
  Vec3 distanceToWall{0};  // and to the floor
  FIELDS(AI3014TeleportAction, distanceToWall)
};
REGISTER_TYPE(AI3014TeleportAction)

/// To under the middle of the ceiling.
class AI3014TeleportCenterAction : public SkillMove<EnemyTeleport> {
 public:
  Task<> DoSkill(CancelToken token) override {
    co_await ScriptedAction::DoSkill(token);
    fall->EnableGravity = false;
    skill->Teleport(skill->CenterPoint());
  }
};
REGISTER_TYPE(AI3014TeleportCenterAction)

/// A shot or a burst in each turn.
ENUM(ShootType, Semi, Burst)
/// Waves along the floor, the rounds of his guns, or his own wheel.
ENUM(BulletType, Beams, Bullets, Projectiles)

class AI3014ShootAction : public SkillMove<EnemyShoot> {
 public:
  Task<> DoSkill(CancelToken token) override {
    co_await ScriptedAction::DoSkill(token);
    if (bulletType == BulletType::Bullets) skill->ActivateHologramEffect();
    co_await Delay(isUsingTimeCharged ? chargedDuration : Length(chargedAnimationTypes), token);
    int _currentShoot = 0;
    for (int _currentTurn = 0; _currentTurn < shootTurn; ++_currentTurn) {
      if (_currentTurn > 0 && delayAfterShoot > 0) {
        ShowTurn(false);
        co_await Delay(
            bulletType == BulletType::Beams ? Entry(delayAfterShotPerBeam, _currentTurn - 1) : delayAfterShoot, token);
      }
      ShowTurn(true);
      co_await Delay(delayBeforeShoot, token);
      if (shootType == ShootType::Semi) {
        ShootBulletWithType(_currentShoot++, token).Forget();
        co_await Delay(std::max(Length(shootAnimationTypes) - delayBeforeShoot, 0.0f), token);
      } else {
        co_await BurstShoot(_currentShoot, token);
      }
    }
    ShowTurn(false);
    co_await Delay(selfCoolDown, token);
  }

 private:
  float Length(AnimationType clip) const { return agent.As<Character>()->GetAnimationDuration(clip); }
  /// The entry of that index, or the last one for an index that has none.
  static float Entry(const std::vector<float>& list, int index) {
    return list.empty() ? 0 : list[std::min<size_t>(index, list.size() - 1)];
  }

  void ShowTurn(bool shooting) const {
    bulletType == BulletType::Beams ? ShowAttack(shooting, "Attack2", "Attack3")
                                    : ShowAttack(shooting, "Attack", "Attack2");
  }

  /// As many rounds as the clip has time for. Counted by their intervals, because a frame's rounding would add one.
  Task<> BurstShoot(int shot, CancelToken token) const {
    const float length = Length(shootAnimationTypes);
    for (float elapsed = 0; elapsed < length;) {
      ShootBulletWithType(shot, token).Forget();
      const float interval = std::max(delayShootPerBullet, Clock::DeltaTime());
      co_await Delay(interval, token);
      elapsed += interval;
    }
  }

  Task<> ShootBulletWithType(int shot, CancelToken token) const {
    if (bulletType == BulletType::Beams) return skill->ShootBeams(Entry(beamSpeed, shot), std::move(token));
    if (bulletType == BulletType::Bullets) return skill->ShootBullets(speed, std::move(token));
    return skill->ShootProjectiles(shootTurn, speed, activeTime, std::move(token));
  }

  float selfCoolDown = 0;
  int shootTurn = 0;
  float delayBeforeShoot = 0;  // in its clip
  float delayAfterShoot = 0;   // between turns; at 0 waves do not pause either
  ShootType shootType = ShootType::Semi;
  float delayShootPerBullet = 0.2f;  // in a burst
  BulletType bulletType = BulletType::Beams;
  float activeTime = 0;  // of the wheels, after the last
  float speed = 0;
  std::vector<float> beamSpeed;              // of each wave
  std::vector<float> delayAfterShotPerBeam;  // after each wave
  bool isUsingTimeCharged = false;           // or the charge lasts as long as its clip
  float chargedDuration = 0;
  AnimationType chargedAnimationTypes = AnimationType::air_attack_0;
  AnimationType shootAnimationTypes = AnimationType::attack_0_2;
  FIELDS(AI3014ShootAction, selfCoolDown, shootTurn, delayBeforeShoot, delayAfterShoot, shootType, delayShootPerBullet,
         bulletType, activeTime, speed, beamSpeed, delayAfterShotPerBeam, isUsingTimeCharged, chargedDuration,
         chargedAnimationTypes, shootAnimationTypes)
};
REGISTER_TYPE(AI3014ShootAction)

/// Holds a place among an enemy's components, and does nothing.
class AI3014ShootProjectileAction : public Component {};
REGISTER_COMPONENT(AI3014ShootProjectileAction)
