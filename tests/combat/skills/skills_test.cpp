/*
 * Plays whole skill casts with simulated keys and frames, then reads rage, damage messages, enemy
 * health and the hero's model to judge them. The helpers build on each other: a hero must be
 * chosen first, because that sets the hero and skill manager which casting, tapping and the typed
 * skill lookup use. Damage messages gather in one list for the length of a test, so hit counts are
 * running totals across casts. Tests that change heroes destroy the old one themselves before
 * choosing the next.
 */
#include <gmock/gmock.h>

#include "combat/skills/active_skill_manager.h"
#include "combat/skills/hero_passive_skill.h"
#include "combat/skills/reward_burst_skill.h"
#include "combat/skills/straight_bullet_skills.h"
#include "combat/skills/teleport_strike_skill.h"
#include "combat/skills/transformation_skill.h"
#include "combat/status/character_status_applier.h"
#include "config/heroes/hero_upgrade_table.h"
#include "config/setup/game_setup.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/combat_messages.h"
#include "domain/records/hero_record.h"
#include "domain/records/mastery_record.h"
#include "domain/run/battle_data.h"
#include "movement/states/character_state_controller.h"
#include "platform/animation/figure_renderer.h"
#include "platform/assets/instantiate.h"
#include "support/battle_test.h"

namespace {

/// A shipped hero with his shipped skill, cast by the keyboard.
class SkillsTest : public BattleTest {
 protected:
  // The run data goes into the scope before any hero is instantiated from that scope.
  SkillsTest() { scope->RegisterInstance(Ref<BattleData>(run)); }

  // The selection and skill tree are written to the player data before the hero is instantiated
  // and initialized. Critical chance is set to zero so that damage does not vary by luck between
  // runs.
  void Choose(int heroId, int skillTree = 0, const std::string& key = "Hero_Sword") {
    PlayerData::Manager().HeroRoammingData->HeroSelected = heroId;
    PlayerData::Manager().HeroRoammingData->GetHeroUserData(heroId).SkillTree = skillTree;
    hero = Instantiate<Hero>(key, {.scope = scope.get()});
    hero->GetHeroDataConfiguration().HeroId = heroId;
    hero->Initialize();
    hero->attributes->Initialize();
    hero->vitals->Initialize();
    SetStat(hero, AttributeType::CriticalChance, 0);
    hero->passiveSkill->SetData(hero->vitals, hero->attributes);
    manager = hero->activeSkillManager;
    // A short run lets the new hero settle before a test presses keys.
    Run(0.1);
  }
  // For the skill key, the transition is requested again before every 0.02 s step, so a cast is
  // not lost when the hero cannot change state on the first one. A tap of 0.6 s makes about 30
  // requests.
  void Tap(Control key, double seconds) {
    TapKey(key);
    for (double time = 0; time < seconds; time += 0.02) {
      if (key == Control::L) hero->characterStateController->EnqueueTransition(StateRole::ActiveSkill);
      Run(0.02);
    }
  }
  // Fills the rage bar first, so each call can cast whatever the last one spent. Hero8Skill also
  // has its target search run before the key is pressed.
  void Cast(double seconds = 1.2) {
    manager->ResetRage(100);
    if (const auto strike = Skill<Hero8Skill>()) strike->GetEnemyInRanged(*hero);
    Tap(Control::L, seconds);
  }
  // Gives null when the active skill is of another kind, which Cast relies on to recognise
  // Hero8Skill. Tests that use the result directly must have chosen the matching hero.
  template <class Kind>
  std::shared_ptr<Kind> Skill() const {
    return std::dynamic_pointer_cast<Kind>(manager->ActiveSkill());
  }
  // Counts since the start of the test, not since the last cast.
  int Hits(SourceDamageType kind) const { return CountHits(hits, kind); }

