/*
 * Plays campaign runs in the battle scene and checks what they pay, record and leave behind when
 * they end or are cut short. The tests start a run, clear rooms, kill the hero and answer the
 * blank popups by hand, then read the campaign record, the coin total and the stored snapshot.
 * Interruptions go through a reboot, after which the offer to resume is accepted and the run
 * continues from the last exit the hero took. Records, hero and controller are looked up again
 * after a reboot, so values to compare are copied beforehand.
 */
#include "combat/boons/boon_ids.h"
#include "combat/boons/boon_manager.h"
#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "config/heroes/hero_ingame_table.h"
#include "config/mastery/mastery_table.h"
#include "config/quests/quest_types.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/boon_messages.h"
#include "domain/records/campaign_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/idle_chest_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "domain/run/stored_run.h"
#include "gameplay/battle/battle_services.h"
#include "gameplay/battle/notify_popup_game_progression.h"
#include "gameplay/run_test.h"
#include "map/objects/gate.h"
#include "platform/core/bus.h"
#include "platform/device/device.h"
#include "platform/storage/files.h"
#include "platform/storage/preferences.h"

namespace {

using namespace std::string_literals;

// Rooms count from 0, so a whole run passes through 21 of them.
constexpr int kLastRoom = 20;
constexpr int kRoomWithFirstReward = 2;

class CampaignTest : public RunTest {
 protected:
  CampaignTest() {
    // Quest progress is tallied in the map below, so a test can tell a quest that was triggered
    // once from one triggered twice.
    Global<BattleServices>().triggerQuest = [this](QuestType type, int count, bool) { quests[type] += count; };
  }

  // Looks the record up at each call, so that a read after a reboot or an Init sees the reloaded
  // data and not an old object.
  static CampaignRoammingData& Record() { return *Player().CampaignRoammingData; }
  static bool IsFirstRewardClaimed() {
    return Record().IsClaimedFirstRewards(0, kRoomWithFirstReward, WorldMode::Easy);
  }
  int64_t Coins() const { return AmountOf(Controller().GetTotalRewards(), ItemType::Coin); }

  // The revive popup is a blank, so this does the accepting in its place. A failed ASSERT leaves
  // just this helper, and the calling test goes on.
  void AcceptRevive() {
    ASSERT_TRUE(IsOpen("PopupRevive"));
    // Fetched before the popup closes, because PopupArgs reads whichever window is on top.
    const auto controller = PopupArgs().Get<Ref<BaseBattleGameController>>(0);
    ++controller->ReviveCount;
    Bus::Publish(Revive{});
    ClosePopup();
    Await(controller->OnRevive());
  }

  /// Quits the game, starts it again and accepts its offer to resume the run.
  void CloseAndGoOn() {
    Reboot();
    // Not awaited: the offer waits for the answer that is clicked two lines further down.
    NotifyPopupGameProgression::Action().Forget();
    Settle();
    Click("PopupActivityYesNo", "Yes");
    AwaitFirstRoom();
  }

