/*
 * Runs the season pass: it picks the running season from the server's list, moves the player's
 * record into it, deals quests and collects rewards. `CheckAndRefreshBattlePass` is the main path
 * and goes from season to lanes to daily quests, each step building on the record the one before
 * has left. Progress lives in two places, the pass record and the experience kept among the
 * currencies, and these are saved separately. The `Take` methods mark rewards as claimed and
 * return them; handing them out is left to the caller.
 */
#include "meta/passes/season_pass.h"

#include <algorithm>

#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/passes/battle_pass_table.h"
#include "config/quests/quest_table.h"
#include "config/tables/feature_unlock_table.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/battle_pass_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/quest_periods.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "domain/time/until_date.h"
#include "foundation/math/random_utils.h"
#include "meta/quests/quest_manager.h"
#include "server/title/server_manager.h"
#include "services/analytics/analytics_names.h"
#include "services/analytics/analytics_sources.h"

namespace {

// `RefreshDailyQuests` finds the other slot as `kDailySlots - 1 - slot`, which works for exactly
// two slots.
constexpr int kDailySlots = 2;
// Days count from 0. Premium quests dealt before this day are not listed as new.
constexpr int kFirstDayOfNewPremiumQuests = 3;
// Fills an empty daily slot during the refresh and is erased from the list before that ends.
constexpr int kNoQuest = -1;

RecordSlot<BattlePassRoammingData>& Record() { return PlayerData::Manager().BattlePassRoammingData; }
const BattlePassScriptableObject& Table() { return *ConfigUtils::GetDatabase<BattlePassScriptableObject>(); }
const QuestScriptableObject& Quests() { return *ConfigUtils::GetDatabase<QuestScriptableObject>(); }
// A reference to the stored value, so assigning to it changes the currency record, which then
// needs its own save.
int64_t& Experience() { return PlayerData::Manager().CurrencyRoammingData->GetCurrency(ItemType::BattlePassExp).value; }

/// What one payment has paid in another season is claimed here too.
void ShareClaims(BattlePassRoammingData& pass, const std::vector<BattlePassLevelConfig>& levels) {
  // Level 0 is where the player starts and has nothing to claim.
  for (int level = 1; level < std::ssize(levels); ++level) {
    ValueUserData& claimed = pass.GetPremiumClaimed(level);
    bool isClaimed = !claimed.CanClaim();
    pass.Lane(levels[level].isPremiumSuper).Share(level, isClaimed);
    // Whatever `Share` leaves in the local flag becomes this record's claim.
    claimed.value = isClaimed;
  }
}

/// Hands out up to so many of the quests, drawn at random.
void Deal(QuestScriptableObject::PassQuests candidates, int count, bool isNew) {
  // A count of zero or below deals nothing, and a short list ends the dealing early: 3 wanted from
  // 2 candidates gives 2.
  for (; count > 0 && !candidates.empty(); --count) {
    const auto* drawn = MathUtils::Random(candidates);
    Record()->seasonQuestAll.push_back((*drawn)->questId);
    if (isNew) Record()->newQuest.push_back((*drawn)->questId);
    // `drawn` points into the list, so its id is read before the erase. Removing it keeps one
    // quest from being dealt twice.
    candidates.erase(candidates.begin() + (drawn - candidates.data()));
  }
}

}  // namespace

void BattlePassController::Init() {
  // Cancels a wait still pending from an earlier season.
  cts.Renew();
  if (!ServerManager::Instance()->BattlePassData.GetData()) return;
  // The result is not needed: when no season runs, the previous one stays in `_serverConfig` and
  // the next call works with that.
  HasConfigActive();
  FixDataBattlePass();
}

bool BattlePassController::HasConfigActive() {
  const auto& seasons = ServerManager::Instance()->BattlePassData.GetData();
  if (!seasons) return false;
  const auto running = std::ranges::find_if(seasons->battlePass, &BattlePass::IsActiveEvent);
  if (running == seasons->battlePass.end()) return false;
  // Kept as a copy, so it stays valid when the server's list is replaced.
  _serverConfig = *running;
  DelayReInit().Forget();
  return true;
}

Task<> BattlePassController::DelayReInit() {
  // Without this, a season with no time left would start itself over at once, again and again.
  if (TimeRemain() < 1) co_return;
  const CancelToken token = cts.Renew() | DestroyToken();
  // One second past the end, so a season ending at 1000 is looked up again at 1001. Renewing the
  // source above leaves a single wait alive.
  co_await UntilDate(TimeManager::DateTimeToSeconds(_serverConfig->EndDate) + 1, token);
  Init();
}

