/*
 * Carries a wave along a level line for a hero's skill and strikes the characters it meets. The
 * skill works out a start and a target, spawns the projectile, launches it and then hands it the
 * hero, the speed and the damage. From there the physics steps move it, while touches deal the
 * damage, the impact effect and the stagger. The concrete waves differ in whom they strike and
 * which effect they show.
 */
#include "combat/skills/wave_skill.h"

#include "combat/actors/hero.h"
#include "combat/effects/fx_wrapper.h"
#include "domain/messages/combat_messages.h"
#include "movement/body/character_actor.h"
#include "movement/body/character_body.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/physics/collider_2d.h"
#include "platform/physics/rigidbody_2d.h"

REGISTER_TYPE(Hero06Skill)
REGISTER_COMPONENT(Hero06BulletSkill)
REGISTER_COMPONENT(Hero09BulletSkill)

void SkillWave::OnBind() {
  SkillProjectile::OnBind();
  body = GetComponent<Rigidbody2D>();
}

void SkillWave::Launch(Vec3 launchPoint, Vec3 target) {
  constexpr float kNoDistance = 1e-5f;
  GetTransform().SetPosition(launchPoint);
  targetPos = target;
  // Normalising a vector of no length would divide by zero, so a wave launched onto its own target
  // gets no direction.
  direction = glm::distance(launchPoint, target) > kNoDistance ? glm::normalize(target - launchPoint) : Vec3(0);
  _hitEnemies.clear();
  Arm();
}

void SkillWave::SetBulletData(Ref<Hero> hero, float speed, const Damage& damage) {
  _hero = std::move(hero);
  _speed = speed;
  _damage = damage;
  MirrorLikeHero();
}

void SkillWave::OnPhysicsStep() {
  if (_isCompleted) return;
  const Vec2 from = body->Position();
  const float x = from.x + direction.x * _speed * Clock::PhysicsStep();
  body->MovePosition({x, from.y});
  // The product turns zero or negative once a step reaches or passes the target, whichever way the
  // wave goes: from 4.9 to 5.1 with the target at 5 it is -0.1 * 0.1.
  if ((from.x - targetPos.x) * (x - targetPos.x) <= 0) OnComplete();
}

void SkillWave::OnTouch(Collider2D& other) {
  const Ref<Character> victim = VictimOf(other);
  if (!victim || !Strikes(other) || std::ranges::count(_hitEnemies, victim) > 0) return;
  _hitEnemies.push_back(victim);
  Hit(*victim);
  ShowImpact(victim);
  Stagger(*victim, true);
}

bool Hero06BulletSkill::Strikes(const Collider2D& other) const { return other.Owner().tag == _hero->TargetTag; }

void Hero06BulletSkill::ShowImpact(const Ref<IAgent>& victim) const { FXWrapper::ShowVFXImpactActive0006(victim); }

void Hero09BulletSkill::ShowImpact(const Ref<IAgent>& victim) const { FXWrapper::ShowVFXImpactActive0009(victim); }

Vec3 WaveSkill::LeftEdge(const Hero& hero, float height) {
  // A body 2 wide and 3 high with a height of 0.5 gives an offset of (-1, 1.5).
  return hero.GetTransform().Position() + Vec3(hero.characterBody->bodySize * Vec2(-0.5f, height), 0);
}

Task<> WaveSkill::SendWave(Ref<Hero> hero, float height, CancelToken cancellation) {
  // Both points are taken before the wait for the spawn, so a hero who moves or turns meanwhile
  // does not shift the wave's path.
  const Vec3 target = hero->GetTransform().Position() + hero->characterActor->Forward() * distance;
  const Vec3 start = LeftEdge(*hero, height);
  const auto wave =
      co_await SkillProjectile::Spawn<SkillWave>(bulletPrefab, start, cancellation | hero->DestroyToken());
  wave->Launch(start, target);
  wave->SetBulletData(hero, speed, SkillDamage(hero));
}

Task<> Hero06Skill::Activate(Ref<IAgent> originator, Ref<IAgent>, CancelToken cancellation) {
  co_await SendWave(originator.As<Hero>(), 0.5f, cancellation);
  Bus::Publish(OnFinishActiveSkill{originator});
}
