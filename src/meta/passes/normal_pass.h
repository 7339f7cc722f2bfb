#pragma once

#include <cstdint>
#include <memory>

class GameData;
class GamePassGroupController;

/// The journey pass. Its seasons of 28 days begin on a new account's first day, and then at the first visit after the
/// last one's end.
class BattlePassNormalController {
 public:
  static constexpr int64_t kSeasonSeconds = 2419200;

  void Init(GameData& gameData);
  /// Starts the pass when it is due. Ends a season that is over, and puts by what was left unclaimed.
  void CheckAndRefresh(bool showNoti);
  static bool IsStarted();
  /// In seconds; negative once the season is over.
  static int64_t GetTimeRemain();
  /// The experience beyond the last level that no reward was taken for.
  int ExtraExp() const;
  /// How many times the reward beyond the last level is due.
  int LoopsDue() const;
  bool CanClaimExtraReward() const { return LoopsDue() > 0; }

 private:
  bool IsDue() const;
  void Start();
  void EndSeason();
  void TurnSeason(int next);

  GameData* gameData = nullptr;
  std::shared_ptr<GamePassGroupController> group;
};
