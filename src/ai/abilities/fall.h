#pragma once

#include "combat/actors/enemy_3002.h"

/// An enemy's gravity. Actions switch it off for a jump or a teleport.
class Fall : public Component, public IFallAbility {
 public:
  void OnBind() override;
  void OnPhysicsStep() override;
  virtual void ProcessGravity(float dt);
  void SetEnableGravity(bool enable) override { EnableGravity = enable; }

  Ref<CharacterActor> characterActor;
  float gravity = 50;
  bool EnableGravity = true;
  FIELDS(Fall, characterActor, gravity, Named("enableGravity", EnableGravity))
};
