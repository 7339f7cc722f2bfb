#pragma once

#include <string>

#include "foundation/scopes/battle_lifetime_scope.h"

class ArenaAgentManager;
class ArenaMapManager;
class CameraController;
class IEventStageService;
class IValkyrieService;
class UnitManager;

/// What an arena battle consists of.
class ArenaInstaller : public Component {
 public:
  void Install(Scope& builder);

 private:
  Ref<ArenaAgentManager> arenaAgentManager;
  Ref<ArenaMapManager> mapManager;
  Ref<UnitManager> unitManager;
  Ref<IValkyrieService> valkyrieService;
  Ref<IEventStageService> eventStageService;
  std::string arenaMapKey;
  FIELDS(ArenaInstaller, arenaAgentManager, mapManager, unitManager, valkyrieService, eventStageService, arenaMapKey)
};

/// The scope of the arena's scene. Once the scene is ready, it starts the battle.
class ArenaPvPCompositionRoot : public BattleLifetimeScope {
 public:
  void OnStart() override;

 private:
  void Configure(Scope& builder) override;

  Ref<ArenaInstaller> arenaPvPInstaller;
  Ref<CameraController> cameraController;
  FIELDS(ArenaPvPCompositionRoot, arenaPvPInstaller, cameraController)
};
