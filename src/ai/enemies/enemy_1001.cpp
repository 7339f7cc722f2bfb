/*
 * A melee action that turns to its target before the base class begins the strike, and takes its
 * cooldown from the config if one is set.
 */
#include "ai/actions/skill_actions.h"
#include "config/enemies/enemy_configs.h"

/// The brute's overhead smash. Its clip switches the hit box.
class AI1001MeleeAction : public BaseSkillMeleeAction {
 public:
  void Initialize(Brain& owner) override {
    BaseSkillMeleeAction::Initialize(owner);
    if (config) _cooldownConfig = config->attackCooldown;
  }

  void DoSkill() override {
    FacingTarget();
    BaseSkillMeleeAction::DoSkill();
  }

 private:
  std::shared_ptr<const Enemy1001Config> config;
  FIELDS(AI1001MeleeAction, config)
};

REGISTER_TYPE(AI1001MeleeAction)
