#pragma once

#include "combat/vitals/damage.h"
#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Character;
class CharacterStateController;
class Dash;
class MaterialPropertyModifier;
enum class CharacterVelocityMode;

/// The hero's reaction to a hit: thrown back, immune for a moment, with a cry, a rumble and a number.
class CharacterDamageEventProcessor : public Component {
 public:
  void OnBind() override;
  void OnStart() override;

  /// Hears every hit on the hero's team.
  virtual void Handle(const Damage& message) { On(message); }
  virtual void On(const Damage& message);
  virtual void SkipInvulnerable(bool skip) { skipInvulnerable = skip; }
  virtual void ApplyInvulnerable(const Damage& message);
  virtual void SkipGetHurt(bool skip) { skipGetHurt = skip; }
  virtual void ApplyKnockBack(const Damage& message);
  /// The cry and the rumble alone.
  void ApplyHaptic(const Damage& message);

  bool IsSkipGetHurt() const { return skipGetHurt; }
  bool IsSkipInvulnerable() const { return skipInvulnerable; }

  bool isShowDamageText = true;
  float invulnerabilityTime = 0.3f;
  Event<const Damage&> OnBeforeInvulnerable;

 protected:
  Ref<CharacterStateController> characterStateController;
  Ref<Character> agent;
  bool skipGetHurt = false;
  bool skipInvulnerable = false;

 private:
  void OnDashStart();
  Task<> ShowNumber(Damage message);
  Task<> ShowDodge();

  Ref<MaterialPropertyModifier> propertyModifier;
  Ref<Dash> dash;
  CharacterVelocityMode initUnstableSimulationVelocity{};
  FIELDS(CharacterDamageEventProcessor, characterStateController, agent, propertyModifier, dash, skipGetHurt,
         skipInvulnerable, isShowDamageText, invulnerabilityTime)
};
