/*
 * Sets up a practice scene with a hero and dummies, then keeps triggering the hero's active skill.
 * OnStart prepares hero, pools, dummies, camera, music and HUD once; OnPhysicsStep then queues the
 * skill again whenever none is running.
 */
#include "app/training/training_ground.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/heroes/hero_outfit.h"
#include "combat/skills/active_skill_manager.h"
#include "combat/skills/teleport_strike_skill.h"
#include "combat/skills/transformation_skill.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_utils.h"
#include "foundation/pools/pool_manager.h"
#include "movement/camera/camera_controller.h"
#include "movement/states/character_state_controller.h"
#include "platform/audio/audio.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/navigation/window_layers.h"
#include "platform/navigation/window_stack.h"

REGISTER_COMPONENT(TrainingGround)

void TrainingGround::OnStart() {
  ConfigUtils::PreLoadFirst().Forget();
  HeroOutfit::AsHeBegan(*hero, heroId);
  scope = std::make_shared<Scope>();
  PoolManager::Initialize(scope, *SceneObject::Create("Pools"));
  // Each dummy is initialized before its vitals are touched. Locked health and no knockback keep
  // it in place for the next hit.
  for (const Ref<BaseEnemy>& dummy : dummies) {
    dummy->Initialize();
    dummy->vitals->IsLockHealth = true;
    dummy->SetCanKnockBack(false);
  }
  hero->OnDealDamageSuccess.Subscribe(this, [this] { hit(); });
  camera->SetFollowTarget(hero->GetTransform());
  camera->SetCameraBound(*bound);

  Audio::PlayMusic(music, 2);
  WindowLayers::Current()->Find<ScreenContainer>()->Push(hud, {Ref(this)}).Forget();
  Log::Info("Training: ready");
}

void TrainingGround::OnPhysicsStep() {
  ActiveSkillManager& manager = *hero->activeSkillManager;
  const std::shared_ptr<ActiveSkill> skill = manager.ActiveSkill();
  const auto form = std::dynamic_pointer_cast<Hero9Skill>(skill);
  // A cast to another skill's type gives null, so the second test concerns Hero9Skill alone: while
  // HasTransform is set, nothing is queued even if IsActiveSkill is false.
  if (manager.IsActiveSkill || (form && form->HasTransform)) return;
  if (!manager.IsFullRage()) manager.ResetRage(Hero::Percent);
  // Hero8Skill looks for its enemies before the transition is queued.
  if (const auto strike = std::dynamic_pointer_cast<Hero8Skill>(skill)) strike->GetEnemyInRanged(*hero);
  hero->characterStateController->EnqueueTransition(StateRole::ActiveSkill);
}
