#pragma once

#include "combat/vitals/agent.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class CharacterActor;
class IPassiveSourceHandler;

/// A fighter in the scene, which can carry passives.
class GameActor : public Component, public IAgent {
 public:
  virtual Ref<CharacterActor> GetCharacterActor() const = 0;
  int GetInstanceID() const override { return Owner().InstanceId(); }

  /// Hands the body to the passive holder, once for the object however often it is spawned.
  virtual void Initialize();
  /// The holder on this object. Without one, or before `Initialize`, a shared one that keeps nothing.
  IPassiveSourceHandler& HandlerPassive() const;
  /// A hit without a source for all its health. Defence, a shield or immunity can still save it.
  void ForceDie();

 private:
  Ref<IPassiveSourceHandler> passive;
  bool isInitialzed = false;
};
