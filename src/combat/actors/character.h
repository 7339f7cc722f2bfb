#pragma once

#include <string>

#include "combat/actors/game_actor.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/agent_abilities.h"
#include "combat/vitals/agent_vitals.h"
#include "platform/scene/transform.h"

class CharacterBody;
class CharacterStatusApplier;
class CharacterVitals;
class Drawable;
class FigureRenderer;
class MaterialPropertyModifier;
class SkeletonAnimationHandler;
enum class AnimationType;

using OnDealDamageSuccessDelegate = Event<const Damage&>;

/// A hero or an enemy. It sits on the root of its template and joins the parts that make a fighter, which it finds by
/// itself. See docs/combat.md.
class Character : public GameActor {
 public:
  Ref<IAgent> Agent() { return this; }
  Ref<Transform> MyTransform() const override { return GetTransform(); }
  Ref<AgentAttributes> Attributes() const override { return attributes; }
  Ref<AgentVitals> Vitals() const override { return vitals; }
  Ref<AgentAbilities> Abilities() const override { return abilities; }
  Ref<CharacterActor> GetCharacterActor() const override { return characterActor; }
  /// Empty when the vitals are of another kind.
  Ref<CharacterVitals> GetCharacterVitals() const;

  float BodyHeight() const;
  Vec3 MidPosition() const override;
  bool IsMySelf(const Ref<IAgent>& target) const;
  /// In seconds.
  float GetAnimationDuration(AnimationType type, bool ignoreTimeScaleAnimation = false) const;

  bool CanTakeDamageWithShield(const Ref<IAgent>& attacker) const final;
  /// For an attack that comes from this point.
  virtual bool CanTakeDamageWithShield(Vec3 position) const { return true; }
  virtual bool HasShieldBlock() const { return false; }
  void SetCanKnockBack(bool value) { canKnockBack = value; }

  /// Brings a pooled or defeated character back to life.
  virtual void ReInitialize() = 0;
  /// Finds the parts that the template does not name.
  virtual void SetReference();

  void OnBind() override { SetReference(); }
  void OnEnable() override;
  void OnFrame() override;
  void OnDestroy() override;

  Ref<CharacterActor> characterActor;
  Ref<CharacterBody> characterBody;
  Ref<Drawable> meshRenderer;
  Ref<FigureRenderer> skeletonAnimation;
  Ref<SkeletonAnimationHandler> skeletonAnimationHandler;
  Ref<MaterialPropertyModifier> materialPropertyModifier;
  Ref<AgentAttributes> attributes;
  Ref<AgentVitals> vitals;
  Ref<AgentAbilities> abilities;
  Ref<CharacterStatusApplier> statusApplier;

  /// The tag of the objects that it attacks.
  std::string TargetTag;
  bool canKnockBack = true;
  /// Set while a skill plays that no hit may interrupt or push.
  bool IgnoreGetHurtCancelSkill = false;

  /// Raised by its weapons for each hit that they land.
  OnDealDamageSuccessDelegate OnDealDamageSuccess;

 protected:
  /// Fills an empty reference with the first such part on or below this object. Its class may be only declared, which
  /// keeps the actors from depending on everything that they are made of.
  template <class T>
  void FindPart(Ref<T>& part) const {
    if (const auto found = part ? std::vector<Ref<T>>() : FindParts<T>(); !found.empty()) part = found.front();
  }
  template <class T>
  std::vector<Ref<T>> FindParts() const {
    std::vector<Ref<T>> parts;
    ForEachPart(detail::MangledName<T>(),
                [&](Component& component, void* part) { parts.emplace_back(&component, static_cast<T*>(part)); });
    return parts;
  }

 private:
  void ForEachPart(const char* mangledType, const std::function<void(Component&, void*)>& visit) const;
  Task<> ShowRegenHealth(float amount);

  FIELDS(Character, characterActor, characterBody, meshRenderer, skeletonAnimation, skeletonAnimationHandler,
         materialPropertyModifier, attributes, vitals, abilities, statusApplier, Named("targetTag", TargetTag),
         canKnockBack)
};
