// The controller's leaderboard and its bots.

#include "arena/season/arena_mode_controller.h"
#include "config/core/game_config_value.h"
#include "config/modes/arena_table.h"
#include "domain/records/ranked_records.h"
#include "domain/time/time_manager.h"
#include "foundation/logging/debug.h"
#include "foundation/math/random_utils.h"
#include "meta/game_data/game_data.h"
#include "platform/net/network.h"
#include "server/arena/bot_profile_table.h"
#include "ui/framework/popup_utility.h"

namespace {

// Shared by all bots, so a bot has to be told apart by its UID.
constexpr const char* kBotUserId = "BotBot";

int64_t Now() { return TimeManager::Instance().NowInSeconds(); }

}  // namespace

// Errors do not leave this method; they are logged and the caller gets null. A board that was
// cached earlier remains in `LeaderboardCache`, which lets the tab fall back on it.
Task<ArenaModeController::Board> ArenaModeController::FetchDataFromServer() {
  try {
    // Precedes the request, because that takes season, group and tier from the player's record.
    co_await CalculateSeason();
    const Board board = co_await RequestRank(5);
    if (!board) throw std::runtime_error("Failed to request data from server.");
    CheckRewardToday();  // The place on the board may have been all that it lacked.
    const RankTier tier = board->Leaderboard->RankTier;
    // The bots' profiles come from the config and are added to the users of the reply. Each
    // successful request replaces that list, so repeated fetches do not pile up duplicates.
    for (const auto& member : board->Leaderboard->Members) {
      if (!member.ScoreModel.IsBot) continue;
      if (const auto bot = GetBot(tier, member.UID())) {
        board->Users.push_back(*bot);
      } else {
        // The entry keeps its place on the board, but no user data is added for it.
        Debug::LogError(fmt::format("The tier {} has no bot {}", tier, member.UID()));
      }
    }
    co_return board;
  } catch (const std::exception& error) {
    Debug::LogError(fmt::format("Error fetching data from server: {0}", error.what()));
  }
  co_return nullptr;
}

Task<ArenaModeController::Board> ArenaModeController::RequestRank(int topN) {
  if (!PopupUtility::ConnectInternet(true, true)) co_return nullptr;
  const auto record = UserServerData();
  const RankServerUserData* seat = record ? record->GetUserRankData() : nullptr;
  if (!seat) {
    Debug::LogError("Arena Data is Null");
    co_return nullptr;
  }
  // The first bot's limits stand for the whole tier in the request. At least one bot must be
  // configured for it, otherwise `at` throws and FetchDataFromServer ends with null.
  const ArenaBotConfig& rule = ArenaConfig->GetBotsConfig(seat->Rank).Bots.at(0);
  const ResponsePtr reply = co_await ArenaService->Leaderboard->GetRanksAsync(
      topN, seat->GroupId, record->SeasonId(), seat->Rank, CreateBotList(seat->Rank),
      ArenaRequestModifyBot{record->SeasonId(), seat->GroupId, seat->Rank, rule.MinPoint, rule.ChangeMin,
                            rule.ChangeMax});
  const auto page = ResponseExtensions::GetData<BoardReply>(reply);
  if (!page) {
    // A player without a network is no fault of the game.
    if (Network::IsReachable()) Debug::LogError("Failed to request data from server.");
    co_return nullptr;
  }
  ScoreBoard& board = page->Leaderboard;
  if (board.Members.empty()) {
    Debug::LogError("There is no scores models leaderboard data available.");
    co_return nullptr;
  }
  // Sorting has to precede the cut, so that the lowest places are the ones lost, and the smallest
  // score is taken from what remains. With 50 places, 60 members shrink to 50 while 30 stay 30;
  // without the minimum, resizing would pad the board with blank members.
  board.SortMembers();
  const size_t places = RankTierExtensions::GetMaxLeaderboardCount(board.RankTier, GameMode::ArenaPvP);
  board.Members.resize(std::min(board.Members.size(), places));
  board.UpdateSmallestScore();
  UserModelsData = page->Users;
  // Written after all checks have passed, so a failed request leaves the previous board untouched.
  LeaderboardCache->Leaderboard = board;
  LeaderboardCache->Users = page->Users;
  co_return LeaderboardCache;
}

