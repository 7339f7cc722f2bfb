/*
 * Moves a boss's projectiles and carries out his shooting, dashing and teleporting. The shooting
 * action spawns its balls, beams and cards through one helper, which also scales their damage from
 * the config, then gives a ball its bounds and direction or a card its target point. From there
 * they drive themselves: the ball frame by frame, the card in a coroutine tied to its rental from
 * the pool. Dash and teleport first work out a place, using BoundHelper to keep its x inside the
 * room, and then move him. OnBind must run before these, because it finds that helper.
 */
#include "ai/bosses/boss_3019/boss_3019_shots.h"

#include "ai/abilities/bound_helper.h"
#include "ai/abilities/curve_move.h"
#include "ai/abilities/tuned_hits.h"
#include "ai/abilities/wall_shot.h"
#include "combat/actors/base_enemy.h"
#include "combat/actors/spine_damage_on_touch.h"
#include "config/setup/game_setup.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/logging/debug.h"
#include "movement/body/character_actor.h"
#include "platform/animation/animator.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"
#include "platform/math/random.h"

REGISTER_COMPONENT(Enemy3019Ball)
REGISTER_COMPONENT(Enemy3019Beam)
REGISTER_COMPONENT(Enemy3019Card)
REGISTER_COMPONENT(Enemy3019ShootAction)
REGISTER_COMPONENT(Enemy3019DashAction)
REGISTER_COMPONENT(Enemy3019TeleportAction)
REGISTER_COMPONENT(Enemy3019AppearAction)
REGISTER_COMPONENT(Enemy3019TransformAction)

using ComponentUtilities::GetComponentInBranch;

// Insets the room by half the ball's scale, so that OnFrame can work with its centre alone. The
// scale must therefore be set before this call. The starting phase is chosen to match the ball's
// present height on the way up.
void Enemy3019Ball::Initialized(const Bounds& bounds, int initialDirection) {
  const Vec3 half = GetTransform().LocalScale() / 2.0f;
  startY = bounds.Min().y + half.y;
  leftBound = bounds.Min().x + half.x;
  rightBound = bounds.Max().x - half.x;
  moveDir = initialDirection;
  // Above the top of a hop it starts there.
  const float below = std::max(1 - (GetTransform().Position().y - startY) / bounceHeight, 0.0f);
  // Solves the height formula of OnFrame for time, taking the rising half. With bounceHeight 10
  // and the ball 7.5 above startY, below is 0.25 and the root 0.25, so it starts a quarter into
  // the hop; there OnFrame gives 1 - 4 * 0.0625 = 0.75 of the height, again 7.5.
  elapsedTime = bounceDuration * (0.5f - std::sqrt(below / 4));
}

// The timer hangs on the token of this rental, so it belongs to the present use of the pooled ball
// and not to a later one.
void Enemy3019Ball::StartSelfDestruct(float delay) {
  CallAfter(delay, RentalToken(), [this] { PoolManager::Despawn(Ref(&Owner())); });
}

void Enemy3019Ball::OnFrame() {
  const float x = GetTransform().Position().x + moveSpeed * Clock::DeltaTime() * static_cast<float>(moveDir);
  // The turn shows from the next frame on; in this one the clamp below holds the ball at the wall.
  if (x <= leftBound || x >= rightBound) moveDir = -moveDir;
  const float hop = elapsedTime / bounceDuration;
  // Goes from -0.5 at the floor through 0 at the top towards 0.5 at the floor again, so the
  // parabola below gives 0, 1 and 0 times bounceHeight.
  const float fromTop = hop - std::floor(hop) - 0.5f;
  GetTransform().SetPosition(
      {Math::Clamp(x, leftBound, rightBound), startY + bounceHeight * (1 - 4 * fromTop * fromTop), 0});
  // Advanced last, so that the first frame uses exactly the phase that Initialized chose.
  elapsedTime += Clock::DeltaTime();
}

// Any of three things ends the pulse: StopProcess, which OnDisable calls too, the end of the
// rental, or the destruction of the component.
void Enemy3019Beam::StartProcess(float activeDuration, float deactiveDuration) {
  Pulse(activeDuration, deactiveDuration, pulse.Renew() | RentalToken() | DestroyToken()).Forget();
}

