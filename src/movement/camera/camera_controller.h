#pragma once

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

class BoxCollider2D;
class Camera;
class CameraFollow;

/// The battle's handle on its view: whom it follows, and in which room. It is the template "BattleCamera". Where the
/// boot settings allow it, a tap on a fighter shows his stats.
class CameraController : public Component {
 public:
  void SetFollowTarget(Ref<Transform> target);
  /// Keeps the view inside the box as it lies now.
  void SetCameraBound(const BoxCollider2D& boxCollider2D);
  /// Cuts to the position and holds the view there for so many seconds, before following goes on from there.
  Task<> SetPositionCamera(Vec3 position, float time);

  void OnMouseClick();
  void HandleInput(Vec2 screenPosition);

  void OnFrame() override;

  Ref<Camera> mainCamera;
  Ref<CameraFollow> virtualCamera;  // on an object of its own

 private:
  void OnTouchTap(Vec2 screenPosition) { HandleInput(screenPosition); }

  float tapSlack = 12;  // the pixels that a finger may move in a tap
  FIELDS(CameraController, mainCamera, virtualCamera, tapSlack)
};
