/*
 * Fills the survival event's page and starts its runs. The tab hands the page a function that
 * tells the chosen hero; Refresh keeps it, lets the controller turn the day, draws the page
 * through UpdateUI and claims the best run's reward last. Both countdowns end with the day and
 * call Refresh again, so a page left open moves on to the next day by itself. Paid, practice and
 * ad runs each check the hero first and then meet in StartRun, which sets up the shared battle
 * data before the player leaves for the battle.
 */
#include "meta/survival/ui_survival_event_tab.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/map_modifiers/map_modifier_table.h"
#include "config/modes/survival_tables.h"
#include "config/setup/game_setup.h"
#include "domain/rewards/currency_operations.h"
#include "domain/run/battle_data.h"
#include "domain/time/time_manager.h"
#include "meta/survival/popup_highscore_reward.h"
#include "meta/survival/survival_mode_controller.h"
#include "meta/tower/challenge_list.h"
#include "platform/core/scope.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/battle/survival/survival_overlays.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/game_data_access.h"

REGISTER_COMPONENT(UIEventSurvival)
REGISTER_COMPONENT(UISurvivalEventTab)

namespace {

// The daily refill is also the full mark of the plays counter, in its text and in its bar.
constexpr int kPlays = SurvivalModeController::RefillTicketPerDay;

void ReportClick(const char* name) { ZQAnalyticsService::button_click(ButtonClickCategory::survival_island, name, 0); }

}  // namespace

bool UISurvivalEventTab::CanOpen() { return Utils::IsUnlockFeature(EFeature::EventSurvival, true); }

Task<TabOpenResult> UISurvivalEventTab::Open() {
  // The base class's task is kept, not awaited, so that the click is reported and the page filled
  // before the caller gets it.
  const Task<TabOpenResult> opened = EventTab::Open();
  ZQAnalyticsService::button_click(ButtonClickCategory::mainmenu_event, ButtonClick::survival_island, 0);
  OnActiveTab();
  return opened;
}

void UISurvivalEventTab::OnActiveTab() {
  ShowHeroes();
  // The page gets a function rather than an id, so that the hero checked at a button press is the
  // one chosen by then, not the one chosen when the tab opened.
  m_Content->Refresh([self = Ref(this)] { return self->_heroId; });
}

void UIEventSurvival::Inject(Scope& scope) {
  gameData = scope.Resolve<IGameData>();
  battleData = scope.Resolve<BattleData>();
  mode = scope.Resolve<SurvivalModeController>();
}

void UIEventSurvival::OnStart() {
  m_HighscoreRewardButton->AddListener(this, &UIEventSurvival::HighscoreRewardActionHandler);
  m_PlayButton->AddListener(this, &UIEventSurvival::PlayActionHandler);
  m_PracticeButton->AddListener(this, &UIEventSurvival::PracticePlayActionHandler);
  m_PlayAdsButton->AddListener(this, &UIEventSurvival::PlayAdsActionHandler);
  // Each cheat button is paired with the controller method that draws its modifiers anew. The
  // listener copies the method pointer, as the pairs are gone once the loop ends.
  for (const auto& [button, draw] : {std::pair(m_CheatDebuff, &SurvivalModeController::GenDebuff),
                                     std::pair(m_CheatBuff, &SurvivalModeController::GenBuff)}) {
    ShowPart(button, GameSetup::Instance()->IsTester());
    button->AddListener(this, [this, draw] {
      ((*mode).*draw)();
      UpdateUI();
    });
  }
}

void UIEventSurvival::Refresh(HeroChoice heroChoice) {
  // The choice comes by value, so the countdowns can pass getHero itself: the copy made for the
  // call is moved back into the member.
  getHero = std::move(heroChoice);
  mode->Init();
  UpdateUI();
  // Reading the flag also clears it, so that one new best gives one message however often the page
  // is refreshed.
  if (std::exchange(mode->IsNewUpdateRecords, false)) {
    PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeCommon("updated_your_highscore")).Forget();
  }
  // Claiming forgets the runs, so it comes after UpdateUI has drawn the best time from them.
  mode->ClaimBestscoreRewards();
}

void UIEventSurvival::UpdateUI() {
  // Without a run there is no duration to read: the whole block is hidden and its text left alone.
  const BattleRecordItem* best = mode->GetBestTimeInDay();
  m_YourBestScoreGO->SetActive(best != nullptr);
  if (best) m_YourBestScoreTxt->SetText(UICampaignSurvivalGameplayView::FormatSecondsToMMSS(best->Duration));
  ShowPlays();
  ShowModifiers();

  const int64_t seconds = TimeManager::Instance().TimeRemainOfDaySeconds();
  // The page may be gone when the day ends, so the callback checks its reference first.
  const auto refresh = [self = Ref(this)] {
    if (self) self->Refresh(self->getHero);
  };
  m_TimeRemainHighscore->SetEndTimeCallback(refresh);
  m_TimeRemainHighscore->SetTimeRemain(seconds, "{0}", TimeRemainFormatType::AutoFull);
  m_TimeRemain->SetEndTimeCallback(refresh);
  m_TimeRemain->SetTimeRefreshIn(seconds);
}

