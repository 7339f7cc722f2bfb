/*
 * Draws the quests of the season's pass and handles the presses on them. Refresh brings the
 * controller up to date, reads quest ids from the pass record, turns them into runtime quests
 * through the quest manager and binds those to the views. A press comes back through the action
 * bound with the quest and ends in a claim or, for an unfinished daily quest, in a swap after an
 * ad. Both change the data first and then call Refresh to bind the views anew.
 */
#include "meta/passes/season_quests.h"

#include <algorithm>

#include "config/ads/ads_type.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/passes/battle_pass_table.h"
#include "config/quests/quest_config.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/battle_pass_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/game_data/game_data.h"
#include "meta/passes/season_pass.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "services/analytics/analytics_names.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/item_rules.h"
#include "ui/framework/widgets/time_remain.h"

REGISTER_COMPONENT(UIBattleQuestItem)
REGISTER_COMPONENT(UIBattlePassSeasonItem)
REGISTER_COMPONENT(UIQuestBattlePass)

namespace {

constexpr size_t kQuestsPerRow = 2;

RecordSlot<BattlePassRoammingData>& Record() { return PlayerData::Manager().BattlePassRoammingData; }

// Needs a quest with a config. The cast is to a reference, so a row of another type throws
// std::bad_cast instead of giving null. The two getters below drop quests without a config before
// anything is bound.
const BattlePassQuestConfig& RowOf(const QuestRuntime& quest) {
  return dynamic_cast<const BattlePassQuestConfig&>(*quest.Config);
}

/// For testers, who look for a certain quest. Each id follows a comma, the first too.
void LogQuests() {
  if (!GameSetup::Instance()->IsTest) return;
  const auto log = [](const char* name, const std::vector<int>& ids) {
    std::string line = name;
    for (const int id : ids) line += fmt::format(", {}", id);
    Log::Info("{}", line);
  };
  log("Daily quest: ", Record()->dailyQuests);
  log("Daily quest gen: ", Record()->dailyQuestsGen);
  log("Season quest: ", Record()->seasonQuestAll);
}

}  // namespace

void UIBattleQuestItem::OnStart() {
  buttonClick->onClick.Subscribe(this, [this] {
    // Copies, because the action may bind the view anew.
    ClickAction{onClick}(QuestPtr(data));
  });
}

void UIBattleQuestItem::SetData(QuestPtr quest, bool isLock, bool isReroll, ClickAction action) {
  // Views are used again for other quests, so the old one is let go first. Otherwise its progress
  // would still redraw a view that has moved on.
  if (data) data->OnRefresh.Unsubscribe(this, &UIBattleQuestItem::OnRefresh);
  data = std::move(quest);
  data->OnRefresh.Subscribe(this, &UIBattleQuestItem::OnRefresh);
  onClick = std::move(action);
  _isLock = isLock;
  _isReroll = isReroll;
  Refresh();
}

void UIBattleQuestItem::Refresh() {
  const BattlePassQuestConfig& row = RowOf(*data);
  background->SetActive(row.isPremium);
  Utils::ShowSprite(iconQuest, Utils::GetSpriteAtlasQuest(row.icon)).Forget();
  textDescription->SetText(row.GetDescription());
  progression->SetProgress(data->Count(), row.count);
  textXP->SetText(ToText(row.rewards.front().quantity));
  for (const Ref<SceneObject>& part : complete) part->SetActive(data->CanReceive());
  black->SetActive(data->Received());
  ShowPart(progression, !data->Received());
  ShowPart(textXP, !data->Received());
  goReroll->SetActive(_isReroll && !data->IsComplete());
  // The ids stay in newQuest until the page is disabled, so the mark survives each redraw while
  // the page is open.
  goNew->SetActive(std::ranges::count(Record()->newQuest, row.questId) > 0);
  goLock->SetActive(_isLock && !row.isPremium);
  goSuperBPLock->SetActive(_isLock && row.isPremium);
}

