#pragma once

#include <memory>
#include <vector>

#include "ai/abilities/enemy_action_base.h"
#include "config/enemies/boss_configs.h"
#include "foundation/pools/spawn_options.h"
#include "platform/core/task.h"
#include "platform/data/asset_ref.h"
#include "platform/math/curve.h"
#include "platform/scene/scene_object.h"

class Animator;
class BoundHelper;
class SpineDamageOnTouch;

/// A ball that hops from wall to wall, until its time is up.
class Enemy3019Ball : public Component {
 public:
  /// It rises from where it is.
  void Initialized(const Bounds& bounds, int initialDirection);
  void StartSelfDestruct(float delay);
  void OnFrame() override;

 private:
  float bounceHeight = 10;
  float bounceDuration = 1;
  float moveSpeed = 7;
  FIELDS(Enemy3019Ball, bounceHeight, bounceDuration, moveSpeed)

  float leftBound = -65;
  float rightBound = 65;
  float startY = 0;
  float elapsedTime = 0;
  int moveDir = 1;
};

/// Switches the hit box on its object on and off, for a beam that pulses.
class Enemy3019Beam : public Component {
 public:
  void StartProcess(float activeDuration, float deactiveDuration);
  void StopProcess() { pulse.Cancel(); }
  void OnDisable() override { StopProcess(); }

 private:
  Task<> Pulse(float activeDuration, float deactiveDuration, CancelToken token) const;

  CancelSource pulse;
};

/// A thrown card. It swoops through where its target was, up again, and on.
class Enemy3019Card : public Component {
 public:
  void Initialize(Vec3 target, CancelToken ct);
  /// `t` is the share of the way from the start to its mirror image beyond the peak.
  static Vec3 ParabolaPoint(Vec3 start, Vec3 end, float peakX, float a, float t);
  static float ApproximateParabolaArcLength(Vec3 start, Vec3 end, float peakX, float a, int resolution);

 private:
  Task<> MoveParabolaOnce(Vec3 peak, CancelToken ct);
  Task<> FlyStraightWithDirection(Vec3 direction, CancelToken ct);
  void PointAlong(Vec3 direction);

  float speedCurve = 50;
  float parabolaWidth = 1;  // the larger, the flatter
  FIELDS(Enemy3019Card, speedCurve, parabolaWidth)
};

/// Abracadaver's balls, the beam out of his hat and his cards. They all go when he dies.
class Enemy3019ShootAction : public EnemyActionBase {
 public:
  void OnBind() override;
  void OnEnable() override { ActivateCardVisual(false); }

  Task<> Shoot(float delayShoot, CancelToken tokenCancel);
  /// All balls last so long from here on.
  void StartBallTimer(float ballExistTime);
  /// Again and again, until the token is cancelled.
  Task<> ShootBeam(float activeBeamDuration, float delayBeforeActive, float delayBetweenProcess,
                   CancelToken cancellationToken);
  Task<> ShootCard(Ref<Character> target, CancelToken tokenCancel);

  /// The cards that circle him.
  void ActivateCardVisual(bool isActivate) const;
  void SetCardAnimationParam(const std::string& paramName) const;

 private:
  Task<Ref<SceneObject>> Spawn(AssetRef asset, SpawnOptions options, float Enemy3019Config::* bonus);

  std::shared_ptr<const Enemy3019Config> config;
  AssetRef ballFx;  // one unit across
  float ballSize = 1;
  Ref<Transform> ballSpawnPoint;
  AssetRef beamFx;
  AssetRef warningFx;
  Ref<Transform> beamSpawnPoint;
  Ref<Animator> cardsVisualAnimator;
  AssetRef cardFx;
  Ref<Transform> cardSpawnPoint;
  FIELDS(Enemy3019ShootAction, config, ballFx, ballSize, ballSpawnPoint, beamFx, warningFx, beamSpawnPoint,
         cardsVisualAnimator, cardFx, cardSpawnPoint)

  Ref<BoundHelper> _boundHelper;
  std::vector<Rental> _lstActiveBall;
};

struct DashConfig {
  float Duration = 0;
  Vec2 Distance{0};  // backwards, and up
  Curve Curve = ::Curve::Linear();
  FIELDS(DashConfig, Duration, Distance, Curve)
};

/// His spring, and how he hovers after the hero.
class Enemy3019DashAction : public EnemyActionBase {
 public:
  void OnBind() override;
  Task<> Dash(DashConfig config, CancelToken tokenCancel) const;
  Vec3 CalculateEndPoint(Vec2 distance) const;
  /// He keeps his height.
  Task<> SmoothFollowTarget(Ref<Character> target, float duration, float speed, float inertiaTime,
                            CancelToken token) const;

 private:
  Ref<BoundHelper> boundHelper;
};

struct TeleportConfig {
  float Distance = 0;  // between the hero and his near side
  FIELDS(TeleportConfig, Distance)
};

/// He is gone, and somewhere else.
class Enemy3019TeleportAction : public EnemyActionBase {
 public:
  void OnBind() override;
  /// On the floor beside the target.
  void Teleport(Vec3 targetPosition, TeleportConfig config) const {
    MoveTo(GetTeleportPoint(targetPosition, config.Distance));
  }
  Vec3 GetTeleportPoint(Vec3 targetPosition, float distance) const;
  /// To either side of the target, at its height or that much above it, wherever there is room.
  void PerformTeleportAction(Vec3 targetPosition, Vec2 teleportDistance) const;
  static std::vector<Vec3> GetTeleportPoints(Vec3 targetPosition, Vec2 teleportDistance);
  static Vec3 RandomPoint(Vec3 leftPoint, Vec3 rightPoint);
  /// With a puff of smoke at both ends, of which one outside the room is not seen.
  void MoveTo(Vec3 place) const;

 private:
  AssetRef vanishFx;
  FIELDS(Enemy3019TeleportAction, vanishFx)

  Ref<BoundHelper> boundHelper;
};

// Declared for his kit, and without behaviour.

class Enemy3019AppearAction : public Component {};
class Enemy3019TransformAction : public Component {};
