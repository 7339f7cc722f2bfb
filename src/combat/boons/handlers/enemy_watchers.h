#pragma once

#include <memory>

#include "combat/vitals/damage.h"
#include "platform/scene/component.h"

class FireExplode33;
class Hero;
class PoisonExplosion48;

/// The part of a boon that hears every hit on an enemy.
class EnemyWatcher : public Component {
 protected:
  void Watch();
  virtual void OnEnemyHurt(const Damage& hit) {}
  virtual void OnEnemyKilled(const Damage& hit) {}
  /// False for a death that was the last to be asked about, and for one without a killer.
  bool IsNewKill(const Damage& hit);

 private:
  int lastLifeId = -1;
};

/// An enemy that dies burning explodes, and sets its neighbours alight.
class FireExplode33Handler : public EnemyWatcher {
 public:
  void OnStart() override;

 private:
  void OnEnemyKilled(const Damage& hit) override;

  std::shared_ptr<const FireExplode33> boon;
};

/// An enemy that dies poisoned bursts, and leaves a cloud.
class PoisonExplosion48Handler : public EnemyWatcher {
 public:
  void OnStart() override;

 private:
  void OnEnemyKilled(const Damage& hit) override;

  std::shared_ptr<const PoisonExplosion48> boon;
};

/// A slowed enemy that is hit down to the threshold shatters, unless it is a boss.
class DeepFreeze43Handler : public EnemyWatcher {
 public:
  void OnStart() override;

 private:
  void OnEnemyHurt(const Damage& hit) override;

  Ref<IAgent> shattering;
};

/// Each enemy's death may heal the hero.
class PoisonColdDuo64Handler : public EnemyWatcher {
 public:
  void OnStart() override;

 private:
  void OnEnemyKilled(const Damage& hit) override;

  Ref<Hero> _owner;
};
