#pragma once

#include "platform/core/task.h"
#include "platform/math/vector.h"
#include "tools/slot_inventory/interactable.h"

class Collider3D;
class SpriteRenderer;

/// A stack that lies in the world until someone picks it up.
class RuntimeItemProxy : public InteractableSceneObject {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void OnStartClient() override;
  virtual void OnTriggerEnter(Collider3D& other);
  virtual void OnTriggerExit(Collider3D& other);

  virtual void SvrInitialize(const ItemDefinition& sourceItemDefinition, int stackSize);
  virtual void RequestPickup(Ref<IUseInventory> requestor);
  virtual void CmdRequestPickup(uint32_t networkId, int behaviorIndex);
  virtual void RpcSlideStart(uint32_t networkId, int behaviorIndex);
  /// Gives the amount that is left, or -1, with nothing changed, when the stack could not be given.
  virtual int PerformPickup(Ref<IUseInventory> target);
  virtual Task<> StartSlidingPickup(Ref<IUseInventory> target);
  virtual Task<> SpawnPop();
  virtual void DeSpawn();

  void Interact(Ref<IUseInventory> interactor) override { RequestPickup(std::move(interactor)); }
  void InteractionSelect(Ref<IUseInventory> interactor) override;
  void InteractionDeselect(Ref<IUseInventory> interactor) override;

  Ref<SceneObject> SelectedIndicator;
  bool AutoPickup = true;  // on touch, and not on interaction
  bool SlidingPickup = false;
  float LockedForSeconds = 1;
  LayerMask CanPickMeUp = 1;
  bool PopSpawn = true;
  Ref<SceneObject> GraphicsObject;  // a placeholder, removed once the item is known
  Ref<SpriteRenderer> icon;
  int ItemDbKey = -1;
  int StackSize = 0;
  FIELDS(RuntimeItemProxy, SelectedIndicator, AutoPickup, SlidingPickup, LockedForSeconds, CanPickMeUp, PopSpawn,
         GraphicsObject, icon, ItemDbKey, StackSize)

  std::optional<ItemStack> Data;
  double SpawnedAtTime = 0;
  bool IsLockedForPickup = false;
  Vec3 SpawnPosition{0};
  Vec3 FinalPosition{0};

 private:
  /// Stops the pop or slide that is running, and gives the token for the next.
  CancelToken NextRoutine() { return routine.Renew() | DisableToken(); }
  bool IsFresh() const;

  CancelSource routine;
};
