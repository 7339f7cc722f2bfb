#include "app/training/training_ground.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "movement/camera/camera_controller.h"
#include "movement/states/character_state_controller.h"
#include "platform/animation/figure_renderer.h"
#include "platform/assets/instantiate.h"
#include "platform/audio/audio.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/navigation/window_layers.h"
#include "platform/navigation/window_stack.h"
#include "platform/physics/collider_2d.h"

REGISTER_COMPONENT(TrainingGround)

void TrainingGround::OnStart() {
  hero->GetHeroDataConfiguration().HeroId = heroId;
  hero->Initialize();
  hero->attributes->Initialize();
  hero->vitals->Initialize();
  for (const Ref<BaseEnemy>& dummy : dummies) dummy->Initialize();
  for (const Ref<Collider2D>& hitBox : hero->skeletonAnimation->GetComponentsInChildren<Collider2D>()) {
    hitBox->OnTriggerEnter.Subscribe(this, &TrainingGround::OnSwingMeets);
  }
  camera->SetFollowTarget(hero->GetTransform());
  camera->SetCameraBound(*bound);

  Audio::PlayMusic(music, 2);
  WindowLayers::Current()->Find<ScreenContainer>()->Push(hud, {Ref(this)}).Forget();
  Log::Info("Training: ready");
}

void TrainingGround::OnPhysicsStep() { hero->characterStateController->EnqueueTransition(StateRole::ActiveSkill); }

void TrainingGround::OnSwingMeets(Collider2D& other) {
  const Ref<BaseEnemy> dummy = other.GetComponent<BaseEnemy>();
  if (!dummy || other.isTrigger) return;
  dummy->skeletonAnimation->figure.SetAnimation(0, "hurt", false);
  dummy->skeletonAnimation->figure.AddAnimation(0, "idle", true);
  const Ref<SceneObject> effect = Instantiate(impact, {.position = dummy->MidPosition()});
  CallAfter(1, effect->DestroyToken(), [effect] { effect->Destroy(); });
  Audio::PlaySound("hit");
  hit();
}
