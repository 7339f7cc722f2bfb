/*
 * Ties a graphics object to the body in its branch, and scales it by the ratio of the body's
 * present size to its default size. Each frame starts again from the scale saved in `OnStart`, so
 * the factors never pile up.
 */
#include "movement/graphics/character_graphics.h"

#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"

REGISTER_COMPONENT(CharacterGraphicsScaler)

void CharacterGraphics::OnCreate() {
  characterActor = GetComponentInParent<CharacterActor>();  // The usual place, and far quicker to search.
  if (!characterActor) characterActor = ComponentUtilities::GetComponentInBranch<CharacterActor>(*this, true);
  if (!characterActor) Log::Warning("Warning: No CharacterActor component detected in this hierarchy.");
}

bool CharacterGraphics::HasActor() {
  if (!characterActor) SetEnabled(false);
  return static_cast<bool>(characterActor);
}

void CharacterGraphicsScaler::OnStart() { initialLocalScale = GetTransform().LocalScale(); }

void CharacterGraphicsScaler::OnFrame() {
  if (!HasActor() || !characterActor->IsEnabled()) return;
  if (!IsEnumMember(scaleHeightComponent)) return GetTransform().SetLocalScale(Vec3(1));
  const Vec2 ratio = characterActor->BodySize / characterActor->DefaultBodySize();
  // The width ratio fills all three axes, then the height ratio replaces the chosen one. A body of
  // 1 by 2 that shrinks to 1 by 1 gives (1, 0.5, 1) for Y.
  Vec3 factors(ratio.x);
  factors[static_cast<int>(scaleHeightComponent)] = ratio.y;
  GetTransform().SetLocalScale(initialLocalScale * factors);
}
