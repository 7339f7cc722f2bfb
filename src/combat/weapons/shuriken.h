#pragma once

#include <map>

#include "combat/weapons/hero_hit_path.h"
#include "combat/weapons/hero_weapon.h"
#include "combat/weapons/melee_weapon.h"
#include "config/equipment/weapon_perks.h"
#include "platform/data/asset_ref.h"

/// Throws its stars one by one, and they hang where their flight ends. With none left, the next attack calls them all
/// back, and they cut again on their way. The last step of each combo is that recall.
class HeroShurikenWeapon : public HeroWeapon, public IOnBeforeHit {
 public:
  /// Hits closer together than this many seconds are one blow: in a throw, and in a recall.
  static constexpr float MINIMUM_ATTACKTIME_THRESHOLD = 0.04f;
  static constexpr float MINIMUM_PULLTIME_THRESHOLD = 0.2f;

  const std::shared_ptr<PerkThrowingRuntime>& PerkRuntime() const { return _perkThrowingRuntime; }
  WeaponType GetWeaponType() const { return hits.EquippedType(WeaponType::Shuriken); }
  virtual Damage CalculatorDamage(float damage, Ref<IAgent> targetAgent, WeaponType weaponType, int indexAttack,
                                  float bonusDamage);

  void OnStart() override;

  /// One recall has hit that character as often as the perk asks.
  Event<Ref<Character>, const Damage&> OnApplyPerk;

  AssetRef bulletFx;
  Ref<Transform> shurikenSpawnPoint;
  Ref<Transform> shurikenPullPoint;
  int totalShuriken = 4;
  float shurikenDistanceTest = 10;
  float throwSpeed = 30;
  float pullSpeed = 20;

 protected:
  void OnGroundAttackStarted(int atkHit) override;
  void OnAirAttackStarted(int atkHit) override;
  void OnHeroReviced() override { ResetListShuriken(); }

  virtual void GetPerkRuntime();
  virtual void ModifyAnimationIndex(int animationCount);
  /// At a clip's "shoot".
  virtual void Execute();
  virtual void HandleOnTouch(Collider2D& other);

 private:
  int Thrown() const { return static_cast<int>(_listShuriken.size()); }
  bool AreAllOut() const { return Thrown() > 0 && Thrown() >= totalShuriken; }
  void ShowInHand(int amount) const;
  void PlayStep(const Attack& attack);
  Task<> Throw();
  void PullAllShuriken();
  void OnReachDestination(const Ref<SceneObject>& shuriken);
  void RecallCompleted();
  void OnNextMap() { ResetListShuriken(); }
  void ResetListShuriken();
  void CheckAndApplyPerk(const Ref<Character>& target, const Damage& damage);

  HeroHitPath hits;
  Ref<DamageOnTouch> _damageOnTouch;  // the hero's own, for a skill that strikes
  std::vector<Rental> _listShuriken;
  std::shared_ptr<PerkThrowingRuntime> _perkThrowingRuntime;
  std::map<int, int> _dictEnemyCanApplyPerk;  // this recall's hits, by life id
  std::string _animationName;
  int _weaponMultipleIndex = 0;
  int _comboSuccess = 0;
  int _animationIndex = 0;
  bool _isRecallShuriken = false;
  bool _canAttackHit = false;
  FIELDS(HeroShurikenWeapon, bulletFx, shurikenSpawnPoint, shurikenPullPoint, totalShuriken, shurikenDistanceTest,
         throwSpeed, pullSpeed, Named("damageOnTouch", _damageOnTouch))
};