const BattlePass* BattlePassController::GetServerConfig() {
  // Looks again on each call for as long as no season has been found.
  if (!_serverConfig) Init();
  return _serverConfig ? &*_serverConfig : nullptr;
}

int BattlePassController::Season() {
  const BattlePass* season = GetServerConfig();
  return season ? season->SeasonId : -1;
}

int64_t BattlePassController::TimeRemain() const {
  // Without a season the end counts as 0, which makes the result negative and the season count as
  // ended.
  const int64_t end = _serverConfig ? TimeManager::DateTimeToSeconds(_serverConfig->EndDate) : 0;
  return end - TimeManager::Instance().NowInSeconds();
}

bool BattlePassController::IsUnlockBattlePasss() {
  const auto* rule =
      ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>()->GetFeatureRequirement(EFeature::Battle_Pass);
  // The rule's first parameter is one higher than the `Level()` it asks for: "10" unlocks at 9.
  // Without a rule the level is no obstacle.
  const int unlockLevel = rule ? std::stoi(rule->unlockFunction.Params.at(0)) - 1 : 0;
  // True also means that `_serverConfig` is set, which `CheckAndRefreshBattlePass` relies on.
  return PlayerData::Manager().AccountRoamingData->Level() >= unlockLevel && IsInit();
}

const std::vector<BattlePassLevelConfig>& BattlePassController::GetBattlePassConfig() {
  return Table().GetBattlePassConfig(Season());
}

bool BattlePassController::IsMaxLevelBattlePass() { return Record()->Level >= ConfigConstants::LevelMaxBattlePass; }

bool BattlePassController::CanClaimBonus() {
  // The last entry's `exp` is the price of one bonus.
  return IsMaxLevelBattlePass() && Experience() >= GetLastBattlePassConfig().exp;
}

bool BattlePassController::ShowNotiCanClaimReward() {
  // `IsInit` comes first because the checks after it need a season.
  return IsInit() && (Record()->CanClaimFree() || Record()->CanClaimPremium(Season()) || CanClaimBonus());
}

void BattlePassController::FixDataBattlePass() {
  if (_serverConfig && Record()->RaiseLevel(Table().GetBattlePassConfig(_serverConfig->SeasonId), Experience())) {
    Record().Save();
  }
}

ItemList BattlePassController::TakeLevels(BattlePassRoammingData& pass, int seasonId) {
  const auto& levels = Table().GetBattlePassConfig(seasonId);
  // Shared before the loop so that rewards already paid elsewhere are skipped, and again after it
  // to pass on the new claims. Nothing is saved here; that is up to the caller.
  ShareClaims(pass, levels);
  ItemList rewards;
  for (int level = 1; level <= pass.LastRegularLevel(); ++level) {
    // The free reward is at index 0 and the premium one at index 1.
    const ItemList lanes = Utils::ConvertBaseItem(levels.at(level).rewards);
    if (pass.CanClaimFree(level)) {
      rewards.push_back(lanes.at(0));
      pass.GetFreeClaimed(level).Claim();
    }
    if (pass.CanClaimPremium(level, seasonId)) {
      rewards.push_back(lanes.at(1));
      pass.GetPremiumClaimed(level).Claim();
    }
  }
  ShareClaims(pass, levels);
  return rewards;
}

ItemList BattlePassController::TakeLate(bool plus, int64_t seasonEnd) {
  ItemList rewards;
  const auto take = [&](BattlePassRoammingData& season) {
    // The paid lanes are opened before the levels are taken, so that their rewards count as
    // claimable.
    season.Lane(false).Open();
    if (plus) season.Lane(true).Open();
    rewards = TakeLevels(season, season.SeasonId);
  };
  // The end time tells whether the live record still belongs to the paid season. If not, the
  // change goes to the stored record of the ended one.
  if (Record()->timeEnd == seasonEnd) {
    Record().Update(take);  // The next one has yet to begin.
  } else {
    Periods::ChangeEnded<BattlePassRoammingData>(Record().DataKey(), seasonEnd, take);
  }
  return rewards;
}

ItemList BattlePassController::TakeRewards(int seasonId) {
  ItemList rewards = TakeLevels(*Record(), seasonId);
  const auto& levels = Table().GetBattlePassConfig(seasonId);
  // Whole bonuses only: 2500 experience at a price of 1000 pays 2 times, turns a quantity of 5
  // into 10 and leaves 500. The price is the divisor and must not be zero.
  if (const int64_t times = IsMaxLevelBattlePass() ? Experience() / levels.back().exp : 0; times > 0) {
    for (const ItemPtr& bonus : Utils::ConvertBaseItem(levels.back().rewards)) {
      bonus->Quantity *= times;
      rewards.push_back(bonus);
    }
    Experience() -= times * levels.back().exp;
    PlayerData::Manager().CurrencyRoammingData.Save();
  }
  if (!rewards.empty()) Record().Save();
  return Utils::CombineBaseItem(rewards);
}