// Each cycle begins with the hit box on. The reference is tested only at the head of a cycle, and
// with no hit box on the object the task ends at once.
Task<> Enemy3019Beam::Pulse(float activeDuration, float deactiveDuration, CancelToken token) const {
  const Ref<SpineDamageOnTouch> hitBox = GetComponent<SpineDamageOnTouch>();
  while (hitBox) {
    hitBox->ActivateHitBox(true);
    co_await Delay(activeDuration, token);
    hitBox->ActivateHitBox(false);
    co_await Delay(deactiveDuration, token);
  }
}

void Enemy3019Card::Initialize(Vec3 target, CancelToken ct) { MoveParabolaOnce(target, ct | RentalToken()).Forget(); }

// x runs evenly with t and y follows from x. As the end mirrors the start through the peak, the
// mean of their heights is the peak's height. From (0, 10) through (5, 0), end is (10, -10) and a
// is 0.4 at parabolaWidth 1: t = 0.5 gives (5, 0) and t = 1 gives (10, 10), so the card climbs
// back to its first height instead of going down to end.y.
Vec3 Enemy3019Card::ParabolaPoint(Vec3 start, Vec3 end, float peakX, float a, float t) {
  const float x = start.x + (end.x - start.x) * Math::Clamp01(t);
  return {x, (start.y + end.y) / 2 + a * (x - peakX) * (x - peakX), start.z};
}

// Adds up straight chords between evenly spaced values of t, so the result is slightly short of
// the true curve. A higher resolution narrows the gap.
float Enemy3019Card::ApproximateParabolaArcLength(Vec3 start, Vec3 end, float peakX, float a, int resolution) {
  float length = 0;
  Vec3 previous = ParabolaPoint(start, end, peakX, a, 0);
  for (int i = 1; i <= resolution; ++i) {
    const Vec3 next = ParabolaPoint(start, end, peakX, a, static_cast<float>(i) / static_cast<float>(resolution));
    // The first argument is a reference to previous, which holds next by the time of the call,
    // while exchange returns the old point. The distance is the same either way round, and
    // previous is ready for the next turn.
    length += glm::distance(previous, std::exchange(previous, next));
  }
  return length;
}

// Follows the arc for about arc / speedCurve seconds, then goes on in a straight line. The peak is
// fixed at the throw, so a target that moves away is not chased.
Task<> Enemy3019Card::MoveParabolaOnce(Vec3 peak, CancelToken ct) {
  constexpr int kResolution = 30;
  constexpr float kStraight = 0.01f;  // thrown straight up or down, there is no arc
  const Vec3 start = GetTransform().Position(), end = peak + (peak - start);
  const float half = (end.x - start.x) / 2;
  Vec3 direction = Math::Normalized(peak - start);
  // The coefficient divides by the square of half, so a nearly vertical throw skips the arc and
  // keeps the direction from start to peak.
  if (std::abs(half) > kStraight) {
    const float a = (start.y - peak.y) / (half * half) / parabolaWidth;
    const float arc = ApproximateParabolaArcLength(start, end, peak.x, a, kResolution);
    for (float travelled = speedCurve * Clock::DeltaTime(); travelled < arc;) {
      // The share of the length serves as the share of x, so the card moves evenly sideways and
      // covers more ground per frame where the arc is steep.
      const Vec3 place = ParabolaPoint(start, end, peak.x, a, travelled / arc);
      // Declared outside the loop because the last step's direction carries over into the straight
      // flight, which then leaves the arc without a kink.
      direction = Math::Normalized(place - GetTransform().Position());
      PointAlong(direction);
      GetTransform().SetPosition(place);
      co_await NextFrame(ct);
      travelled += speedCurve * Clock::DeltaTime();
    }
  }
  co_await FlyStraightWithDirection(direction, ct);
}

// Has no end of its own: only the token stops it.
Task<> Enemy3019Card::FlyStraightWithDirection(Vec3 direction, CancelToken ct) {
  PointAlong(direction);
  while (true) {
    GetTransform().Translate(direction * speedCurve * Clock::DeltaTime());
    co_await NextFrame(ct);
  }
}

void Enemy3019Card::PointAlong(Vec3 direction) {
  GetTransform().SetRotation(RotationZ(Math::AngleOf(Vec2(direction))));
}

void Enemy3019ShootAction::OnBind() {
  EnemyActionBase::OnBind();
  _boundHelper = GetComponentInBranch<BoundHelper>(*this);
}

