#pragma once

#include "tools/slot_inventory/ui/item_ui_plug.h"

class HotbarUiPanel;

/// A quick-use slot. It holds no items, only a reference to something usable, and cools down after each use.
class HotbarUiPlug : public ItemUiPlug {
 public:
  void OnCreate() override;
  void OnFrame() override;

  ItemDefinitionPtr GetReferenceItemData() const override { return nullptr; }
  bool AcceptsDrag(Vec2 direction) const override;
  void OnPointerClick(const PointerEvent& event) override;
  /// Uses the thing for the panel's owner, if that still holds one.
  void Interact(Ref<IUseInventory> interactor) override;
  void UpdateUi(const ItemStack& content, SlotKind restriction) override;

  /// The count that it shows is that of this moment.
  virtual void UpdateUiForHotbarPlug(std::shared_ptr<IUseableDataEntity> data);
  /// Tells nobody.
  virtual void Clear();
  virtual void SetDockId(int id) { m_dockId = id; }

  Ref<HotbarUiPanel> HotbarPanel;
  Ref<Image> CooldownFillImage;
  FIELDS(HotbarUiPlug, HotbarPanel, CooldownFillImage)

  Event<int> OnChanged;
  std::shared_ptr<IUseableDataEntity> TargetData;
  bool IsOnCooldown = false;

 private:
  bool HasContent() const override { return TargetData != nullptr; }

  int m_dockId = 0;
  float m_cooldownNormalized = 0;
  float m_cooldownTimeRemaining = 0;
};

/// A row of quick-use slots, in which each thing appears at most once. Locked, a click uses and nothing can be moved.
class HotbarUiPanel : public Component {
 public:
  void OnCreate() override;

  virtual void Initialize(const std::vector<int>& dbKeys);
  virtual void AssignHotbarReference(int hotbarIndex, int dbKey);
  virtual void SetOwner(Ref<IUseInventory> inv) { InventoryOwner = std::move(inv); }
  virtual void ActivateSlotRemotely(int index) { HotbarSlots.at(static_cast<size_t>(index))->Interact(nullptr); }
  virtual void SetLockState(bool isLocked);
  virtual void ToggleLockState() { SetLockState(!locked); }
  virtual void SlotWasModified(int dockId);
  virtual void Show();
  virtual void Hide();

  bool IsLocked() const { return locked; }
  bool IsOpen() const { return open; }

  std::vector<Ref<HotbarUiPlug>> HotbarSlots;
  Ref<SceneObject> PanelWrapper;
  FIELDS(HotbarUiPanel, HotbarSlots, PanelWrapper)

  Event<> OnOpened;
  Event<> OnClosed;
  Event<> OnLocked;
  Event<> OnUnlocked;
  /// A key for each place; -1 where none was assigned.
  std::vector<int> RuntimeIndexAssignments;
  Ref<IUseInventory> InventoryOwner;

 private:
  bool locked = false;
  bool open = false;
};
