/*
 * Sets ordinary ranged enemies, and a made-up one with dash, teleport and shoot executors, against
 * a hero of huge health in a closed room. Two measures carry the tests: the list of blows on the
 * hero, filled by a hook on his damage calculation, and a scan of the scene for active objects by
 * name, which tells whether a warning, orb or shot has left. Tests clear the list, let an attack
 * happen and compare number and size of the blows with the enemy's attack. Many attacks are
 * repeated, because enemies and their parts are reused from pools.
 */
#include "ai/brains/enemy_brain_configs.h"
#include "ai/enemies/enemy_1203_dash.h"
#include "ai/enemies/generic_executors.h"
#include "ai/enemy_test.h"
#include "combat/damage/enemy_damage_event_processor.h"
#include "combat/status/character_status_applier.h"
#include "config/enemies/boss_configs.h"
#include "platform/animation/figure_renderer.h"
#include "platform/scene/scenes.h"

namespace {

class RangedKits : public EnemyTest {
 protected:
  RangedKits() {
    // The walls' inner faces are at -30 and 30, and the ceiling, centred at 32 and 4 thick, has
    // its underside at 30. The expected end points further down rest on these numbers.
    AddWalls(-30, 30);
    AddWall({0, 32}, {68, 4});
    hero = SpawnHero(-3);
    SetStat(hero, AttributeType::HealthMax, 1e6f);
    hero->vitals->SetHealth(1e6f);
    hero->vitals->OnCalculateTakeDamage.Subscribe([this](float&, Damage& hit) {
      // Ticks of a status would otherwise look like further blows of the same attack.
      if (!hit.IsDOT) hits.push_back(hit.Value);
    });
  }

  /// The objects of that template that are out of their pool.
  static std::vector<Ref<Transform>> Out(const std::string& key) {
    std::vector<Ref<Transform>> found;
    for (const Ref<SceneObject>& root : Scenes::Roots()) {
      // Children are searched as well, since a part may hang below its owner instead of being a
      // root.
      for (const Ref<Transform>& part : root->GetComponentsInChildren<Transform>()) {
        if (part->Owner().IsActive() && part->Owner().name.starts_with(key)) found.push_back(part);
      }
    }
    return found;
  }

  void AwaitOut(const std::string& key) {
    ASSERT_TRUE(RunUntil([&] { return !Out(key).empty(); }, 20)) << key;
  }

  /// An enemy at x = 10 that faces right and has the three executors.
  Ref<BaseEnemy> SpawnExecutors() {
    // Its brain knows only dying and idling, so each dash or shot comes from the test that calls
    // it.
    const Ref<BaseEnemy> enemy = SpawnWith(10, R"("Do_Die", "Do_Idle")", R"(
        "EnemyDash": {"dashAssetVFX": "VFX_3014_dash"}, "EnemyTeleport": {"teleportVFX": "VFX_3014_teleport"},
        "EnemyShoot": {"beamAssetObj": "Beam_3014", "projectileAssetObj": "Wheel_3014", "bulletAssetObj": "Bullet_3014",
                       "projectileScale": 3, "projectileSpawner": "Gun", "gunHolders": ["Gun"]},
        "children": {"Gun": {"position": [1, 2]}},)");
    Run(0.3);
    enemy->FacingTarget({99, 0, 0});
    return enemy;
  }

  static float Attack(const Ref<BaseEnemy>& enemy) { return enemy->attributes->GetAttack(); }

