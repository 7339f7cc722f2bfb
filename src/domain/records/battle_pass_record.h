#pragma once

#include <cstdint>
#include <vector>

#include "domain/records/pass_lane.h"
#include "domain/records/value_user_data.h"

struct BattlePassLevelConfig;

/// The player's progress in the seasonal battle pass, and which of its quests are on offer.
struct BattlePassRoammingData {
  static constexpr size_t kQuestsPerDay = 4;

  bool CanGenDailyQuest() const { return dailyQuestsGen.size() + dailyQuestsClaimed.size() < kQuestsPerDay; }
  bool IsActivePremium() const { return IsPremium || IsPremiumPlus; }
  bool IsActivePremium(bool isSuper) const { return isSuper ? IsPremiumPlus : IsPremium; }
  PassLane Lane(bool plus);
  /// Opens the first lane, or both.
  void Buy(bool plus);

  /// Turns experience into levels, as far as they go, and leaves the rest. Tells whether it was enough for any.
  bool RaiseLevel(const std::vector<BattlePassLevelConfig>& levels, int64_t& experience);
  /// The highest level reached that has rewards of its own. The one beyond those only has the bonus.
  int LastRegularLevel() const;

  ValueUserData& GetFreeClaimed(int level) { return freeClaimed.Get(level); }
  ValueUserData& GetPremiumClaimed(int level) { return premiumClaimed.Get(level); }
  /// Of any level reached.
  bool CanClaimFree();
  bool CanClaimPremium(int seasonId);
  /// Of one level, reached or not.
  bool CanClaimFree(int level) { return GetFreeClaimed(level).CanClaim(); }
  bool CanClaimPremium(int level, int seasonId);

  /// Tells whether the quest was new, which it then no longer is.
  bool CheckNewQuest(int questId);
  /// For a new season.
  void Reset();

  int SeasonId = 0;
  int Level = 0;
  bool IsNewSeason = false;
  bool IsPremium = false;
  bool IsPremiumPlus = false;
  ValueList freeClaimed;  // by level
  ValueList premiumClaimed;
  std::vector<int> dailyQuests;         // in the two slots
  std::vector<int> dailyQuestsClaimed;  // finished and replaced today
  std::vector<int> dailyQuestsGen;      // dealt at today's refresh
  std::vector<int> seasonQuestAll;      // unlocked so far
  int64_t timeRefreshDaily = 0;
  std::vector<int> newQuest;
  int seasonIdData = 0;
  int64_t timePremium = 0;  // when the lanes were opened
  int64_t timePremiumPlus = 0;
  int64_t timeEnd = 0;  // of the season
  FIELDS(BattlePassRoammingData, SeasonId, Named("level", Level), IsNewSeason, IsPremium, IsPremiumPlus, freeClaimed,
         premiumClaimed, dailyQuests, dailyQuestsClaimed, dailyQuestsGen, seasonQuestAll, timeRefreshDaily, newQuest,
         seasonIdData, timePremium, timePremiumPlus, timeEnd)
};
