/*
 * Tracks progress through the passes: a category holds groups, a group holds levels, and a level
 * has a free and two premium rewards. The controllers store little themselves and work on pointers
 * into the saved user data and the config. Experience belongs to the category, and a level is
 * passed once that experience reaches its threshold. Claiming first marks the levels and gathers
 * their rewards, then Pay saves the record and adds the rewards. When a season ends, a category
 * leaves its lanes, collects what was left unclaimed and only then resets its progress.
 */
#include "meta/passes/game_pass.h"

#include <algorithm>
#include <ranges>

#include "config/core/config_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/periods_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "services/analytics/analytics_names.h"
#include "ui/framework/utils/layout_utils.h"

namespace {

RecordSlot<GamePassRoamingData>& Record() { return PlayerData::Manager().GamePassRoamingData; }

// Marks the reward as claimed and appends it in one step, so it cannot be gathered twice. level is
// the level's number, not its position in the list.
void Take(bool canClaim, const ItemList& rewards, bool& isClaimed, int level, ItemList& taken, int& lastIndex) {
  if (!canClaim) return;
  taken.insert(taken.end(), rewards.begin(), rewards.end());
  isClaimed = true;
  lastIndex = level;
}

}  // namespace

// Reaching the threshold exactly is enough: with exp 100, a total of 100 passes and 99 does not.
bool GamePassLevelController::IsPassed() const { return GroupController->Exp() >= Config->exp; }
bool GamePassLevelController::CanClaimFree() const { return IsPassed() && !UserData->IsClaimedFree; }
// Ignores whether the premium lane was bought, so it can also be true for rewards the player
// cannot take yet. CanClaimPremium adds that condition.
bool GamePassLevelController::CanShowFxCanClaim() const { return IsPassed() && !UserData->IsClaimedPremium; }
bool GamePassLevelController::CanShowFxCanClaim2() const { return IsPassed() && !UserData->IsClaimedPremium2; }
bool GamePassLevelController::CanClaimPremium() const {
  return CanShowFxCanClaim() && GroupController->UserData->IsActivePremium;
}
bool GamePassLevelController::CanClaimPremium2() const {
  return CanShowFxCanClaim2() && GroupController->UserData->IsActivePremium2;
}

// Keeps the addresses of its arguments, so they must outlive this group. The levels also point
// back to the group, so it must not be copied or moved afterwards.
void GamePassGroupController::Init(GamePassGroupUserData& userData, const GamePassGroupConfig& config,
                                   GamePassCategoryController& category) {
  UserData = &userData;
  Config = &config;
  CategoryController = &category;
  for (const GamePassLevelConfig& level : config.levels) {
    levels.push_back({&userData.GetOrCreateLevel(level.level), &level, this});
    // Exps runs parallel to levels, with one threshold for each.
    Exps.push_back(level.exp);
  }
}

// Returns null for an unknown level. The pointer leads into the levels vector and is valid only
// until that vector changes.
GamePassLevelController* GamePassGroupController::GetLevelController(int level) {
  const auto found = std::ranges::find(levels, level, [](const auto& entry) { return entry.Config->level; });
  return found == levels.end() ? nullptr : &*found;
}

// Built anew on each call from the current flags and season, so do not keep the result across a
// purchase or a change of season.
PassLane GamePassGroupController::Lane() const {
  const GamePassCategoryUserData& pass = *CategoryController->UserData;
  return {ProductId(), UserData->IsActivePremium, UserData->timePremium, pass.season, pass.timeEnd, levels.size()};
}

PassLane GamePassGroupController::Lane2() const {
  const GamePassCategoryUserData& pass = *CategoryController->UserData;
  return {ProductId2(), UserData->IsActivePremium2, UserData->timePremium2, pass.season, pass.timeEnd, levels.size()};
}

