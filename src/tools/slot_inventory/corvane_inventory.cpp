/*
 * Gives games static helpers around one shared settings object: they spawn items into the world,
 * add stacks, open inventory screens and translate devices into the library's actions. Spawning
 * and screens take their templates from InventoryRuntime, so an instance of it must exist first.
 * When that component is created it also overwrites the shared settings.
 */
#include "tools/slot_inventory/corvane_inventory.h"

#include <algorithm>

#include "foundation/logging/debug.h"
#include "platform/assets/instantiate.h"
#include "platform/input/input.h"
#include "platform/ui/canvas.h"
#include "tools/slot_inventory/runtime_item_proxy.h"
#include "tools/slot_inventory/ui/inventory_ui.h"

REGISTER_COMPONENT(InventoryRuntime)

namespace {

// The null result converts to any of the Ref types, so a caller can log and return in one
// statement.
std::nullptr_t Refuse(std::string_view why) {
  Debug::LogError(LogManager::GetLogger<CorvaneInventory>(), why);
  return nullptr;
}

bool Released(Control a, Control b) { return Input::WasReleased(a) || Input::WasReleased(b); }

}  // namespace

void CorvaneInventory::Initialize(TooltipMode tooltipStyle, bool canDragPlugs) {
  SetTooltipStyle(tooltipStyle);
  Get().CanDragPlugs = canDragPlugs;
}

Ref<RuntimeItemProxy> CorvaneInventory::SpawnWorldItem(const ItemDefinitionPtr& itemDefinition, Vec3 pos,
                                                       int stackSize) {
  if (!NetworkPipeline::StaticIsServer()) return Refuse("Network Server error when trying to spawn runtime items.");
  if (!itemDefinition) return Refuse("The source item given to SpawnWorldItem was missing.");
  const auto object =
      Instantiate(InventoryRuntime::Instance()->RuntimeItemTemplate, {.position = pos, .rotation = Quat()});
  const auto worldItem = object->GetComponent<RuntimeItemProxy>();
  if (!worldItem) return Refuse("The item template lacks a RuntimeItemProxy component.");
  // Comes before Spawn, so the object already has its item and amount when it is handed to the
  // network.
  worldItem->SvrInitialize(*itemDefinition, stackSize);
  NetworkPipeline::Spawn(*object);
  return worldItem;
}

// Tops up existing stacks before using free slots. The -1 also comes from DoAdd, for an
// uninitialized inventory or a stack without a definition, so test for it before treating the
// result as an amount.
int CorvaneInventory::TryGiveItem(Ref<Inventory> target, const std::optional<ItemStack>& stack) {
  if (target && stack) return target->DoAdd(*stack, true);
  Refuse("Error in TryGiveItem() call.");
  return -1;
}

Ref<SceneObject> CorvaneInventory::SpawnInventoryUi(Ref<Inventory> bindTo) {
  const auto runtime = InventoryRuntime::Instance();
  const auto screen = Instantiate(runtime->GenericInventoryUi, runtime->GameCanvas->GetTransform());
  screen->GetComponentInChildren<InventoryUi>()->SetTargetInventory(std::move(bindTo));
  return screen;
}

bool CorvaneInventory::GetPressetSelect() {
  const auto isClick = [](const Pointer& pointer) {
    return pointer.id == Pointer::kMouse && pointer.phase == PointerPhase::Ended;
  };
  return std::ranges::any_of(Input::Pointers(), isClick) || Input::WasReleased(Control::ButtonSouth);
}

bool CorvaneInventory::GetPressedContext() { return Released(Control::MouseRight, Control::ButtonWest); }
bool CorvaneInventory::GetPressedToggleInventory() { return Released(Control::Tab, Control::ButtonNorth); }
bool CorvaneInventory::GetPressedInteract() { return Released(Control::Space, Control::ButtonEast); }
// Without a mouse position this gives the origin, which callers cannot tell from a real one.
Vec2 CorvaneInventory::GetMousePosition() { return Input::MousePosition().value_or(Vec2(0)); }

void InventoryRuntime::OnCreate() {
  Singleton::OnCreate();
  CorvaneInventory::Initialize(TooltipMode::OnEngage, false);
}
