#pragma once

#include <functional>
#include <string>
#include <vector>

#include "combat/vitals/damage.h"
#include "platform/core/task.h"
#include "platform/data/asset_ref.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Character;
class Collider2D;
class DamageOnTouch;
class FigureRenderer;
class ShootAnimationHandler;
struct HeroCollectionItem;

/// A pooled shadow of a hero. It plays one attack, and hurts what that attack's hit boxes touch.
class ShadowPassiveRuneHero : public Component {
 public:
  void Setup(const HeroCollectionItem& hero, Ref<Character> source, const Damage& damageInfor);
  void SetSkin(const std::string& strSkin);
  /// A clone that lacks the clip goes back to its pool.
  void PlayAnimation(const std::string& animation, bool loop, std::function<void()> onComplete);

  void OnBind() override;
  void OnStart() override;

 protected:
  virtual void OnDamageHandler(Collider2D& other);

  Ref<Character> m_Source;
  Damage m_DamageInfor;  // the hit that summoned it

 private:
  Ref<FigureRenderer> m_Skeleton;
  std::vector<Ref<DamageOnTouch>> m_DamageOnTouch;
  FIELDS(ShadowPassiveRuneHero, Named("skeleton", m_Skeleton), Named("damageOnTouch", m_DamageOnTouch))

  double m_TimeAttack = 0;
};

/// The shadow of a hero with shurikens, which throws one straight ahead at its clip's "shoot".
class ShadowPassiveRuneHeroShuriken : public ShadowPassiveRuneHero {
 public:
  Task<> ThrowAsync(CancelToken token);
  Task<Ref<SceneObject>> SpawnBullet(CancelToken token) const;
  Vec3 CalculateEndPoint(Vec3 position, float distance) const;

  void OnStart() override;

 private:
  void OnShoot() { ThrowAsync(DestroyToken()).Forget(); }
  static void HandleOnTouch(Collider2D& other, const Damage& summoning);

  Ref<Transform> shurikenSpawnPoint;
  AssetRef shurikenFxAsset;
  Ref<ShootAnimationHandler> shootAnimationHandler;
  float shurikenDistance = 0;
  float throwSpeed = 0;
  FIELDS(ShadowPassiveRuneHeroShuriken, shurikenSpawnPoint, shurikenFxAsset, shootAnimationHandler, shurikenDistance,
         throwSpeed)
};
