#pragma once

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "domain/run/battle_data.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_manager.h"
#include "map/rooms/base_map_configuration.h"
#include "platform/scene/scenes.h"
#include "support/logged.h"
#include "support/window_test.h"

/// A run in the shipped battle scene, with its rooms and its hero. Every enemy is the plainest one. The windows are
/// blanks that only keep what they were opened with, so a test answers them itself.
class RunTest : public WindowTest {
 protected:
  RunTest() { Boot(); }

  /// Ends when the first room has started.
  void Start(GameMode mode = GameMode::Campaign, int world = 0, int room = 0);
  void AwaitFirstRoom();
  /// Quits the game where it stands, and starts it again without a run.
  void Reboot();

  /// Kills whatever comes, and sends any visitor away, until the room is cleared.
  void ClearRoom();
  /// Ends when the next room has started.
  void TakeExit();
  /// Answers each choice of a boon that is owed with its first card. Gives how many there were.
  int PickBoons();
  void PlayRooms(int count);
  void KillHero();

  /// The start of its name will do.
  bool IsOpen(std::string_view popup) const {
    return windows->IsOpeningAModal() && windows->GetModal()->Key().starts_with(popup);
  }
  /// What the top popup was opened with.
  const Args& PopupArgs() const;
  void ClosePopup() { Await(windows->PopModalAsync(false)); }

  BaseBattleGameController& Controller() const { return *Scenes::FindComponent<BattleManager>()->Controller(); }
  Hero& TheHero() const { return *Controller().hero; }
  UnitManager& Units() const { return *Controller().unitManager; }
  static int64_t AmountOf(const ItemList& items, ItemType type);

  std::shared_ptr<Scope> app;
  Ref<BattleData> run;
  int roomsStarted = 0;
  int roomsCleared = 0;

 private:
  void Boot();
  /// So that the test alone decides when he dies.
  void ShieldHero() const { TheHero().vitals->IsLockHealth = true; }
};
