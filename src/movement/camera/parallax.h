#pragma once

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

/// Marks the camera that `ParallaxElement`s move against.
class ParallaxCamera : public Component {
 public:
  /// When it comes on, the layers ignore how the camera moved before. They go on moving while it is off.
  bool MoveParallax = true;
  FIELDS(ParallaxCamera, MoveParallax)
};

/// A layer of scenery that moves by a share of the camera's movement, or stays centred on the camera.
class ParallaxElement : public Component {
 public:
  NESTED_ENUM(UpdateModes, Update, LateUpdate, FixedUpdate)
  static constexpr int kExecutionOrder = 110;  // after the camera has followed its target
  static constexpr int INITIAL_BACKGROUND_FRAME = 4;

  virtual void ProcessParallax();

  void OnEnable() override { Initialize().Forget(); }
  void OnFrame() override { ProcessIn(UpdateModes::Update); }
  void OnLateFrame() override { ProcessIn(UpdateModes::LateUpdate); }
  void OnPhysicsStep() override { ProcessIn(UpdateModes::FixedUpdate); }

  UpdateModes UpdateMode = UpdateModes::LateUpdate;
  float HorizontalSpeed = 0;
  float VerticalSpeed = 0;
  bool MoveInOppositeDirection = true;
  bool IsBackground = false;
  FIELDS(ParallaxElement, UpdateMode, HorizontalSpeed, VerticalSpeed, MoveInOppositeDirection, IsBackground)

 private:
  Task<> Initialize();
  void ProcessIn(UpdateModes mode) {
    if (mode == UpdateMode) ProcessParallax();
  }

  bool initialized = false;
  Vec3 previousCameraPosition{0};
  bool previousMoveParallax = false;
  Ref<ParallaxCamera> parallaxCamera;
  Ref<Transform> cameraTransform;
};
