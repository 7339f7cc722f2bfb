/*
 * Plays the boss raid, tower, survival, gold mine and dungeon modes from the menu to their result,
 * and checks what they pay, record and send. The script commands drive the windows, while the
 * fixture's helpers reach into the running battle to kill the hero or empty a room. Around the
 * fights, the tests move the clock to cross days and seasons, and replace server replies to see
 * that rewards are paid once and not lost. Most checks compare what the player holds before and
 * after, so the first amount has to be read before the action.
 */
#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_utils.h"
#include "config/modes/boss_raid_table.h"
#include "config/modes/survival_tables.h"
#include "config/modes/tower_table.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/event_record.h"
#include "domain/records/event_survival_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/premium_cards_record.h"
#include "domain/records/ranked_records.h"
#include "domain/records/tower_record.h"
#include "domain/run/battle_data.h"
#include "domain/time/time_manager.h"
#include "gameplay/battle/battle_manager.h"
#include "gameplay/modes/timed_game_controller.h"
#include "map/rooms/base_map_configuration.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "meta/boss_raid/boss_raid_widgets.h"
#include "meta/leaderboards/character_info.h"
#include "meta/survival/survival_mode_controller.h"
#include "meta/tower/tower_mode_controller.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/net/http.h"
#include "platform/playtest/showing.h"
#include "platform/scene/scenes.h"
#include "platform/services/analytics_client.h"
#include "platform/services/game_backend_client.h"
#include "platform/storage/compression.h"
#include "server/cloud/cloud_routes.h"
#include "support/app_test.h"
#include "support/contents.h"
#include "ui/battle/current_battle.h"

namespace {

constexpr int kDay = 86400;

/// Real runs of the modes, with the real windows and the local back end.
class GameModesTest : public AppTest {
 protected:
  // Waits for the Pause button as the sign that the fight is on, since the hero can be reached
  // only then. His health is locked so that he outlives whatever the test does next; KillHero
  // lifts that lock again.
  void StartMode(const std::string& mode) {
    Play("play-mode " + mode + "\n wait-for Pause \n wait 2");
    TheHero().vitals->IsLockHealth = true;
  }

  // This and the next two dereference what they find without a check, so call them only while a
  // battle is running.
  static BaseBattleGameController& Fight() { return *CurrentBattle::Manager()->Controller(); }
  static Hero& TheHero() { return *CurrentBattle::GetHero(); }
  static UnitManager& Units() { return *Scenes::FindComponent<UnitManager>(); }
  static int64_t Tickets(TicketType type) { return Held(ItemType::Ticket, static_cast<int>(type)); }
  static BossRaidScriptableObject& RaidTable() { return *ConfigUtils::GetDatabase<BossRaidScriptableObject>(); }
  // Gives null until the boss has appeared among the living enemies, and again once he has left
  // them.
  static Ref<BaseEnemy> Boss() {
    for (const Ref<BaseEnemy>& enemy : Units().enemiesLife) {
      if (enemy->enemyType == EnemyType::Boss) return enemy;
    }
    return nullptr;
  }

  /// In the raid's screen of a player with the card, who has raided.
  void AskForASweep() {
    BootToMenu();
    Player().PremiumCardsRoamingData->BossRaidPremiumCards.Active(0, TimeManager::Instance().NowInSeconds() + kDay);
    Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::BossRaid);
    // The feature was unlocked behind the menu's back; the refresh lets it show the tab that the
    // next line taps.
    Bus::Publish(OnRefreshMainMenu{});
    Play("tap BossRaidTab \n wait-for ScreenEventBossRaid \n wait 1 \n expect RankView/You 100+");
    // Seconds and damage of three raids. Two tie at 7000, so a sweep has to choose between them,
    // and the callers expect the pay of the later one, 21.
    for (const auto [seconds, damage] : {std::pair(119, 900), {50, 7000}, {21, 7000}}) {
      Root().BossRaidMode->AddRecord({TimeManager::Instance().Now(), seconds, damage});
    }
    Bus::Publish(NewDay{});
    Play("wait 1 \n tap ButtonSkip \n wait-for PopupConfirmReward \n expect PopupConfirmReward 7000");
  }

