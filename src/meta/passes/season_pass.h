#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "config/passes/battle_pass_table.h"
#include "platform/core/object.h"
#include "platform/core/ref.h"
#include "platform/core/task.h"
#include "server/title/schedules.h"

class CategoryQuestRuntime;
class QuestManager;
struct BattlePassQuestConfig;
struct BattlePassRoammingData;

/// The season's pass. The back end says when each season runs. Experience raises the level, each level pays, and beyond
/// the last one the experience buys a bonus again and again.
class BattlePassController : public Object {
 public:
  explicit BattlePassController(Ref<QuestManager> quests) : questManager(std::move(quests)) {}

  /// Chooses the season that runs now. The last one stays until there is another.
  void Init();
  /// Chooses the season that runs now. False when none runs.
  bool HasConfigActive();
  /// Null when there has been no season yet. Looks for one first, as do those below.
  const BattlePass* GetServerConfig();
  bool IsInit() { return GetServerConfig() != nullptr; }
  /// -1 without a season.
  int Season();
  int64_t TimeRemain() const;
  bool IsEndSeason() const { return TimeRemain() < 0; }
  bool IsUnlockBattlePasss();
  bool CanClickButtonInMainMenu() { return IsUnlockBattlePasss() && !IsEndSeason(); }

  /// The levels of the season, of which the first is where the player starts, and the last one is the bonus.
  const std::vector<BattlePassLevelConfig>& GetBattlePassConfig();
  const BattlePassLevelConfig& GetLastBattlePassConfig() { return GetBattlePassConfig().back(); }
  static bool IsMaxLevelBattlePass();
  bool CanClaimBonus();
  bool ShowNotiCanClaimReward();
  /// Gives everything that can be claimed.
  void ClaimAll(int seasionId);

  /// What the first lane, or both, bring of the levels reached in a season that has ended while they were being paid
  /// for.
  static ItemList TakeLate(bool plus, int64_t seasonEnd);

  /// Brings the season, its quests and those of the day up to date.
  void CheckAndRefreshBattlePass();
  /// A quest for either daily slot that is in neither; null when there is none left.
  const BattlePassQuestConfig* GetDailyQuestGen(bool canGenQuestClaimed) const;

  int CurrentDay = 0;  // of the season, from its hour of start

 private:
  Task<> DelayReInit();
  /// Experience from before the season was known may be enough for a level.
  void FixDataBattlePass();
  void CheckAndRefreshSeasonBattlePass(const BattlePass& season);
  void StartSeason(const BattlePass& season);
  /// Opens those that a wrong clock keeps shut.
  void PutOnLanes();
  void CheckAndRefreshDailyBattlePass();
  void RefreshDailyQuests(CategoryQuestRuntime& daily);
  /// Marks everything that can be claimed as claimed.
  static ItemList TakeRewards(int seasonId);
  /// Like `TakeRewards`, without the bonus beyond the last level.
  static ItemList TakeLevels(BattlePassRoammingData& pass, int seasonId);

  Ref<QuestManager> questManager;
  std::optional<BattlePass> _serverConfig;
  CancelSource cts;
};
