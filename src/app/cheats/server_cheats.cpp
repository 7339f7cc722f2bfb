/*
 * Wires the panel's server, leaderboard and save buttons to their actions. Each handler reads its
 * inputs when pressed, then either changes local player data or starts a task that sends requests
 * to the cloud. The raid actions first ask for the current season, because the scores and bots
 * they send are filed under it. Bots are added in two ways: as new users, sent all at once, or
 * through the fill routes, which are asked for one bot at a time.
 */
#include "app/cheats/cheat_pages.h"
#include "app/cheats/save_edits.h"
#include "app/cheats/ui_cheat.h"
#include "arena/season/arena_mode_controller.h"
#include "domain/player/player_data.h"
#include "domain/records/idle_chest_record.h"
#include "domain/records/tower_record.h"
#include "domain/time/time_manager.h"
#include "foundation/helpers/app_scope.h"
#include "foundation/inventory/item_kinds.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "meta/game_data/game_data.h"
#include "meta/leaderboards/leaderboard_data.h"
#include "meta/tower/tower_mode_controller.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"
#include "platform/ui/toggle.h"
#include "server/boards/leaderboard_services.h"
#include "server/boss_raid/boss_raid_models.h"
#include "server/cloud/cloud_call.h"
#include "server/cloud/cloud_transport.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/popup_utility.h"

