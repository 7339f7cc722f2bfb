/*
 * Works out on each physics step which surface and volume apply to the hero, by matching the tags
 * of scene objects against the lists in materialsProperties, and raises exit and enter events on a
 * change. Dash reads the result through the static lookups, which fall back to plain values when
 * there is no controller.
 */
#include "movement/states/material_controller.h"

#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"

REGISTER_TYPE(MaterialsProperties)
REGISTER_COMPONENT(MaterialController)

namespace {

// The pointer leads into the vector itself and is kept between steps, so the lists must not be
// resized while one is held. Of entries with the same tag, the first wins.
template <class Material>
const Material* FindByTag(const std::vector<Material>& materials, const Ref<SceneObject>& object) {
  if (!object) return nullptr;
  const auto found = std::ranges::find(materials, object->tag, &Material::tagName);
  return found == materials.end() ? nullptr : &*found;
}

}  // namespace

const Surface& MaterialController::SurfaceOf(const Ref<MaterialController>& controller) {
  static const Surface kPlain;
  return controller ? controller->CurrentSurface() : kPlain;
}

const Volume& MaterialController::VolumeOf(const Ref<MaterialController>& controller) {
  static const Volume kPlain;
  return controller ? controller->CurrentVolume() : kPlain;
}

void MaterialController::OnCreate() {
  characterActor = ComponentUtilities::GetComponentInBranch<CharacterActor>(*this);
  // The physics step uses the actor unchecked, so it must not run without one.
  if (!characterActor) SetEnabled(false);
}

void MaterialController::OnPhysicsStep() {
  SelectSurface();
  SelectVolume();
}

void MaterialController::SelectSurface() {
  const Ref<SceneObject> ground = characterActor->GroundObject();
  const Surface* found = FindByTag(materialsProperties->surfaces, ground);
  // Ground with a tag that means something else leaves the surface as it was.
  if (found || !ground || ground->tag.empty() || ground->tag == "Untagged") SetSurface(found);
}

void MaterialController::SelectVolume() {
  const std::vector<Volume>& volumes = materialsProperties->volumes;
  const Volume* latest = FindByTag(volumes, characterActor->CurrentTrigger().gameObject);
  // Outside all triggers a null gets through here and clears the volume.
  if (latest || characterActor->Triggers().empty()) return SetVolume(latest);

  const std::vector<Trigger> triggers = characterActor->Triggers();
  for (size_t index = triggers.size(); index-- > 0;) {
    const Volume* found = FindByTag(volumes, triggers[index].gameObject);
    if (found || index == 0) SetVolume(found);
  }
}

void MaterialController::SetSurface(const Surface* next) {
  if (next == surface) return;
  // CurrentSurface is read on both sides of the assignment, so the exit event carries the old
  // surface and the enter event the new one.
  OnSurfaceExit(CurrentSurface());
  surface = next;
  OnSurfaceEnter(CurrentSurface());
}

void MaterialController::SetVolume(const Volume* next) {
  if (next == volume) return;
  OnVolumeExit(CurrentVolume());
  volume = next;
  OnVolumeEnter(CurrentVolume());
}
