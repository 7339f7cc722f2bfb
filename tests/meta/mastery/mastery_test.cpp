/*
 * Drives the mastery and artifact screens in the booted app and checks what they leave in the
 * player's record: levels, coins, boost time and artifacts. Most tests prepare the record or the
 * config table, open a screen, press buttons through a play script, and then read the result.
 * Restarts inside the scripts show that a change was saved and not merely held in memory.
 */
#include "config/core/config_utils.h"
#include "domain/records/account_record.h"
#include "domain/records/mastery_record.h"
#include "domain/time/time_manager.h"
#include "meta/artifacts/artifact_views.h"
#include "meta/mastery/mastery_tab.h"
#include "platform/playtest/showing.h"
#include "platform/services/analytics_client.h"
#include "platform/text/format.h"
#include "support/app_test.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"

namespace {

class MasteryTest : public AppTest {
 protected:
  MasteryTest() {
    BootToMenu();
    // A known sum of coins lets the tests check the exact price paid, or that nothing was paid.
    SetHeld(ItemType::Coin, 100000);
  }

  // Returns a reference into the player's record, so tests can set a level as well as read it.
  static int& Level(MasteryType type) { return Player().MasteryRoamingData->GetMasteryItemUserData(type).Level; }
  static MasteryScriptableObject& Table() { return *ConfigUtils::GetDatabase<MasteryScriptableObject>(); }
};

TEST_F(MasteryTest, ThePlayerTrainsWhatIsDrawnAndKeepsItAcrossARestart) {
  OpenScreen("ScreenMastery");
  Play("tap ButtonUpgrade \n wait-for PopupMasteryUpgraded \n wait 1 \n tap \"Button (Tap to close)\" \n wait 2");
  EXPECT_EQ(Level(MasteryType::DamageIncrement), 1);
  EXPECT_EQ(Held(ItemType::Coin), 100000 - Table().GetCost(0));
  // The restart comes while the popup is still open, so the second level must be saved without
  // waiting for the popup to close.
  Play("tap ButtonUpgrade \n wait-for PopupMasteryUpgraded \n restart \n wait-for MainMenu \n wait-gone TapToPlay");
  EXPECT_EQ(Level(MasteryType::HealthIncrement), 1);
  EXPECT_EQ(Player().MasteryRoamingData->GetTotalPoint(), 2);
}

TEST_F(MasteryTest, AnAdAddsAnHourToTheBoostThatRuns) {
  const int64_t now = TimeManager::Instance().NowInSeconds();
  // Ten minutes are left, and the ad adds 3600 seconds to them: 600 + 3600 = 4200, shown as one
  // hour and some minutes.
  Player().MasteryRoamingData->timeBoots = now + 600;
  OpenScreen("ScreenMastery");
  Play("tap ButtonBoost \n wait-for AdCard/Claim \n tap Claim \n wait-gone AdCard \n expect TimeRemainBoots 01h");
  EXPECT_EQ(Player().MasteryRoamingData->timeBoots, now + 4200);
}

TEST_F(MasteryTest, WhatShowsTheHerosPowerFollowsTheEndOfABoost) {
  Level(MasteryType::DamageIncrement) = 10;
  Level(MasteryType::WeaponATK) = 10;
  for (const auto& [way, figure] : {std::pair("Player", "PopupAccountInfo/Attack"),
                                    {"UpgradeTab EquipmentTab", "ScreenInventory/Attack"},
                                    {"UpgradeTab EquipmentTab Weapon", "PopupEquipmentInfo_V2/BaseAttribute"}}) {
    // The boost is renewed for each screen, because the time skipped in the pass before has used
    // it up.
    Player().MasteryRoamingData->timeBoots = TimeManager::Instance().NowInSeconds() + 60;
    Play(Format("open-features \n visit {0} \n wait-for {1}", way, figure));
    // The text is looked up again on every read, so no pointer to an element is kept while the
    // screen changes.
    const auto read = [&] { return Showing::TextOf(*Showing::Find(figure).front()); };
    const std::string boosted = read();
    // Sixty seconds reach the end of the boost exactly, and the extra second gives the open screen
    // time to redraw its figure.
    Play("skip-time 60 \n wait 1");
    EXPECT_NE(read(), boosted) << way;
  }
}

TEST_F(MasteryTest, NoMasteryGetsFarAheadAndAFullBoardCostsNothing) {
  for (MasteryItemData& mastery : Table().datas) {
    mastery.levelFirstUnlock = 1000;  // closed
    Level(mastery.masteryType) = 0;
  }
  const auto open = [](MasteryType type, int level) {
    // The getter returns a const pointer, so the cast is needed to edit the shared table. A first
    // level of -1 opens the mastery at any account level.
    const_cast<MasteryItemData*>(Table().GetMasteryItemData(type))->levelFirstUnlock = -1;
    Level(type) = level;
  };
  open(MasteryType::WeaponATK, 2);
  open(MasteryType::EquipmentHP, 5);
  // The levels are 2 and 5, so the second is too far ahead to be drawn. Fifty draws make it
  // unlikely that a random choice passes by luck.
  for (int i = 0; i < 50; ++i) {
    ASSERT_EQ(UIMasteryTabContent::GetRandom()->masteryType, MasteryType::WeaponATK);
  }

  for (const MasteryType type : {MasteryType::WeaponATK, MasteryType::EquipmentHP}) {
    // Each open mastery now has its present level as its maximum, so the button finds nothing to
    // train and must take no coins.
    const_cast<MasteryItemData*>(Table().GetMasteryItemData(type))->levelMax = Level(type);
  }
  Player().AccountRoamingData->level = 30;
  OpenScreen("ScreenMastery");
  Play("tap ButtonUpgrade \n wait 1");
  EXPECT_EQ(Held(ItemType::Coin), 100000);
}

TEST_F(MasteryTest, APressOnTheClosedArtifactsIsReportedToo) {
  OpenScreen("ScreenMastery");
  // The artifacts are closed, so the mastery tab must stay on show after the press.
  Play("tap Rail/Artifacts \n wait 1 \n expect UIMasteryTabContent");
  EXPECT_TRUE(std::ranges::any_of(Global<LocalAnalyticsClient>().log.recent, [](const Json& report) {
    // The quotes are part of the search, so the parameter has to be exactly "artifact" and not a
    // longer word containing it.
    return report["event"] == "button_click" && report["parameters"].Dump().find("\"artifact\"") != std::string::npos;
  }));
}

TEST_F(MasteryTest, AnArtifactIsRestoredFromItsShardsAndThenGainsStars) {
  const auto type = ArtifactType::PoisonApple;
  SetHeld(ItemType::ArtifactShard, 1000, static_cast<int>(type));
  // A restart closes the popup, so each step opens it anew. Loading is not awaited here; the
  // script's wait-for does that.
  const auto open = [&] {
    const ArtifactItemInfoData argument{FindArtifact(static_cast<int>(type)), true};
    ScreenNavigator::ContainerManager()->LoadModalAsync("PopupArtifactInfo", {argument}).Forget();
    Play("wait-for PopupArtifactInfo");
  };
  open();
  Play("tap ButtonUnlock \n wait 4 \n restart \n wait-for MainMenu \n wait-gone TapToPlay");
  // This stops the test if the artifact was not saved, since the last line reads through the same
  // pointer.
  ASSERT_TRUE(Player().MasteryRoamingData->GetArtifact(type));
  open();
  Play("tap ButtonUpgrade \n wait 1 \n restart \n wait-for MainMenu \n wait-gone TapToPlay");
  EXPECT_EQ(Player().MasteryRoamingData->GetArtifact(type)->Promote, 1);
}

}  // namespace
