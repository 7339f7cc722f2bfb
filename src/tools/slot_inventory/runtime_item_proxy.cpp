/*
 * Shows a stack lying in the world, lets it pop out to its resting place, and hands it to whoever
 * picks it up. SvrInitialize sets the key and size, from which OnStartClient builds Data, the
 * stack that a pickup gives away. A touch or an interaction leads to RequestPickup, then
 * CmdRequestPickup and PerformPickup, and with SlidingPickup a slide to the taker before DeSpawn.
 * Pop and slide both move the transform and share one cancel source, so starting one ends the
 * other.
 */
#include "tools/slot_inventory/runtime_item_proxy.h"

#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/draw/sprite_renderer.h"
#include "platform/math/curve.h"
#include "platform/math/geometry.h"
#include "platform/math/random.h"
#include "platform/physics/collider_3d.h"
#include "platform/physics/physics_3d.h"
#include "platform/scene/transform.h"
#include "tools/slot_inventory/corvane_inventory.h"

REGISTER_COMPONENT(RuntimeItemProxy)

namespace {

const Curve MoundCurve{{0, 0, -1, 1}, {0.5f, 1}, {1, 0, -1, 1}};
constexpr float kPopSeconds = 0.5f;
constexpr float kPopHeight = 2;
constexpr float kPopReach = 5;
constexpr float kSlideSeconds = 0.1f;
constexpr float kArrivalDistance = 0.1f;

Ref<IUseInventory> OwnerAt(uint32_t networkId, int behaviorIndex) {
  return NetworkPipeline::GetNetworkBehaviour(networkId, behaviorIndex)->GetComponent<IUseInventory>();
}

}  // namespace

void RuntimeItemProxy::OnCreate() {
  auto& touches = Physics3D::TouchesOf(Owner());
  touches.OnTriggerEnter.Subscribe(this, &RuntimeItemProxy::OnTriggerEnter);
  touches.OnTriggerExit.Subscribe(this, &RuntimeItemProxy::OnTriggerExit);
  SpawnPosition = FinalPosition = GetTransform().Position();
}

void RuntimeItemProxy::OnEnable() {
  InteractionDeselect(nullptr);
  IsLockedForPickup = false;
  // Each time the object is enabled, the period in which touches are ignored starts again.
  SpawnedAtTime = Clock::Time();
}

void RuntimeItemProxy::SvrInitialize(const ItemDefinition& sourceItemDefinition, int stackSize) {
  if (!isServer) return;
  StackSize = stackSize;
  ItemDbKey = sourceItemDefinition.DbKey();
  // Read again, since the object may have been moved after OnCreate.
  SpawnPosition = FinalPosition = GetTransform().Position();
  if (!PopSpawn) return;
  const float reach = kPopReach * Random::Value();
  // The point in the disc is scaled by a random reach of at most 5, and its y becomes the world's
  // z. A reach of 2 and the point (0.5, 0) shift the item by 1 along x.
  const Vec2 offset = reach * Random::InsideUnitCircle();
  FinalPosition += Vec3(offset.x, 0, offset.y);
  SpawnPop().Forget();
}

void RuntimeItemProxy::OnStartClient() {
  if (GraphicsObject) GraphicsObject->Destroy();
  // ItemDbKey and StackSize must be set by now, as later changes to them do not reach Data.
  Data = ItemStack::Of(DataLab::Get<ItemDefinition>(ItemDbKey), StackSize);
  if (icon && Data->Definition()) icon->sprite = Sprite::Find(Data->Definition()->icon);
  // The server starts its pop in SvrInitialize; a second start here would cancel that one.
  if (PopSpawn && !isServer) SpawnPop().Forget();
}

Task<> RuntimeItemProxy::SpawnPop() {
  const CancelToken token = NextRoutine();
  for (float elapsed = 0; elapsed < kPopSeconds;) {
    elapsed += Clock::DeltaTime();
    const float progress = elapsed / kPopSeconds;
    // The height is added to the straight path: halfway, after 0.25 seconds, the curve is at 1 and
    // the item 2 units up.
    const Vec3 lift(0, kPopHeight * MoundCurve.Evaluate(progress), 0);
    GetTransform().SetPosition(Math::Lerp(SpawnPosition, FinalPosition, progress) + lift);
    co_await NextFrame(token);
  }
  // The last step can overshoot: two frames of 0.3 seconds give a progress of 1.2. This sets the
  // exact end.
  GetTransform().SetPosition(FinalPosition);
}