// A product that belongs to neither lane is ignored, so the same id can be offered to several
// groups.
void GamePassGroupController::Buy(const std::string& product) {
  if (product == ProductId()) Lane().Buy();
  if (product == ProductId2()) Lane2().Buy();
}

void GamePassGroupController::Open(const std::string& product) {
  if (product == ProductId()) Lane().Open();
  if (product == ProductId2()) Lane2().Open();
}

void GamePassGroupController::PutOnLanes() {
  Lane().PutOn();
  Lane2().PutOn();
  ShareClaims();
}

void GamePassGroupController::LeaveLanes() {
  Lane().Leave();
  Lane2().Leave();
}

void GamePassGroupController::ShareClaims() {
  for (const GamePassLevelController& level : levels) {
    Lane().Share(level.Config->level, level.UserData->IsClaimedPremium);
    Lane2().Share(level.Config->level, level.UserData->IsClaimedPremium2);
  }
}

// Marks everything claimable as claimed and returns it, but neither saves nor grants anything; the
// caller must do both. lastIndex becomes the number of the last level that gave something, or -1
// if none did. If levels 1 to 3 are passed and only 3 is unclaimed, it is 3.
ItemList GamePassGroupController::GetRewardOnClaim(int& lastIndex) {
  lastIndex = -1;
  ItemList taken;
  ShareClaims();
  for (GamePassLevelController& level : levels) {
    GamePassLevelUserData& user = *level.UserData;
    const int number = level.Config->level;
    Take(level.CanClaimFree(), level.Config->rewardsFree, user.IsClaimedFree, number, taken, lastIndex);
    Take(level.CanClaimPremium(), level.Config->rewardsPremium, user.IsClaimedPremium, number, taken, lastIndex);
    Take(level.CanClaimPremium2(), level.Config->rewardsPremium2, user.IsClaimedPremium2, number, taken, lastIndex);
  }
  // The loop has just set new claimed flags, so they are shared again.
  ShareClaims();
  return taken;
}

void GamePassGroupController::OnClaim() {
  int lastIndex = -1;
  Pay(GetRewardOnClaim(lastIndex));
}

void GamePassGroupController::Pay(ItemList rewards, const AnalyticsParameters& details) {
  // Nothing was claimed, so there is nothing to save, grant or redraw.
  if (rewards.empty()) return;
  // The claimed flags are saved before the rewards are added. In the other order, an interruption
  // between the two could leave rewards granted that can be claimed again.
  Record().Save();
  Utils::AddRewards(Utils::CombineBaseItem(rewards), EnumName(CategoryController->Config->categoryType),
                    {.optionSourceTracking = details});
  OnRefresh();
}

bool GamePassGroupController::CanShowNoti() const {
  return std::ranges::any_of(levels, &GamePassLevelController::CanClaim);
}

float GamePassGroupController::GetFillAmount(int configLevel) const {
  return Utils::GetFillAmount(Exp(), configLevel, Exps);
}

int GamePassGroupController::GetJumpToDataIndex() const {
  int passed = 0;
  for (int i = 0; i < std::ssize(levels); ++i) {
    // The first level with something to take on the free or first premium lane wins. Otherwise the
    // last passed level is used, or 0 when none is passed.
    if (levels[i].CanClaimFree() || levels[i].CanClaimPremium()) return i;
    if (levels[i].IsPassed()) passed = i;
  }
  return passed;
}

int GamePassGroupController::Exp() const { return CategoryController->Exp(); }
int GamePassGroupController::Level() const { return CategoryController->Level; }

void BattlePassNormalGroupController::OnClaim() {
  int lastIndex = -1;
  ItemList rewards = GetRewardOnClaim(lastIndex);
  const int64_t sinceStart = TimeManager::Instance().NowInSeconds() - Record()->timeStartBattlePassNormal;
  // The milestone is never sent as -1: that value means no rewards, and Pay then returns before
  // using these details.
  Pay(std::move(rewards), {{ZQAnalyticsService::BattlePass_SeasonId, Record()->battlePassNormalseasonId},
                           {ZQAnalyticsService::BattlePass_DaySeason, TimeManager::DayFromTime(sinceStart)},
                           {ZQAnalyticsService::BattlePass_Milestone, lastIndex}});
}

