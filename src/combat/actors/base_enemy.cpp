/*
 * Runs a pooled enemy from one life to the next: each reuse undoes what the last life left
 * switched off, then revives it. What the enemy starts or spawns is bound to a cancel token, a
 * held object or its list of belongings, so that death, disabling or the return to the pool ends
 * it. Movement goes from Move through StartEffect to RunEffect, which reports progress frame by
 * frame until time runs out or the enemy dies.
 */
#include "combat/actors/base_enemy.h"

#include "combat/damage/enemy_damage_event_processor.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/effects/material_property_modifier.h"
#include "foundation/helpers/tags.h"
#include "movement/body/character_actor.h"
#include "movement/graphics/sprite_rotators.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"

REGISTER_COMPONENT(BaseEnemy)

BaseEnemy::BaseEnemy() { TargetTag = Tags::Player; }

void BaseEnemy::SetReference() {
  Character::SetReference();
  FindPart(brain);
  FindPart(blackBoard);
  skills = FindParts<BaseSkill>();
  FindPart(damageEventProcessor);
}

void BaseEnemy::Initialize() {
  Character::Initialize();
  if (attributes) attributes->Initialize();
  if (vitals) vitals->Initialize();
}

void BaseEnemy::ReInitialize() {
  ReturnToField();
  characterActor->ActivateHitBox(true).Forget();
  for (const auto& rotator : GetComponentsInChildren<CharacterSpriteRotator>(Inactive::Include)) {
    rotator->Disable = false;
    rotator->GetTransform().SetLocalRotation(Quat(1, 0, 0, 0));
  }
  vitals->Revive();
  ProtectSpawn();
}

void BaseEnemy::OnCreate() { vitals->OnKilled.Subscribe(this, &BaseEnemy::HandleOnKilled); }

void BaseEnemy::OnEnable() {
  Character::OnEnable();
  ProtectSpawn();
}

void BaseEnemy::ProtectSpawn() {
  if (spawnProtection <= 0) return;
  // The callback is empty because its capture does the work: the immunity lasts as long as the
  // callback is kept, and goes with it when the time is up or the enemy is disabled.
  CallAfter(spawnProtection, DisableToken(), [immune = vitals->takeNoDamage.Begin()] {});
}

void BaseEnemy::LeaveField(bool canBeHit) {
  isOffField = true;
  // Assigning replaces an earlier hold, so leaving twice still needs only one ReturnToField.
  immuneOffField = canBeHit ? nullptr : vitals->takeNoDamage.Begin();
}

void BaseEnemy::ReturnToField() {
  isOffField = false;
  immuneOffField.reset();
}

void BaseEnemy::OnDisable() {
  IsBoonHitMark = false;
  belongings.DespawnAll();
}

Task<Ref<SceneObject>> BaseEnemy::SpawnOwned(PoolKey key, SpawnOptions options) {
  // The caller, the end of this rental and death can each cancel the spawn.
  options.token = options.token | RentalToken() | vitals->DeadCancellationTokenRef();
  const Ref<SceneObject> object = co_await PoolManager::Spawn(std::move(key), std::move(options));
  belongings.Add(object);
  co_return object;
}

void BaseEnemy::HandleOnKilled() {
  belongings.DespawnAll();
  // The field is emptied as the mark is given back, so the next life loads its own instead of
  // waking one that is back in the pool.
  PoolManager::Despawn(std::exchange(_goMarkHitBoon, {}));
  if (HasFlag(enemyType, EnemyType::Boss)) FXWrapper::ShowFXBossDeath(GetTransform().Position()).Forget();
}

void BaseEnemy::FacingTarget(Vec3 target) { characterActor->FacingTarget(target); }

void BaseEnemy::SetHitMark() {
  if (!IsAlive()) return;
  IsBoonHitMark = true;
  if (_goMarkHitBoon) return _goMarkHitBoon->SetActive(true);
  ShowHitMark().Forget();
}

Task<> BaseEnemy::ShowHitMark() {
  const Ref<SceneObject> mark = co_await FXWrapper::ShowVFXBoonHitMark(this);
  // While the mark was loading, the enemy may have died or been marked again.
  if (_goMarkHitBoon || !vitals || vitals->IsDead) {
    PoolManager::Despawn(mark);
  } else {
    _goMarkHitBoon = Rental(mark);
  }
}

void BaseEnemy::SetSuperArmor(bool value) {
  canKnockBack = !value;
  damageEventProcessor->IgnoreGetHurt = value;
  value ? materialPropertyModifier->ApplySuperArmorFx() : materialPropertyModifier->RemoveSuperArmorFx();
}

// Quick at first and slow at the end: 0 gives 0, 0.5 gives about 0.87, 1 gives 1. Below 0 or above
// 2 the root has no real value.
float BaseEnemy::OutCirc(float t) { return std::sqrt(1 - (t - 1) * (t - 1)); }

float BaseEnemy::GetEase(EaseType easeType, float value) {
  return easeType == EaseType::OutCirc ? OutCirc(value) : value;
}

void BaseEnemy::Move(Vec3 start, Vec3 end, float duration, std::function<void()> onComplete,
                     CancelToken cancellationToken, EaseType easeType) {
  const auto advance = [=, this](float progress) { characterActor->Teleport(start + (end - start) * progress); };
  const auto arrive = [=, this] {
    // Sets the exact end, since start + (end - start) may be off by rounding.
    characterActor->Teleport(end);
    if (onComplete) onComplete();
  };
  StartEffect(duration, advance, arrive, std::move(cancellationToken), easeType);
}

void BaseEnemy::StartEffect(float duration, std::function<void(float)> onChangeValue, std::function<void()> onFinish,
                            CancelToken cancel, EaseType easeType) {
  // The rental's token is added here, so that no effect runs on into the enemy's next life.
  RunEffect(duration, std::move(onChangeValue), std::move(onFinish), cancel | RentalToken(), easeType).Forget();
}

Task<> BaseEnemy::RunEffect(float duration, std::function<void(float)> onChangeValue, std::function<void()> onFinish,
                            CancelToken cancel, EaseType easeType) {
  // With a duration of 1 and frames of 0.4 it reports 0, 0.4, 0.8 and then the closing 1. A
  // duration of 0 skips the loop and finishes without waiting for a frame.
  for (float elapsed = 0; elapsed < duration;) {
    if (onChangeValue) onChangeValue(GetEase(easeType, elapsed / duration));
    elapsed += Clock::DeltaTime();
    co_await NextFrame(cancel);
    if (vitals->IsDead) co_return;
  }
  if (onChangeValue) onChangeValue(1);
  if (onFinish) onFinish();
}
