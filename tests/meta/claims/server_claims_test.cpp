/*
 * These tests follow claims whose payment depends on a server: gift codes, raid chests, sweeps and
 * fights. A claim that has no usable answer yet stays in the player's ClaimsRoamingData, is tried
 * again later or after a restart, and leaves the record once it is settled. The tests cut the line
 * or swallow an answer at a chosen moment, then compare amounts held before and after. Loading the
 * cloud save in between shows that a gift is neither lost nor paid twice.
 */
#include "meta/claims/server_claims.h"

#include "backend/local_backend.h"
#include "config/core/config_utils.h"
#include "config/modes/boss_raid_table.h"
#include "domain/cloud/cloud_save.h"
#include "domain/records/account_record.h"
#include "domain/records/claims_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/reward_lists.h"
#include "foundation/helpers/app_scope.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "meta/game_data/game_data.h"
#include "platform/core/scope.h"
#include "platform/net/http.h"
#include "platform/net/network.h"
#include "support/app_test.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

using ServerClaimsTest = AppTest;

// Both values live outside the test, because the handlers below are set up before any test runs
// and have no other way to learn what the test wants.
bool isGiftBroken = true;
int giftsReceived = 0;

// A claim kind made of its name, a request that is answered well at once, and a handler that
// settles the answer. While the gift is broken the handler throws before it counts, so a failed
// attempt leaves giftsReceived at 0.
const ClaimKinds kKinds{{"gift_of_the_test",
                         [](const Json&, Scope&) { return Completed(SimpleResponse::GoodResponse()); },
                         [](const Json&, const ClaimKind::Answer&, Scope&) {
                           if (isGiftBroken) throw std::runtime_error("broken");
                           ++giftsReceived;
                         }}};

TEST_F(ServerClaimsTest, WhatCannotBeSettledIsTriedAgainAtTheNextStart) {
  BootToMenu();
  ExpectError("could not be settled");
  Await(Global<AppScope>().scope->Resolve<ServerClaims>()->Make("gift_of_the_test", {}));
  Play("wait 40");
  isGiftBroken = false;
  // Mending the gift is not enough within the same session: the claim that failed to settle rests
  // until the restart, which then pays it exactly once.
  Play("wait 20");
  EXPECT_EQ(giftsReceived, 0);
  Play("restart \n wait-for MainMenu \n wait 20");
  EXPECT_EQ(giftsReceived, 1);
  EXPECT_TRUE(Player().ClaimsRoamingData->Claims.empty());
}

TEST_F(ServerClaimsTest, ARaidChestOpenedWithoutALineIsPaidAfterTheSeasonsEnd) {
  BootToMenu();
  Play("wait 2");
  Await(Root().BossRaidMode->Connect());
  ASSERT_TRUE(Await(Root().Users->FetchBossRaidUserDataFromServer(true)));
  const ItemList chest =
      Utils::ConvertBaseItem(ConfigUtils::GetDatabase<BossRaidScriptableObject>()->TreasurePlay.front().rewards);
  const int id = ConfigUtils::GetDatabase<BossRaidScriptableObject>()->TreasurePlay.front().idPlay;
  Network::SetOffline(true);
  // The call is not awaited, since its answer cannot come while the line is cut. The short wait
  // lets it run into the dead line before the line returns.
  Root().BossRaidMode->ClaimBossRaidTreasure(id).Forget();
  Play("wait 0.1 \n offline off");
  // The wallet is looked up anew at each call, so the same lambda also reads the right record
  // after the restart.
  const auto held = [&] { return Player().CurrencyRoammingData->GetQuantityCurrency(*chest.front()); };
  const int64_t before = held();
  // 691200 seconds are eight days, which takes the restart past the end of the raid season. The
  // chest must still be paid, and in its exact quantity.
  Play("restart 691200 \n wait-for MainMenu \n wait 20");
  EXPECT_EQ(held(), before + chest.front()->Quantity);
}

