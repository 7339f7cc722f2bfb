/*
 * Passes a converted leaderboard to the scroller and paints the player's own row from the same
 * data, after turning away missing or empty boards with a log entry.
 */
#include "arena/menu/ui_leaderboard_view.h"

#include "foundation/logging/debug.h"
#include "meta/leaderboards/popup_base_leaderboard.h"
#include "platform/core/scope.h"
#include "server/sync/user_models_services.h"

REGISTER_COMPONENT(UILeaderboardView)

void UILeaderboardView::Inject(Scope& scope) { users = scope.Resolve<UserModelsServices>(); }

void UILeaderboardView::SetData(std::optional<LeaderboardData> data) {
  if (!data) return Debug::LogError("There is no leaderboard data available.");
  if (data->Data.empty()) return Debug::LogError("There is no scores models leaderboard data available.");
  scrollerController->Initialize(*data);
  RefreshUserInformation(*data);
}

void UILeaderboardView::RefreshUserInformation(const LeaderboardData& board) {
  // Until the user models are loaded the own row stays as it is, while the list above it is
  // already new.
  if (!users->UserModels) return;
  userInformation->Repaint(users->UserModels, {board.myRank}, board.GetCurrentRank(),
                           RankTierExtensions::GetMaxLeaderboardCount(board.RankTier, board.GameMode), board.RankTier);
}