bool RuntimeItemProxy::IsFresh() const { return Clock::Time() < SpawnedAtTime + LockedForSeconds; }

void RuntimeItemProxy::OnTriggerEnter(Collider3D& other) {
  const auto owner = other.GetComponent<IUseInventory>();
  // A touch during the fresh period is dropped, not kept for later.
  if (IsFresh() || !CanPickMeUp.Contains(other.Layer()) || !owner) return;
  if (owner->Inventory->isLocalPlayer && !AutoPickup) InteractionSelect(owner);
  if (isServer && AutoPickup) RequestPickup(owner);
}

void RuntimeItemProxy::OnTriggerExit(Collider3D& other) {
  const auto owner = other.GetComponent<IUseInventory>();
  if (owner && owner->Inventory->isLocalPlayer && !AutoPickup) InteractionDeselect(owner);
}

void RuntimeItemProxy::RequestPickup(Ref<IUseInventory> requestor) {
  if (!requestor || IsLockedForPickup) return;
  const Inventory& inventory = *requestor->Inventory;
  // An inventory on the server goes straight through. On a pure client only the local player may
  // ask, once Data exists and the stack seems to fit.
  if (inventory.isServer || (Data && inventory.StackCanFit(*Data) && inventory.isLocalPlayer && !isServer)) {
    CmdRequestPickup(NetworkPipeline::NetId(inventory), inventory.BehaviourIndex());
  }
}

void RuntimeItemProxy::CmdRequestPickup(uint32_t networkId, int behaviorIndex) {
  // The slide starts only when the whole stack was taken; a remainder stays where it lies.
  if (PerformPickup(OwnerAt(networkId, behaviorIndex)) == 0 && SlidingPickup) RpcSlideStart(networkId, behaviorIndex);
}

void RuntimeItemProxy::RpcSlideStart(uint32_t networkId, int behaviorIndex) {
  StartSlidingPickup(OwnerAt(networkId, behaviorIndex)).Forget();
}

int RuntimeItemProxy::PerformPickup(Ref<IUseInventory> target) {
  const int rest = CorvaneInventory::TryGiveItem(target->Inventory, Data);
  if (rest < 0) return rest;
  // If 3 of 5 fit, 2 stay in Data for the next pickup. At 0 with SlidingPickup, the slide does the
  // despawning.
  Data->stackSize = rest;
  if (rest == 0 && !SlidingPickup) DeSpawn();
  return rest;
}

Task<> RuntimeItemProxy::StartSlidingPickup(Ref<IUseInventory> target) {
  const CancelToken token = NextRoutine();
  InteractionDeselect(target);
  IsLockedForPickup = true;
  for (float elapsed = 0;
       target && glm::distance(GetTransform().Position(), target->MyTransform->Position()) > kArrivalDistance;) {
    elapsed += Clock::DeltaTime();
    // The path always starts at FinalPosition and ends where the target is now, so a moving target
    // is still reached in 0.1 seconds; after 0.05 the item is halfway.
    GetTransform().SetPosition(Math::Lerp(FinalPosition, target->MyTransform->Position(), elapsed / kSlideSeconds));
    // On arrival it is done now: by the next frame a running picker would be out of reach again.
    if (elapsed >= kSlideSeconds) break;
    co_await NextFrame(token);
  }
  DeSpawn();
}

void RuntimeItemProxy::DeSpawn() {
  routine.Cancel();
  InteractionDeselect(nullptr);
  // It lasts until the end of the frame, and must not be picked up again meanwhile.
  IsLockedForPickup = true;
  // Only the server destroys the object; elsewhere it is just deselected and locked.
  if (isServer) Owner().Destroy();
}

void RuntimeItemProxy::InteractionSelect(Ref<IUseInventory> interactor) {
  InteractableSceneObject::InteractionSelect(interactor);
  if (AutoPickup && !IsFresh()) RequestPickup(interactor);
  if (SelectedIndicator) SelectedIndicator->SetActive(IsSelected);
}

void RuntimeItemProxy::InteractionDeselect(Ref<IUseInventory> interactor) {
  InteractableSceneObject::InteractionDeselect(interactor);
  if (SelectedIndicator) SelectedIndicator->SetActive(false);
}
