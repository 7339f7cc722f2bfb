#pragma once

#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

class CameraFollow;
class UnitManager;

/// Turns the view towards the boss, so that he and the hero are both in the picture.
class BossFraming : public Component {
 public:
  void Inject(Scope& scope) override;
  void OnFrame() override;

 private:
  /// How far the view should be from where it follows the hero.
  Vec2 Goal() const;

  Ref<CameraFollow> follow;
  Vec2 reach{14, 7.5f};  // the farthest that the view leaves the hero for a boss
  float headroom = 9;    // a boss higher than this above the hero lifts the view
  float seconds = 0.5f;  // for two thirds of the way
  FIELDS(BossFraming, follow, reach, headroom, seconds)

  Ref<UnitManager> unitManager;
  Vec2 turned{0};
};
