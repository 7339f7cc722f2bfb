/*
 * Lets operators list the leaderboards of a season and tier and open the ranking of one.
 * UIAdminLiveOpsBoardsView runs the form: it reads the season and tier, gets the boards through a
 * virtual call that each mode answers from its own service, and fills a row for each board. A row
 * remembers which board it stands for and fetches the ranking when Watch is pressed. The two modes
 * use different score models, so templates turn their replies into the shared Board and
 * LeaderboardData types.
 */
#include "meta/operators/admin_boards.h"

#include "arena/season/arena_mode_controller.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "meta/game_data/game_data.h"
#include "meta/leaderboards/leaderboard_data.h"
#include "meta/moderation/operator_service.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/text/number_text.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"
#include "ui/framework/navigation/screen_navigator.h"

REGISTER_COMPONENT(UIAdminLiveOpsLeaderboardItem)
REGISTER_COMPONENT(UIAdminLiveOpsBossRaidView)
REGISTER_COMPONENT(UIAdminLiveOpsArenaView)

namespace {

constexpr int kTop = 100;

using Board = UIAdminLiveOpsBoardsView::Board;

template <class TScore>
Task<std::optional<std::vector<Board>>> BoardsIn(Task<ResponsePtr> request) {
  const ResponsePtr reply = co_await request;
  const auto found = ResponseExtensions::GetData<std::vector<LeaderboardModels<TScore>>>(reply);
  if (!found) co_return std::nullopt;
  std::vector<Board> boards;
  for (const auto& board : *found) boards.push_back({board.GroupId, board.SeasonId, board.RankTier});
  co_return boards;
}

/// Empty when the server refuses.
template <class TScore>
std::optional<LeaderboardData> RankingIn(const ResponsePtr& reply, GameMode mode, RankTier rank) {
  const auto found = ResponseExtensions::GetData<GetLeaderboardResponseModels<TScore>>(reply);
  if (!found) return std::nullopt;
  if constexpr (std::same_as<TScore, ArenaLeaderboardScoreModel>) {
    // Bots are taken out of arena rankings before the data is built; the boss raid goes through
    // unfiltered.
    std::erase_if(found->Leaderboard.Members, [](const auto& member) { return member.ScoreModel.IsBot; });
  }
  // LeaderboardData::Of takes a score besides the board. An operator is not viewing as a player,
  // so a blank one with UID -1 is given.
  LeaderboardScoreModel nobody;
  nobody.UID = -1;
  return LeaderboardData::Of(*found, nobody, mode, rank);
}

}  // namespace

void UIAdminLiveOpsLeaderboardItem::Inject(Scope& scope) {
  m_leaderboardBossRaid = scope.Resolve<ILeaderboardServices<BossRaidLeaderboardScoreModel>>();
  m_leaderboardArena = scope.Resolve<ILeaderboardServices<ArenaLeaderboardScoreModel>>();
}

void UIAdminLiveOpsLeaderboardItem::OnStart() { _watch->AddListener(this, &UIAdminLiveOpsLeaderboardItem::Watch); }

void UIAdminLiveOpsLeaderboardItem::Setup(int group, int season, GameMode gameMode, RankTier tier) {
  groupId = group;
  seasonId = season;
  mode = gameMode;
  rank = tier;
  m_Title->SetText(fmt::format("Group - {}", groupId));
}

Task<> UIAdminLiveOpsLeaderboardItem::Watch() {
  const bool isArena = mode == GameMode::ArenaPvP;
  // Mode and tier are copied before the wait, because the list may call Setup on this row for
  // another board meanwhile. The reply must be read with the values it was requested with.
  const GameMode shownMode = mode;
  const RankTier shownRank = rank;
  const ResponsePtr reply =
      co_await WhileAwaited(isArena ? m_leaderboardArena->GetRanksAsync(kTop, groupId, seasonId, rank)
                                    : m_leaderboardBossRaid->GetRanksAsync(kTop, groupId, seasonId, rank));
  const auto data = isArena ? RankingIn<ArenaLeaderboardScoreModel>(reply, shownMode, shownRank)
                            : RankingIn<BossRaidLeaderboardScoreModel>(reply, shownMode, shownRank);
  if (data) ScreenNavigator::ContainerManager()->LoadModalAsync("PopupBossRaidLeaderboard", {*data}).Forget();
}

