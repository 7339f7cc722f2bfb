#pragma once

#include <memory>

#include "platform/data/fields.h"
#include "platform/scene/component.h"

class BattleManager;
class BattleProgressionController;
class CameraController;
class IEventStageService;
class IValkyrieService;
class MapManager;
class UnitManager;

/// The battle scene's scope, below the app's. It injects the scene, the pools and, while it lasts, the windows.
class CompositionRoot : public Component {
 public:
  static constexpr int kExecutionOrder = -1000;

  void OnCreate() override;
  void OnDestroy() override;

  std::shared_ptr<Scope> resolver;

 private:
  void Configure(Scope& builder) const;

  Ref<CameraController> cameraController;
  Ref<BattleManager> battleManager;
  Ref<UnitManager> unitManager;
  Ref<MapManager> mapManager;
  Ref<BattleProgressionController> battleProgressionController;
  Ref<IValkyrieService> _valkyrie;
  Ref<IEventStageService> _eventStage;
  Ref<SceneObject> pools;
  FIELDS(CompositionRoot, cameraController, battleManager, unitManager, mapManager, battleProgressionController,
         Named("valkyrie", _valkyrie), Named("eventStage", _eventStage), pools)
};
