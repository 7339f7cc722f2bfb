/*
 * Follows player records from memory to the save file and back. A change lives in the record
 * first, is copied into the cached save at the end of the frame or at a checkpoint, and reaches
 * the disk with a later write; the tests stop at each of these stages by stepping frames, storing
 * or relaunching. They also cover failed writes, partly unreadable saves, wiping, the order of
 * messages and saves, and saving when the game is paused, loses focus or ends.
 */
#include "domain/player/player_data.h"

#include "domain/messages/menu_messages.h"
#include "domain/player/base_model.h"
#include "domain/player/persistence_data_manager.h"
#include "domain/player/save_trouble.h"
#include "domain/player/until_stored.h"
#include "domain/records/currency_record.h"
#include "domain/records/daily_login_record.h"
#include "domain/records/gacha_record.h"
#include "domain/records/gold_mine_records.h"
#include "domain/records/quest_chest_records.h"
#include "domain/records/ranked_records.h"
#include "domain/rewards/rewards.h"
#include "platform/storage/files.h"
#include "support/player_test.h"

namespace {

struct Ping {};

class PlayerDataTest : public PlayerTest {
 protected:
  // Returns a reference into the live record, so writing through it neither saves nor announces
  // anything. Fetching it anew on each call matters because a relaunch replaces the record.
  static int64_t& Coins() { return Player().CurrencyRoammingData->GetCurrency(ItemType::Coin).value; }
  // Parses the file afresh on each call, and gives an empty object when there is none.
  static Json OnDisk() { return Json::Parse(Files::Read(Files::InDataFolder("zq.brask")).value_or("{}")); }
};

TEST_F(PlayerDataTest, OnlyWhatWasStoredSurvivesARestart) {
  EXPECT_EQ(Coins(), 500);
  EXPECT_EQ(Player().CurrencyRoammingData->Energy(), 30);
  EXPECT_FALSE(Player().LeaderboardRoamingData);
  EXPECT_FALSE(SaveFiles::FileExists());

  Coins() = 700;
  Player().GachaRoammingData->GetScenario(5).openTime = 1;
  ASSERT_TRUE(Player().SaveAll());
  EXPECT_EQ(OnDisk().Size(), 41u) << "all but the gacha and leaderboard records";
  EXPECT_EQ(OnDisk().At("___arena").At("value").At("UserData").At("SeasonId"), -1);

  // Update only asks for a save. Relaunching before the frame ends loses the 900, and the 700
  // stored earlier comes back.
  Player().CurrencyRoammingData.Update([](auto&) { Coins() = 900; });
  Relaunch();
  EXPECT_EQ(Coins(), 700);

  Player().CurrencyRoammingData.Update([](auto&) { Coins() = 900; });
  // The same change as before, but stored explicitly, so it survives.
  PlayerData::StoreCachedFile();
  Relaunch();
  EXPECT_EQ(Coins(), 900);
}

TEST_F(PlayerDataTest, ASavedRecordIsWrittenAtTheEndOfTheFrameOrAtACheckpoint) {
  const auto saved = [](const Json& file) {
    return FromJson<CurrencyRoammingData>(file.At("__currency").At("value")).GetQuantityCurrency(ItemType::Coin);
  };
  const auto copyInMemory = [] { return SaveFiles::LoadContent(SaveFiles::DefaultSettings()); };
  int badgeChecks = 0;
  const Subscription counting = Bus::Subscribe<RefreshNoti>([&](const RefreshNoti&) { ++badgeChecks; });
  // Save only marks the record. The coin is set to 1 afterwards and still ends up in the copy,
  // because the record is turned into JSON at the end of the frame.
  Player().CurrencyRoammingData.Save();
  Coins() = 1;
  EXPECT_FALSE(copyInMemory().Has("__currency"));
  Step(3);
  EXPECT_EQ(saved(copyInMemory()), 1);
  // Three frames have passed, but one save leads to one badge check.
  EXPECT_EQ(badgeChecks, 1);

  Player().CurrencyRoammingData.Save();
  Coins() = 2;
  // Storing does not wait for the frame to end: it first takes in the records marked for saving,
  // with the values they have now.
  PlayerData::StoreCachedFile();
  EXPECT_EQ(saved(OnDisk()), 2);

  // What is let go of was saved before.
  Coins() = 3;
  Player().CurrencyRoammingData.Save();
  // Unloading writes the pending save into the copy first; otherwise the 3 would vanish with the
  // record.
  Player().CurrencyRoammingData.Unload();
  EXPECT_EQ(saved(copyInMemory()), 3);
}

TEST_F(PlayerDataTest, AClaimMadeAmidAGrantDoesNotStoreHalfOfIt) {
  Player().CurrencyRoammingData.Update([](auto&) { Coins() = 900; });
  // Waiting for storage in the middle of a frame must not force a write at once, since other parts
  // of the same grant may still be to come.
  const Task<> stored = UntilStored({});
  EXPECT_FALSE(SaveFiles::FileExists());
  Step();
  EXPECT_TRUE(stored.IsDone() && SaveFiles::FileExists());
}

TEST_F(PlayerDataTest, WhatThePlayerHasChosenReachesTheDiskBeforeLong) {
  Player().CurrencyRoammingData.Update([](auto&) { Coins() = 900; });
  // Nothing here asks for a write to disk: a plain Update must get there by itself within these 11
  // seconds.
  Run(11);
  EXPECT_TRUE(SaveFiles::FileExists());
  Relaunch();
  EXPECT_EQ(Coins(), 900);
}

TEST_F(PlayerDataTest, AGrantAndAPaymentReachTheDiskByThemselves) {
  const auto storedGems = [] {
    SaveFiles::FileExists();  // Waits for the write.
    return OnDisk().Has("__currency") ? FromJson<CurrencyRoammingData>(OnDisk().At("__currency").At("value"))
                                            .GetQuantityCurrency(ItemType::Gem)
                                      : 0;
  };
  Utils::AddRewards(MakeItem(ItemType::Gem, 500), "gift", {.showPopup = false});
  Step();
  const int64_t gems = storedGems();
  // A lower bound, because the player may own gems before the gift. The later checks count from
  // this amount.
  EXPECT_GE(gems, 500);
  EXPECT_TRUE(Utils::SpentRewards(MakeItem(ItemType::Gem, 100), "shop"));
  EXPECT_TRUE(Utils::SpentRewards(MakeItem(ItemType::Gem, 10), "shop"));
  Step();
  // The first payment does not write at once, so after one frame the disk still shows the amount
  // before both. Half a second later a write holds the two together, 100 + 10 less.
  EXPECT_EQ(storedGems(), gems) << "payments in quick succession share a write";
  Run(0.5);
  EXPECT_EQ(storedGems(), gems - 110);

  // A write that fails is reported and tried again, and everybody hears of both.
  std::vector<bool> troubles;
  Bus::Subscribe<SaveTrouble>([&](const SaveTrouble& trouble) { troubles.push_back(trouble.hasBegun); });
  std::filesystem::remove(Files::InDataFolder("zq.brask"));
  // A folder in the place of the save file makes the write fail. Removing it below lets the retry
  // succeed.
  std::filesystem::create_directory(Files::InDataFolder("zq.brask"));
  ExpectError("Could not save zq.brask");
  PlayerData::RequestSave();
  Run(0.6);
  // Waits until the failed write is over, so that the next step can deliver its message.
  SaveFiles::FileExists();
  Step();
  std::filesystem::remove(Files::InDataFolder("zq.brask"));
  Run(4);
  EXPECT_EQ(storedGems(), gems - 110);
  Step(2);
  EXPECT_EQ(troubles, (std::vector{true, false}));
}

TEST_F(PlayerDataTest, MissingFieldsKeepTheirDefaultsAndABadRecordCostsOnlyItself) {
  // `currencys` has the wrong type, which costs the whole currency record: energy falls back to
  // the default 30 even though its 7 was readable. The daily login record beside it keeps its
  // loop.
  const std::string save = R"({"__dailylogin": {"value": {"CurrentLoop": 2}},
                               "__currency": {"value": {"energy": 7, "currencys": 3}}})";
  Files::WriteAtomically(Files::InDataFolder("zq.brask"), save);
  ExpectError("partly unreadable");

  EXPECT_EQ(Player().DailyLoginRoammingData->CurrentLoop, 2);
  EXPECT_EQ(Player().DailyLoginRoammingData->TotalDayLogin, -1);
  EXPECT_EQ(Player().CurrencyRoammingData->Energy(), 30);
  Player().SaveAll();
  // SaveAll has written a new file by now, but the copy must still hold the original text.
  EXPECT_EQ(Files::Read(Files::InDataFolder("zq.brask.unreadable-1")), save);
}