TEST_F(ServerClaimsTest, ARaidChestWhoseAnswerWasLostOpensAtTheNextPressAndStaysOpen) {
  BootToMenu();
  Play("wait 2");
  Await(Root().BossRaidMode->Connect());
  ASSERT_TRUE(Await(Root().Users->FetchBossRaidUserDataFromServer(true)));
  const int id = ConfigUtils::GetDatabase<BossRaidScriptableObject>()->TreasurePlay.front().idPlay;
  Play("line lost");
  Root().BossRaidMode->ClaimBossRaidTreasure(id).Forget();
  Play("wait 1 \n line good");
  // A lost answer must not mark the chest as opened. The second press then settles the claim, and
  // nothing may be left on record.
  EXPECT_FALSE(Root().BossRaidMode->IsClaimedBossRaidTreasure(id));
  Await(Root().BossRaidMode->ClaimBossRaidTreasure(id));
  EXPECT_TRUE(Root().BossRaidMode->IsClaimedBossRaidTreasure(id));
  EXPECT_TRUE(Player().ClaimsRoamingData->Claims.empty());
}

TEST_F(ServerClaimsTest, AGiftWhoseAnswerWasLostArrivesOnceAfterARestart) {
  BootToMenu();
  const std::string route = AzureFunctionSettings::Instance().URL + CloudRoutes::GiftCodes::REDEEM_GIFT_CODE.path;
  LocalBackend backend(dataFolder, DateTime::UtcNow);
  // The backend really redeems the code, as the status 200 shows, but the game is told that the
  // request timed out. So the server counts the code as used while the player has nothing yet.
  Http::Serve(route, [&](const HttpRequest& request) {
    EXPECT_EQ(backend.Handle(request).status, 200);
    return HttpResponse::TimedOut();
  });
  const auto gems = [] { return Player().CurrencyRoammingData->GetQuantityCurrency(ItemType::Gem); };
  const int64_t before = gems();
  // Saved before the code is entered, so that the load further down brings back a state that knows
  // nothing of the gift.
  Utils::SaveAllPlayerData(true);
  Play(
      "wait 3 \n skip-tutorials \n tap SettingsButton \n wait-for PopupMenuSettings \n tap GiftCode \n wait-for "
      "PopupRedemCode \n tap Code \n type welcome \n tap Redeem \n wait 1 \n expect Toasts common/claim_on_its_way");
  EXPECT_EQ(gems(), before);
  CloudSave::LoadAllPlayerData({}, {});  // from before the code was entered
  Play("wait 1");
  // The open claim must outlive the loading of an older save; otherwise nothing would be left to
  // ask for the gift again.
  EXPECT_EQ(Player().ClaimsRoamingData->Claims.size(), 1u);

  // Now the menu opens before the player has signed in.
  Play("line 5 \n restart 60 \n wait-for MainMenu \n wait 60 \n line good");
  // The size of the gift is measured rather than written down. After one more restart the total
  // must still be before + gift, which a second payment would break.
  const int64_t gift = gems() - before;
  EXPECT_GT(gift, 0);
  EXPECT_TRUE(Player().ClaimsRoamingData->Claims.empty());
  Play("restart 60 \n wait-for MainMenu \n wait 20");
  EXPECT_EQ(gems(), before + gift);
}

TEST_F(ServerClaimsTest, ACodeWhoseAnswerWasLostBringsItsGiftOnceItIsEnteredAgain) {
  BootToMenu();
  bool isLost = true;
  LocalBackend backend(dataFolder, DateTime::UtcNow);
  Http::Serve(AzureFunctionSettings::Instance().URL + CloudRoutes::GiftCodes::REDEEM_GIFT_CODE.path,
              [&](const HttpRequest& request) {
                // The backend handles each request, also the one whose reply is dropped. The
                // exchange yields true once and then false: the first request times out and the
                // second gets its real reply.
                const HttpResponse reply = backend.Handle(request);
                return std::exchange(isLost, false) ? HttpResponse::TimedOut() : reply;
              });
  Play("wait 3 \n skip-tutorials \n tap SettingsButton \n wait-for PopupMenuSettings \n tap GiftCode");
  const int64_t before = Held(ItemType::Gem);
  Play("wait-for PopupRedemCode \n tap Code \n type welcome \n tap Redeem \n wait 1");
  EXPECT_EQ(Held(ItemType::Gem), before);
  Play("tap Code \n type welcome \n tap Redeem \n wait-for PopupRewardItem 4");
  EXPECT_GT(Held(ItemType::Gem), before);
}