void UIBattlePassSeasonItem::SetData(const std::vector<QuestPtr>& quests,
                                     const UIBattleQuestItem::ClickAction& onClick) {
  ShowFirstParts(uiSeasonQuest, static_cast<int>(quests.size()));
  for (size_t i = 0; i < quests.size(); ++i) {
    // Only premium quests lock, and only without IsPremiumPlus. The call to at() throws if a row
    // brings more quests than the cell has views, so a cell needs kQuestsPerRow of them.
    uiSeasonQuest.at(i)->SetData(quests[i], RowOf(*quests[i]).isPremium && !Record()->IsPremiumPlus, false, onClick);
  }
}

void UIQuestBattlePass::Inject(Scope& scope) { gameData = scope.Resolve<GameData>(); }

void UIQuestBattlePass::OnDisable() {
  // Leaving the page counts as having seen the new quests, which also puts out the badge that
  // tests this list. With nothing new there is no save.
  if (Record()->newQuest.empty()) return;
  Record()->newQuest.clear();
  Record().Save();
}

void UIQuestBattlePass::Refresh() {
  BattlePassController& pass = *gameData->BattlePass;
  // Runs before the quest ids and CurrentDay are read, so that whatever it changes in them shows
  // on this same redraw.
  pass.CheckAndRefreshBattlePass();
  LogQuests();
  const std::string sentence = LocalizeUtils::GetLocalizeQuest("new_quest_in");
  const int64_t leftToday = TimeManager::Instance().TimeRemainOfDaySeconds();
  TimeRemainDaily->SetTimeRemain(leftToday, sentence, UITimeRemain::FormatType::AutoFull);

  const std::vector<QuestPtr> daily = GetDailyQuest();
  ShowFirstParts(uiDailyQuest, static_cast<int>(daily.size()));
  // The smaller of the two counts bounds the loop, so daily quests beyond the number of views are
  // left out.
  for (size_t i = 0; i < std::min(daily.size(), uiDailyQuest.size()); ++i) {
    uiDailyQuest[i]->SetData(daily[i], false, true, [this](const QuestPtr& quest) { HandleOnClickDailyQuest(quest); });
  }

  const auto* next = ConfigUtils::GetDatabase<BattlePassScriptableObject>()->GetNextUnlockQuest(pass.CurrentDay);
  ShowPart(TimeRemainSeason, next != nullptr);
  if (next) {
    // What is left of today is added separately, so only the full days in between count here. On
    // day 3 with the next unlock on day 5, that is 5 - 3 - 1 = 1 full day plus the rest of today.
    const int64_t days = next->day - pass.CurrentDay - 1;
    TimeRemainSeason->SetTimeRemain(days * TimeManager::TIME_SECONDS_OF_DAY + leftToday, sentence,
                                    UITimeRemain::FormatType::AutoFull);
  }

  const std::vector<QuestPtr> quests = GetSeasonQuest();
  std::vector<std::vector<QuestPtr>> rows;
  for (size_t i = 0; i < quests.size(); ++i) {
    // Each even index opens a row, so five quests give rows of 2, 2 and 1, and an empty list gives
    // no row.
    if (i % kQuestsPerRow == 0) rows.emplace_back();
    rows.back().push_back(quests[i]);
  }
  season->Show<UIBattlePassSeasonItem>(rows, [this](UIBattlePassSeasonItem& row, const std::vector<QuestPtr>& pair) {
    row.SetData(pair, [this](const QuestPtr& quest) { HandleOnClickSeasonQuest(quest); });
  });
  // A look at the front is enough, because GetSeasonQuest puts complete quests first. With nothing
  // to claim there, the scroll position is not touched.
  if (!quests.empty() && quests.front()->CanReceive()) season->scrollRect->SetScrollPosition(0);
}

std::vector<QuestPtr> UIQuestBattlePass::GetDailyQuest() const {
  std::vector<QuestPtr> quests;
  for (const int id : Record()->dailyQuests) {
    quests.push_back(gameData->questManager->GetCategoryQuestRuntime(QuestCategoryType::BattlePassDaily)->GetQuest(id));
  }
  // The table may have lost one.
  std::erase_if(quests, [](const QuestPtr& quest) { return !quest->Config; });
  return quests;
}

