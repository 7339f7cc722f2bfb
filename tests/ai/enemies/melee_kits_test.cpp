/*
 * Stages fights in a walled room between a hero with a million health and enemies spawned by key,
 * and checks the clips they play, where they end up and what damage lands. The fixture logs damage
 * from the start of a test, and `Taken` reads one target's share of that log. Conditions given to
 * `TimeUntil` and `RunUntil` often move the hero too, through the comma operator, so he is put
 * back in place at each check. The log is not emptied between rounds of a loop, so tests note its
 * size first or rely on the order of their rounds.
 */
#include <algorithm>

#include "ai/abilities/straight_missile.h"
#include "ai/actions/skill_actions.h"
#include "ai/enemies/enemy_2106_kit.h"
#include "ai/enemy_test.h"
#include "combat/damage/enemy_damage_event_processor.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/combat_messages.h"
#include "domain/run/battle_data.h"
#include "movement/states/character_state_controller.h"
#include "platform/animation/figure_renderer.h"
#include "platform/assets/instantiate.h"
#include "platform/physics/rigidbody_2d.h"
#include "platform/scene/scenes.h"

namespace {

// Holds the hero and the damage log. Both are set by member initialisers, which run before the
// constructor body, so the body can already use the hero.
class MeleeKits : public EnemyTest {
 protected:
  MeleeKits() {
    AddWalls(-40, 40);
    SetStat(hero, AttributeType::HealthMax, 1e6f);
    // Comes after the new maximum, so that he has health to match it and outlasts blows of any
    // size dealt here.
    hero->vitals->SetHealth(1e6f);
  }

  /// What the hits on that agent have come to, oldest first, without the ticks of a status.
  std::vector<float> Taken(const Ref<IAgent>& target) const {
    std::vector<float> values;
    for (const Damage& hit : hits) {
      // Hits of value 0 stay in the list. The shield tests read a blocked hit as a 0, so dropping
      // zeros here would break them.
      if (hit.Target == target && !hit.IsDOT) values.push_back(hit.Value);
    }
    return values;
  }

  static std::string Clip(const Ref<BaseEnemy>& enemy) { return enemy->skeletonAnimation->figure.AnimationName(); }

  /// The first attack clips that it plays, with the hero kept at its side.
  std::vector<std::string> AttacksOf(const Ref<BaseEnemy>& boss, size_t count) {
    std::vector<std::string> clips;
    Subscriptions watching;
    // The handler writes to a local list, so the subscription must end with this function. It
    // counts starts, so a clip played twice running is listed twice.
    watching += boss->skeletonAnimation->figure.started.Subscribe([&](TrackEntry&) {
      if (Clip(boss).starts_with("attack")) clips.push_back(Clip(boss));
    });
    TimeUntil([&] { return StayBeside(boss, 6), clips.size() >= count; }, 40);
    return clips;
  }

  void PlaceHero(float x, float y = 0) { hero->characterActor->Teleport(Vec3(x, y, 0)); }
  /// On the side towards the middle of the room, while it is not dashing past.
  void StayBeside(const Ref<BaseEnemy>& enemy, float distance) {
    // For an enemy at 10 and a distance of 4 the hero stands at 6; for one at -10 he stands at -6.
    // During `attack_1_1` he is left where he is, so the dash can reach and pass him.
    if (Clip(enemy) != "attack_1_1") PlaceHero(X(enemy) + (X(enemy) > 0 ? -distance : distance));
  }

