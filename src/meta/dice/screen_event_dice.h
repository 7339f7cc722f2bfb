#pragma once

#include <string>
#include <vector>

#include "ui/framework/windows/seasonal_window.h"

class Animator;
class EventDiceController;
class Label;
class ProgressBar;
class UIDiceSkeleton;
class UIEventDiceBox;
class UITimeRemain;
struct EventDiceBoxConfig;

/// The board of the dice event. It plays what `EventDiceController` decides.
class ScreenEventDice : public SeasonalScreen {
 public:
  void Inject(Scope& scope) override;
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;
  Task<> Initialize(Args args) override;

 private:
  int64_t SecondsLeft() const override;
  void Refresh() override;
  void RefreshPoints();
  void RefreshButton();
  void SetCurrentBox(int box);

  void ClickDice();
  void ClickBonus();
  void ClickAuto();
  void StopAuto();
  void OpenPopup(const std::string& report, const std::string& key);
  void ClickTest();

  Task<> Dice(bool showPopup);
  Task<> ShowFxDice(int steps);
  void ShowPopupLuckyWheel(const EventDiceBoxConfig& box, const ItemPtr& reward);
  Task<> AfterWheel(ItemPtr reward);
  /// Icons fly from the box to the wallet.
  void ShowFxReward(const ItemPtr& reward);
  /// Brings everything up to date, and rolls again while auto rolling is on.
  Task<> GoOn();

  Ref<Label> textCurrentPoint;
  Ref<Label> textNeedPoint;
  Ref<ProgressBar> process;
  Ref<Transform> skeletonHero;  // whose parent moves from box to box
  std::vector<Ref<UIEventDiceBox>> boxs;
  Ref<BaseButton> buttonDice;
  Ref<BaseButton> buttonX2;
  Ref<Label> textX2;
  Ref<BaseButton> buttonAutoDice;
  Ref<BaseButton> buttonCancleAutoDice;
  Ref<Label> textTotalDice;
  Ref<Label> textPrice;
  Ref<UIDiceSkeleton> DiceSkeleton0;
  Ref<UIDiceSkeleton> DiceSkeleton1;
  int testRd1 = 0;  // for testers: the dice's numbers, unless they are 0
  int testRd2 = 0;
  Ref<Animator> rewardAnimation;
  Ref<BaseButton> buttonQuest;
  Ref<BaseButton> buttonExchangeShop;
  Ref<BaseButton> buttonBundle;
  Ref<BaseButton> buttonChest;
  Ref<BaseButton> buttonTest;  // for testers: shows the wheel
  Ref<Transform> _positionGem;
  Ref<Transform> _positionCoin;
  Ref<Transform> _positionCurrency;
  Ref<UITimeRemain> timeRemain;
  FIELDS(ScreenEventDice, timeRemain, textCurrentPoint, textNeedPoint, process, skeletonHero, boxs, buttonDice,
         buttonX2, textX2, buttonAutoDice, buttonCancleAutoDice, textTotalDice, textPrice, DiceSkeleton0, DiceSkeleton1,
         testRd1, testRd2, rewardAnimation, buttonQuest, buttonExchangeShop, buttonBundle, buttonChest, buttonTest,
         _positionGem, _positionCoin, _positionCurrency)

  Ref<EventDiceController> _controller;
  bool isPauseAnimation = false;  // a popup covers the board
  int _diceNumber = 0;            // of the roll that is under way
  int _cacheCurrentBox = -1;
  CancelSource _ctsDelay;
};
