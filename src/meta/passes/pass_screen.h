#pragma once

#include "meta/game_data/game_data.h"
#include "platform/core/scope.h"
#include "ui/framework/windows/seasonal_window.h"

/// A screen of a pass that comes with a season.
class PassScreen : public SeasonalScreen {
 public:
  void Inject(Scope& scope) override {
    SeasonalScreen::Inject(scope);
    root = scope.Resolve<GameData>();
  }

 protected:
  Ref<GameData> root;
};