  Ref<Hero> hero = SpawnHero();
  // A reference to a log that keeps growing, not a snapshot. Declared after the hero, so listening
  // starts once he has been spawned.
  const std::deque<Damage>& hits = Listen<Damage>();
};

using Values = std::vector<float>;
using Names = std::vector<std::string>;

// An enemy loses a tenth of its maximum health, 10 of 100 or 40 of 400, and a boss nothing. The
// hero loses a flat 40 in spite of his million.
TEST_F(MeleeKits, TrapHurtsEachByItsOwnMeasureOnceASecond) {
  const auto small = SpawnEnemy(1), large = SpawnEnemy(-1), boss = SpawnEnemy(0);
  SetStat(small, AttributeType::HealthMax, 100);
  SetStat(large, AttributeType::HealthMax, 400);
  boss->enemyType = EnemyType::Boss;
  SetStat(hero, AttributeType::HealthMax, 1e6f);
  Instantiate("trap_spikes", {.scope = scope.get()});

  // The condition is never true, so this runs the full 1.5 seconds, with the hero held on the
  // spikes. At one hit a second that is time for two.
  RunUntil([&] { return PlaceHero(0), false; }, 1.5);
  EXPECT_EQ(Taken(hero), (Values{40, 40}));
  EXPECT_EQ(Taken(small), (Values{10, 10}));
  EXPECT_EQ(Taken(large), (Values{40, 40}));
  EXPECT_EQ(Taken(boss), Values{});
}

TEST_F(MeleeKits, TrapHurtsTheHeroMoreByTheRoomsRate) {
  const auto run = std::make_shared<BattleData>();
  run->Config(GameMode::Campaign, 1, 10);
  scope->RegisterInstance<BattleData>(run);
  const float rate = run->GetCampaignData()->enemyDamageIncreaseRate;
  // Guards the check below: with a rate above 10 the addition is more than 20, far outside the
  // tolerance of 1, so a trap that ignored the rate would fail.
  ASSERT_GT(rate, 10);
  AddTemplate("Spikes", R"({"base": "trap_spikes", "Trap": {"damageBasic": 200}})");
  Instantiate("Spikes", {.scope = scope.get()});

  TimeUntil([&] { return !Taken(hero).empty(); });
  // The rate counts twice: a rate of 15 would make 230 of the basic 200.
  EXPECT_NEAR(Taken(hero).at(0), 200 + 2 * rate, 1);
}

// The block reaches from -10 to 10 with its top at 4. The enemy starts at 8 and the hero is held
// at 12, past the edge, so a lunge that did not stop would carry it off and its height would drop
// below 4.
TEST_F(MeleeKits, ALungeEndsAtTheLedge) {
  AddWall({0, 2}, {20, 4});
  for (const std::string key : {"1002", "2105"}) {
    const auto enemy = SpawnEnemy(0, key);
    enemy->characterActor->Teleport(Vec3(8, 4, 0));
    TimeUntil([&] { return PlaceHero(12), Clip(enemy).starts_with("attack"); });
    TimeUntil([&] { return PlaceHero(12), Clip(enemy) == "idle"; });
    EXPECT_NEAR(enemy->characterActor->Position().y, 4, 0.1) << key;
    enemy->Owner().DestroyNow();
  }
}

TEST_F(MeleeKits, EachBlowOfAnEliteOrABossHurtsByItsOwnFactorInEveryLife) {
  // One entry for each blow expected, so a factor named twice must land twice. Keep each list in
  // ascending order of damage, since the blows dealt are sorted before they are compared by index.
  const std::pair<const char*, Names> kBlows[] = {{"2101", {"", "meleeDamage"}},
                                                  {"2103", {"meleeDamage", "skillDamage"}},
                                                  {"2105", {"damageStrike1", "damageStrike1", "damageStrike3"}},
                                                  {"2106", {"damageShockWave", "damageWideAttack"}},
                                                  {"3001", {"", "skill0Damage", "skill0Damage", "skill2Damage"}},
                                                  {"3002", {"skill0Damage", "skill0Damage", "skill1Damage"}}};
  for (const auto& [key, blows] : kBlows) {
    Await(PoolManager::PrePool(key, 1));
    // The pool holds one object, so the second life shows whether a factor set in the first has
    // stuck to it.
    for (const char* life : {"first life", "second life"}) {
      const auto enemy = SpawnEnemy(10, key);
      const size_t before = Taken(hero).size();
      TimeUntil([&] { return StayBeside(enemy, 4), Taken(hero).size() >= before + blows.size(); }, 30);
      Values dealt = Taken(hero);
      dealt.erase(dealt.begin(), dealt.begin() + before);
      std::erase(dealt, 0);  // a second shard finds him still immune
      std::ranges::sort(dealt);
      for (size_t blow = 0; blow < blows.size(); ++blow) {
        EXPECT_NEAR(dealt.at(blow), FactorOf(key, blows[blow]) * enemy->attributes->GetAttack(), 1)
            << key << ", " << life;
      }
      PoolManager::Despawn(Ref(&enemy->Owner()));
      // A hit that still lands in these five seconds is counted in the next life's `before` and so
      // is not taken for one of its blows.
      Run(5);
    }
  }
}

// The template leaves the knight a single action that is always allowed, so nothing else moves
// him. From 20 he lunges 4 units to 24; from 36 the same lunge would end at the wall at 40, so he
// stays.
TEST_F(MeleeKits, MoonKnightLungesUnlessAWallIsNear) {
  AddTemplate("Swordsman", R"({"base": "2102", "Brain": {"behavior": {"actionSets": [{"actions": [
      {"type": "AI2102MeleeAction", "runtimeAnimatorController": "attack_0 -> idle", "considerations": ["If_Always"]}]}]}}})");
  PlaceHero(39);
  for (const auto& [from, end] : {std::pair(20, 24), {36, 36}}) {
    const auto knight = SpawnEnemy(from, "Swordsman");
    Run(0.9);
    EXPECT_NEAR(X(knight), end, 0.1);
    PoolManager::Despawn(Ref(&knight->Owner()));
  }
}

