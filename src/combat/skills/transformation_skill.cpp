/*
 * Swaps the hero's figure for another one and back, and sends a wave for each shot while the
 * change lasts. Activate hides the original, builds the form on first use, shows it and points the
 * hero's references at it through SetVisualReference. TransformToOriginalVisual runs the same path
 * in reverse and announces the end of the skill, which Activate does not do. `HasTransform` is the
 * shared switch that lets waves through and lets the way back run once.
 */
#include "combat/skills/transformation_skill.h"

#include "combat/actors/hero.h"
#include "combat/effects/material_property_modifier.h"
#include "combat/skills/active_skill_abilities.h"
#include "combat/weapons/knuckle_states.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/combat_messages.h"
#include "foundation/logging/debug.h"
#include "movement/animation/skeleton_animation_handler.h"
#include "movement/body/character_actor.h"
#include "movement/graphics/sprite_rotators.h"
#include "platform/animation/animator.h"
#include "platform/animation/figure_renderer.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/bus.h"
#include "platform/math/geometry.h"

REGISTER_TYPE(Hero9Skill)

namespace {

constexpr const char* kFormKey = "Hero_Katana_Tavesh";

template <class Handler>
void RebindCombo(CharacterStateController& states, StateRole role, const SceneObject& visual) {
  const Ref<Attack> attack = states.GetState(role).As<Attack>();
  if (!attack) return;
  // The step under way would wait for the events of a figure that is no longer shown.
  if (states.IsIn(role)) states.ForceState(StateRole::Movement);
  // The handler is looked up among inactive children too. ReInitialized comes after the
  // assignment, so that the attack sets itself up with the new handler.
  attack->animationHandler = visual.GetComponentInChildren<Handler>(Inactive::Include);
  attack->ReInitialized();
}

}  // namespace

Task<> Hero9Skill::Activate(Ref<IAgent> originator, Ref<IAgent>, CancelToken cancellation) {
  _hero = originator.As<Hero>();
  if (!_hero) co_return Debug::LogWarning("This agent didnt have Hero !");
  _originalVisual = _hero->GetTransform().Child(0).Owner();
  _originalVisual->SetActive(false);
  RecordOf<Hero9ActiveSkill>(originator, [](Hero9ActiveSkill&) {}).Activate();
  try {
    // The form is kept between casts, so its loading and its shot subscription happen once.
    if (!_transformVisual) co_await CreateForm(cancellation);
  } catch (const Cancelled&) {
    HasTransform = false;
    // The original was hidden before the wait, so a cancelled cast must show it again, if it still
    // exists.
    if (_originalVisual) _originalVisual->SetActive(true);
    co_return;
  }
  HasTransform = true;
  // Shown before the references are set, because the figure and animator lookups there do not ask
  // for inactive objects.
  _transformVisual->SetActive(true);
  SetVisualReference(*_hero, _transformVisual);
}

Task<> Hero9Skill::CreateForm(CancelToken cancellation) {
  const Ref<SceneObject> form = co_await GetTransformVisual();
  // If the form cannot be had, the original serves as its own form. The pointer is therefore set
  // from here on, and the skill still runs.
  _transformVisual = form ? form : _originalVisual;

  if (const auto shots = _transformVisual->GetComponent<ShootAnimationHandler>()) {
    shots->OnShoot.Subscribe(this, [this, cancellation] {
      // The check matters most when the original serves as the form: its shots go on after the
      // change back, but must no longer send waves.
      if (HasTransform) SpawnWave(_hero, cancellation).Forget();
    });
  } else {
    Debug::LogWarning("Shoot event or shoot animation handler doesn't exists !");
  }

  if (const auto rotator = _originalVisual->GetComponent<CharacterSpriteRotator>()) {
    Transform& place = _transformVisual->GetTransform();
    place.SetLocalScale(_originalVisual->GetTransform().Child(0).LocalScale());
    // Relative to the hero, with whom the form turns.
    place.SetLocalRotation(Math::LookRotation(rotator->InitialForward(), {0, 1, 0}));
  } else {
    Debug::LogWarning("CharacterSpriteRotator doesn't exists !");
  }
}

