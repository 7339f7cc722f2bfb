/*
 * Turns the enemy towards the hero once at each enabling, and tells from the shield's position
 * whether a point lies in front.
 */
#include "combat/actors/enemy_1005.h"

#include "combat/actors/hero.h"
#include "combat/units/unit_manager.h"
#include "movement/body/character_actor.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"

REGISTER_COMPONENT(Enemy1005)

void Enemy1005::Inject(Scope& scope) { unitManager = scope.TryResolve<UnitManager>(); }

bool Enemy1005::IsFacingShield(Vec3 position) const { return characterActor->IsFacing(shield->Position(), position); }

Task<> Enemy1005::FaceHero() {
  // The hero and the body may be ready later than this enemy. Disabling it ends the wait.
  co_await WaitUntil([this] { return unitManager && unitManager->hero && characterActor->IsActiveAndEnabled(); },
                     DisableToken());
  FacingTarget(unitManager->hero->GetTransform().Position());
}