std::vector<QuestPtr> UIQuestBattlePass::GetSeasonQuest() const {
  std::vector<QuestPtr> open;
  std::vector<QuestPtr> received;
  for (const int id : Record()->seasonQuestAll) {
    const QuestPtr quest =
        gameData->questManager->GetCategoryQuestRuntime(QuestCategoryType::BattlePassSeason)->GetQuest(id);
    // GetQuest answers an id that the table lacks with a quest that has no config, not with null,
    // so the config is what is tested.
    if (quest->Config) (quest->Received() ? received : open).push_back(quest);
  }
  // True only for a complete quest behind an incomplete one, so two quests in the same state give
  // no cause for a swap.
  Utils::ExchangeSort(open, [](const QuestPtr& later, const QuestPtr& earlier) {
    return !earlier->IsComplete() && later->IsComplete();
  });
  std::ranges::copy(received, std::back_inserter(open));
  return open;
}

void UIQuestBattlePass::Claim(QuestRuntime& quest, const char* source) {
  quest.Claim();
  Utils::AddRewards(
      Utils::ConvertBaseItem(quest.Config->rewards), source,
      {.optionSourceTracking = {{ZQAnalyticsService::BattlePass_QuestId, quest.QuestId()},
                                {ZQAnalyticsService::BattlePass_SeasonId, gameData->BattlePass->Season()},
                                {ZQAnalyticsService::BattlePass_DaySeason, gameData->BattlePass->CurrentDay}}});
  Refresh();
}

void UIQuestBattlePass::HandleOnClickSeasonQuest(const QuestPtr& quest) {
  // The temporary QuestPtr lives until Claim returns. It keeps the quest alive through the Refresh
  // at the end of Claim, even if the views let go of it there.
  if (quest->CanReceive()) Claim(*QuestPtr(quest), ZQAnalyticsServiceSource::battle_pass_season_quest);
}

void UIQuestBattlePass::HandleOnClickDailyQuest(const QuestPtr& quest) {
  // The order of the tests sorts the press: what can be received is claimed, what was received is
  // ignored, and only the rest goes on to the ad.
  if (quest->CanReceive()) return Claim(*QuestPtr(quest), ZQAnalyticsServiceSource::battle_pass_daily_quest);
  if (quest->Received()) return;
  if (!gameData->GetAdsRuntime(AdsType::DailyBattlePassReroll)->CanShowAds()) {
    return PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeCommon("cant_show_ads")).Forget();
  }
  // The popup and the ad finish after this call, perhaps after the page is gone, so self is tested
  // again at each step. The id is kept because the swap searches the record by id.
  const auto onYes = [self = Ref(this), id = quest->QuestId()] {
    if (!self) return;
    self->gameData->ShowAds(AdsType::DailyBattlePassReroll, [self, id] {
      if (self) self->HandleShowAdsRerollComplete(id);
    });
  };
  PopupUtility::ShowPopupWatchAds(LocalizeUtils::GetLocalizeQuest("popup_daily_quest_reroll_title"),
                                  LocalizeUtils::GetLocalizeQuest("popup_daily_quest_reroll_decription"), onYes)
      .Forget();
}

void UIQuestBattlePass::HandleShowAdsRerollComplete(int questId) {
  const BattlePassQuestConfig* next = gameData->BattlePass->GetDailyQuestGen(false);
  // Null means that there is no quest to swap in, and the old one stays.
  if (!next) return;
  // The record may still hold progress under the new id, so the replacement is reset before it
  // goes on offer.
  gameData->questManager->GetCategoryQuestRuntime(QuestCategoryType::BattlePassDaily)
      ->GetQuest(next->questId)
      ->ResetQuest();
  // Swaps in place, so the new quest takes the old one's position. If the id has left the list in
  // the meantime, nothing matches and the list stays as it is.
  std::ranges::replace(Record()->dailyQuests, questId, next->questId);
  Record().Save();
  Refresh();
}
