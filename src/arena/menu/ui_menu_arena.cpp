/*
 * Runs the arena's tab, from the checks before it opens to the countdowns that reload it. Open
 * calls Enter, which initializes the controller and then Refresh, and Refresh gets the board,
 * starts the countdowns and paints the rank. The board is held twice: `_leaderboardResponseModels`
 * is the response, whose absence makes Refresh fetch, and `_leaderboardData` is the converted form
 * that the view and the play button use. When a countdown ends, its handler waits briefly, checks
 * the connection and usually goes through Reopen, which drops the response and calls Open again.
 */
#include "arena/menu/ui_menu_arena.h"

#include <algorithm>

#include "arena/menu/ui_leaderboard_view.h"
#include "arena/season/arena_mode_controller.h"
#include "config/core/localize_utils.h"
#include "config/enums/event_types.h"
#include "config/remote/remote_records.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/time/time_manager.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/ui/label.h"
#include "server/cloud/cloud_settings.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"

REGISTER_COMPONENT(UIMenuArena)

using LocalizeUtils::GetLocalizeCommon;

namespace {

constexpr float kAfterCountdown = 1;
constexpr const char* kNoTitle = "...";

void ReportClick(const char* name) { ZQAnalyticsService::button_click(ButtonClickCategory::arena, name, 0); }

bool IsOnline() { return PopupUtility::ConnectInternet(true, true); }

void ShowCommonToast(const char* key) { PopupUtility::ShowToastMessage(GetLocalizeCommon(key)).Forget(); }

void OpenPopup(const char* key, Args args) {
  ScreenNavigator::ContainerManager()->LoadModalAsync(key, std::move(args)).Forget();
}

bool IsSwitchedOn(const IRemoteConfigService& remoteConfig) {
  const auto arena = ReadRemoteRecord<FeatureOnlineRemoteConfigFirebase>(remoteConfig, "arena_config");
  // A missing record counts as switched off.
  return arena && arena->enable;
}

}  // namespace

void UIMenuArena::Inject(Scope& scope) {
  controller = scope.Resolve<ArenaModeController>();
  users = scope.Resolve<UserModelsServices>();
  RemoteConfig = scope.Resolve<IRemoteConfigService>();
}

void UIMenuArena::OnStart() {
  const auto listen = [this](const Ref<BaseButton>& button, void (UIMenuArena::*handler)()) {
    // The first click passes and opens a window in which more clicks on the same button are
    // dropped. At 0.5 seconds, clicks at 0, 0.3 and 0.6 run the handler at 0 and 0.6. Each button
    // has a window of its own, so two different ones can still be clicked in quick succession.
    Observe(button->onClick).ThrottleFirst(delayBtnClick).Subscribe(this, [this, handler] { (this->*handler)(); });
  };
  listen(btnRule, &UIMenuArena::HandleClickRule);
  listen(btnRankReward, &UIMenuArena::HandleClickRankReward);
  listen(btnRecord, &UIMenuArena::HandleClickRecord);
  listen(btnShop, &UIMenuArena::HandleClickShop);
  listen(btnPlay, &UIMenuArena::HandleClickPlay);
}

bool UIMenuArena::CanOpen() {
  if (!GameSetup::Instance()->ArenaServerEnable || !IsOnline()) return false;
  if (!Utils::IsUnlockFeature(EFeature::Arena, true)) return false;
  // The maintenance toast belongs to the remote switch alone; the earlier checks have returned by
  // then.
  const bool isOpen = IsSwitchedOn(*RemoteConfig);
  if (!isOpen) ShowCommonToast("server_is_maintaince");
  return isOpen;
}

Task<TabOpenResult> UIMenuArena::Open() {
  _heroId = PlayerData::Manager().HeroRoammingData->HeroSelected;
  m_RankTitle->SetText(kNoTitle);
  EventTab::Open().Forget();
  const WaitingPlayer player;
  // Prepared in advance because Enter can fail in two ways. Returning false keeps this error,
  // while an exception replaces it in the catch block; both then share the exit below.
  auto failure = std::make_exception_ptr(std::runtime_error("Failed to initialize Arena Mode Controller."));
  try {
    if (co_await WhileLoading(Enter())) co_return TabOpenResult();
  } catch (...) {
    failure = std::current_exception();
  }
  // A player who has left during the loading gets no toast, but the caller still receives the
  // failure.
  if (!player.IsGone()) PopupUtility::SomethingWentWrong();
  co_return {failure};
}

