/*
 * An enemy that chases, dashes and strikes, in three parts. The weapon component remembers the
 * height of the ground under its target and carries out the dash; the chase action chooses between
 * walking, dashing and striking; the strike action plays the attack. The chase hands its target to
 * the weapon through SetTarget, and is then steered by the weapon's flags and remembered height.
 * The two actions share the blackboard flag PlayingSkill, which the chase sets within reach and
 * the strike clears once its clip has had its time.
 */
#include "ai/abilities/curve_move.h"
#include "ai/abilities/super_armor.h"
#include "ai/actions/ai_action_base.h"
#include "ai/actions/movement_actions.h"
#include "ai/engine/black_board.h"
#include "ai/engine/brain.h"
#include "combat/actors/base_enemy.h"
#include "combat/vitals/agent_vitals.h"
#include "combat/weapons/melee_weapon.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/layers.h"
#include "foundation/pools/pool_manager.h"
#include "movement/animation/animation_type.h"
#include "movement/body/character_actor.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/transform.h"

/// The reaper's scythe, and its way across the room: an untouchable dash to a safe spot beside the hero. It wears
/// super armour from its strike's "move" until the blade next touches something.
class Enemy1003SkillsAction : public MeleeWeapon {
 public:
  static constexpr const char* ANIMATION_MOVE_NAME = "move";
  static constexpr float DEFAULT_THRESHOLD_Y_AXIS = 2;

  void OnCreate() override {
    MeleeWeapon::OnCreate();
    armor.emplace(agent.As<BaseEnemy>());
    agent->skeletonAnimation->figure.event.Subscribe(this, &Enemy1003SkillsAction::HandleMoveEvent);
    agent->vitals->OnRevived.Subscribe(this, &Enemy1003SkillsAction::BeginLife);
  }

  void SetTarget(const Ref<CharacterActor>& target) {
    _target = target;
    // A hero who has not jumped since it appeared has had no landing to tell it his height.
    if (target->IsGrounded()) HandleTargetNewGround();
    // TakeUpChase comes here at the start of each chase, hence SubscribeOnce and not Subscribe.
    SubscribeOnce(target->OnNewGroundEnter, this, &Enemy1003SkillsAction::HandleTargetNewGround);
    SubscribeOnce(target->OnGroundedStateExit, this, &Enemy1003SkillsAction::HandleTargetExitGround);
  }

  bool IsPerformDash() const { return _isPerformDash; }
  /// Whether the target is in the air.
  bool IsPerformJump() const { return _isPerformJump; }

  bool IsNotSameHeight() const {
    // A jump never counts, because the remembered height says nothing of a hero in the air. With
    // the threshold of 2, a body at y 5 is on another level than ground at 2.5, but not than
    // ground at 3.
    return !_isPerformJump && std::abs(characterActor->Position().y - _tempTargetHeight) > DEFAULT_THRESHOLD_Y_AXIS;
  }

  /// To where the target would stand at that x.
  float DistanceToTarget(Vec3 targetPosition) const {
    // The remembered ground replaces the target's own y, so a hero's jump does not put him out of
    // reach.
    return glm::distance(characterActor->Position(), Vec3(targetPosition.x, _tempTargetHeight, 0));
  }

  Task<> Teleport(Vec3 targetPosition, float thresholdDistance, std::function<void()> onCallback) {
    const CancelToken life = agent->vitals->DeadCancellationTokenRef() | RentalToken();
    const Vec3 destination = DetectPositionToTeleport(targetPosition, thresholdDistance);
    // Set before the first co_await, so that a DoMove which runs while the trail is still spawning
    // sees the dash and does not begin a second.
    _isPerformDash = true;
    const Immunity::Hold immune = agent->vitals->takeNoDamage.Begin();

    const Ref<SceneObject> trail =
        co_await PoolManager::Spawn(trailVFXPref, {.position = {0, agent->BodyHeight() / 2, 0},
                                                   .rotation = EulerDegrees(rotationTrailVFX),
                                                   .parent = GetTransform(),
                                                   .token = life});
    // Not awaited, since the trail outlasts the dash: by default it goes 0.7 + 0.5 = 1.2 seconds
    // after it appeared.
    PoolManager::Despawn(trail, dashTime + delayDespawnTrailVFX, life).Forget();
    co_await MoveAlongCurve(characterActor, {destination, dashTime, dashSpeedCurve}, life);

    _isPerformDash = false;
    PoolManager::Spawn(teleportVFXPref, {.position = agent->MidPosition()}).Forget();
    if (onCallback) onCallback();
  }

