#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"

class CharacterActor;

/// An enemy's gravity. Actions switch it off for a jump or a teleport.
class Fall : public Component {
 public:
  void OnBind() override;
  void OnCreate() override { atSpawn = EnableGravity; }
  /// Its last life may have ended in a jump.
  void OnEnable() override { Restore(); }
  /// Gives back the weight that a move took away.
  void Restore() { EnableGravity = atSpawn; }
  void OnPhysicsStep() override;
  virtual void ProcessGravity(float dt);

  Ref<CharacterActor> characterActor;
  float gravity = 50;
  bool EnableGravity = true;
  FIELDS(Fall, characterActor, gravity, Named("enableGravity", EnableGravity))

 private:
  bool atSpawn = true;
};