TEST_F(MeleeKits, SlowedStalkerDashesAsItsWindUpEnds) {
  const auto stalker = SpawnEnemy(0, "2103");
  // Body and figure are slowed together, since the test is about movement and clip keeping step at
  // half speed.
  stalker->characterActor->timeScale = stalker->skeletonAnimation->figure.timeScale = 0.5f;
  TimeUntil([&] { return StayBeside(stalker, 5), Clip(stalker) == "attack_1_1"; }, 30);
  const float start = X(stalker);
  // At half speed this is 0.15 seconds of the stalker's own time. A dash that began late would not
  // have covered 3 units by then.
  Run(0.3);
  EXPECT_GT(std::abs(X(stalker) - start), 3);
}

// The beetle charges from 10 through the hero at 0 to the far side. If he is still there it dashes
// back to about 2 and hits him a second time; if he has gone to 20 it stays near -4.85, with one
// hit in all.
TEST_F(MeleeKits, BeetleDashesBackOnlyAtAHeroWhoIsStillNear) {
  for (const bool heroLeaves : {false, true}) {
    PlaceHero(0);
    const auto beetle = SpawnEnemy(10, "1203");
    const size_t before = Taken(hero).size();
    TimeUntil([&] { return Clip(beetle) == "attack_0_0"; });
    Hit(hero, beetle, 1);
    TimeUntil([&] { return X(beetle) < -3; }, 1.5);
    EXPECT_EQ(Taken(hero).size(), before + 1) << "a blow does not stop its wind-up";

    TimeUntil([&] { return PlaceHero(heroLeaves ? 20 : 0), Doing(beetle) == "AICooldownAction"; }, 2);
    EXPECT_NEAR(X(beetle), heroLeaves ? -4.85 : 2, 0.3);
    EXPECT_EQ(Taken(hero).size(), before + (heroLeaves ? 1 : 2));
    // Whichever way the attack ends, the immunity to being staggered must be gone by the cooldown.
    EXPECT_FALSE(beetle->damageEventProcessor->IgnoreGetHurt);
    PoolManager::Despawn(Ref(&beetle->Owner()));
  }
}

TEST_F(MeleeKits, BeetleThatLosesTheGroundBreaksOffAndWindsUpAnew) {
  const auto beetle = SpawnEnemy(10, "1203");
  TimeUntil([&] { return Clip(beetle) == "attack_0_1"; });
  // Done in the middle of the charge. The beetle must stop short of 4, although its charge would
  // otherwise take it past the hero.
  beetle->characterActor->ForceNotGrounded();
  Run(0.2);
  EXPECT_GT(X(beetle), 4);
  EXPECT_FALSE(beetle->damageEventProcessor->IgnoreGetHurt);

  TimeUntil([&] { return Clip(beetle) == "attack_0_0"; });
  // Measured from the start of the new wind-up: it has to last its full 0.9 seconds and not resume
  // where the broken attack left off.
  EXPECT_NEAR(TimeUntil([&] { return Clip(beetle) == "attack_0_1"; }), 0.9, 0.1);
}

