#pragma once

#include <string>
#include <vector>

#include "ui/framework/windows/seasonal_window.h"

class EventLotteryController;
class Label;
class ListBaseItemRate;
class UIEventLotteryBox;
class UIEventLotteryContinous;
class UITimeRemain;

/// The lottery's ring of prizes. It plays what `EventLotteryController` draws.
class ScreenEventLottery : public SeasonalScreen {
 public:
  void Inject(Scope& scope) override;
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;
  Task<> Initialize(Args args) override;

 private:
  int64_t SecondsLeft() const override;
  void Refresh() override;
  /// Shows the prizes of the season's set, which may change while the screen is open.
  void ShowPrizes();
  /// Lights that box alone. The ring goes round.
  void SetActiveBox(int index);
  void OpenPopup(const std::string& report, const std::string& key);

  void OnClickButtonSpin();
  void OnClickButtonSpin10();
  void OnClickButtonSkipAnimation();
  void DoSpin(bool showPopup);
  Task<> ShowFx(int index);
  /// Runs round the ring, ever slower, and stops on the box.
  Task<> RunTo(int index);
  void ShowFXComplete();

  int numberIndexForce = -1;  // for testers: the box of every draw
  std::vector<Ref<UIEventLotteryBox>> boxs;
  float timeFx = 0.05f;       // between two boxes
  float timeFxOffset = 0.1f;  // added with each box of the last round
  Ref<Label> textSpinAmount;
  Ref<Label> textSpinAmount10;
  Ref<BaseButton> buttonSpin;
  Ref<BaseButton> buttonSpin10;
  Ref<BaseButton> buttonSkipAnimation;
  Ref<SceneObject> goSkipAnimation;
  Ref<BaseButton> buttonQuest;
  Ref<BaseButton> buttonExchangeShop;
  Ref<BaseButton> buttonBundle;
  Ref<BaseButton> buttonLotteryPass;
  Ref<UIEventLotteryContinous> continous;
  Ref<SceneObject> showVFX;
  Ref<UITimeRemain> timeRemain;
  FIELDS(ScreenEventLottery, timeRemain, numberIndexForce, boxs, timeFx, timeFxOffset, textSpinAmount, textSpinAmount10,
         buttonSpin, buttonSpin10, buttonSkipAnimation, goSkipAnimation, buttonQuest, buttonExchangeShop, buttonBundle,
         buttonLotteryPass, continous, showVFX)

  Ref<EventLotteryController> _controller;
  const ListBaseItemRate* shownPrizes = nullptr;
  int _diceNumber = -1;  // the box of the draw that is under way
  int _spinLoop = 0;     // draws that are still to be played
  bool _isPlayAnimation = false;
};
