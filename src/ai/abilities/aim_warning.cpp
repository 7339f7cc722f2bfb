/*
 * Rotates the enemy's named warning about z, to the angle from the enemy to the end point; without
 * such a warning nothing happens.
 */
#include "ai/abilities/aim_warning.h"

#include "movement/body/character_actor.h"
#include "platform/math/geometry.h"
#include "platform/scene/transform.h"

void AimWarning(const CharacterActor& enemy, std::string_view name, Vec3 end) {
  const Ref<Transform> warning = enemy.GetTransform().Find(name);
  if (warning) warning->SetRotation(RotationZ(Math::AngleOf(Vec2(end - enemy.Position()))));
}