Task<bool> UIMenuArena::Enter() {
  // The season's config is read through the controller, so nothing below may run before this has
  // succeeded. The click is also counted only then.
  if (!co_await controller->TryInitialize(DestroyToken())) co_return false;
  ZQAnalyticsService::button_click(ButtonClickCategory::mainmenu_event, ButtonClick::arena, 0);
  controller->ConfigData()->Refresh();
  co_return co_await Refresh();
}

Task<bool> UIMenuArena::Refresh() {
  const bool isMaintained = controller->ConfigData()->IsMaintained();
  // Dropping the response is what forces a fetch further down. It happens during maintenance and
  // when the refresh time is due; otherwise reopening the tab reuses the board it has.
  if (isMaintained || controller->IsTimeRefreshLeaderboard()) _leaderboardResponseModels.reset();
  if (isMaintained) co_await controller->RefetchRecord();

  // Stopped before the longer waits below, so that an old countdown cannot end and reopen the tab
  // in the middle of this refresh. SetupTimeRemain starts them again.
  uiTimeRemain->StopUpdateTimeRemain();
  uiTimeRefreshLeaderboard->StopUpdateTimeRemain();
  ShowHeroes();
  ShowPart(btnPlay, !isMaintained);
  ShowPart(m_Resting, isMaintained);

  if (!_leaderboardResponseModels) co_await controller->FetchDataFromServer();
  // When the board could not be fetched anew, the last one will do.
  if (!controller->LeaderboardCache->Leaderboard) co_return false;
  _leaderboardResponseModels = controller->LeaderboardCache;

  co_await controller->FetchTime();
  SetupTimeRemain();
  SetCostPlay();
  // Fills `_leaderboardData`, which the rank icon and title below read without a check, so it has
  // to come first.
  FetchLeaderboardUI();
  controller->CheckRewardToday();
  Utils::ShowSprite(m_RankImg, Utils::GetSpriteAtlasRankingIconSymbol(_leaderboardData->RankTier)).Forget();
  m_RankTitle->SetText(GetRankTitle(_leaderboardData->RankTier));
  co_return true;
}

// The first three tiers build their key from the enum's name, so Gold gives "rank_gold". The
// Challenger tiers have keys that differ from their names and are spelled out. A tier without a
// case gets the placeholder.
std::string UIMenuArena::GetRankTitle(RankTier rankTier) {
  switch (rankTier) {
    case RankTier::Silver:
    case RankTier::Gold:
    case RankTier::Diamond:
      return GetLocalizeCommon("rank_" + EnumLowerName(rankTier));
    case RankTier::Challenger:
      return GetLocalizeCommon("rank_master");
    case RankTier::Challenger1:
      return GetLocalizeCommon("rank_transcendant");
    case RankTier::Challenger2:
      return GetLocalizeCommon("rank_supreme");
    default:
      return kNoTitle;
  }
}

void UIMenuArena::SetupTimeRemain() {
  const BaseEventSeasonConfigServer& season = *controller->ConfigData();
  const int64_t now = TimeManager::Instance().NowInSeconds();
  const bool isMaintained = season.IsMaintained();
  ShowPart(uiTimeRefreshLeaderboard, !isMaintained);
  // During maintenance a single countdown runs, towards the next season. The refresh countdown is
  // hidden and not started, as there is no play to refresh for.
  if (isMaintained) {
    uiTimeRemain->SetEndTimeCallback([this] { OnMaintenanceEnd().Forget(); });
    uiTimeRemain->SetTimeRemain(season.GetTimeNextSeason() - now, m_BossMaintanceEndLocalize.Text(),
                                TimeRemainFormatType::AutoFull);
    return;
  }
  uiTimeRemain->SetEndTimeCallback([this] { OnPlayTimeEnd().Forget(); });
  // The label takes a duration, not a point in time: an end at 5000 seconds and a present of 4400
  // give 600.
  uiTimeRemain->SetTimeRemain(season.GetEndTimeCanPlay() - now, m_BossMantainceComeInLocalize.Text(),
                              TimeRemainFormatType::AutoFull);
  uiTimeRefreshLeaderboard->SetEndTimeCallback([this] { OnRefreshTimeEnd().Forget(); });
  // The controller first renews a deadline that has passed, so a countdown restarted here gets a
  // full period.
  uiTimeRefreshLeaderboard->SetTimeRemain(controller->GetTimeRefreshLeaderboard(),
                                          timeRefreshLeaderboardLocalize.Text(), TimeRemainFormatType::AutoFull);
}

