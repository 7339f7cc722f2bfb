/*
 * Counts seconds down in a label and tells its owner when the time has run out. The setters lead
 * to the SetTimeRemain that takes no sentence, which stores the count and the end time and starts
 * the ticker. Each tick lowers the count, formats it, puts it into the sentence if there is one,
 * and writes the label. The tick after zero calls End, whose callbacks may start another
 * countdown. Hiding stops the ticker; CatchUp and the return from an app pause work the count out
 * again from the end time.
 */
#include "ui/framework/widgets/time_remain.h"

#include "config/core/localize_utils.h"
#include "domain/time/time_manager.h"
#include "platform/tween/tween.h"
#include "platform/ui/label.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

std::string UITimeRemain::FormatSecondsToTimeRemainFormatType(FormatType type, int64_t duration) {
  switch (type) {
    case FormatType::MMSS:
      return TimeManager::FormatSecondsToMMSS(duration);
    case FormatType::HHMM:
      return TimeManager::FormatSecondsToHHMM(duration);
    case FormatType::HHMMFull:
      return TimeManager::FormatSecondsToHHMMFull(duration);
    case FormatType::DDHH:
      return TimeManager::FormatSecondsToDDHH(duration);
    case FormatType::DDHHFull:
      return TimeManager::FormatSecondsToDDHHFull(duration);
    case FormatType::Auto:
      return TimeManager::FormtSecondsToAuto(duration);
    case FormatType::AutoFull:
      return TimeManager::FormtSecondsToAutoFull(duration);
    case FormatType::DD:
      return TimeManager::FormtSecondsToDD(duration);
    case FormatType::DDHHMMFull:
      return TimeManager::FormtSecondsToDDHHMMFull(duration);
    case FormatType::DDHHMMSSFull:
      return TimeManager::FormtSecondsToDDHHMMSSFull(duration);
    case FormatType::AutoFullLong:
      return TimeManager::FormtSecondsToAutoFullLong(duration);
    // Of the declared types only SS ends up here: 75 seconds give "75s".
    default:
      return fmt::format("{}s", duration);
  }
}

void UITimeRemain::SetTimeRemain(int64_t seconds, FormatType type, bool isRefreshOnApplicationPause) {
  formatType = type;
  _isInit = true;
  // Tick lowers the count before showing it, so 10 seconds are stored as 11 and the first tick
  // shows 10.
  timeRemain = seconds + 1;
  IsRefreshOnApplicationPause = isRefreshOnApplicationPause;
  timeRemainCach = seconds + TimeManager::Instance().NowInSeconds();
  Refresh();
}

void UITimeRemain::SetTimeRemain(int64_t seconds, std::string sentence, FormatType type, std::string colorFormat) {
  _colorFormat = std::move(colorFormat);
  detailsFormat = std::move(sentence);
  SetTimeRemain(seconds, type);
}

void UITimeRemain::Start(int64_t seconds, std::string_view sentenceKey, FormatType type) {
  SetTimeRemain(seconds, LocalizeUtils::GetLocalizeCommon(sentenceKey), type);
}

void UITimeRemain::SetTimeFreeInDay() { SetTimeFreeIn(TimeManager::Instance().TimeRemainOfDaySeconds()); }

void UITimeRemain::SetTimeRefreshInWeek() { SetTimeFreeIn(TimeManager::Instance().TimeRemainEndOfWeekSeconds()); }

void UITimeRemain::SetTimeEndIn(int64_t time, bool useFormat, FormatType type) {
  // The bare placeholder replaces a sentence left from an earlier countdown, so the time stands
  // alone.
  useFormat ? Start(time, "end_in", type) : SetTimeRemain(time, "{0}", type);
}

void UITimeRemain::SetTimeRefreshInDaily() { SetTimeRefreshIn(TimeManager::Instance().TimeRemainOfDaySeconds()); }

void UITimeRemain::SetTimeRefreshInWeekly() { SetTimeRefreshIn(TimeManager::Instance().GetRemainTimeOfWeekSeconds()); }

void UITimeRemain::SetTimeRefreshInMonth() { SetTimeRefreshIn(TimeManager::Instance().GetRemainTimeOfMonthSeconds()); }

void UITimeRemain::Refresh() {
  // OnEnable also comes through here, possibly before a time has been set; _isInit keeps the
  // ticker still until then.
  if (_isInit) ticker.Start(*this, [this] { Tick(); });
}

void UITimeRemain::Tick() {
  --timeRemain;
  // The closing tick takes the count to -1, and the label must still read zero.
  std::string text = FormatSecondsToTimeRemainFormatType(formatType, std::max<int64_t>(timeRemain, 0));
  if (!detailsFormat.empty())
    text = Format(detailsFormat, _colorFormat.empty() ? text : Utils::ChangeColor(text, _colorFormat));
  SetText(std::move(text));
  if (timeLbMesPro && isFadeWhenChange && timeRemain <= timeRemainChangeColor) Tweens::Kill(timeLbMesPro);
  if (timeRemain < 0) End();
}

void UITimeRemain::End() {
  // Both are taken out before either is called, so a callback can register new ones for the
  // countdown that it starts.
  const EndTimeRemainDelegate callback = std::exchange(endTimeCallback, {});
  const Ref<IRefresh> owner = std::exchange(_refresh, {});
  // Has to come before the callbacks: stopping after them would also end a countdown that they
  // have just started.
  ticker.Stop();
  if (callback) callback();
  if (owner) owner->OnRefresh().Forget();

  // One that was restarted without any time left would go on notifying for ever.
  if (timeRemain > 1) return;
  // A restart with 0 seconds holds 1 and gets this far; one with 1 second holds 2 and has already
  // returned.
  ticker.Stop();
  endTimeCallback = nullptr;
  _refresh.Reset();
}

void UITimeRemain::SetText(std::string text) {
  if (timeLbMesPro) timeLbMesPro->SetText(std::move(text));
}

void UITimeRemain::SetActiveText(bool isActive) { ShowPart(timeLbMesPro, isActive); }

void UITimeRemain::CatchUp(const Component& page) {
  const int64_t now = TimeManager::Instance().NowInSeconds();
  for (const Ref<UITimeRemain>& countdown : page.GetComponentsInChildren<UITimeRemain>()) {
    // Only ever lowers the count. With the end at 100 and now at 70 the limit is 31: a count of 50
    // drops to 31, one of 20 stays.
    countdown->timeRemain = std::min(countdown->timeRemain, countdown->timeRemainCach - now + 1);
  }
}

void UITimeRemain::OnDisable() {
  ticker.Stop();
  timeRemainChangeColor = kNever;
  isFadeWhenChange = false;
}

void UITimeRemain::OnAppPause(bool paused) {
  // The flag is false until SetTimeRemain has run, so a countdown that was never set is left
  // alone.
  if (paused || !IsRefreshOnApplicationPause) return;
  SetTimeRemain(timeRemainCach - TimeManager::Instance().NowInSeconds(), FormatType::AutoFull);
}

REGISTER_COMPONENT(UITimeRemain)