  std::shared_ptr<BattleData> run = std::make_shared<BattleData>();
  const std::deque<Damage>& hits = Listen<Damage>();
  Ref<Hero> hero;
  Ref<ActiveSkillManager> manager;
};

// What one cast is expected to do. For example, {3, 5, 8, Slow} means five skill hits, a Slow on
// the enemy and a loss of at least eight times the hero's attack.
struct Case {
  int heroId;
  int skillHits;
  float leastFactor;  // of the hero's attack, which the cast and one swing take from the enemy between them
  std::optional<StatusIdentifier> status;
};

class EachSkillTest : public SkillsTest, public testing::WithParamInterface<Case> {};

TEST_P(EachSkillTest, SpendsTheRageAndTellsOnAnEnemy) {
  const Case& skill = GetParam();
  Choose(skill.heroId);
  const auto enemy = SpawnSturdyEnemy(5);
  const auto& finished = Listen<OnFinishActiveSkill>();
  Cast();
  // The skill of hero 9 is a form that lasts while rage remains, so its bar need only have begun
  // to fall. The others must have spent nearly all of it.
  EXPECT_LT(manager->Rage(), skill.heroId == 9 ? manager->RageRequired() : 60);
  // Checked before the swing and the long wait, while the status is still on the enemy.
  if (skill.status) EXPECT_TRUE(enemy->statusApplier->HasStatusEffect(*skill.status));
  Tap(Control::J, 0.6);
  EXPECT_EQ(Hits(SourceDamageType::ActiveSkill), skill.skillHits);
  // The sturdy enemy starts with 1e6 health, so the difference is all the damage taken so far, by
  // whatever source.
  EXPECT_GE(1e6f - enemy->vitals->Health, skill.leastFactor * hero->attributes->GetAttack());

  // Long enough for the lasting skills to run out. After that the cast must have finished exactly
  // once and left neither an attack bonus nor an effect object on the hero.
  Run(17);
  EXPECT_EQ(finished.size(), 1);
  EXPECT_FALSE(manager->IsActiveSkill);
  EXPECT_EQ(hero->attributes->GetAttackBoon_NormalAttack(), hero->attributes->GetAttack());
  for (const auto& child : hero->GetTransform().Children()) EXPECT_FALSE(child->Owner().name.starts_with("VFX"));
}

INSTANTIATE_TEST_SUITE_P(Shipped, EachSkillTest,
                         testing::Values(Case{0, 1, 4}, Case{1, 1, 4, StatusIdentifier::Poison},
                                         Case{2, 1, 6, StatusIdentifier::Fire}, Case{3, 5, 8, StatusIdentifier::Slow},
                                         Case{4, 4, 7}, Case{5, 0, 0.7f}, Case{6, 1, 5}, Case{7, 0, 0.75f},
                                         Case{8, 0, 5}, Case{9, 1, 1.1f}));

// No rage is set between the two requests, so the enemy's arrival is the only thing that can turn
// the refusal into a cast.
TEST_F(SkillsTest, AStrikeWithNobodyNearIsNotCast) {
  Choose(8);
  EXPECT_FALSE(manager->RequestCast());
  SpawnEnemy(5);
  EXPECT_TRUE(manager->RequestCast());
}

// No hero is chosen, so an empty reference is passed and the bonus has to come from the player
// data and the table. With IsBootMastery set it must equal the table's figure for level 1, neither
// dropped nor counted twice.
TEST_F(SkillsTest, AMasteryBoostThatRunsOutInMidRunStillCounts) {
  constexpr MasteryType kMastery = MasteryType::IncrementSkillDamageLevel;
  Player().MasteryRoamingData->GetMasteryItemUserData(kMastery).Level = 1;
  GameSetup::Instance()->IsBootMastery = true;
  EXPECT_EQ(ActiveSkill::GetBonusDamageMastery(hero), Table<MasteryScriptableObject>().GetStat(kMastery, 1));
}

TEST_F(SkillsTest, TheLevelMasteryRaisesEverySkill) {
  // A reference into the player data, so the lambda below changes the level that the next hero
  // will read.
  int& focus = Player().MasteryRoamingData->GetMasteryItemUserData(MasteryType::IncrementSkillDamageLevel).Level;
  for (int heroId = 0; heroId < 10; ++heroId) {
    // Plays one cast and one swing at the given mastery level and returns the health lost. Both
    // actors are destroyed at the end, or the next round would meet a second enemy on the same
    // spot.
    const auto damage = [&](int level) {
      focus = level;
      Choose(heroId);
      hero->attributes->AddLevel(19);
      const auto enemy = SpawnSturdyEnemy(5);
      Cast();
      Tap(Control::J, 0.6);
      const float dealt = 1e6f - enemy->vitals->Health;
      enemy->Owner().DestroyNow();
      hero->Owner().DestroyNow();
      return dealt;
    };
    // Measured in its own statement, so that the run without mastery is complete before the level
    // is raised.
    const float plain = damage(0);
    EXPECT_GT(damage(20), 2 * plain) << heroId;
  }
}

TEST_F(SkillsTest, RageComesFromOwnHitsAndOnlyABuffOverfillsTheBar) {
  Choose(1);
  const auto enemy = SpawnSturdyEnemy(4);
  // One hit earns 50 rage, and 30 percent more makes the 65 expected below.
  SetStat(hero, AttributeType::RageIncreasePercent, 30);
  Tap(Control::J, 0.6);
  EXPECT_EQ(manager->Rage(), 65);
  // Here the enemy is the attacker, so the hero earns nothing. The skill key then does nothing
  // either, since 65 does not fill the bar.
  Bus::Publish(AttackHit{enemy, hero});
  Tap(Control::L, 1.2);
  EXPECT_EQ(manager->Rage(), 65);
  EXPECT_EQ(Hits(SourceDamageType::ActiveSkill), 0);

  // A buff is added without a cap: 65 + 1000 = 1065. The next hit by the hero goes through the
  // capped path, which brings the rage down to 1000 instead of adding to it.
  manager->BuffRage(1000);
  EXPECT_EQ(manager->Rage(), 1065);
  Bus::Publish(AttackHit{hero, enemy, true});
  EXPECT_EQ(manager->Rage(), 1000);
}

// The attack key throws the weapon with this prefab. The throw must leave a full bar untouched,
// while a real cast afterwards empties it.
TEST_F(SkillsTest, AThrowIsNoCast) {
  ExpectError("does without one");
  Choose(2, 0, "Hero_Shuriken");
  manager->ResetRage(100);
  Tap(Control::J, 0.6);
  EXPECT_TRUE(manager->IsFullRage());
  Cast();
  EXPECT_EQ(manager->Rage(), 0);
}

TEST_F(SkillsTest, AFailedCastDoesNotBlockTheNext) {
  Choose(2);
  SpawnSturdyEnemy(8);
  // The exchange puts in an asset that cannot serve as a bullet and keeps the real one, which is
  // restored before the second cast. The single hit at the end can then only come from that second
  // cast.
  const AssetRef bolt = std::exchange(Skill<Hero2Skill>()->bulletPrefab, "fx_dust");
  ExpectError("The active skill failed");
  Cast();
  Skill<Hero2Skill>()->bulletPrefab = bolt;
  Cast();
  EXPECT_EQ(Hits(SourceDamageType::ActiveSkill), 1);
}

TEST_F(SkillsTest, TheDeadStopABullet) {
  for (const int heroId : {2, 3, 4}) {
    Choose(heroId);
    // The flag is set directly rather than by a killing blow, so the body stays in the bullet's
    // path. No hit at all means that the bullet neither hurts the dead nor passes on to the living
    // enemy behind.
    SpawnEnemy(5)->vitals->IsDead = true;
    const auto enemy = SpawnSturdyEnemy(20);
    Cast();
    EXPECT_EQ(Hits(SourceDamageType::ActiveSkill), 0) << heroId;
    enemy->Owner().DestroyNow();
    hero->Owner().DestroyNow();
  }
}

// With no enemy to hit, the explosion sound is the evidence that the bullet ended by itself.
TEST_F(SkillsTest, AFastBulletThatMeetsNobodyStillEnds) {
  Choose(3);
  Skill<Hero3Skill>()->projectileSpeed = 700;
  Cast();
  EXPECT_GT(Heard("Active_Skill_0003_explode"), 0);
}

TEST_F(SkillsTest, TheStrikeLandsBehindTheWeakestLivingEnemyOrGivesTheRageBack) {
  Choose(8);
  // A dead enemy, which must not be picked as the weakest although its health is the lowest.
  Kill(hero, SpawnEnemy(-6));
  SpawnSturdyEnemy(5);
  const auto weakest = SpawnSturdyEnemy(15, 1e5f);
  const auto& finished = Listen<OnFinishActiveSkill>();
  // The walls stand 3.2 to each side of the weakest enemy at 15, at 11.8 and 18.2, and so block
  // both landing places. The cast must then fail, refund the rage and leave the hero where he was.
  const auto walls = {AddWall({11.8f, 3}, {1, 6}), AddWall({18.2f, 3}, {1, 6})};
  Cast();
  EXPECT_EQ(manager->Rage(), manager->RageRequired());
  EXPECT_NEAR(hero->characterActor->Position().x, 0, 0.1);

  for (const auto& wall : walls) wall->Owner().DestroyNow();
  size_t finishedBeforeStrike = 0;
  // Notes how many casts had finished when the blow landed. The failed cast accounts for one, so a
  // 2 here would mean that the strike was declared finished before it hit.
  weakest->vitals->OnTakeDamaged.Subscribe([&] { finishedBeforeStrike = finished.size(); });
  Cast();
  EXPECT_EQ(finishedBeforeStrike, 1) << "what a cast gives must end after a failed one, and not before it strikes";
  EXPECT_EQ(finished.size(), 2);
  EXPECT_EQ(manager->Rage(), 0);
  EXPECT_NEAR(hero->characterActor->Position().x, 11.8, 0.1);
}

TEST_F(SkillsTest, ABlowAtHerDuringAStrikeGivesTheRageBack) {
  Choose(8);
  const auto enemy = SpawnSturdyEnemy(5);
  Cast();
  EXPECT_FALSE(manager->IsFullRage());
  // The first cast shows that the rage is normally spent. From here the marking of an enemy sets
  // off a blow at the hero in the middle of the cast, which must break it off and refund the bar.
  Bus::Subscribe<OnMarkEnemy>([&] { Hit(enemy, hero, 1); });
  Cast();
  EXPECT_TRUE(manager->IsFullRage());
}

TEST_F(SkillsTest, TheFormFiresOneWaveASlashAndHandsBackAWorkingWeapon) {
  Choose(9, 0, "Hero_Heavy");
  const auto own = hero->skeletonAnimation;
  // At 18 the enemy is beyond the reach of the weapon itself, so hits on it come from the waves.
  // Without knockback it also stays at that distance.
  const auto enemy = SpawnSturdyEnemy(18);
  enemy->SetCanKnockBack(false);
  for (int cast = 1; cast <= 2; ++cast) {
    Cast();
    EXPECT_FALSE(own->Owner().IsActive());
    for (int slash = 0; slash < 3; ++slash) Tap(Control::J, 0.3);
    // Emptying the rage ends the form at once. Three slashes for each cast give totals of 3 and
    // then 6, and the second round shows that the form can be taken again.
    manager->ResetRage(0);
    Run(0.6);
    EXPECT_EQ(Hits(SourceDamageType::ActiveSkill), 3 * cast);
    EXPECT_TRUE(hero->skeletonAnimation == own && own->Owner().IsActive());
  }
  // Brings the enemy within reach, to show that the hero's own weapon hits again after two changes
  // of form.
  enemy->characterActor->Teleport(hero->characterActor->Position() + Vec3(4, 0, 0));
  Tap(Control::J, 1);
  EXPECT_EQ(Hits(SourceDamageType::Weapon), 1);

  // Initializing the hero anew in the middle of a form must drop both the form and its rage.
  Cast();
  hero->ReInitialize();
  EXPECT_FALSE(Skill<Hero9Skill>()->HasTransform);
  EXPECT_EQ(manager->Rage(), 0);
}

TEST_F(SkillsTest, AChillEndsForBothFormsWhicheverIsShown) {
  Choose(9);
  const auto foe = SpawnEnemy(30);
  const auto own = hero->skeletonAnimation;
  // The chill is applied once before the change and once during the form. Each time the model on
  // show when it ends is not the one it began on, so both have to be restored.
  const auto chill = [&] { hero->statusApplier->ApplyColdStatusEffect(foe, StatusDataIds::SlowStatus); };
  chill();
  Cast(0.1);
  // The form appears some time after the key, so the test waits for the model to change before it
  // keeps a reference to it.
  ASSERT_TRUE(RunUntil([&] { return hero->skeletonAnimation != own; }, 2));
  const auto form = hero->skeletonAnimation;
  EXPECT_LT(form->figure.timeScale, 1);
  Run(3);
  chill();
  manager->ResetRage(0);
  Run(0.6);
  ASSERT_EQ(hero->skeletonAnimation, own);
  Run(3);
  EXPECT_EQ(own->figure.timeScale, 1);
  EXPECT_EQ(form->figure.timeScale, 1);
}

TEST_F(SkillsTest, AFormThatCannotLoadLeavesTheHeroVisible) {
  // Set before the hero is chosen, so that no load of the form can succeed first.
  Global<AssetStore>().SetFailing("Hero_Katana_Tavesh", true);
  Choose(9);
  Cast();
  EXPECT_TRUE(Skill<Hero9Skill>()->HasTransform);
  manager->ResetStateSkill(hero);
  EXPECT_TRUE(hero->GetTransform().Child(0).Owner().IsActive());
}

TEST_F(SkillsTest, TheBurstDropsWithinTheRoomsLimitsAndABadRuleDropsNothing) {
  Choose(0);
  run->TemporaryBattleRewardData.CurrentRewardCoin = 100;
  const auto burst = Skill<Hero10Skill>();
  burst->dropRewardPercent = 1;
  // Of the room's 100 coins, a share of 0.25 is 25. Three weak enemies are placed but two drops
  // are expected, in line with the 2 that ends the rule.
  burst->coinPercent = "1_0.25_0.25_2";
  // A rule that cannot be read is logged and yields no gems, and must not disturb the coins.
  burst->gemPercent = "9_x";
  ExpectError("9_x");
  burst->NextRoom();
  for (const float x : {3, 5, 7}) SpawnSturdyEnemy(x, 10);
  const auto& drops = Listen<SpawnRewardInGame>();
  Cast();
  const auto coins = testing::FieldsAre(ItemType::Coin, testing::_, 25);
  EXPECT_THAT(drops, testing::ElementsAre(coins, coins));
}

TEST_F(SkillsTest, PassivesAnswerRoomsHitsAndKills) {
  const auto enemy = SpawnSturdyEnemy(6, 10);
  const auto defense = [&] { return Stat(hero, AttributeType::DefensePercent); };
  const auto passiveOf = [](int heroId) { return *Table<HeroUpgradeConfig>().GetHeroPassiveItem(heroId); };
  const auto share = [&](int heroId) { return passiveOf(heroId).value_y / 100 * manager->RageRequired(); };
  // Replaces the hero and leads the new one through a start room and an ordinary room, since some
  // passives act on entering a room.
  const auto next = [&](int heroId, int skillTree = 1) {
    if (hero) hero->Owner().DestroyNow();
    Choose(heroId, skillTree);
    CampaignData room;
    for (const RoomType type : {RoomType::Start, RoomType::A}) {
      room.roomType = type;
      hero->passiveSkill->NextRoom(room);
    }
  };
  // Skill tree 0 serves as the baseline without a passive. Its defense is also the plain value for
  // the later heroes.
  next(1, 0);
  EXPECT_EQ(manager->Rage(), 0);
  const float plain = defense();
  next(1, 4);
  EXPECT_EQ(manager->Rage(), share(1));
  EXPECT_EQ(hero->passiveSkill->GetBonusSkillActive(), passiveOf(1).level.at(1));

  next(0);
  EXPECT_EQ(defense(), plain + passiveOf(0).level.at(0));
  // The bonus lasts value_y seconds from entering the room, and the extra 0.1 s steps just past
  // its end.
  Run(passiveOf(0).value_y + 0.1);
  EXPECT_EQ(defense(), plain);

  next(3);
  EXPECT_EQ(defense(), plain + passiveOf(3).level.at(0));
  // This passive protects only until the bar is full.
  manager->ResetRage(100);
  EXPECT_EQ(defense(), plain);

  next(4);
  Bus::Publish(AttackHit{hero, enemy});
  Bus::Publish(AttackHit{enemy, hero, true});
  Bus::Publish(AttackHit{hero, enemy, true});
  // The enemy's hit earns nothing, and the hero's two earn 50 each. The flagged one adds value_y
  // percent of 50: with a value of 25 that is 112.5, rounded down to 112.
  EXPECT_EQ(manager->Rage(), std::floor(50 + 50 + 50 * passiveOf(4).value_y / 100));

  next(5);
  Hit(enemy, hero, 5, DamageType::Kinetic, SourceDamageType::Trap);
  Run(0.8);
  Hit(enemy, hero, 5);
  // The tolerance is half a share, so neither no payment nor a double one passes, while the small
  // rage of an ordinary hit does.
  EXPECT_NEAR(manager->Rage(), share(5), share(5) / 2) << "once, beside what any hit earns";

  // The strike kills the enemy, which has 10 health, and the kill fills the bar that the cast had
  // just emptied.
  next(8);
  Cast();
  EXPECT_TRUE(enemy->vitals->IsDead);
  EXPECT_TRUE(manager->IsFullRage());
}

TEST_F(SkillsTest, ABoltDoesNotLeapOverItsTargetWhenTheGameStalls) {
  Choose(4);
  SpawnSturdyEnemy(18);
  manager->ResetRage(100);
  TapKey(Control::L);
  for (int i = 0; i < 100; ++i) {
    hero->characterStateController->EnqueueTransition(StateRole::ActiveSkill);
    // Frames of 0.02 s and 0.5 s alternate, which the usual helpers would not produce. The number
    // of hits must stay at four, as in smooth play.
    engine->Frame(i % 2 ? 0.5 : 0.02);
  }
  EXPECT_EQ(Hits(SourceDamageType::ActiveSkill), 4);
}

}  // namespace
