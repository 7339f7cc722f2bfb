#pragma once

#include "gameplay/battle/battle_hud.h"
#include "platform/navigation/window.h"
#include "ui/framework/buttons/base_button.h"

class Button;
class Label;
class UIBattlePlayerInfor;

/// The screen that lies under everything else in a battle. The run's controller keeps it informed.
class UIBattle : public ScreenWindow, public IBattleHud {
 public:
  void SetBattleManager(Ref<BattleManager> manager) override { _battleManager = std::move(manager); }
  Ref<BattleManager> Manager() const { return _battleManager; }
  void SetPlayer(Ref<IAgent> hero) override;
  void NextMap() override;
  void UpdateTextInfo() override;
  void SetActivePause(bool active) override;
  bool IsEndGame() const override;

  void OnStart() override;
  void OnEnable() override;
  void OnAppPause(bool paused) override { OnAppFocus(!paused); }
  void OnAppFocus(bool focused) override;
  void OnFrame() override {
    if (isPlayerAway || isPauseDue) PauseIfRunning();
  }

 private:
  static constexpr const char* info = "Stage: ";

  /// For a player who has left the game's window or lost the gamepad, perhaps while a room was loading or a boss was
  /// introduced.
  void PauseIfRunning();
  /// False within half a second of the last pause, or of the room's start.
  bool TakePauseTurn();

  Ref<UIBattlePlayerInfor> m_AgentInfor;
  Ref<Button> buttonPause;
  Ref<Label> textInfo;  // for developers
  Ref<Label> textStage;
  FIELDS(UIBattle, m_AgentInfor, buttonPause, textInfo, textStage)

  Ref<BattleManager> _battleManager;
  Ref<IAgent> _hero;
  bool isPlayerAway = false;
  bool isPauseDue = false;  // until the run has been paused
};

/// Plays an effect at every press of an action button.
class UIButtonInputActionEffect : public BaseButtonExtendAction {
 public:
  void OnClicked() override;

 private:
  Ref<SceneObject> effect;
  FIELDS(UIButtonInputActionEffect, effect)
};
