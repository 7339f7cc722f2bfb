#pragma once

#include "platform/core/ref.h"
#include "platform/math/vector.h"

class AgentAbilities;
class AgentAttributes;
class AgentVitals;
class Transform;

/// A fighter, as a hit knows its source and its target. `agent.As<Character>()` gives the rest of it.
class IAgent {
 public:
  virtual ~IAgent() = default;

  virtual Ref<Transform> MyTransform() const = 0;
  virtual Ref<AgentAttributes> Attributes() const = 0;
  virtual Ref<AgentVitals> Vitals() const = 0;
  virtual Ref<AgentAbilities> Abilities() const = 0;
  /// The middle of the body, where shots and effects aim.
  virtual Vec3 MidPosition() const = 0;
  /// False when a shield stands between the attacker and this agent. Attackers ask before they hit.
  virtual bool CanTakeDamageWithShield(const Ref<IAgent>& attacker) const = 0;
  virtual int GetInstanceID() const = 0;
};
