/*
 * Checks the hero page: levels, promotions, stars, skills, unlocking by shards and the tutorial
 * that leads there. A test writes the hero's record and the exact materials, opens the page, taps
 * as a player would, and compares the record, what is left and the shown numbers. Prices are read
 * from the loaded tables, so the tests hold when those change. The page is opened after the
 * records are set; a later change to a record is followed by a message that makes the game take
 * notice.
 */
#include "combat/attributes/agent_attributes.h"
#include "config/core/config_utils.h"
#include "config/enums/feature.h"
#include "config/heroes/hero_collection.h"
#include "config/heroes/hero_upgrade_table.h"
#include "domain/messages/item_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/mastery_record.h"
#include "platform/core/bus.h"
#include "platform/playtest/showing.h"
#include "platform/ui/inspect.h"
#include "platform/ui/rect_transform.h"
#include "support/app_test.h"

namespace {

constexpr int kFire = 1;
constexpr int kBrand = 2;  // who is of that element
// Heroes count from 0, while the cards in the scripts count from 1: hero 5 is UIHeroCard#6 and
// hero 2 is UIHeroCard#3.
constexpr int kHadrik = 5;

/// The hero page of the inventory, with hero 0 chosen.
class HeroesTest : public AppTest {
 protected:
  HeroesTest() {
    BootToMenu();
    for (const EFeature feature :
         {EFeature::Upgrade, EFeature::Equipment, EFeature::Hero, EFeature::HeroLevelUp, EFeature::HeroStarUp}) {
      Player().FeatureUnlockRoamingData->UnlockFeature(feature);
    }
    // Published after the unlocking, so that the menu shows the tabs that Open is going to tap.
    Bus::Publish(OnRefreshMainMenu{});
    SetHeld(ItemType::Coin, 100000);
  }

