/*
 * Starts the skill, its armour effect and a delayed warning together, then leaves the burst to the
 * clip's event. The end of the animation closes the skill and takes off the armour. The warning
 * keeps its own time, so it is also despawned on death and on the next Initialize.
 */
#include "ai/abilities/first_skill.h"
#include "ai/actions/skill_actions.h"
#include "combat/actors/base_enemy.h"
#include "combat/effects/material_property_modifier.h"
#include "config/enemies/enemy_configs.h"
#include "foundation/pools/pool_manager.h"
#include "platform/core/wait.h"

/// The quillback shows how far its quills reach, and bursts on the event that is named like its clip.
class Enemy1401Skill0Action : public BaseSkillMeleeAction {
 public:
  void Initialize(Brain& owner) override {
    BaseSkillMeleeAction::Initialize(owner);
    _skill0 = FirstSkillOf<BaseSkill>(*character);
    if (config) _cooldownConfig = config->attackCooldown;
    // Its last life may have ended in the middle of a burst.
    character->materialPropertyModifier->RemoveSuperArmorFx();
    PoolManager::Despawn(_fx);
  }

  void DoSkill() override {
    FacingTarget();
    BaseSkillMeleeAction::DoSkill();
    if (_skill0) _skill0->DoSkill();
    character->materialPropertyModifier->ApplySuperArmorFx();
    SpawnFX().Forget();
  }

  void OnTriggetEvent(const AnimationEvent&) override {
    if (_skill0) _skill0->OnTriggerEvent();
  }

  Task<> OnEndAnimation() override {
    if (_skill0) _skill0->EndSkill();
    character->materialPropertyModifier->RemoveSuperArmorFx();
    return BaseSkillMeleeAction::OnEndAnimation();
  }

  void OnCharacterKilled(const Damage& damage) override {
    BaseSkillMeleeAction::OnCharacterKilled(damage);
    PoolManager::Despawn(_fx);
  }

 private:
  // With the default delay the warning appears after 0.16 seconds and goes 1.5 seconds after its
  // spawn has finished, however long the clip is.
  Task<> SpawnFX() {
    constexpr float kLongestWarning = 1.5f;
    // Taken once, before the first wait, so that both delays and the spawn hang on the same token.
    const CancelToken life = LifeToken();
    co_await Delay(DelaySpawnFXWarning, life);
    _fx = Rental(co_await PoolManager::Spawn("VFX_1401_warning", {.parent = character->GetTransform(), .token = life}));
    co_await Delay(kLongestWarning, life);
    PoolManager::Despawn(_fx);
  }

  std::shared_ptr<const Enemy1401Config> config;
  float DelaySpawnFXWarning = 0.16f;
  FIELDS(Enemy1401Skill0Action, config, DelaySpawnFXWarning)

  Ref<BaseSkill> _skill0;
  Rental _fx;
};
REGISTER_TYPE(Enemy1401Skill0Action)
