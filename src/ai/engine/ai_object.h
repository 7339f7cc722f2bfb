#pragma once

#include <string>

#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class BlackBoard;
class Brain;
class CharacterActor;

/// An authored piece of a behaviour: a set, an action or a consideration. Agents work on copies, which take the listed
/// fields only.
class AIObject : public Object {
 public:
  /// Throws if it has one already and may not replace it.
  void SetGuid(std::string newId, bool canReplace);

  std::string guid;
  std::string Name;
  FIELDS(AIObject, guid, Named("name", Name))

  /// The object of the agent that this copy works for.
  Ref<SceneObject> context;
};

/// For set-up that runs at every spawn of a pooled agent.
template <class Owner, class Method, class... Args>
Subscription SubscribeOnce(Event<Args...>& event, Owner* owner, Method method) {
  event.Unsubscribe(owner, method);
  return event.Subscribe(owner, method);
}