  void KillHero() {
    AgentVitals& vitals = *TheHero().vitals;
    // StartMode locked the health, so the lock goes first, then the health, and Die comes last.
    vitals.IsLockHealth = false;
    vitals.Health = 0;
    vitals.Die({});
  }
  /// Until nothing more comes.
  void ClearRoom() {
    // Holds on to this one room, so the count stays with it even if the controller moves on.
    const Ref<BaseMapConfiguration> room = Fight().CurrentMap();
    // Enemies can arrive in several waves, so killing once is not enough: it repeats until the
    // deaths reach the room's EnemyPoints. Sixty turns of 0.5 bound the loop if they never do.
    for (int turn = 0; turn < 60 && room->GetNumberEnemyDeath() < room->EnemyPoints; ++turn) {
      playtest->Wait(0.5);
      Units().KillAllEnemy();
    }
    playtest->Wait(1);
  }

  /// The value that the last such event reported.
  static int Reported(const std::string& event, const std::string& parameter) {
    // Goes from the newest report back, so the first match is the last one sent. If the recent log
    // holds no such event the result is -1.
    for (Json report : Global<LocalAnalyticsClient>().log.recent | std::views::reverse) {
      if (report["event"] == Json(event)) return static_cast<int>(report["parameters"][parameter].AsInt64());
    }
    return -1;
  }
};

TEST_F(GameModesTest, ARaidIsWonByTheClockAndGoesOnRecord) {
  BootToMenu();
  // Set before the fight so that the build sent along with the score carries it; the last check of
  // this test looks for this 3.
  PlayerData::Manager().InventoryRoammingData->GetSlotUserData(EquipmentType::Weapon).value = 3;
  Root().GetHeroPower();
  StartMode("BossRaid");
  // Two is also what a midnight renews to, so starting through the script has cost no ticket.
  EXPECT_EQ(Tickets(TicketType::BossRaid), 2);
  // Plays in steps of one second, because the boss's attack grows during the fight and its first
  // value should be read soon after he appears.
  for (int second = 0; second < 8 && !Boss(); ++second) Play("autoplay 1");
  const Ref<BaseEnemy> boss = Boss();
  ASSERT_TRUE(boss);
  const float firstHit = boss->attributes->GetAttack();
  // damageBase is a percentage of the hero's full health: with 20 and a hero of 1000 health, the
  // boss would hit for 200.
  const float share = RaidTable().EnemyPower.at(0).damageBase / 100;
  EXPECT_NEAR(firstHit, share * TheHero().attributes->GetMaxHealth(), 1);
  Play("autoplay 25");
  EXPECT_GT(boss->attributes->GetAttack(), firstHit);
  // Writes the damage total directly, so the score no longer depends on how well autoplay fights.
  // The hit of 1 that follows leaves the label at 12.3K, and the season's total must reach at
  // least 12345.
  Fight().ShareValue()->SetShared(SharedValueKey::DamageHeroDeal, 12345.9f);
  boss->vitals->TakeDamage(Damage(1, DamageType::Kinetic, TheHero(), boss, SourceDamageType::Weapon));
  Play("expect DamageDealTxt 12.3K");
  EXPECT_FALSE(boss->vitals->IsDead);
  EXPECT_EQ(Fight().GetTotalRewards().size(), 1u) << "the first treasure's coins";

  // The boss was still alive above and need not fall: the raid's own clock brings the victory.
  Play("autoplay 140 until PopupVictory ");
  EXPECT_LE(TheHero().attributes->GetLevel(), 15);
  playtest->Wait(3);
  BossRaidModeController& raid = *Root().BossRaidMode;
  EXPECT_EQ(raid.PlayTimes(), 1);
  EXPECT_GE(raid.GetTotalDamageSeason(), 12345);
  const int rank = Await(raid.RequestMyRank());
  EXPECT_GT(rank, 1) << "there are rivals";
  EXPECT_LT(rank, BossRaidModeController::kUnranked);
  EXPECT_EQ(Reported("rank_battle_end", "rank"), rank);
  EXPECT_TRUE(raid.HasRewards());
  // One claim empties the rewards, so this score had reached a single treasure.
  Await(raid.ClaimBossRaidTreasure(0));
  EXPECT_FALSE(raid.HasRewards());

  // Operators find the score on the game back end's own board, and beside it what the player fought with.
  GameBackendClient& client = GameBackendClient::Instance();
  EntityLeaderboardEntry entry;
  std::string sent;
  // Both answers arrive later, through callbacks that fill the two locals, so the wait has to come
  // before the checks. The failure callbacks are empty; a failed request would leave the locals
  // blank.
  client.GetLeaderboard("BossRaid", 1, 10, [&](const auto& page) { entry = page.Rankings.at(0); }, {});
  client.GetUserData({"BossRaid"}, [&](const auto& data) { sent = data.Data.at("BossRaid"); }, {});
  playtest->Wait(1);
  EXPECT_EQ(entry.Scores, (std::vector<std::string>{std::to_string(raid.GetTotalDamageSeason()), "0"}));
  EXPECT_EQ(entry.Metadata, client.PlayerId() + "|0|0");
  // Two layers: the stored JSON holds a compressed string, and that string unpacks to the JSON of
  // the build.
  const auto read = FromJson<CompressedCharacterInfo>(Json::Parse(sent));
  const auto build = FromJson<CharacterInfo>(Json::Parse(Compression::DecompressString(read.compressed)));
  EXPECT_EQ(build.attack, Root().GetProfilePower().Attack);
  EXPECT_EQ(build.equipment.at(0).level, 3);
}

