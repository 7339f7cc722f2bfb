// The hero cards that circle on the banner's art: points turn on a tilted plane, and the flat cards follow them.

#include <algorithm>
#include <cmath>

#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/data/fields.h"
#include "platform/scene/transform.h"

/// Turns its points by one place at a time, and rests in between. The nearer a point is, the larger.
class RotatePlaneHeroBanner : public Component {
 public:
  void OnStart() override {
    capRotate = points.empty() ? 0 : 360 / static_cast<int>(points.size());
    currentRotate -= static_cast<float>(capRotate);
    SetAngle(-currentRotate);
  }

  /// It rests anew, and then goes on from where it stood.
  void OnEnable() override {
    if (!isRotate) Rest().Forget();
  }

  void OnFrame() override {
    for (const Ref<Transform>& point : points) {
      const float nearness = 1 - (point->Position().z + maxZ) / (2 * maxZ);
      point->SetLocalScale(Vec3(std::clamp(maxScale * nearness, minScale, maxScale)));
    }
    if (!isRotate) return;
    const float step = rotateSpeed * Clock::DeltaTime();
    if (static_cast<float>(capRotate) - currentRotate < step) {
      SetAngle(static_cast<float>(index++ * capRotate));
      isRotate = false;
      currentRotate = 0;
      Rest().Forget();
    }
    Turn(step);
  }

 private:
  void SetAngle(float degrees) {
    tilt = tilt.value_or(rotatePlane->LocalRotation());
    angle = std::fmod(degrees, 360.0f);
    rotatePlane->SetLocalRotation(*tilt * RotationZ(angle));
  }
  void Turn(float degrees) {
    SetAngle(angle + degrees);
    currentRotate += degrees;
  }
  Task<> Rest() {
    co_await Delay(delay, DisableToken());
    Turn(rotateSpeed * Clock::DeltaTime());
    isRotate = true;
  }

  std::vector<Ref<Transform>> points;
  float rotateSpeed = 0;  // degrees a second
  float minScale = 0;
  float maxScale = 1;
  Ref<Transform> rotatePlane;
  float delay = 0;
  float currentRotate = 0;  // the degrees of this step that are done
  float maxZ = 433;         // how far the points are from the middle
  int capRotate = 0;        // the degrees of a step
  bool isRotate = true;
  int index = 1;  // of the next step
  FIELDS(RotatePlaneHeroBanner, points, rotateSpeed, minScale, maxScale, rotatePlane, delay, currentRotate, maxZ,
         capRotate, isRotate, index)

  std::optional<Quat> tilt;
  float angle = 0;
};

/// Stands where its target does, at the same size.
class FollowTransform : public Component {
 public:
  void OnLateFrame() override {
    GetTransform().SetPosition(target->Position());
    GetTransform().SetLocalScale(target->LocalScale());
  }

 private:
  Ref<Transform> target;
  FIELDS(FollowTransform, target)
};

/// Draws the nearest of the cards beside it last.
class ThreeDCanvasSortingLayer : public Component {
 public:
  void OnEndOfFrame() override {
    int place = 0;
    const std::vector<Ref<Transform>> siblings = GetTransform().Parent()->Children();
    for (const Ref<Transform>& sibling : siblings) {
      const bool isCard = static_cast<bool>(sibling->GetComponent<ThreeDCanvasSortingLayer>());
      place += !isCard || sibling->Position().z > GetTransform().Position().z;
    }
    if (place != GetTransform().SiblingIndex()) GetTransform().SetSiblingIndex(place);
  }

 private:
  FIELDS(ThreeDCanvasSortingLayer)
};

REGISTER_COMPONENT(RotatePlaneHeroBanner)
REGISTER_COMPONENT(FollowTransform)
REGISTER_COMPONENT(ThreeDCanvasSortingLayer)