// The bonus is a pointer to a config field, so each kind of shot names its own share of extra
// damage; 0.5 there makes a factor of 1.5. The config is read only once IsTuned has agreed.
Task<Ref<SceneObject>> Enemy3019ShootAction::Spawn(AssetRef asset, SpawnOptions options,
                                                   float Enemy3019Config::* bonus) {
  const Ref<SceneObject> object = co_await _character.As<BaseEnemy>()->SpawnOwned(asset, std::move(options));
  if (IsTuned(*this, config.get())) ArmHitBox(*object, _character, 1 + (*config).*bonus);
  co_return object;
}

Task<> Enemy3019ShootAction::Shoot(float delayShoot, CancelToken tokenCancel) {
  co_await Delay(delayShoot, tokenCancel);
  const Ref<SceneObject> object = co_await Spawn(
      ballFx, {.position = ballSpawnPoint->Position(), .scale = Vec3(ballSize, ballSize, 1), .token = tokenCancel},
      &Enemy3019Config::damageBouncingBall);
  object->GetComponent<Enemy3019Ball>()->Initialized(_boundHelper->GetBounds(),
                                                     _characterActor->IsFacingRight() ? 1 : -1);
  // Drops the rentals that have lapsed, so the list does not grow with every ball of the fight.
  std::erase_if(_lstActiveBall, [](const Rental& ball) { return !ball; });
  _lstActiveBall.emplace_back(object);
}

// Reaches only the balls in the list at this moment; one shot later gets no timer until the next
// call.
void Enemy3019ShootAction::StartBallTimer(float ballExistTime) {
  for (const Rental& ball : _lstActiveBall) {
    if (ball) ball->GetComponent<Enemy3019Ball>()->StartSelfDestruct(ballExistTime);
  }
}

// One round is warning, beam, pause. The warning stays up while the beam is active, as both are
// despawned together. With delays of 1, 2 and 0.5 seconds for warning, beam and pause, a round
// takes 3.5 seconds besides the spawning.
Task<> Enemy3019ShootAction::ShootBeam(float activeBeamDuration, float delayBeforeActive, float delayBetweenProcess,
                                       CancelToken cancellationToken) {
  const Ref<BaseEnemy> boss = _character.As<BaseEnemy>();
  OwnedEffects shown;
  try {
    while (true) {
      shown.Add(co_await boss->SpawnOwned(warningFx, {.parent = beamSpawnPoint, .token = cancellationToken}));
      co_await Delay(delayBeforeActive, cancellationToken);
      shown.Add(co_await Spawn(beamFx, {.parent = beamSpawnPoint, .token = cancellationToken},
                               &Enemy3019Config::damageHatBeam));
      co_await Delay(activeBeamDuration, cancellationToken);
      shown.DespawnAll();
      co_await Delay(delayBetweenProcess, cancellationToken);
    }
  } catch (...) {
    // The loop can only be left by an exception, such as a cancelled wait, so the effects still
    // shown are removed here before it is passed on.
    shown.DespawnAll();
    throw;
  }
}

Task<> Enemy3019ShootAction::ShootCard(Ref<Character> target, CancelToken tokenCancel) {
  const Ref<SceneObject> object = co_await Spawn(cardFx, {.position = cardSpawnPoint->Position(), .token = tokenCancel},
                                                 &Enemy3019Config::damageCardsThrow);
  if (const auto setup = GameSetup::Instance(); setup && setup->IsTest && config) {
    const float bonus = config->damageCardsThrow, attack = _character->attributes->GetAttack();
    Debug::Log(fmt::format("## Card Damage({0}) = 1 + {1} * {2}", (1 + bonus) * attack, bonus, attack));
  }
  const Ref<Enemy3019Card> card = object->GetComponent<Enemy3019Card>();
  if (!card) co_return Debug::LogWarning("## Can not found cardComponent component on card prefab");
  // The empty token leaves the card to its rental: tokenCancel covers the spawning, and a card
  // once thrown flies on when the action is cancelled.
  card->Initialize(target->MidPosition(), {});
}

void Enemy3019ShootAction::ActivateCardVisual(bool isActivate) const {
  if (cardsVisualAnimator) cardsVisualAnimator->Owner().SetActive(isActivate);
}

void Enemy3019ShootAction::SetCardAnimationParam(const std::string& paramName) const {
  if (!cardsVisualAnimator) return Debug::LogWarning("## Card animator is null");
  cardsVisualAnimator->SetTrigger(paramName);
}

void Enemy3019DashAction::OnBind() {
  EnemyActionBase::OnBind();
  boundHelper = GetComponentInBranch<BoundHelper>(*this);
}