 private:
  void BeginLife() {
    ActivateSuperArmor(false);
    // A dash that death cut short did not reach its own reset, so the flag has to be cleared here.
    _isPerformDash = _isPerformJump = false;
    // Its own height stands in until a target's ground is known, so a new life does not begin with
    // a difference in height that calls for a dash.
    _tempTargetHeight = GetTransform().Position().y;
  }

  void HandleOnTouch(Collider2D& other) override {
    ActivateSuperArmor(false);
    MeleeWeapon::HandleOnTouch(other);
  }

  void HandleMoveEvent(TrackEntry&, const AnimationEvent& event) {
    if (event.name == ANIMATION_MOVE_NAME) ActivateSuperArmor(true);
  }

  void ActivateSuperArmor(bool isActivate) const { armor->Activate(isActivate); }

  void HandleTargetNewGround() {
    if (_target) _tempTargetHeight = _target->Position().y;
    _isPerformJump = false;
  }

  void HandleTargetExitGround() { _isPerformJump = true; }

  /// The nearer of the two sides if both are safe. If neither is, the left, but no further than a wall lets it.
  Vec3 DetectPositionToTeleport(Vec3 target, float distance) const {
    const Vec3 right = target + Vec3(distance, 0, 0), left = target - Vec3(distance, 0, 0), own = agent->MidPosition();
    const bool isRightSafe = IsSafePosition(right), isLeftSafe = IsSafePosition(left);
    // With the target at x 10 and a distance of 5, the sides are 15 and 5. From x 12 at the same
    // height the right is 3 away and the left 7, so the right wins. A tie goes to the left.
    const bool takesRight = isRightSafe && (!isLeftSafe || glm::distance(right, own) < glm::distance(left, own));
    float x = (takesRight ? right : left).x;
    if (!isRightSafe && !isLeftSafe) {
      const float half = characterActor->DefaultBodySize().x / 2;
      // The ray is longer than the distance by half a body, to find a wall that the body would
      // overlap although its middle would not. For a target at x 10, a distance of 5 and a half
      // width of 1, a wall at 4.5 is met and moves the goal from 5 to 5.5.
      const RaycastHit2D wall = Physics2D::Raycast(Vec2(target), {-1, 0}, distance + half, Layers::WallMask);
      if (wall) x = wall.point.x + half;
    }
    return {x, _tempTargetHeight, target.z};
  }

  bool IsSafePosition(Vec3 position) const {
    constexpr float kClearance = 2;
    const auto meets = [&](Vec2 direction, float reach) {
      return static_cast<bool>(Physics2D::Raycast(Vec2(position), direction, reach, hitFilter));
    };
    // There must be ground below within half a body's height plus 2, and nothing within 2 on
    // either side. The rays start at the height of the target's centre, which Teleport is given,
    // so a body 3 high looks 3.5 down.
    return meets({0, -1}, characterActor->DefaultBodySize().y / 2 + kClearance) && !meets({-1, 0}, kClearance) &&
           !meets({1, 0}, kClearance);
  }

  AssetRef teleportVFXPref;
  AssetRef trailVFXPref;
  float dashTime = 0.7f;
  float delayDespawnTrailVFX = 0.5f;
  Curve dashSpeedCurve = Curve::EaseInOut();
  LayerMask hitFilter;  // ground and walls
  Vec3 rotationTrailVFX{0, 0, 90};
  FIELDS(Enemy1003SkillsAction, teleportVFXPref, trailVFXPref, dashTime, delayDespawnTrailVFX, dashSpeedCurve,
         hitFilter, rotationTrailVFX)

  std::optional<SuperArmor> armor;
  Ref<CharacterActor> _target;
  float _tempTargetHeight = 0;  // of the ground that the target last landed on
  bool _isPerformDash = false;
  bool _isPerformJump = false;
};
REGISTER_COMPONENT(Enemy1003SkillsAction)

/// Chases the hero, dashing where it cannot walk, and sets the flag `PlayingSkill` once he is within reach.
class AI1003MoveTowardsTargetAction : public AIMoveTowardsTargetAction {
 public:
  void OnInitialized() override {
    AIMoveTowardsTargetAction::OnInitialized();
    _enemy1003 = ComponentUtilities::GetComponentInBranch<Enemy1003SkillsAction>(*brain);
    if (!_enemy1003) Log::Error("{} lacks its Enemy1003SkillsAction", brain->Owner().name);
    // The target of an earlier life is dropped, and DoMove stays idle until TakeUpChase has set a
    // new one.
    _targetCharacter = nullptr;
    blackBoard->SetBool(GameWorldIds::PlayingSkill, false);  // its last life may have ended as it began to strike
  }

