#pragma once

#include "foundation/helpers/singleton.h"
#include "platform/math/vector.h"
#include "tools/slot_inventory/inventory.h"

class Canvas;
class ItemUiPlug;

/// When the tooltip shows. With `Custom` the library never shows it.
ENUM(TooltipMode, OnHoverOrSelect, OnEngage, Custom)

/// The front door of the slot-inventory library: its settings, its announcements and its helpers.
class CorvaneInventory {
 public:
  static CorvaneInventory& Get() { return Global<CorvaneInventory>(); }
  static void Initialize(TooltipMode tooltipStyle, bool canDragPlugs);
  static void SetTooltipStyle(TooltipMode style) { Get().TooltipStyle = style; }

  /// Logs why, and gives nothing, when it cannot.
  static Ref<RuntimeItemProxy> SpawnWorldItem(const ItemDefinitionPtr& itemDefinition, Vec3 pos, int stackSize);
  /// The amount that did not fit, or -1.
  static int TryGiveItem(Ref<Inventory> target, const std::optional<ItemStack>& stack);
  static Ref<SceneObject> SpawnInventoryUi(Ref<Inventory> bindTo);

  // Each is true in the frame in which its control is let go.
  static bool GetPressetSelect();
  static bool GetPressedContext();
  static bool GetPressedToggleInventory();
  static bool GetPressedInteract();
  static Vec2 GetMousePosition();

  bool CanDragPlugs = true;
  TooltipMode TooltipStyle = TooltipMode::OnEngage;
  /// For a host without screens, whose inventories announce changes that a view would otherwise pick up.
  bool headless = false;

  /// An owner's inventory is ready. Screens, hotbars, merchants and alerts bind to that owner.
  Event<Ref<IUseInventory>> OnInventoryInit;
  Event<ItemUiPlug&> OnMoveItemBegin;
  Event<ItemUiPlug&> OnMoveItemCancel;
  Event<ItemUiPlug&> OnMoveItemEnd;
  Event<ItemUiPlug&> OnSlotSelected;
};

/// Tells the library which canvas and templates a scene uses. With it, stacks are moved by clicks and not by dragging.
class InventoryRuntime : public Singleton<InventoryRuntime, SingletonPolicy::Replaceable> {
 public:
  void OnCreate() override;

  Ref<Canvas> GameCanvas;
  AssetRef ItemSlotTemplate;
  AssetRef ItemFloaterTemplate;
  AssetRef RuntimeItemTemplate;
  AssetRef GenericInventoryUi;
  FIELDS(InventoryRuntime, GameCanvas, ItemSlotTemplate, ItemFloaterTemplate, RuntimeItemTemplate, GenericInventoryUi)
};