TEST_F(GameModesTest, AnOperatorsRaidStaysOffTheLadder) {
  BootToMenu();
  BossRaidModeController& raid = *Root().BossRaidMode;
  Await(raid.Connect());
  Await(raid.EndFight({.PlayerDamageDeal = 500}, "", false));
  // The same user fights before and after the change of permission. The higher 900 must not
  // replace the 500 on the board.
  Root().UserPermission = ActionPermission::Admin;
  Await(raid.EndFight({.PlayerDamageDeal = 900}, "", false));
  const auto board = Await(raid.RequestRank(100));
  ASSERT_TRUE(board);
  EXPECT_EQ(board->Leaderboard.EntryOf(Root().Users->UID()).value().Score, 500);
}

TEST_F(GameModesTest, ThePlayerRaidsSweepsAndClaimsFromTheRaidsScreen) {
  AskForASweep();
  // Read while the confirmation is open and before Ok, so the difference is the sweep's pay alone.
  const int64_t coins = Held(ItemType::Coin);
  Play("tap Ok \n wait 2");
  const int64_t treasure = Held(ItemType::Coin) - coins;
  EXPECT_EQ(treasure, RaidTable().SurvivalTreasures.at(0).reward.quantity)
      << "the later of the two best raids reached one treasure";
  EXPECT_EQ(Tickets(TicketType::BossRaid), 2) << "of three, with the card";
  // The three raids that AskForASweep recorded, and the sweep, which counts as one more.
  EXPECT_EQ(Root().BossRaidMode->PlayTimes(), 4);

  // The player may leave before the back end has answered.
  Play("back \n wait 1 \n tap ButtonSkip \n wait-for PopupConfirmReward \n tap Ok");
  // Leaves without waiting for the sweep to finish. The reward must still arrive, which makes two
  // equal treasures in all.
  Await(ScreenNavigator::Instance()->PopToRootScreen(false));
  Play("wait 2");
  EXPECT_EQ(Held(ItemType::Coin) - coins, 2 * treasure);

  Play("back \n wait 1 \n tap BossRaidTab \n wait-for ScreenEventBossRaid \n wait 1 \n tap ButtonStart");
  // A second press on top of the tap, while the first may still be starting the raid. Of three
  // tickets two went to the sweeps, so one was left for this start and the count ends at 0.
  Scenes::FindComponent<UIBossRaidButtonStart>()->OnClicked();
  Play("wait-for Pause");
  EXPECT_EQ(Tickets(TicketType::BossRaid), 0);
}

