#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"

struct Damage;

/// Gives blows their weight: the fight stands still for a moment as one lands, for longer the more it did. The fall of
/// a boss shakes the picture too.
class HitPause : public Component {
 public:
  void OnEnable() override;

 private:
  void OnDamage(const Damage& hit);
  float PauseFor(const Damage& hit) const;

  float blow = 0.034f;  // all in real seconds
  float critical = 0.05f;
  float kill = 0.07f;
  float bossKill = 0.3f;
  float hurt = 0.08f;   // the hero himself
  float rest = 0.3f;    // after a pause, but for stronger ones, so that quick blows do not slow the fight down
  float bossShake = 1;  // units
  FIELDS(HitPause, blow, critical, kill, bossKill, hurt, rest, bossShake)

  float lastPause = 0;
  double restsUntil = 0;
};
