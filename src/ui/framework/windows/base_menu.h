#pragma once

#include "platform/core/event.h"
#include "platform/navigation/window.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/windows/decorator.h"

class Button;
class IGameData;

/// The base of every full screen. A subclass that overrides one of these hooks calls it too.
class BaseMenu : public ScreenWindow {
 public:
  /// Starts the decorators and the screen's music.
  Task<> Initialize(Args args) override;
  void DidPushEnter(Args) override { OnAnimatedFinished(); }
  void DidPopExit(Args args) override;
  /// The screen has finished coming in.
  virtual void OnAnimatedFinished() {}

  /// Whether the screen can be tapped.
  void ActiveRaycast(bool active);

  void Inject(Scope& scope) override;
  void OnBind() override;
  void OnEnable() override;
  void OnStart() override;

  /// Each time the screen has been popped.
  Event<> callbackExit;

 protected:
  /// Whose music the music table gives: the screen's, or that of the page that it shows.
  virtual std::string MusicName() const { return Owner().name; }
  void PlayMusic();

  Ref<Button> buttonBack;  // "Button (Back)", unless the template names another
  UISoundType backSoundType = UISoundType::CloseButton;
  FIELDS(BaseMenu, buttonBack, backSoundType)

  Ref<IGameData> gameData;  // empty in a test scene

 private:
  WindowDecorators decorators;
};