TEST_F(GameModesTest, ASweepThatTheRaidsRestOvertakesPaysNothingAndSaysSo) {
  AskForASweep();
  const int64_t coins = Held(ItemType::Coin);
  const int64_t rest = Root().BossRaidMode->ConfigData->GetEndTimeCanPlay();
  // Puts the clock 60 seconds past the last moment of play while the confirmation is already open,
  // so the check has to be made again at Ok.
  TimeManager::Instance().AddTimeServer(rest - TimeManager::Instance().NowInSeconds() + 60);
  Play("wait 2 \n tap Ok \n expect toast_message common/bossraid_resting_time");
  EXPECT_EQ(Held(ItemType::Coin), coins);
}

TEST_F(GameModesTest, TheRanksOfARaidsSeasonGoWithIt) {
  AskForASweep();
  Play("tap Ok \n wait 2 \n back \n wait 1");
  Play(fmt::format("expect RankView/You {}", Await(Root().BossRaidMode->RequestMyRank())));
  const int64_t left = Root().BossRaidMode->ConfigData->GetTimeNextSeason() - TimeManager::Instance().NowInSeconds();
  // Stops five seconds before the season's end, so that it ends while the game is running and the
  // reward popup can come up by itself. Afterwards the rank reads 100+, as it did before the first
  // raid.
  Play(fmt::format("skip-time {} \n wait-for PopupRewardItem \n back \n wait 1", left - 5));
  Play("expect RankView/You 100+");
}

TEST_F(GameModesTest, MidnightRenewsTheRaidsTicketsAlsoForWhoeverHasNotLookedInYet) {
  BootToMenu();
  Play("wait 2 \n skip-time 86400 \n wait 1");
  EXPECT_EQ(Tickets(TicketType::BossRaid), 2);
}

TEST_F(GameModesTest, AnAdPaysForOneRaid) {
  BootToMenu();
  OpenScreen("ScreenEventBossRaid");
  // With no ticket left the start button has to offer the ad. The count is 0 again once the fight
  // runs, so the ad has paid for this start and left nothing over.
  SetHeld(ItemType::Ticket, 0, static_cast<int>(TicketType::BossRaid));
  Play("tap ButtonStart \n wait-for AdCard/Claim 4 \n tap Claim \n wait-for Pause");
  EXPECT_EQ(Tickets(TicketType::BossRaid), 0);
}

TEST_F(GameModesTest, TheLadderShowsEachPlayersBuild) {
  BootToMenu();
  Await(Root().BossRaidMode->Connect());
  Await(Root().Users->FetchBossRaidUserDataFromServer(false));
  OpenScreen("ScreenEventBossRaid");
  Play("tap ButtonRank \n wait-for PopupBossRaidLeaderboard \n wait 1");
  Play(
      "expect You 101+ \n tap You \n wait-for PopupLeaderboardCharacterInfo \n expect PopupLeaderboardCharacterInfo "
      "Wanderer");
  EXPECT_TRUE(Showing::Find("HackReportBtn").empty()) << "nobody reports himself";
  Play("back \n wait 1 \n tap Places/2 \n wait-for HackReportBtn \n expect PopupLeaderboardCharacterInfo Ninefold");
  Play("tap HackReportBtn \n wait 1 \n expect Toasts common/report_hack_success");
  Play("back \n wait 1");
  // Announced before the network goes, because the report tapped below runs into this error.
  ExpectError("The network is unreachable");
  Network::SetOffline(true);
  // Another player's build must open without a network too.
  Play("tap Places/3 \n wait-for HackReportBtn \n expect PopupLeaderboardCharacterInfo \n tap HackReportBtn \n wait 1");
  Network::SetOffline(false);
}