void UIEventSurvival::ShowPlays() const {
  const ItemPtr cost = mode->GetCostPlay();
  const bool canPay = PlayerDataCurrencyExtension::CanSpentCurrency(*cost);
  const auto ads = gameData->GetAdsRuntime(AdsType::EventSurvival);
  // The ad button takes the play button's place only when the cost cannot be paid and an ad is
  // ready. With neither, the play button stays in view but is set as one that cannot be paid for.
  const bool playsForAd = !canPay && ads && ads->CanShowAds();
  ShowPart(m_PlayAdsButton, playsForAd);
  ShowPart(m_PlayButton, !playsForAd);
  ShowPrice(*m_PlayButton, cost);
  m_PlayButton->SetActiveButton(canPay, true);

  // With a refill of 2, one play leaves 1 and a half-full bar; a third play would give -1, which
  // is shown as 0.
  const int left = std::max(0, kPlays - mode->CountPlay());  // Tickets may come as a gift, too.
  m_LimitTxt->SetText(LocalizeUtils::GetLocalizeCommon("limit", {left, kPlays}));
  m_LimitImage->SetValue(std::clamp(float(left) / kPlays, 0.0f, 1.0f));
}

void UIEventSurvival::ShowModifiers() const {
  const auto table = ConfigUtils::GetDatabase<MapModifierScriptableObject>();
  const auto show = [&](const Ref<UIChallengeItem>& view, const std::string& id) {
    const BaseMapModConfig* modifier = table->GetMapModConfig(id);
    ShowPart(view, modifier != nullptr);
    if (modifier) view->SetData(*modifier);
  };
  show(m_DebuffPlayer, mode->GetDebuffPlayer());
  const std::vector<std::string>& buffs = mode->GetBuffPlayer();
  // The slots come from the layout and the buffs from the controller, so their counts may differ:
  // with three slots and two buffs, the third slot does not read past the list.
  for (size_t i = 0; i < m_BuffPlayer.size(); ++i) show(m_BuffPlayer[i], i < buffs.size() ? buffs[i] : "");
}

void UIEventSurvival::StartRun(bool isPractice) {
  // The battle data must be set before the analytics call, which reads the run from it.
  battleData->Config(GameMode::Survival, 0, 0, false, isPractice);
  Utils::AnalyticsStartGame(*gameData, *battleData);
  PopupUtility::LeaveForBattle().Forget();
}

void UIEventSurvival::PlayActionHandler() {
  // Nothing is taken until both the hero and the cost have passed; PlayBattle then pays before the
  // run starts.
  if (!PopupUtility::IsUnlockHero(getHero())) return;
  if (!PopupUtility::CanSpentCurrency(mode->GetCostPlay())) return;
  mode->PlayBattle();
  StartRun(/*isPractice=*/false);
}

void UIEventSurvival::PracticePlayActionHandler() {
  if (!PopupUtility::IsUnlockHero(getHero())) return;
  ReportClick(ButtonClick::practice);
  // Practice asks for no ticket. The run starts only from the popup's answer, by which time the
  // page may be gone.
  PopupUtility::ShowPopupYesNo(LocalizeUtils::GetLocalizeCommon("notice"),
                               LocalizeUtils::GetLocalizeCommon("practice_description"), [self = Ref(this)] {
                                 if (self) self->OnAcceptPlayPractice();
                               });
}

void UIEventSurvival::OnAcceptPlayPractice() {
  ReportClick(ButtonClick::continue_);
  StartRun(/*isPractice=*/true);
}

void UIEventSurvival::PlayAdsActionHandler() {
  // The ad is looked up again at the press, since it may have become unavailable after the button
  // was drawn. The run starts from the ad's callback and skips PlayBattle, so it pays no ticket.
  const auto ads = gameData->GetAdsRuntime(AdsType::EventSurvival);
  if (!PopupUtility::IsUnlockHero(getHero()) || !ads || !ads->CanShowAds()) return;
  gameData->ShowAds(AdsType::EventSurvival, [self = Ref(this)] {
    if (self) self->StartRun(/*isPractice=*/false);
  });
}

void UIEventSurvival::HighscoreRewardActionHandler() const {
  ReportClick(ButtonClick::reward);
  const auto table = ConfigUtils::GetDatabase<SurvivalScriptableObject>();
  // The popup measures the season's longest run, not the day's as the page does. Without a run it
  // still gets the list of treasures, with null for the one reached.
  const BattleRecordItem* best = mode->GetBestTimeInSeason();
  const HighscoreRewardData data{&table->HighscoreTreasures,
                                 best ? table->GetHighscoreTreasure(best->Duration) : nullptr};
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupHighscoreReward", {data}).Forget();
}
