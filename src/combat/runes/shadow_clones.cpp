/*
 * Plays a hero's attack on a pooled clone and deals its damage in the name of the source. Setup
 * has to come first, since it supplies the skin, the source and the summoning hit. The clone's own
 * boxes strike with the source's current attack value, while a thrown shuriken carries a copy of
 * the summoning hit and so no longer depends on the clone.
 */
#include "combat/runes/shadow_clones.h"

#include "combat/actors/character.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/projectiles/motion_helper.h"
#include "combat/vitals/agent_vitals.h"
#include "combat/weapons/damage_on_touch.h"
#include "config/heroes/hero_collection.h"
#include "foundation/pools/pool_manager.h"
#include "movement/animation/animation_handler.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/clock.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(ShadowPassiveRuneHero)
REGISTER_COMPONENT(ShadowPassiveRuneHeroShuriken)

namespace {
constexpr float kTimeBetweenHits = 0.2f;
}  // namespace

void ShadowPassiveRuneHero::OnBind() {
  // References that are already set are kept; the search only fills gaps. It includes inactive
  // objects, so a hit box that is switched off at this point is still found.
  if (!m_Skeleton) m_Skeleton = GetComponentInChildren<FigureRenderer>(Inactive::Include);
  if (m_DamageOnTouch.empty()) m_DamageOnTouch = GetComponentsInChildren<DamageOnTouch>(Inactive::Include);
}

void ShadowPassiveRuneHero::OnStart() {
  for (const Ref<DamageOnTouch>& box : m_DamageOnTouch) {
    box->OnTriggerEnter().Subscribe(this, &ShadowPassiveRuneHero::OnDamageHandler);
  }
}

void ShadowPassiveRuneHero::Setup(const HeroCollectionItem& hero, Ref<Character> source, const Damage& damageInfor) {
  m_Source = std::move(source);
  m_DamageInfor = damageInfor;
  SetSkin(hero.skin);
}

void ShadowPassiveRuneHero::SetSkin(const std::string& strSkin) {
  // An empty name gives an empty list of skins, not a list with one empty name in it.
  m_Skeleton->figure.SetSkins(strSkin.empty() ? std::vector<std::string>() : std::vector{strSkin});
}

void ShadowPassiveRuneHero::PlayAnimation(const std::string& animation, bool loop, std::function<void()> onComplete) {
  const AnimationClip* clip = m_Skeleton->figure.FindClip(animation);
  // `onComplete` is not called on this path, so a caller can't count on it for cleaning up.
  if (!clip) return PoolManager::Despawn(Owner());
  m_Skeleton->figure.SetAnimation(0, *clip, loop).completed.Subscribe(this, [onComplete]() mutable {
    // The callback is taken out before it runs, so it runs once at most, even if a looping clip
    // completes again and again.
    if (const auto once = std::exchange(onComplete, nullptr)) once();
  });
}

void ShadowPassiveRuneHero::OnDamageHandler(Collider2D& other) {
  const Ref<IAgent> target = other.GetComponent<IAgent>();
  // The gap is kept for the clone as a whole: after a hit on one target, no box hurts any target
  // until more than 0.2 s have passed.
  if (!m_Source || !target || m_Source->IsMySelf(target) || Clock::Time() - m_TimeAttack <= kTimeBetweenHits) return;
  m_TimeAttack = Clock::Time();
  Damage hit(m_Source->attributes->GetAttackBoon_NormalAttack(), Vec3(0), other.GetTransform().Position(),
             DamageType::Kinetic, m_Source, target, SourceDamageType::Weapon);
  hit.CanCirt = true;
  target->Vitals()->TakeDamage(hit);
}

void ShadowPassiveRuneHeroShuriken::OnStart() {
  // Without the base call the clone's own hit boxes would have no handler.
  ShadowPassiveRuneHero::OnStart();
  shootAnimationHandler->OnShoot.Subscribe(this, &ShadowPassiveRuneHeroShuriken::OnShoot);
}

Task<Ref<SceneObject>> ShadowPassiveRuneHeroShuriken::SpawnBullet(CancelToken token) const {
  return PoolManager::Spawn(shurikenFxAsset, {.position = shurikenSpawnPoint->Position(), .token = std::move(token)});
}

Task<> ShadowPassiveRuneHeroShuriken::ThrowAsync(CancelToken token) {
  // The clone may be back in its pool, or out for another hit, long before the star has landed.
  const Damage summoning = m_DamageInfor;
  // Worked out before the wait, so the star flies the way the clone faced at the throw, even if it
  // has turned or moved since.
  const Vec3 endPoint = CalculateEndPoint(shurikenSpawnPoint->Position(), shurikenDistance);
  const Rental shuriken(co_await SpawnBullet(token));
  // The handler lasts only as long as the rental's token, so it doesn't stay on the star for its
  // next use. It captures the copied hit and not the clone.
  Physics2D::TouchesOf(*shuriken.Get())
      .OnTriggerEnter.Subscribe([summoning](Collider2D& other) { HandleOnTouch(other, summoning); })
      .Until(shuriken.Token());
  if (const Ref<MotionHelper> motion = shuriken->GetComponent<MotionHelper>()) {
    motion->SetTarget(endPoint).SetSpeed(throwSpeed);
    motion->OnReachedDestinationSubject.Subscribe([shuriken] { PoolManager::Despawn(shuriken); });
  }
}

Vec3 ShadowPassiveRuneHeroShuriken::CalculateEndPoint(Vec3 position, float distance) const {
  // Only the sign of the facing matters: from x = 2 with a distance of 5, the star ends at 7 or at
  // -3.
  return position + Vec3(GetTransform().Right().x < 0 ? -distance : distance, 0, 0);
}

void ShadowPassiveRuneHeroShuriken::HandleOnTouch(Collider2D& other, const Damage& summoning) {
  const Ref<Character> enemy = other.GetComponent<Character>();
  const Ref<Character> summoner = summoning.Source.As<Character>();
  // The tag decides who is an enemy, from the summoner's point of view. A touch does not despawn
  // the star, so it can hurt several enemies on its way.
  if (!enemy || !summoner || other.Owner().tag != summoner->TargetTag) return;
  enemy->vitals->TakeDamage(Damage(summoning.Value, summoning.PushVelocity, enemy->GetTransform().Position(),
                                   summoning.Element, summoning.Source, enemy, summoning.SourceDamage));
}