TEST_F(GameModesTest, ARaidSeasonHasTwoBossesAndPaysWhatTheLastOneOwes) {
  BootToMenu();
  BossRaidModeController& raid = *Root().BossRaidMode;
  EXPECT_TRUE(raid.IsRestTime()) << "without seasons";
  Await(raid.Initialize());
  Await(Root().Users->CheckAndInitUserModels());
  EXPECT_EQ(raid.BossIndex(), 0);
  // Skips exactly the time left, so the very moment of the change already belongs to the second
  // boss.
  playtest->SkipTime(static_cast<double>(raid.TimeRemainBossChange()));
  EXPECT_EQ(raid.BossIndex(), 1);
  // One ticket becomes two overnight and not three: midnight fills up to the daily number and does
  // not add it to what is left.
  SetHeld(ItemType::Ticket, 1, static_cast<int>(TicketType::BossRaid));
  playtest->SkipTime(kDay);
  playtest->Wait(2);
  EXPECT_EQ(Tickets(TicketType::BossRaid), 2);

  // Comes before the standing is made up, since its season number is taken from the raid's config.
  Await(raid.CalculateSeason());
  // The test and the user models share this one object, so what either side changes is seen by the
  // other.
  const auto standing = std::make_shared<BossRaidUserServerData>();
  standing->UserRankBossRaid = RankServerUser{.CurrentSeason = static_cast<int>(raid.ConfigData->SeasonId)};
  // Two earlier seasons stand open: Silver as the last one and Gold as the one skipped before it.
  // Only the Silver reward is going to be paid.
  standing->UserRankBossRaid->OldRank = RankServerUserTopNData{{RankTier::Silver}, 1};
  standing->UserRankBossRaid->OldRank_Skip = RankServerUserTopNData{{RankTier::Gold}, 1};
  Root().Users->BossRaidData = standing;
  const int64_t gems = Held(ItemType::Gem);
  const std::string server = AzureFunctionSettings::Instance().URL + CloudRoutes::BossRaid::URL_UpdateUserData.path;
  // A refusal has to reach the caller as an exception and leave the treasure unclaimed.
  Http::Serve(server, [](const HttpRequest&) { return HttpResponse{400}; });
  EXPECT_ANY_THROW(Await(raid.ClaimBossRaidTreasure(0)));
  EXPECT_FALSE(raid.IsClaimedBossRaidTreasure(0));
  // Here the call does not throw, but it must pay nothing: the server has not noted the claim, so
  // paying now would mean paying again later.
  Http::Serve(server, [](const HttpRequest&) { return HttpResponse{503}; });
  Await(raid.CalculateSeason());
  EXPECT_EQ(Held(ItemType::Gem), gems) << "it would owe them still";

  // Takes the place of the 503 reply and plays the server's part: it marks the last season as
  // claimed, drops the skipped one and returns the new standing.
  Http::Serve(server, [&](const HttpRequest&) {
    standing->UserRankBossRaid->OldRank->IsClaimed = true;
    standing->UserRankBossRaid->OldRank_Skip.reset();
    return HttpResponse{200, ToJson(*standing).Dump()};
  });
  Await(raid.CalculateSeason());
  const int64_t paid = Held(ItemType::Gem) - gems;
  EXPECT_EQ(paid, AmountIn(RaidTable().GetRankSeasonRewards(RankTier::Silver, 1).rewards, ItemType::Gem));
  EXPECT_FALSE(standing->UserRankBossRaid->OldRank_Skip);
  // The standing now says claimed, so a further run must leave the gems as they are.
  Await(raid.CalculateSeason());
  EXPECT_EQ(Held(ItemType::Gem), gems + paid);

  // Gold, first place, not yet claimed, but with Silver's first place noted as already paid. Only
  // the difference is due: if Silver gave 100 gems and Gold 150, this run would add 50, and both
  // runs together make the full 150.
  standing->UserRankBossRaid->OldRank =
      RankServerUserTopNData{{RankTier::Gold}, 1, false, 0, RankPlacePaid{RankTier::Silver, 1}};
  Await(raid.CalculateSeason());
  EXPECT_EQ(Held(ItemType::Gem) - gems,
            AmountIn(RaidTable().GetRankSeasonRewards(RankTier::Gold, 1).rewards, ItemType::Gem))
      << "with what that season had paid before its end";
}