TEST_F(PlayerDataTest, AMessageFollowsAPlainSaveAndPrecedesADecidedOne) {
  auto& mine = Player().GoldMineRoammingData;
  std::vector<int> savedWhenHeard;
  // Notes the value already saved at the moment each message arrives, which shows whether the save
  // came before or after it.
  Bus::Subscribe<Ping>([&](const Ping&) { savedWhenHeard.push_back(Saved(mine).At("numberShowAds").AsInt()); });
  const auto watch = [](GoldMineRoammingData& record) { ++record.numberShowAds; };
  const auto yes = [](GoldMineRoammingData&) { return true; };
  const auto no = [](GoldMineRoammingData&) { return false; };

  mine.Update(watch, Ping{});
  // With a deciding function the message goes out before the save: memory holds 2, but listeners
  // still find 1.
  mine.Update(watch, yes, Ping{});
  Step();
  // A refusal neither saves nor sends the message, but the change stays in memory. The two refused
  // updates raise it to 4, which the next accepted one saves.
  EXPECT_FALSE(mine.Update(watch, no, Ping{}));
  EXPECT_FALSE(mine.Update(watch, no));
  EXPECT_EQ(Saved(mine).At("numberShowAds"), 2);
  EXPECT_TRUE(mine.Update(yes, Ping{}));
  EXPECT_EQ(Saved(mine).At("numberShowAds"), 4);
  mine.Overwrite(std::make_shared<GoldMineRoammingData>(), Ping{});
  EXPECT_EQ(savedWhenHeard, (std::vector{1, 1, 2, 0}));

  mine.Remove();
  mine.Unload();
  // After Remove and Unload there is no record left, so Save must not bring one back. Reading
  // throws until CreateNew makes a fresh one.
  mine.Save();
  EXPECT_TRUE(Saved(mine).IsNull());
  EXPECT_THROW((void)mine->numberShowAds, std::logic_error);
  mine.CreateNew();
  EXPECT_EQ(Saved(mine).At("numberShowAds"), 0);
}

