/*
 * Checks how heroes, enemies, summons, hit boxes and effects live, hurt and die, by running them
 * for short stretches of game time. ActorsTest sets up the pools and a hero at x = -20, and spawns
 * actors from JSON templates made on the spot. SpecialEnemiesTest adds a unit manager for enemies
 * that depend on it. The pools have to exist before the first Spawn, and the manager before the
 * first special enemy.
 */
#include "ai/bosses/boss_3002/enemy_3002.h"
#include "combat/actors/enemy_1005.h"
#include "combat/actors/hero.h"
#include "combat/actors/lifetime_actor.h"
#include "combat/actors/physic_movement_helper.h"
#include "combat/actors/spine_damage_on_touch.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/boons/general_abilities.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/effects/material_property_modifier.h"
#include "combat/units/team_manager.h"
#include "combat/units/unit_manager.h"
#include "config/enums/equipment_types.h"
#include "config/setup/game_setup.h"
#include "domain/records/mastery_record.h"
#include "foundation/layers.h"
#include "movement/animation/animation_type.h"
#include "movement/body/character_actor.h"
#include "platform/animation/figure_renderer.h"
#include "platform/assets/asset_store.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/draw/particle_system.h"
#include "platform/physics/collider_2d.h"
#include "platform/physics/rigidbody_2d.h"
#include "platform/scene/scenes.h"
#include "support/player_test.h"

namespace {

/// Actors with plain vitals, which take every hit as it comes and do not react to it.
class ActorsTest : public PlayerTest {
 protected:
  ActorsTest() {
    PoolManager::Initialize(scope, *SceneObject::Create("Pools"));
    hero =
        Spawn<Hero>("Hero", R"("layer": "Player", "tag": "Player", "Hero": {}, "AgentVitals": {"teamId": 888})", -20);
    hero->attributes->Initialize();
    hero->vitals->SetHealthMax(1000);
    hero->vitals->Initialize();
  }

  template <class T>
  Ref<T> Spawn(const std::string& name, const std::string& members, float x = 0) {
    // The template has to be registered before the pool is asked for it by name. The members text
    // is pasted in as raw JSON fields, so it needs to be a valid field list without outer braces.
    Global<AssetStore>().Add(
        "templates/Test" + name + ".json",
        R"({"base": "unit_character", "AgentAttributes": {"preset": "Stats_Enemy"}, )" + members + "}");
    const Ref<T> actor = Await(PoolManager::Spawn("Test" + name, {.position = {x, 0, 0}}))->GetComponent<T>();
    actor->Initialize();
    return actor;
  }
  template <class T = BaseEnemy>
  Ref<T> Enemy(const std::string& type = "BaseEnemy", const std::string& more = "") {
    return Spawn<T>(type, R"("layer": "GroundEnemy", "AgentVitals": {}, ")" + type + R"(": {})" + more);
  }
  void Kill(const Ref<Character>& victim) {
    // A fresh enemy ignores damage for a moment; unless that immunity is ended first, a kill right
    // after a spawn would do nothing.
    victim->vitals->takeNoDamage.EndAll();
    victim->vitals->TakeDamage({1e6f, DamageType::Kinetic, hero, victim, {}});
  }
  static int Showing(std::string_view key) {
    const auto all = Scenes::FindComponents<Transform>();
    // Matching by prefix lets one key cover a whole family, as VFX_ does; inactive objects are
    // left out.
    return std::ranges::count_if(
        all, [&](const auto& at) { return at->Owner().IsActive() && at->Owner().name.starts_with(key); });
  }

