#include "ai/abilities/tuned_hits.h"
#include "ai/actions/boss_skill_round.h"
#include "ai/actions/reaction_actions.h"
#include "ai/bosses/boss_3002/leaping.h"
#include "config/enemies/boss_configs.h"
#include "movement/animation/animation_type.h"

/// The Mire Mother's landing.
class Enemy3002Skll0 : public TunedContact<Enemy3002Config, &Enemy3002Config::skill0Damage> {};
REGISTER_COMPONENT(Enemy3002Skll0)

/// Her tongue.
class Enemy3002Skll1 : public TunedContact<Enemy3002Config, &Enemy3002Config::skill1Damage> {};
REGISTER_COMPONENT(Enemy3002Skll1)

/// One of her skills. It cools down on her own clock.
template <float Enemy3002Config::* kCooldown>
class Enemy3002SkillAction : public TunedSkill<BaseSkillBossAction, Enemy3002Config, kCooldown> {
  float CooldownStep() const override { return this->characterActor->DeltaTime(); }
};
class Enemy3002Skill0Action : public Enemy3002SkillAction<&Enemy3002Config::skill0Cooldown> {};
REGISTER_COMPONENT(Enemy3002Skill0Action)
class Enemy3002Skill1Action : public Enemy3002SkillAction<&Enemy3002Config::skill1Cooldown> {};
REGISTER_COMPONENT(Enemy3002Skill1Action)

/// Each comes when both have cooled down, and the hero is within its range.
class Enemy3002SkillsAction : public Leaping<BossSkillRound> {
 public:
  Enemy3002SkillsAction() { skillLoop = {0, 0, 1}; }

  void Initialize(Brain& owner) override {
    Leaping::Initialize(owner);
    SubscribeOnce(agent.As<Character>()->skeletonAnimation->figure.event, this,
                  &Enemy3002SkillsAction::AnimationStateOnEvent);
  }

 private:
  bool MayStart() const override {
    return All([this](int id) { return CanSkill(id); }) && InSpace(GetSkillStack());
  }
  void AnimationStateOnEvent(TrackEntry&, const AnimationEvent& event) { LeapOn(event, _target); }
};
REGISTER_TYPE(Enemy3002SkillsAction)

/// She hops nearer for her tongue. While the next skill cools down, the reach stays as it was.
class AIEnemy3002InRangeConsideration : public SkillLoopRangeConsideration {
  void FitReach(const BossSkillRound& skills) override {
    const int skill = skills.GetSkillStack();
    if (!skills.CanSkill(skill)) return;
    if (skill == 0) {
      MaxDetectionDistance = skills.RangeOfSkill(skill);
    } else if (!skills.InSpace(skill)) {
      MaxDetectionDistance = skills.RangeOfSkill(skill) - 1;
    }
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
