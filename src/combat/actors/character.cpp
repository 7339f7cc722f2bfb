/*
 * Gathers the parts that characters share and answers questions about them, such as height,
 * animation length or whether a shield lets a hit through. SetReference fills the fields that the
 * other methods use without checking, so it has to come first. Passives are updated every frame
 * and detached on destruction, while healing is shown through an event followed only while the
 * character is enabled.
 */
#include "combat/actors/character.h"

#include "combat/damage/character_vitals.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/texts/damage_text_manager.h"
#include "movement/animation/skeleton_animation_handler.h"
#include "movement/body/character_actor.h"
#include "movement/body/character_body.h"
#include "platform/animation/figure_renderer.h"

void Character::ForEachPart(const char* mangledType, const std::function<void(Component&, void*)>& visit) const {
  for (const Ref<Component>& component : GetComponentsInChildren<Component>(Inactive::Include)) {
    // The pointer handed on is already that of the wanted type, so the visitor can cast it
    // straight back. Parts on inactive children are visited too.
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

Ref<CharacterVitals> Character::GetCharacterVitals() const { return vitals.As<CharacterVitals>(); }

float Character::BodyHeight() const { return characterBody->bodySize.y; }

Vec3 Character::MidPosition() const { return characterBody->GetMidPosition(); }

bool Character::IsMySelf(const Ref<IAgent>& target) const {
  // Compares lives and not objects; a null target is never itself.
  return target && target->Vitals()->IsMySelf(vitals->LifeId());
}

bool Character::CanTakeDamageWithShield(const Ref<IAgent>& attacker) const {
  // Without an attacker there is no side to block from, so the damage passes.
  return !attacker || CanTakeDamageWithShield(attacker->MyTransform()->Position());
}

float Character::GetAnimationDuration(AnimationType type, bool ignoreTimeScaleAnimation) const {
  const AnimationClip* clip = skeletonAnimationHandler->GetAnimationForState(type);
  if (!clip) throw std::out_of_range(fmt::format("{} has no animation {}", Owner().name, type));
  // A clip of 2 seconds at a time scale of 2 lasts 1 second.
  return ignoreTimeScaleAnimation ? clip->Duration() : clip->Duration() / skeletonAnimation->figure.timeScale;
}

// Ending with the disable token keeps a reused character from showing each healing twice.
void Character::OnEnable() { vitals->RegenHealth.Subscribe(this, &Character::ShowRegenHealth).Until(DisableToken()); }

void Character::OnFrame() { HandlerPassive().OnUpdate(); }

void Character::OnDestroy() { HandlerPassive().DettachAll(); }

Task<> Character::ShowRegenHealth(float amount) {
  const auto text = co_await DamageTextManager::Spawn(DestroyToken());
  // The position is read after the wait, so the text appears where the character is by then.
  text->ApplyRegenHealth(amount, ToVec2(characterActor->Top()));
  FXWrapper::ShowVFXRegenHealth(GetTransform().Position());
}