  std::shared_ptr<Scope> scope = std::make_shared<Scope>();
  Ref<Hero> hero;
};

// Places the end of the immunity between 0.15 and 0.25 seconds after activation. At the first
// ForceDie the enemy is 0.3 seconds old but only 0.15 into its second life, so it survives.
TEST_F(ActorsTest, AnEnemyIsImmuneForAMomentInEachLife) {
  const auto enemy = Enemy();
  Run(0.15);
  enemy->Owner().SetActive(false);
  enemy->Owner().SetActive(true);
  Run(0.15);
  enemy->ForceDie();
  EXPECT_TRUE(enemy->vitals->IsFullHealth());
  Run(0.1);
  enemy->ForceDie();
  EXPECT_TRUE(enemy->vitals->IsDead);
}

TEST_F(ActorsTest, AMoveArrivesUnlessTheEnemyDies) {
  const auto enemy = Enemy();
  int arrivals = 0;
  enemy->Move({0, 0, 0}, {10, 0, 0}, 0.5f, [&] { ++arrivals; });
  Run(0.6);
  EXPECT_FLOAT_EQ(enemy->characterActor->Position().x, 10);

  // OutCirc at half time covers sqrt(1 - 0.5 * 0.5) = 0.866 of the way, so the dead enemy rests
  // near 10 + 8.66 = 18.66, and this move's callback does not run.
  enemy->Move({10, 0, 0}, {20, 0, 0}, 1, [&] { ++arrivals; }, {}, BaseEnemy::EaseType::OutCirc);
  Run(0.5);
  Kill(enemy);
  Run(1);
  EXPECT_NEAR(enemy->characterActor->Position().x, 18.66, 0.2);
  EXPECT_EQ(arrivals, 1);
}

TEST_F(ActorsTest, DeathTakesTheMarkAndTheTintAway) {
  const auto enemy = Enemy();
  enemy->enemyType = EnemyType::Boss | EnemyType::Elite;
  enemy->SetHitMark();
  enemy->SetHitMark();
  enemy->materialPropertyModifier->ApplySuperArmorFx();
  Run(0.5);
  EXPECT_EQ(Showing("VFX_HitMark"), 1);
  EXPECT_EQ(enemy->meshRenderer->material.GetFloat("_BlackTintFade"), 1);

  Kill(enemy);
  Run(0.3);
  EXPECT_EQ(Showing("VFX_HitMark"), 0);
  EXPECT_EQ(Showing("VFX_Boss_Death"), 1);
  EXPECT_EQ(enemy->meshRenderer->material.GetFloat("_BlackTintFade"), 0);
}

TEST_F(ActorsTest, TimedLooksRunOnGameTimeAndEndWithTheirObject) {
  const Material& look = hero->meshRenderer->material;
  hero->materialPropertyModifier->ToggleHeroImmortal(500).Forget();
  // Game time stands still here, so a whole second uses up none of the immortal look's 500
  // milliseconds; the 0.6 seconds run at normal scale outlast both effects.
  Clock::SetTimeScale(0);
  Run(1);
  EXPECT_EQ(look.GetFloat("_FullAlphaDissolveFade"), 0.5f);
  Clock::SetTimeScale(1);
  hero->materialPropertyModifier->ActiveHologram(Curve::Constant(1), 0.3f);
  EXPECT_EQ(look.GetFloat("_HologramFade"), 1);
  Run(0.6);
  EXPECT_EQ(look.GetFloat("_FullAlphaDissolveFade"), 1);
  EXPECT_EQ(look.GetFloat("_HologramFade"), 0);

  const Task<> flash = hero->materialPropertyModifier->ToggleJitter();
  hero->Owner().DestroyNow();
  EXPECT_TRUE(Await(flash.WasCancelled()));
}

TEST_F(ActorsTest, AnimationDurationFollowsTheFiguresSpeed) {
  const float length = hero->skeletonAnimation->figure.FindClip("die")->Duration();
  hero->skeletonAnimation->figure.timeScale = 2;
  EXPECT_EQ(hero->GetAnimationDuration(AnimationType::die), length / 2);
  EXPECT_EQ(hero->GetAnimationDuration(AnimationType::die, true), length);
}

TEST_F(ActorsTest, TheHealingBoxHealsItsBreaker) {
  auto& table = UseTable<MasteryScriptableObject>(R"({"datas": [{"masteryType": "HealthKitIncrement"}],
      "upgrades": [{}, {}, {}, {}, {}, {}, {"masteryType": "HealthKitIncrement", "upgrades": [10, 30, 50]}]})");
  const auto box = Enemy("Enemy1000");
  const auto heal = [&] {
    hero->vitals->SetHealth(100);
    box->ReInitialize();
    Kill(box);
    Step();
    return hero->vitals->Health - 100;
  };
  // The box restores 200 by itself, and level 2 adds the second upgrade figure, 30. As a
  // percentage with IsBootMastery set, 200 * 1.5 = 300 takes the third figure, 50; 30 percent
  // would give only 260.
  EXPECT_EQ(heal(), 200);
  Player().MasteryRoamingData->GetMasteryItemUserData(MasteryType::HealthKitIncrement).Level = 2;
  EXPECT_EQ(heal(), 230);
  table.datas.front().operation = MathOperation::AddPercent;
  GameSetup::Instance()->IsBootMastery = true;
  EXPECT_EQ(heal(), 300);
  Run(0.3);
  EXPECT_GT(Showing("VFX_Heal"), 0);
}

