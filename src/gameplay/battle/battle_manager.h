#pragma once

#include "gameplay/battle/game_controller.h"
#include "map/events/event_stage.h"

class BaseBattleGameController;
class BattleData;
class IBattleHud;

/// Owns the battle scene's running mode: it loads the controller that the run names, starts it and ticks it. See
/// docs/battle-flow.md.
class BattleManager : public Component, public IEventStageHost {
 public:
  /// The template of a mode's controller.
  static constexpr const char* GameModeKey = "GameMode/{0}GameController.prefab";

  /// Empty until the controller has loaded.
  Ref<BaseBattleGameController> Controller() const;
  /// Empty while the battle screen is not open.
  Ref<IBattleHud> UiBattle();

  /// Goes on as a new run of another mode, with the same hero and in the same room.
  Task<Ref<IGameController>> ChangeMode(GameMode gameMode, int worldId, int roomId);
  /// A map test starts in this scene, so it opens the battle screen itself.
  Task<> InitTest();

  // Shortcuts for the developer tools.
  void Victory();
  void Defeat();
  void NextMap();

  ItemList GetTotalReward() const { return CurrentGameController->GetTotalRewards(); }
  void AnalyticsEndRoom(int result) const { CurrentGameController->AnalyticsEndRoom(result); }

  Ref<BoonRoll> BoonRoller() const override;
  void AddReward(const ItemPtr& item) override { CurrentGameController->AddReward(item); }
  void LearnExp(int exp) override;

  void Inject(Scope& scope) override;
  void OnStart() override { StartBattle().Forget(); }
  void OnFrame() override;

  Ref<IGameController> CurrentGameController;
  Ref<SceneObject> InstanceGameController;
  Ref<BattleData> battleData;

 private:
  Task<> StartBattle();
  Task<Ref<BaseBattleGameController>> LoadController(GameMode mode);
  void MakeCurrent(BaseBattleGameController& controller);
  void IntroduceToHud();
  Task<> HideLoadingScreen();

  Ref<Scope> Resolver;
  Ref<IBattleHud> uiBattle;
  FIELDS(BattleManager)
};