  void OnStart() override {
    AIMoveTowardsTargetAction::OnStart();
    if (_enemy1003) TakeUpChase().Forget();
  }

  void DoMove() override {
    // This also covers a lacking weapon component: only TakeUpChase sets the target, and OnStart
    // calls it only when the component was found.
    if (!_targetCharacter) return;
    // At an edge with the hero in the air there is no telling where he will land, so the chase
    // ends, and the next one waits for his landing before it takes him up.
    if (_enemy1003->IsPerformJump() && characterActor->IsOnEdge()) return Complete();
    // Height counts as well: 6 across and 4 up make about 7.2, which is beyond the default reach
    // of 7.
    if (_enemy1003->DistanceToTarget(_targetCharacter->Position()) < distanceToPerformAttack) {
      blackBoard->SetBool(GameWorldIds::PlayingSkill, true);
      return Complete();
    }

    AIMoveTowardsTargetAction::DoMove();
    // DoMove can run again while Teleport is still under way, so the dash flag is tested before
    // the way is.
    if (_enemy1003->IsPerformDash() || !IsWayBlocked()) return;
    _enemy1003->Teleport(_targetCharacter->Center(), dashThresholdDistance, [this] { Complete(); }).Forget();
  }

 private:
  Task<> TakeUpChase() {
    if (_enemy1003->IsPerformJump()) co_await WaitWhile([this] { return _enemy1003->IsPerformJump(); }, LifeToken());
    // Looked at after the wait, during which the target may have gone.
    if (!_target) co_return;
    SetPriorityLevel(PriorityLevel::Medium);
    _targetCharacter = _target->GetComponent<CharacterActor>();
    _enemy1003->SetTarget(_targetCharacter);
    blackBoard->SetBool(GameWorldIds::IsDoingAbility, true);
  }

  bool IsWayBlocked() const {
    const CharacterActor& body = *characterActor;
    const Vec3 direction = ToVec3(blackBoard->GetVector2(GameWorldIds::EnemyDirection));
    // One of three is enough: ground on another level, a ledge ahead, or a wall ahead. The dot
    // product tells ahead from behind: for a body at x 5 touching a wall at x 4, it is 1 when
    // moving by (-1, 0) and -1 when moving by (1, 0), which leaves the way open.
    return _enemy1003->IsNotSameHeight() || (body.IsOnEdge() && body.WillFallIfContinueMoving(direction)) ||
           (body.WallCollision() && glm::dot(body.WallContact().point - body.Position(), direction) > 0);
  }

  float distanceToPerformAttack = 7;
  float dashThresholdDistance = 5;  // from the hero to where it lands
  FIELDS(AI1003MoveTowardsTargetAction, distanceToPerformAttack, dashThresholdDistance)

  Ref<CharacterActor> _targetCharacter;
  Ref<Enemy1003SkillsAction> _enemy1003;
};
REGISTER_TYPE(AI1003MoveTowardsTargetAction)

/// The reaper's strike, which waits for a dash to end.
class AI1003MeleeAction : public TargetedActionBase {
 public:
  void OnStart() override {
    TargetedActionBase::OnStart();
    DoSkill().Forget();
  }

 private:
  Task<> DoSkill() {
    const CancelToken rental = RentalToken();
    const auto kit = ComponentUtilities::GetComponentInBranch<Enemy1003SkillsAction>(*brain);
    co_await NextFrame(rental);
    SetPriorityLevel(PriorityLevel::Medium);
    DetectTarget();

    co_await NextFrame(rental);
    co_await WaitWhile([kit] { return kit && kit->IsPerformDash(); }, rental);
    // Turned only now, since the dash may have ended on the hero's other side.
    FacingTarget();
    ShowAttack(true, attackPramameter, endAttackParameters);

    co_await Delay(agent.As<Character>()->GetAnimationDuration(meleeAnim), rental);
    // Cleared before the action completes, so the flag no longer asks for a strike when the next
    // action is chosen.
    blackBoard->SetBool(GameWorldIds::PlayingSkill, false);
    CompleteWithCooldown(coolDown);
  }

  float coolDown = 2;
  std::string attackPramameter = "Attack";
  std::string endAttackParameters = "EndAttack";
  AnimationType meleeAnim = AnimationType::attack_1;
  FIELDS(AI1003MeleeAction, coolDown, attackPramameter, endAttackParameters, meleeAnim)
};
REGISTER_TYPE(AI1003MeleeAction)
