// The controller's start and report of a battle, and the battles fought.

#include <set>

#include "arena/duel/arena_battle_configuration.h"
#include "arena/season/arena_mode_controller.h"
#include "arena/season/arena_reply.h"
#include "combat/actors/hero.h"
#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/ranked_records.h"
#include "domain/rewards/reward_tracking.h"
#include "domain/run/battle_data.h"
#include "domain/time/time_manager.h"
#include "foundation/logging/debug.h"
#include "gameplay/battle/room_report.h"
#include "meta/claims/server_claims.h"
#include "meta/leaderboards/popup_leaderboard_character_info.h"
#include "platform/core/clock.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/overlays/waiting_player.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"

using ResponseExtensions::GetData;

namespace {

constexpr GameMode kMode = GameMode::ArenaPvP;
constexpr const char* kOpponents = "PopupChallenge";

}  // namespace

// The waiting player is renewed before BeginBattle is called, because that takes its own copy of
// it.
void ArenaModeController::StartBattle(UserModels userChosen, int opponentSlot) {
  // An unfinished start blocks a new one only while its player still waits. One that was given up
  // does not.
  const bool isStarting = !start.IsDone() && !starter.IsGone();
  if (isStarting || IsAdmin() || !PopupUtility::ConnectInternet(true, true)) return;
  starter = WaitingPlayer();
  start = BeginBattle(std::move(userChosen), opponentSlot);
}

Task<> ArenaModeController::BeginBattle(UserModels userChosen, int opponentSlot) {
  if (_seasonConfig && _seasonConfig->IsMaintained()) {
    const auto windows = ScreenNavigator::ContainerManager();
    // Looked up before the toast is awaited, so that the window closed afterwards is the one that
    // was open now.
    const Ref<ModalWindow> opponents = windows->IsModalOpening(kOpponents) ? windows->GetModal() : nullptr;
    co_await PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeCommon("server_is_maintaince"));
    if (opponents) co_await windows->CloseWindow(opponents);
    co_return;
  }
  // Comes before the profile is copied for the battle, or the copy would miss the update.
  users->UpdateHero();
  Player = std::make_shared<UserModels>(*users->UserModels);
  Opponent = std::make_shared<OpponentData>(std::make_shared<UserModels>(std::move(userChosen)), opponentSlot);

  // A copy, because a later StartBattle overwrites the member, and this start must keep asking
  // about its own player.
  const WaitingPlayer player = starter;
  // A battle that was paid but never used still carries the mark, and so costs nothing now.
  if (!ArenaUser().HasPaidBattle) co_await PayBattle(player);
  // Whoever no longer waits stays where they are, and the battle stays paid.
  if (!ArenaUser().HasPaidBattle || player.IsGone()) co_return;
  // Set before the analytics calls, which read the battle data.
  BattleData->Config(kMode, 0, 0);
  Utils::AnalyticsStartGame(*gameData, *BattleData);
  // Not awaited, so this start is done once loading has begun. The opponent's full profile is
  // fetched as part of the loading.
  PopupUtility::LoadArenaScene([self = Ref(this)] { return self->LoadOpponent(); }, {Ref(this)}).Forget();
  AnalyticsStartRoom();
}

void ArenaModeController::UsePaidBattle() {
  // Reads and clears the mark in one step, so a second call returns here and the cost is tracked
  // once.
  if (!std::exchange(ArenaUser().HasPaidBattle, false)) return;
  SaveRoamingData();
  Utils::TrackingSpentReward(*GetCostPlay(), ButtonClick::event_pvp);
  if (const auto record = UserServerData()) users->UpdateArenaUserDataLocal(*record);
  PlayerData::StoreCachedFile();  // It stays used if the game is closed now.
}

// Has no result of its own: BeginBattle learns the outcome from HasPaidBattle, which is also what
// decides below whether an error is due.
Task<> ArenaModeController::PayBattle(WaitingPlayer player) {
  co_await PopupUtility::SetActiveMiniLoading(true);
  // Has to be read before AskAgain, which can settle the claim that is waiting.
  const bool isAskedFor = claims->IsWaiting(kBattleClaim);
  // First, or the last battle's report would end this one on the server.
  const bool isAnswering = co_await claims->AskAgain(/*atOnce=*/true);
  if (player.IsGone()) co_return;
  // If a payment was already waiting, asking again has dealt with it, and a new claim would be a
  // second payment for the same battle. If the server does not answer, no claim is made at all.
  if (isAnswering && !isAskedFor) {
    const ResponsePtr reply =
        co_await claims->Make(kBattleClaim, ToJson(UIDAndUserIDPacket{users->UID(), users->UserId()}));
    // The player may have used the tickets on another device.
    if (reply && reply->IsRefused) co_await RefetchRecord();
  }
  if (player.IsGone()) co_return;
  co_await PopupUtility::SetActiveMiniLoading(false);
  const bool isBanned = PlayerData::Manager().AccountRoamingData->isBanned;
  // A banned player gets no error message.
  if (ArenaUser().HasPaidBattle || isBanned) co_return;
  if (PopupUtility::CanSpentCurrency(GetCostPlay())) PopupUtility::SomethingWentWrong();
}