// Not a coroutine itself, so the end point is fixed from his place and facing at the moment of the
// call.
Task<> Enemy3019DashAction::Dash(DashConfig config, CancelToken tokenCancel) const {
  return MoveAlongCurve(
      _characterActor,
      {.end = CalculateEndPoint(config.Distance), .duration = config.Duration, .progress = config.Curve},
      std::move(tokenCancel));
}

// The minus makes a positive distance.x lead backwards: at x = 10, facing right with a sign of 1,
// a distance of 6 leads to 4. Only x is kept off the walls, by half his width; the height is taken
// as it comes.
Vec3 Enemy3019DashAction::CalculateEndPoint(Vec2 distance) const {
  const Vec3 here = _characterActor->Position();
  const float x = here.x - distance.x * _characterActor->FacingSign();
  return {boundHelper->LimitedToMapBound(x, _characterActor->DefaultBodySize().x / 2).x, here.y + distance.y, 0};
}

Task<> Enemy3019DashAction::SmoothFollowTarget(Ref<Character> target, float duration, float speed, float inertiaTime,
                                               CancelToken token) const {
  // The goal is a function rather than a point, so the hero's place can be read afresh while he
  // follows.
  return FollowSmoothly(_characterActor,
                        {.goal = [target] { return target->MidPosition(); },
                         .duration = duration,
                         .speed = speed,
                         .inertiaTime = inertiaTime,
                         .alongX = true},
                        std::move(token));
}

void Enemy3019TeleportAction::OnBind() {
  EnemyActionBase::OnBind();
  boundHelper = GetComponentInBranch<BoundHelper>(*this);
}

// Measured from his centre, so half his width is added: with a width of 4 and a distance of 3 he
// stands 5 from the target. If both sides fit, one is drawn by lot. If only the left fits it is
// taken, and otherwise the right, which the limit then pulls inside the room.
Vec3 Enemy3019TeleportAction::GetTeleportPoint(Vec3 targetPosition, float distance) const {
  const float width = _characterActor->BodySize.x;
  const Vec3 aside(width / 2 + distance, 0, 0);
  const Vec3 left = targetPosition - aside, right = targetPosition + aside;
  const bool fitsLeft = boundHelper->IsInBounds(left);
  if (fitsLeft && boundHelper->IsInBounds(right)) {
    return boundHelper->LimitedToMapBound(RandomPoint(left, right).x, _characterActor->DefaultBodySize().x);
  }
  return boundHelper->LimitedToMapBound(fitsLeft ? left.x : right.x, width / 2);
}

// For a target at (0, 5) and a distance of (8, 6) these are (8, 5), (-8, 5), (8, 11) and (-8, 11).
// None is checked against the room here.
std::vector<Vec3> Enemy3019TeleportAction::GetTeleportPoints(Vec3 targetPosition, Vec2 teleportDistance) {
  const Vec3 aside(teleportDistance.x, 0, 0), above(0, teleportDistance.y, 0);
  const Vec3 right = targetPosition + aside, left = targetPosition - aside;
  return {right, left, right + above, left + above};
}

// Discards the places outside the room, picks one of the rest and fits his body in. If none is
// left he stays where he is, with a warning in the log.
void Enemy3019TeleportAction::PerformTeleportAction(Vec3 targetPosition, Vec2 teleportDistance) const {
  std::vector<Vec3> places = GetTeleportPoints(targetPosition, teleportDistance);
  std::erase_if(places, [this](Vec3 place) { return !boundHelper->IsInBounds(place); });
  if (places.empty()) return Debug::LogWarning("No valid teleport point found.");
  Vec3 place = Random::Pick(places);
  // Such a place may be closer to a wall than he is wide, or to the ceiling than he is tall.
  const Vec2 body = _characterActor->DefaultBodySize();
  place.x = boundHelper->LimitedToMapBound(place.x, body.x / 2).x;
  place.y = std::min(place.y, boundHelper->GetBounds().Max().y - body.y);
  MoveTo(place);
}

// Gives one of the two points themselves, not a place between them.
Vec3 Enemy3019TeleportAction::RandomPoint(Vec3 leftPoint, Vec3 rightPoint) {
  return Random::Range(0, 2) == 0 ? leftPoint : rightPoint;
}

void Enemy3019TeleportAction::MoveTo(Vec3 place) const {
  // Both ends are collected before he moves, since his present position is lost after the
  // teleport.
  for (const Vec3& end : {_characterActor->Position(), place}) {
    PoolManager::Spawn(vanishFx, {.position = end, .token = RentalToken()}).Forget();
  }
  _characterActor->Teleport(place);
}
