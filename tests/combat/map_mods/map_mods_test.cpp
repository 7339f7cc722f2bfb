/*
 * Attaches map modifiers to a team by their id, lets game time pass and checks what they do to
 * stats, health, statuses, body size, darkness and room hazards. Lay attaches one and runs the
 * clock, and NextRoom releases what the team manager holds, so many tests compare the state
 * before, during and after. Timings count from the attachment, including the time Lay itself runs.
 * Tests with hazards call EnterRoom first, because the bombs and lightning take their places from
 * the current map.
 */
#include "combat/boons/boon_hits.h"
#include "combat/boons/orbs/orb_controller.h"
#include "combat/map_mods/base_map_mod.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/status/status_manager.h"
#include "gameplay/battle/battle_manager.h"
#include "gameplay/health_bars/health_bars.h"
#include "map/rooms/base_map_configuration.h"
#include "map/rooms/map_manager.h"
#include "movement/body/character_actor.h"
#include "platform/animation/figure_renderer.h"
#include "platform/assets/instantiate.h"
#include "platform/draw/darkness_mask.h"
#include "platform/scene/scenes.h"
#include "support/battle_test.h"

namespace {

constexpr int kHeroes = ConfigConstants::TeamPlayer;
constexpr int kEnemies = ConfigConstants::TeamEnemy;

// Stands in the battle as the game mode that makes enemies grow, adding 100 percent to their
// attack.
class DoublingMode : public Component, public IEnemyDamageGrowth {
  ModifierPtr DmgEnemyModifierMap() const override {
    return MakeModifier(AttributeType::Attack, MathOperation::AddPercent, 100);
  }
};

class MapModTest : public BattleTest {
 protected:
  // The default 0.3 seconds lets the effect start. A test that needs to release a modifier before
  // its start passes a shorter time.
  void Lay(int team, const std::string& id, double seconds = 0.3) {
    Await(AttachMapModifiers(units->teamManager, {{team, id}}));
    Run(seconds);
  }
  void NextRoom() { units->teamManager->ReleaseModifiers(); }

  /// One place for a bomb beside the hero, and three for lightning, of which he stands on one.
  void EnterRoom() {
    AddTemplate("HazardRoom", R"({"MapConfiguration": {"enabled": false}, "children": [
      {"position": [5, 0], "MapObjectBase": {"kind": "Bomb"}},
      {"position": [0, 0], "MapObjectBase": {"kind": "Lightning"}},
      {"position": [12, 0], "MapObjectBase": {"kind": "Lightning"}},
      {"position": [-12, 0], "MapObjectBase": {"kind": "Lightning"}}]})");
    const Ref<MapManager> maps = Make<MapManager>();
    scope->RegisterInstance(maps);
    maps->CurrentMap = Instantiate<BaseMapConfiguration>("HazardRoom");
    // Without a chance to dodge, a hazard that reaches the hero is sure to be recorded in the list
    // below.
    SetStat(hero, AttributeType::DodgeChance, 0);
    hero->vitals->OnTakeDamaged.Subscribe([this](const Damage& hit) { taken.push_back(hit); });
  }

  const Ref<Hero> hero = SpawnHero();
  std::vector<Damage> taken;
};

TEST_F(MapModTest, WardSpendsChargesOnlyOnBlowsAndEndsWithTheRoom) {
  // One enemy is there before the modifier and one comes after it, since both must get the ward.
  const Ref<BaseEnemy> early = SpawnEnemy(8);
  Lay(kEnemies, "block_shield");
  const Ref<BaseEnemy> late = SpawnEnemy();
  // The ward takes two blows. The boon hit between them is stopped too but costs no charge; if it
  // did, the third hit would already get through.
  EXPECT_EQ(Hit(hero, late, 20).damage, 0);
  EXPECT_EQ(Hit(hero, late, 20, DamageType::Kinetic, SourceDamageType::Boon).damage, 0);
  EXPECT_EQ(Hit(hero, late, 20).damage, 0);
  EXPECT_GT(Hit(hero, late, 20).damage, 0);

  // This enemy has not been hit, so its ward is still whole and only the release can end it.
  EXPECT_TRUE(StatusesOf(*early).LockStatus);
  NextRoom();
  EXPECT_FALSE(StatusesOf(*early).LockStatus);
  EXPECT_GT(Hit(hero, early, 20).damage, 0);
}

