#pragma once

#include <string>

#include "platform/core/ref.h"
#include "platform/core/task.h"

class Character;
class CharacterActor;
class Transform;
struct Damage;

/// A lasting behaviour of one character: a blessing, a map modifier, a gear or rune effect, a mark. The character's
/// passive holder starts, updates and removes it. A class that implements it also derives from Object.
class IPassive {
 public:
  virtual ~IPassive() = default;

  /// Starts it on its owner's body. The holder lists it only once this has ended.
  virtual Task<> Initialize(Ref<CharacterActor> actor) = 0;
  /// Its owner lost all passives while this one was starting. If `Initialize` succeeds all the same, `OnRemoved`
  /// follows.
  virtual void CancelStart() {}
  virtual void OnUpdate() {}
  virtual void OnRemoved() {}
  /// The same passive was granted again.
  virtual void OverwriteStack() {}
  /// Its owner was reset.
  virtual void ReInitialize() {}
  /// Restores what a saved run recorded of it.
  virtual void OverwriteData(const std::string& param) {}
  /// Its place in the scene, if it has one.
  virtual Ref<Transform> PassiveTransform() const { return nullptr; }

  /// Passives with the same key stack instead of standing side by side.
  std::string Key;
  /// How many times it was granted again.
  int Stack = 0;
  Ref<CharacterActor> characterActor;
  Ref<Character> Agent;

 protected:
  /// Sets `characterActor` and `Agent`.
  void SetOwner(const Ref<CharacterActor>& actor);
};

/// A passive that changes the damage that its owner is about to take.
class IDamageTakenModifier {
 public:
  virtual ~IDamageTakenModifier() = default;
  virtual void CalculateDamage(Damage& damageInfo, float& result) = 0;
};
