#pragma once

#include "ai/abilities/action_parameters.h"
#include "ai/actions/ai_action_base.h"
#include "movement/animation/animation_type.h"

class Enemy3021Dash;
class Enemy3021Summon;
class Enemy3021Teleport;
class Fall;

/// The Blank Queen's skills. The first two are summonings.
ENUM(ESkillType, RoyalSpear, RoyalDecree, RoyalDash, RoyalSlam, RoyalSlash)

/// Her dash from wall to wall, her slam, which may first be feinted, or her cuts. Her knight dashes too.
class AI3021DashAction : public AIActionBase {
 public:
  void OnInitialized() override;
  void OnStart() override;
  void OnFinish() override;
  Task<> DoSkill(CancelToken token) override;
  /// Without a brain that fights in phases it asks for nothing.
  void SetBlackBoardValue() override;

  ESkillType skillType = ESkillType::RoyalSpear;
  AnimationType chargeAnimation = AnimationType::attack_0_1;
  // The dash.
  float dashSpeed = 0;
  Vec2 distanceFromTarget{0};  // its x is the distance that is kept from the walls
  // The slam.
  int totalFakeOut = 2;  // one more than it is feinted at most
  int fakeOutPercent = 0;
  int slamProcess = 0;  // percent of her height at which a feint stops
  float shockWaveSpeed = 10;
  float fakeOutThreshold = 7;  // it is never feinted with the hero nearer than this
  float slamDuration = 0.5f;
  // The cuts.
  float moveSpeed = 0;
  float moveDistance = 0;  // of the lunge with each
  float distanceToStrike = 7;
  float energySpeed = 10;
  AnimationType thirdAnimation = AnimationType::attack_3_1;
  float thirdHitChange = 60;  // percent
  FIELDS(AI3021DashAction, skillType, chargeAnimation, dashSpeed, distanceFromTarget, totalFakeOut, fakeOutPercent,
         slamProcess, shockWaveSpeed, fakeOutThreshold, slamDuration, moveSpeed, moveDistance, distanceToStrike,
         energySpeed, thirdAnimation, thirdHitChange)

 protected:
  /// The handlers that end with the run.
  Subscriptions whileRunning;

 private:
  Task<> SetupRoyalDash(CancelToken token);
  Task<> SetupRoyalSlam(CancelToken token);
  Task<> SetupRoyalSlash(CancelToken token);
  Task<> Approach(CancelToken token);
  bool CheckFakeOut() const;

  void HandleShootEvent();
  void HandleMoveEvent();
  Task<> HandleFallEvent();

  Ref<Enemy3021Dash> _enemy3021Dash;
  Ref<Enemy3021Summon> _enemy3021Summon;
  Ref<Fall> _fall;
  int _fakeOutCount = 0;
  bool _isActiveFakeOut = false;
};

/// Takes her to a place that depends on where the hero is. Above the floor she stays in the air.
class AI3021TeleportAction : public ScriptedAction {
 public:
  void OnInitialized() override;
  Task<> DoSkill(CancelToken token) override;

 private:
  TeleportParameter teleportOption;
  FIELDS(AI3021TeleportAction, teleportOption)

  Ref<Enemy3021Teleport> _enemy3021Teleport;
  Ref<Fall> _fall;
};