Task<Ref<SceneObject>> Hero9Skill::GetTransformVisual() {
  const CancelToken gone = _hero->DestroyToken();
  try {
    co_await Assets::Fetch(kFormKey);
    // The hero may have been destroyed during the fetch, and then there is nothing to attach the
    // form to.
    gone.ThrowIfCancelled();
    const Ref<SceneObject> holder = Instantiate(kFormKey, {.parent = _hero->MyTransform(), .active = false});
    holder->Destroy();
    SceneObject& form = holder->GetTransform().Child(0).Owner();
    // Outside its inactive holder the form would show at once, so it is switched off before it
    // joins the hero.
    form.SetActive(false);
    form.GetTransform().SetParent(_hero->MyTransform(), false);
    co_return form;
  } catch (const std::exception& error) {
    Debug::LogWarning(error.what());
  }
  // Asked again outside the try, so that the hero's end reaches Activate as a cancellation even if
  // the catch above took the first one.
  gone.ThrowIfCancelled();
  co_return nullptr;
}

void Hero9Skill::SetVisualReference(Hero& hero, const Ref<SceneObject>& visual) const {
  try {
    const Ref<FigureRenderer> figure = visual->GetComponentInChildren<FigureRenderer>();
    const Ref<Animator> animator = visual->GetComponentInChildren<Animator>();
    // A chill goes along, because it ends on the figure that is shown then.
    figure->figure.timeScale = std::exchange(hero.skeletonAnimation->figure.timeScale, 1.0f);
    // Both exchanges must run before the hero's references are replaced below, or the old speeds
    // would be lost. A hero slowed to 0.5 passes 0.5 to the new figure and leaves 1 on the old,
    // and if both are the same object it keeps 0.5.
    animator->speed = std::exchange(hero.characterActor->GetAnimator()->speed, 1.0f);

    hero.skeletonAnimationHandler = visual->GetComponentInChildren<SkeletonAnimationHandler>();
    hero.meshRenderer = hero.skeletonAnimation = figure;
    hero.materialPropertyModifier->MoveTo(hero.meshRenderer);

    CharacterStateController& states = *hero.characterStateController;
    hero.characterActor->SetAnimator(animator);
    // The controller gets its animator before the two combos are bound again, so they start over
    // on the new figure.
    states.SetAnimator(animator);
    RebindCombo<GroundAnimationHandler>(states, StateRole::GroundAttack, *visual);
    RebindCombo<AirAnimationHandler>(states, StateRole::AirAttack, *visual);
    // Other kinds of controller give null here and are left as they are. Teleporting is allowed
    // only with the original figure.
    if (auto* knuckle = dynamic_cast<KnuckleStateController*>(&states))
      knuckle->CanTeleport = visual == _originalVisual;
  } catch (const std::exception& error) {
    Debug::LogWarning(fmt::format("Set references failed with msg: {}", error.what()));
  }
}

Task<> Hero9Skill::SpawnWave(Ref<Hero> originator, CancelToken cancellation) {
  co_await SendWave(originator, 0, cancellation);
  // Reported only once the wave has been sent.
  OnPerformShoot(rageReductionPerHit, source);
}

void Hero9Skill::SpawnTransformFX(CancelToken cancellation) const {
  PoolManager::Spawn("VFX_0012_HeroEnd", {.position = LeftEdge(*_hero, 0), .token = cancellation}).Forget();
  SoundFXWrapper::PlayHeroTaveshEndSkill();
}

void Hero9Skill::TransformToOriginalVisual() {
  // A reset and the end of the drain can both ask for the one change.
  if (!_hero || !std::exchange(HasTransform, false)) return;
  SpawnTransformFX(_hero->DestroyToken());
  // When the original served as the form there is nothing to hide.
  if (_transformVisual != _originalVisual) _transformVisual->SetActive(false);
  _originalVisual->SetActive(true);
  // The original is active again by now, as the lookups need, and takes over any slowdown from the
  // form.
  SetVisualReference(*_hero, _originalVisual);
  if (const auto record = FindAbility<Hero9ActiveSkill>(_hero)) record->Deactivate();
  Bus::Publish(OnFinishActiveSkill{_hero});
}
