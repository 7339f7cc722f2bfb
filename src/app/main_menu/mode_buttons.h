#pragma once

#include "config/enums/game_mode.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class BattleData;
class GameData;
class IRemoteConfigService;
class UIResourceItem;

/// What the main menu's ways into a game mode share.
class ModeButton : public BaseButtonExtendAction {
 public:
  void Inject(Scope& scope) override;

 protected:
  /// From its first room.
  void StartRun(GameMode mode, int world) const;

  Ref<BattleData> battleData;
  Ref<GameData> gameData;
  Ref<IRemoteConfigService> remoteConfig;
};

/// Pays for a run of the selected world, and starts it.
class BattleButton : public ModeButton, public IRefresh {
 public:
  void OnClicked() override;
  Task<> ClickButtonBattle();
  Task<> OnRefresh() override;

 private:
  Ref<UIResourceItem> cost;
  FIELDS(BattleButton, cost)
};

/// Starts a survival run, with no check and no cost. No menu shows it.
class SurvivalButton : public ModeButton {
 public:
  void OnClicked() override { StartRun(GameMode::Survival, 0); }
  FIELDS(SurvivalButton)
};

/// Enters the arena, with no check. No menu shows it.
class ArenaGamePlayButton : public ModeButton {
 public:
  void OnClicked() override;
  FIELDS(ArenaGamePlayButton)
};

// These three are places in the menu's dock.

/// Leads to the boss raid, once the player is online, has unlocked it, and the remote config has it open.
class BossRaidButton : public ModeButton {
 public:
  void OnClicked() override { Enter().Forget(); }
  FIELDS(BossRaidButton)

 private:
  Task<> Enter();
  Task<> LoadRaid(bool mayEnterAtRest);
};

/// Leads to the tower, unless the remote config has closed it.
class TowerButton : public ModeButton {
 public:
  void OnClicked() override;
  FIELDS(TowerButton)
};

/// Leads to the weekly events, fetching their schedule first if need be.
class EventButton : public ModeButton {
 public:
  void OnClicked() override { Enter().Forget(); }
  FIELDS(EventButton)

 private:
  Task<> Enter();
};

/// Leads to whichever battle pass is running.
class BattlePassButton : public ModeButton {
 public:
  void OnClicked() override { Enter().Forget(); }
  FIELDS(BattlePassButton)

 private:
  Task<> Enter();
};
