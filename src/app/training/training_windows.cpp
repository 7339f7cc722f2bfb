// The windows of the training ground. What they log is what the test of the real window looks for.

#include "app/training/training_ground.h"
#include "platform/audio/audio.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/playtest.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/navigation/screen_roles.h"

/// A popup that holds the game still until any of its buttons is tapped.
class TrainingPopup : public ModalWindow {
 public:
  Task<> Initialize(Args) override {
    Clock::SetTimeScale(0);
    Audio::PlaySound("sparkle");
    for (const Ref<Button>& button : GetComponentsInChildren<Button>()) {
      button->onClick.Subscribe(this, [this, button] { Choose(button->Owner().name); }).Until(RentalToken());
    }
    return {};
  }

  void DidPushEnter(Args) override { Log::Info("Training: paused"); }

  void DidPopExit(Args) override {
    Clock::SetTimeScale(1);
    Log::Info("Training: resumed");
  }

 private:
  void Choose(const std::string& name) {
    Log::Info("Training: chose {}", name);
    ScreenNavigator::ContainerManager()->CloseWindow(this).Forget();
  }
};

/// The on-screen controls, a count of hits, and the way to the popup. It is opened with the ground.
class TrainingHud : public ScreenWindow, public IBattleScreen {
 public:
  Task<> Initialize(Args args) override {
    args.Get<Ref<TrainingGround>>(0)->hit.Subscribe(this, &TrainingHud::CountHit);
    pause->onClick.Subscribe(this, &TrainingHud::ShowPause);
    return {};
  }

  bool IsEndGame() const override { return false; }
  void ShowPause() override { ScreenNavigator::ContainerManager()->LoadModalAsync(popup).Forget(); }

 private:
  void CountHit() {
    count->SetText(std::to_string(++hits));
    Log::Info("Training: hit {}", hits);
  }

  Ref<Button> pause;
  Ref<Label> count;
  AssetRef popup;
  FIELDS(TrainingHud, pause, count, popup)

  int hits = 0;
};

REGISTER_COMPONENT(TrainingPopup)
REGISTER_COMPONENT(TrainingHud)

GALLERY(Training) {
  Gallery::Entry& strike =
      gallery.Add("TrainingGround", [](Playtest& playtest) { playtest.RunScript("hold d 0.7 \n hold j 0.05"); });
  strike.scene = "TrainingGround";
  strike.settleSeconds = 0.1;
  gallery.AddWindow("TrainingPopup").scene = "TrainingGround";
}
