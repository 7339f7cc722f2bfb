#include "ai/engine/black_board.h"
#include "arena/battle/arena_battle_configuration.h"
#include "arena/season/arena_mode_controller.h"
#include "combat/actors/hero.h"
#include "config/core/config_utils.h"
#include "config/modes/arena_table.h"
#include "domain/records/currency_record.h"
#include "domain/records/ranked_records.h"
#include "domain/rewards/rewards.h"
#include "foundation/helpers/app_scope.h"
#include "foundation/helpers/generic_utils.h"
#include "platform/core/scope.h"
#include "platform/net/network.h"
#include "support/app_test.h"

namespace {

constexpr int kDay = 86400;

/// Plays the arena's days against the back end inside the game. The clock starts on Monday 5 January 2026 at noon.
class ArenaSeasonTest : public AppTest {
 protected:
  static ArenaModeController& Arena() { return *Root().ArenaMode; }
  static int64_t Held(ItemType type, int id = 0) {
    return Player().CurrencyRoammingData->GetQuantityCurrency(type, id);
  }
  static int64_t Tickets() { return Held(ItemType::Ticket, static_cast<int>(TicketType::Arena)); }
  static int64_t ScoreOf(int uid) {
    for (const auto& member : Arena().LeaderboardCache->Leaderboard->Members) {
      if (member.UID() == uid) return member.Score();
    }
    return -1;
  }

  /// What the arena's page does as it opens.
  void Visit() {
    ASSERT_TRUE(Await(Arena().TryInitialize({})));
    ASSERT_TRUE(Await(Arena().FetchDataFromServer()));
    Await(Arena().FetchTime());
    Arena().CheckRewardToday();
    Run(0.1);
  }

  /// The first bot on the board, as the battle reports it.
  std::shared_ptr<ArenaBattleConfiguration> Battle(bool won) const {
    const auto battle = std::make_shared<ArenaBattleConfiguration>();
    battle->Player = Root().Users->UserModels;
    for (const UserModels& user : Arena().LeaderboardCache->Users) {
      if (user.IsBot) battle->OpponentData.Models = std::make_shared<UserModels>(user);
    }
    const ArenaSlotConfig& slot = Arena().ArenaConfig->GetArenaSlotData(0);
    battle->IsPlayerWinner = won;
    battle->AttackerPoint = won ? slot.offenseWinPoint : slot.offenseLosePoint;
    battle->DefenderPoint = won ? slot.defenseLosePoint : slot.defenseWinPoint;
    return battle;
  }

  bool Fight(bool won) {
    const UserModels& me = *Root().Users->UserModels;
    const auto arena = Global<AppScope>().scope->Resolve<IArenaServices>();
    EXPECT_TRUE(Await(arena->StartBattle({me.UID, me.UserId}))->IsSuccess);
    return Await(Arena().EndBattle(*Battle(won)));
  }
};

TEST_F(ArenaSeasonTest, ADaysBattlesPayOnceOnTheNextAndASeasonPaysOnceWhenItIsOver) {
  BootToMenu();
  Visit();
  EXPECT_EQ(Tickets(), 5);
  const int me = Root().Users->UID();
  const int rival = Battle(true)->OpponentData.Models->UID;
  const int64_t rivalScore = ScoreOf(rival);
  ASSERT_TRUE(Fight(true));
  ASSERT_TRUE(Fight(false));
  EXPECT_EQ(ScoreOf(me), 1024);
  EXPECT_EQ(ScoreOf(rival), rivalScore - 9);
  ASSERT_TRUE(Await(Arena().RequestRank(5)));
  EXPECT_EQ(ScoreOf(me), 1024) << "The server's board agrees";
  EXPECT_EQ(ScoreOf(rival), rivalScore - 9);

  const auto rows = Await(Arena().GetRecordData());
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(std::pair(rows[0].Elo, rows[0].IsOpponentLose), std::pair(6, false));
  EXPECT_EQ(std::pair(rows[1].Elo, rows[1].IsOpponentLose), std::pair(30, true));

  int64_t gems = Held(ItemType::Gem);
  Visit();
  EXPECT_EQ(Held(ItemType::Gem), gems) << "The day is not over";
  Play("restart 86400 \n wait-for MainMenu");
  gems = Held(ItemType::Gem);
  Visit();
  EXPECT_EQ(Tickets(), 5);
  const int64_t coins = Held(ItemType::ExchangeShop);
  EXPECT_GT(Held(ItemType::Gem), gems);
  EXPECT_GT(coins, 0);
  EXPECT_EQ(Arena().UserServerData()->ExchangeShop.ExchangeShopCurrency, coins) << "The server has them too";
  gems = Held(ItemType::Gem);
  Visit();
  EXPECT_EQ(Held(ItemType::Gem), gems);

  Play(fmt::format("restart {} \n wait-for MainMenu", 6 * kDay));
  gems = Held(ItemType::Gem);
  Visit();
  EXPECT_GT(Held(ItemType::Gem), gems);
  EXPECT_GT(Held(ItemType::ExchangeShop), coins);
  EXPECT_EQ(Arena().UserServerData()->ExchangeShop.ExchangeShopCurrency, Held(ItemType::ExchangeShop));
  EXPECT_EQ(Arena().UserServerData()->CurrentElo, 1000);
  Play("restart \n wait-for MainMenu");
  gems = Held(ItemType::Gem);
  Visit();
  EXPECT_EQ(Held(ItemType::Gem), gems);
}

TEST_F(ArenaSeasonTest, ABattleCostsOneTicketHoweverOftenItIsAskedForAndIsReportedOnce) {
  BootToMenu();
  Visit();
  Arena().ArenaConfig->arenaModeConfigs.totalRound = 2;
  const std::shared_ptr<UserModels> rival = Battle(true)->OpponentData.Models;
  Arena().StartBattle(*rival, 0);
  Arena().StartBattle(*rival, 0);
  Play("wait-for ScreenArenaBattle");
  EXPECT_EQ(Tickets(), 4);
  const auto battle = [] { return Utils::InjectObject<ArenaBattleConfiguration>(); };
  ASSERT_TRUE(RunUntil([&] {
    const Ref<Hero> hero = Global<BattleScope>().scope ? battle()->OpponentActor : nullptr;
    return hero && hero->GetComponent<BlackBoard>()->GetBool(GameWorldIds::BattleStarted);
  }));
  const Ref<Hero> loser = battle()->OpponentActor;
  loser->vitals->TakeDamage(Damage(1e8f, DamageType::Kinetic, battle()->PlayerActor, loser, SourceDamageType::Weapon));
  Play("wait-for ArenaPopupVictory \n expect ArenaPopupVictory/Points 30 \n tap Continue \n wait-for ScreenEvent");
  EXPECT_EQ(Arena().UserServerData()->CurrentElo, 1030);
  EXPECT_EQ(Arena().UserServerData()->Ticket.Ticket, 4);
  EXPECT_FALSE(Await(Arena().EndBattle(*Battle(true)))) << "That battle is over";
  EXPECT_FALSE(Arena().IsConnected()) << "The record is fetched anew";
}

}  // namespace
