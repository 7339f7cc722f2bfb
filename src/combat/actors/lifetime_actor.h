#pragma once

#include "combat/actors/base_enemy.h"

/// A summoned enemy that ends itself when its time is up, unless it is killed first.
class LifetimeActor : public BaseEnemy {
 public:
  /// What it does last, such as going off. Give it before the lifetime.
  LifetimeActor& SetCallbackBeforeEnd(std::function<Task<>()> taskEnd);
  /// Starts the countdown, in seconds.
  LifetimeActor& SetLifetime(float seconds);

 protected:
  virtual Task<> LifetimeAction();

 private:
  float time = 0;
  std::function<Task<>()> beforeEnd;
};
