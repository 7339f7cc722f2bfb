#pragma once

#include "platform/scene/component.h"

/// Writes the player's records to disk whenever the game might not get another chance. It lives as long as the app.
class PersistenceDataManager : public Component {
 public:
  /// Loads the player's records. Called once, when the first scene is there.
  static void OnRuntimeMethodLoad();

  void OnCreate() override;
  void OnAppPause(bool paused) override;
  void OnAppFocus(bool focused) override;
  void OnAppQuit() override;
  void OnDestroy() override;
};
