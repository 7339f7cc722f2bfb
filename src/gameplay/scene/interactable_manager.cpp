/*
 * Makes each direct child report its trigger contacts. The notifier on a child filters them by
 * layer, and the manager answers a breaking one with a pooled effect and then switches the child
 * off. Children are gathered on creation and given their notifiers on start, so one that is added
 * later gets none from here.
 */
#include "gameplay/scene/interactable_manager.h"

#include "foundation/logging/debug.h"
#include "foundation/pools/pool_manager.h"
#include "platform/physics/collider_2d.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(InteractableManager)
REGISTER_COMPONENT(ChildCollisionNotifier)

void InteractableManager::OnCreate() {
  for (const Ref<Transform>& child : GetTransform().Children()) objInteractable.emplace_back(child->Owner());
}

void InteractableManager::OnStart() {
  for (const Ref<SceneObject>& child : objInteractable) {
    // A child that already carries a notifier keeps it, with whatever parentManager was set on it.
    if (child && !child->GetComponent<ChildCollisionNotifier>()) {
      child->AddComponent<ChildCollisionNotifier>()->parentManager = this;
    }
  }
}

bool InteractableManager::Breaks(const Collider2D& other) const {
  return other.Owner().Layer() == PhysicsSettings::Get().NameToLayer(damageLayerName);
}

Task<> InteractableManager::OnInteractableHit(Ref<SceneObject> obj, Ref<Collider2D> other) {
  if (!Breaks(*other)) co_return;
  // Read before the wait below, during which the child may be destroyed; that is also why obj is
  // tested again afterwards.
  const Vec3 at = obj->GetTransform().Position();
  if ((co_await PoolManager::CreateSpawnRequest(vfxKey).SetPosition(at).CallRequest()).IsSuccess()) {
    Debug::Log(fmt::format("VFX từ pool được spawn tại: ({}, {}, {})", at.x, at.y, at.z));
  } else {
    Debug::LogWarning("Không thể spawn VFX từ pool với key: " + vfxKey);
  }
  // Reached after a failed spawn too, so a missing effect never keeps the child whole.
  if (obj) obj->SetActive(false);
}

void ChildCollisionNotifier::OnCreate() {
  Physics2D::TouchesOf(Owner()).OnTriggerEnter.Subscribe(this, &ChildCollisionNotifier::OnTriggerEnter);
}

void ChildCollisionNotifier::OnTriggerEnter(Collider2D& other) {
  if (!parentManager) return Debug::LogWarning("parentManager chưa được gán trong: " + Owner().name);
  if (parentManager->Breaks(other)) parentManager->OnInteractableHit(Owner(), other).Forget();
}
