#pragma once

#include <optional>

#include "platform/data/fields.h"
#include "platform/draw/affine.h"
#include "platform/math/color.h"
#include "platform/math/rect.h"
#include "platform/scene/component.h"

/// The view of the world, centred on its object. As on a canvas, a wider screen than 16:9 shows more width, and a
/// narrower one more height, so that nobody is hit by what others would have seen.
class Camera : public Component {
 public:
  static constexpr float kDefaultHeight = 33.75f;  // 60 units across at 16:9

  /// The camera that was enabled last, or null.
  static Camera* Main();
  /// World space to screen pixels for this frame, shake included. With no camera, the origin is in the middle.
  static Affine MainView();
  static Color MainBackground();

  float viewHeight = kDefaultHeight;  // at 16:9 and wider
  Color background = Color::FromRgb(0x0d0b1a);
  float shakeScale = 1;  // 0 holds the view still
  FIELDS(Camera, viewHeight, background, shakeScale)

  Vec2 ViewSize() const;
  /// The part of the world that shows.
  Rect ViewRect() const;
  Vec2 WorldToScreen(Vec2 point) const;
  Vec2 ScreenToWorld(Vec2 point) const;

  /// Shakes the picture by up to `strength` units, dying away. The camera's object does not move.
  void Shake(float strength, float seconds);

  void OnEnable() override;
  void OnDisable() override;
  void OnLateFrame() override;

 private:
  float ShakeStrength() const;

  float shakeStart = 0;
  float shakeLength = 0;
  float shakeLeft = 0;
};

/// Moves a camera after a target and keeps its view inside a box. Disabled, it leaves the camera to others, and then
/// resumes from wherever they put it.
class CameraFollow : public Component {
 public:
  static constexpr int kExecutionOrder = 100;  // after whatever moves the target

  Ref<Camera> camera;  // the main one when empty
  Ref<Transform> target;
  Vec2 offset{0, 4};
  Vec2 deadZone{2, 5};           // the target moves this freely before the camera does
  Vec2 damping{0.2f, 0.3f};      // seconds to cover two thirds of the way
  std::optional<Rect> confiner;  // in the world. A view larger than it is centred on it
  float lead = 0;                // how far its goal lies ahead of a target that runs at full speed
  float fullSpeed = 20;
  float turnSeconds = 0.4f;  // for two thirds of the way to a new lead
  FIELDS(CameraFollow, camera, target, offset, deadZone, damping, confiner, lead, fullSpeed, turnSeconds)

  /// Jumps to the target.
  void Cut();

  void OnLateFrame() override;

 private:
  void Move(Vec2 share, Vec2 slack);
  void LookAhead();

  float ahead = 0;  // the lead that it has come to
  std::optional<float> lastX;
};

/// Shakes the main camera when told to: a slam, a heavy blow.
class ImpulseSource : public Component {
 public:
  float strength = 0.45f;
  float duration = 0.25f;
  FIELDS(ImpulseSource, strength, duration)

  void GenerateImpulse(float force = 1) const;
};
