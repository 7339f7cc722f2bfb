/*
 * Lifts airborne characters that a moving one-way platform runs into. `OnPhysicsStep` notes where
 * the platform is before the simulation, and `UpdatePlatform`, called after it, sweeps the
 * platform's box along the distance covered. Each character that passes the checks is moved along
 * by what was left of the sweep and then grounded. Without a collider and a rigid body the
 * component logs an error and disables itself.
 */
#include "movement/body/dynamic_one_way_platform.h"

#include "movement/body/character_actor.h"
#include "movement/physics/collider_component.h"
#include "movement/physics/custom_utilities.h"
#include "movement/physics/physics_component.h"
#include "platform/core/log.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(DynamicOneWayPlatform)

namespace {

constexpr float kBackstep = 0.1f;

}  // namespace

bool DynamicOneWayPlatform::ValidateOWPCollision(const CharacterActor& characterActor, Vec3 contactPoint) {
  return characterActor.CheckOneWayPlatformCollision(contactPoint, characterActor.Position());
}

void DynamicOneWayPlatform::OnCreate() {
  colliderComponent = ColliderComponent::CreateInstance(Owner(), true);
  physicsComponent = PhysicsComponent::CreateInstance(Owner());
  rigidbodyComponent = RigidbodyComponent::CreateInstance(Owner());
  if (colliderComponent && rigidbodyComponent) return;
  Log::Error("The moving platform {} needs a rigid body and a collider", Owner().Path());
  SetEnabled(false);
}

void DynamicOneWayPlatform::OnEnable() {
  // Travel is measured from here if a simulation ends before this component's first
  // `OnPhysicsStep`.
  preSimulationPosition = rigidbodyComponent->Position();
  Physics2D::AfterStep()
      .Subscribe(this, [this] { Guarded("a moving platform", [&] { UpdatePlatform(); }); })
      .Until(DisableToken());
}

void DynamicOneWayPlatform::OnPhysicsStep() {
  preSimulationPosition = rigidbodyComponent->Position();
  physicsComponent->ClearContacts();
}

void DynamicOneWayPlatform::UpdatePlatform() {
  const Vec3 travel = rigidbodyComponent->Position() - preSimulationPosition;
  const auto [length, direction] = CustomUtilities::GetMagnitudeAndDirection(travel);
  // The sweep starts early and still ends where the platform is, to meet whoever has only just sunk into it.
  const Vec3 backstep = direction * kBackstep;
  physicsComponent->BoxCastAll(colliderComponent->Center() - travel - backstep, colliderComponent->BoundsSize(),
                               rigidbodyComponent->Rotation(), travel + backstep, {characterLayerMask});

  for (const HitInfo& hit : physicsComponent->HitsBuffer) {
    const Ref<CharacterActor> character =
        hit.distance > 0 ? CustomUtilities::GetOrRegisterValue(characters, hit.transform) : nullptr;
    if (!character) continue;
    // Comes before the checks below, so it also applies to characters that are not lifted.
    physicsComponent->IgnoreCollision(*hit.transform, true);
    if (character->IsGrounded() || !ValidateOWPCollision(*character, hit.point)) continue;
    // If the platform rose 0.3 and met the character 0.25 into the sweep, the character goes up by
    // 0.3 + 0.1 - 0.25 = 0.15.
    character->SweepAndTeleport(character->Position() + direction * (length + kBackstep - hit.distance));
    character->ForceGrounded();
  }
}
