/*
 * Turns each published hit on an enemy into what the player sees and hears, and some weapon hits
 * also into a flinch and a push. OnBind finds the enemy and its helpers, then OnStart subscribes
 * to the hits and OnEnable to the death. OnDamageRecieved filters a hit, shows its impact, and
 * starts the flinch and the push as tasks that it does not wait for. A flinch pauses the brain, so
 * each way out of it has to lead to PauseThinking(false).
 */
#include "combat/damage/enemy_damage_event_processor.h"

#include "combat/actors/base_enemy.h"
#include "combat/damage/hit_effects.h"
#include "combat/effects/material_property_modifier.h"
#include "combat/sound/hit_sounds.h"
#include "combat/texts/damage_text_manager.h"
#include "combat/units/enemy_brain.h"
#include "combat/vitals/agent_vitals.h"
#include "config/enemies/enemy_config_base.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"
#include "platform/animation/animator.h"
#include "platform/assets/assets.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"

REGISTER_COMPONENT(EnemyDamageEventProcessor)

namespace {

constexpr float kBraking = 100;  // the speed that is taken off at the end of a push

}  // namespace

void EnemyDamageEventProcessor::OnBind() {
  using ComponentUtilities::GetComponentInBranch;
  if (!character) character = GetComponentInBranch<BaseEnemy>(*this);
  if (!brain) brain = GetComponentInBranch<BaseEnemy, IEnemyBrain>(*this);
  if (!propertyModifier) propertyModifier = GetComponentInBranch<BaseEnemy, MaterialPropertyModifier>(*this);
}

void EnemyDamageEventProcessor::OnCreate() { LoadConfig().Forget(); }

Task<> EnemyDamageEventProcessor::LoadConfig() {
  if (IsUsingConfigAsset) _config = co_await Assets::LoadAsync<EnemyConfigBase>(configAsset.key);
  initialized = true;
}

void EnemyDamageEventProcessor::OnStart() {
  character->vitals->OnHitPublished.Subscribe(this, &EnemyDamageEventProcessor::OnDamageRecieved);
}

void EnemyDamageEventProcessor::OnEnable() {
  // This subscription ends when the component is disabled, so each enable has to make it again.
  character->vitals->OnKilled.Subscribe(this, &EnemyDamageEventProcessor::OnKilled).Until(DisableToken());
  PauseThinking(false);  // its last life may have been cleared away in the middle of a flinch
}

bool EnemyDamageEventProcessor::Concerns(const Damage& message) const {
  return !character->IsMySelf(message.Source) && !character->vitals->takeNoDamage;
}

void EnemyDamageEventProcessor::OnDamageRecieved(const Damage& message) {
  if (!Concerns(message)) return;
  // The last hit still gets its effects, sound and number; the dead are turned away only in
  // DoGetHurt and KnockBack.
  if (character->vitals->IsDead) SoundFXWrapper::PlaySFXDie();
  if (!ShowImpact(message)) return;

  const bool isWeapon = message.SourceDamage.sourceType == SourceDamageType::Weapon;
  SoundFXWrapper::PlaySFXEnemyHit(message);
  if (message.BlockDamage) SoundFXWrapper::PlaySFX1005_Block();
  if (isWeapon && message.CanGetHurt && !message.BlockDamage) {
    DoGetHurt(message).Forget();
    KnockBack(message).Forget();
  }
  ShowTextDamage(message);
}

bool EnemyDamageEventProcessor::ShowImpact(const Damage& message) {
  if (character->vitals->IsDead && ShowFXDie) FXWrapper::PlayDeathFX(message);
  if (message.IsDodge) {
    SpawnTextDodge();
    return false;
  }
  propertyModifier->ToggleJitter().Forget();
  // A hit of 0 still makes the material jitter, but leaves no impact effect.
  if (message.Value > 0) FXWrapper::PlayImpactFX(message, *character);
  return true;
}

Task<> EnemyDamageEventProcessor::DoGetHurt(Damage) {
  if (character->vitals->IsDead || IgnoreGetHurt || character->IgnoreGetHurtCancelSkill) return {};
  return Flinch(character->vitals->DeadCancellationTokenRef(), [this] { character->OnGetHurt(); });
}

