#pragma once

#include "config/enums/event_types.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class UITimeRemain;

/// Closes the top popup, unless that refuses the back key.
class ButtonCloseViewAuto : public BaseButtonExtendAction {
 public:
  void OnClicked() override;
};

/// Starts a battle. Its screen writes the cost of entry.
class ButtonStart : public BaseButton {
 public:
  Ref<Label> quantityTxt;
  FIELDS(ButtonStart, quantityTxt)
};

/// Pauses the battle, as does leaving the game's window.
class ButtonPause : public BaseButton {
 public:
  void ShowPopup();
  void HandleOnClick() override;
  void OnStart() override;
  void OnAppPause(bool paused) override { OnAppFocus(!paused); }
  void OnAppFocus(bool focused) override;

 private:
  void ShowPopupIfDue();

  double _timeShowPopup = 0;
};

/// What an ad button asks of a placement of rewarded ads, which lies in a higher layer.
class IAdsAvailability {
 public:
  virtual ~IAdsAvailability() = default;
  virtual bool CanShowAds() = 0;
  /// The seconds after which its count of views starts anew.
  virtual int64_t TimeLimit() const = 0;
  /// The seconds until it next does. 0 or less while no period is running.
  virtual int64_t TimeRemain() const = 0;
};

ENUM(TimeRemainType, Day, Week, Month)

/// Counts down to the reset while no ad can be watched. Its view wires the click.
class ButtonAds : public BaseButton {
 public:
  static TimeRemainType GetTimeRemainType(int64_t timeLimit);

  /// `target` is refreshed when the countdown ends.
  void SetData(IAdsAvailability& adsRuntime, Ref<IRefresh> target);
  void SetData(bool canShowAds, TimeRemainType timeRemainType);
  void CallbackEndTimeRemain();
  void SetReference() override;

  Ref<UITimeRemain> TimeRemain;
  FIELDS(ButtonAds, TimeRemain)

 private:
  Ref<IRefresh> refresh;
};

/// Opens the rules of an event or a mode.
class UIButtonRule : public Component {
 public:
  void OnStart() override;

  RuleType ruleType = RuleType::None;
  Ref<Button> button;
  FIELDS(UIButtonRule, ruleType, button)
};
