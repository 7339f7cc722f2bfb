#pragma once

#include "foundation/scopes/lifetime_scope.h"

class AutoSaveData;
class GameData;
class InAppPurchaseHandler;
class MainMenuPopupContainerService;
class RemoteConfigService;
class UnlockFunctionService;
class WindowLayers;

/// The app's scope: the services that last as long as the process. Its object outlives the start scene.
class UICompositionRoot : public LifetimeScope {
 public:
  static constexpr int kExecutionOrder = -1000;

  /// For developers: sets the level of an equipment slot.
  static void CheatLevelSlotItem(int index, int level);

  void OnCreate() override;

 private:
  void Configure(Scope& builder) override;

  Ref<AutoSaveData> SaveData;
  Ref<::GameData> GameData;
  Ref<MainMenuPopupContainerService> MainMenuServicePopup;
  Ref<::InAppPurchaseHandler> InAppPurchaseHandler;
  Ref<RemoteConfigService> RemoteConfig;
  Ref<::UnlockFunctionService> UnlockFunctionService;
  Ref<WindowLayers> navigator;
  FIELDS(UICompositionRoot, SaveData, GameData, MainMenuServicePopup, InAppPurchaseHandler, RemoteConfig,
         UnlockFunctionService, navigator)
};
