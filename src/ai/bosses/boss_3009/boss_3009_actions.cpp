#include "ai/abilities/clip_cue.h"
#include "ai/abilities/fall.h"
#include "ai/actions/skill_move.h"
#include "ai/bosses/boss_3009/boss_3009_summons.h"
#include "combat/actors/base_enemy.h"
#include "movement/animation/animation_type.h"
#include "platform/core/wait.h"

// Glutroot's moves. His leaps take his weight away; he gets it back where he lands.

/// Leaps to the wall that is away from the hero.
class AI3009JumpBackAction : public SkillMove<Enemy3009Summon> {
 public:
  Task<> DoSkill(CancelToken token) override {
    ShowAttack(true);
    co_await WaitForEndOf(chargedAnim, token);
    if (!_target) co_return;
    fall->EnableGravity = false;
    co_await skill->StartJump(_target->MidPosition(), token);
  }

  void OnFinish() override {
    SkillMove::OnFinish();
    fall->EnableGravity = true;
    ShowAttack(false);
  }

 private:
  AnimationType chargedAnim = AnimationType::attack_3;
  FIELDS(AI3009JumpBackAction, chargedAnim)
};
REGISTER_TYPE(AI3009JumpBackAction)

/// Roars for the lightning that hatches his young.
class AI3009SummonAction : public SkillMove<Enemy3009Summon> {
 public:
  Task<> DoSkill(CancelToken token) override {
    co_await ScriptedAction::DoSkill(token);
    skill->StartLightningAttack(LifeToken()).Forget();
    co_await WaitForEndOf(chargedLightningAnim, token);
  }

 private:
  AnimationType chargedLightningAnim = AnimationType::attack_3_2;
  FIELDS(AI3009SummonAction, chargedLightningAnim)
};
REGISTER_TYPE(AI3009SummonAction)

/// Leaps beside the hero, and strikes at once. He does without when he is near.
class AI3009JumpNearTarget : public SkillMove<Enemy3009NormalStrike> {
 public:
  AI3009JumpNearTarget() { isUsingCooldown = false; }

  Task<> DoSkill(CancelToken token) override {
    co_await ScriptedAction::DoSkill(token);
    if (!_target) co_return;
    fall->EnableGravity = false;
    co_await skill->StartJumping(_target->MidPosition(), token);
  }

  void OnFinish() override {
    SkillMove::OnFinish();
    fall->EnableGravity = true;
  }
};
REGISTER_TYPE(AI3009JumpNearTarget)

/// Swipes, with a step forward on each of the clip's beats. It is all that his young can do.
class AI3009NormalStrikeAction : public SkillMove<Enemy3009NormalStrike> {
 public:
  Task<> DoSkill(CancelToken token) override {
    Subscriptions steps;
    steps += OnClipEvent(*agent.As<Character>(), "move", [&] { skill->Move(token).Forget(); });
    co_await ScriptedAction::DoSkill(token);
    co_await WaitForEndOf(animMelee, token);
  }

  NextMove Next() const override { return {.after = actionSequenceId, .startsGroupOver = isEnemy3010}; }

 private:
  AnimationType animMelee = AnimationType::attack_1_2;
  bool isEnemy3010 = false;
  FIELDS(AI3009NormalStrikeAction, animMelee, isEnemy3010)
};
REGISTER_TYPE(AI3009NormalStrikeAction)

/// Leaps high over the hero, and hangs there without weight until he drops.
class AI3009JumpingAction : public SkillMove<Enemy3009SuperHeroLanding> {
 public:
  AI3009JumpingAction() { isUsingCooldown = false; }

  Task<> DoSkill(CancelToken token) override {
    co_await ScriptedAction::DoSkill(token);
    co_await WaitForEndOf(animType0, token);
    if (!_target) co_return;
    FacingTarget();
    fall->EnableGravity = false;
    co_await skill->StartJumping(_target->MidPosition(), token);
    skill->ShowSlamWarningVFX(token).Forget();
    co_await Delay(suspendedTime, token);
  }

 private:
  float suspendedTime = 2;
  AnimationType animType0 = AnimationType::attack_0;  // while he sinks down for it
  FIELDS(AI3009JumpingAction, suspendedTime, animType0)
};
REGISTER_TYPE(AI3009JumpingAction)

/// Drops where he aimed, and sends roots both ways. He does it all twice.
class AI3009SuperheroLandingAction : public SkillMove<Enemy3009SuperHeroLanding> {
 public:
  void OnInitialized() override {
    SkillMove::OnInitialized();
    _slamCount = 0;
  }

  Task<> DoSkill(CancelToken token) override {
    co_await NextFrame(token);
    fall->EnableGravity = true;
    Slam(token).Forget();
    co_await WaitForEndOf(animSlam, token);
  }

  void SetBlackBoardValue() override {
    SkillMove::SetBlackBoardValue();
    if (IsDone()) _slamCount = 0;
  }
  NextMove Next() const override { return {.after = actionSequenceId, .startsGroupOver = !IsDone()}; }

 private:
  bool IsDone() const { return _slamCount > 1; }

  Task<> Slam(CancelToken token) {
    co_await skill->StartSlam(token);
    ++_slamCount;
    co_await NextFrame(token);
    co_await skill->Shoot(LifeToken());
  }

  AnimationType animSlam = AnimationType::attack_0_3;
  FIELDS(AI3009SuperheroLandingAction, animSlam)

  int _slamCount = 0;
};
REGISTER_TYPE(AI3009SuperheroLandingAction)

/// Digs himself in, and comes up in the middle of the room.
class AI3009MovingWallAction : public SkillMove<Enemy3009MovingWall> {
 public:
  Task<> DoSkill(CancelToken token) override {
    co_await ScriptedAction::DoSkill(token);
    co_await WaitForEndOf(animDigDown, token);
    skill->Move();
    co_await WaitForEndOf(animDigUp, token);
  }

 private:
  AnimationType animDigDown = AnimationType::attack_2;
  AnimationType animDigUp = AnimationType::appear;
  FIELDS(AI3009MovingWallAction, animDigDown, animDigUp)
};
REGISTER_TYPE(AI3009MovingWallAction)

/// Falls on his belly, and the earth runs from him in walls. He does it over and over.
class AI3009WallAction : public SkillMove<Enemy3009MovingWall> {
 public:
  AI3009WallAction() { actionSequenceId = 11; }

  void OnInitialized() override {
    SkillMove::OnInitialized();
    _currentActionCount = 0;
  }

  Task<> DoSkill(CancelToken token) override {
    Subscriptions beats;
    beats += OnClipEvent(*agent.As<Character>(), "shoot", [&] { skill->SpawnWall().Forget(); });
    co_await WaitForEndOf(wallSlamAnimation, token);
  }

  void SetBlackBoardValue() override {
    if (++_currentActionCount < maxLoopAction) return RequestCooldown(delayPerSpawn);  // the turn stays his
    _currentActionCount = 0;
    SkillMove::SetBlackBoardValue();
  }

 private:
  float delayPerSpawn = 3;
  int maxLoopAction = 3;
  AnimationType wallSlamAnimation = AnimationType::attack_2_2;
  FIELDS(AI3009WallAction, delayPerSpawn, maxLoopAction, wallSlamAnimation)

  int _currentActionCount = 0;
};
REGISTER_TYPE(AI3009WallAction)