void BattlePassController::ClaimAll(int seasionId) {
  // Claims are marked and saved in here, before the rewards are added below.
  const ItemList rewards = TakeRewards(seasionId);
  if (rewards.empty()) return;
  Utils::AddRewards(rewards, ZQAnalyticsServiceSource::battle_pass_reward,
                    {.optionSourceTracking = {{ZQAnalyticsService::BattlePass_SeasonId, Season()},
                                              {ZQAnalyticsService::BattlePass_DaySeason, CurrentDay},
                                              {ZQAnalyticsService::BattlePass_Milestone, Record()->Level}}});
}

void BattlePassController::CheckAndRefreshBattlePass() {
  if (Record()->seasonIdData != Record()->SeasonId) {
    Record()->seasonIdData = Record()->SeasonId;
    Record().Save();
  }
  if (!IsUnlockBattlePasss()) return;
  const int64_t start = TimeManager::DateTimeToSeconds(_serverConfig->StartDate);
  // A clock that stands before the start counts as day 0.
  CurrentDay = std::max(TimeManager::DayFromTime(TimeManager::Instance().NowInSeconds() - start), 0);
  CheckAndRefreshSeasonBattlePass(*_serverConfig);
  // Set after the season step, because that may replace the whole record with a stored one.
  Record()->timeEnd = TimeManager::DateTimeToSeconds(_serverConfig->EndDate);
  PutOnLanes();
  CheckAndRefreshDailyBattlePass();
}

void BattlePassController::StartSeason(const BattlePass& season) {
  BattlePassRoammingData& pass = *Record();
  const int seasonId = season.SeasonId;
  // The lanes leave the old season before its remaining rewards are collected.
  for (const bool plus : {false, true}) pass.Lane(plus).Leave();
  auto& passes = PlayerData::Manager().GamePassRoamingData;
  // Rewards of the old season are put aside in `rewardsLeft`, not handed out here. This must
  // precede the reset, which would lose them.
  std::ranges::move(TakeRewards(pass.SeasonId), std::back_inserter(passes->rewardsLeft));
  passes.Save();
  QuestRoammingData& quests = *PlayerData::Manager().QuestRoammingData;
  std::vector<QuestCategoryUserData> lists;
  for (const auto category : {QuestCategoryType::BattlePassSeason, QuestCategoryType::BattlePassDaily}) {
    // The quest lists are taken out before the reset so that their progress can be stored with the
    // old season.
    std::ranges::move(quests.ListsOf(category), std::back_inserter(lists));
    questManager->GetCategoryQuestRuntime(category)->ResetQuests();
  }
  // Copied after the claims were marked, so the old season is stored with them. `Enter` works on
  // these copies, and for a season it knows they come back holding that season's progress.
  BattlePassRoammingData progress = pass;
  int64_t experience = Experience();
  const bool isKnown = Periods::Enter(Record().DataKey(), pass.SeasonId, seasonId, progress, experience, lists);
  pass.SeasonId = pass.seasonIdData = seasonId;
  pass.Reset();
  Experience() = 0;
  // A known season resumes where it stood; an unknown one keeps the fresh record and zero
  // experience.
  if (isKnown) {
    pass = progress;
    Experience() = experience;
    quests.PutBack(lists);
  }
  Record().Save();
  PlayerData::Manager().CurrencyRoammingData.Save();
}

void BattlePassController::PutOnLanes() {
  for (const bool plus : {false, true}) Record()->Lane(plus).PutOn();
  // Follows `PutOn` so that claims are shared with the lanes now in place.
  ShareClaims(*Record(), Table().GetBattlePassConfig(Record()->SeasonId));
}