  Ref<Hero> hero;
  std::vector<float> hits;  // on him, before his defence and rounded up; without the ticks of a status
};

TEST_F(RangedKits, EachAttackHurtsOnceByItsOwnDamageHoweverOftenItsPartsAreReused) {
  // The second value names the tuning field that is added to the plain attack: a field of 0.5
  // would make the blow 1.5 times the attack, and an empty name leaves it at 1.
  const std::pair<const char*, const char*> kAttacks[] = {
      {"1102", ""}, {"1103", ""}, {"1104", "damage"}, {"1105", "damage"}, {"1106", ""}, {"1107", ""}, {"1108", ""},
      {"1109", ""}, {"1113", ""}, {"1205", ""},       {"1402", ""},       {"1101", ""}, {"1401", ""}};
  for (const auto& [key, field] : kAttacks) {
    SCOPED_TRACE(key);
    const Ref<BaseEnemy> enemy = SpawnEnemy(9, key);
    enemy->GetComponent<EnemyBrainConfigs>()->usePatrol = false;
    // Seven rounds with the same enemy make it use its pooled parts again, where a leftover from
    // the round before could add or swallow a hit.
    for (int attack = 0; attack < 7; ++attack) {
      hero->characterActor->Teleport(Vec3(-3, 0, 0));
      hits.clear();
      ASSERT_LT(TimeUntil([&] { return !hits.empty(); }), 7);
      // A second hit by the same attack would show up in this second.
      Run(1);
      ASSERT_EQ(hits.size(), 1u);
      // The recorded value is rounded up, hence the tolerance of a whole point.
      EXPECT_NEAR(hits[0], FactorOf(key, field) * Attack(enemy), 1);
    }
    Kill(hero, enemy);
    Run(4);
  }
}

TEST_F(RangedKits, AFlinchTakesBackTheWarningAndTheAttack) {
  for (const auto& [key, warning] :
       {std::pair{"1102", "VFX_1102_warning"}, {"1103", "aim_laser"}, {"1113", "aim_laser"}}) {
    SCOPED_TRACE(key);
    const Ref<BaseEnemy> enemy = SpawnEnemy(9, key);
    AwaitOut(warning);
    // A blow of 1 is enough to make it flinch without killing it.
    Hit(hero, enemy, 1);
    Run(0.1);
    EXPECT_TRUE(Out(warning).empty());
    // Long enough for the interrupted attack to have landed if only its warning had been taken
    // back.
    Run(1.8);
    EXPECT_TRUE(hits.empty());
    Kill(hero, enemy);
  }
}

TEST_F(RangedKits, AnAimLineGoesWithItsOwnersLife) {
  // The same id comes twice in a row, so the second round can meet objects that the first gave
  // back.
  for (const char* key : {"1101", "1101", "1103"}) {
    const Ref<BaseEnemy> enemy = SpawnEnemy(9, key);
    AwaitOut("aim_laser");
    Kill(hero, enemy);
    // No time passes between the death and this check: the line has to go at once.
    EXPECT_TRUE(Out("aim_laser").empty()) << key;
    Run(4);
  }
}

TEST_F(RangedKits, TheDeadDoNotFireTheShotThatTheyWereAboutTo) {
  for (const char* key : {"1101", "1102", "1103"}) {
    SCOPED_TRACE(key);
    const Ref<BaseEnemy> enemy = SpawnEnemy(9, key);
    enemy->brain->_thinkDuration = 0.2f;  // longer than from here to the shot
    const Figure& figure = enemy->skeletonAnimation->figure;
    TimeUntil([&] { return !hits.empty(); });  // so that its pools have objects at hand
    Run(1);
    // Waits for the last moment before the shot, as an earlier death would not show whether a shot
    // already under way is stopped.
    TimeUntil([&] { return figure.AnimationName() == "attack_0" && figure.GetCurrent(0)->Time() > 0.95f; });
    hits.clear();
    Kill(hero, enemy);
    Run(2);
    EXPECT_TRUE(hits.empty());
  }
}

TEST_F(RangedKits, AnIdolKilledInItsChargeLosesItsOrbAndItsArmour) {
  const Ref<BaseEnemy> idol = SpawnEnemy(9, "1108");
  AwaitOut("Shot_1108");
  EXPECT_TRUE(idol->damageEventProcessor->IgnoreGetHurt);
  Kill(hero, idol);
  Run(0.2);
  EXPECT_TRUE(Out("Shot_1108").empty());
  // The armour belongs to the charge and must not stay on after it, even when death cuts the
  // charge short.
  EXPECT_FALSE(idol->damageEventProcessor->IgnoreGetHurt);
}

TEST_F(RangedKits, TheMenderHealsAlliesOnFootAndItselfOnlyWhenAlone) {
  const auto isHealed = [](const Ref<BaseEnemy>& enemy) {
    return enemy->statusApplier->statusManager->HasStatus(StatusIdentifier::Heal);
  };
  const Ref<BaseEnemy> mender = SpawnEnemy(20, "1501");
  // Without patrol the mender stays at 20, on which the distances below depend.
  mender->GetComponent<EnemyBrainConfigs>()->usePatrol = false;
  // The flyer ends up three from the mender and the ally waits forty away. All three get low
  // health, so that being whole is no reason for anyone to go without healing.
  const Ref<BaseEnemy> flyer = SpawnEnemy(-15), ally = SpawnEnemy(-20);
  flyer->enemyType = EnemyType::Fly;
  flyer->characterActor->Teleport(Vec3(17, 0, 0));
  for (const Ref<BaseEnemy>& enemy : {mender, flyer, ally}) enemy->vitals->SetHealth(10);
  const auto moveAlly = [&](float x) { ally->characterActor->Teleport(Vec3(x, 0, 0)); };

  moveAlly(22);
  // The elapsed time is checked too: healing starts about a second after the ally has come near.
  EXPECT_NEAR(TimeUntil([&] { return isHealed(ally); }), 1, 0.1);
  EXPECT_FALSE(isHealed(flyer));
  EXPECT_FALSE(isHealed(mender));

  // Only the flyer is near now, and it does not count as company, so the mender turns to itself.
  moveAlly(-20);
  Run(0.2);
  EXPECT_FALSE(isHealed(ally));
  EXPECT_TRUE(isHealed(mender));

  moveAlly(22);
  TimeUntil([&] { return isHealed(ally); });
  Run(0.5);
  Kill(hero, mender);
  // The ally was being healed when the mender died; after this time the status must have run out
  // without being renewed.
  Run(1.1);
  EXPECT_FALSE(isHealed(ally));
}

TEST_F(RangedKits, TheMendersAuraWalksWithIt) {
  const Ref<BaseEnemy> mender = SpawnEnemy(5, "1501");
  ASSERT_TRUE(RunUntil([&] { return std::abs(mender->MidPosition().x - 5) > 10; }, 20));
  EXPECT_NEAR(mender->GetTransform().Find("Aura")->Position().x, mender->GetTransform().Position().x, 0.01f);
}

TEST_F(RangedKits, TheBoarChargesThroughTheHeroOnceAndNoFurtherThanAWall) {
  // The hero stands nine to the left of the start. From 9 the boar runs through him to -9; from
  // -16 the same run would end at -34, behind the wall at -30, so it has to stop at about -28.7.
  for (const auto& [start, end] : {std::pair{9.0f, -9.0f}, {-16.0f, -28.7f}}) {
    hero->characterActor->Teleport(Vec3(start - 9, 0, 0));
    hits.clear();
    const Ref<BaseEnemy> boar = SpawnEnemy(start, "1201");
    TimeUntil([&] { return !hits.empty(); });
    Run(0.8);
    EXPECT_EQ(hits.size(), 1u);
    // It threw him to about there, and steps off him.
    EXPECT_NEAR(X(boar), end, 2);
    EXPECT_GT(std::abs(X(boar) - X(hero)), 1.9f);
    Kill(hero, boar);
  }
}

TEST_F(RangedKits, EachBeetleDashesThroughItsOwnPhasesAndStopsShortOfWalls) {
  const auto spawn = [&](float x) {
    const auto beetle = SpawnWith(x, R"("Do_Idle")", R"("ActionDirector": {"availableActions": ["Dash_1203"]},)");
    Run(0.3);
    beetle->FacingTarget({99, 0, 0});
    return beetle;
  };
  const auto dash = [&](const Ref<BaseEnemy>& beetle) {
    const float start = X(beetle);
    Await(beetle->GetComponent<ActionDirector>()->ExecuteAction(beetle->characterActor, EActionType::Dash, {}));
    // Adds half a body to the way covered, which gives the reach of the beetle's front edge.
    return X(beetle) - start + beetle->characterActor->BodySize.x / 2;
  };
  // The lengths alternate between 16 and 8 for each beetle. The second one's dash comes between
  // two of the first and must not move the first on in its sequence.
  const Ref<BaseEnemy> first = spawn(-25), second = spawn(10);
  EXPECT_NEAR(dash(first), 16, 0.2);
  EXPECT_NEAR(dash(second), 16, 0.2);
  EXPECT_NEAR(dash(first), 8, 0.2);
  EXPECT_NEAR(dash(first), 16, 0.2);
  dash(second);
  // Its second dash of 8 would carry its front past the wall at 30, so it ends with the front
  // touching it.
  EXPECT_NEAR(X(second), 30 - second->characterActor->BodySize.x / 2, 0.2);
}

TEST_F(RangedKits, TheExecutorsKeepToTheRoom) {
  const Ref<BaseEnemy> enemy = SpawnExecutors();
  const auto teleport = enemy->GetComponent<EnemyTeleport>();
  const float half = enemy->characterActor->BodySize.x / 2;
  EXPECT_NEAR(enemy->GetComponent<EnemyDash>()->CalculateEndPoint({99, 0, 0}).x, 30, 0.01);
  // The offset is measured inwards from the wall, 30 - 2 = 28. On the left side, half a body is
  // kept free as well.
  EXPECT_NEAR(teleport->CalculateEndPoint(true, {2, 0, 0}).x, 28, 0.01);
  EXPECT_NEAR(teleport->CalculateEndPoint(true, {0, 0, 0}).x, 30, 0.01);
  EXPECT_NEAR(teleport->CalculateEndPoint(false, {0, 0, 0}).x, -30 + half, 0.01);
  EXPECT_NEAR(teleport->CenterPoint().y, 30 - enemy->characterActor->BodySize.y, 0.01);
}

TEST_F(RangedKits, DashesBeamsAndBulletsHurtOnceEachAndLeave) {
  const Ref<BaseEnemy> enemy = SpawnExecutors();
  const auto shoot = enemy->GetComponent<EnemyShoot>();
  const auto expectOneHit = [&](const Task<>& attack, float bonus) {
    Await(attack);
    Run(2);
    ASSERT_EQ(hits.size(), 1u);
    EXPECT_NEAR(hits[0], (1 + bonus) * Attack(enemy), 1);
    hits.clear();
    // The attack may have thrown him, and the next one needs him back in its path.
    hero->characterActor->Teleport(Vec3(-3, 0, 0));
  };
  enemy->FacingTarget({-99, 0, 0});
  Run(0.1);
  expectOneHit(shoot->ShootBeams(30, {}), shoot->config->forwardBeamsDamage);
  expectOneHit(shoot->ShootBullets(30, {}), shoot->config->machineGunDamage);
  EXPECT_TRUE(Out("Beam_3014").empty() && Out("Bullet_3014").empty());
  for (int dash = 0; dash < 7; ++dash) {
    // The target switches between -14 and 10, so each dash crosses the hero at -3.
    expectOneHit(enemy->GetComponent<EnemyDash>()->Dash({dash % 2 ? 10 : -14, 0, 0}, 0.4f, Curve::Linear(), {}),
                 shoot->config->forwardDashDamage);
  }
}

TEST_F(RangedKits, OnlyABeamFliesOnAfterItsShootersDeath) {
  const Ref<BaseEnemy> enemy = SpawnExecutors();
  const auto shoot = enemy->GetComponent<EnemyShoot>();
  Await(shoot->ShootBeams(30, {}));
  Await(shoot->ShootBullets(30, {}));
  Await(shoot->ShootProjectiles(2, 30, 1, {}));
  Kill(hero, enemy);
  // Bullets and wheels go with their owner at once, whereas the beam finishes its flight.
  EXPECT_TRUE(Out("Bullet_3014").empty() && Out("Wheel_3014").empty());
  EXPECT_EQ(Out("Beam_3014").size(), 1u);
  Run(2);
  EXPECT_TRUE(Out("Beam_3014").empty());
}

TEST_F(RangedKits, WheelsRollRoundTheRoomAndLeaveTogether) {
  const Ref<BaseEnemy> enemy = SpawnExecutors();
  const auto shoot = enemy->GetComponent<EnemyShoot>();
  Await(shoot->ShootProjectiles(2, 60, 1, {}));
  const Ref<Transform> wheel = Out("Wheel_3014").at(0);
  // The corners in the order of the wheel's round. At a speed of 60 the longest side, 57, takes
  // 0.95 seconds, which fits the 1.1 allowed for each.
  for (const Vec2& corner : {Vec2(28.5, 2), Vec2(-28.5, 2), Vec2(-28.5, 28.5), Vec2(28.5, 28.5), Vec2(28.5, 1.5)}) {
    ASSERT_TRUE(RunUntil([&] { return glm::distance(Vec2(wheel->Position()), corner) < 2; }, 1.1));
  }
  Await(shoot->ShootProjectiles(2, 60, 1, {}));
  Run(0.9);
  // Two at 0.9 seconds and none at 1.1: this pair leaves within the same short span, and nothing
  // of the earlier pair is still about.
  EXPECT_EQ(Out("Wheel_3014").size(), 2u);
  Run(0.2);
  EXPECT_TRUE(Out("Wheel_3014").empty());
}

}  // namespace
