/*
 * Finds interactables near a player, keeps them in a list sorted by priority, and selects the
 * first. Frames only record the button press; each physics step scans and then spends the press on
 * the target just chosen. Targets persist between scans until they are destroyed or out of range.
 */
#include "tools/slot_inventory/interactable.h"

#include <algorithm>

#include "platform/physics/collider_3d.h"
#include "platform/physics/physics_3d.h"
#include "platform/scene/transform.h"
#include "tools/slot_inventory/corvane_inventory.h"

REGISTER_COMPONENT(InteractableSelector)

namespace {

constexpr float kScanLength = 0.01f;

struct WorldSelection {
  Ref<InteractableSceneObject> current;
};

}  // namespace

Ref<InteractableSceneObject>& InteractableSceneObject::CurrentSelected() { return Global<WorldSelection>().current; }

void InteractableSceneObject::InteractionSelect(Ref<IUseInventory> interactor) {
  // Must precede the assignment below: if the current selection is this very object, it still ends
  // up selected.
  if (CurrentSelected()) CurrentSelected()->InteractionDeselect(interactor);
  IsSelected = true;
}

// Several frames may pass between physics steps, so a press is accumulated and not overwritten by
// the next frame.
void InteractableSelector::OnFrame() { InteractPressed |= CorvaneInventory::GetPressedInteract(); }

void InteractableSelector::OnPhysicsStep() {
  Scan();
  if (std::exchange(InteractPressed, false)) InteractWithCurrentTarget();
}

void InteractableSelector::Scan() {
  std::erase(Targets, nullptr);
  const Vec3 here = GetTransform().Position();
  const auto radius = static_cast<float>(InteractRadius);
  for (const RaycastHit3D& hit : Physics3D::SphereCastAll(here, radius, {0, 1, 0}, kScanLength, InteractableLayer)) {
    const auto target = hit.collider->GetComponent<InteractableSceneObject>();
    if (target && std::ranges::count(Targets, target) == 0) Targets.push_back(target);
  }

  // Measures to the target's origin, while the cast meets its collider. A large object can
  // therefore be found and dropped in the same scan.
  const auto far = std::ranges::stable_partition(
      Targets, [&](const auto& target) { return glm::distance(target->GetTransform().Position(), here) <= radius; });
  OutOfRange.assign(far.begin(), far.end());
  Targets.erase(far.begin(), far.end());
  for (const auto& target : OutOfRange) target->InteractionDeselect(HostInventory->InventoryOwner);

  std::ranges::stable_sort(Targets, {}, [](const auto& target) { return target->InteractionPriority; });
  if (!Targets.empty()) Targets.front()->InteractionSelect(HostInventory->InventoryOwner);
}

void InteractableSelector::InteractWithCurrentTarget() {
  if (!Targets.empty()) Targets.front()->Interact(HostInventory->InventoryOwner);
}
