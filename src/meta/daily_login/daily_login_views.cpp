/*
 * Shows the login calendars and claims their days. The page's Refresh fills the weekly calendar
 * and hands it a callback that runs the page's Refresh again, which a tapped claim calls when it
 * is done. In the week, `claimedToDay` decides whether a claim is free or needs an ad: free claims
 * set it, claims by ad leave it alone. Taps, the claim button, hiding the page and the day's end
 * can all claim, so each path checks again whether the day is still due.
 */
#include "meta/daily_login/daily_login_views.h"

#include "config/core/localize_utils.h"
#include "config/rewards/daily_login_table.h"
#include "domain/messages/app_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/daily_login_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/daily_login/daily_login_runtime.h"
#include "meta/game_data/game_data.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/page_list.h"
#include "ui/framework/widgets/time_remain.h"

REGISTER_COMPONENT(UIDailyLoginReward)
REGISTER_COMPONENT(UIDailyLoginItem)
REGISTER_COMPONENT(UIWeeklyLogin)
REGISTER_COMPONENT(UIMonthlyLogin)
REGISTER_COMPONENT(UIDailyLogin)

namespace {

constexpr float kAutoClaimDelay = 0.1f;
constexpr const char* kSource = ZQAnalyticsServiceSource::daily_login;

DailyLoginRoammingData& Logins() { return *PlayerData::Manager().DailyLoginRoammingData; }

void ClaimFree(const DailyLoginRuntime& day) {
  // Set before Claim, which saves, so that the save holds both the flag and the day's claim.
  day.LoginUserData->claimedToDay = true;
  day.Claim();
  Utils::AddRewards(Utils::ConvertBaseItem(day.Config->rewards), kSource);
}

/// Claims the next day, if it is due and today's free claim is left.
bool ClaimDueDay(GameData& gameData) {
  // The empty table is ruled out here because `at` would throw on it.
  if (Logins().weekly.claimedToDay || gameData.WeeklyDatas.empty()) return false;
  const DailyLoginRuntime& day = gameData.WeeklyDatas.at(Logins().weekly.GetDayCanClaim());
  if (!day.CanClaim()) return false;
  ClaimFree(day);
  return true;
}

/// It outlives the calendar, because a closed screen is destroyed at once.
Task<> ClaimDueDaySoon(Ref<GameData> gameData) {
  // ClaimDueDay looks at the state only after the delay, so a claim made in the meantime is not
  // made twice.
  co_await Delay(kAutoClaimDelay, gameData->DestroyToken());
  ClaimDueDay(*gameData);
}

/// Tells the player if a day before it is still to be claimed.
bool IsNextToClaim(const DailyLoginRuntime& day) {
  // With day 2 unclaimed, a tap on day 3 only brings the message; day 0 has no day before it. The
  // player's record alone is enough to ask, without the date, because the day before one that is
  // due is due as well.
  const int index = day.Config->day;
  if (index == 0 || !day.LoginUserData->GetWeeklyDay(index - 1).CanClaim()) return true;
  PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeEvent("claim_previous_daily_login")).Forget();
  return false;
}

void AskForAd(std::function<void()> onYes) {
  PopupUtility::ShowPopupWatchAds(LocalizeUtils::GetLocalizeEvent("popup_show_ads_daily_login_title"),
                                  LocalizeUtils::GetLocalizeEvent("popup_show_ads_daily_login_description"),
                                  std::move(onYes))
      .Forget();
}

}  // namespace

void UIDailyLoginReward::SetData(ItemPtr item, bool canClaim) {
  ShowPart(goCanClaim, canClaim);
  UIRewardItem::SetData(std::move(item), false);
}

void UIDailyLoginItem::OnStart() {
  // Subscribed once. The handler reads `day` and `_onClick` at the tap, so SetData can run again
  // and again without adding listeners.
  buttonClick->onClick.Subscribe(this, [this] {
    if (_onClick) _onClick(day);
  });
}

void UIDailyLoginItem::SetData(const DailyLoginRuntime& runtime, ClickAction onClick) {
  day = runtime;
  _onClick = std::move(onClick);
  const bool canClaim = day.CanClaim();
  // Rows count from 0, so row 0 is shown as day 1.
  textDay->SetText(LocalizeUtils::GetLocalizeCommon("day_format", {day.Config->day + 1}));
  ShowRows<UIDailyLoginReward>(items, "UIDailyLoginReward", Utils::ConvertBaseItem(day.Config->rewards),
                               [canClaim](UIDailyLoginReward& slot, const ItemPtr& reward) {
                                 slot.SetData(reward, canClaim);
                                 slot.buttonCick->SetEnabled(!canClaim);  // The tap on a day that is due claims it.
                               });
  ShowParts(goCanClaim, canClaim);
  ShowPart(goClaimed, day.Claimed());
  // On a day that is not due this button is off and the reward slots take the taps instead.
  buttonClick->SetEnabled(canClaim);
}

void UIWeeklyLogin::Inject(Scope& scope) { gameData = scope.Resolve<GameData>(); }

void UIWeeklyLogin::OnStart() {
  buttonClaim->AddListener(this, &UIWeeklyLogin::CheckAndClaimCurrenDay);
  // The flag tells what was due at the last Refresh. It is cleared as it is read, so one Refresh
  // leads to at most one claim here, and a hidden page claims nothing.
  Bus::Subscribe<LoginDayEnds>(this, [this] {
    if (std::exchange(isFreeClaimDue, false) && IsActiveAndEnabled()) ClaimDueDay(*gameData);
  });
}

