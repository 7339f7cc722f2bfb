/*
 * Gives buttons their special jobs: closing a popup, pausing, counting down to the next ad and
 * opening rules. Pausing can be asked for by a click, a lost focus or an app pause, and all of
 * these pass through one time limit. An ad button first picks a calendar countdown from the length
 * of the period, then replaces it if the period runs on its own clock.
 */
#include "ui/framework/buttons/buttons.h"

#include "config/core/config_constants.h"
#include "platform/core/clock.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"

namespace {

constexpr float kSecondsBetweenPauses = 0.5f;

}  // namespace

void ButtonCloseViewAuto::OnClicked() { ScreenNavigator::ContainerManager()->ClosePopup(false).Forget(); }

void ButtonPause::OnStart() {
  BaseButton::OnStart();
  // Counts as a popup just shown, so no pause opens in the first half second.
  _timeShowPopup = Clock::UnscaledTime();
}

void ButtonPause::HandleOnClick() {
  BaseButton::HandleOnClick();
  ShowPopupIfDue();
}

void ButtonPause::OnAppFocus(bool focused) {
  // An open modal keeps a lost focus from stacking the pause popup on top of it.
  if (!focused && !ScreenNavigator::ContainerManager()->IsOpeningAModal()) ShowPopupIfDue();
}

void ButtonPause::ShowPopupIfDue() {
  // After a popup at 10.0 s, a request at 10.3 is ignored and one at 10.6 opens. This merges a
  // focus loss and an app pause that arrive together. Unscaled time keeps the limit working while
  // the game is stopped.
  if (_timeShowPopup >= Clock::UnscaledTime() - kSecondsBetweenPauses) return;
  _timeShowPopup = Clock::UnscaledTime();
  ShowPopup();
}

void ButtonPause::ShowPopup() { ScreenNavigator::ContainerManager()->LoadModalAsync("PopupBasePause").Forget(); }

TimeRemainType ButtonAds::GetTimeRemainType(int64_t timeLimit) {
  if (timeLimit == ConfigConstants::TimeOfWeekSeconds) return TimeRemainType::Week;
  // Day is also the answer for lengths that match no calendar period; SetData tells those apart by
  // comparing the limit with a day.
  return timeLimit == ConfigConstants::TimeOfMonths ? TimeRemainType::Month : TimeRemainType::Day;
}

void ButtonAds::SetReference() {
  BaseButton::SetReference();
  if (!TimeRemain) TimeRemain = GetComponentInChildren<UITimeRemain>(Inactive::Include);
}

void ButtonAds::SetData(IAdsAvailability& adsRuntime, Ref<IRefresh> target) {
  refresh = std::move(target);
  const bool canShowAds = adsRuntime.CanShowAds();
  const int64_t limit = adsRuntime.TimeLimit();
  const TimeRemainType period = GetTimeRemainType(limit);
  // Must run before the own countdown is set, since it shows TimeRemain and starts the calendar
  // one.
  SetData(canShowAds, period);
  // Any period but a day, a week or a month runs from its first ad, whatever the calendar says.
  const bool hasOwnPeriod = period == TimeRemainType::Day && limit != ConfigConstants::TimeOfDaySeconds;
  const int64_t left = adsRuntime.TimeRemain();
  // A limit of 3 hours with 600 seconds left counts down 10 minutes instead of the time to the
  // daily reset.
  if (!canShowAds && hasOwnPeriod && left > 0) TimeRemain->SetTimeFreeIn(left);
}

void ButtonAds::SetData(bool canShowAds, TimeRemainType timeRemainType) {
  ShowPart(TimeRemain, !canShowAds);
  if (canShowAds) return;
  // The countdown may outlive this button, so the callback holds a reference that it tests first.
  TimeRemain->SetEndTimeCallback([self = Ref(this)] {
    if (self) self->CallbackEndTimeRemain();
  });
  switch (timeRemainType) {
    case TimeRemainType::Day:
      return TimeRemain->SetTimeRefreshInDay();
    case TimeRemainType::Week:
      return TimeRemain->SetTimeRefreshInWeek();
    case TimeRemainType::Month:
      return TimeRemain->SetTimeRefreshInMonth();
  }
}

void ButtonAds::CallbackEndTimeRemain() {
  // Stays null if only the overload without a target was used; the countdown then ends without a
  // refresh.
  if (refresh) refresh->OnRefresh().Forget();
}

void UIButtonRule::OnStart() {
  button->onClick.Subscribe(
      this, [this] { ScreenNavigator::ContainerManager()->LoadModalAsync("PopupRule", {ruleType}).Forget(); });
}

REGISTER_COMPONENT(ButtonCloseViewAuto)
REGISTER_COMPONENT(ButtonStart)
REGISTER_COMPONENT(ButtonPause)
REGISTER_COMPONENT(ButtonAds)
REGISTER_COMPONENT(UIButtonRule)