Task<> EnemyDamageEventProcessor::Flinch(CancelToken life, std::function<void()> onStart, std::function<void()> onEnd) {
  // Renewing the source ends the flinch before this one as cancelled, and a cancelled flinch must
  // not wake the brain. With a `hurtTime` of 0.3, a second hit after 0.2 seconds keeps it paused
  // until 0.5.
  const CancelToken token = _getHurtCts.Renew() | life | DestroyToken();
  if (brain) brain->ForceDoNothing();
  onStart();
  PlayHurtAnimation();
  PauseThinking(true);
  const bool cancelled = co_await Delay(hurtTime, token).WasCancelled();
  // A cancelled wait comes back as a value instead of leaving the method, so `onEnd` also follows
  // a flinch that was cut short.
  if (onEnd && IsAlive()) onEnd();
  // Otherwise a newer flinch, or its death, lets it think again.
  if (!cancelled) PauseThinking(false);
}

void EnemyDamageEventProcessor::PauseThinking(bool pause) {
  if (brain) brain->PauseThinking(pause);
}

void EnemyDamageEventProcessor::PlayHurtAnimation() {
  const Ref<Animator> animator = character->GetComponentInChildren<Animator>();
  if (!animator || !hurtAnimatorController) return;
  if (animator->Controller() != hurtAnimatorController) {
    animator->SetController(hurtAnimatorController);
  } else {
    animator->Play(hurtAnimationState);
  }
}

Task<> EnemyDamageEventProcessor::KnockBack(Damage message) {
  if (character->vitals->IsDead || character->IgnoreGetHurtCancelSkill || !character->canKnockBack) co_return;
  const CancelToken token = RentalToken();
  // LoadConfig sets `initialized` even when there is no asset to load, so the wait ends in both
  // cases and `_config` is not read too early.
  co_await WaitUntil([this] { return initialized; }, token);
  const Ref<Character> attacker = message.Source.As<Character>();
  // Two hits 0.003 seconds apart give one push. The stored time starts at minus infinity, which
  // lets the first push through.
  if (!attacker || Clock::Time() - _lastTimeKnockBack <= MINIMUM_KNOCKBACK_THRESHOLD) co_return;
  _lastTimeKnockBack = Clock::Time();

  const Ref<CharacterActor> body = character->characterActor;
  // The push follows the way the attacker faces, not the line between the two.
  const Vec3 direction = attacker->characterActor->Forward() + (IsKnockHorizontal ? Vec3(0) : body->Up());
  body->GetRigidbodyComponent().AddForce(direction * (IsUsingConfigAsset ? _config->knockBackForce : KnockBackForce));
  co_await Delay(KnockBackDuration, token);
  // MoveTowards does not overshoot: a speed of 80 ends at rest, and 130 becomes 30.
  body->SetVelocity(Math::MoveTowards(body->Velocity(), Vec3(0), kBraking));
}

void EnemyDamageEventProcessor::ShowTextDamage(const Damage& message) {
  if (message.Value <= 0 || !ShowDamageTxt) return;
  ShowText([message](DamageFloatingText& text, Vec2 top) {
    text.Apply(message.Value, top, message.CanCirt, static_cast<int>(message.Element), message.IsDOT);
  }).Forget();
}

void EnemyDamageEventProcessor::SpawnTextDodge() { ShowText(&DamageFloatingText::ApplyDodge).Forget(); }

void EnemyDamageEventProcessor::SpawnTextBlock() { ShowText(&DamageFloatingText::ApplyBlock).Forget(); }

Task<> EnemyDamageEventProcessor::ShowText(std::function<void(DamageFloatingText&, Vec2)> apply) {
  // The place is taken before the wait, so the text appears above where the enemy was when it was
  // hit, even if it moves meanwhile.
  const CharacterActor& body = *character->characterActor;
  const Vec2 top = Vec2(body.Position()) + Vec2(0, body.BodySize.y);
  apply(*co_await DamageTextManager::Spawn(DestroyToken()), top);
}
