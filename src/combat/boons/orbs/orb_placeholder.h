#pragma once

#include "combat/boons/orbs/orb_type.h"
#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"

class Character;
class OrbBase;

/// One place in the circle of orbs. It keeps its orb hidden while that cools down.
class OrbPlaceholder : public Component {
 public:
  void InitializeOrb(Ref<Character> owner, Ref<OrbBase> orb, ::OrbType orbType);
  /// Shows the orb again after that many seconds, less Solar Genesis's share, unless the owner dies first.
  void SetTriggerOrb(float time);
  /// Brings the orb back here, hidden.
  void ClearOrb();

  Ref<OrbBase> Orb;
  ::OrbType OrbType = ::OrbType::Fire;
  /// Asks for a new orb, because its own is gone.
  Event<Ref<OrbPlaceholder>> OnTriggerCooldownComplete;

 private:
  Task<> StartCooldownCountdown(float time);
  void HandleOwnerRevived();

  Ref<Character> _owner;
};
