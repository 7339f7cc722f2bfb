#pragma once

#include <string>
#include <vector>

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Collider2D;

/// Makes its children breakable: one that a weapon touches bursts, and is gone for good.
class InteractableManager : public Component {
 public:
  Task<> OnInteractableHit(Ref<SceneObject> obj, Ref<Collider2D> other);
  bool Breaks(const Collider2D& other) const;

  void OnCreate() override;
  void OnStart() override;

 private:
  std::vector<Ref<SceneObject>> objInteractable;
  std::string vfxKey = "VFX_Heavy_IMPACT(default_sfx)";
  std::string damageLayerName = "Damage";
  FIELDS(InteractableManager, vfxKey, damageLayerName)
};

/// Tells the manager of a breakable thing what touches it.
class ChildCollisionNotifier : public Component {
 public:
  void OnCreate() override;

  Ref<InteractableManager> parentManager;
  FIELDS(ChildCollisionNotifier, parentManager)

 private:
  void OnTriggerEnter(Collider2D& other);
};
