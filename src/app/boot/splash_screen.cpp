/*
 * Holds the splash picture over the loading of the start scene. The start scene is loaded beside
 * the splash scene, which is then unloaded, while the picture lingers briefly on its own before it
 * is switched off.
 */
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/data/fields.h"
#include "platform/data/type_registry.h"
#include "platform/scene/component.h"
#include "platform/scene/scenes.h"
#include "ui/framework/navigation/scene_loading.h"

/// The first picture. It brings the start scene in behind itself, and goes a second later.
class SplashScreen : public Component {
 public:
  void OnStart() override { Run().Forget(); }

 private:
  static constexpr float kReadyProgress = 0.9f;
  static constexpr float kLingerSeconds = 1;

  Task<> Run() {
    co_await NextFrame();
    // This has to come before the splash scene is unloaded below, or the picture would go with it.
    Scenes::KeepAcrossLoads(Owner());
    const auto load = Scenes::BeginLoad(PopupUtility::StartScene, SceneMode::Additive);
    load->allowActivation = false;
    while (load->progress < kReadyProgress && !load->done.IsDone()) co_await NextPhysicsStep();
    // The loop also stops on a load that is already done, so it cannot wait forever for a progress
    // that is never reported.
    load->allowActivation = true;
    co_await load->done;
    Scenes::Unload(PopupUtility::SplashScene).Forget();
    co_await Delay(kLingerSeconds);
    Owner().SetActive(false);
    Log::Info("Start: the splash is gone");
  }

  FIELDS(SplashScreen)
};

REGISTER_COMPONENT(SplashScreen)
