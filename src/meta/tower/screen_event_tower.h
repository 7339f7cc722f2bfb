#pragma once

#include <memory>
#include <string>
#include <vector>

#include "meta/tower/tower_mode_controller.h"
#include "ui/framework/windows/base_menu.h"

class BattleData;
class UIBaseMenuRanking;
class UIListChallengeItem;
class UIListSkeletonEnemy;
class UITowerChestRewardController;
class UITowerFloorController;
class UITowerRewardController;
class UserModelsServices;

/// The tower's start screen: the floors ahead, who waits there, what they pay, and the ladder.
class ScreenEventTower : public BaseMenu {
 public:
  static constexpr const char* CURRENCY_COST = "x{0}";

  Task<> Initialize(Args args) override;
  void EnterByPopupAction() override;
  void DidPopExit(Args args) override;

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  using Board = std::shared_ptr<TowerModeController::Board>;

  Task<> RefeshData();
  Task<> Fill();
  void ShowClimb();
  Task<> ShowRanking();
  void DisplayCurrencyCost();
  Task<> DisplayUISkeletonEnemy();
  void ActivateBattle(bool isActive);
  /// The player's entry for when the ladder has none of theirs.
  TowerLeaderboardScoreModel UnrankedScore() const;

  void OnClickStartBattle();
  void OnClickLeaderBoardButton();

  Ref<UITowerFloorController> uiTowerFloorController;
  Ref<UITowerRewardController> uiTowerRewardController;
  Ref<UITowerChestRewardController> uiTowerChestRewardController;
  Ref<UIListChallengeItem> uiListChallengeItem;
  Ref<UIBaseMenuRanking> rankController;
  Ref<BaseButton> startBattleButton;
  Ref<BaseButton> leaderBoardButton;
  Ref<UIListSkeletonEnemy> uiListSkeletonEnemy;
  int worldLimited = 20;
  Ref<SceneObject> comingSoonAlert;
  std::vector<Ref<SceneObject>> rewards;  // the next climb's
  FIELDS(ScreenEventTower, uiTowerFloorController, uiTowerRewardController, uiTowerChestRewardController,
         uiListChallengeItem, rankController, startBattleButton, leaderBoardButton, uiListSkeletonEnemy, worldLimited,
         comingSoonAlert, rewards)

  Ref<BattleData> battleData;
  Ref<UserModelsServices> player;
  Ref<TowerModeController> _towerModeController;
  ItemPtr _currencyCost;
  Board _leaderboardCache;  // with the profiles of its players; null until it has been fetched
  std::vector<std::string> enemyIds;
  bool isLock = false;  // the player has climbed all that is open
  bool isStarting = false;
};
