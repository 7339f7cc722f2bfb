#pragma once

#include <unordered_set>

#include "combat/vitals/agent.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"

class Character;
class Hero;
class UnitManager;

/// The part of a boon that does something at most once in each enemy's life, also to those present at the pick.
class OncePerLifeHandler : public Component {
 public:
  void Inject(Scope& scope) override;

 protected:
  std::vector<Ref<IAgent>> PresentEnemies() const;
  /// True the first time that it is asked about this life.
  bool Claim(const Ref<IAgent>& agent);
  virtual void OnClaimedLifeEnded(int lifeId) {}

 private:
  Ref<UnitManager> unitManager;
  std::unordered_set<int> claimedLives;
};

/// A bolt strikes each enemy shortly after it appears.
class ShockingThunder60Handler : public OncePerLifeHandler {
 public:
  static constexpr float DELAY = 0.25f;

  void Initialize(Ref<Hero> hero) { _source = hero; }

  void OnStart() override;

 private:
  Task<> Strike(Ref<IAgent> enemy);

  Ref<Hero> _source;
};

/// Whoever burns and is poisoned at once gives off a cloud that hurts enemies.
class PoisonFireDuo61Handler : public OncePerLifeHandler {
 public:
  void OnStart() override;

 private:
  void Examine(const Ref<IAgent>& agent);
  Task<> SpawnCloud(Vec3 position);
  void OnClaimedLifeEnded(int lifeId) override;

  Ref<Character> _owner;
};