TEST_F(MeleeKits, ImpThatHasBlownItselfUpIsNobodysTarget) {
  const auto imp = SpawnEnemy(3, "FuseImp");
  TimeUntil([&] { return !imp->Owner().IsActive(); });
  EXPECT_FALSE(units->ScanNearestAgent(hero));
  EXPECT_TRUE(units->GetEnemies().empty());
}

TEST_F(MeleeKits, ShieldCountersTheThirdBlockedHitInARow) {
  const auto bearer = SpawnEnemy(10, "1005");
  Run(1.2);
  // The hit follows the teleport with no time between, so the bearer cannot turn first. From 0 the
  // hero strikes its front, from 20 its back.
  const auto strikeFrom = [&](float x) {
    PlaceHero(x);
    Hit(hero, bearer, 10);
    Run(0.05);
  };

  // Two blocked, one through from behind, two blocked. The hit from behind starts the count anew,
  // so four blocked hits in all bring no counter, and the next one, third in a row, does.
  for (const float x : {0, 0, 20, 0, 0}) strikeFrom(x);
  EXPECT_EQ(Taken(bearer), (Values{0, 0, 10, 0, 0}));
  Run(0.4);
  EXPECT_NE(Clip(bearer), "attack_1");
  strikeFrom(0);
  EXPECT_EQ(Clip(bearer), "attack_1");

  // Struck from the front like the blocked hits, yet it gets through. The last value before it was
  // a 0, so the 10 can only be this one.
  Hit(hero, bearer, 10, DamageType::Fire, SourceDamageType::StatusEffect);
  EXPECT_EQ(Taken(bearer).back(), 10);
}

TEST_F(MeleeKits, ShieldBearerIsHeardAtEveryJab) {
  SpawnEnemy(10, "1005");
  Run(6);
  EXPECT_EQ(Heard("Attack_Spear_1"), 2);
}

// Two hits in each life stay below the three that bring a counter. If the count outlived the
// despawn, the first hit of the second life would be the third.
TEST_F(MeleeKits, ShieldForgetsTheHitsOfItsLastLife) {
  Await(PoolManager::PrePool("1005", 1));
  for (int life = 0; life < 2; ++life) {
    const auto bearer = SpawnEnemy(10, "1005");
    Run(1.2);
    for (int hit = 0; hit < 2; ++hit) {
      Hit(hero, bearer, 10);
      Run(0.1);
      EXPECT_NE(Clip(bearer), "attack_1") << life;
    }
    PoolManager::Despawn(Ref(&bearer->Owner()));
  }
}

TEST_F(MeleeKits, RammingShieldThrowsTheHeroBack) {
  SpawnEnemy(10, "1005");
  PlaceHero(6);
  InputFeed::Press(Control::D);
  TimeUntil([&] { return hero->GetComponentInChildren<CharacterStateController>()->IsIn(StateRole::ExternalForce); },
            1);
  EXPECT_LT(hero->characterActor->Velocity().x, -10);
}

TEST_F(MeleeKits, ImpBlowsUpAfterItsDeathUnlessTheRoomChanges) {
  Await(PoolManager::PrePool("1004", 1));
  // The order matters: the round with the room change must leave the log empty, so that the 90 of
  // the second round is its only entry.
  for (const bool changesRoom : {true, false}) {
    const auto imp = SpawnEnemy(5, "1004");
    EXPECT_TRUE(imp->GetComponent<Collider2D>()->IsEnabled());
    Kill(hero, imp);
    Run(1);
    EXPECT_EQ(Taken(hero), Values{});
    if (changesRoom) Bus::Publish(NextMap{});
    // The blast is due between 1 and 2.2 seconds after the death, so the room changes while it is
    // still pending.
    Run(1.2);
    EXPECT_EQ(Taken(hero), changesRoom ? Values{} : Values{90});
    EXPECT_FALSE(imp->Owner().IsActive());
  }
}

