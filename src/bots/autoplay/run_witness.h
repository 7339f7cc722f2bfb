#pragma once

#include <string>

#include "platform/core/event.h"
#include "platform/core/ref.h"

class BaseMapConfiguration;
class Character;
struct Damage;

/// Watches the bot's runs. It logs each room and each hit on the hero, which `scripts/bot-runs` adds up, and fails the
/// playtest when a fighter is outside the room or inside its terrain.
class RunWitness {
 public:
  RunWitness();
  ~RunWitness();

  void Look();
  std::string Situation() const;

 private:
  void LogHit(const Damage& hit) const;
  void CheckPlace(const Character& fighter) const;

  Ref<BaseMapConfiguration> room;
  Subscriptions subscriptions;
};
