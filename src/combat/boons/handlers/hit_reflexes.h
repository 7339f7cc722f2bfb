#pragma once

#include <memory>

#include "combat/vitals/damage.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"

class FlammableCoating37;
class FrozenTouch44;
class Hero;
class LightningReflex55;
class PoisonReflex53;

/// The part of a boon that answers a hit on its hero, just before the hero's moment of immunity.
class HitReflex : public Component {
 protected:
  void Listen();
  /// Only for a hit that was not dodged and left the hero alive.
  virtual void Answer(const Damage& hit, Hero& hero) = 0;
};

/// The hero bursts into flame.
class FlammableCoating37Handler : public HitReflex {
 public:
  void OnStart() override;

 private:
  void Answer(const Damage& hit, Hero& hero) override;
  Task<> Burst(Ref<Hero> hero);

  std::shared_ptr<const FlammableCoating37> boon;
};

/// The attacker is hurt and chilled.
class FrozenTouch44Handler : public HitReflex {
 public:
  void OnStart() override;

 private:
  void Answer(const Damage& hit, Hero& hero) override;

  std::shared_ptr<const FrozenTouch44> boon;
};

/// The hero bursts into a cloud of poison.
class PoisonReflex53Handler : public HitReflex {
 public:
  void OnStart() override;

 private:
  void Answer(const Damage& hit, Hero& hero) override;

  std::shared_ptr<const PoisonReflex53> boon;
};

/// Any damage to the hero sends several chains of lightning at one enemy nearby.
class LightningReflex55Handler : public Component {
 public:
  void OnStart() override;

 private:
  Task<> Answer(Damage hit);

  std::shared_ptr<const LightningReflex55> boon;
};