  void Open(int hero) {
    // Chosen before the inventory opens, so the page comes up with this hero.
    Player().HeroRoammingData->HeroSelected = hero;
    Play("tap UpgradeTab \n wait-for ScreenInventory \n tap HeroTab \n wait 1");
  }
  static HeroUserData& Own(int hero, int level, int star = 0) {
    // A reference to the live record: tests keep it and see the levels and stars that the page's
    // buttons bring.
    HeroUserData& record = Player().HeroRoammingData->GetHeroUserData(hero);
    record.IsUnlock = true;
    record.Level = level;
    record.Star = star;
    return record;
  }
  static int Number(const std::string& label) {
    // Takes the first match and reads leading digits only, so it suits whole numbers; a shortened
    // "12.3K" would come out as 12. It throws if the label is absent or does not start with a
    // number.
    return std::stoi(UiInspect::TextOf(*Showing::Find("LevelPage/" + label).at(0)));
  }
  static HeroUpgradeConfig& Table() { return *ConfigUtils::GetDatabase<HeroUpgradeConfig>(); }
};

TEST_F(HeroesTest, APromotionTakesMedalsAndBringsItsBonus) {
  const HeroUserData& hero = Own(0, 8);
  // Costs are indexed by the present level, so entry 8 is the price of going from 8 to 9.
  const int medals = Table().cost[8].medal;
  SetHeld(ItemType::HeroMedal, medals + 4);
  Open(0);
  const float before = Root().GetHeroPower().maxHealth;
  const StatConfig& bonus = Table().promoteBonusStats.at(0).HeroPromoteBonusStatItem.at(0);
  // The bonus is a percentage on top of the new level's health. With 1000 at level 8, 1100 at
  // level 9 and a bonus of 10, the gain is 1100 * 1.1 - 1000 = 210.
  const float gain = Table().GetBaseMaxHealth(0, 0, 9) * (1 + bonus.value / 100) - Table().GetBaseMaxHealth(0, 0, 8);
  EXPECT_NEAR(Number("Health/After"), gain, 1);
  playtest->Expect("LevelPage/Progression", fmt::format("{}/{}", medals + 4, medals));
  Play("expect ButtonUpgrade common/promote \n tap ButtonUpgrade \n wait 1");
  EXPECT_EQ(std::tuple(hero.Level, Held(ItemType::HeroMedal), Held(ItemType::Coin)),
            std::tuple(9, 4, 100000 - Table().cost[8].coin));
  EXPECT_NEAR(Root().GetHeroPower().maxHealth - before, gain, 1);
  Play("expect ButtonUpgrade common/upgrade");
}

TEST_F(HeroesTest, TheShownStatsRiseByTheGainThatWasShown) {
  Own(0, 20, 2);
  SetHeld(ItemType::HeroElement, 10000, 0);
  Open(0);
  for (int level = 0; level < 5; ++level) {
    // Value and gain are both whole numbers on the page, and their sum must be the next value.
    // Cutting each off alone would miss by one: 100.6 and 10.6 show as 100 and 10, yet together
    // they make 111.
    const int attack = Number("Attack/Value") + Number("Attack/After");
    const int health = Number("Health/Value") + Number("Health/After");
    Play("tap ButtonUpgrade \n wait 1");
    EXPECT_EQ(std::pair(Number("Attack/Value"), Number("Health/Value")), std::pair(attack, health));
    EXPECT_EQ(health, static_cast<int>(Root().GetHeroPower().maxHealth));
  }
}

TEST_F(HeroesTest, AMasteryCountsAsSoonAsItIsTrained) {
  const float before = Root().GetHeroPower().attack;
  // No message follows, so the power has to be worked out from the record at the time of asking.
  Player().MasteryRoamingData->GetMasteryItemUserData(MasteryType::DamageIncrement).Level = 1;
  EXPECT_GT(Root().GetHeroPower().attack, before) << "as the profile shows it, wherever it is opened from";
}

TEST_F(HeroesTest, WildElementsFillTheGapAndTheHighestLevelTakesNothing) {
  HeroUserData& hero = Own(kBrand, 4);
  const int price = Table().cost[4].elementalShard, next = Table().cost[5].elementalShard;
  SetHeld(ItemType::HeroElement, 1, kFire);
  // Id -1 is the wild element. With prices of 10 and 12 the hero has 1 of his own and 9 + 11 = 20
  // wild ones: the first upgrade takes 1 and 9 and leaves 11, one too few for the second.
  SetHeld(ItemType::HeroElement, price - 1 + next - 1, -1);
  Open(kBrand);
  Play(fmt::format("expect LevelPage/Progression {0}/{0} \n expect RainbowUsed {1}", price, price - 1));
  Play("tap ButtonUpgrade \n wait 1");
  EXPECT_EQ(std::tuple(hero.Level, Held(ItemType::HeroElement, kFire), Held(ItemType::HeroElement, -1)),
            std::tuple(5, 0, next - 1));

  Play("tap ButtonUpgrade \n wait 1");
  EXPECT_EQ(hero.Level, 5) << "one is missing";
  hero.Level = HeroUserData::kMaxLevel;
  // The table now ends at the entry before the highest level, so looking up a price there would
  // read past its end.
  Table().cost.resize(HeroUserData::kMaxLevel);  // It needs no price.
  const int64_t coins = Held(ItemType::Coin);
  // The level was written directly into the record; this makes the open page draw it.
  Bus::Publish(UpgradeHeroSkillTree{});
  Play("wait 1 \n expect HeroMaxLevel \n tap ButtonUpgrade \n wait 0.2 \n expect toast_message hero/hero_max_level");
  EXPECT_EQ(std::tuple(hero.Level, Held(ItemType::Coin)), std::tuple(HeroUserData::kMaxLevel, coins));
}

TEST_F(HeroesTest, TheLastStarTakesOwnShardsAndThenWildOnes) {
  const HeroUserData& hero = Own(0, HeroUserData::kMaxLevel, 4);
  const int price = Table().costStarUp[4];
  // Worked out for star 4, before the star is gained, and expected in the popup in full digits.
  const float health = Table().GetBaseMaxHealth(0, 4, hero.Level);
  ASSERT_GE(health, 10000) << "which a short number would round";
  // The hero's own shards are 30 short. All of them go first, then 30 of the 40 wild ones with id
  // -2, which leaves 10.
  SetHeld(ItemType::HeroShard, price - 30, 0);
  SetHeld(ItemType::HeroShard, 40, -2);
  Open(0);
  Play(fmt::format("tap StarTab \n wait 1 \n expect StarPage/StarShard {}/", price));
  Play("tap ButtonStarUp \n wait-for PopupStarUp \n wait 2");
  Play(fmt::format("expect PopupStarUp {}", health));
  EXPECT_EQ(std::tuple(hero.Star, Held(ItemType::HeroShard, 0), Held(ItemType::HeroShard, -2)), std::tuple(5, 0, 10));
  Play("tap \"Button (Tap to close)\" \n wait-gone PopupStarUp \n expect HeroMaxStarLevel");
}

TEST_F(HeroesTest, SkillsAreLearnedInOrderOnceTheirStarShines) {
  const HeroUserData& hero = Own(0, 0);
  const int price = Table().costSkillTreeUp[0];
  SetHeld(ItemType::DragonScale, price);
  Open(0);
  Play("tap StarTab \n wait 1");
  SceneObject& next = *Showing::Find("StarPage/Star0").at(0);
  // Equal heights mean that no part of the star is cut off by the list around it.
  EXPECT_NEAR(UiInspect::VisibleRect(next).height, RectTransform::Of(next).ScreenRect().height, 1);
  // This skill belongs to the first star, which the hero lacks. There is scale enough to pay for
  // it, so only the star can be the reason for the refusal.
  Play("tap Star1/1 \n wait-for PopupUpgradeSkillTree \n tap PopupUpgradeSkillTree/ButtonUpgrade");
  Play("wait 0.2 \n expect toast_message inventory/hero_star_format 1 \n back \n wait-gone PopupUpgradeSkillTree");
  EXPECT_EQ(Held(ItemType::DragonScale), price);

  // The first of them wakes the passive.
  Play("tap SkillPassive \n wait-for PopupSkillHero \n tap ButtonUnlock \n wait-for PopupUpgradeSkillTree");
  Play("tap PopupUpgradeSkillTree/ButtonUpgrade \n wait-for PopupUpgradeSkillTree_Unlocked");
  // SkillTree counts the skills learned, so the first one makes it 1.
  EXPECT_EQ(std::tuple(hero.SkillTree, Held(ItemType::DragonScale)), std::tuple(1, 0));
  Play("back \n wait-gone PopupUpgradeSkillTree_Unlocked \n wait-gone ButtonUnlock \n expect PopupSkillHero");
}

TEST_F(HeroesTest, TheLastSkillHelpsEveryHero) {
  // Fifteen skills are learned, so the item at index 15 is the sixteenth and last. The hero chosen
  // is another one, number 0, and the gain is measured on him.
  Own(kHadrik, 0, 5).SkillTree = 15;
  Own(0, 0);
  Open(0);
  const SkillTreeItem& last = *Table().GetHeroStarConfig(kHadrik)->GetSkillTreeItem(15);
  const auto bonus = [&] { return Root().GetHeroAttributes()->GetModifiedValue(last.attributeType); };
  const float before = bonus();
  Player().HeroRoammingData->GetHeroUserData(kHadrik).SkillTree = 16;
  // Asks for fresh attributes after the direct change to the record; the difference is then the
  // skill's value alone.
  Bus::Publish(ChangeHeroStat{0});
  EXPECT_EQ(bonus() - before, last.value);
}

TEST_F(HeroesTest, AHeroJoinsForHisShardsAndWildOnes) {
  const int price = ConfigUtils::GetDatabase<HeroCollection>()->heroes[kHadrik].shardUnlock;
  SetHeld(ItemType::HeroShard, 12, kHadrik);
  // For joining, the wild shards are those with id -1, while the star-up above spends id -2. The
  // button offers both kinds together, 12 + 50 = 62.
  SetHeld(ItemType::HeroShard, 50, -1);
  Open(0);
  Play("tap UIHeroCard#6 \n wait 1 \n expect ButtonUnlockHero 62");
  EXPECT_EQ(std::tuple(Root().HeroSelect, Player().HeroRoammingData->HeroSelected), std::tuple(kHadrik, 0))
      << "he can be looked at, but not taken along";

  Play("tap ButtonUnlockHero \n wait-for PopupUseItem");
  // The wild shards vanish while the popup is open, so Ok has to count again. It must then spend
  // nothing, not even the 12 of his own.
  SetHeld(ItemType::HeroShard, 0, -1);
  Play("tap Ok \n expect toast_message common/material_null \n wait-gone PopupUseItem \n wait 1");
  EXPECT_EQ(Held(ItemType::HeroShard, kHadrik), 12);
  EXPECT_FALSE(Player().HeroRoammingData->GetHeroUserData(kHadrik).IsUnlock);
  SetHeld(ItemType::HeroShard, 50, -1);
  // Enter alone spends none.
  Play("tap ButtonUnlockHero \n wait-for PopupUseItem \n hold enter 0 \n wait 1 \n hold enter 0");
  Play("wait-gone PopupUseItem");
  Play("tap ButtonUnlockHero \n wait-for PopupUseItem \n tap Ok \n wait-for PopupNewHero \n wait 3 \n tap Close");
  Play("wait-for PopupRewardItem");
  // His own 12 go first and the wild ones pay the rest, price - 12, which leaves 50 - (price - 12)
  // = 62 - price.
  EXPECT_EQ(std::tuple(Held(ItemType::HeroShard, kHadrik), Held(ItemType::HeroShard, -1)), std::tuple(0, 62 - price));
  const HeroUserData& hero = Player().HeroRoammingData->GetHeroUserData(kHadrik);
  // Joining also chooses him and clears the mark of a new hero, without which the badge on the tab
  // would stay.
  EXPECT_EQ(std::tuple(hero.IsUnlock, hero.IsNew, Player().HeroRoammingData->HeroSelected),
            std::tuple(true, false, kHadrik));
  Play("back \n wait-gone PopupRewardItem \n wait 0.5 \n wait-gone HeroTab/Badge 0.1");
}

TEST_F(HeroesTest, TheTutorialLeadsToTheThirdHeroAndHisFirstLevel) {
  FeatureTutorialRoamingData& lessons = *Player().FeatureTutorialRoamingData;
  Own(kBrand, 0);
  // Ticks every lesson, so that the one reopened below is the only one left to do.
  for (const ETutorialCategory lesson : EnumValues<ETutorialCategory>()) lessons.TickDone(lesson, 0);
  lessons.isSkipAll = false;
  // Once with another hero chosen and once with the tutorial's own hero chosen already; the hints
  // must lead through both.
  for (const int chosenBefore : {0, kBrand}) {
    SCOPED_TRACE(chosenBefore);
    // Reset in each round, because the round before has completed it.
    lessons.Get(ETutorialCategory::Hero_Upgrade).isDone = false;
    Player().HeroRoammingData->HeroSelected = chosenBefore;
    Bus::Publish(OnRefreshMainMenu{});
    Play("wait 1 \n expect UISoftTutorialView \n tap UpgradeTab \n wait-for ScreenInventory \n wait 1");
    Play(
        "expect UISoftTutorialView \n tap HeroTab \n wait 1 \n expect UISoftTutorialView \n tap UIHeroCard#3 \n wait "
        "1");
    EXPECT_EQ(Player().HeroRoammingData->HeroSelected, kBrand);
    EXPECT_TRUE(lessons.IsDone(ETutorialCategory::Hero_Upgrade));
    Play("expect UISoftTutorialView \n back \n wait-gone ScreenInventory");
  }
}

}  // namespace