// A tab that is hidden meanwhile must not come back by itself, and loads everything anew once it is opened.

Task<> UIMenuArena::OnPlayTimeEnd() {
  co_await Delay(kAfterCountdown, DisableToken());
  // Play has ended, so without a connection all popups close, unlike after a refresh countdown,
  // where the page can stay.
  IsOnline() ? co_await Reopen() : co_await PopupUtility::CloseAll();
}

Task<> UIMenuArena::OnRefreshTimeEnd() {
  co_await Delay(kAfterCountdown, DisableToken());
  // Without a connection the page stays as it is for another period.
  PopupUtility::ConnectInternet(false, true) ? co_await Reopen() : SetupTimeRemain();
}

Task<> UIMenuArena::OnMaintenanceEnd() {
  co_await Delay(kAfterCountdown, DisableToken());
  if (!IsOnline()) co_return co_await PopupUtility::CloseAll();
  // The next season is entered once the player confirms. The question can outlive the tab, hence
  // the check of `self`.
  PopupUtility::ShowPopupConfirmYesNo(GetLocalizeCommon("notice"), GetLocalizeCommon("bossraid_end_season_desc"),
                                      [self = Ref(this)] {
                                        if (self) self->EnterNextSeason().Forget();
                                      });
}

Task<> UIMenuArena::EnterNextSeason() {
  co_await NextFrame(DisableToken());  // The question closes first, as the topmost window.
  co_await PopupUtility::CloseAll();
  co_await Reopen();
}

// The order matters. Cancelling during the record's fetch leaves the old board in place. After it,
// renewing the deadline means that Refresh no longer sees the board as due, so the reset is what
// makes it fetch. Open is started and not awaited, so this ends before the page is loaded.
Task<> UIMenuArena::Reopen() {
  co_await controller->RefetchRecord().WithCancellation(DisableToken());
  _leaderboardResponseModels.reset();
  controller->SetTimeRefreshLeaderboard();
  Open().Forget();
}

void UIMenuArena::SetCostPlay() {
  const ItemPtr cost = controller->GetCostPlay();
  ShowPrice(*btnPlay, cost);
  m_CostPlay->SetText(fmt::format("x{}", cost->Quantity));
}

void UIMenuArena::OnHeroSelected() {
  EventTab::OnHeroSelected();
  // A locked hero can be looked at, but is not passed on as the player's choice.
  if (PopupUtility::IsUnlockHero(_heroId, false)) users->UpdateHero();
  FetchLeaderboardUI();
}

// Converts the stored response again without asking the server, which makes it cheap enough for
// each change of hero. Before the first load there is nothing to convert and it does nothing.
void UIMenuArena::FetchLeaderboardUI() {
  if (!_leaderboardResponseModels) return;
  _leaderboardData = _leaderboardResponseModels->Convert();
  leaderboardView->SetData(_leaderboardData);
  m_Score->SetText(std::to_string(_leaderboardData->myRank.Score));
}

void UIMenuArena::HandleClickRule() { OpenPopup("PopupArenaRule", {RuleType::Arena}); }

void UIMenuArena::HandleClickRankReward() {
  ReportClick(ButtonClick::arena_shop);
  if (IsOnline()) OpenPopup("PopupArenaRankingReward", {controller});
}

void UIMenuArena::HandleClickRecord() {
  if (!IsOnline()) return;
  ReportClick(ButtonClick::arena_record);
  OpenPopup("PopupArenaRecords", {controller});
}

void UIMenuArena::HandleClickShop() {
  if (!IsOnline()) return;
  ReportClick(ButtonClick::arena_shop);
  OpenPopup("PopupArenaShop", {controller});
}

void UIMenuArena::HandleClickPlay() {
  ReportClick(ButtonClick::arena_click_challenge);
  // The checks end at the first that fails. The last one needs somebody to fight: a board with
  // just the player's own entry leads to the toast, and one with the player and one other entry
  // opens the popup.
  if (!PopupUtility::CanSpentCurrency(controller->GetCostPlay(), true)) return;
  if (!PopupUtility::IsUnlockHero(_heroId, true) || !IsOnline()) return;
  const auto isRival = [own = users->UID()](const LeaderboardScoreModel& entry) { return entry.UID != own; };
  if (!_leaderboardData || _leaderboardData->Data.size() < 2 || std::ranges::none_of(_leaderboardData->Data, isRival)) {
    return ShowCommonToast("no_player_in_leaderboard");
  }
  OpenPopup("PopupChallenge", {*_leaderboardData});
}
