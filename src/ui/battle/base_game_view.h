#pragma once

#include "gameplay/battle/game_controller.h"
#include "platform/scene/component.h"

/// The base of what a game mode lays over the battle screen. It goes when its mode is disposed of.
class UIBaseGameView : public Component, public IGameView {
 public:
  void Init(Ref<IGameController> controller) override { gameController = std::move(controller); }
  void OnExecute() override {}
  void OnStartBattle() override {}
  void Dispose() override { Owner().Destroy(); }

 protected:
  Ref<IGameController> gameController;
};