void UIAdminLiveOpsBoardsView::Inject(Scope& scope) { _liveOps = scope.Resolve<ILiveOpsService>(); }

void UIAdminLiveOpsBoardsView::OnStart() {
  rankChoiceDropDown->SetOptions(Tiers());
  seasonId->SetText("");
  fetchSeasons->AddListener(this, &UIAdminLiveOpsBoardsView::FetchSeason);
  fetchLeaderboards->AddListener(this, &UIAdminLiveOpsBoardsView::FetchBoards);
}

void UIAdminLiveOpsBoardsView::Log(const std::string& message, Color color) const {
  // The sink is optional, and calling an empty std::function would throw.
  if (log) log(message, color);
}

Task<> UIAdminLiveOpsBoardsView::FetchSeason() {
  // The test is whether a season was found, not its value, so season 0 would still be shown.
  if (const std::optional<int> season = co_await WhileLoading(GetSeason())) {
    seasonId->SetText(fmt::format("Season current: {}", *season));
  } else {
    Log::Warning("The season is not known");
  }
}

Task<> UIAdminLiveOpsBoardsView::FetchBoards() {
  try {
    // Text that is no number makes Parse throw, which leads to the input message below without a
    // request being sent.
    const int season = Parse<int>(seasonChoice->Text());
    // The dropdown position is used as the tier's numeric value: the second entry becomes
    // RankTier{1}.
    if (auto boards = co_await WhileLoading(GetBoards(season, RankTier{rankChoiceDropDown->Value()}))) {
      _data = std::move(*boards);
      Log(SuccessMessage(), Color(0, 1, 0, 1));
    } else {
      Log("Có lỗi từ server -- call dev", Color(1, 0, 0, 1));
    }
  } catch (const std::exception&) {
    Log("Có lỗi nhập liệu", Color(1, 0, 0, 1));
  }
  // This runs after a failure too. _data changes on success alone, so the boards of the last good
  // fetch stay listed.
  scroller->Show<UIAdminLiveOpsLeaderboardItem>(
      _data, [mode = Mode()](UIAdminLiveOpsLeaderboardItem& row, const Board& board) {
        row.Setup(board.GroupId, board.SeasonId, mode, board.RankTier);
      });
  scroller->Init();
}

Task<std::optional<std::vector<Board>>> UIAdminLiveOpsBossRaidView::GetBoards(int season, RankTier rank) {
  return BoardsIn<BossRaidLeaderboardScoreModel>(_liveOps->GetBossRaidLeaderboards(season, rank));
}

Task<std::optional<int>> UIAdminLiveOpsBossRaidView::GetSeason() {
  const std::shared_ptr<BossRaidModeController> raid = GameData::Instance()->BossRaidMode;
  if (!raid) co_return std::nullopt;
  // The config is read after initialization has been awaited. The local shared_ptr keeps the
  // controller alive meanwhile, even if GameData lets go of it.
  co_await raid->Initialize();
  if (!raid->ConfigData) co_return std::nullopt;
  co_return raid->ConfigData->CalculateArenaSeasonCurrent();
}

Task<std::optional<std::vector<Board>>> UIAdminLiveOpsArenaView::GetBoards(int season, RankTier rank) {
  return BoardsIn<ArenaLeaderboardScoreModel>(_liveOps->GetArenaLeaderboards(season, rank));
}

Task<std::optional<int>> UIAdminLiveOpsArenaView::GetSeason() {
  const std::shared_ptr<ArenaModeController> arena = GameData::Instance()->ArenaMode;
  // The token ties this wait to the life of the view.
  co_await arena->TryInitialize(DestroyToken());
  // Initialization may end without a config, in which case the season is reported as unknown.
  if (!arena->ConfigData()) co_return std::nullopt;
  co_return arena->ConfigData()->CalculateArenaSeasonCurrent();
}
