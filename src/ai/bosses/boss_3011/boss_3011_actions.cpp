#include "ai/abilities/beam_fan.h"
#include "ai/actions/ai_action_base.h"
#include "ai/bosses/boss_3011/boss_3011_beams.h"
#include "ai/bosses/boss_3011/boss_3011_needles.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"
#include "platform/core/wait.h"

// The moves of the Unblinking. Each is a group of its own in its brain, and has that group's index for an id.

using ComponentUtilities::GetComponentInBranch;

/// Hangs needles in the air, which follow the hero with their tips before they fly at him.
class AI3011HomingSwordsAction : public ScriptedAction {
 public:
  AI3011HomingSwordsAction() { actionSequenceId = 2; }

  void OnInitialized() override {
    ScriptedAction::OnInitialized();
    swords = GetComponentInBranch<Enemy3011HomingSwords>(*brain);
  }

  Task<> DoSkill(CancelToken token) override {
    constexpr float kWarningTime = 0.5f;
    co_await ScriptedAction::DoSkill(token);
    ShowAttack(true);
    co_await Delay(chargeTime, token);
    co_await swords->SpawnNeedle(totalNeedle, needleCenter, distancePerNeedle, needleSpeed, delaySpawnTime, token);
    co_await Delay(std::max(suspendedTime - kWarningTime, 0.0f), token);
    swords->ShowWays();
    co_await Delay(std::min(suspendedTime, kWarningTime), token);
    co_await swords->ReleaseNeedle(delayDespawnNeedle, needleDelayReleaseTime, token);
  }

  void OnUpdate() override {
    ScriptedAction::OnUpdate();
    if (_target) swords->AimNeedlesAtPlayer(*_target);
  }

  void OnFinish() override {
    ScriptedAction::OnFinish();
    swords->DespawnQueue();
    ShowAttack(false);
  }

 private:
  int totalNeedle = 5;
  Vec3 needleCenter{0, 5, 0};  // in the room, where the third hangs
  float distancePerNeedle = 3;
  float needleSpeed = 10;
  float delayDespawnNeedle = 0.5f;
  float chargeTime = 0.5f;
  float delaySpawnTime = 0.2f;
  float suspendedTime = 2;
  float needleDelayReleaseTime = 0.34f;
  FIELDS(AI3011HomingSwordsAction, totalNeedle, needleCenter, distancePerNeedle, needleSpeed, delayDespawnNeedle,
         chargeTime, delaySpawnTime, suspendedTime, needleDelayReleaseTime)

  Ref<Enemy3011HomingSwords> swords;
};
REGISTER_TYPE(AI3011HomingSwordsAction)

/// What the moves with beams share: none outlasts its move.
template <class Beams>
class AI3011BeamAction : public ScriptedAction {
 public:
  void OnInitialized() override {
    ScriptedAction::OnInitialized();
    beams = GetComponentInBranch<Beams>(*brain);
  }

  void OnFinish() override {
    ScriptedAction::OnFinish();
    beams->Despawn();
    ShowAttack(false);
  }

 protected:
  Ref<Beams> beams;
};

/// One beam after another at the hero's height, from one side and then the other.
class AI3011HorizontalBeamAction : public AI3011BeamAction<Enemy3011HorizontalBeam> {
 public:
  AI3011HorizontalBeamAction() { actionSequenceId = 1; }

  Task<> DoSkill(CancelToken token) override {
    constexpr float kAhead = -90;  // a beam runs up, and a prism looks to its right
    co_await ScriptedAction::DoSkill(token);
    ShowAttack(true);
    bool _isLeft = beams->IsLeftSide();
    for (int beam = 0; beam < totalBeam && _target; ++beam, _isLeft = !_isLeft) {
      co_await beams->SpawnHolder(_target->MidPosition(), _isLeft, distanceMapBound, distanceToTarget, token);
      co_await Delay(delaySpawnWarning, token);
      co_await beams->SpawnWarning({kAhead}, token);
      co_await Delay(std::max(chargeTime - delaySpawnWarning, 0.0f), token);
      co_await beams->SpawnBeam(token);
      co_await Delay(activeBeamTime, token);
      beams->Despawn();
      co_await Delay(delayPerBeamTime, token);
    }
  }

 private:
  int totalBeam = 3;
  float distanceMapBound = 3;  // how far beyond the walls a prism may stand
  float distanceToTarget = 5;
  float chargeTime = 1;
  float delaySpawnWarning = 0;  // out of the charge
  float activeBeamTime = 3;
  float delayPerBeamTime = 1;
  FIELDS(AI3011HorizontalBeamAction, totalBeam, distanceMapBound, distanceToTarget, chargeTime, delaySpawnWarning,
         activeBeamTime, delayPerBeamTime)
};
REGISTER_TYPE(AI3011HorizontalBeamAction)

/// A wheel of beams that turns round its eye.
class AI3011SpinningBeamAction : public AI3011BeamAction<Enemy3011SpinningBeam> {
 public:
  Task<> DoSkill(CancelToken token) override {
    co_await ScriptedAction::DoSkill(token);
    characterActor->SetYaw(Vec3(1, 0, 0));  // its spines turn with the beams only if it faces right
    ShowAttack(true);
    co_await beams->SpawnCenter(agent->MidPosition(), 0, token);
    co_await beams->SpawnWarning(EvenAngles(totalBeam), token);
    co_await Delay(chargeTime, token);
    co_await beams->SpawnBeam(token);
    co_await Delay(delaySpinTime, token);
    co_await beams->StartSpinning(spinningTime, spinSpeed, token);
  }

 private:
  int totalBeam = 1;
  float chargeTime = 1;
  float delaySpinTime = 0.33f;
  float spinningTime = 3;
  float spinSpeed = 10;  // seconds for a full turn
  FIELDS(AI3011SpinningBeamAction, totalBeam, chargeTime, delaySpinTime, spinningTime, spinSpeed)
};
REGISTER_TYPE(AI3011SpinningBeamAction)
