#pragma once

#include "platform/physics/layer_mask.h"
#include "tools/slot_inventory/interaction.h"

/// Something in the world that a player can walk up to and use.
class InteractableSceneObject : public NetworkBehaviour {
 public:
  /// For games that allow one selection at a time: whatever they put here is deselected by the next selection.
  static Ref<InteractableSceneObject>& CurrentSelected();

  virtual void Interact(Ref<IUseInventory> interactor) = 0;
  virtual void InteractionSelect(Ref<IUseInventory> interactor);
  virtual void InteractionDeselect(Ref<IUseInventory> interactor) { IsSelected = false; }

  bool IsSelected = false;
  int InteractionPriority = 0;  // lower wins
  InteractionList Interactions;
  FIELDS(InteractableSceneObject, InteractionPriority, Interactions)
};

/// Keeps the best interactable around a player selected, and uses it when the interact button is pressed.
class InteractableSelector : public Component {
 public:
  void OnFrame() override;
  void OnPhysicsStep() override;
  virtual void Scan();
  virtual void InteractWithCurrentTarget();

  int InteractRadius = 2;
  Ref<Inventory> HostInventory;
  LayerMask InteractableLayer = 1;
  FIELDS(InteractableSelector, InteractRadius, HostInventory, InteractableLayer)

  /// Best first.
  std::vector<Ref<InteractableSceneObject>> Targets;
  /// The targets that the last scan dropped.
  std::vector<Ref<InteractableSceneObject>> OutOfRange;
  /// Holds a press until the next physics step.
  bool InteractPressed = false;
};
