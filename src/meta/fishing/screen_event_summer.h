#pragma once

#include <string>
#include <vector>

#include "ui/framework/windows/seasonal_window.h"

class Animator;
class EventSummerController;
class Label;
class UICatchFish;
class UICurrency;
class UIReelItIn;
class UITimeRemain;

/// The waters of the fishing event. It takes a cast through its two stages, and hands what came of it to
/// `EventSummerController`.
class ScreenEventSummer : public SeasonalScreen {
 public:
  void Inject(Scope& scope) override;
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnAppFocus(bool focused) override;
  Task<> Initialize(Args args) override;

  // For testers.
  void TestRarityRod(int rarityRod);
  /// Logs what one catch there would pay.
  void TestRandomReward(int mapId, int rarityFishType);

 private:
  enum class Stage { Idle, ReelItIn, CatchFish };

  int64_t SecondsLeft() const override;
  void Refresh() override;
  /// Shows what belongs to the stage.
  void RefreshButton();
  void SetStage(Stage next);

  void OnClickButtonPlayReelItIn();
  void OnClickButtonStopReelItIn();
  void OnClickButtonBonus();
  void OnClickButtonPrevMap();
  void OnClickButtonNextMap();
  void SelectMap(int mapId);
  void OpenPopup(const std::string& report, const std::string& key);

  Task<> OnCompleteReelItIn(int gachaTier);
  void OnTimeOutReelItIn();
  void OnCompleteCatchFish(bool isSuccess, int gachaTier);

  Ref<UICurrency> currency;
  Ref<Label> currentWeight;
  Ref<UIReelItIn> ReelItIn;
  Ref<BaseButton> buttonPlayReelItIn;
  Ref<BaseButton> buttonStopReelItIn;
  Ref<UICatchFish> CatchFish;
  Ref<BaseButton> buttonBonus;
  Ref<Label> textBonus;
  Ref<BaseButton> buttonRod;
  Ref<SceneObject> goAllButtonRight;
  Ref<BaseButton> buttonQuest;
  Ref<BaseButton> buttonExchangeShop;
  Ref<BaseButton> buttonBundle;
  Ref<BaseButton> buttonAtlas;
  Ref<SceneObject> goMap;
  std::vector<Ref<SceneObject>> backgrounds;  // one for each water
  Ref<BaseButton> buttonPrev;
  Ref<BaseButton> buttonNext;
  Ref<Label> textMapName;
  Ref<Animator> angler;  // who casts and fights
  Ref<UITimeRemain> timeRemain;
  FIELDS(ScreenEventSummer, timeRemain, currency, currentWeight, ReelItIn, buttonPlayReelItIn, buttonStopReelItIn,
         CatchFish, buttonBonus, textBonus, buttonRod, goAllButtonRight, buttonQuest, buttonExchangeShop, buttonBundle,
         buttonAtlas, goMap, backgrounds, buttonPrev, buttonNext, textMapName, angler)

  Ref<EventSummerController> _controller;
  Stage stage = Stage::Idle;
};