TEST_F(MapModTest, APassiveThatHasNotStartedEndsWithItsModifier) {
  // Both times are shorter than the start of the passive, so the release comes while it is still
  // pending. The half second afterwards would show a passive that started late.
  for (const double seconds : {0.0, 0.05}) {
    Lay(kHeroes, "injury", seconds);
    NextRoom();
    Run(0.5);
    EXPECT_TRUE(hero->vitals->IsFullHealth());
    EXPECT_FALSE(hero->HandlerPassive().ContainPassive("injury"));
  }
  // Given its full time the same modifier halves the health, which proves that the loop above did
  // not pass merely because it does nothing.
  Lay(kHeroes, "injury");
  EXPECT_FLOAT_EQ(hero->vitals->GetHealthPercent(), 0.5f);
}

TEST_F(MapModTest, StatsRiseForTheRoomOnly) {
  const float attack = Stat(hero, AttributeType::Attack);
  // The error has to be announced before the unknown id is laid. That id must not keep the others
  // from working.
  ExpectError("Not Found Map Mod ID: nothing");
  for (const char* id : {"nothing", "attack_up", "auto_learn_exp", "enrage"}) Lay(kHeroes, id);
  Run(16.2);
  // The factor 1.3 is the joint result of everything laid, after the time needed for the slower
  // effects.
  EXPECT_FLOAT_EQ(Stat(hero, AttributeType::Attack), attack * 1.3f);
  NextRoom();
  EXPECT_FLOAT_EQ(Stat(hero, AttributeType::Attack), attack);
}

TEST_F(MapModTest, BarrierHoldsItsBearerUntilItBreaks) {
  const Ref<BaseEnemy> enemy = SpawnEnemy();
  // With 200 maximum health the barriers would be 50 and 70. Only the first one also stops
  // knockback.
  for (const auto& [id, percent, flinches] : {std::tuple{"steadfast", 25, false}, {"virtual_health", 35, true}}) {
    Lay(kEnemies, id);
    EXPECT_NEAR(enemy->vitals->VirtualHealth, enemy->vitals->GetHealthMax() * percent / 100, 1);
    EXPECT_EQ(enemy->canKnockBack, flinches);
    // Takes off exactly the size of the barrier, which breaks it and lets the enemy be knocked
    // back again.
    enemy->vitals->AddHealth(-enemy->vitals->VirtualHealth);
    EXPECT_TRUE(enemy->canKnockBack);
    // The same enemy serves both rounds, so the first barrier must be gone before the second is
    // laid.
    NextRoom();
  }
}

TEST_F(MapModTest, ImmunityLocksHealth) {
  const Ref<BaseEnemy> enemy = SpawnEnemy();
  Lay(kEnemies, "immune");
  Hit(hero, enemy, 20);
  EXPECT_TRUE(enemy->vitals->IsFullHealth());
  NextRoom();
  Hit(hero, enemy, 20);
  EXPECT_FALSE(enemy->vitals->IsFullHealth());
}

TEST_F(MapModTest, GiantGrowsFromTheRealSizeAndShrinksBack) {
  // Returns the sizes in a fixed order, so that an index means the same measure in both lists.
  const auto measure = [&] {
    return std::vector{hero->characterActor->BodySize.x, hero->characterActor->BodySize.y,
                       hero->orbController->orbRadius, hero->skeletonAnimation->GetTransform().LocalScale().y};
  };
  const auto before = measure();
  const float speed = Stat(hero, AttributeType::MovementSpeed);
  // The size gets 1.5 seconds to settle before it is measured, and the same again on the way back.
  Lay(kHeroes, "giant", 1.5);
  for (size_t i = 0; i < before.size(); ++i) EXPECT_NEAR(measure()[i], before[i] * 1.5f, 0.02) << i;
  EXPECT_FLOAT_EQ(Stat(hero, AttributeType::MovementSpeed), speed * 0.85f);
  NextRoom();
  Run(1.5);
  for (size_t i = 0; i < before.size(); ++i) EXPECT_NEAR(measure()[i], before[i], 0.02) << i;
}

