#pragma once

#include <functional>

#include "combat/vitals/damage.h"
#include "platform/core/cancel.h"
#include "platform/scene/component.h"

class Collider2D;

/// A pooled area that lasts a moment and hurts every character that enters it, except its source.
class ProjectileStatic : public Component {
 public:
  using OnDamage = std::function<void(const Damage&, const CalculatedDamage&)>;

  void Init(float durationLife, Damage damage, OnDamage onDamage = {});

  void OnCreate() override;
  void OnDisable() override { isInit = false; }

 private:
  void HandleOnTouch(Collider2D& other);
  void OnComplete();

  Damage _damage;
  OnDamage _onDamage;
  bool isInit = false;
};
