#pragma once

#include "combat/vitals/damage.h"
#include "platform/scene/component.h"

class Hero;

/// The part of a boon that acts when its hero dashes.
class DashHandler : public Component {
 public:
  /// A later pick of the same boon changes nothing.
  void Init(Ref<Hero> hero);

 protected:
  virtual void OnDashStart() {}
  virtual void OnDashEnd() {}

  Ref<Hero> agent;
};

/// Burns everything along the dash's path.
class FireDash : public DashHandler {
  void OnDashStart() override;
  void OnDashEnd() override;

  Vec3 _startDashPosition{0};
};

/// A burst of ice where the dash ends.
class ColdDash : public DashHandler {
  void OnDashEnd() override;
};

/// A burst of poison where the dash starts.
class PoisonDash : public DashHandler {
  void OnDashStart() override;
};

/// Chain lightning from the hero when the dash ends.
class LightningDash : public DashHandler {
  void OnDashEnd() override;
};

/// A second dash before landing.
class DoubleDash67Handler : public Component {
 public:
  void Init(Ref<Hero> hero);
};