TEST_F(MeleeKits, ReaperDashesUntouchablyToTheHerosLedge) {
  AddWall({-20, 7.5f}, {16, 1})->Owner().SetLayer(Layers::One_Way_Platform);
  PlaceHero(-20, 10);
  Run(1);
  const auto reaper = SpawnEnemy(5, "1003");

  TimeUntil([&] { return reaper->vitals->takeNoDamage; }, 2);
  EXPECT_NEAR(TimeUntil([&] { return !reaper->vitals->takeNoDamage; }), 0.7, 0.06);
  EXPECT_NEAR(X(reaper), -15, 0.3);
  EXPECT_NEAR(reaper->characterActor->Position().y, 8, 0.3);
  TimeUntil([&] { return !Taken(hero).empty(); }, 2);
}

// This ledge reaches only from -40 to -36. Five units from the hero at -38 would be -33, off the
// ledge, or -43, beyond the wall, so the reaper's place has to be limited.
TEST_F(MeleeKits, ReaperStaysOutOfTheWallBehindAHeroOnANarrowLedge) {
  AddWall({-38, 7.5f}, {4, 1})->Owner().SetLayer(Layers::One_Way_Platform);
  PlaceHero(-38, 10);
  Run(1);
  const auto reaper = SpawnEnemy(-25, "1003");
  TimeUntil([&] { return reaper->vitals->takeNoDamage; }, 2);
  TimeUntil([&] { return !reaper->vitals->takeNoDamage; });
  EXPECT_GT(X(reaper), -39.1f);
  // Looks again a second later, in case it is moved into the wall after the dash.
  Run(1);
  EXPECT_GT(X(reaper), -39.1f);
}

TEST_F(MeleeKits, ReaperKilledUnderSuperArmourComesBackWithout) {
  Await(PoolManager::PrePool("1003", 1));
  const auto reaper = SpawnEnemy(6, "1003");
  TimeUntil([&] { return reaper->damageEventProcessor->IgnoreGetHurt; });
  Kill(hero, reaper);
  Run(2);
  // The check below means something only if the pool hands back the very object that was killed.
  ASSERT_TRUE(SpawnEnemy(30, "1003") == reaper);
  EXPECT_FALSE(reaper->damageEventProcessor->IgnoreGetHurt);
}

TEST_F(MeleeKits, ReaperKilledAsItBeginsToStrikeComesBackToTheChase) {
  Await(PoolManager::PrePool("1003", 1));
  const auto reaper = SpawnEnemy(6, "1003");
  TimeUntil([&] { return Doing(reaper) == "AI1003MeleeAction"; });
  Kill(hero, reaper);
  Run(2);
  // At 20 units the hero is far off, so an attack left over from the first life would show up here
  // in place of the chase.
  ASSERT_TRUE(SpawnEnemy(20, "1003") == reaper);
  TimeUntil([&] { return Doing(reaper) != "AIAppearAction"; });
  EXPECT_EQ(Doing(reaper), "AI1003MoveTowardsTargetAction");
}

TEST_F(MeleeKits, ReaperKeepsItsArmourUntilItsBladeMeetsSomething) {
  for (const bool isByWall : {true, false}) {
    SCOPED_TRACE(isByWall);
    const float x = isByWall ? 34 : 6;
    PlaceHero(x + 4);
    const auto reaper = SpawnEnemy(x, "1003");
    TimeUntil([&] { return reaper->damageEventProcessor->IgnoreGetHurt; });
    // Once the armour is on, the hero is taken out of reach, so the blade can meet only the wall,
    // or nothing. At 34 the wall is 6 units away; at 6 there is open room.
    PlaceHero(-35);
    TimeUntil([&] { return Doing(reaper) == "AICooldownAction"; });
    EXPECT_TRUE(Taken(hero).empty());
    EXPECT_EQ(reaper->damageEventProcessor->IgnoreGetHurt, !isByWall);
    Kill(hero, reaper);
  }
}

