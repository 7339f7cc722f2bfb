/*
 * Sets off a burst near the hero that hurts those it touches and may turn its kills into loot.
 * Activate spawns the burst and passes it the damage and the room's reward pool; SetBulletData
 * then starts a timeline of gathering, striking and leaving. Touches lead to a hit and, if the
 * victim died, to a roll for a reward. The pool is shared by all bursts cast in one room.
 */
#include "combat/skills/reward_burst_skill.h"

#include "combat/actors/hero.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/effects/material_property_modifier.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/combat_messages.h"
#include "domain/run/battle_data.h"
#include "foundation/helpers/debug_extensions.h"
#include "movement/body/character_actor.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/math/random.h"
#include "platform/physics/collider_2d.h"

REGISTER_TYPE(Hero10Skill)
REGISTER_COMPONENT(Hero10BulletSkill)

namespace {

constexpr int kShimmerMilliseconds = 500;
constexpr float kGatherTime = 0.2f;
// Counted after the gathering, so a burst lasts 1 second in all.
constexpr float kLiveTime = 0.8f;

bool DropsLoot(GameMode mode) {
  return mode == GameMode::Campaign || mode == GameMode::Dungeon || mode == GameMode::GoldMine;
}

}  // namespace

void Hero10Skill::NextRoom() {
  // A new pool instead of a reset one: bursts from the last room keep theirs and cannot use up the
  // new limits.
  skill10RewardPool = std::make_shared<Skill10RewardPool>();
  skill10RewardPool->SetData(coinPercent, gemPercent, equipmentShardPercent, maxGiveReward);
}

Task<> Hero10Skill::Activate(Ref<IAgent> originator, Ref<IAgent>, CancelToken cancellation) {
  const Ref<Hero> hero = originator.As<Hero>();
  hero->materialPropertyModifier->Active0008(kShimmerMilliseconds).Forget();
  const std::vector<float> ahead = ReadSkillNumbers(offset, 2);
  const Vec3 center =
      hero->GetTransform().Position() + Vec3(hero->characterActor->FacingSign() * ahead[0], ahead[1], 0);
  const auto burst =
      co_await SkillProjectile::Spawn<Hero10BulletSkill>(bulletPrefab, center, cancellation | hero->DestroyToken());
  Damage damage = SkillDamage(hero);
  // The hero's attack replaces the value that SkillDamage set; the other fields stay.
  damage.Value = hero->attributes->GetAttack();
  burst->SetBulletData(hero, radius, skill10RewardPool, dropRewardPercent, damage);
  Bus::Publish(OnFinishActiveSkill{originator});
}

void Hero10BulletSkill::Inject(Scope& scope) { battleData = scope.TryResolve<BattleData>(); }

void Hero10BulletSkill::SetBulletData(Ref<Hero> hero, float radius, std::shared_ptr<Skill10RewardPool> pool,
                                      float dropRewardPercent, const Damage& damage) {
  _hero = std::move(hero);
  _damage = damage;
  skill10RewardPool = std::move(pool);
  earnRewardChange = dropRewardPercent;
  // The prefab's collider has to be a circle for this cast.
  bulletCollider2D.As<CircleCollider2D>()->radius = radius;
  DebugExtensions::DebugCircle(GetTransform().Position(), {0, 0, 1}, Color(1, 0, 0, 1), radius);
  RunTimeline().Forget();
}

Task<> Hero10BulletSkill::RunTimeline() {
  // Taken once, so both waits belong to this rental. Asking again later could tie an old timeline
  // to the burst's next use and end that one too soon.
  const CancelToken rental = RentalToken();
  // Nobody can be touched while the burst gathers.
  bulletCollider2D->SetEnabled(false);
  co_await Delay(kGatherTime, rental);
  Arm();
  co_await Delay(kLiveTime, rental);
  Complete(0);
}

void Hero10BulletSkill::OnTouch(Collider2D& other) {
  const Ref<Character> victim = VictimOf(other);
  if (!victim) return;
  Hit(*victim);
  FXWrapper::ShowVFXImpactActive0010(victim);
  Stagger(*victim, false);
  // Checked after the hit, so that a death by this very blow counts.
  if (victim->vitals->IsDead) RollReward(*victim);
}

void Hero10BulletSkill::RollReward(const Character& victim) {
  // With a chance of 0.3, a roll of 0.25 goes on and 0.7 stops. The pool is asked only after all
  // three tests, so a failed roll never draws from it.
  if (Random::Value() > earnRewardChange || !battleData || !DropsLoot(battleData->gameMode)) return;
  const auto [kind, value] = skill10RewardPool->GetRandomReward(*battleData);
  if (kind == ItemType::None) return;
  Bus::Publish(SpawnRewardInGame{kind, victim.MidPosition(), value});
  FXWrapper::ShowFX("VFX_Hero_0009_reward", Vec3(0), _hero->MyTransform()).Forget();
  SoundFXWrapper::PlaySFXobjReachTarget();
}
