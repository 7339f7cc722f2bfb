/*
 * Declares the gold mine's tab, whose drawing goes through Refresh whatever prompts it: opening, a
 * newly chosen hero, a new day or the controller.
 */
#pragma once

#include <vector>

#include "meta/events_hub/event_tab.h"

// Declarations are enough here because the class holds only references to these types; the source
// file includes their definitions.
class BaseButton;
class BattleData;
class EventGoldMineX2Controller;
class GoldMineController;
class IGameData;
class Label;
class ProgressBar;
class UITimeRemain;

/// The hub's second tab: the gold mine's worlds, their prizes, and the ways in.
class UIGoldMine : public EventTab {
 public:
  bool CanOpen() override;
  Task<TabOpenResult> Open() override;

  void Inject(Scope& scope) override;
  void OnStart() override;
  void OnEnable() override;

 private:
  void Refresh();
  void OnHeroSelected() override { Refresh(); }
  Task<> HandleOnNewDay();

  void OnClickButtonPlay();
  void OnClickButtonAds();
  void OnClickButtonSweep();
  void Play();
  void OnOpenEventX2();

  Ref<Label> textWorld;
  Ref<BaseButton> buttonPrev;
  Ref<BaseButton> buttonNext;
  Ref<UITimeRemain> TimeRemain;
  Ref<Label> textSweep;  // which world a skipped fight pays for
  Ref<BaseButton> buttonSweep;
  Ref<BaseButton> buttonPlay;
  // Takes the place of buttonPlay: exactly one of the two is shown.
  Ref<BaseButton> buttonPlayAds;
  Ref<UIListBaseItem> ListBaseItem;
  Ref<Label> textLimit;
  Ref<ProgressBar> progressionLimit;
  Ref<Button> buttonEventGoldMineX2;
  // Shown and hidden together with buttonEventGoldMineX2.
  std::vector<Ref<SceneObject>> goX2Active;
  FIELDS(UIGoldMine, textWorld, buttonPrev, buttonNext, TimeRemain, textSweep, buttonSweep, buttonPlay, buttonPlayAds,
         ListBaseItem, textLimit, progressionLimit, buttonEventGoldMineX2, goX2Active)

  Ref<GoldMineController> _controller;
  Ref<EventGoldMineX2Controller> rush;
  Ref<IGameData> gameData;
  // Written by Play; the battle reads its world and room from it.
  Ref<BattleData> battleData;
};