TEST_F(MeleeKits, GaolerFiresAStar) {
  PlaceHero(-35);
  SpawnEnemy(0, "2101")->GetComponent<EnemyRangedShotBase>()->Shoot(CancelToken()).Forget();
  Run(0.1);

  Values angles;
  for (const Ref<SceneObject>& root : Scenes::Roots()) {
    for (const auto& shard : root->GetComponentsInChildren<StraightMissile>()) {
      const Vec2 velocity = shard->rb2D->velocity;
      // Brings the angles from the range of `atan2` to 0 up to 360, so that they sort round the
      // circle: -90 becomes 270 and -15 becomes 345.
      angles.push_back(std::fmod(std::round(glm::degrees(std::atan2(velocity.y, velocity.x))) + 360, 360.0f));
    }
  }
  std::ranges::sort(angles);
  EXPECT_EQ(angles, (Values{15, 90, 165, 195, 270, 345}));
}

TEST_F(MeleeKits, WardenMeasuresHisGroundUpToAWallAndAnEdge) {
  // The ground reaches from 10 to 40 with its top at 10: an open edge on the left, the room's wall
  // on the right. Hence 8 and 41 are outside, 11 and 39 inside.
  AddWall({25, 9.5f}, {30, 1});
  const auto warden = Await(units->SpawnEnemy("2106", {25, 10, 0})).As<BaseEnemy>();
  // Otherwise his own actions could move him while the dash is measured.
  warden->brain->SetEnabled(false);
  const auto quake = warden->GetComponent<Enemy2106WideAttack>();
  for (const auto& [x, inside] : {std::pair(8, false), {11, true}, {39, true}, {41, false}}) {
    EXPECT_EQ(quake->CanDash(Vec3(x, 12, 0)), inside) << x;
  }

  // The target is 20 units above the ground, but he must end standing on it at 10: only the x of
  // the target counts.
  Await(quake->Dash({15, 30, 0}, 30, {}));
  EXPECT_NEAR(X(warden), 15, 0.05);
  EXPECT_NEAR(warden->characterActor->Position().y, 10, 0.1);
}

TEST_F(MeleeKits, WardenSpringsBackNoFurtherThanTheWall) {
  PlaceHero(-25);
  const auto warden = SpawnEnemy(-31, "2106");
  float least = 0;
  // Keeps the leftmost place reached in the whole 4 seconds, since he may have moved on from the
  // wall by the end. He stops 1.6 units short of it.
  RunUntil([&] { return least = std::min(least, X(warden)), false; }, 4);
  EXPECT_NEAR(least, -38.4f, 0.1);
}

TEST_F(MeleeKits, ASummonedSoldierStrikesOnceForEachWaking) {
  const auto& reports = Listen<OnEnemyCompleteAction>();
  // The factor is looked up under the key of the one who summons, not under the soldier's own.
  for (const auto& [key, factor] : {std::pair("2106_Summon", FactorOf("2106", "damageWideAttack")),
                                    {"1203_Summon", FactorOf("3021", "damageRoyalDash")}}) {
    SCOPED_TRACE(key);
    PlaceHero(0);
    // This `hits` is a count and hides the fixture's log inside the loop; `Taken` still reads the
    // log.
    const size_t hits = Taken(hero).size(), reported = reports.size();
    const auto soldier = SpawnEnemy(30, key);
    // Far longer than one strike needs, so a soldier that went on attacking by itself would show
    // as a second report or hit.
    Run(8);
    EXPECT_EQ(reports.size(), reported + 1);
    EXPECT_EQ(Taken(hero).size(), hits + 1);
    EXPECT_NEAR(Taken(hero).back(), factor * soldier->attributes->GetAttack(), 1);

    // This is the waking: it must bring exactly one more report.
    soldier->brain->SetEnabled(true);
    Run(8);
    EXPECT_EQ(reports.size(), reported + 2);

    Kill(hero, soldier);
    EXPECT_TRUE(RunUntil([&] { return !soldier->Owner().IsActive(); }, 2)) << "killed in his sleep";
  }
}