TEST_F(ServerClaimsTest, AfterAFirstStartWithoutALineTheFirstCodeBringsItsGift) {
  // The line is cut from within the boot, so the first start runs without it. It returns only just
  // before Redeem is tapped.
  BootToMenu([] { Network::SetOffline(true); });
  Play("wait 3 \n skip-tutorials \n tap SettingsButton \n wait-for PopupMenuSettings \n tap GiftCode");
  const int64_t before = Held(ItemType::Gem);
  Play("wait-for PopupRedemCode \n tap Code \n type welcome \n offline off \n tap Redeem \n wait 3");
  EXPECT_GT(Held(ItemType::Gem), before);
}

TEST_F(ServerClaimsTest, AGiftIsInTheCloudsCopyAtOnce) {
  BootToMenu();
  const auto gems = [] { return Player().CurrencyRoammingData->GetQuantityCurrency(ItemType::Gem); };
  const int64_t before = gems();
  Play(
      "wait 3 \n skip-tutorials \n tap SettingsButton \n wait-for PopupMenuSettings \n tap GiftCode \n wait-for "
      "PopupRedemCode \n tap Code");
  // The trailing space must not keep the code from being recognised.
  playtest->Type("welcome ");  // as it comes from the clipboard
  Play("tap Redeem \n wait 3");
  const int64_t after = gems();
  EXPECT_GT(after, before);
  // With the local gems set to 0, only the cloud's copy can bring back the amount noted in
  // `after`.
  Player().CurrencyRoammingData->GetCurrency(ItemType::Gem).value = 0;
  CloudSave::LoadAllPlayerData({}, {});
  Play("wait 1");
  EXPECT_EQ(gems(), after);
}

TEST_F(ServerClaimsTest, AGiftThatThisVersionLacksWaitsForTheNext) {
  BootToMenu();
  // The second reward is a rune with an id that the game's tables lack. The gift is settled whole
  // or not at all, so the gems stay as they were and the claim remains on record.
  const RedeemGiftCodeResponse gift{.Rewards = {{.Quantity = 10}, {999999, 1, ItemType::Rune}}, .IsSuccess = true};
  Http::Serve(AzureFunctionSettings::Instance().URL + CloudRoutes::GiftCodes::REDEEM_GIFT_CODE.path,
              [gift](const HttpRequest&) { return HttpResponse{.body = ToJson(gift).Dump()}; });
  const int64_t before = Held(ItemType::Gem);
  ExpectError("could not be settled");
  Play(
      "wait 3 \n skip-tutorials \n tap SettingsButton \n wait-for PopupMenuSettings \n tap GiftCode \n wait-for "
      "PopupRedemCode \n tap Code \n type new \n tap Redeem \n wait 1 \n expect Toasts "
      "common/redem_code_newer_version");
  EXPECT_EQ(Held(ItemType::Gem), before);
  EXPECT_EQ(Player().ClaimsRoamingData->Claims.size(), 1u);
}

TEST_F(ServerClaimsTest, AGiftShowsWhatItsBoxesHeldAndWhoJoins) {
  BootToMenu();
  const RedeemGiftCodeResponse gift{.Rewards = {{7, 2, ItemType::GachaBox}, {3, 1, ItemType::Hero}}, .IsSuccess = true};
  Http::Serve(AzureFunctionSettings::Instance().URL + CloudRoutes::GiftCodes::REDEEM_GIFT_CODE.path,
              [gift](const HttpRequest&) { return HttpResponse{.body = ToJson(gift).Dump()}; });
  Play(
      "wait 3 \n skip-tutorials \n tap SettingsButton \n wait-for PopupMenuSettings \n tap GiftCode \n wait-for "
      "PopupRedemCode \n tap Code \n type new \n tap Redeem \n wait-for PopupRewardItem");
  // Two boxes give two runes. In the popup the hero comes first, although the gift lists the boxes
  // before him.
  EXPECT_EQ(Player().RuneInventoryRoammingData->CountItems(), 2);
  std::vector<ItemType> shown;
  for (const auto& slot : ScreenNavigator::GetPopupLast()->GetComponentsInChildren<UIBaseItem>()) {
    shown.push_back(slot->Data()->ItemType);
  }
  EXPECT_EQ(shown, (std::vector{ItemType::Hero, ItemType::Rune, ItemType::Rune}));
}

