#include <cmath>

#include "platform/core/clock.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "platform/scene/transform.h"

/// Keeps its object turning, also in a pause, to show that something is being waited for.
class Spinner : public Component {
 public:
  void OnFrame() override {
    GetTransform().SetLocalEulerAngles({0, 0, static_cast<float>(std::fmod(-speed * Clock::UnscaledTime(), 360))});
  }

 private:
  float speed = 240;  // degrees per second, clockwise
  FIELDS(Spinner, speed)
};

REGISTER_COMPONENT(Spinner)