Task<> ArenaModeController::LoadOpponent() {
  // Holds on to this opponent, so the reply goes to the right one even if another battle replaces
  // the member meanwhile.
  const std::shared_ptr<OpponentData> opponent = Opponent;
  // A bot has no profile on the server to ask for.
  if (opponent->Models->IsBot) co_return;
  const ResponsePtr reply = co_await ArenaReply(users->userServices->GetUserById(opponent->Models->UID, false));
  // The board's own record is good enough to fight.
  if (const auto profile = GetData<UserModels>(reply)) opponent->Models = profile;
}

// Gathers the whole request before anything is awaited, and Report keeps it by value. An admin's
// battle counts as reported without a claim being made.
Task<bool> ArenaModeController::EndBattle(const ArenaBattleConfiguration& battleConfig) {
  if (IsAdmin()) return Completed(true);
  if (!_seasonConfig) {  // Nobody has been asked for this battle.
    PopupUtility::SomethingWentWrong();
    return Completed(false);
  }
  const UserModels& player = *battleConfig.Player;
  const UserModels& opponent = *battleConfig.OpponentData.Models;
  // The report does not depend on the record or the board: without them it goes out with group -1
  // and tier Silver.
  const auto record = UserServerData();
  const auto& board = LeaderboardCache->Leaderboard;
  return Report({.SeasonId = static_cast<int>(_seasonConfig->SeasonId),
                 .GroupId = record ? record->GroupId() : -1,
                 .RankTier = board ? board->RankTier : RankTier::Silver,
                 .AttackerEloChange = battleConfig.AttackerPoint,
                 .DefenderEloChange = battleConfig.DefenderPoint,
                 .DefenseBot = opponent.IsBot,
                 .AttackerUID = player.UID,
                 .DefenderUID = opponent.UID,
                 .AttackerHeroID = player.Hero.HeroId,
                 .DefenderHeroID = opponent.Hero.HeroId,
                 .BattleResult = battleConfig.IsPlayerWinner},
                battleConfig.PlayerActor);
}

Task<bool> ArenaModeController::Report(ArenaEndBattleRequest battle, Ref<Hero> player) {
  // The end of the day travels with the battle, so that an answer on a later day can still be
  // counted for the day of the fight.
  const ResponsePtr reply = co_await claims->Make(
      kReportClaim,
      Json::Object({{"battle", ToJson(battle)}, {"dayEnd", TimeManager::Instance().EndTimeOfDaySeconds()}}));
  // Comes before the exits below, so the battle is logged even if its report is refused or
  // unanswered.
  AnalyticsEndRoom(battle.BattleResult ? 1 : 0, player);
  // No answer yet is not a refusal: the caller may go on, but the board is left alone here.
  if (!ServerClaims::HasAnswer(reply)) co_return true;
  const auto record = UserServerData();
  // The record must also be of the battle's season, since one of another season does not confirm
  // this battle.
  if (!reply->IsSuccess || !record || record->SeasonId() != battle.SeasonId) {
    PopupUtility::SomethingWentWrong();
    co_return false;
  }
  // With changes of 12 for the attacker and 8 for the defender, a win moves them by +12 and -8, a
  // loss by -12 and +8.
  MovePoints(battle.AttackerUID, battle.BattleResult ? battle.AttackerEloChange : -battle.AttackerEloChange);
  MovePoints(battle.DefenderUID, battle.BattleResult ? -battle.DefenderEloChange : battle.DefenderEloChange);
  users->UpdateUserData().Forget();
  // Follows the moving of the points, so that the rank is read from the updated board.
  AnalyticsRankRoom(GetPredicateRankUserData(), record->CurrentElo);
  co_return true;
}

void ArenaModeController::TakeReport(const UserModelsServices::ArenaRecord& record, int64_t dayEnd) {
  // After a failure the menu fetches the record anew.
  users->ArenaData = record;
  // Without a record the battle does not count towards its day's reward.
  if (!record) return;
  users->UpdateArenaUserDataLocal(*record);
  NoteBattle(dayEnd);
}

