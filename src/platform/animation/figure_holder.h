#pragma once

#include "platform/animation/figure.h"

class Component;

/// What the components that show a figure share, in the world and in the UI.
class FigureHolder {
 public:
  virtual ~FigureHolder() = default;

  /// From the figure's units to the space of the component's object.
  virtual Affine FigureToLocal() const { return {}; }

  Figure figure;

 protected:
  void SetUpFigure(Component& self);
  /// Until the component is disabled.
  void RunFigure(Component& self);

  // How the figure starts. Code changes `figure` itself.
  std::shared_ptr<const Rig> rig;
  std::vector<std::string> skins;  // in place of the rig's own choice
  std::vector<std::string> play;   // clips, one after another, each time the component is enabled
  float timeScale = 1;
  bool flip = false;
  bool unscaledTime = false;
  Ref<SceneObject> stage;  // the component's own object, unless set
};