namespace {

// Applies to each request of FillBoard on its own, so a fill of 10 bots can wait up to 40 seconds
// in all.
constexpr float kSecondsForBot = 4;

// Throws if there is no season config, so InsertRaidScore, AddBots and FillRaidBoard stop before
// they have sent anything.
Task<int> RaidSeason() {
  const auto seasons = co_await GameData::Instance()->BossRaidMode->GetDataConfig();
  if (!seasons) throw std::runtime_error("The seasons of the boss raid are not to be had");
  co_return static_cast<int>(seasons->GetSeasonCurrent());
}

// The JSON is made before this returns. FillBoard can therefore change its request for the next
// bot while a late call is still under way.
template <class Request>
Task<std::string> Post(const CloudRoute& route, const Request& request) {
  return AzureFunctionAPI::PostAzureFunction(AzureFunctionsUtility::GetEndPointUrl(route.path),
                                             AzureFunctionsUtility::GetJson(request));
}

Task<> AskForHealth() { co_await AzureFunctionAPI::GetAzureFunction(AzureFunctionsUtility::GetEndPointUrl("health")); }

// Leaves exactly three chests, of staggered age. At 12:00 both hunt times become 8:00, and worlds
// 0, 1 and 2 get chests from 9:00, 10:00 and 11:00. The old chests are cleared first so that none
// of them stays beside the new ones.
void RewindIdleChest() {
  PlayerData::Manager().IdleChestRoamingData.Update([](IdleChestRoamingData& chest) {
    const auto ago = [](int hours) { return TimeManager::Instance().Now().AddHours(-hours); };
    chest.lastTimeHunted = chest.lastTimeGenerated = ago(4);
    chest.idleChestByWorld.clear();
    for (const int world : {0, 1, 2}) chest.AddIdleChestByWorld(world, ago(3 - world));
  });
}

Task<> InsertRaidScore(int uid, int score, int groupId) {
  BossRaidLeaderboardScoreModel entry;
  entry.UID = uid;
  entry.Score = score;
  entry.GroupId = groupId;
  entry.SeasonId = co_await RaidSeason();
  const auto board = Global<AppScope>().scope->Resolve<ILeaderboardServices<BossRaidLeaderboardScoreModel>>();
  co_await board->InsertScoreAsync(entry);
}

// The fetch waits for the move to be answered, as otherwise it could still bring the old tier.
// With no Users part the move is made but nothing is fetched.
Task<> MoveToTier(RankTier tier, int uid) {
  co_await Post(CloudRoutes::Developer::kBringMeToRank, BringMeToRankRequest{.Rank = tier, .UID = uid});
  if (const auto users = GameData::Instance()->Users) co_await users->FetchBossRaidUserDataFromServer(true);
}

// The index only goes into the name. BossScore and Permission are empty until emplaced, so the
// score has to be created before its season can be set through the arrow.
AddBotModel MakeBot(int index, int season) {
  AddBotModel bot;
  bot.BossScore.emplace().Score = Random::Range(100'000, 500'000);
  bot.BossScore->SeasonId = season;
  bot.Models.Username = "Bot " + std::to_string(index);
  bot.Models.IsBot = true;
  bot.Models.Permission.emplace();
  bot.Models.Hero.HeroId = Random::Range(0, 5);
  bot.Models.Power.Attack = Random::Range(200, 1000);
  bot.Models.Power.Health = Random::Range(6000, 10'000);
  return bot;
}

/// All at once, without waiting for any.
Task<> AddBots(int first, int end) {
  // Asked once, ahead of the loop, so that all bots of a run share a season. The end is exclusive:
  // 5 and 8 create Bot 5, Bot 6 and Bot 7, and an end at or below the start creates none. Since
  // the calls are forgotten, the loading cover goes away once they are started, not once they are
  // answered.
  const int season = co_await RaidSeason();
  for (int index = first; index < end; ++index) {
    Cloud::Call<UserModels>(CloudRoutes::Users::kCreate, CloudRequest::Of(MakeBot(index, season))).Forget();
  }
}

/// One after the other. A late one is not waited for.
Task<> FillBoard(CloudRoute route, FillBotBossRaidRequest request, int count, int minPoint, int maxPoint) {
  // One bot per request, whatever the caller had set, since the loop does the counting and each
  // bot gets its own points.
  request.Count = 1;
  for (int i = 0; i < count; ++i) {
    // The + 1 puts the upper end past maxPoint, so that maxPoint itself can come up.
    request.Point = Random::Range(minPoint, maxPoint + 1);
    // A timeout costs only its own bot: it is logged, not sent again, and the loop goes on. Any
    // other error leaves the loop and ends the fill.
    try {
      co_await WithTimeout(Post(route, request), kSecondsForBot, TimeKind::Scaled);
    } catch (const TimeoutError&) {
      Log::Error("Time out at bot: {}", i);
    }
  }
}

Task<> FillRaidBoard(FillBotBossRaidRequest request, int count) {
  request.Season = co_await RaidSeason();
  co_await FillBoard(CloudRoutes::Developer::kFillBossRaid, request, count, 0, 0);
}

Task<> FillArenaBoard(RankTier tier, int count, int minPoint, int maxPoint) {
  const auto seasons = co_await GameData::Instance()->ArenaMode->GetArenaSeasonConfig({});
  // With no config this ends quietly, unlike RaidSeason, which throws.
  if (!seasons) co_return;
  const FillBotBossRaidRequest bot{.Season = static_cast<int>(seasons->GetSeasonCurrent()), .Rank = tier};
  co_await FillBoard(CloudRoutes::Developer::kFillArena, bot, count, minPoint, maxPoint);
}

}  // namespace

void AddServerCheats(UICheat& panel) {
  // Holds the panel by reference, and the handlers below copy this lambda. The panel must
  // therefore outlive its listeners. An input that is empty or no number counts as 0.
  const auto number = [&panel](const char* input) { return panel.TypedNumber(input); };
  panel.OnPress("TestCall", [] { return WhileLoading(AskForHealth()); });
  panel.OnPress("TestIdleChest", RewindIdleChest);
  panel.OnPress("TestOpenLeaderboardPopup",
                [&panel] { panel.OpenWindow("PopupBaseLeaderboard", {LeaderboardData()}); });
  panel.OnPress("TestUpdateTowerLeaderboard", [=] {
    // The typed number is added to the floors passed, not put in their place, and this happens
    // before UpdateScore is started.
    PlayerData::Manager().TowerRoammingData->TowerData.CurrentFloorPass += number("TestUpdateTowerLeaderboard.score");
    GameData::Instance()->TowerMode->UpdateScore().Forget();
  });
  panel.OnPress("EditHero", [=] {
    EditHero(number("EditHero.heroId"), number("EditHero.level"), number("EditHero.star"),
             number("EditHero.levelSkillTree"));
    PopupUtility::ShowToastMessage("Fix hero").Forget();
  });
  panel.OnPress("EditLevelEquipmentSlot", [=, &panel] {
    EditLevelEquipmentSlot(panel.Chosen<EquipmentType>("EditLevelEquipmentSlot.type"),
                           number("EditLevelEquipmentSlot.level"));
    PopupUtility::ShowToastMessage("Fix level equipemnt").Forget();
  });

  panel.OnPress("CheatScoreBossRaid", [=] {
    return WhileLoading(InsertRaidScore(number("CheatScoreBossRaid.uid"), number("CheatScoreBossRaid.score"),
                                        number("CheatScoreBossRaid.groupId")));
  });
  panel.OnPress("BringMeToRank", [=, &panel] {
    return WhileLoading(MoveToTier(panel.Chosen<RankTier>("BringMeToRank.rank"), number("BringMeToRank.uid")));
  });
  panel.OnPress("TestAddBot",
                [=] { return WhileLoading(AddBots(number("TestAddBot.botStart"), number("TestAddBot.botEnd"))); });
  panel.OnPress("TestAddBotToGroup", [=, &panel] {
    // Season, Count and Point are left out here, because FillRaidBoard sets the first and
    // FillBoard the other two.
    const FillBotBossRaidRequest bot{.Rank = panel.Chosen<RankTier>("TestAddBotToGroup.rank"),
                                     .BossRaid = panel.Find<Toggle>("TestAddBotToGroup.bossRaid")->IsOn(),
                                     .Tower = panel.Find<Toggle>("TestAddBotToGroup.tower")->IsOn()};
    return FillRaidBoard(bot, number("TestAddBotToGroup.count"));
  });
  panel.OnPress("TestAddBotToGroupArena", [=, &panel] {
    return FillArenaBoard(panel.Chosen<RankTier>("TestAddBotToGroupArena.rank"), number("TestAddBotToGroupArena.count"),
                          number("TestAddBotToGroupArena.minPoint"), number("TestAddBotToGroupArena.maxPoint"));
  });
}
