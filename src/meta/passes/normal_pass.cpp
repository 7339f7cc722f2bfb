/*
 * Runs the journey pass through its seasons: begins it, closes a season that has run out and moves
 * on to the next. CheckAndRefresh is the way in once Init has run, and it changes the state
 * through Start, EndSeason and TurnSeason. The season's number and start lie in the saved game
 * pass record, while experience, lanes and claims belong to the category and its group, so the two
 * have to turn together. A start of 0 means that the pass has not begun.
 */
#include "meta/passes/normal_pass.h"

#include <algorithm>
#include <ranges>

#include "config/core/config_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/periods_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/time/time_manager.h"
#include "meta/game_data/game_data.h"
#include "meta/passes/game_pass.h"
#include "meta/passes/season_pass.h"
#include "meta/quests/quest_manager.h"
#include "platform/time/date_time.h"
#include "server/title/server_manager.h"
#include "ui/framework/popup_utility.h"

namespace {

constexpr int kNewcomerLevel = 6;
constexpr int64_t kSeasonSeconds = BattlePassNormalController::kSeasonSeconds;

RecordSlot<GamePassRoamingData>& Record() { return PlayerData::Manager().GamePassRoamingData; }
std::string Name() { return fmt::format("journey pass {}", Record()->battlePassNormalseasonId); }
const GamePassScriptableObject& Table() { return *ConfigUtils::GetDatabase<GamePassScriptableObject>(); }

// An account is new on the day of its creation while its level is below 6. A creation date that
// cannot be read gives false, and a clock that stands before that day still gives true.
bool IsNewAccount() {
  const PlayerData& player = PlayerData::Manager();
  const auto created = DateTime::TryParse(player.AnalyticsRoamingData->createdDate);
  if (!created || player.AccountRoamingData->level >= kNewcomerLevel) return false;
  return TimeManager::Instance().Now().Date() <= created->Date();
}

/// Earlier versions put a season aside under its start.
void NumberSeasonsLeft() {
  // An entry with a number of 2419200 or more holds a start in place of a season's number. From
  // the end of the list back, these are numbered down from the current season: in season 5 the
  // last becomes 4 and the one before it 3. A second run finds small numbers and leaves them
  // alone.
  const std::string name = EnumName(GamePassCategoryType::BattlePassNormal);
  int season = Record()->battlePassNormalseasonId;
  for (PeriodLeft& left : PlayerData::Manager().PeriodsRoamingData->Periods | std::views::reverse) {
    if (left.of != name || left.number < kSeasonSeconds) continue;
    // The end has to be worked out here, because the next line writes over the start.
    left.parts.Items().front()["timeEnd"] = left.number + kSeasonSeconds;
    left.number = --season;
  }
}

}  // namespace

void BattlePassNormalController::Init(GameData& data) {
  // The group is looked up through data.GamePass, which has to be filled before this call.
  gameData = &data;
  NumberSeasonsLeft();
  group = data.GamePass->GetGamePassCategoryController(GamePassCategoryType::BattlePassNormal)->GetGroupController(0);
}

bool BattlePassNormalController::IsStarted() { return Record()->timeStartBattlePassNormal >= 1; }

int64_t BattlePassNormalController::GetTimeRemain() {
  return Record()->timeStartBattlePassNormal + kSeasonSeconds - TimeManager::Instance().NowInSeconds();
}

int BattlePassNormalController::ExtraExp() const {
  // With 100 experience for a loop, 2 loops taken, a last level at 1000 and 1350 gathered, 1350 -
  // 1000 - 200 leaves 150, and LoopsDue makes one loop of it if the limit has room. Before the
  // last level the difference is negative and becomes 0.
  const int paid = Table().expRequiredBattlePassNormal * group->UserData->LimitLoop;
  return std::max(group->Exp() - group->LastLevelConfig().exp - paid, 0);
}