TEST_F(MapModTest, DarknessComesAndGoes) {
  const auto opacity = [] { return Scenes::FindComponent<DarknessMask>()->material.GetFloat("_MainTexAlpha"); };
  Lay(kHeroes, "lights_out");
  // The waits add up. With the 0.3 seconds from Lay the checks fall at 14.8, 16.4, 18.9, 22.5,
  // 37.0 and 38.8 seconds, so the darkness comes, stays, lifts and comes again.
  for (const auto& [wait, expected] : {std::pair{14.5, 0}, {1.6, 1}, {2.5, 1}, {3.6, 0}, {14.5, 0}, {1.8, 1}}) {
    Run(wait);
    EXPECT_EQ(opacity(), expected) << Clock::Time();
  }
  NextRoom();
  // Looks for the mask directly, because opacity() needs one to exist.
  EXPECT_FALSE(Scenes::FindComponent<DarknessMask>());
  Lay(kHeroes, "near_sighted", 2);
  EXPECT_EQ(opacity(), 1);
  EXPECT_FLOAT_EQ(Scenes::FindComponent<DarknessMask>()->Radius(), 16);
}

TEST_F(MapModTest, BombGoesOffUnlessItIsBroken) {
  EnterRoom();
  Lay(kHeroes, "clock_bomb", 16);
  // The bomb counts as a living enemy, which is how the hero can break it.
  ASSERT_EQ(units->enemiesLife.size(), 1u);
  Kill(hero, units->enemiesLife[0]);
  // By now 36.8 seconds have passed. The broken bomb did no harm, and the warning belongs to the
  // next one.
  Run(20.8);
  EXPECT_TRUE(taken.empty());
  EXPECT_TRUE(Scenes::FindObject("Warning"));
  ASSERT_TRUE(RunUntil([&] { return !taken.empty(); }, 2));
  // A little more time would reveal a second hit from the same explosion.
  Run(0.2);
  ASSERT_EQ(taken.size(), 1u);
  EXPECT_EQ(taken[0].SourceDamage.sourceType, SourceDamageType::Trap);
  EXPECT_EQ(FloatingTexts().size(), 1u) << "only the hero's loss";
  EXPECT_EQ(Heard("explosion"), 1);
  EXPECT_TRUE(units->enemiesLife.empty());
}

TEST_F(MapModTest, ThunderFallsAfterItsWarningWhereEnemiesGrow) {
  EnterRoom();
  const Ref<SceneObject> idle = SceneObject::Create("Battle");
  // Switched off before the manager is added, so the manager can be looked up without running a
  // battle.
  idle->SetActive(false);
  const Ref<BattleManager> battle = idle->AddComponent<BattleManager>();
  scope->RegisterInstance(battle);
  // Eleven seconds would be enough for a strike, as the second round shows, but no game mode is
  // set yet and nothing falls.
  Lay(kHeroes, "thunder", 11);
  EXPECT_TRUE(taken.empty());

  NextRoom();
  battle->InstanceGameController = Make<DoublingMode>()->Owner();
  Lay(kHeroes, "thunder", 9);
  EXPECT_TRUE(taken.empty());
  Run(1);
  // Three places are struck and the hero stands on one, so he is hit once.
  ASSERT_EQ(taken.size(), 1u);
  // Copied before the comparison, since the Hit below adds its own entry to the list.
  const float struck = taken[0].Value;
  Run(1);
  EXPECT_FLOAT_EQ(struck, Hit(nullptr, hero, 180, DamageType::Lightning, SourceDamageType::Trap).damage);
}

}  // namespace