TEST_F(PlayerDataTest, AWipedSaveStaysWiped) {
  // Covers a save already on disk and one still waiting in memory; neither may return after the
  // wipe.
  for (const bool stored : {true, false}) {
    Player().GachaRoammingData.Update([](auto& gacha) { gacha.GetScenario(5).openTime = 1; });
    if (stored) PlayerData::StoreCachedFile();

    // Unloading comes before deleting because it passes pending saves on to the cached copy, which
    // would otherwise be filled again after the wipe.
    Player().UnloadAll();
    PlayerData::DeleteFile();
    Player().Initialize(true);
    Player().SaveAll();
    EXPECT_FALSE(OnDisk().Has("__gacha")) << stored;
    std::filesystem::remove(Files::InDataFolder("zq.brask"));
  }
}

TEST_F(PlayerDataTest, HeldEntriesOutliveGrowthResetsAndReloads) {
  ValueUserData& chest = Player().DailyQuestRoammingData->GetChestClaimed(0);
  // Growing to a hundred entries must not move the first one, or the reference held above would
  // dangle.
  for (int index = 1; index < 100; ++index) Player().DailyQuestRoammingData->GetChestClaimed(index);
  chest.Claim();
  EXPECT_TRUE(Player().DailyQuestRoammingData->IsClaimedChest(0));

  Player().DailyQuestRoammingData->Clear();
  Player().UnloadAll();
  Player().Initialize(true);
  chest.Claim();
  // The held entry keeps counting, 1 and then 2, although the record has let go of it. The
  // reloaded record has an entry of its own, still at 0.
  EXPECT_EQ(chest.value, 2);
  EXPECT_EQ(Player().DailyQuestRoammingData->GetChestClaimed(0).value, 0);
}

TEST_F(PlayerDataTest, TheGameSavesWhenItLeavesTheForegroundAndWhenItEnds) {
  const auto persistence = Make<PersistenceDataManager>();
  const auto stored = [] { return FromJson<CurrencyRoammingData>(OnDisk().At("__currency").At("value")).energy; };
  int64_t& energy = Player().CurrencyRoammingData->energy;

  energy = 1;
  engine->SetPaused(true);
  // Changed after the pause, so the stored 1 proves that pausing saved and resuming did not. The
  // steps below tell losing focus and destruction apart in the same way.
  energy = 2;
  engine->SetPaused(false);
  EXPECT_EQ(stored(), 1);
  engine->SetFocused(false);
  energy = 3;
  engine->SetFocused(true);
  EXPECT_EQ(stored(), 2);
  persistence->Owner().DestroyNow();
  EXPECT_EQ(stored(), 3);
  EXPECT_EQ(PlayerData::ManagerOrNull(), nullptr);
}

TEST_F(PlayerDataTest, AModelKeepsOneValueUnderItsOwnKey) {
  BaseModel<int> model;
  model.Init("volume", 4);
  model.Modify([](int& value) { value += 1; });
  // The function returns false, so the 6 stays in memory only. Unloading drops it, and the next
  // read loads the saved 5.
  EXPECT_FALSE(model.Modify([](int& value) { return ++value < 0; }));
  model.Unload();
  EXPECT_EQ(model.Value(), 5);
  model.Remove();
  // With the stored value gone, loading falls back to the default of 4 given to Init.
  model.Load();
  EXPECT_EQ(model.Value(), 4);
}

}  // namespace