TEST_F(ServerClaimsTest, AGiftedWeaponHasItsRarityAndNoStars) {
  BootToMenu();
  // The last two numbers sent are 4 and 2, yet the weapon must arrive with star 0, so neither of
  // them may end up as its stars.
  const RedeemGiftCodeResponse gift{.Rewards = {{40001, 1, ItemType::Equipment, 4, 2}}, .IsSuccess = true};
  Http::Serve(AzureFunctionSettings::Instance().URL + CloudRoutes::GiftCodes::REDEEM_GIFT_CODE.path,
              [gift](const HttpRequest&) { return HttpResponse{.body = ToJson(gift).Dump()}; });
  Await(Global<AppScope>().scope->Resolve<ServerClaims>()->Make("gift_code", Json::Object({{"code", "NEW"}})));
  const auto weapons = Player().InventoryRoammingData->GetEquipmentUnequip(EquipmentType::Weapon);
  const auto gifted = std::ranges::find(weapons, 40001, &ItemState::DbKey);
  // Without a match the iterator could not be read, so the test has to stop here.
  ASSERT_NE(gifted, weapons.end());
  EXPECT_EQ((*gifted)->rarity, ItemRarity::Legendary);
  EXPECT_EQ((*gifted)->star, 0);
}

TEST_F(ServerClaimsTest, AGiftThatTheCloudsCopyLacksIsGivenOnceMore) {
  BootToMenu();
  Play("wait 3 \n skip-tutorials");
  // This puts a copy without the gift into the cloud before uploads are stopped.
  Utils::SaveAllPlayerData(true);
  Play("wait 1");
  CloudSave::SetChoice(CloudChoice::Damaged);  // so nothing more is uploaded
  Play(
      "tap SettingsButton \n wait-for PopupMenuSettings \n tap GiftCode \n wait-for PopupRedemCode \n tap Code \n "
      "type welcome \n tap Redeem \n wait 3");
  const int64_t after = Held(ItemType::Gem);
  for (int load = 0; load < 2; ++load) {
    CloudSave::LoadAllPlayerData({}, {});
    Play("wait 1");
    // The first load brings the copy without the gift, so the gems drop below `after` until the
    // claim is paid again. By the second load the cloud must hold the gift: the gems do not drop,
    // and the wait adds nothing on top.
    EXPECT_EQ(Held(ItemType::Gem) < after, load == 0);
    Play("wait 30");
    EXPECT_EQ(Held(ItemType::Gem), after);
  }
}

TEST_F(ServerClaimsTest, AGiftWaitsForTheAccountThatAskedForIt) {
  BootToMenu();
  Play(
      "wait 3 \n skip-tutorials \n tap SettingsButton \n wait-for PopupMenuSettings \n tap GiftCode \n wait-for "
      "PopupRedemCode \n tap Code \n type welcome \n line lost \n tap Redeem \n wait 1 \n line good");
  const int64_t before = Held(ItemType::Gem);
  // Under another user id the open claim must lie still through the whole wait. Once the old id is
  // back, the same wait is enough to pay it.
  const std::string own = std::exchange(Player().AccountRoamingData->userId, "another");
  Play("wait 40");
  EXPECT_EQ(Held(ItemType::Gem), before);
  Player().AccountRoamingData->userId = own;
  Play("wait 40");
  EXPECT_GT(Held(ItemType::Gem), before);
}

