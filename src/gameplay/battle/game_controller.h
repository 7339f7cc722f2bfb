#pragma once

#include <memory>
#include <vector>

#include "config/core/base_item.h"
#include "config/enums/game_mode.h"
#include "domain/run/shared_value_engine.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Hero;
class IGameController;

ENUM(BattleResultType, Lose, Win)

/// Where a run stands.
enum class RunPhase {
  Created,  // until its controller is initialised
  Loading,  // a room is on its way in
  Fighting,
  Fallen,  // the hero is dead, and the run is lost unless he is revived
  Lost,    // he is not, and the run is being paid
  Won,
  Left,  // the player has abandoned it
};

/// A part of the battle screen that belongs to one mode, and follows its controller.
class IGameView {
 public:
  virtual ~IGameView() = default;
  virtual void Init(Ref<IGameController> controller) = 0;
  virtual void OnExecute() = 0;
  /// Not named as the engine's hook is, which would be called on a view that is a component.
  virtual void OnStartBattle() = 0;
  virtual void Dispose() = 0;
};

/// A game mode, as the battle manager and the battle's windows drive it.
class IGameController {
 public:
  virtual ~IGameController() = default;

  virtual GameMode Mode() const = 0;
  virtual const std::shared_ptr<ISharedEngine>& ShareValue() const = 0;
  /// How many choices of a boon the player is still owed.
  virtual int PopupBoonCount() const = 0;

  virtual Task<> Initialize() = 0;
  virtual Task<> Preload() = 0;
  virtual Task<> PrepareHero() = 0;
  /// Loads the run's current room.
  virtual Task<> PrepareLevel() = 0;
  virtual Task<> OnStartGame() = 0;
  virtual void OnUpdate() = 0;
  /// Leaves the room for the next.
  virtual Task<> NextLevel() = 0;

  virtual Task<> OnVictory() = 0;
  virtual Task<> OnDefeat() = 0;
  virtual Task<> OnRevive() = 0;
  /// The player abandons the run.
  virtual Task<> OnQuit() = 0;
  /// Pays the run.
  virtual Task<> OnBeforeEnd(BattleResultType battleResult) = 0;

  /// The result is 0 for a loss, 1 for a win and 2 for a run that was abandoned.
  virtual void AnalyticsEndRoom(int result) = 0;
  virtual void AnalyticsStartRoom(int result) = 0;

  virtual ItemList GetTotalRewards() = 0;
  virtual void AddReward(const ItemPtr& item) = 0;

  RunPhase Phase() const { return phase; }
  /// From here on the battle's clock runs.
  bool IsStarted() const { return phase != RunPhase::Created; }
  /// Nothing that happens decides or pays anything any more, unless the hero is revived.
  bool IsEndGame() const { return phase > RunPhase::Fighting; }
  bool IsHeroKilled() const { return phase == RunPhase::Fallen || phase == RunPhase::Lost; }
  /// Nor does a revival bring the run back.
  bool IsOver() const { return phase > RunPhase::Fallen; }

  float BattleTime = 0;  // seconds of game time, while the battle is undecided
  Ref<Hero> hero;

 protected:
  /// False, and without effect, once the run has ended.
  bool Enter(RunPhase next);
  /// From `Fallen` back into the fight, or on to `Lost`.
  void EndFall(RunPhase next) { phase = next; }

 private:
  RunPhase phase = RunPhase::Created;
};

/// What every mode has: the battle's clock, the run's counters, its views and the check for its end.
class BaseGameController : public Component, public IGameController {
 public:
  const std::shared_ptr<ISharedEngine>& ShareValue() const override { return sharedValue; }
  virtual void SetPopupBoonCount(int count) = 0;

  Task<> Initialize() override;
  Task<> OnStartGame() override;
  void OnUpdate() override;

  /// It is disposed of when this controller is disabled. Whoever adds one after the start initialises it.
  virtual void AddGameView(Ref<IGameView> view) { gameViews.push_back(std::move(view)); }

  void OnDisable() override;

 protected:
  virtual void InitializeSharedEngine() { sharedValue = std::make_shared<SharedValueEngine>(); }
  virtual void CheckWin() {}
  /// Ends the run of a hero who has fallen. It is also called as he falls.
  virtual void CheckLose();
  virtual void OnExecute();

 private:
  Task<> LoseSoon();

  std::shared_ptr<ISharedEngine> sharedValue;
  std::vector<Ref<IGameView>> gameViews;
};
