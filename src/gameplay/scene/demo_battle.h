#pragma once

#include <string>
#include <vector>

#include "foundation/scopes/battle_lifetime_scope.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class CameraController;
class UnitManager;

/// The scope of a demo fight's scene.
class DemoBattleScope : public BattleLifetimeScope {
 public:
  static constexpr int kExecutionOrder = 0;  // after the windows, which it also injects

 private:
  void Configure(Scope& builder) override;

  Ref<CameraController> cameraController;
  Ref<UnitManager> unitManager;
  FIELDS(DemoBattleScope, cameraController, unitManager)
};

/// A developer's fight without a mode, a room loop or a run: a map, the first hero and some enemies at one point.
class DemoBattle : public Component {
 public:
  void Inject(Scope& scope) override;
  void OnCreate() override;

 private:
  std::string mapName = "Enviroment_Map_1_Stage_1";
  std::vector<std::string> enemyNames;
  Ref<Transform> whereToSpawnEnemy;
  bool IsUsingMap = false;
  FIELDS(DemoBattle, mapName, enemyNames, whereToSpawnEnemy, IsUsingMap)

  Ref<Scope> Resolver;
  Ref<CameraController> cameraController;
};

/// Holds its scene at 60 frames a second.
class GameSetting : public Component {
 public:
  void OnCreate() override;
};

/// A marker without behaviour.
class TowerC1 : public Component {};