TEST_F(ServerClaimsTest, ASweepCostsItsTicketAlsoInACloudSaveFromBeforeIt) {
  BootToMenu();
  Play("wait 2");
  Await(Root().BossRaidMode->Connect());
  ASSERT_TRUE(Await(Root().Users->FetchBossRaidUserDataFromServer(true)));
  const ItemPtr ticket = Root().BossRaidMode->GetCostPlay();
  const auto tickets = [&] { return Player().CurrencyRoammingData->GetQuantityCurrency(*ticket); };
  const int64_t before = tickets();
  ASSERT_GT(before, 0);
  Utils::SaveAllPlayerData(true);
  // A day is skipped after the save, so the cloud holds yesterday's tickets while the sweep is
  // paid from today's.
  Play("wait 1 \n skip-time 86400 \n wait 1 \n line lost");
  Root().BossRaidMode->CheckNewDay();
  Root().BossRaidMode->SweepBossRaidUserData({.Duration = 60, .PlayerDamageDeal = 5000}).Forget();
  Play("wait 1 \n line good");
  // The ticket is gone although the answer to the sweep was lost.
  EXPECT_EQ(tickets(), before - 1);
  CloudSave::LoadAllPlayerData({}, {});  // which holds the tickets of the day before
  Play("wait 60");
  EXPECT_TRUE(Player().ClaimsRoamingData->Claims.empty());
  // The new day is checked again after the older save was loaded. Whatever that gives back, the
  // ticket of the sweep must still be missing: with 3 tickets at first, 2 must remain.
  Root().BossRaidMode->CheckNewDay();
  EXPECT_EQ(tickets(), before - 1);
}

TEST_F(ServerClaimsTest, ACodeThatIsRefusedLateSaysWhy) {
  // Announced before the boot, as the error comes up in the middle of the script, when Redeem
  // meets the dead line.
  ExpectError("The connection was refused");
  BootToMenu();
  Play(
      "wait 3 \n skip-tutorials \n tap SettingsButton \n wait-for PopupMenuSettings \n tap GiftCode \n wait-for "
      "PopupRedemCode \n tap Code \n type allgone \n line down \n tap Redeem \n wait 12 \n line good \n restart 60");
  // The refusal arrives only after the restart, long after the popup was left, so a toast has to
  // name the reason.
  Play("wait-for toast_message 40 \n expect toast_message common/redem_code_usage_limit_reached");
}

TEST_F(ServerClaimsTest, ARaidThatEndsWithoutALineIsOnRecordAfterTheNextStart) {
  BootToMenu();
  Play("wait 2");
  // Connects and then reads the record from the server, so the damage checked at the end is what
  // the server has, not what the game remembers.
  const auto fetchRecord = [this] {
    Await(Root().BossRaidMode->Connect());
    return Await(Root().Users->FetchBossRaidUserDataFromServer(true));
  };
  ASSERT_TRUE(fetchRecord());
  Network::SetOffline(true);
  Root().BossRaidMode->EndFight({.Duration = 60, .PlayerDamageDeal = 5000}, "", false).Forget();
  Play("wait 0.1 \n offline off \n restart 60 \n wait-for MainMenu \n wait 20");
  // Exactly 5000 means that the fight was neither lost nor reported twice.
  EXPECT_EQ(fetchRecord()->GetTotalDealDamage(), 5000);
}

TEST_F(ServerClaimsTest, ARunThatNeverBeganCostsNothing) {
  BootToMenu();
  Play("wait 2 \n skip-tutorials");
  const auto energy = [] { return Player().CurrencyRoammingData->Energy(); };
  const int full = energy();
  // The energy is taken at the tap, before the battle is up. A restart at this point must give it
  // back.
  Play("tap BattleButton \n wait 0.1");
  EXPECT_LT(energy(), full);
  Play("restart \n wait-for MainMenu \n wait 1");
  EXPECT_EQ(energy(), full);
  // Once the battle is on screen and the loading screen is gone, the run has begun, and the
  // restart no longer returns its cost.
  Play("tap BattleButton \n wait-for UIBattle \n wait-gone ScreenLoading \n restart \n wait-for MainMenu \n wait 1");
  EXPECT_LT(energy(), full);
}

}  // namespace
