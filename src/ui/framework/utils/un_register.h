#pragma once

#include <vector>

#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"

/// Ends the subscriptions given to it, newest first, when its object is disabled.
class UnRegisterByDisable : public Component {
 public:
  void Push(Subscription subscription) { stacks.push_back(std::move(subscription)); }

  void OnDisable() override;

 private:
  std::vector<Subscription> stacks;
};

/// Cancels the sources that it made, newest first, when its object is disabled or destroyed.
class UnRegisterTaskScope : public Component {
 public:
  CancelSource Register() { return cts.emplace_back(CancelSource::Linked({Owner().DestroyToken()})); }

  void OnDisable() override;

 private:
  std::vector<CancelSource> cts;
};

/// Ties work to a view's object, or to that of a component, until it is next disabled. Unlike a `DisableToken`, this
/// also works for a view that is not showing yet. With a destroyed owner nothing is tied.
namespace UnRegisterExtensions {

void UnRegister(Subscription subscription, const Ref<SceneObject>& owner);
void UnRegister(Subscription subscription, const Ref<Component>& owner);

CancelToken UnRegisterCancellationToken(const Ref<Component>& owner);

/// The task that it gives ends cancelled; the work itself goes on.
template <class T>
Task<T> UnRegister(const Task<T>& task, const Ref<Component>& owner) {
  return task.WithCancellation(UnRegisterCancellationToken(owner));
}

}  // namespace UnRegisterExtensions