  std::map<QuestType, int> quests;
};

// The hero is killed after the last room is cleared but before the result shows. The win must
// stand, and the quest, the unlock and the run must each count once.
TEST_F(CampaignTest, AWholeRunPlaysEachMapOnceAndPaysOnceEvenIfTheHeroFallsInTheSlowMotion) {
  std::set<std::string> maps;
  Bus::Subscribe<OnRoomStarted>([&] { maps.insert(Controller().WorldName()); });
  Start();
  PlayRooms(kLastRoom);
  // A set drops repeats, so 21 names for rooms 0 to 20 means that no map came twice.
  EXPECT_EQ(maps.size(), kLastRoom + 1);
  ClearRoom();
  EXPECT_EQ(Clock::TimeScale(), 0.2f);
  KillHero();
  // Neither a revive offer nor a defeat may open in this stretch; the victory has to be there one
  // second later.
  Run(4);
  EXPECT_FALSE(windows->IsOpeningAModal());
  Run(1);

  ASSERT_TRUE(IsOpen("PopupVictory"));
  EXPECT_EQ(Clock::TimeScale(), 1);
  EXPECT_GT(AmountOf(PopupArgs().Get<ItemList>(0), ItemType::Coin), 1000);
  EXPECT_EQ(quests[QuestType::PlayCampaign], 1);
  // The quest tally must agree with the run's own count of kills, which catches kills reported
  // twice or not at all.
  EXPECT_EQ(quests[QuestType::KillAnyEnemy], Controller().ShareValue()->GetShared<int>(SharedValueKey::KillAnyEnemy));
  EXPECT_EQ(Record().WorldUnlock, 1);
  EXPECT_EQ(Record().runCount, 1);
  EXPECT_TRUE(Record().IsPassedStage(0, kLastRoom - 1, WorldMode::Easy));
  EXPECT_TRUE(IsFirstRewardClaimed());
  // The stored data outlives the reboot, so a finished run that had left its snapshot would show
  // up here.
  Reboot();
  EXPECT_FALSE(StoredRun::HasProgressionSave());
}

// Starts in room 2 and moves on to room 3, so the first reward has been earned but is still
// unclaimed when he falls. The claim is recorded at the final death, not at the first.
TEST_F(CampaignTest, TheFirstDeathOffersARevivalAndTheSecondEndsTheRun) {
  Start(GameMode::Campaign, 0, kRoomWithFirstReward);
  PlayRooms(1);
  ClearRoom();
  const int64_t coins = Coins();
  KillHero();
  EXPECT_FALSE(IsFirstRewardClaimed()) << "abandoning now would lose it for good";
  AcceptRevive();
  EXPECT_EQ(Coins(), coins) << "the room has paid already";
  EXPECT_FALSE(TheHero().vitals->IsDead);
  // The protection after a revival has to last 1.4 seconds and be gone at 1.6.
  Run(1.4);
  EXPECT_TRUE(TheHero().vitals->takeNoDamage);
  Run(0.2);
  EXPECT_FALSE(TheHero().vitals->takeNoDamage);
  PickBoons();

  // Read again after the boons, so the defeat popup is compared with the total just before the
  // second death.
  const int64_t owed = Coins();
  KillHero();
  EXPECT_FALSE(windows->IsOpeningAModal());
  Settle();
  ASSERT_TRUE(IsOpen("PopupDefeat"));
  EXPECT_EQ(AmountOf(PopupArgs().Get<ItemList>(0), ItemType::Coin), owed);
  EXPECT_TRUE(IsFirstRewardClaimed());
  // He dies in room 3, but the record keeps room 2, the last one he left.
  EXPECT_EQ(Record().roomId, kRoomWithFirstReward);
  EXPECT_EQ(Record().runCount, 2);
}

// The clear is published while the revive offer is open. Its coins must wait: none for a dead
// hero, then paid on revival without a second clear.
TEST_F(CampaignTest, ARoomClearedOverTheHerosBodyPaysWhenHeIsRevived) {
  Start(GameMode::Campaign, 0, 1);
  KillHero();
  Bus::Publish(KillAllEnemy{});
  EXPECT_EQ(Coins(), 0);
  AcceptRevive();
  EXPECT_GT(Coins(), 0);
}

TEST_F(CampaignTest, WhoeverFallsWithTheLastBossMustBeRevivedToWin) {
  Start(GameMode::Campaign, 0, kLastRoom);
  // Calls Die directly, because KillHero also settles, and the frames that pass would separate the
  // death from the clear.
  TheHero().vitals->Die(Damage(1, DamageType::Kinetic, nullptr, TheHero(), SourceDamageType::Trap));
  Bus::Publish(KillAllEnemy{});  // in the same frame
  Settle();
  // The world stays locked while the offer is open, and the revival alone then completes the win.
  EXPECT_EQ(Record().WorldUnlock, 0);
  AcceptRevive();
  EXPECT_EQ(Record().WorldUnlock, 1);
}

TEST_F(CampaignTest, AFallenHeroTakesNoExit) {
  Start(GameMode::Campaign, 0, 1);
  ClearRoom();
  Run(0.5);
  KillHero();
  // Puts the body right on the exit, which would carry a living hero to room 2.
  Controller().SetPositonHero(Controller().CurrentMap()->TeleportNextMap->GetTransform().Position());
  Run(2);
  EXPECT_EQ(run->RoomId, 1);
  AcceptRevive();
  // Losing the focus must not write a snapshot here, since this run has not yet left a room.
  engine->SetFocused(false);
  EXPECT_FALSE(StoredRun::HasProgressionSave()) << "it would resume with a dead hero";
  // He still stands on the exit, so he is moved back to the spawn point and TakeExit is what
  // brings him there later.
  Controller().SetPositonHero(Controller().CurrentMap()->playerSpawnPoint->Position());
  Run(1.8);
  PickBoons();
  TakeExit();
  EXPECT_EQ(run->RoomId, 2);
}

TEST_F(CampaignTest, ADeadHeroIsOfferedNoBoonUntilHeIsRevived) {
  Start(GameMode::Campaign, 0, 1);
  // Exactly what level 0 asks for, so one level is gained and a boon is owed at the moment he
  // dies.
  Controller().LearnExp(ConfigUtils::GetDatabase<HeroIngameScriptableObject>()->GetRequireLevelHero(0).expRequire);
  KillHero();
  Run(1);
  // AcceptRevive needs the revive offer on top, so it also fails if a boon choice has opened over
  // it.
  AcceptRevive();
  EXPECT_GT(PickBoons(), 0);

  // Owes him boons again before the second death, which must lead to the defeat with no boon
  // choice on the way.
  Controller().LearnExp(1000);
  KillHero();
  Run(0.2);
  EXPECT_FALSE(IsOpen("PopupBoon"));
  Settle();
  EXPECT_TRUE(IsOpen("PopupDefeat"));
}

TEST_F(CampaignTest, WhoeverAbandonsARunCanNeitherLoseNorResumeIt) {
  Start(GameMode::Campaign, 0, 1);
  ClearRoom();
  Run(0.5);
  Await(Controller().OnQuit());
  // After quitting, the exit must not lead on or write a new snapshot, and the death below must
  // open no window and count no run.
  Controller().SetPositonHero(Controller().CurrentMap()->TeleportNextMap->GetTransform().Position());
  Run(1);
  EXPECT_FALSE(StoredRun::HasProgressionSave());
  KillHero();
  EXPECT_FALSE(windows->IsOpeningAModal());
  EXPECT_EQ(Record().runCount, 0);
}

// The last room starts without enemies. A revival at that point must not take the empty list for a
// beaten boss.
TEST_F(CampaignTest, ARevivalBeforeTheBossHasAppearedWinsNothing) {
  Start(GameMode::Campaign, 0, kLastRoom);
  ASSERT_TRUE(Units().enemiesLife.empty());
  Await(Controller().OnRevive());
  EXPECT_FALSE(Controller().IsEndGame());
  EXPECT_EQ(Record().WorldUnlock, 0);
}

TEST_F(CampaignTest, WhatARunPaidIsOnDiskBeforeItsResultShows) {
  Start(GameMode::Campaign, 0, kLastRoom);
  ClearRoom();
  // Makes sure the check happens in the gap between the win and its popup, which is when a crash
  // would lose the pay.
  ASSERT_FALSE(IsOpen("PopupVictory"));
  const int64_t coins = Player().CurrencyRoammingData->GetQuantityCurrency(ItemType::Coin);
  ASSERT_GT(coins, 0);
  // Init reads the records from disk again. Values held just in memory would vanish here and fail
  // the checks below.
  Player().CurrencyRoammingData.Init();
  Player().CampaignRoammingData.Init();
  EXPECT_EQ(Player().CurrencyRoammingData->GetQuantityCurrency(ItemType::Coin), coins);
  EXPECT_EQ(Record().WorldUnlock, 1);
  EXPECT_EQ(Player().IdleChestRoamingData->idleChestByWorld.size(), 1);
}

// World 0 is won while the record already stands at 2. The run counts, but no idle chest entry is
// made, unlike the first win above, which adds one.
TEST_F(CampaignTest, AWorldWonAgainDoesNotLowerWhatTheIdleChestPays) {
  Record().WorldUnlock = 2;
  Start(GameMode::Campaign, 0, kLastRoom);
  ClearRoom();
  EXPECT_EQ(Record().runCount, 1);
  EXPECT_TRUE(Player().IdleChestRoamingData->idleChestByWorld.empty());
}

TEST_F(CampaignTest, AnInterruptedRunResumesAsItWasAtItsLastExit) {
  constexpr int kRageAtEachFight = 1;
  Player().HeroRoammingData->HeroSelected = kRageAtEachFight;
  Player().HeroRoammingData->GetHeroUserData(kRageAtEachFight).SkillTree = 1;
  // Saved at once, because the reboot further down loads the records anew and has to find the same
  // hero and mastery.
  Player().HeroRoammingData.Save();
  Player().MasteryRoamingData->GetMasteryItemUserData(MasteryType::StartingExp).Level = 1;
  Player().MasteryRoamingData.Save();
  Start();
  // The starting experience may already have turned into a level, so the sum of both is checked.
  EXPECT_GT(TheHero().vitals->Experience + TheHero().attributes->GetLevel(), 0);
  PickBoons();
  PlayRooms(2);
  ClearRoom();
  Run(1.8);
  PickBoons();
  // Values a fresh hero would hardly have, so a resume that fell back to defaults could not pass
  // by chance.
  TheHero().vitals->SetHealth(77);
  TheHero().attributes->OverrideBase(AttributeType::Rage, 42);
  // Asks for the hero at each call, since the reboot replaces him. The coins are element 6, which
  // is read by index further down.
  const auto state = [&] {
    const Hero& hero = TheHero();
    return std::tuple(run->RoomId, hero.attributes->GetLevel(), hero.vitals->Experience, hero.vitals->Health,
                      hero.attributes->GetModifiedValue(AttributeType::Rage), hero.boonManager->GetBoonIds(), Coins(),
                      Controller().ShareValue()->GetShared<int>(SharedValueKey::KillAnyEnemy), run->GlobalSeed);
  };
  // Taken in room 2, before the exit. Room 3 is then entered and cleared, but the resume has to
  // come back to this state, so what room 3 gave is dropped.
  const auto atExit = state();
  // Guards the comparison: two empty boon lists would be equal and prove nothing.
  ASSERT_FALSE(TheHero().boonManager->GetBoonIds().empty());
  TakeExit();
  ClearRoom();
  engine->SetFocused(false);
  PlayerData::StoreCachedFile();

  CloseAndGoOn();
  Run(2);
  EXPECT_EQ(state(), atExit);
  // Room 2 was already cleared, so no enemies come again. They must appear in room 3, which is
  // checked at the end.
  EXPECT_TRUE(Units().enemiesLife.empty());

  KillHero();
  // A death and a revival in the resumed room must not make it pay a second time.
  AcceptRevive();
  EXPECT_EQ(Coins(), std::get<6>(atExit)) << "the room paid before the interruption";
  TakeExit();
  EXPECT_EQ(run->RoomId, 3);
  EXPECT_TRUE(RunUntil([&] { return !Units().enemiesLife.empty(); }, 5));
}

TEST_F(CampaignTest, AResumedHeroIsAsStrongAndAsHurtAsBefore) {
  constexpr int kGiftOfVigor = 41024;  // gear that grants a level of a boon which its wearer may also pick
  constexpr int kSkillFromALevelOn = 43020;
  constexpr int kCriticalWhenHurt = 45005;
  constexpr int kFirstAid = 44026;
  auto& gear = Player().InventoryRoammingData;
  for (const int key : {kGiftOfVigor, kSkillFromALevelOn, kCriticalWhenHurt, kFirstAid}) {
    const auto item = gear->AddItem(key);
    // Set before the item is cached and equipped, so both calls are handed the legendary item.
    item->rarity = ItemRarity::Legendary;
    gear->AddItemCache(*item);
    PlayerDataInventoryExtension::DoEquip(*item);
  }
  for (const int countsBoons : {5, 17}) {
    const auto rune = Player().RuneInventoryRoammingData->AddItem(countsBoons);
    rune->rarity = ItemRarity::Legendary;
    PlayerDataInventoryExtension::DoEquipRune(*rune);
  }
  Start();
  Run(1);
  using namespace BoonIds;
  // One boon comes twice, so that its level, and not just its presence, has to survive the resume.
  for (const int id : {_4_DamageHPIncrease, _4_DamageHPIncrease, _52AddDosage, _46FrozenArmor, _63FireColdDuo}) {
    Bus::Publish(BoonSelected{id, true, BoonIncomeSource::UserSelected});
  }
  TheHero().vitals->Learn(2000);
  PickBoons();
  PlayRooms(2);
  ClearRoom();
  Run(1.8);
  PickBoons();
  TheHero().vitals->SetHealth(77);
  const auto state = [&] {
    const Hero& hero = TheHero();
    std::map<int, int> picks;
    for (const BoonSave& boon : hero.boonManager->GetUserSelectedBoons()) picks[boon.boonId] = boon.boonLevel;
    std::vector stats{hero.vitals->Health, hero.vitals->GetHealthMax(), hero.attributes->GetAttack()};
    using enum AttributeType;
    for (const auto stat : {ElementalBonus, DamageSkillIncreasePercent, CriticalChance}) {
      stats.push_back(hero.attributes->GetModifiedValue(stat));
    }
    return std::pair(picks, stats);
  };
  const auto atExit = state();
  // The gear adds one activation that is not a pick. With two picks, 2 are listed and 3 are
  // active; if the gear's level were saved as a pick, it would be granted again on resume.
  EXPECT_EQ(atExit.first.at(_4_DamageHPIncrease) + 1, TheHero().boonManager->GetActivationCount(_4_DamageHPIncrease));
  EXPECT_GE(TheHero().attributes->GetLevel(), 6);
  TakeExit();
  PlayerData::StoreCachedFile();

  Reboot();
  const Task<> offer = NotifyPopupGameProgression::Action();
  Settle();
  Click("PopupActivityYesNo", "Yes");
  // Waits here instead of calling AwaitFirstRoom, which would also lock the hero's health.
  ASSERT_TRUE(RunUntil([&, before = roomsStarted] { return roomsStarted > before; }, 10));
  Run(3);
  EXPECT_EQ(state(), atExit);
}

// Leaves a room after three different stays, is interrupted and resumes. Level, experience and
// number of boons must come out the same, whether the reward arrived before the exit or was still
// on its way.
TEST_F(CampaignTest, AnInterruptionAfterAHastyExitCostsNoExperienceAndNoBoon) {
  std::vector<std::tuple<int, int, size_t>> ends;
  // After the last room's experience and its boon have come, before both, and between them.
  for (const float stay : {3.f, 0.2f, 1.7f}) {
    Start();
    Bus::Publish(BoonSelected{BoonIds::_28__XP_Increase, true, BoonIncomeSource::UserSelected});
    PickBoons();
    PlayRooms(3);
    ClearRoom();
    Run(stay);
    // The two shorter stays leave their choice unanswered, so it has to come after the resume,
    // where PickBoons answers it.
    if (stay == 3) PickBoons();
    TakeExit();

    CloseAndGoOn();
    Run(3);
    PickBoons();
    const Hero& hero = TheHero();
    ends.emplace_back(hero.attributes->GetLevel(), hero.vitals->Experience, hero.boonManager->GetBoonIds().size());
    Reboot();
    // The snapshot survives the reboot and is removed, so that the next pass starts without one.
    StoredRun::DeleteSave();
  }
  // Shows that levels were gained at all; otherwise the equalities below could hold between empty
  // results.
  EXPECT_GT(std::get<0>(ends[0]), 0);
  EXPECT_EQ(ends[1], ends[0]);
  EXPECT_EQ(ends[2], ends[0]);
}

TEST_F(CampaignTest, AHeroWhoseBoostHasEndedResumesWithFullHealthAtMost) {
  Start();
  PlayRooms(1);
  // Twice the maximum stands for a boost. If the maximum is 100, the hero leaves with 200 and must
  // resume at 100, not above it.
  TheHero().vitals->SetHealth(2 * TheHero().vitals->GetHealthMax());
  PlayRooms(1);
  CloseAndGoOn();
  Run(2);
  EXPECT_EQ(TheHero().vitals->GetHealthPercent(), 1);
}

TEST_F(CampaignTest, ARunClosedAtTheRevivalOfferIsOfferedAgain) {
  Start();
  PlayRooms(3);
  const int64_t owed = Coins();
  KillHero();
  ASSERT_TRUE(IsOpen("PopupRevive"));
  engine->SetFocused(false);

  // He fell in room 3, so the resume puts him back in room 2 as he left it. The exit must lead to
  // room 3 again, with the same coins.
  CloseAndGoOn();
  Run(2);
  TakeExit();
  EXPECT_EQ(run->RoomId, 3);
  EXPECT_EQ(Coins(), owed);
}

TEST_F(CampaignTest, TheRunAfterTheTutorialResumesWithARevivalAndAReroll) {
  Start();
  // A run entered this way normally has its reroll spent and offers no revival, as the end of the
  // tutorial tests shows. After the resume the count must be back at 0 and the offer must open.
  Controller().TutorialToWorld1();
  PlayRooms(2);
  CloseAndGoOn();
  EXPECT_EQ(run->RerollBoonCount, 0);
  KillHero();
  Run(1);
  EXPECT_TRUE(IsOpen("PopupRevive"));
}

TEST_F(CampaignTest, AFirstRewardIsWonAgainWhenItsRoomIsResumed) {
  Start(GameMode::Campaign, 0, kRoomWithFirstReward);
  PlayRooms(1);
  engine->SetFocused(false);
  CloseAndGoOn();
  EXPECT_EQ(run->RoomId, kRoomWithFirstReward);
  // Makes the next death final. The run then ends, and even so the reward of the resumed room must
  // not be marked as claimed.
  Controller().SetAllowRevive(false);
  KillHero();
  EXPECT_FALSE(IsFirstRewardClaimed()) << "the run has paid none";
}

TEST_F(CampaignTest, WhatWasBoughtAfterTheLastExitIsHeldForTheResumedRun) {
  Start();
  PlayRooms(1);
  // Bought in room 1, which is then left by its exit, so the snapshot is newer than this purchase
  // and the resume must not hold it.
  StoredRun::Buy(*run, RunPurchase::Reroll);
  PlayRooms(1);
  KillHero();
  // These two are bought in room 2, after the last exit. The snapshot knows nothing of them, so
  // they have to be held separately and given to the resumed run.
  StoredRun::Buy(*run, RunPurchase::Revive, MakeItem(ItemType::Gem, 30));
  StoredRun::Buy(*run, RunPurchase::Boon, nullptr, BoonIds::_46FrozenArmor);
  AcceptRevive();
  engine->SetFocused(false);
  PlayerData::StoreCachedFile();

  CloseAndGoOn();
  Run(3);
  EXPECT_FALSE(StoredRun::IsHeld(RunPurchase::Reroll)) << "It was used in a room that is done with";
  EXPECT_TRUE(TheHero().boonManager->GetBoonRuntime(BoonIds::_46FrozenArmor));
  KillHero();
  Run(1);
  // The held revive is used without asking: he is alive again and no offer has opened. The next
  // death finds none left and ends the run.
  EXPECT_FALSE(TheHero().vitals->IsDead);
  EXPECT_FALSE(windows->IsOpeningAModal());
  Run(2);
  KillHero();
  Settle();
  EXPECT_TRUE(IsOpen("PopupDefeat")) << "A run has one revive";
}

TEST_F(CampaignTest, WhatWasBoughtInARoomFromWhichNothingResumesIsPaidBack) {
  // Gives the gems that come back at the next launch. The balance is read after the reboot, so
  // just the refund is measured.
  const auto gemsAfter = [&](const std::function<void()>& play) {
    Start();
    StoredRun::Buy(*run, RunPurchase::Revive, MakeItem(ItemType::Gem, 30));
    play();
    PlayerData::StoreCachedFile();
    Reboot();
    const int64_t before = Player().CurrencyRoammingData->GetQuantityCurrency(ItemType::Gem);
    // Done at once means that no offer was made. That also holds after one room, because leaving
    // room 0 gives nothing to resume.
    EXPECT_TRUE(NotifyPopupGameProgression::Action().IsDone());
    return Player().CurrencyRoammingData->GetQuantityCurrency(ItemType::Gem) - before;
  };
  EXPECT_EQ(gemsAfter([] {}), 30);
  EXPECT_EQ(gemsAfter([&] { PlayRooms(1); }), 0) << "It has served";
  EXPECT_EQ(gemsAfter([&] { Await(Controller().OnQuit()); }), 0) << "The player gave it up";
}

TEST_F(CampaignTest, ASnapshotOfAnotherVersionAPaidOneAndADamagedOneAreDroppedUnasked) {
  ExpectError("partly unreadable");
  // Marks the run as paid. The first snapshot below carries this id and the current version, so
  // the id alone has to get it dropped.
  StoredRun::End("paid");  // The game was killed just before it dropped that run's snapshot.
  const std::string paid = Json::Object({{"AppVersion", Device::AppVersion()}, {"RunId", "paid"}}).Dump();
  // The s suffix makes the literals strings like the first element; a braced list in a range loop
  // needs one single type.
  for (const std::string& snapshot : {paid, R"({"AppVersion": "0.0.1", "RoomId": 2})"s, R"({"RoomId": [)"s}) {
    Preferences::SetString(StoredRun::SAVE_KEY, snapshot);
    EXPECT_TRUE(NotifyPopupGameProgression::Action().IsDone());
    EXPECT_FALSE(StoredRun::HasProgressionSave());
  }
  // The damaged text must be kept in a side file. If that file is missing, the empty object makes
  // the next check fail instead of stopping on a missing value.
  const Json kept = Json::Parse(Files::Read(dataFolder / "preferences.json.unreadable-1").value_or("{}"));
  EXPECT_EQ(kept[StoredRun::SAVE_KEY], R"({"RoomId": [)");
}

TEST_F(CampaignTest, AMapTestPaysButLeavesTheRecordAlone) {
  Start(GameMode::MapEditor, 0, kRoomWithFirstReward);
  PlayRooms(1);
  Controller().SetAllowRevive(false);
  KillHero();
  const auto& table = *ConfigUtils::GetDatabase<CampaignScriptableObject>();
  for (const BaseItemConfig& first : table.GetFirstReward(0, kRoomWithFirstReward)->rewards) {
    // At least, not exactly, since the room may also pay the same type of item as its ordinary
    // reward.
    EXPECT_GE(AmountOf(Controller().rewardsConverted, first.itemType), first.quantity);
  }
  EXPECT_FALSE(IsFirstRewardClaimed());
  EXPECT_EQ(Record().runCount, 0);
}

}  // namespace
