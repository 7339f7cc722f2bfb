#include "domain/records/game_pass_record.h"

REGISTER_TYPE(GamePassRoamingData)

void GamePassGroupUserData::Reset() {
  IsActivePremium = false;
  IsActivePremium2 = false;
  LimitLoop = 0;
  for (GamePassLevelUserData& claims : Level) claims = {.Level = claims.Level};
}

GamePassGroupUserData& GamePassCategoryUserData::GetOrCreateGroup(int group) {
  for (GamePassGroupUserData& known : Group) {
    if (!known.Level.empty() && known.Level.front().Level == group) return known;
  }
  return Group.emplace_back();
}

void GamePassCategoryUserData::Reset() {
  Exp = 0;
  for (GamePassGroupUserData& group : Group) group.Reset();
}