void ArenaModeController::MovePoints(int uid, int change) const {
  const auto& board = LeaderboardCache->Leaderboard;
  if (!board) return;
  const auto member = std::ranges::find(board->Members, uid, &ScoreBoard::Member::UID);
  // A fighter who is not on the cached board is simply passed over.
  if (member == board->Members.end()) return;
  // Changed as a copy and handed to UpdateScore, so that the board's callback runs as well.
  ArenaLeaderboardScoreModel entry = member->ScoreModel;
  // Points stop at zero: 5 points and a change of -8 give 0, not -3.
  entry.Score = std::max<int64_t>(0, entry.Score + change);
  LeaderboardCache->UpdateScore(entry);
}

// Builds a row for each battle, then adds the opponents' profiles: bots from the local table,
// players from one request to the server. Without a record, or if its history cannot be read, the
// list is empty.
Task<std::vector<ArenaRecordData>> ArenaModeController::GetRecordData() {
  const auto record = UserServerData();
  if (!record) co_return {};
  const ArenaUserServerData::AllRecords all = record->RequestAllRecord();
  if (!all.IsSuccess()) {
    Debug::Log("<color=red>Error:</color> " + all.error);
    co_return {};
  }

  std::vector<ArenaRecordData> rows;
  // A set, so an opponent who was met several times is asked for once.
  std::set<int> strangers;
  const RankServerUserData* seat = record->GetUserRankData();
  for (const ArenaMatchMakingHistoryItem& battle : all.records) {
    const bool hasAttacked = battle.Attacker == record->UID;
    ArenaRecordData row{.OpponentUid = hasAttacked ? battle.Defender : battle.Attacker,
                        .OpponentHeroId = hasAttacked ? battle.DefenderHeroID : battle.AttackerHeroID,
                        .Elo = battle.EloChange,
                        .IsOpponentLose = battle.BattleResult,
                        .BattleType = hasAttacked ? 0 : 1};
    // The flag that matters is the opponent's: the defender's if the player attacked, the
    // attacker's if he defended.
    if (!(hasAttacked ? battle.DefenseBot : battle.AttackerBot)) {
      // Bots are looked up by tier, so without a rank entry the row stays without a profile and is
      // dropped below.
      strangers.insert(row.OpponentUid);
    } else if (const auto bot = seat ? GetBot(seat->Rank, row.OpponentUid) : std::nullopt) {
      row.Models = *bot;
    }
    rows.push_back(std::move(row));
  }
  if (!strangers.empty()) {
    const auto profiles = GetData<std::vector<UserModels>>(
        co_await ArenaReply(users->userServices->GetUsersByIds(std::vector(strangers.begin(), strangers.end()))));
    for (const UserModels& profile : profiles ? *profiles : std::vector<UserModels>()) {
      // Goes through all the rows, because one opponent may have several.
      for (ArenaRecordData& row : rows) {
        if (row.OpponentUid == profile.UID) row.Models = profile;
      }
    }
  }
  // A row that got no profile does not match its opponent's id, so it leaves the list before the
  // names are filled in.
  std::erase_if(rows, [](const ArenaRecordData& row) { return row.Models.UID != row.OpponentUid; });
  for (ArenaRecordData& row : rows) row.OpponentName = row.Models.Username;
  co_return rows;
}

// Passes on the profile at hand together with the request for a fresh one. For a bot that request
// is an empty reply which is already complete.
void ArenaModeController::OpenCharacterInfo(ArenaRecordData recordData) {
  const auto known = std::make_shared<const UserModels>(std::move(recordData.Models));
  ShowCharacter(
      known, known->IsBot ? Completed(ResponsePtr()) : ArenaReply(users->userServices->GetUserById(known->UID, false)))
      .Forget();
}

void ArenaModeController::AnalyticsStartRoom() {
  PlayerData::Manager().AnalyticsRoamingData->CountRun(kMode, BattleData->WorldId);
  RoomReport::Of(*BattleData).Start(*BattleData);
  timeStartlevel = Clock::RealTime();
}

// Needs AnalyticsStartRoom to have run for this battle, as the length is counted from its time: a
// start at 100.0 and an end at 190.7 give 90 seconds. Without a hero the damage is 0.
void ArenaModeController::AnalyticsEndRoom(int result, Ref<Hero> player) {
  RoomReport report = RoomReport::Of(*BattleData);
  report.damage = player ? player->TotalDamage : 0;
  report.seconds = static_cast<int>(Clock::RealTime() - timeStartlevel);
  report.End(*BattleData, player, result);
  ZQAnalyticsService::set_campaign_current(BattleData->WorldId, BattleData->RoomId);
}

void ArenaModeController::AnalyticsRankRoom(int rank, int elo) {
  const auto record = UserServerData();
  const RankServerUserData* seat = record ? record->GetUserRankData() : nullptr;
  // The tier is sent as 0 when there is no record or no rank entry.
  ZQAnalyticsService::rank_battle_end(EnumSnakeName(kMode), "-1", rank, seat ? static_cast<int>(seat->Rank) : 0, elo);
}
