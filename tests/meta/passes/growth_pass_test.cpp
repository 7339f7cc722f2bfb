/*
 * Checks the milestone passes of the account, the campaign and the tower, both through their
 * controllers and through the popup that sells and pays them. Progress is written directly into
 * the player's records, and the controllers turn it into a level, a label and the rewards that are
 * due. Claims and purchases are then checked in the gems held and in the pass's own record. The
 * last test covers the single payment for campaign worlds beyond the pass.
 */
#include "config/passes/account_pass_table.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/milestone_pass_records.h"
#include "domain/records/tower_record.h"
#include "meta/passes/milestone_pass.h"
#include "support/app_test.h"

namespace {

class GrowthPassTest : public AppTest {
 protected:
  GrowthPassTest() { BootToMenu(OpenEveryFeature); }

  static BasePassController Pass(BasePassType type) { return Root().GetBasePassController(type); }
  void Open() {
    Play("wait 2");
    OpenPopup("PopupAccountPass");
  }
};

TEST_F(GrowthPassTest, MilestonesFollowTheProgressInTheirMode) {
  Player().CampaignRoammingData->WorldUnlock = 2;
  Player().CampaignRoammingData->roomId = 5;
  // The campaign level is the world times 100 plus the room: 2 * 100 + 5 = 205. Worlds count from
  // 0 in the record and from 1 in the label, hence "3-5".
  EXPECT_EQ(Pass(BasePassType::Campaign).Level(), 205);
  EXPECT_EQ(Pass(BasePassType::Campaign).Label(205), "3-5");

  BasePassGroupController account = Pass(BasePassType::Account).GetGroupController(0);
  EXPECT_EQ(account.GetCurrentActiveCell(10), 3) << "at the next milestone, whatever is due before";
  account.Take(16);
  EXPECT_EQ(account.GetCurrentActiveCell(20), 6) << "at what is due, with no milestone left";

  TowerUserData& tower = Player().TowerRoammingData->TowerData;
  // The controller is fetched once and asked again as the tower changes, since Level() follows the
  // record and is no snapshot.
  const BasePassController pass = Pass(BasePassType::Tower);
  // The tower level is the index of the last world passed, with -1 for none. Worlds 0 to 3 give 3,
  // which is shown as (3 + 1) * 10 = 40.
  EXPECT_EQ(pass.Level(), -1);
  for (int world = 0; world < 4; ++world) tower.PassWorld(world);
  EXPECT_EQ(pass.Level(), 3);
  EXPECT_EQ(pass.Label(3), "40");
  EXPECT_EQ(pass.GetGroupController(0).GetMaxLevelCanShowActive(3), 3);
  EXPECT_TRUE(pass.CanShowNotiGroup(0));
  EXPECT_FALSE(pass.CanShowNotiGroup(1));

  for (int world = 4; world < 60; ++world) tower.PassWorld(world);
  EXPECT_EQ(pass.Level(), 59);
  // With worlds up to index 59 passed, claiming each of the three groups must leave nothing to
  // announce.
  for (const int group : {0, 1, 2}) pass.OnClaimAll(group);
  EXPECT_FALSE(pass.CanShowNoti());
  EXPECT_EQ(pass.GetGroupController(2).GetCurrentActiveCell(59), 9);
}

TEST_F(GrowthPassTest, OneTapClaimsAllThatIsReachedOnTheOpenLanes) {
  Player().AccountRoamingData->level = 3;
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Account_Pass);  // The boot has closed it to a beginner.
  Open();
  const int64_t before = Held(ItemType::Gem);
  Play("tap UIBasePassRowItem/Free \n wait 1 \n back \n wait 1");
  const BasePassGroupController levels = Pass(BasePassType::Account).GetGroupController(0);
  // It reads the account level at each call, so the same lane yields more once the level has
  // risen. Each quantity is counted as gems, which needs lanes 0 and 1 to pay in gems.
  const auto due = [&](int lane) {  // by the shown level
    int64_t gems = 0;
    for (const AccountPassRowConfigData& row : levels.Config.Datas.at(lane).Milestone) {
      if (row.Level <= Player().AccountRoamingData->level) gems += row.Reward.quantity;
    }
    return gems;
  };
  // One tap on a single free reward pays the whole free lane up to the level reached.
  EXPECT_EQ(Held(ItemType::Gem), before + due(0));
  Play("tap Groups/Group#3 \n wait 1 \n tap Passes/Account \n wait 1");  // The open pass goes back to its start.
  Play("tap Premium_1 \n wait-for StoreCard \n tap StoreCard/Buy \n wait 3");
  AccountPassMilestoneGroupUserData& group = Player().AccountPassRoamingData->GetOrCreateGroup(0);
  ASSERT_TRUE(group.IsActivePremium_1());
  EXPECT_FALSE(group.IsActivePremium_2());
  // Buying the lane makes its rewards for levels already reached due, so the pass announces itself
  // again.
  EXPECT_TRUE(Player().AccountPassRoamingData->CanShowNoti());