std::vector<ArenaBotModels> ArenaModeController::CreateBotList(RankTier tier) const {
  const auto drawn = MathUtils::Random(ArenaConfig->GetBotsConfig(tier).Bots, ArenaPvPConfig::kBotsPerBoard);
  std::vector<ArenaBotModels> proposed;
  for (const ArenaBotConfig& bot : drawn.value()) {
    // The score is drawn anew with each call: a start of 1000 and a change of 15 propose 1015. Two
    // requests can therefore propose different bots and different scores.
    proposed.push_back({bot.Id, bot.StartPoint + bot.RandomChangePointPerday()});
  }
  return proposed;
}

// Goes through two tables: the id finds the arena's row, and the row's `ProfileId` finds the looks
// and equipment. Identity and name are then overwritten from the row, so that the UID matches the
// member on the board.
std::optional<UserModels> ArenaModeController::GetBot(RankTier tier, int id) const {
  const ArenaBotConfig* row = ArenaConfig->GetBotConfig(tier, id);
  if (!row) return std::nullopt;
  UserModels bot = ArenaBotProfile->GetBotProfile(tier, row->ProfileId).ToUserModels();
  bot.UID = row->Id;
  bot.UserId = kBotUserId;
  bot.Username = row->Name;
  return bot;
}

std::optional<ArenaLeaderboardScoreModel> ArenaModeController::GetUserScoreModels(const ScoreBoard& leaderboard) const {
  return leaderboard.EntryOf(users->UID());
}

// Needs a player record and a cached board, whose tier it uses. A player who is not on the board
// gets a default entry as their own.
LeaderboardData ArenaModeController::UpdateLeaderboardScore(const BoardReply& data) const {
  LeaderboardData view =
      LeaderboardData::Of(data, GetUserScoreModels(data.Leaderboard).value_or(ArenaLeaderboardScoreModel()),
                          GameMode::ArenaPvP, LeaderboardCache->Leaderboard->RankTier);
  const auto record = UserServerData();
  const auto own = std::ranges::find(view.Data, record->UID, &LeaderboardScoreModel::UID);
  // The record can be ahead of the board. With 1200 on the board and 1210 in the record the row
  // shows 1210, but it keeps its position, as nothing is sorted afterwards.
  if (own != view.Data.end()) own->Score = record->CurrentElo;
  return view;
}

int ArenaModeController::GetPredicateRankUserData() const {
  const auto record = UserServerData();
  const auto& board = LeaderboardCache->Leaderboard;
  // Without a record or a board there is nothing to compare, which counts as unranked.
  return record && board ? board->PredictRankProcess(record->CurrentElo, record->UID) : ScoreBoard::kUnranked;
}

int64_t ArenaModeController::GetTimeRefreshLeaderboard() const {
  // Renews an expired deadline first, so the caller gets the time to the next refresh and not a
  // negative number.
  SetTimeRefreshLeaderboard();
  return ArenaUser().timeRefreshLeaderboard - Now();
}

// Due from the very second of the deadline: with one at 1000 it is false at 999 and true at 1000.
bool ArenaModeController::IsTimeRefreshLeaderboard() const { return ArenaUser().timeRefreshLeaderboard - Now() < 1; }

void ArenaModeController::SetTimeRefreshLeaderboard() const {
  const int64_t latest = Now() + GameConfigValue("Arena_TimeRefreshLeaderboard").IntValue();
  int64_t& next = ArenaUser().timeRefreshLeaderboard;
  // Keeps a deadline that lies ahead by no more than one period. With a period of 300 and a
  // present of 1000, 1200 stays, while 900 and 1400 both become 1300. Repeated calls thus neither
  // postpone the refresh nor save again.
  if (Now() < next && next <= latest) return;  // One that lies further ahead is of a clock that was wrong.
  next = latest;
  SaveRoamingData();
}
