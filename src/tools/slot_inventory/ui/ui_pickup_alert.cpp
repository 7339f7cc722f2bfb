/*
 * Spawns a short-lived floating icon for each stack that enters or leaves the watched inventory.
 * The inventory's init event hands over the agent, PlayerSpawn subscribes to that agent's
 * inventory, and each change starts a DoAlert coroutine of its own, so several alerts can overlap.
 */
#include "tools/slot_inventory/ui/ui_pickup_alert.h"

#include "platform/assets/instantiate.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/scene/transform.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "tools/slot_inventory/corvane_inventory.h"

REGISTER_COMPONENT(UiPickupAlert)

namespace {

constexpr float kAlertSeconds = 1;
constexpr float kTravel = 50;

}  // namespace

void UiPickupAlert::OnCreate() { CorvaneInventory::Get().OnInventoryInit.Subscribe(this, &UiPickupAlert::PlayerSpawn); }

void UiPickupAlert::PlayerSpawn(Ref<IUseInventory> agent) {
  TargetAgent = agent;
  // Empties the list before subscribing again, so that handlers for a former agent don't pile up
  // in it.
  watching.Clear();
  watching += agent->Inventory->OnItemAdded.Subscribe(this, &UiPickupAlert::OnInventoryAdd);
  watching += agent->Inventory->OnItemRemoved.Subscribe(this, &UiPickupAlert::OnInventoryRemove);
}

// The stack is taken by value because the coroutine outlives the event call that passed it by
// reference.
Task<> UiPickupAlert::DoAlert(ItemStack data, bool isRemoval) {
  const auto alert = Instantiate(InventoryRuntime::Instance()->ItemFloaterTemplate, GetTransform());
  const auto image = alert->GetComponent<Image>();
  if (const auto label = alert->GetComponentInChildren<Label>()) label->SetText(std::to_string(data.stackSize));
  if (!image) Log::Error("The alert template has no image.");
  if (image && data.Definition()) image->sprite = Sprite::Find(data.Definition()->icon);

  const Vec3 direction(0, isRemoval ? 1 : -1, 0);
  // At a timer of 0.25 the alpha is 1 - 0.25 = 0.75 and the offset is 50 times the curve's value
  // there. The position is worked out anew from this object each frame, so the alert follows it.
  for (float timer = 0; timer < kAlertSeconds; timer += Clock::DeltaTime()) {
    if (image) image->color.a = Math::Clamp01(kAlertSeconds - timer);
    alert->GetTransform().SetPosition(GetTransform().Position() + direction * Curve.Evaluate(timer) * kTravel);
    co_await NextFrame(DestroyToken());
  }
  alert->Destroy();
}