TEST_F(GameModesTest, ATowerWorldPaysOnlyItsRewardAndNobodyIsRevived) {
  BootToMenu([] { SetHeld(ItemType::Ticket, 2); });
  EXPECT_EQ(Tickets(TicketType::Tower), TowerModeController::TicketFreePerDay);
  TowerModeController& tower = *Root().TowerMode;
  auto& pools = ConfigUtils::GetDatabase<TowerScriptableObject>()->EnemyPool;
  // Changed in the loaded table itself, so it has to happen before StartMode.
  std::ranges::find(pools, "boss 0", &EnemyPoolConfig::enemyPoolId)->enemies = {"3001"};  // one that any hit can kill

  StartMode("Tower 0");
  // The script goes from the death straight to PopupDefeat, with no offer of a revival between,
  // and the world stays uncleared.
  KillHero();
  Play("wait-for PopupDefeat \n tap Continue \n wait-for MainMenu");
  EXPECT_EQ(tower.GetCurrentWorldId(), 0);

  const int64_t gems = Held(ItemType::Gem), coins = Held(ItemType::Coin);
  StartMode("Tower 0");
  // Rooms count from 0, so three moves have left rooms 0, 1 and 2, and the last report names 2.
  // Six more moves reach the last room, which must be cleared to win.
  Play("next-room \n next-room \n next-room");
  EXPECT_EQ(Reported("level_end", "room_id"), 2);
  Play("next-room \n next-room \n next-room \n next-room \n next-room \n next-room");
  ClearRoom();
  Play("wait-for PopupVictory \n wait 3");
  const auto& reward = ConfigUtils::GetDatabase<TowerScriptableObject>()->RewardConfig.at(0).rewards;
  // An exact match: nothing picked up on the way through the rooms may come on top of the world's
  // reward.
  EXPECT_EQ(Held(ItemType::Gem) - gems, AmountIn(reward, ItemType::Gem));
  EXPECT_EQ(Held(ItemType::Coin) - coins, AmountIn(reward, ItemType::Coin));
  EXPECT_EQ(tower.GetCurrentWorldId(), 1);
  EXPECT_EQ(Reported("rank_battle_end", "rank"), Await(tower.RequestMyRank())->Rank);
  EXPECT_EQ(tower.GetTargetChestMilestone()->milestoneId, 10);
  // The target moves on to the next milestone only when the present one is marked.
  tower.MarkMilestone(10);
  EXPECT_EQ(tower.GetTargetChestMilestone()->milestoneId, 20);
  EXPECT_GE(tower.GetEnemyIds(5).size(), 2u) << "one for each pool";
}

TEST_F(GameModesTest, ASurvivalRunIsTimedButPracticeLeavesNoTrace) {
  BootToMenu();
  SurvivalModeController& survival = *Root().SurvivalMode;
  EXPECT_EQ(survival.GetBuffPlayer().size(), 2u);
  // Kept to compare with the next day's, which has to differ.
  const std::string debuff = survival.GetDebuffPlayer();
  ASSERT_FALSE(debuff.empty());
  EXPECT_EQ(Tickets(TicketType::Survival), 2);

  survival.ClaimBestscoreRewards();  // as the event's page does
  StartMode("Survival");
  Play("autoplay 30");
  // Read just before the death, since the recorded duration should be this time to within a
  // second.
  const float time = Fight().BattleTime;
  KillHero();
  Play("wait-for PopupVictory");
  EXPECT_EQ(Clock::TimeScale(), 0) << "the fight stands still behind its result";
  Play("tap Continue \n wait-for MainMenu");
  ASSERT_TRUE(survival.GetBestTimeInSeason());
  EXPECT_NEAR(survival.GetBestTimeInSeason()->Duration, time, 1);
  // The result had stopped the clock, so leaving has to start it again, or the menu would stand
  // still.
  EXPECT_EQ(Clock::TimeScale(), 1);

  playtest->SkipTime(kDay);
  playtest->Wait(2);
  EXPECT_NE(survival.GetDebuffPlayer(), debuff);
  survival.ClaimBestscoreRewards();
  EXPECT_FALSE(survival.GetBestTimeInSeason());
}

