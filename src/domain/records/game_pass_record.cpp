/*
 * Starts passes over and takes up stored seasons. `Reset` and `Resume` work downwards from the
 * category through its groups to the claims of each level, and keep the group objects in place.
 */
#include "domain/records/game_pass_record.h"

REGISTER_TYPE(GamePassRoamingData)

void GamePassGroupUserData::Reset() {
  IsActivePremium = IsActivePremium2 = false;
  timePremium = timePremium2 = 0;
  LimitLoop = 0;
  // The level number has to survive, because `GetOrCreateGroup` recognises a group by the number
  // of its first level.
  for (GamePassLevelUserData& claims : Level) claims = {.Level = claims.Level};
}

void GamePassGroupUserData::Resume(const GamePassGroupUserData& season) {
  IsActivePremium = season.IsActivePremium;
  IsActivePremium2 = season.IsActivePremium2;
  timePremium = season.timePremium;
  timePremium2 = season.timePremium2;
  LimitLoop = season.LimitLoop;
  // Levels that the other season lacks keep their claims, so call `Reset` first for a clean start.
  for (const GamePassLevelUserData& claims : season.Level) GetOrCreateLevel(claims.Level) = claims;
}

void GamePassCategoryUserData::AfterLoad() {
  constexpr int kJourneyAtFirst = 2900;  // in versions that did not store it
  if (expOfLast == 0 && CategoryType == GamePassCategoryType::BattlePassNormal) expOfLast = kJourneyAtFirst;
}

GamePassGroupUserData& GamePassCategoryUserData::GetOrCreateGroup(int group) {
  for (GamePassGroupUserData& known : Group) {
    if (!known.Level.empty() && known.Level.front().Level == group) return known;
  }
  return Group.emplace_back();
}

void GamePassCategoryUserData::Reset() {
  Exp = 0;
  timeEnd = 0;
  for (GamePassGroupUserData& group : Group) group.Reset();
}

// Groups are paired by position, and those without a partner are left as they are. The category's
// own season number does not change.
void GamePassCategoryUserData::Resume(const GamePassCategoryUserData& season) {
  Exp = season.Exp;
  expOfLast = season.expOfLast;
  timeEnd = season.timeEnd;
  // The passes hold on to the groups.
  for (size_t i = 0; i < std::min(Group.size(), season.Group.size()); ++i) Group.at(i).Resume(season.Group.at(i));
}
