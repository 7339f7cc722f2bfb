/*
 * Checks how the chest of a world fills, and how the menu and the world selection screen move the
 * player between worlds. The first test calls the rule directly, the others tap through the booted
 * game and then read the stored progress.
 */
#include "domain/records/campaign_record.h"
#include "meta/worlds/world_rules.h"
#include "support/app_test.h"

namespace {

using WorldsTest = AppTest;

// Of 30 levels the first 10 count for nothing and the other 20 fill the chest evenly: 20 cleared
// gives (20 - 10) / 20 = 0.5.
TEST(WorldChest, TheFirstThirdFillsNothing) {
  for (const auto& [cleared, share] : {std::pair(9, 0.0f), {10, 0.0f}, {20, 0.5f}, {30, 1.0f}}) {
    EXPECT_EQ(Worlds::ChestProgress(cleared, 30), share) << cleared;
  }
}

TEST_F(WorldsTest, ANewWorldIsPresentedAndTheChestLeadsBackToWhatIsUnclaimed) {
  BootToMenu([] {
    OpenEveryFeature();
    Player().CampaignRoammingData.Update([](CampaignRoammingData& campaign) {
      campaign.survivalWorldData.isFixData = true;  // Or the boot takes this for an old save, and announces nothing.
      campaign.UnlockNextWorld(1, 2);
    });
  });
  Play(
      "wait-for PopupNewMap \n wait 2 \n expect PopupNewMap campaign/world_name_1 \n back \n wait-gone PopupNewMap \n "
      "wait 2");
  Play(
      "expect WorldMap campaign/world_name_1 \n tap Chest \n wait-for ScreenSelectMap \n expect ScreenSelectMap "
      "campaign/world_name_0");

  const int64_t before = Held(ItemType::Coin);
  Play("tap Goal1/Claim \n wait-for PopupRewardItem \n wait 1 \n back \n wait-gone PopupRewardItem");
  EXPECT_GT(Held(ItemType::Coin), before);
  Play("wait-gone Goal1/Claim 1");

  Play(
      "tap Select \n wait-for MainMenu \n expect WorldMap campaign/world_name_0 \n tap NextWorld \n expect WorldMap "
      "campaign/world_name_1");
  // World 1 is the last one unlocked, so the button to go further has to disappear there.
  Play("wait-gone NextWorld 1");
  EXPECT_EQ(Worlds::Progress().WorldSelected, 1);
}

// Tapping either one must leave the selected world at 0 and record no reward; the locked world
// also explains itself with a toast.
TEST_F(WorldsTest, ALockedWorldAndAnUnreachedGoalDoNothing) {
  BootToMenu();
  Play("wait 2 \n tap SelectWorld \n wait-for ScreenSelectMap \n tap Goal1/Claim \n drag Worlds -600 0 2 \n wait 1");
  Play("drag Worlds -500 0 2 \n wait 1 \n tap Select#2 \n expect toast_message campaign/map_lock");
  EXPECT_EQ(Worlds::Progress().WorldSelected, 0);
  EXPECT_TRUE(Worlds::Progress().GetWorldReward(0).Reward.empty());
}

}  // namespace
