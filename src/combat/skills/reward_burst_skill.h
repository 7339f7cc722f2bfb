#pragma once

#include "combat/skills/active_skill.h"
#include "combat/skills/reward_pool.h"
#include "combat/skills/skill_projectile.h"

/// Sets off a burst in front of the hero, whose kills may drop loot.
class Hero10Skill : public ActiveSkill {
 public:
  /// The limits on drops start afresh.
  void NextRoom() override;
  Task<> Activate(Ref<IAgent> originator, Ref<IAgent> recipient, CancelToken cancellation) override;

  AssetRef bulletPrefab;
  float radius = 0;
  int maxGiveReward = 0;        // in one room
  std::string offset;           // "x_y" from the hero's feet
  float dropRewardPercent = 0;  // a kill's chance, from 0 to 1
  std::string coinPercent;      // these three: see `Skill10RewardPool::SetData`
  std::string gemPercent;
  std::string equipmentShardPercent;
  FIELDS(Hero10Skill, bulletPrefab, radius, maxGiveReward, offset, dropRewardPercent, coinPercent, gemPercent,
         equipmentShardPercent)

 private:
  std::shared_ptr<Skill10RewardPool> skill10RewardPool = std::make_shared<Skill10RewardPool>();
};

/// The burst of `Hero10Skill`. After a moment's gathering it hurts each character within it once.
class Hero10BulletSkill : public SkillProjectile {
 public:
  void SetBulletData(Ref<Hero> hero, float radius, std::shared_ptr<Skill10RewardPool> pool, float dropRewardPercent,
                     const Damage& damage);

  void Inject(Scope& scope) override;

 private:
  Task<> RunTimeline();
  void OnTouch(Collider2D& other) override;
  void RollReward(const Character& victim);

  std::shared_ptr<Skill10RewardPool> skill10RewardPool;  // that of the room in which it was cast
  float earnRewardChange = 0;
  Ref<BattleData> battleData;  // empty outside a run
};
