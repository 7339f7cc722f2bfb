#pragma once

#include "platform/core/ref.h"

class IAgent;

/// An enemy entered the battle.
struct EnemySpawned {
  Ref<IAgent> Enemy;
};

/// A unit died.
struct UnitKilled {
  Ref<IAgent> killer;
  Ref<IAgent> victim;
};

/// A hero's basic attack hit.
struct AttackHit {
  Ref<IAgent> source;
  Ref<IAgent> target{};
  bool isThrown = false;
};

/// An agent used a revive charge. Publisher and handlers share the one record: a handler may set the outcome.
struct OnReviveSender {
  mutable bool isReviveSuccess = false;
  Ref<IAgent> Source;
};

/// A hero's rage changed.
struct HeroRageChanged {
  int Rage = 0;
  int RageRequired = 0;  // by the active skill
  int LifeId = 0;
};

/// A hero's skill marked an enemy.
struct OnMarkEnemy {
  Ref<IAgent> EnemyMarked;
  Ref<IAgent> source;
};

/// The agent is about to use its active skill.
struct OnBeforeActiveSkill {
  Ref<IAgent> agent;
};

/// The agent has started its active skill.
struct OnAfterActiveSkill {
  Ref<IAgent> agent;
};

/// The agent's active skill has ended.
struct OnFinishActiveSkill {
  Ref<IAgent> agent;
};

/// One step of a combo of `comboCount` attacks.
struct ComboAttack {
  int indexCombo = 0;
  int comboCount = 0;
};

/// The counter of consecutive hits reached `combo`.
struct ComboEvent {
  int combo = 0;
  Ref<IAgent> source{};
};

/// The move speed of the agent with this life id changed.
struct OnChangeMoveSpeed {
  int LifeId = 0;
};

/// The shuriken's stack count changed.
struct WeaponStackChanged {
  int LifeId = 0;
  int Amount = 0;
};

/// The dual daggers' stack count changed.
struct OnChangeStackDualDagger {
  int LifeId = 0;
  int Stack = 0;
};

// Apart from the rest, because the object that deals damage has the same name.
namespace Messages {

/// Damage was dealt.
struct DamageDealer {
  float Value = 0;
  Ref<IAgent> Source;
  Ref<IAgent> Target;
};

}  // namespace Messages
