#include <array>

#include "ai/abilities/tuned_hits.h"
#include "ai/actions/ai_action_base.h"
#include "ai/actions/reaction_actions.h"
#include "ai/bosses/boss_3002/leaping.h"
#include "ai/considerations/skill_loop_range.h"
#include "ai/engine/black_board.h"
#include "config/enemies/boss_configs.h"
#include "movement/animation/animation_type.h"
#include "platform/core/wait.h"

/// The Mire Mother's landing.
class Enemy3002Skll0 : public TunedContact<Enemy3002Config, &Enemy3002Config::skill0Damage> {};
REGISTER_COMPONENT(Enemy3002Skll0)

/// Her tongue.
class Enemy3002Skll1 : public TunedContact<Enemy3002Config, &Enemy3002Config::skill1Damage> {};
REGISTER_COMPONENT(Enemy3002Skll1)

/// Plays her two skills in a fixed round, each when both have cooled down. The second waits for the hero to be near.
class Enemy3002SkillsAction : public Leaping<TargetedActionBase>, public IBossSkillLoop {
 public:
  static constexpr std::array skillParameter{"Attack0", "Attack1"};

  void Initialize(Brain& owner) override {
    Leaping::Initialize(owner);
    character = agent.As<BaseEnemy>();
    SubscribeOnce(character->skeletonAnimation->figure.event, this, &Enemy3002SkillsAction::AnimationStateOnEvent);
    SubscribeOnce(character->vitals->OnKilled, this, &Enemy3002SkillsAction::OnCharacterKilled);
    if (IsTuned(owner, config.get())) coolDownConfig = {config->skill0Cooldown, config->skill1Cooldown};
    // The counts of her last life ended with it.
    _currentCooldown.fill(-1);
    IsPlayingAnimationSkill = character->IgnoreGetHurtCancelSkill = false;
  }

  void OnStart() override {
    Leaping::OnStart();
    IsPlayingAnimationSkill = false;
  }

  void OnFixedUpdate() override {
    DetectTarget();
    if (!_target || !CanSkill(0) || !CanSkill(1)) return;
    const int next = GetSkillStack();
    if (next != 0 && (next != 1 || !InSpaceSkill1())) return;

    FacingTarget();
    DoSkill(next);
    indexSkill = (indexSkill + 1) % skillLoop.size();
  }

  int GetSkillStack() const override { return skillLoop.at(indexSkill); }
  float RangeOfSkill(int) const override { return rangeSkill1; }
  bool CanSkill(int index) const override { return _currentCooldown.at(index) <= 0 && !IsPlayingAnimationSkill; }

  bool InSpaceSkill1() override {
    DetectTarget();
    return _target && std::abs(_target->GetTransform().Position().x - characterActor->Position().x) <= rangeSkill1;
  }

 private:
  void DoSkill(int skillId) {
    SetPriorityLevel(PriorityLevel::Medium);
    SetAnimation(true, skillId);
    WaitEndAnimation(skillId).Forget();
    _currentCooldown.at(skillId) = coolDownConfig.at(skillId);
    OnCoolDown(skillId).Forget();
  }

  void SetAnimation(bool play, int skillId) {
    IsPlayingAnimationSkill = play;
    blackBoard->SetInt(GameWorldIds::PlayingSkill, play ? skillId : -1);
    SetBoolAnimation(skillParameter.at(skillId), play);
    character->IgnoreGetHurtCancelSkill = IgnoreGetHurtCancelSkill && play;
  }

  /// The next skill may start within the pause, and then keeps the priority.
  Task<> WaitEndAnimation(int skillId) {
    const CancelToken token = _endAnimationCancel.Renew() | LifeToken();
    co_await DelayOnActor(characterActor, character->GetAnimationDuration(_animationType.at(skillId)), token);
    SetAnimation(false, skillId);
    co_await DelayOnActor(characterActor, TimeIdleEndSkill, token);
    SetPriorityLevel(PriorityLevel::Low);
  }

  Task<> OnCoolDown(int skillId) {
    const CancelToken token = _cooldownSkillCancel.at(skillId).Renew() | RentalToken();
    while (_currentCooldown.at(skillId) > 0) {
      _currentCooldown.at(skillId) -= characterActor->DeltaTime();
      co_await NextFrame(token);
    }
  }

  void AnimationStateOnEvent(TrackEntry&, const AnimationEvent& event) { LeapOn(event, _target); }
  void OnCharacterKilled() { SetPriorityLevel(PriorityLevel::Low); }

  std::shared_ptr<const Enemy3002Config> config;
  bool IgnoreGetHurtCancelSkill = false;
  float TimeIdleEndSkill = 0.5f;
  float rangeSkill1 = 10;  // along x
  std::vector<AnimationType> _animationType{AnimationType::attack_0, AnimationType::attack_1};
  std::vector<int> skillLoop{0, 0, 1};
  FIELDS(Enemy3002SkillsAction, config, IgnoreGetHurtCancelSkill, TimeIdleEndSkill, rangeSkill1,
         Named("animationType", _animationType), skillLoop)

  Ref<BaseEnemy> character;
  std::array<float, 2> coolDownConfig{};
  std::array<float, 2> _currentCooldown{-1, -1};
  std::array<CancelSource, 2> _cooldownSkillCancel;
  CancelSource _endAnimationCancel;
  bool IsPlayingAnimationSkill = false;
  size_t indexSkill = 0;
};
REGISTER_TYPE(Enemy3002SkillsAction)

class AIEnemy3002InRangeConsideration : public SkillLoopRangeConsideration {
  void FitReach(IBossSkillLoop& skills) override {
    constexpr float kLeapReach = 100;
    const int skill = skills.GetSkillStack();
    if (skill == 0 && skills.CanSkill(0)) MaxDetectionDistance = kLeapReach;
    if (skill == 1 && skills.CanSkill(1) && !skills.InSpaceSkill1()) MaxDetectionDistance = skills.RangeOfSkill(1) - 1;
  }
};
REGISTER_TYPE(AIEnemy3002InRangeConsideration)

/// Lets her lie for her whole `die` clip and a while longer, in which the brood rises.
class AIEnemy3002DeathAction : public AIDeathAction {
 public:
  void Initialize(Brain& owner) override {
    AIDeathAction::Initialize(owner);
    TimeAnimation = _character->GetAnimationDuration(AnimationType::die) + timeOffset;
  }

 private:
  float timeOffset = 0;
  FIELDS(AIEnemy3002DeathAction, timeOffset)
};
REGISTER_TYPE(AIEnemy3002DeathAction)
