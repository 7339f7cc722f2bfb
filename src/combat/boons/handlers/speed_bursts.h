#pragma once

#include "platform/core/task.h"
#include "platform/scene/component.h"

class Hero;

/// The part of a boon that makes its hero faster for a while. The hero's stats read the flag in the boon's record.
class SpeedBurst : public Component {
 protected:
  /// During a burst it only winds the timer up again.
  template <class Ability>
  void Start(const std::shared_ptr<Ability>& ability, const char* effectKey) {
    if (ability) Run(ability->Duration, {ability, &ability->IsMovingFaster}, effectKey).Forget();
  }

  Ref<Hero> _hero;

 private:
  Task<> Run(float duration, std::shared_ptr<bool> recordFlag, const char* effectKey);

  float _durationTimer = 0;
  bool _isMovingFaster = false;
};

/// A burst when it is picked, and at the start of each room.
class LightningSpeed56Handler : public SpeedBurst {
 public:
  void Initialize(Ref<Hero> hero);

  void OnStart() override;

 private:
  void Trigger();
};

/// A burst after each dash.
class Runaway72Handler : public SpeedBurst {
 public:
  void OnStart() override;
};
