/*
 * Turns attack clips into thrown stars and hits. A clip's shoot event runs `Execute`, which
 * launches one pooled star or, once all are out, sends them all to the pull point. Touches from
 * flying stars and from the hero's own collider meet in `HandleOnTouch`, which builds the damage,
 * strikes through `hits` and counts towards the perk. The size of `_listShuriken` decides the
 * clip, the choice between throw and recall, and the number shown in hand. `_isRecallShuriken`
 * stays set until the last star is back, and no star is thrown meanwhile.
 */
#include "combat/weapons/shuriken.h"

#include "combat/actors/character.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/projectiles/motion_helper.h"
#include "combat/vitals/living_foe.h"
#include "combat/weapons/damage_on_touch.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/combat_messages.h"
#include "movement/body/character_actor.h"
#include "movement/states/attack.h"
#include "platform/core/bus.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(HeroShurikenWeapon)

void HeroShurikenWeapon::OnStart() {
  HeroWeapon::OnStart();
  hits.SetWielder(_agent);
  // Captures `this`, so the recall flag is read at each call and not frozen at its value here.
  hits.holdsLightning = [this] { return _isRecallShuriken; };
  if (!_damageOnTouch) _damageOnTouch = _actor->GetComponentInChildren<DamageOnTouch>(Inactive::Include);
  Bus::Subscribe<NextMap>(this, &HeroShurikenWeapon::OnNextMap);
  _damageOnTouch->OnTriggerEnter().Subscribe(this, &HeroShurikenWeapon::HandleOnTouch);
  GetPerkRuntime();
  _actor->GetComponentInChildren<ShootAnimationHandler>()->OnShoot.Subscribe(this, &HeroShurikenWeapon::Execute);
  ShowInHand(totalShuriken - Thrown());
}

void HeroShurikenWeapon::GetPerkRuntime() {
  _perkThrowingRuntime = CreateFirstPerk<PerkThrowingRuntime>(hits.Equipment());
}

void HeroShurikenWeapon::ShowInHand(int amount) const {
  Bus::Publish(WeaponStackChanged{_agent->vitals->LifeId(), amount});
}

void HeroShurikenWeapon::OnGroundAttackStarted(int) { PlayStep(*groundAttack); }
void HeroShurikenWeapon::OnAirAttackStarted(int) { PlayStep(*airAttack); }

void HeroShurikenWeapon::PlayStep(const Attack& attack) {
  ComboAnimationHandler& handler = *attack.animationHandler;
  ModifyAnimationIndex(handler.GetAnimationCount());
  handler.PlayAnimation(_animationIndex);
  _animationName = handler.GetAnimationNameFor(_animationIndex++);
}

// The last clip is kept for the recall. With 5 clips the throws cycle through 0 to 3: after clip 3
// the index stands at 4, which wraps to 0 unless all the stars are out, and then clip 4 plays.
void HeroShurikenWeapon::ModifyAnimationIndex(int animationCount) {
  if (AreAllOut()) {
    _animationIndex = animationCount - 1;
  } else if (_animationIndex > animationCount - 2) {
    _animationIndex = 0;
  }
  // Kept apart because `PlayStep` then moves `_animationIndex` on. The damage factor needs the
  // step that is playing.
  _weaponMultipleIndex = _animationIndex;
}

void HeroShurikenWeapon::Execute() {
  hits.BeginAttack();
  _canAttackHit = true;
  // A shoot during a recall throws nothing, but it has already begun a new attack and armed
  // `_canAttackHit` again.
  if (_isRecallShuriken) return;
  if (!AreAllOut()) return Throw().Forget();
  PullAllShuriken();
  // The hand shows full as soon as the recall starts, before the stars arrive.
  ShowInHand(totalShuriken);
}

Task<> HeroShurikenWeapon::Throw() {
  const Ref<SceneObject> star =
      co_await PoolManager::Spawn(bulletFx, {.position = shurikenSpawnPoint->Position(), .token = DestroyToken()});
  // `OnReachDestination` switches the collider off, and the pool may hand out a star that has been
  // through that.
  star->GetComponent<CircleCollider2D>()->SetEnabled(true);
  _listShuriken.emplace_back(star);

  // Facing left from x = 3 with a distance of 10, the star ends its flight at x = -7. A zero x
  // counts as facing right.
  const float ahead = _actor->Forward().x < 0 ? -shurikenDistanceTest : shurikenDistanceTest;
  MotionHelper& motion = *star->GetComponent<MotionHelper>();
  motion.SetTarget(star->GetTransform().Position() + Vec3(ahead, 0, 0)).SetSpeed(throwSpeed);
  motion.OnReachedDestinationSubject.Subscribe(this, &HeroShurikenWeapon::OnReachDestination);
  // For this flight only: in the arena the other hero draws on the same pool.
  Physics2D::TouchesOf(*star)
      .OnTriggerEnter.Subscribe(this, &HeroShurikenWeapon::HandleOnTouch)
      .Until(star->RentalToken());
  ShowInHand(totalShuriken - Thrown());
}

