/*
 * Spawns, kills and reuses enemies through the unit manager and follows them in its lists and in
 * the team models. Spawning is asynchronous: a character joins the lists only when its task
 * completes, so tests await the result or look in between. Team modifiers belong to the team,
 * which passes them to members present and to those who join later.
 */
#include "combat/units/team_modifiers.h"
#include "domain/messages/combat_messages.h"
#include "support/battle_test.h"

namespace {

using enum AttributeType;
using ConfigConstants::TeamEnemy;
using UnitsTest = BattleTest;

TEST_F(UnitsTest, AnEnemyArrivesBuffedDiesOnceAndComesBackClean) {
  const Ref<Hero> hero = SpawnHero();
  TeamManager& teams = *units->teamManager;
  teams.AddTeamModifiers(
      std::make_shared<CampaignMapBuffAttribute>(TeamEnemy, HealthMax, MathOperation::AddPercent, 100));
  const auto spawn = units->SpawnEnemy("TargetEnemy", {5, 0, 0}, true);
  // The delayed spawn must not have listed its enemy yet.
  Run(0.45);
  EXPECT_TRUE(units->enemies.empty());
  const Ref<Character> enemy = Await(spawn);
  const float buffed = enemy->vitals->Health;
  // Adding 100 percent doubles the base value, and the enemy must start with that raised health
  // already full.
  EXPECT_EQ(buffed, 2 * enemy->attributes->GetAttributeRuntime(HealthMax).Base());
  // A fresh arrival cannot be hurt yet. The short run below lets this protection pass before the
  // kill.
  EXPECT_EQ(Hit(hero, enemy, 10).damage, 0);
  EXPECT_EQ(teams.GetTeamModel(ConfigConstants::TeamPlayer).Enemies().size(), 1);
  Run(0.25);

  const auto& kills = Listen<UnitKilled>();
  const auto& hits = Listen<Damage>();
  units->KillAllEnemy();
  EXPECT_EQ(kills.size(), 1);
  EXPECT_EQ(hits.size(), 1);
  EXPECT_TRUE(units->enemiesLife.empty() && units->enemiesCanHitMark.empty());
  EXPECT_TRUE(teams.GetTeamModel(TeamEnemy).Allies().empty());

  // Whichever object the pool hands out, this one is among them.
  PoolManager::Despawn(enemy->Owner());
  // Spawns until the pool returns the dead enemy, with a bound of ten so that a failure cannot
  // loop forever.
  for (int i = 0; i < 10 && enemy->vitals->IsDead; ++i) SpawnEnemy(10.0f + 4 * i);
  // The buff must be applied once for the new life. If the old one had stayed, the health would be
  // higher.
  EXPECT_EQ(enemy->vitals->Health, buffed);
  // The list holds an entry for each of the two lives.
  EXPECT_EQ(std::ranges::count(units->GetEnemies(), enemy), 2);
  Kill(hero, enemy);
  EXPECT_EQ(kills.size(), 2);
}

TEST_F(UnitsTest, BossesAreNotMarkedAndTheNearestLivingEnemyIsFound) {
  AddTemplate("TestBoss", R"({"base": "TargetEnemy", "BaseEnemy": {"enemyType": "Boss"}})");
  const Ref<BaseEnemy> boss = Await(units->SpawnEnemy(AssetRef("TestBoss"), {0, 0, 0})).As<BaseEnemy>();
  // The boss is the only enemy here, and the search must not return the one who asks.
  EXPECT_FALSE(units->ScanNearestAgent(boss));
  const Ref<BaseEnemy> far = SpawnEnemy(-20), near = SpawnEnemy(10);
  // The order is that of spawning, and the boss is missing from it.
  EXPECT_EQ(units->enemiesCanHitMark, (std::vector{far, near}));
  EXPECT_EQ(units->GetEnemies(true).size(), 2);
  EXPECT_EQ(units->ScanNearestAgent(boss), near);
  // At a distance of 10 this one is nearer than the other at 20. Once it is dead, the search has
  // to pass over it.
  Kill(nullptr, near);
  EXPECT_EQ(units->ScanNearestAgent(boss), far);
}

TEST_F(UnitsTest, AFailedSpawnGivesNothing) {
  AddTemplate("Pebble", "{}");
  ExpectError("Enemy component not found");
  ExpectError("Failed to spawn enemy with key Nobody");
  AllowError("Nobody");
  EXPECT_FALSE(Await(units->SpawnEnemy("Pebble", Vec3(0))));
  EXPECT_FALSE(Await(units->SpawnEnemy("Nobody", Vec3(0))));
  // The manager is destroyed while this spawn is still waiting, and the task must end with
  // nothing.
  const auto late = units->SpawnEnemy("TargetEnemy", Vec3(0), true);
  units->Owner().Destroy();
  EXPECT_FALSE(Await(late));
}

TEST_F(UnitsTest, TeamModifiersReachTheirTeamUntilRemovedOrReleased) {
  const Ref<Hero> hero = SpawnHero();
  const Ref<BaseEnemy> early = SpawnEnemy();
  TeamManager& teams = *units->teamManager;
  const auto armor = std::make_shared<TeamModifier>("armor", TeamEnemy, Defense, MathOperation::Add, 10);
  teams.AddTeamModifiers(armor);
  teams.AddTeamModifiers(std::make_shared<TeamModifier>("dodge", TeamEnemy, DodgeChance, MathOperation::Add, 5));
  const Ref<BaseEnemy> late = SpawnEnemy(10);
  // Both enemies have 10, the later one by joining the team, and the hero has 0.
  EXPECT_EQ(Stat(early, Defense) + Stat(late, Defense) + Stat(hero, Defense), 20);

  teams.RemoveTeamModifiers(armor);
  // The armor is gone from the first enemy, while the dodge of 5 remains on the other.
  EXPECT_EQ(Stat(early, Defense) + Stat(late, DodgeChance), 5);
  teams.ReleaseModifiers();
  // Also covers an enemy that spawns after the release and must receive nothing.
  EXPECT_EQ(Stat(late, DodgeChance) + Stat(SpawnEnemy(15), DodgeChance), 0);

  // An unknown team is reported in the log and does not throw.
  ExpectError("Team does not exist 7");
  teams.AddActor(7, hero);
}

}  // namespace