// The three `attack_1` clips are the stages of one charge. The seventh clip shows that the round
// then starts again.
TEST_F(MeleeKits, ThornjawLungesTwiceSlamsAndCharges) {
  EXPECT_EQ(AttacksOf(SpawnEnemy(10, "3001"), 7),
            (Names{"attack_0", "attack_0", "attack_2", "attack_1_0", "attack_1_1", "attack_1_2", "attack_0"}));
}

TEST_F(MeleeKits, ThornjawChargesThirtyUnitsOrUpToTheWall) {
  // From 20 a charge of 30 ends at -10. From -20 it would end at -50, beyond the wall at -40, so
  // the boss stops at -37.8.
  for (const auto& [from, heroAt, end] : {std::tuple(20, 5, -10.0f), {-20, -30, -37.8f}}) {
    const auto boss = SpawnEnemy(from, "3001");
    boss->brain->SetEnabled(false);
    PlaceHero(heroAt);
    const size_t before = Taken(hero).size();
    // With the brain off, the charge runs only through this call. It is picked by its place among
    // the boss's skill components, so a change in their order would test another skill.
    boss->GetComponents<BaseSkillBossAction>().at(1)->DoSkill();

    TimeUntil([&] { return Clip(boss) == "attack_1_1"; });
    EXPECT_EQ(X(boss) > from + 2, from < 0) << "it springs back only from a wall";
    TimeUntil([&] { return Clip(boss) == "attack_1_2"; });
    EXPECT_NEAR(X(boss), end, 0.5);
    EXPECT_EQ(Taken(hero).size(), before + 1);
    EXPECT_EQ(Taken(hero).back(), boss->attributes->GetAttack());
    Run(2);
  }
}

TEST_F(MeleeKits, NoLedgeOfALairIsSafeFromItsBoss) {
  AddWall({-20, 7.5f}, {16, 1})->Owner().SetLayer(Layers::One_Way_Platform);
  for (const char* key : {"3001", "3002", "3003"}) {
    PlaceHero(-20, 10);
    const auto boss = SpawnEnemy(0, key);
    // `before` is taken when the condition is made, so hits by the previous boss do not count.
    EXPECT_TRUE(RunUntil([&, before = Taken(hero).size()] { return Taken(hero).size() > before; }, 15)) << key;
    PoolManager::Despawn(Ref(&boss->Owner()));
    Run(2);
  }
}

TEST_F(MeleeKits, MireMotherLeapsOverTheHeroAndSplits) {
  const auto mother = SpawnEnemy(20, "3002");
  TimeUntil([&] { return mother->characterActor->Position().y > 12.99f; });
  Run(0.2);
  EXPECT_NEAR(X(mother), X(hero), 0.1);
  EXPECT_NEAR(mother->characterActor->Position().y, 13, 0.1);
  TimeUntil([&] { return !Taken(hero).empty(); }, 1);
  EXPECT_EQ(Taken(hero).size(), 1u);
  EXPECT_NEAR(Taken(hero).front(), FactorOf("3002", "skill0Damage") * mother->attributes->GetAttack(), 1);
  // Listening starts after the first leap has begun, so the whole order is leap, leap, `attack_1`,
  // and then a leap again.
  EXPECT_EQ(AttacksOf(mother, 3), (Names{"attack_0", "attack_1", "attack_0"}));

  Kill(hero, mother);
  // Begun after the mother's own spawn, so that the two events awaited are those of her children.
  const auto& spawns = Listen<EnemySpawned>();
  TimeUntil([&] { return spawns.size() == 2; });
  const auto first = units->enemiesLife.at(0), second = units->enemiesLife.at(1);
  EXPECT_GT(TimeUntil([&] { return Clip(first) == "attack_0" || Clip(second) == "attack_0"; }, 4), 1.45);
  const auto height = [](const Ref<BaseEnemy>& child) { return child->characterActor->Position().y; };
  // Children leaping in step would stay at about the same height; a gap of 8 needs one in the air
  // while the other is low.
  EXPECT_TRUE(RunUntil([&] { return std::abs(height(first) - height(second)) > 8; }, 15)) << "they leap as one";
}

}  // namespace
