// The gloom bat patrols in the air, hovers beside the hero once it has seen him, and dives at him.

#include "ai/abilities/aim_warning.h"
#include "ai/abilities/first_skill.h"
#include "ai/actions/movement_actions.h"
#include "ai/actions/skill_actions.h"
#include "ai/engine/black_board.h"
#include "combat/actors/base_enemy.h"
#include "config/enemies/enemy_configs.h"
#include "foundation/layers.h"
#include "movement/body/character_actor.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"

namespace {

/// Where the bat waits: on its own side of the hero, above the ground on which he last stood.
struct HoverPoint {
  void Watch(const CharacterActor& hero) {
    if (hero.IsGrounded()) cachePositionY = hero.Position().y;
  }

  /// `height` is in heights of the hero.
  Vec3 For(const CharacterActor& bat, const CharacterActor& hero, float height) const {
    constexpr float kWidthsAside = 2.5f;
    const Vec3 at = hero.Position();
    const float side = at.x > bat.Position().x ? -1 : 1;
    return {at.x + side * kWidthsAside * hero.BodySize.x, cachePositionY + hero.BodySize.y * height, at.z};
  }

  float cachePositionY = 0;
};

/// A timed move ignores walls, and a bat that a hit stopped inside one could never be reached again.
Vec3 ShortOfWalls(const CharacterActor& bat, Vec2 goal) {
  constexpr float kSlack = 0.8f;  // so that a wall which it already touches does not hold it
  const Vec2 start(bat.Position()), way = goal - start;
  const RaycastHit2D wall = Physics2D::Cast(ConvexShape::Box(bat.Center(), bat.BodySize * kSlack, 0), way,
                                            glm::length(way), Layers::WallMask);
  return ToVec3(wall && wall.distance > 0 ? start + Math::Normalized(way) * wall.distance : goal);
}

}  // namespace

/// Unlike a walker it always turns after a pause, and it heads back into a patrol that it has strayed from.
class Enemy1205MoveAndPatrolAction : public AIMoveAndPatrolAction {
 public:
  void OnStart() override {
    AIMoveAndPatrolAction::OnStart();
    blackBoard->SetFloat(GameWorldIds::EnemyGravity, gravity);
  }

 private:
  bool IsBlocked() const override {
    const Vec3 position = characterActor->Position();
    if (!useBoundPatrol || IsInBound(position, 0)) return AIMoveAndPatrolAction::IsBlocked();
    return characterActor->IsFacingRight() ? position.x > boundPatrolEnd.x : position.x < boundPatrolStart.x;
  }

  bool TurnsAfterPause() const override { return true; }

  float gravity = 50;
  FIELDS(Enemy1205MoveAndPatrolAction, gravity)
};
REGISTER_TYPE(Enemy1205MoveAndPatrolAction)

class Enemy1205MoveTowardsTargetAction : public AIMoveTowardsTargetAction {
 public:
  void OnInitialized() override {
    AIMoveTowardsTargetAction::OnInitialized();
    hover = {};
  }

  void DoMove() override {
    constexpr float kNearEnough = 0.25f;
    AIMoveTowardsTargetAction::DoMove();
    const Ref<Character> hero = _target ? _target->GetComponentInChildren<Character>() : nullptr;
    if (!hero) return;
    hover.Watch(*hero->characterActor);
    MoveUpdateVelocity(hover.For(*characterActor, *hero->characterActor, hight), Speed(), {}, true, kNearEnough);
  }

 private:
  float hight = 2.5f;
  FIELDS(Enemy1205MoveTowardsTargetAction, hight)

  HoverPoint hover;
};
REGISTER_TYPE(Enemy1205MoveTowardsTargetAction)

/// The dive: a wind-up, a dash with its hit zone on, a pause, and a slow flight back that a hit can cut short.
class Enemy1205Skill0Action : public BaseSkillMeleeAction {
 public:
  void Initialize(Brain& owner) override {
    BaseSkillMeleeAction::Initialize(owner);
    _skill0 = FirstSkillOf<EnemyMeleeSkill>(*character);
    if (config) _cooldownConfig = config->attackCooldown;
    _timeCharge = character->GetAnimationDuration(AnimationType::attack_0);
    isMoving = false;
    hover = {};
    if (!_currentCanSkll) DelayFirstUse().Forget();
  }

