#include "arena/menu/ui_leaderboard_view.h"

#include "foundation/logging/debug.h"
#include "meta/game_data/game_data.h"
#include "meta/leaderboards/popup_base_leaderboard.h"

REGISTER_COMPONENT(UILeaderboardView)

void UILeaderboardView::SetData(std::optional<LeaderboardData> data) {
  if (!data) return Debug::LogError("There is no leaderboard data available.");
  if (data->Data.empty()) return Debug::LogError("There is no scores models leaderboard data available.");
  scrollerController->Initialize(*data);
  RefreshUserInformation(*data);
}

void UILeaderboardView::RefreshUserInformation(const LeaderboardData& board) {
  const auto users = GameData::Instance()->Users;
  if (!users || !users->UserModels) return;
  userInformation->Repaint(users->UserModels, {board.myRank}, board.GetCurrentRank(),
                           RankTierExtensions::GetMaxLeaderboardCount(board.RankTier, board.GameMode), board.RankTier);
}
