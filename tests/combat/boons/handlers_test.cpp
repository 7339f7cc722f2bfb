/*
 * Plays the boons' abilities out in small fights and checks who is hit, how often, for how much
 * and with which status. The fixture fixes the strength of chain lightning and gathers each
 * published Damage in hits; Taken, Ticks and BoonHits filter that record by target and source. A
 * test usually places enemies at chosen distances, gains boons, lets time run and then reads the
 * record, so positions and waiting times carry much of the meaning. Boon numbers are changed
 * either in the shared data before the boon is gained or on the hero's ability afterwards, because
 * the ability exists only from then on.
 */
#include "boon_test.h"
#include "combat/boons/boon_hits.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "combat/boons/duo_and_utility_boons.h"
#include "combat/boons/elemental_boons.h"
#include "combat/boons/orbs/basic_orb.h"
#include "combat/boons/orbs/orb_controller.h"
#include "combat/status/chain_lightning_applier.h"
#include "combat/status/character_status_applier.h"
#include "domain/messages/battle_messages.h"
#include "movement/body/character_actor.h"
#include "movement/states/character_state_controller.h"
#include "movement/states/dash.h"
#include "platform/animation/figure_renderer.h"
#include "platform/draw/particle_system.h"
#include "platform/scene/scenes.h"

namespace {

using namespace BoonIds;
using enum StatusIdentifier;

/// The shipped statuses and boons in a fight, with a hero whose attack is 100.
class BoonFightTest : public BoonTest {
 protected:
  BoonFightTest() {
    // With these two numbers a chain deals 50, then 40, then 32, which the tests below count on.
    // The config member is loaded before this body runs.
    lightning->bonusDamage = 50;
    lightning->damageDecreasePercent = 20;
  }

  /// It is not pushed about.
  Ref<BaseEnemy> Foe(float x, float health = 5000, std::string key = "TargetEnemy") {
    const Ref<BaseEnemy> enemy = SpawnSturdyEnemy(x, health, std::move(key));
    enemy->SetCanKnockBack(false);
    return enemy;
  }
  /// A shield bearer who stands still, with his shield towards `facedX`.
  Ref<BaseEnemy> Guard(float x, float facedX) {
    // The template is added by the first guard of a test; later ones reuse it.
    if (!Assets::Exists("Guard")) AddTemplate("Guard", R"({"base": "1005", "Brain": null})");
    const Ref<BaseEnemy> guard = Foe(x, 5000, "Guard");
    guard->FacingTarget({facedX, 0, 0});
    Run(0.1);
    return guard;
  }
  void Gain(const std::vector<int>& ids) {
    Pick(ids);
    // Gives the new abilities their first frames before a test looks them up or strikes.
    Step(2);
  }
  /// The damage of each hit that it has taken from this kind of source.
  std::vector<float> Taken(const Ref<IAgent>& target, SourceDamage kind) const {
    std::vector<float> values;
    for (const Damage& hit : hits) {
      // Hits keep the order in which they came, so a test can compare them one by one.
      if (hit.Target == target && hit.SourceDamage == kind) values.push_back(hit.Value);
    }
    return values;
  }
  std::vector<float> Ticks(const Ref<IAgent>& target) const { return Taken(target, SourceDamageType::StatusEffect); }
  size_t BoonHits(const Ref<IAgent>& target, int boonId = 0) const {
    return Taken(target, {SourceDamageType::Boon, boonId}).size();
  }
  static bool Has(const Ref<Character>& bearer, StatusIdentifier kind) { return StatusesOf(*bearer).HasStatus(kind); }
  void DoDash() {
    // Puts the dash straight into the hero's state machine, without a key press, and waits for it
    // to play out.
    hero->characterStateController->EnqueueTransition(StateRole::Dash);
    Run(0.7);
  }
  void Chain(const Ref<IAgent>& first) {
    Await(ChainLightningApplier::ApplyChainLightningStatusEffect(hero, first, false, true));
  }

  // Filled from the moment the fixture is built, so it also holds the hits of earlier steps of the
  // same test, and counts add up over them.
  const std::deque<Damage>& hits = Listen<Damage>();