void BattlePassController::CheckAndRefreshSeasonBattlePass(const BattlePass& season) {
  const bool isNewSeason = Record()->SeasonId != season.SeasonId;
  if (isNewSeason) StartSeason(season);

  int normal = 0;
  int premium = 0;
  for (const int id : Record()->seasonQuestAll) {
    // Ids that the quest table does not know are not counted.
    if (const BattlePassQuestConfig* quest = Quests().GetSeasonQuest(id)) ++(quest->isPremium ? premium : normal);
  }
  const UnlockQuestBattlePassConfig* step = Table().GetUnlockQuest(CurrentDay);
  // The day's step names totals, so a step of 6 with 4 held deals 2 more. Without a step nothing
  // is dealt.
  const int normalNeeded = step ? step->normalQuest - normal : 0;
  const int premiumNeeded = step ? step->premiumQuest - premium : 0;
  // A copy, because the first deal appends to the record's list while both draws must start from
  // the same quests.
  const std::vector<int> held = Record()->seasonQuestAll;
  // The first batch of normal quests is not listed as new; later additions are.
  Deal(Quests().GetSeasonQuestNormalUnlock(CurrentDay, held), normalNeeded, normal != 0);
  Deal(Quests().GetSeasonQuestPremiumUnlock(CurrentDay, held), premiumNeeded,
       CurrentDay >= kFirstDayOfNewPremiumQuests);
  if (isNewSeason || normalNeeded > 0) Record().Save();
  if (isNewSeason || premiumNeeded > 0) PlayerData::Manager().QuestRoammingData.Save();
}

void BattlePassController::CheckAndRefreshDailyBattlePass() {
  BattlePassRoammingData& pass = *Record();
  CategoryQuestRuntime& daily = *questManager->GetCategoryQuestRuntime(QuestCategoryType::BattlePassDaily);
  bool isChanged = false;
  if (Periods::BeginsQuests(QuestCategoryType::BattlePassDaily, pass.timeRefreshDaily,
                            TimeManager::Instance().EndTimeOfDaySeconds(), pass.dailyQuests, pass.dailyQuestsClaimed,
                            pass.dailyQuestsGen)) {
    RefreshDailyQuests(daily);
    isChanged = true;
  }
  for (int& slot : pass.dailyQuests) {
    // A slot gets a new quest once its reward has been received, for as long as the record allows
    // more today.
    if (!pass.CanGenDailyQuest() || !daily.GetQuest(slot)->Received()) continue;
    const BattlePassQuestConfig* next = GetDailyQuestGen(true);
    // With nothing left to draw, the slot keeps its finished quest.
    if (!next) continue;
    // The old id goes to the claimed list and the new one into the slot, so the next line records
    // the new one. If 12 is replaced by 31, 12 is claimed and 31 is new.
    pass.dailyQuestsClaimed.push_back(std::exchange(slot, next->questId));
    pass.newQuest.push_back(slot);
    isChanged = true;
  }
  if (isChanged) Record().Save();
}

void BattlePassController::RefreshDailyQuests(CategoryQuestRuntime& daily) {
  BattlePassRoammingData& pass = *Record();
  pass.dailyQuestsClaimed.clear();
  pass.dailyQuestsGen.clear();
  std::vector<int> kept;  // those that are done but still to be claimed
  // Gives both slots an entry, since each looks at the other by index.
  pass.dailyQuests.resize(kDailySlots, kNoQuest);
  for (int slot = 0; slot < kDailySlots; ++slot) {
    int& quest = pass.dailyQuests[slot];
    // A finished quest whose reward is still waiting survives the change of day.
    if (quest != kNoQuest && daily.GetQuest(quest)->CanReceive()) {
      // The draw for slot 0 is told the id in slot 1 and the other way round. If there are no
      // candidates, the slot keeps what it had.
      kept.push_back(quest);
    } else if (const auto candidates = Quests().GetDailyQuest(slot, pass.dailyQuests[kDailySlots - 1 - slot]);
               !candidates.empty()) {
      quest = (*MathUtils::Random(candidates))->questId;
      pass.dailyQuestsGen.push_back(quest);
    }
  }
  std::erase(pass.dailyQuests, kNoQuest);
  // Runs after the draw, so newly drawn quests start from zero while the kept ones hold on to
  // their progress.
  for (const QuestPtr& quest : daily.GetQuests()) {
    if (std::ranges::count(kept, quest->QuestId()) == 0) quest->ResetQuest();
  }
  PlayerData::Manager().QuestRoammingData.Save();
}

const BattlePassQuestConfig* BattlePassController::GetDailyQuestGen(bool canGenQuestClaimed) const {
  std::vector<int> ignored = Record()->dailyQuests;
  // Adding the claimed ones keeps a quest finished today from being drawn again before the next
  // refresh clears that list.
  if (canGenQuestClaimed) std::ranges::copy(Record()->dailyQuestsClaimed, std::back_inserter(ignored));
  const auto candidates = Quests().GetDailyQuest(ignored);
  return candidates.empty() ? nullptr : *MathUtils::Random(candidates);
}
