#pragma once

#include "platform/navigation/window.h"

class Button;

/// Blocks the screen during a short wait. If the wait drags on, the player may dismiss it; the work goes on.
class ScreenMiniLoading : public ActivityWindow {
 public:
  Task<> Initialize(Args args) override;
  void HideBackground() { bg->SetActive(false); }

  void OnEnable() override { bg->SetActive(true); }
  void OnStart() override;

 private:
  Ref<SceneObject> bg;
  Ref<Button> closeBtn;
  float closeDelay = 5;  // seconds of game time until the button shows
  FIELDS(ScreenMiniLoading, bg, closeBtn, closeDelay)
};