void UIWeeklyLogin::OnDisable() {
  const bool hasShown = _onRefresh != nullptr;  // A page is hidden once before it first shows.
  // Does nothing if today's free claim was already taken, since ClaimDueDay checks that first.
  if (hasShown) ClaimDueDaySoon(gameData).Forget();
}

void UIWeeklyLogin::Refresh(std::function<void()> onRefresh) {
  _onRefresh = std::move(onRefresh);
  // Comes before the rows are read, so that they show the state it leaves.
  gameData->CheckAndRefreshDailyLogin(Logins().weekly);
  // The shorter list sets the limit: slots without a row are left as they were, and rows without a
  // slot are not shown.
  for (int i = 0; i < std::min(std::ssize(dailyLoginItems), std::ssize(gameData->WeeklyDatas)); ++i) {
    dailyLoginItems[i]->SetData(gameData->WeeklyDatas[i],
                                [this](const DailyLoginRuntime& day) { HandleOnClickWeekly(day); });
  }
  // Three cases: a day is due and the free claim is left, so the button is on; a day is due but
  // the free claim is used, so the button is off and the hint speaks of missed days; nothing is
  // due, so the button is off with the usual hint.
  const bool isDue = std::ranges::any_of(gameData->WeeklyDatas, &DailyLoginRuntime::CanClaim);
  const bool isFree = !Logins().weekly.claimedToDay;
  isFreeClaimDue = isFree && isDue;
  buttonClaim->SetActiveButton(isFreeClaimDue);
  hint->SetKey(isDue && !isFree ? hintOfMissedDays : hintOfDay);
}

void UIWeeklyLogin::HandleOnClickWeekly(const DailyLoginRuntime& day) {
  // IsNextToClaim comes second because it shows a message, which a day that is not due must not
  // bring up.
  if (!day.CanClaim() || !IsNextToClaim(day)) return;
  if (Logins().weekly.claimedToDay) {
    // The day is captured as a copy, since the reference points into an item that a Refresh
    // overwrites. The page may be gone by the time the player agrees.
    return AskForAd([self = Ref(this), day] {
      if (!self) return;
      // At midnight the day's free gift is back.
      Logins().weekly.claimedToDay ? self->ClaimByAd(day) : self->HandleOnClickWeekly(day);
    });
  }
  ClaimFree(day);
  if (_onRefresh) _onRefresh();
}

void UIWeeklyLogin::ClaimByAd(const DailyLoginRuntime& day) {
  // The rewards are handed over before the ad is shown, so the callback only marks the day and
  // grants nothing itself.
  gameData->GetAdsRuntime(AdsType::DailyLogin)
      ->AddRewards(Utils::ConvertBaseItem(day.Config->rewards))
      .SetSource(kSource);
  gameData->ShowAds(AdsType::DailyLogin, [self = Ref(this), day] {
    // Marked even if the page has gone; only the redraw needs it.
    day.Claim();
    if (self && self->_onRefresh) self->_onRefresh();
  });
}

void UIWeeklyLogin::CheckAndClaimCurrenDay() {
  // The callback is passed in again because Refresh replaces the stored one.
  if (ClaimDueDay(*gameData)) Refresh(_onRefresh);
}

void UIMonthlyLogin::Inject(Scope& scope) { gameData = scope.Resolve<GameData>(); }

void UIMonthlyLogin::Refresh(std::function<void()> onRefresh) {
  _onRefresh = std::move(onRefresh);
  gameData->CheckAndRefreshDailyLogin(Logins().monthly);
  for (int i = 0; i < std::min(std::ssize(dailyLoginItems), std::ssize(gameData->MonthlyDatas)); ++i) {
    dailyLoginItems[i]->SetData(gameData->MonthlyDatas[i],
                                [this](const DailyLoginRuntime& day) { HandleOnClickWeekly(day); });
  }
}

void UIMonthlyLogin::HandleOnClickWeekly(const DailyLoginRuntime& day) {
  if (!day.CanClaim() || !IsNextToClaim(day)) return;
  // Serves both the free and the ad path. It grants the rewards itself, so unlike in ClaimByAd
  // none are handed to the ad.
  const auto claim = [self = Ref(this), day] {
    ClaimFree(day);
    if (self && self->_onRefresh) self->_onRefresh();
  };
  // If GetDayCanClaim gives 4, day 4 and those before it are free, and day 5 asks for an ad.
  if (day.Config->day <= day.LoginUserData->GetDayCanClaim()) return claim();
  AskForAd([self = Ref(this), claim] {
    if (self) self->gameData->ShowAds(AdsType::DailyLogin, claim);
  });
}

Task<> UIDailyLogin::Refresh() {
  TimeRemain->SetTimeRemain(TimeManager::Instance().TimeRemainOfDaySeconds(),
                            LocalizeUtils::GetLocalizeEvent("wait_next_free_reward"),
                            UITimeRemain::FormatType::AutoFullLong, "4EC734");
  ShowPart(weekly, true);
  ShowPart(monthly, false);
  // Starts the whole page over, so the countdown is set anew too. A claim that ends after the page
  // was hidden redraws nothing.
  weekly->Refresh([this] {
    if (IsActiveAndEnabled()) Refresh().Forget();
  });
  return {};
}