TEST_F(ActorsTest, ASummonEndsAfterItsLastActUnlessKilled) {
  const auto bomb = Enemy<LifetimeActor>("LifetimeActor");
  int lastActs = 0;
  bomb->SetCallbackBeforeEnd([&] {
    ++lastActs;
    return Delay(0.5f);
  });
  bomb->SetLifetime(1);
  Run(1.3);
  EXPECT_FALSE(bomb->vitals->IsDead);
  Run(0.3);
  EXPECT_TRUE(bomb->vitals->IsDead);

  bomb->ReInitialize();
  Kill(bomb->SetLifetime(1));
  bomb->ReInitialize();
  Run(2);
  EXPECT_FALSE(bomb->vitals->IsDead);
  EXPECT_EQ(lastActs, 1);
}

TEST_F(ActorsTest, AHitBoxHurtsOncePerEntryByItsOwnersAttack) {
  const auto enemy = Enemy("BaseEnemy", R"(, "children": {"HitBox": "unit_hit_box"})");
  const auto hitBox = enemy->GetComponentInChildren<SpineDamageOnTouch>();
  // Returns the health that one swing costs. The box stays on for 0.3 seconds yet may hurt once;
  // turning it off lets the next swing count as a new entry.
  const auto swing = [&] {
    hero->vitals->SetHealth(1000);
    hitBox->ActivateHitBox(true);
    Run(0.3);
    hitBox->ActivateHitBox(false);
    return 1000 - hero->vitals->Health;
  };
  EXPECT_EQ(swing(), 0);
  hero->characterActor->Teleport(Vec3(3, 0, 0));
  EXPECT_EQ(swing(), enemy->attributes->GetAttack());
  enemy->attributes->OverrideBase(AttributeType::Attack, 2 * enemy->attributes->GetAttack());
  EXPECT_EQ(swing(), enemy->attributes->GetAttack());

  // The returned 2 acts as a factor on the attack, not as an amount, and has to survive
  // ReInitialize.
  hitBox->SetDamage([] { return 2.0f; }).useManual = true;
  enemy->ReInitialize();
  EXPECT_EQ(swing(), 2 * enemy->attributes->GetAttack());
  hero->Owner().tag = "Opponent";
  EXPECT_EQ(swing(), 0);
}

// A step of 0.75 comes every 0.1 seconds: 1, 1.75, 2.5, 3.25. Growth goes on while the scale is
// below 3, so the last step overshoots. Switching off freezes the scale, and switching on starts
// again from 1.
TEST_F(ActorsTest, AShockWaveGrowsInStepsWhileItIsOn) {
  Global<AssetStore>().Add("templates/Wave.json",
                           R"({"SpineDamageOnTouch": {"isProjectile": true, "isShockWaveHitbox": true,
      "shockWaveCollider": {"ColliderTransform": ".", "MinScale": 1, "MaxScale": 3, "ScaleFactor": 0.75, "DelayScale": 0.1}}})");
  const auto wave = Instantiate("Wave");
  Run(0.15);
  wave->SetActive(false);
  Run(0.5);
  EXPECT_EQ(wave->GetTransform().LocalScale().x, 1.75f);
  wave->SetActive(true);
  EXPECT_EQ(wave->GetTransform().LocalScale().x, 1);
  Run(1);
  EXPECT_EQ(wave->GetTransform().LocalScale().x, 3.25f);
}

