#pragma once

#include "ai/abilities/tuned_hits.h"
#include "ai/actions/reaction_actions.h"

/// The blast of an enemy that explodes when it has died. An `AIExplodingDeath` sets it off.
class DeathBlast : public Component {
 public:
  void OnEnable() override { HandleNextMap(); }
  void OnStart() override;

  /// One hit of the dying `owner` on the target.
  void TakeDamage(const Ref<IAgent>& owner, const Ref<IAgent>& target) const;

  /// Renewed at each spawn and in each room, so that a blast does not follow the hero through the gate.
  CancelSource NextMapCancelToken;

 protected:
  /// Over the owner's attack; empty without a tuning record.
  virtual std::optional<float> ExplosionDamage() const = 0;

 private:
  void HandleNextMap() { NextMapCancelToken.Renew(); }
};

template <class Config>
class TunedDeathBlast : public DeathBlast {
  std::optional<float> ExplosionDamage() const override {
    return IsTuned(*this, enemyConfig.get()) ? std::optional(enemyConfig->explosionDamage) : std::nullopt;
  }

  std::shared_ptr<const Config> enemyConfig;
  FIELDS(TunedDeathBlast, Named("config", enemyConfig))
};

/// Lies for `TimeAnimation`, and then hurts the hero in a box above its feet. It never completes, and leaves the body
/// to a `RemoveAfterDeath`.
class AIExplodingDeath : public AIDeathAction {
 public:
  void OnInitialized() override;
  Task<> OnDespawn() override;
  void Explode() const;

 private:
  Vec2 _explosionSize{10, 10};
  FIELDS(AIExplodingDeath, Named("explosionSize", _explosionSize))

  Ref<DeathBlast> _enemyExplosion;
};

/// Gives the body back to its pool a while after its death, for an enemy whose death action does not.
class RemoveAfterDeath : public Component {
 public:
  void OnStart() override;

 private:
  Task<> Remove();

  float delay = 2;
  FIELDS(RemoveAfterDeath, delay)
};
