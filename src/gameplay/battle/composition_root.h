/*
 * Holds the references to the scene's objects, listed as fields, which `Configure` hands to the
 * scope.
 */
#pragma once

#include "foundation/scopes/battle_lifetime_scope.h"

class BattleManager;
class BattleProgressionController;
class CameraController;
class IEventStageService;
class IValkyrieService;
class MapManager;
class UnitManager;

/// The scope of a run's scene.
class CompositionRoot : public BattleLifetimeScope {
  void Configure(Scope& builder) override;

  Ref<CameraController> cameraController;
  Ref<BattleManager> battleManager;
  Ref<UnitManager> unitManager;
  Ref<MapManager> mapManager;
  Ref<BattleProgressionController> battleProgressionController;
  Ref<IValkyrieService> _valkyrie;
  Ref<IEventStageService> _eventStage;
  // The last two are listed under names without the underscore, so renaming the members leaves the
  // names used for the fields as they are.
  FIELDS(CompositionRoot, cameraController, battleManager, unitManager, mapManager, battleProgressionController,
         Named("valkyrie", _valkyrie), Named("eventStage", _eventStage))
};