// The half turn about y points the mover towards negative x. The 2.5 more units after Stop show
// that it slows down instead of halting at once.
TEST_F(ActorsTest, AMoverSetsOffTheWayItFaces) {
  Global<AssetStore>().Add("templates/Mover.json",
                           R"({"rotation": [0, 180, 0], "Rigidbody2D": {"bodyType": "Kinematic"},
      "PhysicMovementHelper": {"goStraight": true, "acceleration": 50, "deceleration": 25}})");
  const auto body = Instantiate<Rigidbody2D>("Mover");
  Run(1);
  EXPECT_NEAR(body->Position().x, -5, 0.11);
  body->GetComponent<PhysicMovementHelper>()->Stop();
  Run(1);
  EXPECT_NEAR(body->Position().x, -7.5, 0.11);
}

TEST_F(ActorsTest, OnlyPlainWeaponHitsLeaveAnImpact) {
  const int weapons = std::ssize(EnumValues<WeaponType>()) - 2;  // without None and a hero's second form
  // Critical hits go first, while no impact is showing; after the plain round its impacts could
  // still be counted.
  for (const bool critical : {true, false}) {
    for (const WeaponType weapon : EnumValues<WeaponType>()) {
      const SourceDamage source(SourceDamageType::Weapon, static_cast<int>(weapon));
      FXWrapper::PlayWeaponImpactFX({1, DamageType::Kinetic, nullptr, hero, source, critical}, *hero);
    }
    Step(4);
    EXPECT_EQ(Showing("VFX_"), critical ? 0 : weapons);
  }
}

TEST_F(ActorsTest, EffectsGoBackWholeUnlessTheirCallerKeepsThem) {
  for (const std::string& key : Assets::KeysIn("templates/effects/battle")) {
    if (!key.starts_with("VFX_")) continue;
    const bool kept = key.starts_with("VFX_item") || key.starts_with("VFX_Status") || key == "VFX_HitMark" ||
                      key == "VFX_Runaway72" || key == "VFX_LightningSpeed56" || key.find("Cloud") != std::string::npos;
    const Ref<SceneObject> effect = Await(FXWrapper::ShowFX(key, Vec3(0)));
    // Kept effects have to be active still after 2.5 seconds, the others inactive on their own.
    // The children are checked one by one, as an object returned with a hidden child would come
    // out of the pool incomplete.
    EXPECT_EQ(RunUntil([&] { return !effect->IsActive(); }, 2.5), !kept) << key;
    for (const Ref<Transform>& child : effect->GetTransform().Children())
      EXPECT_TRUE(child->Owner().IsActiveSelf()) << key;
    FXWrapper::DespawnFX(effect);
  }
}

TEST_F(ActorsTest, FirstAidGrowsWithMissingHealthAndBonuses) {
  const FirstAidAbility firstAid(10);
  hero->vitals->SetHealth(455);
  EXPECT_EQ(hero->RegenHealthBoonFirstAid(firstAid), 100);
  hero->abilities->AddAbility(AbilityEnum::HighTolerance51, std::make_shared<HighToleranceAbility>(5.0f));
  hero->attributes->OverrideBase(AttributeType::Healing, 100);
  // At 455 of 1000 health 54.5 percent is missing, counted as 54 whole points. At 5 percent each
  // they add 270 percent, so 100 becomes 370, and a Healing of 100 doubles that to 740.
  EXPECT_EQ(hero->RegenHealthBoonFirstAid(firstAid), 740);
}

