#pragma once

#include <cstdint>

#include "config/core/base_item.h"
#include "config/passes/game_pass_table.h"
#include "domain/records/entry_list.h"

/// Which rewards of one level were taken.
struct GamePassLevelUserData {
  int Level = 0;
  bool IsClaimedFree = false;
  bool IsClaimedPremium = false;
  bool IsClaimedPremium2 = false;
  FIELDS(GamePassLevelUserData, Level, IsClaimedFree, IsClaimedPremium, IsClaimedPremium2)
};

/// A stretch of a pass's levels. It is known by its first level.
struct GamePassGroupUserData {
  GamePassLevelUserData& GetOrCreateLevel(int level) { return Level.FindOrAdd(&GamePassLevelUserData::Level, level); }
  /// Forgets purchases and claims. The levels' entries stay.
  void Reset();
  /// After that, goes on with another season.
  void Resume(const GamePassGroupUserData& season);

  EntryList<GamePassLevelUserData> Level;
  bool IsActivePremium = false;
  bool IsActivePremium2 = false;
  int LimitLoop = 0;        // rewards taken beyond the last level
  int64_t timePremium = 0;  // when the lanes were opened
  int64_t timePremium2 = 0;
  FIELDS(GamePassGroupUserData, Level, IsActivePremium, IsActivePremium2, LimitLoop, timePremium, timePremium2)
};

/// The progress in one pass that goes by experience.
struct GamePassCategoryUserData {
  /// The group that begins at this level. A new one has no levels: add them at once, or it is never found again.
  GamePassGroupUserData& GetOrCreateGroup(int group);
  void Reset();
  void Resume(const GamePassCategoryUserData& season);

  GamePassCategoryType CategoryType = GamePassCategoryType::EventLottery;
  int Exp = 0;
  EntryList<GamePassGroupUserData> Group;
  int64_t season = 0;
  int64_t timeEnd = 0;  // of the season
  int expOfLast = 0;    // what the way to the last level took as `Exp` was earned; 0 before

 private:
  void AfterLoad();

  FIELDS(GamePassCategoryUserData, CategoryType, Exp, Group, season, timeEnd, expOfLast)
};

/// The passes that go by experience, and the seasons of the normal battle pass.
struct GamePassRoamingData {
  GamePassCategoryUserData& GetBasePassUserData(GamePassCategoryType categoryType) {
    return Category.FindOrAdd(&GamePassCategoryUserData::CategoryType, categoryType);
  }

  EntryList<GamePassCategoryUserData> Category;
  int64_t timeStartBattlePassNormal = 0;  // below 1 until that pass has begun
  int battlePassNormalseasonId = 0;       // seasons ended
  ItemList battlePassRewardsPreSeason;    // left unclaimed at the end of earlier seasons
  ItemList rewardsLeft;                   // the same of the other passes

 private:
  void AfterLoad() {
    DropMissingItems(battlePassRewardsPreSeason);
    DropMissingItems(rewardsLeft);
  }

  FIELDS(GamePassRoamingData, Category, timeStartBattlePassNormal, battlePassNormalseasonId, battlePassRewardsPreSeason,
         rewardsLeft)
};
