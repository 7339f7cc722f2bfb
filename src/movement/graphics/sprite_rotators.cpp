/*
 * Shows a body's facing by mirroring flat graphics. The sprite and effect rotators save their
 * starting scale in a `ScaleFlip` and apply it in each late frame, unless a mode or switch holds
 * them back. The spine rotator changes no transform: it reads the figure's x scale and hands it to
 * the animation handler.
 */
#include "movement/graphics/sprite_rotators.h"

#include "foundation/helpers/component_utilities.h"
#include "movement/animation/skeleton_animation_handler.h"
#include "movement/body/character_actor.h"
#include "platform/animation/figure_renderer.h"
#include "platform/math/geometry.h"

REGISTER_COMPONENT(CharacterSpriteRotator)
REGISTER_COMPONENT(CharacterGraphics2DRotator)
REGISTER_COMPONENT(VFXSpriteRotator)
REGISTER_COMPONENT(CharacterSpineRotator)

namespace {

// Forward (1, 0) with up (0, 1) gives 1, and forward (-1, 0) gives -1. Up takes part, so for a
// body hanging upside down the answer is reversed.
bool FacesRight(const CharacterActor& actor) { return Math::Cross(Vec2(actor.Forward()), Vec2(actor.Up())) > 0; }

}  // namespace

void ScaleFlip::Start(const Transform& graphics, const Ref<CharacterActor>& actor) {
  initialScale = graphics.LocalScale();
  initialForward = graphics.Forward();
  // One that was turned round as it spawned would otherwise face the wrong way for good.
  if (actor && !FacesRight(*actor)) initialForward = Math::AngleAxis(180, actor->Up()) * initialForward;
}

void ScaleFlip::Apply(Transform& graphics, const CharacterActor& actor, VectorComponent axis) const {
  // The forward is the saved one, but up is the body's, so the graphics still tilt with it.
  graphics.SetRotation(Math::LookRotation(initialForward, actor.Up()));
  if (!IsEnumMember(axis)) return;
  const int index = static_cast<int>(axis);
  Vec3 scale = graphics.LocalScale();
  // The sign comes from the saved scale, not the present one, so repeated calls don't flip back
  // and forth. A starting x of -2 stays -2 facing right and becomes 2 facing left.
  scale[index] = FacesRight(actor) ? initialScale[index] : -initialScale[index];
  graphics.SetLocalScale(scale);
}

void CharacterSpriteRotator::OnCreate() {
  CharacterGraphics::OnCreate();
  if (HasActor() && !characterActor->GetCharacterBody().is2D) SetEnabled(false);
}

void CharacterSpriteRotator::OnLateFrame() {
  if (!Disable && HasActor()) flip.Apply(GetTransform(), *characterActor, scaleAffectedComponent);
}

void CharacterSpriteRotator::PointAlong(Vec2 direction, float drawnAlong) {
  const float angle = Math::AngleOf(direction);
  // Without this the next `OnLateFrame` would overwrite the rotation set below.
  Disable = true;
  GetTransform().SetLocalScale(Vec3(1));
  // The rotation is local to the body, and in one that is turned round angles run the other way.
  // Facing left, a direction of 150 degrees gives -330, which is the same as 30.
  GetTransform().SetLocalRotation(RotationZ((characterActor->IsFacingRight() ? angle : -(angle + 180)) - drawnAlong));
}

void CharacterGraphics2DRotator::OnLateFrame() {
  if (facingDirectionMode == FacingDirectionMode::Scale) CharacterSpriteRotator::OnLateFrame();
}

// Takes only the scale and keeps the default forward, so no character need be set yet.
void VFXSpriteRotator::OnStart() { flip.initialScale = GetTransform().LocalScale(); }

void VFXSpriteRotator::OnLateFrame() {
  if (characterActor) flip.Apply(GetTransform(), *characterActor, scaleAffectedComponent);
}

void CharacterSpineRotator::OnBind() {
  using ComponentUtilities::GetComponentInBranch;
  // References that are already set are kept; the search only fills the empty ones.
  if (!skeletonAnimationHandler)
    skeletonAnimationHandler = GetComponentInBranch<CharacterActor, SkeletonAnimationHandler>(*this, true);
  if (!skeletonAnimation) skeletonAnimation = GetComponentInBranch<CharacterActor, FigureRenderer>(*this, true);
}

void CharacterSpineRotator::OnCreate() {
  CharacterGraphics::OnCreate();
  // `OnLateFrame` uses both without a check, so the component stays on only if both are there.
  if (skeletonAnimationHandler && skeletonAnimation) return;
  Log::Warning("No skeleton animation component was found in the hierarchy of {}", Owner().Path());
  SetEnabled(false);
}

void CharacterSpineRotator::OnLateFrame() {
  skeletonAnimationHandler->SetFlip(skeletonAnimation->GetTransform().LocalScale().x);
}
