#include "app/start_game.h"

#include "platform/scene/scenes.h"

namespace {

constexpr const char* kFirstScene = "TrainingGround";

}  // namespace

void StartGame(const LaunchOptions& options) { Scenes::LoadNow(options.scene.empty() ? kFirstScene : options.scene); }
