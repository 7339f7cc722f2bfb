/*
 * Moves a companion after its follow point and lets it fire at a foe of its owner. Shot() only
 * starts the attack animation; the bullet is released by an event inside that animation, then
 * spawned from the pool and launched. Initialize() must come first, as it sets the owner and
 * listens for that event.
 */
#include "combat/heroes/mini_pet.h"

#include "combat/actors/character.h"
#include "combat/projectiles/projectile.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/living_foe.h"
#include "foundation/pools/pool_manager.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/scope.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(MiniPetRunePassive11)

void MiniPetRunePassive11::Inject(Scope& scope) { _unitManager = scope.TryResolve<UnitManager>(); }

void MiniPetRunePassive11::Initialize(Ref<IAgent> agent, float dmg, Ref<Transform> followPoint) {
  _followPoint = std::move(followPoint);
  _owner = std::move(agent);
  _dmgPercent = dmg;
  // Clears the earlier subscription, so that a second Initialize() does not make each attack fire
  // twice.
  _skeleton->figure.event.UnsubscribeAll(this);
  _skeleton->figure.event.Subscribe(this, &MiniPetRunePassive11::State_Event);
}

void MiniPetRunePassive11::OnFrame() {
  if (!_followPoint || !_owner) return;
  Transform& own = GetTransform();
  // Covers a share of the remaining way in each frame: a speed of 3 and a frame of 0.1 s give 0.3.
  // The cap at 1 keeps a long frame from carrying it past the point.
  own.SetPosition(glm::mix(own.Position(), _followPoint->Position(), std::min(_speedMove * Clock::DeltaTime(), 1.0f)));
  own.SetRotation(_owner->Vitals()->GetTransform().Rotation());
}

void MiniPetRunePassive11::Shot() {
  _skeleton->figure.SetAnimation(0, animationAttack, false);
  // Queued behind the attack, so that it returns to idling by itself.
  _skeleton->figure.AddAnimation(0, animationIdle, true);
}

void MiniPetRunePassive11::State_Event(TrackEntry& trackEntry, const AnimationEvent& event) {
  if (trackEntry.clip.name == animationAttack && event.name == attackEvent) ReleaseProjectile().Forget();
}

Task<> MiniPetRunePassive11::ReleaseProjectile() {
  // The target is chosen before the wait for the bullet, but its position is read only after it.
  Ref<IAgent> target = _unitManager && _owner ? _unitManager->ScanNearestAgent(_owner) : nullptr;
  if (!target) target = ScanNearestAgent(_owner);
  const Ref<SceneObject> bullet =
      co_await PoolManager::Spawn(_bulletReference, {.extraCapacity = 1, .token = DestroyToken()});
  OnCreateProjectile(bullet, target);
}

Ref<IAgent> MiniPetRunePassive11::ScanNearestAgent(const Ref<IAgent>& source) const {
  if (!source) return nullptr;
  // Distances are measured from the owner and not from the pet, which may lag behind him.
  const Vec2 center(source->MidPosition());
  Ref<IAgent> nearest;
  float least = INFINITY;
  for (const Ref<Collider2D>& found : Physics2D::OverlapBox(center, Vec2(detectDistance), 0)) {
    const Ref<Character> character = found->GetComponent<Character>();
    if (!IsLivingFoe(character, source)) continue;
    if (const float distance = glm::distance(center, Vec2(character->MidPosition())); distance < least) {
      nearest = character;
      least = distance;
    }
  }
  return nearest;
}

void MiniPetRunePassive11::OnCreateProjectile(const Ref<SceneObject>& bullet, const Ref<IAgent>& target) {
  const Ref<Projectile> projectile = bullet ? bullet->GetComponent<Projectile>() : nullptr;
  // Without a target the bullet has been spawned all the same, so it must go back to the pool
  // here.
  if (!projectile || !target || !_owner) return PoolManager::Despawn(bullet);
  projectile->SetSource(_owner);
  projectile->SetSourceDamage(SourceDamageType::RunePassive);
  projectile->Init(_shotPos->Position(), target->MidPosition(), _speedBullet, _dmgPercent,
                   [pet = Ref(this)](Vec3 position) {
                     // The impact can come after the pet is gone, hence the check before the call.
                     if (pet) pet->OnComplete(position);
                   });
}

void MiniPetRunePassive11::OnComplete(Vec3 position) const {
  PoolManager::Spawn(_impacReference, {.position = position, .token = DestroyToken()}).Forget();
}