  Player().AccountRoamingData->level = 9;
  Pass(BasePassType::Account).OnClaimAll(0);
  // Both sums are taken at level 9 here, so they include the free rewards paid earlier at level 3.
  // That is why the amount is compared with the gems held before the first claim.
  EXPECT_EQ(Held(ItemType::Gem), before + due(0) + due(1));
  EXPECT_FALSE(group.GetOrCreateLevel(11).IsClaimedFree);
  EXPECT_FALSE(Player().AccountPassRoamingData->CanShowNoti());
}

TEST_F(GrowthPassTest, TheCampaignSellsBothLanesAtOnce) {
  // Room 10 is enough for the reward of level 10, which the last check looks for.
  Player().CampaignRoammingData->roomId = 10;
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Tower);  // The boot has closed it to such a beginner.
  Open();
  Play("expect Heading Level \n tap Passes/Tower \n wait 1 \n expect Groups/Group 10-100");
  Play("tap Passes/Campaign \n wait 1 \n expect Groups/Group 1-5 \n wait-gone Groups/Group#2");
  Play("tap Premium_1_Big \n wait-for StoreCard \n tap StoreCard/Buy \n wait 3");
  const BasePassGroupController group = Pass(BasePassType::Campaign).GetGroupController(0);
  // A single purchase opens both paid lanes, unlike the account pass, where Premium_1 leaves the
  // second one closed.
  EXPECT_TRUE(group.UserData.IsActivePremium_1() && group.UserData.IsActivePremium_2());
  Pass(BasePassType::Campaign).OnClaimAll(0);
  EXPECT_TRUE(group.UserData.GetOrCreateLevel(10).IsClaimedPremium_2);
}

TEST_F(GrowthPassTest, AnOlderSaveIsPaidOnceWhatItHadReachedPastTheCampaignsPass) {
  Play("wait 1 \n go-home");  // past what the menu has to announce
  Player().CampaignRoammingData->WorldUnlock = 5;
  Player().CampaignRoammingData->roomId = 10;
  EXPECT_FALSE(LaterWorlds::AreDue());  // the pass had already ended when this save began

  // Clearing the flag makes the save look like one from before the settlement, so the next menu
  // refresh pays it.
  Player().AllPassRoamingData->hasSettledLaterWorlds = false;
  AccountPassMilestoneGroupUserData& bought =
      Player().AllPassRoamingData->GetBasePassUserData(BasePassType::Campaign).GetOrCreateGroup(2);
  bought.IsActivePremiums = {true, true};
  const int64_t gems = Held(ItemType::Gem);
  Bus::Publish(OnRefreshMainMenu{});
  Play("wait-for PopupRewardItem");
  // The sum is 90 + 580 + 2040 = 2710 gems. AreDue() is false afterwards, so another refresh has
  // nothing more to pay.
  EXPECT_EQ(Held(ItemType::Gem), gems + 2 * 45 + 4 * (70 + 75) + 4 * (250 + 260));
  EXPECT_FALSE(LaterWorlds::AreDue());
}

}  // namespace
