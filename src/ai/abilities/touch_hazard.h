#pragma once

#include "ai/abilities/skill_bases.h"

/// On the template of a beam, a blast or a strike. It hurts the hero each time that he gets into it, until it is taken
/// away.
class TouchHazard : public EnemyProjectileBase {
 public:
  virtual void Initialized(const Ref<Character>& source, float totalDamage);
  void HandleOnTouch(Collider2D& other) override;
  void OnDisable() override { _isInit = false; }
};
