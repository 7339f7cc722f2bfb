/*
 * Plays the room in which bosses arrive by a clock, on a schedule cut down to about half a minute.
 * The tests wait for enemies, kill them and watch the room's clock, its clear and the stored run.
 * The schedule is written into the shared configuration tables, so each reboot has to be followed
 * by Shorten before the battle scene is loaded. Those that resume feed the stored run straight
 * into the battle data, without the popup that offers it.
 */
#include "combat/boons/boon_ids.h"
#include "combat/boons/boon_manager.h"
#include "config/core/config_utils.h"
#include "domain/messages/battle_messages.h"
#include "domain/records/campaign_record.h"
#include "domain/run/stored_run.h"
#include "gameplay/modes/campaign/survival_campaign_configuration.h"
#include "gameplay/run_test.h"
#include "map/objects/boon_npcs.h"
#include "platform/core/bus.h"
#include "ui/framework/navigation/scene_loading.h"

namespace {

constexpr int kWorld = 2;
constexpr int kRoom = 20;

/// The shipped room on a short schedule: three bosses in 32 seconds, and enemies that only stand there.
class SurvivalRoomTest : public RunTest {
 protected:
  SurvivalRoomTest() { Shorten(); }

  static void Shorten() {
    // The same harmless enemy marked as a boss, which is the mark AwaitEnemy goes by.
    AddTemplate("StandingBoss", R"({"base": "TargetEnemy", "BaseEnemy": {"enemyType": ["Boss"]}})");
    SurvivalCampaignScriptableObject& table = *ConfigUtils::GetDatabase<SurvivalCampaignScriptableObject>();
    for (EnemyPoolConfig& pool : table.EnemyPool) {
      pool.enemies = {pool.enemyPoolId.ends_with("boss") ? "StandingBoss" : "TargetEnemy"};
    }
    auto& bosses = table.RoomConfigs.at(0).roomLayouts.waves.at(CrewMapConfiguration::kBossWave).enemies;
    // Brings the wave to exactly three entries: a longer list is cut, a shorter one is filled with
    // copies of the first.
    bosses.resize(3, bosses.at(0));
    table.SurvivalTreasures.resize(2);
    table.SurvivalTreasures[0].time = 5;
    table.SurvivalTreasures[1].time = 32;
    // The growth starts at 4 seconds. Before that the crew has its base health; at about 10
    // seconds the 100 doubles it, as the resume test expects.
    table.HpTimes = {{0, 0}, {4, 100}, {1000, 0}};
    table.ExpTimes.clear();
    table.BannedBoon.clear();
    table.SpawnAngel = {{2, 0}};
  }

  float RoomTime() const { return Controller().CurrentMap().As<SurvivalCampaignConfiguration>()->RoomTime(); }

  // Runs the game until an enemy of the wanted kind is alive. If the time runs out, the reference
  // is empty, so a caller that must have one has to check it.
  Ref<BaseEnemy> AwaitEnemy(bool boss) {
    Ref<BaseEnemy> found;
    RunUntil(
        [&] {
          for (const Ref<BaseEnemy>& enemy : Units().enemiesLife) {
            if ((enemy->enemyType == EnemyType::Boss) == boss) found = enemy;
          }
          return static_cast<bool>(found);
        },
        boss ? 20 : 3);
    Run(0.3);
    return found;
  }

