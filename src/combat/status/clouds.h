#pragma once

#include <unordered_map>

#include "combat/vitals/agent.h"
#include "platform/scene/component.h"

class Character;
class Collider2D;

/// A pooled area that acts on each character as it enters, and again after every interval that it stays.
class LingeringCloud : public Component {
 public:
  /// Returns it to its pool after that many seconds, unless it has gone back before.
  void ExpireAfter(float seconds);

  void OnCreate() override;
  void OnDisable() override;

 protected:
  void Arm(const Ref<IAgent>& originator, float damage, float interval);
  virtual void Affect(Character& character) = 0;

  Ref<IAgent> _originator;  // empty until it is armed
  float _damage = 0;

 private:
  void HandleEnter(Collider2D& other);
  void HandleStay(Collider2D& other);
  void HandleExit(Collider2D& other);

  float _interval = 0;
  std::unordered_map<Ref<Character>, double> _agentsLastPoisonTime;
};

/// Poisons everyone but its originator.
class PoisonCloud : public LingeringCloud {
 public:
  void SetPoisonCloudData(const Ref<IAgent>& originator, float damage, float interval) {
    Arm(originator, damage, interval);
  }
  void ApplyPoison(Character& character);

 private:
  void Affect(Character& character) override { ApplyPoison(character); }
};

/// Hurts enemies for `bonusDamage` times `damage`.
class FirePoisonCloud : public LingeringCloud {
 public:
  void SetData(const Ref<IAgent>& originator, float damage, float interval, float bonusDamage);

 private:
  void Affect(Character& character) override;

  float _bonusDamage = 0;
};
