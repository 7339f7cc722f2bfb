#pragma once

#include <vector>

#include "combat/status/status_effect_group.h"
#include "combat/status/status_module.h"
#include "foundation/datalab/data_lab.h"
#include "platform/data/enum.h"
#include "platform/draw/sprite.h"

/// The kind of a status: what other code asks for to learn whether a fighter is, say, poisoned.
ENUM(StatusIdentifier, Stun, Slow, Poison, Fire, Heal, Bleed)
// How a new application meets what is there already. See docs/boons.md.
ENUM(StackingBehaviour, StackNewStatusEffect, StackDuration, StackValue, StackValueAndResetDuration)
ENUM(NonStackingBehaviour, MatchHighestValue, TakeHighestValue, TakeHighestDuration, TakeNewest, TakeOldest,
     TakeOldestAndResetDuration)
/// How a live status ends.
ENUM(StatusEffectTiming, Duration, Infinite, Event, Predicate)
ENUM(ConditionalConfigurable, Data, Name, Group)
ENUM(ConditionalTiming, Duration, Infinite, Inherited)
ENUM(ValueModifier, Additive, Multiplicative, PostAdditive)
ENUM(StatusNameType, Bool, Float, Int)

/// Names a status variable.
struct StatusNameId {
  bool operator==(const StatusNameId&) const = default;
  int GetHashCode() const;

  StatusNameType statusNameType = StatusNameType::Bool;
  StatusIdentifier identifier = StatusIdentifier::Stun;
  int dbKey = 0;
  FIELDS(StatusNameId, statusNameType, identifier, dbKey)
};

/// Assets by which authors name status variables. The game does not read them.
class StatusName {
 public:
  virtual ~StatusName() = default;
  FIELDS(StatusName)
};
class StatusNameBool : public StatusName {};
class StatusNameFloat : public StatusName {};
class StatusNameInt : public StatusName {};
struct ComparableName {
  FIELDS(ComparableName)
};

/// The definition of a status. Every live status made from it shares it and reads its current values.
class StatusEffectData : public DataEntity {
 public:
  /// Checked at each application: adds another status, removes some, or, by naming its own status, blocks it.
  struct Condition {
    EntityRef<StatusEffectData> searchable;  // looks for statuses of this one's kind
    bool exists = true;
    bool add = true;
    ConditionalConfigurable configurable = ConditionalConfigurable::Data;  // which of the next three it removes
    EntityRef<StatusEffectData> data;
    StatusIdentifier comparableName = StatusIdentifier::Stun;
    StatusEffectGroup group;
    ConditionalTiming timing = ConditionalTiming::Duration;  // of what it adds
    float duration = 0;
    FIELDS(Condition, searchable, exists, add, configurable, data, comparableName, group, timing, duration)
  };

  /// A contribution to a status variable.
  struct Effect {
    StatusNameId statusName;
    ValueModifier valueModifier = ValueModifier::Additive;
    bool useBaseValue = false;
    float floatValue = 0;
    int intValue = 0;
    bool boolValue = false;
    int priority = 0;  // among bools, the highest wins
    FIELDS(Effect, statusName, valueModifier, useBaseValue, floatValue, intValue, boolValue, priority)
  };

  StatusEffectGroup group;
  StatusIdentifier statusIdentifier = StatusIdentifier::Stun;
  float baseValue = 1;  // its strength, in the unit of its modules
  float duration = 1;   // negative counts as unlimited when two statuses are compared
  Sprite icon;
  bool allowEffectStacking = false;
  StackingBehaviour stackingBehaviour = StackingBehaviour::StackNewStatusEffect;
  NonStackingBehaviour nonStackingBehaviour = NonStackingBehaviour::MatchHighestValue;
  int maxStack = -1;  // negative for no limit
  std::vector<Effect> effects;
  std::vector<Condition> conditions;
  std::vector<ModuleContainer> modules;
  FIELDS(StatusEffectData, group, statusIdentifier, baseValue, duration, icon, allowEffectStacking, stackingBehaviour,
         nonStackingBehaviour, maxStack, effects, conditions, modules)
};
