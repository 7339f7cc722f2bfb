/*
 * Checks which boons a run may offer and what a pick does to the hero. StartRun prepares the pool,
 * Pick and the perk messages change what the hero owns, and Offers or the manager's queries show
 * what is still open. The user's picks drive levels, limits, requirements and the saved run; boons
 * gained in other ways do not count everywhere, which several tests pin down.
 */
#include <gmock/gmock.h>

#include <set>

#include "boon_test.h"
#include "combat/boons/boon_handlers.h"
#include "combat/boons/elemental_boons.h"
#include "combat/boons/general_boons.h"
#include "combat/passives/passive_source_handler.h"
#include "config/setup/game_setup.h"
#include "domain/records/analytics_record.h"

namespace {

using namespace BoonIds;
using BoonManagerTest = BoonTest;

// Counts the calls a boon's handler receives; the registration below ties it to _70Hoarder.
struct PickCounter : Component {
  void Inject(Scope&) override { ++injected; }
  void Init(const Ref<Hero>&) { ++picks; }
  int injected = 0;
  int picks = 0;
};
REGISTER_BOON_HANDLER(PickCounter, _70Hoarder, &PickCounter::Init)

std::set<ElementalTag> ElementsIn(const BoonManager& boons) {
  std::set<ElementalTag> elements;
  for (const auto& boon : DataLab::GetAll<Boon>()) {
    // Normal and Duo boons say nothing about which single elements are in; a boon outside the pool
    // has no config.
    const bool isElemental = boon->elementalTag != ElementalTag::Normal && boon->elementalTag != ElementalTag::Duo;
    if (isElemental && boons.GetBoonConfig(boon->DbKey())) elements.insert(boon->elementalTag);
  }
  return elements;
}

TEST_F(BoonManagerTest, GuidedRunsBringInTheElementsAndLaterRunsLackOne) {
  using enum ElementalTag;
  const std::set<ElementalTag> expected[] = {
      {Fire, Lightning}, {Fire, Lightning, Cold}, {Fire, Lightning, Cold, Poison}, {Lightning, Cold, Poison}};
  for (int run = 0; run < 4; ++run) {
    // Fire is the element to leave out, yet only the fourth run obeys; the guided ones bring in
    // their fixed sets.
    StartRun(run, Fire);
    EXPECT_EQ(ElementsIn(*boons), expected[run]) << run;
  }

  std::set<std::set<ElementalTag>> pools;
  battle->AngleBoonRollSeed = 1;
  // The same two seeds have to repeat the same pool, and 40 global seeds are enough to meet all
  // four ways of leaving out one of four elements.
  for (battle->GlobalSeed = 0; battle->GlobalSeed < 40; ++battle->GlobalSeed) {
    StartRun(3);
    const auto first = ElementsIn(*boons);
    StartRun(3);
    EXPECT_EQ(ElementsIn(*boons), first);
    EXPECT_EQ(first.size(), 3u);
    pools.insert(first);
  }
  EXPECT_EQ(pools.size(), 4u);
}

TEST_F(BoonManagerTest, OnlyNewAccountsInTheFirstWorldAreGuided) {
  // The limit is inclusive to the second, and a date that cannot be read counts as new.
  for (const auto& [created, guided] :
       {std::pair{"12/18/2024 11:59:59 PM", false}, {"12/19/2024 12:00:00 AM", true}, {"?", true}}) {
    Player().AnalyticsRoamingData->createdDate = created;
    EXPECT_EQ(BoonManager::IsOnBoardingBoonEnabled(2, 0), guided) << created;
  }
  EXPECT_FALSE(BoonManager::IsOnBoardingBoonEnabled(0, 1));
}

TEST_F(BoonManagerTest, ThePoolFollowsTheWorldAndKeepsExclusionsUntilItIsRebuilt) {
  StartRun(3);
  EXPECT_FALSE(boons->GetBoonConfig(_68DemonContract));
  // The exclusion given here sticks to the pool and still holds in the next Offers, until StartRun
  // rebuilds it.
  boons->GetBoonCanRandomNormal({_1_DamageIncrement});
  EXPECT_FALSE(Offers(_1_DamageIncrement));

  Player().CampaignRoammingData->WorldUnlock = 1;
  StartRun(3);
  Pick({_1_DamageIncrement});
  EXPECT_TRUE(Offers(_68DemonContract) && Offers(_1_DamageIncrement));
  EXPECT_FALSE(Offers(_69Crafter));
  // Naming _69Crafter brings it in although the pool does not offer it, but _58DoubleThunder is
  // still filtered out.
  EXPECT_EQ(Ids(boons->GetBoonCanRandomNormalWithSpecificConfig({_69Crafter, _58DoubleThunder})),
            std::vector{_69Crafter});
}

TEST_F(BoonManagerTest, TheFirstOfferIsNarrowUntilAPickOrAPerk) {
  StartRun(3);
  const auto kinds = [&] {
    std::set<BoonTypeTag> found;
    for (const BoonPtr& boon : boons->GetBoonCanRandomNormal()) found.insert(boon->boonTypeTag);
    return found;
  };
  const std::set narrow{BoonTypeTag::Early, BoonTypeTag::Dash, BoonTypeTag::Strike, BoonTypeTag::Spirit};
  EXPECT_EQ(kinds(), narrow);
  // None of these three ends the narrow offer: a passive boon, a preselection, and a perk for
  // another team.
  boons->AddAndActive(_5_DamageIncreaseSmall, BoonIncomeSource::Passive);
  boons->AddPreselected(1);
  Bus::Publish(BoonPerk{_14_FirstAid, hero->vitals->TeamId() + 1});
  EXPECT_EQ(kinds(), narrow);

  for (int i = 0; i < 2; ++i) Bus::Publish(BoonPerk{_14_FirstAid, hero->vitals->TeamId()});
  EXPECT_TRUE(kinds().contains(BoonTypeTag::Normal));
  EXPECT_EQ(boons->GetActivationCount(_14_FirstAid), 1);
}

TEST_F(BoonManagerTest, ALevelUpClosesEveryKindThatIsAtItsLimit) {
  StartRun(3, ElementalTag::Poison);
  // The perk fills the dash limit at once for a query by name, while the ordinary pool drops the
  // other dashes only at the next pick. The limits met here are one dash, one strike and two
  // spirits.
  Bus::Publish(BoonPerk{_20__FireDash, hero->vitals->TeamId()});
  EXPECT_TRUE(boons->GetBoonCanRandomNormalWithSpecificConfig({_22_ColdDash}).empty());
  EXPECT_TRUE(Offers(_22_ColdDash));

  Pick({_29_FireSpirit, _27_Fire_Strike_Boon});
  EXPECT_FALSE(Offers(_22_ColdDash) || Offers(_24_Ice_Strike_Boon));
  EXPECT_TRUE(Offers(_30_IceSpirit));
  Pick({_31_LightningSpirit});
  EXPECT_FALSE(Offers(_30_IceSpirit));
}

TEST_F(BoonManagerTest, RequirementsCountBoonsAndMaxLevelEndsTheOffer) {
  StartRun(3, ElementalTag::Poison);
  Pick({_12_DefenseIncrease});
  EXPECT_FALSE(Offers(_35FireHarvest));
  Pick({_27_Fire_Strike_Boon, _35FireHarvest});
  EXPECT_TRUE(Offers(_35FireHarvest));
  Pick({_35FireHarvest});
  // The harvest ends at level 2. The fire count of 3 is the strike plus two harvest levels, yet
  // requirements see only two different boons, so the other two stay shut.
  EXPECT_FALSE(Offers(_35FireHarvest) || Offers(_39FireTechnique) || Offers(_38SolarGenesis));
  EXPECT_EQ(boons->GetBoonCount({ElementalTag::Fire}), 3);

  Pick({_36BurningUp, _31_LightningSpirit});
  EXPECT_TRUE(Offers(_39FireTechnique) && Offers(_38SolarGenesis));
  EXPECT_FALSE(Offers(_62FireLightningDuo) || Offers(_58DoubleThunder));
  Pick({_57ThunderStrike});
  EXPECT_TRUE(Offers(_62FireLightningDuo) && Offers(_58DoubleThunder));

  StartRun(2);
  EXPECT_FALSE(Offers(_39FireTechnique)) << "a guided run asks for four";
  // The picks outlast StartRun: strike, harvest and _36BurningUp are three fire boons, and this is
  // the fourth.
  Pick({_34_FinalFlame});
  EXPECT_TRUE(Offers(_39FireTechnique));

  const auto angelOffers = [&] { return std::ranges::count(Ids(boons->GetBoonCanRandomAngle()), _73HolyShield); };
  EXPECT_TRUE(angelOffers());
  Pick({_73HolyShield});
  EXPECT_FALSE(angelOffers());
}

TEST_F(BoonManagerTest, PicksStackAndASavedRunReplaysThem) {
  DataLab::Require<DamageIncrementBoon>(_1_DamageIncrement)->bonusDamage = 20;
  DataLab::Require<HPIncrementBoon10>(_10_HPIncrease)->bonusHP = 25;
  Bus::Publish(BoonPerk{_14_FirstAid, hero->vitals->TeamId()});
  Pick({_1_DamageIncrement, _10_HPIncrease, _1_DamageIncrement, _10_HPIncrease, _1_DamageIncrement});
  const Ref<Hero> resumed = SpawnHero(10);
  // One message per level rebuilds the stacks on the second hero: three picks of 20 percent give 1
  // + 3 * 0.2 = 1.6, and two of 25 percent turn 600 into 900. The perk is not among the user's
  // picks, so it is not carried over.
  for (const BoonSave save : boons->GetUserSelectedBoons()) {
    for (int level = 0; level < save.boonLevel; ++level) {
      Bus::Publish(BoonSelected{save.boonId, true, BoonIncomeSource::UserSelected, resumed});
    }
  }
  for (const Ref<Hero>& each : {hero, resumed}) {
    EXPECT_FLOAT_EQ(each->attributes->GetAttackBoonBonus(), 1.6f);
    EXPECT_EQ(each->attributes->GetMaxHealth(), 900);
    const BoonViewItemData might = each->boonManager->GetBoonsViewFromSelectUser().at(0);
    EXPECT_EQ(might.stack, 3);
    EXPECT_THAT(might.description, testing::HasSubstr("20%"));
    EXPECT_TRUE(SpriteAtlas("Boon").GetSprite(might.icon) && SpriteAtlas("Boon").GetSprite(might.background));
  }
  EXPECT_FALSE(resumed->boonManager->HasBoonId(_14_FirstAid));
}

TEST_F(BoonManagerTest, AHandlerIsAddedOnceAndSetUpAtEveryPick) {
  // The second pick finds the handler in place and calls Inject and Init on it again.
  Pick({_70Hoarder, _70Hoarder});
  const auto handlers = hero->GetComponentsInChildren<PickCounter>();
  ASSERT_EQ(handlers.size(), 1u);
  EXPECT_EQ(handlers[0]->picks, 2);
  EXPECT_EQ(handlers[0]->injected, 2);
}

TEST_F(BoonManagerTest, WrongIdsAndClassesAreRefused) {
  ExpectError("There is no boon 7777");
  // The unknown id is reported and skipped without stopping the picks after it; the repeated boon
  // keeps one entry.
  Pick({7777, _28__XP_Increase, _28__XP_Increase});
  EXPECT_EQ(boons->GetBoonIds(), std::vector{_28__XP_Increase});
  EXPECT_EQ(CountLogged(LogLevel::Warning, "Agent already has ability: XPIncrease"), 1);
  EXPECT_THROW(boons->GetBoon<FirstAidBoon>(_28__XP_Increase), std::bad_cast);
  EXPECT_FALSE(BoonExtensions::GetBoonManager(SpawnEnemy()));
}

TEST_F(BoonManagerTest, FirstAidDoesNotHealWhenPickedInAnAngelRoom) {
  hero->vitals->SetHealth(100);
  // Set before the pick, because the heal would come at that moment; the ability is attached all
  // the same.
  GameSetup::Instance()->roomType = static_cast<int>(RoomType::Angel);
  Pick({_14_FirstAid});
  EXPECT_EQ(hero->vitals->Health, 100);
  EXPECT_TRUE(FindAbility<FirstAidAbility>(hero));
}

TEST_F(BoonManagerTest, FrozenArmorFollowsTheLevelAndHealsOnlyByGains) {
  hero->vitals->SetHealth(100);
  Pick({_46FrozenArmor});
  Run(0.05);
  EXPECT_EQ(hero->attributes->GetMaxHealth(), 600);
  Run(0.1);
  EXPECT_NEAR(hero->vitals->Health, 118, 0.01);

  // Three levels add 3 * 24 = 72 to the 600. The later loss of 100 lowers the maximum but not the
  // health, and detaching takes the armour's share away: 672 - 100 - 72 = 500.
  hero->attributes->AddLevel(3);
  Step(2);
  EXPECT_EQ(hero->attributes->GetMaxHealth(), 672);
  EXPECT_NEAR(hero->vitals->Health, 172, 0.01);
  hero->attributes->AttachModifier(MakeModifier(AttributeType::HealthMax, MathOperation::Add, -100));
  EXPECT_NEAR(hero->vitals->Health, 172, 0.01);

  hero->HandlerPassive().DettachAll();
  EXPECT_EQ(hero->attributes->GetMaxHealth(), 500);
}

}  // namespace
