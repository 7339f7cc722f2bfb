#pragma once

#include <optional>

#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

class RectTransform;

/// Hides its object a span of game time after each showing. The span is that of the first.
class AutoDisable : public Component {
 public:
  void OnEnable() override;

  float duration = 0;
  FIELDS(AutoDisable, duration)

 private:
  std::optional<float> wfs;
};

/// Shows an effect wherever a finger lands. Its few effects take turns.
class TouchPointerView : public Component {
 public:
  void OnEnable() override;

 private:
  void OnFingerDown(Vec2 screenPoint);

  Ref<RectTransform> parentRect;
  std::vector<Ref<SceneObject>> effPool;
  FIELDS(TouchPointerView, parentRect, effPool)

  size_t index = 0;
};
