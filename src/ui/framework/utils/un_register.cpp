/*
 * Ends subscriptions and cancels tokens when the object they were tied to is disabled. The
 * extension functions add the collecting component to the object on first use, and its OnDisable
 * empties the list.
 */
#include "ui/framework/utils/un_register.h"

#include <ranges>

#include "platform/data/fields.h"

void UnRegisterByDisable::OnDisable() {
  // Emptied before disposing, so that anything tied meanwhile goes to a fresh list and the loop's
  // own stays unchanged.
  const std::vector<Subscription> ending = std::exchange(stacks, {});
  for (const Subscription& subscription : ending | std::views::reverse) subscription.Dispose();
}

void UnRegisterTaskScope::OnDisable() {
  const std::vector<CancelSource> ending = std::exchange(cts, {});
  for (const CancelSource& source : ending | std::views::reverse) source.Cancel();
}

namespace UnRegisterExtensions {

void UnRegister(Subscription subscription, const Ref<SceneObject>& owner) {
  // The destroy token ends the subscription even if no OnDisable comes before the object's
  // destruction.
  if (owner) owner->GetOrAddComponent<UnRegisterByDisable>()->Push(subscription.Until(owner->DestroyToken()));
}

void UnRegister(Subscription subscription, const Ref<Component>& owner) {
  if (owner) UnRegister(std::move(subscription), Ref<SceneObject>(owner->Owner()));
}

CancelToken UnRegisterCancellationToken(const Ref<Component>& owner) {
  return owner ? owner->Owner().GetOrAddComponent<UnRegisterTaskScope>()->Register().Token() : CancelToken();
}

}  // namespace UnRegisterExtensions

REGISTER_COMPONENT(UnRegisterByDisable)
REGISTER_COMPONENT(UnRegisterTaskScope)