/// The enemies that need the battle's unit manager.
class SpecialEnemiesTest : public ActorsTest {
 protected:
  SpecialEnemiesTest() {
    // The base constructor has already run, so the hero exists and the pools hold this same scope.
    units->SetUp(TeamManager::ForBattle());
    units->hero = hero;
    scope->RegisterInstance(units);
    units->Inject(*scope);
  }

  /// Its children would appear at x = -4 and x = 16.
  void KillSplittingBoss(bool leavesBox) {
    const auto boss = Spawn<Enemy3002>("Boss",
                                       fmt::format(R"("layer": "GroundEnemy", "AgentVitals": {{}},
        "Enemy3002": {{"canSpawnEnemy3003": true, "canSpawnEnemy1000": {}, "positionLeft": "L", "positionRight": "R"}},
        "children": {{"L": {{"position": [-10, 0]}}, "R": {{"position": [10, 0]}}}})",
                                                   leavesBox),
                                       6);
    EXPECT_TRUE(boss->HoldsWave([this] { ++wavesEnded; }));
    Step();
    Kill(boss);
    // Just after the death animation the boss is off the list and no child has appeared, so the
    // wave could seem over; the count of 0 shows that it is still held. The last 0.3 seconds let
    // the children arrive.
    Run(boss->GetAnimationDuration(AnimationType::die) + 0.15);
    EXPECT_TRUE(units->enemiesLife.empty());
    EXPECT_EQ(wavesEnded, 0);
    Run(0.3);
  }

  Ref<UnitManager> units = Make<UnitManager>();
  int wavesEnded = 0;
};

TEST_F(SpecialEnemiesTest, TheShieldBearerTurnsItsShieldToTheHero) {
  const auto bearer = Spawn<Enemy1005>("Bearer", R"("AgentVitals": {}, "Enemy1005": {"shield": "Shield"},
      "children": {"Shield": {"position": [1, 0]}})");
  Step(3);
  EXPECT_FALSE(bearer->CanTakeDamageWithShield(hero));
  // With the shield swung to the hero's side, a point at -0.5 lies between it and the bearer and
  // is not covered.
  EXPECT_TRUE(bearer->CanTakeDamageWithShield(Vec3(-0.5f, 0, 0)));
}

TEST_F(SpecialEnemiesTest, TheSplittingBossHoldsItsWaveUntilItsFamilyIsDead) {
  Global<AssetStore>().Add("templates/3003.json", R"({"base": "TargetEnemy"})");
  // Walls 1 wide, centred on -10.5 and 10.5, have their inner faces at -10 and 10, so the right
  // child, due at 16, is held at 10 while the left one keeps -4.
  for (const float x : {-10.5f, 10.5f}) {
    const auto side = Make<BoxCollider2D>();
    side->Owner().SetLayer(Layers::Ignore_Raycast);
    side->size = {1, 40};
    side->offset = {x, 0};
  }
  KillSplittingBoss(true);
  const auto children = units->enemiesLife;
  ASSERT_EQ(children.size(), 2u);
  EXPECT_NEAR(children[0]->characterActor->Position().x, -4, 0.05);
  EXPECT_NEAR(children[1]->characterActor->Position().x, 10, 0.05);
  EXPECT_FALSE(children[0]->characterActor->IsFacingRight());

  for (const auto& child : children) Kill(child);
  Run(1);
  // The one enemy left is the box asked for with leavesBox, and it holds the wave as well.
  ASSERT_EQ(units->enemiesLife.size(), 1u);
  EXPECT_EQ(wavesEnded, 0);
  Kill(units->enemiesLife.front());
  EXPECT_EQ(wavesEnded, 1);
}

TEST_F(SpecialEnemiesTest, AChildThatFailsToAppearCountsAsDead) {
  // An empty template has no enemy component, so the spawns fail. Each failure has to count as a
  // death, or the wave would never end.
  Global<AssetStore>().Add("templates/3003.json", "{}");
  ExpectError("Hit count is less than 0");
  ExpectError("Failed to spawn enemy");
  KillSplittingBoss(false);
  EXPECT_EQ(wavesEnded, 1);
}

}  // namespace