void GamePassCategoryController::Init(GamePassCategoryUserData& userData,
                                      std::shared_ptr<GamePassCategoryConfig> config) {
  UserData = &userData;
  // The groups keep pointers into this config, so the category holds a share of it to keep it
  // alive.
  Config = std::move(config);
  for (const GamePassGroupConfig& group : Config->group) {
    // The normal battle pass needs its own kind of group, whose OnClaim adds season details to the
    // analytics.
    const auto controller = Config->categoryType == GamePassCategoryType::BattlePassNormal
                                ? std::make_shared<BattlePassNormalGroupController>()
                                : std::make_shared<GamePassGroupController>();
    controller->Init(userData.GetOrCreateGroup(group.groupId), group, *this);
    Groups[group.groupId] = controller;
  }
  // Has to follow the loop, since the level is worked out from the finished groups.
  OnChangeExp();
}

std::shared_ptr<GamePassGroupController> GamePassCategoryController::GetGroupController(int groupId) const {
  const auto found = Groups.find(groupId);
  return found == Groups.end() ? nullptr : found->second;
}

// Updates the level but does not save; that is left to the caller.
void GamePassCategoryController::AddExp(int exp) {
  UserData->Exp += exp;
  OnChangeExp();
}

void GamePassCategoryController::OnChangeExp() {
  if (Groups.empty()) return;
  // May rescale the experience, so it has to run before the level is looked up.
  KeepPlace();
  Level = GetCurrentLevelConfig().level;
}

// Keeps the player's relative place when the config changes the last level's threshold. With the
// threshold going from 1000 to 2000, 500 becomes 1000. Experience beyond the old end is carried
// over unscaled: 1200 becomes 2000 + 200 = 2200.
void GamePassCategoryController::KeepPlace() {
  const int64_t last = Groups.rbegin()->second->LastLevelConfig().exp;
  const int64_t before = std::exchange(UserData->expOfLast, static_cast<int>(last));
  // A stored 0 means no earlier threshold is known, so there is nothing to scale from; the
  // exchange above has already stored the current one.
  if (before == 0 || before == last) return;
  const int64_t beyond = std::max<int64_t>(UserData->Exp - before, 0);
  // The operands are 64-bit, so the product does not overflow before the division, which rounds
  // down.
  UserData->Exp = static_cast<int>((UserData->Exp - beyond) * last / before + beyond);
}

const GamePassLevelConfig& GamePassCategoryController::GetCurrentLevelConfig() const {
  return GetLevelConfigByExp(Exp());
}

// Searches from the end, so it relies on thresholds that rise through the levels and groups. With
// 0, 100 and 250, an exp of 180 gives the level at 100.
const GamePassLevelConfig& GamePassCategoryController::GetLevelConfigByExp(int exp) const {
  for (const GamePassGroupConfig& group : Config->group | std::views::reverse) {
    for (const GamePassLevelConfig& level : group.levels | std::views::reverse) {
      if (level.exp <= exp) return level;
    }
  }
  // Below the lowest threshold the very first level is returned, so the config must have one in
  // its first group.
  return *Config->group.begin()->levels.begin();
}

const GamePassLevelConfig* GamePassCategoryController::GetLevelConfigByLevel(int wanted) const {
  for (const GamePassGroupConfig& group : Config->group) {
    for (const GamePassLevelConfig& level : group.levels) {
      if (level.level == wanted) return &level;
    }
  }
  return nullptr;
}

bool GamePassCategoryController::CanShowNoti() const {
  return std::ranges::any_of(Groups, [](const auto& entry) { return entry.second->CanShowNoti(); });
}

