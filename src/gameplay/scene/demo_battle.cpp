/*
 * Builds a small fight straight from templates. The scope registers the camera and the units, and
 * Inject keeps that scope because OnCreate hands it to the hero and each enemy it creates. Inject
 * therefore has to run before OnCreate.
 */
#include "gameplay/scene/demo_battle.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/heroes/hero_outfit.h"
#include "combat/units/unit_manager.h"
#include "config/core/config_utils.h"
#include "movement/camera/camera_controller.h"
#include "platform/assets/instantiate.h"
#include "platform/core/scope.h"
#include "platform/device/device.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(DemoBattleScope)
REGISTER_COMPONENT(DemoBattle)
REGISTER_COMPONENT(GameSetting)
REGISTER_COMPONENT(TowerC1)

namespace {

// Shared by the demo fight and GameSetting.
constexpr int kFrameRate = 60;

}  // namespace

void DemoBattleScope::Configure(Scope& builder) {
  builder.RegisterInstance(cameraController);
  builder.RegisterInstance(unitManager);
}

void DemoBattle::Inject(Scope& scope) {
  Resolver = scope;
  cameraController = scope.Resolve<CameraController>();
}

void DemoBattle::OnCreate() {
  // Started without waiting, so the rest of this method does not depend on its having finished.
  ConfigUtils::PreLoadFirst().Forget();
  if (IsUsingMap) Instantiate("MapEnvironment/Campaign/" + mapName);
  const Ref<Hero> hero = Instantiate("Unit/Hero/Hero_1", {.scope = Resolver.Get()})->GetComponent<Hero>();
  HeroOutfit::AsHeBegan(*hero, 0);
  cameraController->SetFollowTarget(hero->GetTransform());
  Device::SetTargetFrameRate(kFrameRate);
  // The spawn point is read only inside the loop, so it may stay unset when there are no names.
  // All enemies appear on the same spot.
  for (const std::string& name : enemyNames) {
    Instantiate("Unit/Enemy/" + name,
                {.position = whereToSpawnEnemy->Position(), .rotation = Quat(1, 0, 0, 0), .scope = Resolver.Get()})
        ->GetComponent<BaseEnemy>()
        ->Initialize();
  }
}

void GameSetting::OnCreate() { Device::SetTargetFrameRate(kFrameRate); }