void HeroShurikenWeapon::PullAllShuriken() {
  std::erase_if(_listShuriken, [](const Rental& star) { return !star; });
  // Without a star to arrive, nothing would end the recall, so the flag must stay unset here.
  if (_listShuriken.empty()) return;
  _isRecallShuriken = true;
  // Keeps the name of the clip that began the recall off the blows of the returning stars.
  _animationName.clear();
  for (const Rental& star : _listShuriken) {
    star->GetComponent<CircleCollider2D>()->SetEnabled(true);
    star->GetComponent<MotionHelper>()->SetTarget(shurikenPullPoint).SetSpeed(pullSpeed);
  }
}

// Ends both kinds of flight. A thrown star stays in the list and hangs there, unable to hit; a
// recalled one goes back to the pool.
void HeroShurikenWeapon::OnReachDestination(const Ref<SceneObject>& shuriken) {
  shuriken->GetComponent<CircleCollider2D>()->SetEnabled(false);
  if (!_isRecallShuriken) return;
  PoolManager::Despawn(shuriken);
  FXWrapper::ShowFXShurikenPull(shurikenPullPoint);
  // A rental tests false once its star is despawned, so this must come after `Despawn`. The last
  // star to leave the list ends the recall.
  std::erase_if(_listShuriken, [](const Rental& star) { return !star; });
  if (_listShuriken.empty()) RecallCompleted();
}

void HeroShurikenWeapon::RecallCompleted() {
  _isRecallShuriken = false;
  _dictEnemyCanApplyPerk.clear();
}

void HeroShurikenWeapon::ResetListShuriken() {
  if (_listShuriken.empty()) return;
  // The member list is emptied before the first despawn, and the loop runs over the stars taken
  // out of it.
  for (const Rental& star : std::exchange(_listShuriken, {})) PoolManager::Despawn(star);
  RecallCompleted();
  _animationName.clear();
  ShowInHand(totalShuriken);
}

// The attack index goes unused, as `bonusDamage` already carries the step's factor.
Damage HeroShurikenWeapon::CalculatorDamage(float damage, Ref<IAgent> targetAgent, WeaponType weaponType, int,
                                            float bonusDamage) {
  return hits.MakeDamage(damage, std::move(targetAgent), weaponType, bonusDamage);
}

void HeroShurikenWeapon::HandleOnTouch(Collider2D& other) {
  const Ref<Character> target = other.GetComponent<Character>();
  if (!IsLivingFoe(target, _agent)) return;
  Bus::Publish(ComboAttack{CurrentIndex(), ++_comboSuccess});

  const WeaponType weaponType = GetWeaponType();
  Damage damage = CalculatorDamage(_agent->attributes->GetAttackBoon_NormalAttack(), target, weaponType,
                                   _animationIndex, HeroHitPath::Factor(weaponType, IsGround(), _weaponMultipleIndex));
  damage.AnimationCast = _animationName;
  OnBeforeHit(damage, _animationIndex);
  const CalculatedDamage result = hits.Strike(damage);

  // Two hits 0.1 seconds apart are two blows in a throw, but one in a recall.
  const bool counts = hits.CountBlow(_isRecallShuriken ? MINIMUM_PULLTIME_THRESHOLD : MINIMUM_ATTACKTIME_THRESHOLD);
  if (HeroHitPath::IsBlocked(target, result)) return;
  // Only the first counted and unblocked hit after each `Execute` is reported. A hit that does not
  // count leaves the flag armed for the next.
  if (counts && std::exchange(_canAttackHit, false)) {
    Bus::Publish(AttackHit{_agent, target, true});
    _agent->OnDealDamageSuccess(damage);
  }
  CheckAndApplyPerk(target, damage);
}

void HeroShurikenWeapon::CheckAndApplyPerk(const Ref<Character>& target, const Damage& damage) {
  if (!_isRecallShuriken || !_perkThrowingRuntime) return;
  const int count = ++_dictEnemyCanApplyPerk[target->vitals->LifeId()];
  // Equality makes the perk fire once per target in a recall: if it asks for 3 hits, the third
  // fires it and the fourth does not. A first hit never does.
  if (count > 1 && count == _perkThrowingRuntime->totalShurikenHit) OnApplyPerk(target, damage);
}
