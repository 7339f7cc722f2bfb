#include "combat/actors/character.h"

#include "combat/effects/fx_wrapper.h"
#include "movement/animation/skeleton_animation_handler.h"
#include "movement/body/character_actor.h"
#include "movement/body/character_body.h"
#include "platform/animation/figure_renderer.h"

void Character::ForEachPart(const char* mangledType, const std::function<void(Component&, void*)>& visit) const {
  for (const Ref<Component>& component : GetComponentsInChildren<Component>(Inactive::Include)) {
    if (void* part = detail::Identify(*component).As(mangledType)) visit(*component, part);
  }
}

void Character::SetReference() {
  FindPart(characterActor);
  FindPart(skeletonAnimation);
  // The figure, and not the shadow or the bar that may come before it.
  if (!meshRenderer) meshRenderer = skeletonAnimation;
  FindPart(meshRenderer);
  FindPart(skeletonAnimationHandler);
  FindPart(attributes);
  FindPart(vitals);
  FindPart(materialPropertyModifier);
  FindPart(abilities);
  FindPart(statusApplier);
  if (!characterBody) characterBody = GetComponent<CharacterBody>();
}

Ref<CharacterVitals> Character::GetCharacterVitals() const {
  Object* object = vitals.GetObject();
  void* part = object ? detail::Identify(*object).As(detail::MangledName<CharacterVitals>()) : nullptr;
  return part ? Ref<CharacterVitals>(object, static_cast<CharacterVitals*>(part)) : nullptr;
}

float Character::BodyHeight() const { return characterBody->bodySize.y; }

Vec3 Character::MidPosition() const { return characterBody->GetMidPosition(); }

bool Character::IsMySelf(const Ref<IAgent>& target) const {
  return target && target->Vitals()->IsMySelf(vitals->LifeId());
}

bool Character::CanTakeDamageWithShield(const Ref<IAgent>& attacker) const {
  return !attacker || CanTakeDamageWithShield(attacker->MyTransform()->Position());
}

float Character::GetAnimationDuration(AnimationType type, bool ignoreTimeScaleAnimation) const {
  const AnimationClip* clip = skeletonAnimationHandler->GetAnimationForState(type);
  if (!clip) throw std::out_of_range(fmt::format("{} has no animation {}", Owner().name, type));
  return ignoreTimeScaleAnimation ? clip->Duration() : clip->Duration() / skeletonAnimation->figure.timeScale;
}

void Character::OnEnable() { vitals->RegenHealth.Subscribe(this, &Character::ShowRegenHealth).Until(DisableToken()); }

void Character::OnFrame() {}

void Character::OnDestroy() {}

Task<> Character::ShowRegenHealth(float amount) {
  FXWrapper::ShowVFXRegenHealth(GetTransform().Position());
  co_return;
}
