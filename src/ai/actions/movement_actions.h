#pragma once

// Walking. Neither action completes: the brain switches away from them.

#include <string>

#include "ai/actions/blackboard_action_base.h"
#include "ai/brains/enemy_brain_configs.h"
#include "foundation/datalab/preset_ids.h"

/// Tells the animator how the body moves.
class GroundMovementAction : public BlackboardActionBase {
 public:
  void PreCharacterSimulation(float dt) override;
  void PostCharacterSimulation(float dt) override;

  bool avoidFalling = true;
  std::string groundedParameter = "Grounded";
  std::string planarSpeedParameter = "PlanarSpeed";
  FIELDS(GroundMovementAction, avoidFalling, groundedParameter, planarSpeedParameter)

 protected:
  float Speed() const;
};

/// Chases the target along the ground.
class AIMoveTowardsTargetAction : public GroundMovementAction {
 public:
  void OnStart() override;
  void OnFixedUpdate() override { DoMove(); }
  void OnFinish() override;
  virtual void DoMove();
  virtual float ChasingSpeed() const;

  float minimumDistance = 1;  // each agent varies it by up to a half, so that a pack does not stand in one spot
  SerializableId gameObjectKeyName = GameWorldIds::Player;
  int boostSpeedPercent = 0;
  std::string chaseParameter = "IsChasing";
  FIELDS(AIMoveTowardsTargetAction, minimumDistance, gameObjectKeyName, boostSpeedPercent, chaseParameter)

 protected:
  Ref<SceneObject> _target;

 private:
  bool _isInit = false;
};

/// Walks to and fro between walls and ledges, or between the ends of its patrol.
class AIMoveAndPatrolAction : public GroundMovementAction, public PatrolSettings {
 public:
  void OnInitialized() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnFixedUpdate() override;
  void OnFinish() override;
  void PreCharacterSimulation(float dt) override;
  virtual void Patrol();
  virtual void ProcessPlanarMovement(float dt);

  void SetBoundPatrolConfig(bool patrols, bool isBound, bool isHorizontal, Vec2 start, Vec2 end);
  bool IsInBound(Vec3 position, float tolerance) const;
  bool IsAtBound(Vec3 position, float tolerance) const;
  Vec2 MiddleBound() const { return (boundPatrolStart + boundPatrolEnd) / 2.0f; }
  void Turn();
  void GetHash() const;

  bool changeDirectionOnWall = true;
  float turnTime = 0.5f;         // the pause before it walks back
  float timeBetweenTurn = 1.5f;  // at least
  AssetRef configAsset;          // for subclasses
  std::string verticalSpeedParameter = "VerticalSpeed";
  FIELDS(AIMoveAndPatrolAction, changeDirectionOnWall, turnTime, timeBetweenTurn, usePatrol, useBoundPatrol,
         horizontalBoundPatrol, boundPatrolStart, boundPatrolEnd, configAsset, verticalSpeedParameter)

 protected:
  virtual bool IsBlocked() const;
  /// A walker that paused at a ledge has turned already.
  virtual bool TurnsAfterPause() const;

  bool isTurning = false;
  float turnTimer = 0;
  bool hasTurned = false;
  float timeSinceTurn = 0;
  bool hasTurnedOnEdge = false;
  Vec2 _direction{0};
  Ref<EnemyBrainConfigs> _configBrain;

 private:
  float AlongPatrol(Vec2 point) const { return horizontalBoundPatrol ? point.x : point.y; }
  Vec2 Facing() const;
  void WaitToTurn(float dt);
};
