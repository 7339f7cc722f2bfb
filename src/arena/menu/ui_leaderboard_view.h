#pragma once

#include <optional>

#include "meta/leaderboards/leaderboard_data.h"
#include "platform/scene/component.h"

class UIBaseLeaderboardItem;
class UIBaseLeaderboardScrollerController;
class UserModelsServices;

/// A group's leaderboard, with the player's own row below it.
class UILeaderboardView : public Component {
 public:
  /// Keeps what it shows when there is nothing new to be shown.
  void SetData(std::optional<LeaderboardData> data);

  void Inject(Scope& scope) override;

 private:
  void RefreshUserInformation(const LeaderboardData& board);

  Ref<UIBaseLeaderboardItem> userInformation;
  Ref<UIBaseLeaderboardScrollerController> scrollerController;
  FIELDS(UILeaderboardView, userInformation, scrollerController)

  Ref<UserModelsServices> users;
};