ItemList GamePassCategoryController::GetRewardOnClaim() {
  ItemList rewards;
  for (const auto& [id, group] : Groups) {
    int lastIndex = -1;
    std::ranges::move(group->GetRewardOnClaim(lastIndex), std::back_inserter(rewards));
  }
  return rewards;
}

// The lanes read the season and its end from UserData, so both are set before the lanes are put
// on.
void GamePassCategoryController::SetSeason(int64_t season, int64_t timeEnd) {
  UserData->season = season;
  UserData->timeEnd = timeEnd;
  PutOnLanes();
}

// The order matters: the lanes are left and the unclaimed rewards gathered while UserData still
// describes the old season, because TurnSeason resets it. The rewards go to rewardsLeft, and the
// save in TurnSeason covers them too.
void GamePassCategoryController::EndSeason(int64_t season, int64_t next, bool wasOpen) {
  for (const auto& [id, group] : Groups) group->LeaveLanes();
  if (wasOpen && season > 0) std::ranges::copy(GetRewardOnClaim(), std::back_inserter(Record()->rewardsLeft));
  TurnSeason(season, next);
}

void GamePassCategoryController::PutOnLanes() {
  // A season that has ended is not put on; one that ends this very second still is.
  if (UserData->timeEnd < TimeManager::Instance().NowInSeconds()) return;
  for (const auto& [id, group] : Groups) group->PutOnLanes();
}

void GamePassCategoryController::TurnSeason(int64_t season, int64_t next) {
  // A copy, since UserData is reset in place below while Resume still needs to read from this one.
  GamePassCategoryUserData progress = *UserData;
  const bool isKnown = Periods::Enter(EnumName(Config->categoryType), season, next, progress);
  UserData->Reset();
  if (isKnown) UserData->Resume(progress);
  // Set after Resume, so resumed progress cannot bring back another season's number.
  UserData->season = next;
  OnChangeExp();
  Record().Save();
}

bool GamePassCategoryController::Knows(int64_t season) const {
  return !Periods::Left(EnumName(Config->categoryType), season).IsNull();
}

// Opens a product for a season that ended at seasonEnd and gathers what it then allows, free
// rewards included. A temporary controller over that season's data does the work, so the live
// groups are not used. The rewards are returned, not granted.
ItemList GamePassCategoryController::TakeLate(const std::string& product, int64_t seasonEnd) {
  ItemList rewards;
  const auto take = [&](GamePassCategoryUserData& season) {
    GamePassCategoryController ended;
    ended.Init(season, Config);
    for (const auto& [id, group] : ended.Groups) {
      group->Open(product);
      int lastIndex = -1;
      std::ranges::move(group->GetRewardOnClaim(lastIndex), std::back_inserter(rewards));
    }
  };
  if (UserData->timeEnd == seasonEnd) {
    take(*UserData);  // The next one has yet to begin.
  } else {
    Periods::ChangeEnded<GamePassCategoryUserData>(EnumName(Config->categoryType), seasonEnd, take);
  }
  return rewards;
}

int GamePassCategoryController::Exp() const { return UserData->Exp; }

// Gives each category type a controller over its part of the saved record, so the record has to be
// loaded before this runs.
void GamePassController::Init() {
  const auto table = ConfigUtils::GetDatabase<GamePassScriptableObject>();
  for (const GamePassCategoryType type : EnumValues<GamePassCategoryType>()) {
    const auto category = std::make_shared<GamePassCategoryController>();
    category->Init(Record()->GetBasePassUserData(type), table->GetOrCreate(type));
    categories[type] = category;
  }
}

std::shared_ptr<GamePassCategoryController> GamePassController::GetGamePassCategoryController(
    GamePassCategoryType type) const {
  // Null until Init has run, so callers should be ready for that.
  const auto found = categories.find(type);
  return found == categories.end() ? nullptr : found->second;
}