 private:
  std::shared_ptr<ChainLightningConfig> lightning = Assets::Load<ChainLightningConfig>(ChainLightningConfig::kKey);
};

// Called before the status is applied, so that the expected ticks do not depend on the shipped
// strength.
void SetStrength(int status, float baseValue) { DataLab::Require<StatusEffectData>(status)->baseValue = baseValue; }

/// Damage is rounded up, so a product that lands a hair above a whole number gives one more.
void ExpectDamage(const std::vector<float>& dealt, const std::vector<float>& expected) {
  // Stops here on a different count, since the loop would otherwise read past the end of the
  // shorter list.
  ASSERT_EQ(dealt.size(), expected.size()) << testing::PrintToString(dealt);
  for (size_t i = 0; i < dealt.size(); ++i) EXPECT_NEAR(dealt[i], expected[i], 1) << "hit " << i;
}

TEST_F(BoonFightTest, ABurnTicksAtOnceRestsInAPauseAndTakesItsFlamesAway) {
  SetStrength(StatusDataIds::FireStatus, 15);
  const auto enemy = Foe(5);
  Gain({_27_Fire_Strike_Boon});
  Hit(hero, enemy, 1);
  ExpectDamage(Ticks(enemy), {15});
  // With time at a standstill, a hundred frames must not bring another tick.
  Clock::SetTimeScale(0);
  Step(100);
  EXPECT_EQ(Ticks(enemy).size(), 1);
  EXPECT_TRUE(enemy->GetTransform().Find("VFX_Status_Burn"));
  Clock::SetTimeScale(1);
  Run(1.2);
  // The tick at once and two more within 1.2 seconds; the time spent in the pause adds none.
  EXPECT_EQ(Ticks(enemy).size(), 3);
  Run(2);
  EXPECT_FALSE(Has(enemy, Fire));
  EXPECT_FALSE(enemy->GetTransform().Find("VFX_Status_Burn"));
}

TEST_F(BoonFightTest, FireBoonsQuickenAndRaiseTheBurn) {
  SetStrength(StatusDataIds::FireStatus, 15);
  const auto enemy = Foe(5);
  Gain({_34_FinalFlame, _36BurningUp, _39FireTechnique, _63FireColdDuo});
  // Set before the burn begins, so its ticks come every 0.2 seconds: four of them by the time of
  // the check.
  FindAbility<BurningUp36Ability>(hero)->NewIntervalTime = 0.2f;
  FindAbility<FinalFlame34Ability>(hero)->DamageIntervalTimeIncrease = 200;
  FindAbility<FireColdDuo63Ability>(hero)->FireDamageIncrease = 100;
  Afflict(hero, enemy, DamageType::Fire);
  Afflict(hero, enemy, DamageType::Cold);
  Run(0.5);
  enemy->vitals->SetHealth(500);
  Run(0.2);
  // The first tick lands before the cold and stays at 15. The next two are doubled by the duo's
  // 100 percent. The fourth falls after health has dropped to a tenth and comes to three times the
  // base.
  ExpectDamage(Ticks(enemy), {15, 30, 30, 45});
  enemy->vitals->SetHealth(5000);
  // The waits add up to the interval plus 0.1 seconds, so exactly one hit is due.
  Run(FindAbility<FireTechnique39Ability>(hero)->IntervalDuration - 0.6);
  EXPECT_EQ(BoonHits(enemy), 1);
}

TEST_F(BoonFightTest, PoisonGrowsToItsRaisedLimitAndShocksOnce) {
  SetStrength(StatusDataIds::PoisonStatus, 10);
  const auto poison = DataLab::Require<StatusEffectData>(StatusDataIds::PoisonStatus);
  const auto enemy = Foe(5);
  Gain({_47PoisonShock, _49PoisonLast, _50Overdose});
  // Twenty doses are meant to go past the limit, so that the second tick shows where the stacks
  // stop.
  for (int i = 0; i < 20; ++i) Afflict(hero, enemy, DamageType::Poison);
  EXPECT_GT(StatusesOf(*enemy).effects().at(0)->duration, poison->duration);
  Run(1.1);
  // The first tick comes with the first dose, while there is one stack. The second has the full
  // stack: a limit of 5 raised by 3 would give 80.
  ExpectDamage(Ticks(enemy),
               {10, 10.0f * (poison->maxStack + FindAbility<Overdose50Ability>(hero)->MaxStacksIncrease)});
  EXPECT_EQ(BoonHits(enemy, _47PoisonShock), 1);
}

TEST_F(BoonFightTest, ASlowThatReplacesAnotherHoldsUntilItExpires) {
  SetStrength(StatusDataIds::SlowStatus, 30);
  const auto enemy = Foe(5);
  Gain({_40FrostBite, _42IntenalWinter});
  // Makes the second cold take the place of the first instead of being turned away, which is the
  // case under test.
  DataLab::Require<StatusEffectData>(StatusDataIds::SlowStatus)->nonStackingBehaviour =
      NonStackingBehaviour::TakeNewest;
  SetStat(hero, AttributeType::FreezeAffectPercent, 20);
  Afflict(hero, enemy, DamageType::Cold);
  Afflict(hero, enemy, DamageType::Cold);
  Run(3.2);
  // The slow of 30 and the hero's 20 add up to 50 percent for movement. The animation beside it
  // takes the 30 alone and runs at 0.7.
  EXPECT_FLOAT_EQ(enemy->characterActor->timeScale, 0.5);
  EXPECT_FLOAT_EQ(enemy->skeletonAnimation->figure.timeScale, 0.7);
  EXPECT_GT(BoonHits(enemy), 0);
  EXPECT_EQ(enemy->meshRenderer->material.GetFloat("_AddColorFade"), 1);
  // Long enough for the newer slow to run out too; tint, movement and animation all have to return
  // to normal.
  Run(4);
  EXPECT_EQ(enemy->meshRenderer->material.GetFloat("_AddColorFade"), 0);
  EXPECT_EQ(enemy->characterActor->timeScale, 1);
  EXPECT_EQ(enemy->skeletonAnimation->figure.timeScale, 1);
}

TEST_F(BoonFightTest, TheLatestBleedSetsEveryTickAndCleaningSparesTheHeal) {
  const auto first = Foe(5), second = Foe(9);
  first->statusApplier->ApplyBleedStatusEffect(hero, {100, DamageType::Bleed, hero, first, {}}, 1, 5);
  second->statusApplier->ApplyBleedStatusEffect(hero, {40, DamageType::Bleed, hero, second, {}}, 1, 5);
  Run(0.6);
  // The second enemy's bleed of 40 came later and sets the next tick of the first enemy as well,
  // although his own began at 100.
  ExpectDamage(Ticks(first), {100, 40});
  first->vitals->SetHealth(1000);
  first->statusApplier->ApplyHealStatusEffect1501(second);
  first->statusApplier->CleanEffect();
  // Locked after the cleaning, so the fire cannot take hold. A burn, or a bleed that had survived,
  // would eat into the healing and miss the 1400.
  StatusesOf(*first).LockStatus = true;
  Afflict(hero, first, DamageType::Fire);
  Run(1.1);
  EXPECT_EQ(first->vitals->Health, 1400);
}

TEST_F(BoonFightTest, LightningJumpsToTheNearestAndWeakens) {
  // From the first enemy at 10, the one at 16 is 6 away and the one at 3 is 7 away, so the chain
  // goes to 16 and on to 22. The list follows the order of the jumps, with the passed-over enemy
  // last.
  const std::vector foes{Foe(10), Foe(16), Foe(22), Foe(3)};
  Chain(foes[0]);
  ExpectDamage(Ticks(foes[0]), {50});
  ExpectDamage(Ticks(foes[1]), {40});
  ExpectDamage(Ticks(foes[2]), {32});
  ExpectDamage(Ticks(foes[3]), {});

  Gain({_54Overcharge, _57ThunderStrike, _58DoubleThunder, _62FireLightningDuo, _65PoisonLightningDuo});
  // Chances of 100 take the luck out of the abilities, so the hits can be counted.
  FindAbility<ThunderStrike57Ability>(hero)->ThunderstruckChance = 100;
  FindAbility<DoubleThunder58Ability>(hero)->DoubleThunderChance = 100;
  FindAbility<FireLightningDuo62Ability>(hero)->BurnChance = 100;
  FindAbility<PoisonLightningDuo65Ability>(hero)->PoisonChance = 100;
  // No first enemy is given, so the chain finds its own start and this time takes in the one at 3
  // as well.
  Chain({});
  foes[2]->Owner().Destroy();  // with its second thunder still to come
  Run(0.2);
  EXPECT_EQ(BoonHits(foes[2], _57ThunderStrike), 1);
  EXPECT_EQ(BoonHits(foes[3], _57ThunderStrike), 2);
  EXPECT_TRUE(Has(foes[1], Fire) && Has(foes[1], Poison));
}

TEST_F(BoonFightTest, NeitherLightningNorASpiritIsSpentOnTheDead) {
  DataLab::Require<SpiritBoon>(_29_FireSpirit)->baseOrbCount = 1;
  const auto dead = Foe(7), alive = Foe(14);
  Kill(hero, dead);
  Chain(dead);
  // The full 50 and not 40: the dead enemy does not use up the first link of the chain.
  ExpectDamage(Ticks(alive), {50});
  Gain({_29_FireSpirit});
  Run(0.5);
  // An orb that had struck would be switched off for its cooldown.
  EXPECT_TRUE(hero->orbController->GetPlaces().at(0)->Orb->Owner().IsActive());
}

TEST_F(BoonFightTest, TheLightningStrikeChainsFromASwing) {
  Foe(3);
  const auto outOfReach = Foe(13);
  Gain({_26_Lightning_Strike});
  TapKey(Control::J);
  Run(1);
  // The swing cannot reach 13. The 40 is the second link of a chain that began with 50 on the
  // enemy at 3.
  ExpectDamage(Ticks(outOfReach), {40});
}

TEST_F(BoonFightTest, AShieldThatFacesTheHeroStopsLightning) {
  const auto guard = Foe(6), behind = Foe(10);
  guard->hasShieldBlock = true;
  guard->FacingTarget(hero->MidPosition());
  Run(0.1);
  Chain(guard);
  // The shield takes the lightning without damage and also ends the chain, so the enemy behind is
  // spared.
  EXPECT_TRUE(hits.empty());
}

TEST_F(BoonFightTest, DashBoonsStrikeOnceHoweverOftenTheyArePicked) {
  const auto atStart = Foe(-4), onTheWay = Foe(6.4), atEnd = Foe(15);
  // Each boon is picked twice; a handler that signed up again each time would double the hits
  // below.
  for (int i = 0; i < 2; ++i) Gain({_20__FireDash, _22_ColdDash, _23__PoisonDash, _67DoubleDash});
  DoDash();
  EXPECT_TRUE(Has(atStart, Poison) && Has(onTheWay, Fire) && Has(atEnd, Slow));
  EXPECT_EQ(BoonHits(atStart), 1);
  EXPECT_EQ(BoonHits(atEnd), 1);
  // The hero passes through his own fire, cold and poison without catching them.
  EXPECT_TRUE(StatusesOf(*hero).effects().empty());
  // Picking the double dash twice still leaves two dashes in the air, not three.
  EXPECT_EQ(hero->dash->availableNotGroundedDashes, 2);

  const auto far = Foe(34);
  Gain({_21_LightningDash});
  Run(0.5);
  atEnd->Owner().Destroy();
  DoDash();
  EXPECT_EQ(Ticks(far).size(), 1);
}

TEST_F(BoonFightTest, ExplosionsSpreadFromThoseWhoDieAfflicted) {
  // The distances decide who is reached: 13 is 7 from the first enemy, while 31 is 11 from him but
  // 8 from the weak one. The weak one has so little health that the first explosion kills him.
  const auto first = Foe(20), weak = Foe(23, 10), left = Foe(13), right = Foe(31), unlit = Foe(11, 10);
  Gain({_33_FireExplode});
  // He dies without burning, so nothing may explode, although the left enemy stands just 2 away.
  Kill(hero, unlit);
  EXPECT_EQ(BoonHits(left, _33_FireExplode), 0);
  for (const auto& enemy : {first, weak}) {
    // A burn ticks at once and would kill the weak enemy before his turn. The hold lasts to the
    // end of this pass of the loop.
    const Immunity::Hold immune = enemy->vitals->takeNoDamage.Begin();
    Afflict(hero, enemy, DamageType::Fire);
  }
  Kill(hero, first);
  EXPECT_EQ(BoonHits(left, _33_FireExplode), 1);
  EXPECT_EQ(BoonHits(right, _33_FireExplode), 1);  // from the weak one, inside the first explosion
  EXPECT_TRUE(Has(left, Fire));
  Run(0.1);
  const auto isBurst = [](const Ref<ParticleSystem>& effect) { return effect->Owner().name == "VFX_FireExplosion"; };
  // One for each enemy that either explosion reaches, the fallen included.
  EXPECT_EQ(std::ranges::count_if(Scenes::FindComponents<ParticleSystem>(), isBurst), 4 + 3);

  Gain({_48PoisonExplosion});
  const auto neighbour = Foe(33);
  Afflict(hero, left, DamageType::Poison);
  Afflict(hero, right, DamageType::Poison);
  Kill({}, left);  // nobody's kill
  Kill(hero, right);
  Run(0.8);
  EXPECT_EQ(BoonHits(neighbour, _48PoisonExplosion), 1);
  EXPECT_EQ(StatusesOf(*neighbour).GetStatusEffects({}, Poison).at(0)->stack.Value(), 2);
}

TEST_F(BoonFightTest, ShieldsKeepOffTheAfflictionsOfDashes) {
  // The hero starts at 0, so a shield towards 0 faces the dash, while one towards 99 or -99 turns
  // its back on it. Each affliction gets one guard of either kind: poison at the start, fire on
  // the way, cold at the end.
  const auto atStart = Guard(-3, 0), facing = Guard(5, 0), turned = Guard(8, 99), atEnd = Guard(16, 0);
  const auto openAtStart = Guard(-4, -99), openAtEnd = Guard(15, 99);
  Gain({_20__FireDash, _22_ColdDash, _23__PoisonDash});
  DoDash();
  EXPECT_TRUE(Has(openAtStart, Poison) && Has(turned, Fire) && Has(openAtEnd, Slow));
  EXPECT_FALSE(Has(atStart, Poison));
  EXPECT_FALSE(Has(facing, Fire));
  EXPECT_FALSE(Has(atEnd, Slow));
}

TEST_F(BoonFightTest, ShieldsKeepOffTheExplosionsThatTheyFace) {
  // Both have their backs to the hero, so only the side of the blast tells them apart.
  const auto facing = Guard(26, 99), turned = Guard(34, 99), burning = Foe(30);
  // These two are for the reflex, which spreads from the hero: the one at 4 holds his shield
  // towards him, the one at 6 has his back to him.
  const auto nearFacing = Guard(4, 0), nearTurned = Guard(6, 99);
  Gain({_33_FireExplode, _37FlammableCoating});
  Afflict(hero, burning, DamageType::Fire);
  Kill(hero, burning);
  EXPECT_EQ(BoonHits(facing, _33_FireExplode), 0);
  EXPECT_EQ(BoonHits(turned, _33_FireExplode), 1);

  // The hit has to land for the reflex to answer.
  SetStat(hero, AttributeType::DodgeChance, 0);
  Hit(facing, hero, 10);
  Run(0.1);
  EXPECT_TRUE(Has(turned, Fire) && Has(nearTurned, Fire));
  EXPECT_FALSE(Has(facing, Fire) || Has(nearFacing, Fire));
}

TEST_F(BoonFightTest, DeepFreezeShattersOnlyWhatIsSlowedAndCanDie) {
  // Only the first meets all the conditions. Each of the others lacks one: the cold, being no
  // boss, health that is not locked, or being without a shield of virtual health.
  const auto slowed = Foe(5), warm = Foe(9), boss = Foe(13), locked = Foe(17), shielded = Foe(21);
  Gain({_43DeepFreeze});
  boss->enemyType = EnemyType::Boss;
  locked->vitals->IsLockHealth = true;
  shielded->vitals->AddVirtualHealth(1e7);
  for (const auto& enemy : {slowed, warm, boss, locked, shielded}) {
    if (enemy != warm) Afflict(hero, enemy, DamageType::Cold);
    // 100 of 5000 is low enough to shatter, while the hit of 1 that follows could not kill by
    // itself.
    enemy->vitals->SetHealth(100);
    Hit(hero, enemy, 1);
    EXPECT_EQ(enemy->vitals->IsDead, enemy == slowed);
  }
}

TEST_F(BoonFightTest, ReflexesAnswerAHitThatIsNotDodged) {
  const auto enemy = Foe(4);
  Gain({_37FlammableCoating, _44FrozenTouch, _53PoisonReflex});
  // Makes the dodge certain, so none of the three reflexes may answer; the second round sets it to
  // 0 and all three must.
  SetStat(hero, AttributeType::DodgeChance, 101);
  Hit(enemy, hero, 10);
  Run(0.5);
  EXPECT_EQ(enemy->vitals->Health, 5000);
  SetStat(hero, AttributeType::DodgeChance, 0);
  Hit(enemy, hero, 10);
  Run(0.5);
  for (const int id : {_37FlammableCoating, _44FrozenTouch, _53PoisonReflex}) EXPECT_EQ(BoonHits(enemy, id), 1) << id;
  EXPECT_TRUE(Has(enemy, Fire) && Has(enemy, Slow) && Has(enemy, Poison));
  // He stands in the poison that his own reflex lets out and must not catch it.
  EXPECT_FALSE(Has(hero, Poison));
}

TEST_F(BoonFightTest, LightningAnswersAHitAndGreetsEachEnemyOnce) {
  const auto present = Foe(6);
  Gain({_55LightningReflex, _60ShockingThunder});
  // Arrives after the boon was picked, so the greeting has to work for newcomers as well as for
  // those already there.
  const auto late = Foe(60);
  Hit(present, hero, 10);
  Run(0.8);
  EXPECT_EQ(Ticks(present).size(), 2);
  EXPECT_EQ(BoonHits(present, _60ShockingThunder), 1);
  EXPECT_EQ(BoonHits(late, _60ShockingThunder), 1);
  present->Owner().Destroy();  // before the third chain
  // Nothing is compared here; the third chain just has to cope with its target being gone.
  Run(1);
}

TEST_F(BoonFightTest, LightningGoesOnFromWhereItsEnemyVanished) {
  const auto bomber = Foe(13);
  const auto beyond = Foe(22);  // out of the reflex's own reach
  Gain({_55LightningReflex});
  Hit(bomber, hero, 10);
  Run(0.8);
  // Switched off rather than destroyed, so the object still exists but is no longer a target.
  bomber->Owner().SetActive(false);  // before the third chain
  Run(0.5);
  EXPECT_EQ(Ticks(bomber).size(), 2);
  // Two chains pass through the bomber. The third starts from the place where he stood and reaches
  // the enemy 9 further on, who therefore counts one more.
  EXPECT_EQ(Ticks(beyond).size(), 3);
}

TEST_F(BoonFightTest, SpeedBurstsAreRenewedAndEnd) {
  const float usual = hero->attributes->GetMoveSpeed();
  const auto isFaster = [&] { return hero->attributes->GetMoveSpeed() > usual; };
  Gain({_56LightningSpeed});
  const float duration = FindAbility<LightningSpeed56Ability>(hero)->Duration;
  Run(1);
  Bus::Publish(OnRoomStarted{});
  // By now the burst is 0.8 seconds past its first end, so the hero is fast only if the new room
  // renewed it.
  Run(duration - 0.2);
  EXPECT_TRUE(isFaster());
  // Ends 0.2 seconds after the renewed burst, so the check below finds the usual speed, and also
  // shows that gaining _72Runaway gives none before a dash.
  Run(0.4);
  Gain({_72Runaway});
  EXPECT_FALSE(isFaster());
  DoDash();
  EXPECT_TRUE(isFaster());
  Run(FindAbility<Runaway72Ability>(hero)->Duration);
  EXPECT_FALSE(isFaster());
}

TEST_F(BoonFightTest, DuosGiveOneCloudALifeAndHealOnKills) {
  const auto bearer = Foe(20), bystander = Foe(22);
  Gain({_61PoisonFireDuo, _64PoisonColdDuo});
  const auto duo = FindAbility<PoisonFireDuo61Ability>(hero);
  duo->IntervalTime = 0.5;
  duo->Duration = 1.3;
  for (int i = 0; i < 2; ++i) {
    Afflict(hero, bearer, DamageType::Fire);
    Afflict(hero, bearer, DamageType::Poison);
    Run(2);
    // A cloud of 1.3 seconds that strikes every 0.5 gives three hits. The count is still 3 after
    // the second round, since one bearer leaves one cloud in his life.
    EXPECT_EQ(BoonHits(bystander), 3);
  }
  // Health has to be below the maximum for the healing to show.
  hero->vitals->SetHealth(100);
  FindAbility<PoisonColdDuo64Ability>(hero)->HealingChance = 100;
  Kill(hero, bearer);
  EXPECT_GT(hero->vitals->Health, 100);
}

TEST_F(BoonFightTest, OrbsAppearInTurnAndSpreadRoundTheHero) {
  OrbController& ring = *hero->orbController;
  Gain({_29_FireSpirit, _30_IceSpirit});
  Run(0.1);
  // One orb of each boon so far; the second pair follows within the next half second.
  EXPECT_EQ(ring.GetPlaces().size(), 2);
  Run(0.5);
  ASSERT_EQ(ring.GetPlaces().size(), 4);
  for (int i = 0; i < 4; ++i) {
    const OrbPlaceholder& place = *ring.GetPlaces()[i];
    // The remainder closes the ring, so the last place is also compared with the first.
    EXPECT_NE(place.OrbType, ring.GetPlaces()[(i + 1) % 4]->OrbType);
    const Vec3 offset = place.Orb->GetTransform().Position() - hero->MidPosition();
    // Four places are 90 degrees apart and turn with the clock. At time 0, place 0 would be one
    // radius to the right of the hero and place 2 one radius to the left.
    EXPECT_NEAR(offset.x, ring.orbRadius * std::cos(glm::radians(90.0f * i + ring.orbitSpeed * Clock::Time())), 0.05);
  }
  Gain({_52AddDosage});
  EXPECT_EQ(ring.GetPlaces().size(), 6);
  hero->Owner().Destroy();
  // The orbs have to get through the following frames without the hero they circle.
  Run(0.5);
}

TEST_F(BoonFightTest, AHuntingOrbBurnsRestsAndReturns) {
  DataLab::Require<SpiritBoon>(_29_FireSpirit)->baseOrbCount = 1;
  const auto enemy = Foe(10);
  Gain({_29_FireSpirit});
  Run(0.3);
  // Adds 20 percent to the orb's hit, hence the 1.2 below. With an attack of 100, an orb of 50
  // percent would deal 60.
  SetStat(hero, AttributeType::SpiritDamageBonus, 20);
  Gain({_59ElectricGuides, _38SolarGenesis});
  FindAbility<SolarGenesis38Ability>(hero)->DecreaseSpiritCooldown = 50;
  // The tests below follow this one object, so it must be the same orb that comes back and not a
  // new one.
  const SceneObject& orb = hero->orbController->GetPlaces().at(0)->Orb->Owner();
  // The orb switches itself off when it has struck and rests for its cooldown.
  ASSERT_TRUE(RunUntil([&] { return !orb.IsActive(); }, 1));
  const auto boon = DataLab::Require<SpiritBoon>(_29_FireSpirit);
  ExpectDamage(Taken(enemy, {SourceDamageType::Boon, _29_FireSpirit}), {1.2f * boon->orbDamagePercentage});
  EXPECT_TRUE(Has(enemy, Fire));
  // The decrease of 50 halves the cooldown. The orb must still be gone 0.1 seconds before that and
  // back within the next 0.2, which pins the time from both sides.
  EXPECT_FALSE(RunUntil([&] { return orb.IsActive(); }, boon->orbCooldown / 2 - 0.1));
  EXPECT_TRUE(RunUntil([&] { return orb.IsActive(); }, 0.2));

  Run(0.1);
  EXPECT_TRUE(orb.IsActive());
  enemy->LeaveField();
  EXPECT_TRUE(RunUntil([&] { return !orb.IsActive(); }, 0.05)) << "it would follow him through the wall";
  Kill(enemy, hero);
  // Long enough for a rest to end; while the hero is dead the orb stays away, and ReInitialize
  // then brings it back at once.
  Run(4);
  EXPECT_FALSE(orb.IsActive());
  hero->ReInitialize();
  EXPECT_TRUE(orb.IsActive());
}

TEST_F(BoonFightTest, AnOrbBouncesOnWithFallingDamage) {
  const auto boon = DataLab::Require<SpiritBoon>(_30_IceSpirit);
  boon->baseOrbCount = 1;
  boon->orbDamagePercentage = 100;
  DataLab::Require<ColdLightningDuo66>(_66ColdLightningDuo)->damageDecrease = 20;
  const std::vector foes{Foe(9), Foe(12), Foe(15), Foe(18), Foe(21)};
  Gain({_59ElectricGuides, _66ColdLightningDuo, _30_IceSpirit});
  Run(2.5);
  std::vector<float> dealt;
  for (const Damage& hit : hits) dealt.push_back(hit.Value);
  // Each bounce keeps 80 percent of the last: 100, 80, 64 and 51.2, which is rounded up to 52.
  // Five enemies stand in line, so the end comes from the limit on bounces and not from a lack of
  // targets.
  ExpectDamage(dealt, {100, 80, 64, 52});
  EXPECT_EQ(std::ranges::count_if(foes, [](const auto& foe) { return Has(foe, Slow); }), 4);
  const OrbPlaceholder& place = *hero->orbController->GetPlaces().at(0);
  // After its last bounce the orb hangs on its own place in the ring again.
  EXPECT_TRUE(place.Orb->GetTransform().IsChildOf(place.GetTransform()));
}

TEST_F(BoonFightTest, AnOrbBouncesOnFromWhereItsTargetVanished) {
  DataLab::Require<SpiritBoon>(_30_IceSpirit)->baseOrbCount = 1;
  const auto duo = DataLab::Require<ColdLightningDuo66>(_66ColdLightningDuo);
  duo->rangeDetection = 11;
  duo->moveSpeed = 10;
  // The enemies are 10 apart and the orb looks 11 far, so the last one is out of reach from the
  // first but within reach of where the bomber stood.
  const auto first = Foe(9), bomber = Foe(19), beyond = Foe(29);
  Gain({_59ElectricGuides, _66ColdLightningDuo, _30_IceSpirit});
  ASSERT_TRUE(RunUntil([&] { return BoonHits(first, _30_IceSpirit) > 0; }));
  // At a speed of 10 the orb has covered about half the way to the bomber when he vanishes.
  Run(0.5);
  bomber->Owner().SetActive(false);
  Run(3);
  EXPECT_FALSE(Has(bomber, Slow));
  EXPECT_EQ(BoonHits(bomber), 0);
  EXPECT_EQ(BoonHits(beyond), 1);
}

TEST_F(BoonFightTest, AShieldEndsABounceAndALostOrbIsReplacedAtRevival) {
  DataLab::Require<SpiritBoon>(_30_IceSpirit)->baseOrbCount = 1;
  const auto first = Foe(9), guard = Foe(14);
  guard->hasShieldBlock = true;
  guard->FacingTarget(hero->MidPosition());
  Gain({_59ElectricGuides, _66ColdLightningDuo, _30_IceSpirit});
  Run(1.5);
  EXPECT_TRUE(Has(first, Slow));
  EXPECT_FALSE(Has(guard, Slow));
  // The shield is hit once, which ends the bounce but costs the guard next to no health.
  EXPECT_EQ(BoonHits(guard), 1);
  EXPECT_NEAR(guard->vitals->Health, 5000, 1);

  const OrbPlaceholder& place = *hero->orbController->GetPlaces().at(0);
  place.Orb->Owner().Destroy();
  Kill(first, hero);
  Step(2);
  // The destroyed orb leaves its place empty while the hero is dead.
  ASSERT_FALSE(place.Orb);
  hero->ReInitialize();
  Step(3);
  EXPECT_TRUE(place.Orb);
  // The revival fills the old place instead of adding a second one.
  EXPECT_EQ(hero->orbController->GetOrbCount(OrbType::Ice), 1);
}

TEST_F(BoonFightTest, WithSnowStormEveryKindOfOrbExplodes) {
  const auto near = Foe(7), beside = Foe(11);
  Gain({_45SnowStorm, _59ElectricGuides});
  // Subscribed before the orbs are made, so the numbers are in place from the start. The cooldown
  // of 9 keeps the basic orb from striking a second time within the 2 seconds.
  Bus::Subscribe<OrbCreated>([](const OrbCreated& created) {
    if (const auto basic = created.orb.As<BasicOrb>()) basic->DmgPercent = 25, basic->Cooldown = 9;
  });
  for (const OrbType type : EnumValues<OrbType>()) hero->orbController->Initialize(type, 1);
  Run(2);
  EXPECT_EQ(BoonHits(beside, _45SnowStorm), 4);
  // The basic orb's damage is booked under its own source and not under the boon, so it is counted
  // apart from the four above.
  ExpectDamage(Taken(beside, {SourceDamageType::RunePassive, BasicOrb::ID}), {25});
  EXPECT_TRUE(Has(beside, Fire) && Has(beside, Slow) && Has(beside, Poison));
}

}  // namespace