  bool CanSkill() const override { return BaseSkillMeleeAction::CanSkill() && _currentCanSkll; }

  void OnUpdate() override {
    if (target) hover.Watch(*target->characterActor);
  }

  void DoSkill() override {
    FacingTarget();
    BaseSkillMeleeAction::DoSkill();
    TakeAim().Forget();
    Dash().Forget();
  }

  /// The dive ends the skill, and not its clip.
  Task<> WaitEndAnimation() override { return {}; }

  void OnGetHurt() override {
    BaseSkillMeleeAction::OnGetHurt();
    if (!std::exchange(isMoving, false)) return;
    flight.Cancel();
    OnEndAnimation().Forget();
    SetPriorityLevel(PriorityLevel::Medium);
  }

  void OnCharacterKilled(const Damage& damage) override {
    BaseSkillMeleeAction::OnCharacterKilled(damage);
    flight.Cancel();
    if (_skill0) _skill0->EndSkill();
    characterActor->SetVelocity(Vec3(0));
    SetIsPlayingSkill(false);
    SetAnimation(false);
    hover = {};
  }

  void OnDisabled() override { flight.Cancel(); }

 private:
  Task<> DelayFirstUse() {
    co_await Delay(timeDelayCanSkill, RentalToken());
    _currentCanSkll = true;
    UpdateCanUseSkillBlackBoard();
  }

  Vec2 ReturnPoint() const {
    return target ? hover.For(*characterActor, *target->characterActor, hight) : characterActor->Position();
  }

  Vec2 ChargePoint() const {
    constexpr float kBelowGround = 3;
    if (!target) return characterActor->Position();
    const Vec2 from(character->MidPosition()), way = Vec2(target->MidPosition()) - from;
    Vec2 point = from + Math::Normalized(way) * Math::Clamp(glm::length(way), rangeMin, rangeMax);
    if (hover.cachePositionY != 0) point.y = Math::Clamp(point.y, hover.cachePositionY - kBelowGround, ReturnPoint().y);
    return point;
  }

  Task<> TakeAim() {
    Aim();
    co_await Delay(timeDelayUpdateTarget, LifeToken());
    Aim();
  }
  void Aim() {
    end = ChargePoint();
    AimWarning(*characterActor, "Warning", ToVec3(end));
  }

  Task<> Dash() {
    co_await DelayOnActor(characterActor, _timeCharge, LifeToken());
    FacingTarget();
    if (_skill0) _skill0->DoSkill();
    FlyToEnd(TimeMoveTarget, [this] { FlyBack().Forget(); }, flight.Renew());
  }

  Task<> FlyBack() {
    if (_skill0) _skill0->EndSkill();
    end = ReturnPoint();
    SetAnimation(false);
    isMoving = true;
    const CancelToken token = flight.Renew() | LifeToken();
    co_await Delay(TimeIdleEndSkill, token);
    const auto arrive = [this] {
      OnEndAnimation().Forget();
      isMoving = false;
    };
    FlyToEnd(TimeMoveStart, arrive, token);
  }

  void FlyToEnd(float seconds, std::function<void()> onArrival, CancelToken token) const {
    character->Move(characterActor->Position(), ShortOfWalls(*characterActor, end), seconds, std::move(onArrival),
                    token);
  }

  std::shared_ptr<const Enemy1205Config> config;
  float hight = 1.25f;          // of the point that it flies back to, in heights of the hero
  float TimeMoveTarget = 0.2f;  // the dash
  float TimeMoveStart = 1;      // the flight back
  float rangeMin = 10;
  float rangeMax = 20;
  float timeDelayUpdateTarget = 0.8f;  // when it aims for the last time
  float timeDelayCanSkill = 0.5f;
  FIELDS(Enemy1205Skill0Action, config, hight, TimeMoveTarget, TimeMoveStart, rangeMin, rangeMax, timeDelayUpdateTarget,
         timeDelayCanSkill)

  Ref<EnemyMeleeSkill> _skill0;
  HoverPoint hover;
  Vec2 end{0};
  CancelSource flight;
  float _timeCharge = 0;
  bool _currentCanSkll = false;
  bool isMoving = false;  // on its way back
};
REGISTER_TYPE(Enemy1205Skill0Action)
