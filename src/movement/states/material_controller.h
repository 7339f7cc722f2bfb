#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/math/color.h"
#include "platform/scene/component.h"

class CharacterActor;

/// How the objects with one tag change the movement of a hero who touches them.
struct MovementMaterial {
  std::string tagName;
  float accelerationMultiplier = 1;
  float decelerationMultiplier = 1;
  float speedMultiplier = 1;
  FIELDS(MovementMaterial, tagName, accelerationMultiplier, decelerationMultiplier, speedMultiplier)
};

/// A kind of ground, such as ice or mud.
struct Surface : MovementMaterial {
  Color color;
  FIELDS(Surface, color)
};

/// A kind of trigger to move through, such as water.
struct Volume : MovementMaterial {
  float gravityAscendingMultiplier = 1;
  float gravityDescendingMultiplier = 1;
  FIELDS(Volume, gravityAscendingMultiplier, gravityDescendingMultiplier)
};

/// All the surfaces and volumes that a hero tells apart.
struct MaterialsProperties {
  Surface defaultSurface;
  Volume defaultVolume;
  std::vector<Surface> surfaces;
  std::vector<Volume> volumes;
  FIELDS(MaterialsProperties, defaultSurface, defaultVolume, surfaces, volumes)
};

/// Knows what a hero stands on and is inside of. A hero without one moves alike everywhere.
class MaterialController : public Component {
 public:
  static constexpr int kExecutionOrder = -1;  // before the states ask

  /// The controller may be empty.
  static const Surface& SurfaceOf(const Ref<MaterialController>& controller);
  static const Volume& VolumeOf(const Ref<MaterialController>& controller);

  const Surface& CurrentSurface() const { return surface ? *surface : materialsProperties->defaultSurface; }
  const Volume& CurrentVolume() const { return volume ? *volume : materialsProperties->defaultVolume; }

  void OnCreate() override;
  void OnPhysicsStep() override;

  std::shared_ptr<const MaterialsProperties> materialsProperties = std::make_shared<MaterialsProperties>();
  FIELDS(MaterialController, materialsProperties)

  Event<const Surface&> OnSurfaceEnter;
  Event<const Surface&> OnSurfaceExit;
  Event<const Volume&> OnVolumeEnter;
  Event<const Volume&> OnVolumeExit;

 private:
  void SelectSurface();
  void SelectVolume();
  void SetSurface(const Surface* next);
  void SetVolume(const Volume* next);

  Ref<CharacterActor> characterActor;
  // Null for the defaults.
  const Surface* surface = nullptr;
  const Volume* volume = nullptr;
};
