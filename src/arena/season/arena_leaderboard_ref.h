#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "meta/leaderboards/leaderboard_data.h"
#include "platform/core/object.h"
#include "platform/core/ref.h"

class UserModelsServices;

/// The arena's leaderboard as it was last fetched, with the points of the battles since.
class ArenaLeaderboardRef : public Object {
 public:
  void Inject(Scope& scope) override;

  void UpdateScore(const ArenaLeaderboardScoreModel& scoreModel);
  /// For the leaderboard views. It needs a board.
  LeaderboardData Convert() const;

  std::optional<LeaderboardModels<ArenaLeaderboardScoreModel>> Leaderboard;
  std::vector<UserModels> Users;  // of the board's members, bots included
  std::function<void()> CallbackUpdate;

 private:
  Ref<UserModelsServices> player;
};