int BattlePassNormalController::LoopsDue() const {
  const int left = Table().limitLoopBattlePassNormal - group->UserData->LimitLoop;
  return std::min(ExtraExp() / Table().expRequiredBattlePassNormal, left);
}

bool BattlePassNormalController::IsDue() const {
  // The season's pass may just be turning to its next season, and by a clock that is behind there is none yet.
  if (ServerManager::Instance()->BattlePassData.GetData() && !gameData->BattlePass->HasConfigActive() &&
      !Periods::IsBehind()) {
    // The answer has a side effect here: it empties the experience of the season's pass. Ask only
    // when Start follows a yes.
    PlayerData::Manager().CurrencyRoammingData->SetCurrency(ItemType::BattlePassExp, 0, 0);
    return true;
  }
  return IsNewAccount();
}

void BattlePassNormalController::Start() {
  Periods::Start(Name());
  Record()->timeStartBattlePassNormal = TimeManager::Instance().NowInSeconds();
  // The daily quests now pay experience for it.
  CategoryQuestRuntime& daily = *gameData->questManager->GetCategoryQuestRuntime(QuestCategoryType::DailyQuest);
  daily.Clear();
  daily.SetData(true, 0);
}

void BattlePassNormalController::CheckAndRefresh(bool showNoti) {
  if (!PopupUtility::IsInitTimeServer(showNoti)) return;
  if (!IsStarted() && IsDue()) Start();
  // A reference into the record, so the loop below sees the start that TurnSeason has just
  // written.
  int64_t& start = Record()->timeStartBattlePassNormal;
  const int64_t now = TimeManager::Instance().NowInSeconds();
  // The season is still to come if the clock was ahead when it began, or is behind now.
  while (start > now && group->CategoryController->Knows(Record()->battlePassNormalseasonId - 1)) {
    TurnSeason(Record()->battlePassNormalseasonId - 1);
  }
  Periods::PullBack(Name(), start, now);
  while (IsStarted() && GetTimeRemain() < 0) EndSeason();
  group->CategoryController->SetSeason(Record()->battlePassNormalseasonId, IsStarted() ? start + kSeasonSeconds : 0);
}

// Goes both ways: EndSeason moves one season on, CheckAndRefresh one back. The end of the season
// that is left is written before the category turns, and read again after it for the season
// arrived at. An end of 5000000 gives a start of 2580800, and an end of 0 lets the season begin
// now.
void BattlePassNormalController::TurnSeason(int next) {
  GamePassCategoryController& category = *group->CategoryController;
  int64_t& start = Record()->timeStartBattlePassNormal;
  category.UserData->timeEnd = start + kSeasonSeconds;
  category.TurnSeason(std::exchange(Record()->battlePassNormalseasonId, next), next);
  const int64_t end = category.UserData->timeEnd;
  start = end > 0 ? end - kSeasonSeconds : TimeManager::Instance().NowInSeconds();
  Record().Save();
}

void BattlePassNormalController::EndSeason() {
  GamePassCategoryController& category = *group->CategoryController;
  group->LeaveLanes();
  const int loops = LoopsDue();
  ItemList rewards = category.GetRewardOnClaim();
  // Also what an earlier season has left, for a player who was away for longer.
  std::ranges::copy(Record()->battlePassRewardsPreSeason, std::back_inserter(rewards));
  if (loops > 0) {
    // The clone keeps the multiplication below away from the table's own reward. A reward of 50
    // with 3 loops due becomes 150.
    rewards.push_back(Table().rewardLoopBattlePassNormal->Clone());
    rewards.back()->Quantity *= loops;
    group->UserData->LimitLoop += loops;  // in case the season goes on
  }
  Record()->battlePassRewardsPreSeason = Utils::CombineBaseItem(rewards);
  TurnSeason(Record()->battlePassNormalseasonId + 1);
  Periods::PullBack(Name(), Record()->timeStartBattlePassNormal, TimeManager::Instance().NowInSeconds());
  Record().Save();
}
