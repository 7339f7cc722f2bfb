/*
 * Gives the boss's children a leaping melee attack, built on the melee action's cooldown and clip
 * events, with the rise and drop that Leaping adds.
 */
#include "ai/abilities/tuned_hits.h"
#include "ai/actions/skill_actions.h"
#include "ai/bosses/boss_3002/leaping.h"
#include "config/enemies/boss_configs.h"

/// The leap of the Mire Mother's brood, who wait a moment after they have risen.
class Enemy3003Skill0Action : public Leaping<BaseSkillMeleeAction> {
 public:
  void Initialize(Brain& owner) override {
    Leaping::Initialize(owner);
    if (IsTuned(owner, config.get())) _cooldownConfig = config->attackCooldown;
    // The first leap waits out the rise: an appear clip of 1 s and the default offset make 1.5 s.
    _currentCooldown = character->GetAnimationDuration(AnimationType::appear) + offsetTime;
    OnCoolDown().Forget();
  }

  void DoSkill() override {
    FacingTarget();
    Leaping::DoSkill();
  }

  void AnimationStateOnEvent(TrackEntry& trackEntry, const AnimationEvent& event) override {
    Leaping::AnimationStateOnEvent(trackEntry, event);
    LeapOn(event, target);
  }

  void OnCharacterKilled(const Damage& damage) override {
    Leaping::OnCharacterKilled(damage);
    // Stops a leap that is under way, which would otherwise go on moving the body.
    _cancellationMove.Cancel();
  }

 private:
  std::shared_ptr<const Enemy3003Config> config;
  float offsetTime = 0.5f;
  FIELDS(Enemy3003Skill0Action, config, offsetTime)
};
REGISTER_TYPE(Enemy3003Skill0Action)