  void Kill(const Ref<BaseEnemy>& enemy) {
    enemy->ForceDie();
    Run(0.35);  // the fall of a boss holds the fight
  }
};

// The clock has to stand still from a boss's arrival until the last of its parts is dead. Three
// bosses are due, and the one that splits must count as one of them.
TEST_F(SurvivalRoomTest, BossesComeByTheClockAndStopItAndOneThatSplitsCountsOnce) {
  std::vector<int> warnings;
  Bus::Subscribe<BannerData>([&](const BannerData& banner) {
    // The cast drops the fraction, so a warning at 7.02 seconds is noted as 7.
    if (banner.IsActive) warnings.push_back(static_cast<int>(RoomTime()));
  });
  Start(GameMode::Campaign, kWorld, kRoom);

  const Ref<BaseEnemy> splitter = AwaitEnemy(true);
  const int bursts = CountLogged(LogLevel::Info, "### End Cool Down ##");
  Run(5);
  EXPECT_EQ(CountLogged(LogLevel::Info, "### End Cool Down ##"), bursts) << "the crew waits for the boss's end";
  // Five seconds have been played with the boss alive, yet the clock still reads 10.
  EXPECT_NEAR(RoomTime(), 10, 0.05);
  EXPECT_EQ(Units().enemiesLife.size(), 1) << "the crew has been swept away";
  // Announces two children for the fight to wait for. They are spawned by hand below, and the
  // count goes back to 0 once the splitter is dead.
  splitter->TotalEnemyChildren = 2;
  Kill(splitter);
  splitter->TotalEnemyChildren = 0;
  const auto first = Await(Units().SpawnEnemy("TargetEnemy", Vec3(0))).As<BaseEnemy>();
  const auto second = Await(Units().SpawnEnemy("TargetEnemy", Vec3(0))).As<BaseEnemy>();
  Run(0.3);
  Kill(first);
  Run(1);
  // One child is dead and a second has passed, but the other still holds the clock at 10.
  EXPECT_NEAR(RoomTime(), 10, 0.05);
  Kill(second);

  Kill(AwaitEnemy(true));
  // Had the children counted as bosses of their own, the room would already be cleared here.
  EXPECT_EQ(roomsCleared, 0);
  Kill(AwaitEnemy(true));
  EXPECT_EQ(roomsCleared, 1);
  EXPECT_EQ(warnings, (std::vector{7, 17, 27}));
  EXPECT_EQ(Player().CampaignRoammingData->WorldUnlock, kWorld + 1);
}

TEST_F(SurvivalRoomTest, AfterABossItResumesWithItsClockItsCrewAndItsGrowth) {
  Start(GameMode::Campaign, kWorld, kRoom);
  // Measured in the first seconds, before the growth sets in at 4, to give the base for the
  // doubled health after the resume.
  const float baseHealth = AwaitEnemy(false)->attributes->GetMaxHealth();
  Kill(AwaitEnemy(true));
  const int64_t coins = AmountOf(Controller().GetTotalRewards(), ItemType::Coin);
  EXPECT_GE(coins, 200) << "the first treasure";

  Reboot();
  Shorten();
  run->Config(StoredRun::LoadGame());
  PopupUtility::LoadBattleScene().Forget();
  AwaitFirstRoom();
  // The clock goes on from the first boss at 10 instead of starting at 0; the rest is the time
  // played since.
  EXPECT_NEAR(RoomTime(), 10.6, 0.3);
  EXPECT_EQ(AmountOf(Controller().GetTotalRewards(), ItemType::Coin), coins);
  const Ref<BaseEnemy> crew = AwaitEnemy(false);
  ASSERT_TRUE(crew);
  EXPECT_NEAR(crew->attributes->GetMaxHealth(), 2 * baseHealth, 2);

  // Two more bosses end the run, because the one killed before the reboot still counts.
  Kill(AwaitEnemy(true));
  Kill(AwaitEnemy(true));
  EXPECT_TRUE(Controller().IsEndGame());
}

TEST_F(SurvivalRoomTest, ABossWhoOutlivesTheRunDoesNotBringItBackByDying) {
  // The run ends once by defeat and once by quitting. In both cases the boss dies afterwards, and
  // that must not write a new snapshot.
  for (const bool isLost : {true, false}) {
    Start(GameMode::Campaign, kWorld, kRoom);
    const Ref<BaseEnemy> boss = AwaitEnemy(true);
    if (isLost) {
      Controller().SetAllowRevive(false);
      KillHero();
    } else {
      Await(Controller().OnQuit());
    }
    Kill(boss);
    EXPECT_FALSE(StoredRun::HasProgressionSave()) << isLost;
    Reboot();
    Shorten();
  }
}

TEST_F(SurvivalRoomTest, AWorldThatIsPlayedAgainOpensNoChestsOfTheNewest) {
  ConfigUtils::GetDatabase<SurvivalCampaignScriptableObject>()->SurvivalTreasures[1].time = 300;  // no boss so soon
  CampaignRoammingData& campaign = *Player().CampaignRoammingData;
  // World 2 is played while the record stands at 6, so the time spent here must not open the
  // chests of world 6.
  campaign.WorldUnlock = kWorld + 4;
  Start(GameMode::Campaign, kWorld, kRoom);
  Run(61);
  EXPECT_FALSE(campaign.CanClaimReward(kWorld + 4, 0));
  // Now the world being played is the newest, and its chest opens almost at once. That proves the
  // 61 seconds were enough and the refusal above was not for lack of time.
  campaign.WorldUnlock = kWorld;
  Run(0.1);
  EXPECT_TRUE(campaign.CanClaimReward(kWorld, 0));
}

TEST_F(SurvivalRoomTest, BoonsOutlastASecondInterruption) {
  constexpr int kBoons[] = {BoonIds::_14_FirstAid, BoonIds::_52AddDosage};
  Start(GameMode::Campaign, kWorld, kRoom);
  for (const int id : kBoons) Bus::Publish(BoonSelected{id, true, BoonIncomeSource::UserSelected});
  // Two rounds, because the second snapshot is written by a run that was itself resumed. A count
  // of 0 would mean a lost boon, and 2 one applied twice.
  for (int interruption = 1; interruption <= 2; ++interruption) {
    Kill(AwaitEnemy(true));
    Reboot();
    Shorten();
    run->Config(StoredRun::LoadGame());
    PopupUtility::LoadBattleScene().Forget();
    AwaitFirstRoom();
    for (const int id : kBoons) ASSERT_EQ(TheHero().boonManager->GetActivationCount(id), 1) << interruption;
  }
}

TEST_F(SurvivalRoomTest, TheAngelLeavesWithHerTimerWhenSheIsTouched) {
  // This window is not among the blanks that Boot sets up, so the test adds it.
  AddTemplate("PopupAngleRoom", R"({"RectTransform": {}, "BlankPopup": {}})");
  Start(GameMode::Campaign, kWorld, kRoom);
  Run(2);
  const Ref<RewardAngeRoom> angel = Scenes::FindComponent<RewardAngeRoom>();
  ASSERT_TRUE(angel && Scenes::FindObject("UINpcTimer"));
  Controller().SetPositonHero(angel->GetTransform().Position());
  Settle();
  EXPECT_TRUE(IsOpen("PopupAngleRoom"));
  // Fails if either of the two is still there.
  EXPECT_FALSE(angel->Owner().IsActive() || Scenes::FindObject("UINpcTimer"));
}

}  // namespace