TEST_F(GameModesTest, EachRoomOfTheGoldMineEndsAtAWheel) {
  BootToMenu();
  StartMode("GoldMine");
  Play("next-room");
  // Adds up the quantities of all rewards whatever their kind, so it grows with whichever prize
  // the wheel gives.
  const auto sum = [&] {  // The wheel may pay in gems.
    int64_t quantity = 0;
    for (const ItemPtr& item : Fight().GetTotalRewards()) quantity += item->Quantity;
    return quantity;
  };
  for (int room = 1; room <= 5; ++room) {
    const Ref<BaseMapConfiguration> map = Fight().CurrentMap();
    // The way out stays shut until the room is empty.
    EXPECT_FALSE(map->goEndMap->IsActive());
    ClearRoom();
    EXPECT_TRUE(map->goEndMap->IsActive());
    const int64_t earned = sum();
    // Stands in for the hero's walk to the wheel and opens it directly.
    Bus::Publish(Messages::GoldMineLuckyTrigger{});
    EXPECT_EQ(Fight().IsEndGame(), room == 5) << "whoever leaves the game at the last wheel has been paid";
    Play("tap Spin \n wait-gone PopupLuckyWheel");
    EXPECT_GT(sum(), earned);
    if (room < 5) Play("wait 0.5 \n next-room");
  }
  Play("wait-for PopupVictory");
  // The same message that opened the wheel in each room must open nothing after the result.
  Bus::Publish(Messages::GoldMineLuckyTrigger{});
  playtest->Wait(1);
  EXPECT_TRUE(Showing::Find("PopupLuckyWheel").empty()) << "the run has been paid";
}

TEST_F(GameModesTest, AWonDungeonCanBeSweptAndItsRoomsCountOnFromTheEvent) {
  BootToMenu();
  const float attack = Root().GetHeroPower().attack;
  for (int win = 0; win < 2; ++win) {
    StartMode("Dungeon 2");
    // Taken from the running battle, so the loop ends in the dungeon's last room however many
    // there are.
    const int rooms = static_cast<int>(CurrentBattle::Data()->GetWorldCampaignData()->Rooms().size());
    for (int room = 1; room < rooms; ++room) {
      Play("next-room");
      if (room == 4) EXPECT_EQ(Reported("level_end", "room_id"), 3003);
    }
    // Declares the win without clearing the last room. The task is not awaited here; the wait for
    // the popup does that instead.
    Fight().OnVictory().Forget();
    Play("wait-for PopupVictory \n tap Continue \n wait-for MainMenu \n wait 2");
  }
  EXPECT_EQ(Root().GetHeroPower().attack, attack) << "its bonus ends with it";
  const int event = 3;
  // Two wins at the same difficulty leave one entry to sweep, not two.
  EXPECT_EQ(Player().EventRoammingData->GetSweepEventUserData(event).Difficulties.size(), 1u);
  EXPECT_GT(Player().EventRoammingData->GetWeeklyEvent(event).GetRoomId(0).value, 5);
}

TEST_F(GameModesTest, ADungeonThatIsClosedAtTheOfferOfARevivalPaysAsALostOne) {
  BootToMenu();
  StartMode("Dungeon 2");
  for (int room = 0; room < 3; ++room) {  // The first ones may pay no coins.
    Play("next-room");
    ClearRoom();
  }
  const int64_t before = Held(ItemType::Coin);
  KillHero();
  // The restart comes while the offer is still open, neither taken nor refused, so the run's coins
  // have to be paid by the next start.
  Play("wait-for PopupRevive \n restart \n wait-for MainMenu");
  EXPECT_GT(Held(ItemType::Coin), before);
}

}  // namespace
