#pragma once

#include "ui/framework/widgets/second_ticker.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class Label;

ENUM(TimeRemainFormatType, SS, MMSS, HHMM, HHMMFull, DDHH, DDHHFull, Auto, AutoFull, DD, DDHHMMFull, DDHHMMSSFull,
     AutoFullLong)

using EndTimeRemainDelegate = std::function<void()>;

/// A countdown in a label. It stands still while it is hidden, and a second after showing zero it tells its owner.
class UITimeRemain : public Component {
 public:
  using FormatType = TimeRemainFormatType;

  static std::string FormatSecondsToTimeRemainFormatType(FormatType type, int64_t duration);
  /// For a page that shows again: sets its countdowns to the time that is left.
  static void CatchUp(const Component& page);

  /// Keeps the sentence that it had.
  void SetTimeRemain(int64_t seconds, FormatType type, bool isRefreshOnApplicationPause = true);
  /// The time takes the place of {0} in the sentence, in a colour (hexadecimal, without '#') if one is given.
  void SetTimeRemain(int64_t seconds, std::string sentence, FormatType type, std::string colorFormat = {});

  void SetTimeFreeIn(int64_t time, FormatType type = FormatType::Auto) { Start(time, "free_in", type); }
  void SetTimeFreeInDay();
  void SetTimeRefreshInDay() { SetTimeFreeInDay(); }
  void SetTimeRefreshInWeek();
  void SetTimeEndIn(int64_t time, bool useFormat = true, FormatType type = FormatType::AutoFull);
  void SetTimeStartIn(int64_t time, FormatType type = FormatType::AutoFull) { Start(time, "start_in", type); }
  void SetTimeEndInUpper(int64_t time) { SetTimeEndIn(time); }
  void SetTimeRefreshIn(int64_t time) { Start(time, "refresh_in", FormatType::AutoFull); }
  void SetTimeRefreshInDaily();
  void SetTimeRefreshInWeekly();
  void SetTimeRefreshInWeek_1() { SetTimeRefreshInWeekly(); }
  void SetTimeRefreshInMonth();

  /// Each is told once. It may start the next countdown.
  void SetEndTimeCallback(EndTimeRemainDelegate callback) { endTimeCallback = std::move(callback); }
  void SetEndTimeCallback(Ref<IRefresh> callback) { _refresh = std::move(callback); }

  /// Ticks on from where it stands.
  void Refresh();
  void StopUpdateTimeRemain() { ticker.Stop(); }
  void SetText(std::string text);
  void SetActiveText(bool isActive);

  void OnEnable() override { Refresh(); }
  void OnDisable() override;
  void OnAppPause(bool paused) override;

 private:
  static constexpr int64_t kNever = -10;

  void Start(int64_t seconds, std::string_view sentenceKey, FormatType type);
  void Tick();
  void End();

  Ref<Label> timeLbMesPro;
  bool isFadeWhenChange = false;  // stops the label's tweens from `timeRemainChangeColor` seconds before the end
  int64_t timeRemainChangeColor = kNever;
  FIELDS(UITimeRemain, timeLbMesPro, isFadeWhenChange, timeRemainChangeColor)

  int64_t timeRemain = 0;      // one more until the first tick
  int64_t timeRemainCach = 0;  // the second at which it ends
  FormatType formatType = FormatType::SS;
  std::string detailsFormat;
  std::string _colorFormat;
  bool IsRefreshOnApplicationPause = false;
  bool _isInit = false;
  EndTimeRemainDelegate endTimeCallback;
  Ref<IRefresh> _refresh;
  SecondTicker ticker;
};
