#include "domain/records/game_pass_record.h"

#include "domain/records/pass_lane.h"

REGISTER_TYPE(GamePassRoamingData)

void GamePassGroupUserData::LeaveLanes(int64_t seasonEnd) {
  opensPremium = LeaveLane(IsActivePremium, timePremium, seasonEnd);
  opensPremium2 = LeaveLane(IsActivePremium2, timePremium2, seasonEnd);
}

void GamePassGroupUserData::Reset() {
  IsActivePremium = std::exchange(opensPremium, false);
  IsActivePremium2 = std::exchange(opensPremium2, false);
  LimitLoop = 0;
  for (GamePassLevelUserData& claims : Level) claims = {.Level = claims.Level};
}

void GamePassGroupUserData::Add(const GamePassGroupUserData& other) {
  IsActivePremium |= other.IsActivePremium;
  IsActivePremium2 |= other.IsActivePremium2;
  LimitLoop += other.LimitLoop;
  for (const GamePassLevelUserData& taken : other.Level) {
    GamePassLevelUserData& claims = GetOrCreateLevel(taken.Level);
    claims.IsClaimedFree |= taken.IsClaimedFree;
    claims.IsClaimedPremium |= taken.IsClaimedPremium;
    claims.IsClaimedPremium2 |= taken.IsClaimedPremium2;
  }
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

void GamePassCategoryUserData::Add(const GamePassCategoryUserData& other) {
  Exp += other.Exp;
  // The passes hold on to the groups.
  for (size_t i = 0; i < std::min(Group.size(), other.Group.size()); ++i) Group.at(i).Add(other.Group.at(i));
}
