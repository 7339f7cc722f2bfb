#pragma once

#include "platform/navigation/window.h"

/// Covers the screen while a scene loads.
class ScreenLoading : public ActivityWindow {
 public:
  void HideBackground() { bg->SetActive(false); }

  void OnEnable() override { bg->SetActive(true); }

 private:
  Ref<SceneObject> bg;
  FIELDS(ScreenLoading, bg)
};

/// A spinner that blocks the screen, and does no more.
class LoadingIndicator : public ActivityWindow {};
