/*
 * Works out which part of the world shows on screen and moves a camera after its target. Enabled
 * cameras share one list, whose last entry is the main one; drawing, following and impulses go
 * through it unless a follower names its own camera. CameraFollow moves the camera's object late
 * in the frame, while shake is added only in MainView. ViewRect and the two point conversions
 * therefore ignore the shake.
 */
#include "platform/draw/camera.h"

#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/draw/drawable.h"
#include "platform/draw/screen.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(Camera)
REGISTER_COMPONENT(CameraFollow)
REGISTER_COMPONENT(ImpulseSource)

namespace {

struct EnabledCameras {
  std::vector<Ref<Camera>> inOrder;
};

// Height alone sets the scale, since ViewSize already has the screen's proportions. Screen y grows
// the same way as world y.
Affine ViewFrom(Vec2 centre, float height) {
  const float scale = Screen::Height() / height;
  return {{scale, 0}, {0, scale}, Screen::Size() / 2.0f - centre * scale};
}

}  // namespace

Camera* Camera::Main() {
  const auto& cameras = Global<EnabledCameras>().inOrder;
  return cameras.empty() ? nullptr : cameras.back().Get();
}

Affine Camera::MainView() {
  const Camera* camera = Main();
  if (!camera) return ViewFrom({0, 0}, kDefaultHeight);
  const float time = camera->shakeLeft;
  // The differing rates keep the shake from running round a plain circle.
  const Vec2 shake = Vec2(std::sin(time * 83), std::cos(time * 107)) * camera->ShakeStrength() * camera->shakeScale;
  return ViewFrom(camera->ViewRect().Center() + shake, camera->ViewSize().y);
}

Color Camera::MainBackground() { return Main() ? Main()->background : Color::FromRgb(0x0d0b1a); }

Vec2 Camera::ViewSize() const {
  const Vec2 screen = Screen::Size();
  // With the default height, a 4:3 screen must still show 33.75 * 16 / 9 = 60 units across, so the
  // height becomes 45. At 21:9 the second value is about 25.7, and 33.75 stands.
  const float height = std::max(viewHeight, viewHeight * 16 / 9 * screen.y / screen.x);
  return {height * screen.x / screen.y, height};
}

Rect Camera::ViewRect() const { return Rect::FromCenter(DrawnTransform(GetTransform()).origin, ViewSize()); }
Vec2 Camera::WorldToScreen(Vec2 point) const { return ViewFrom(ViewRect().Center(), ViewSize().y) * point; }
Vec2 Camera::ScreenToWorld(Vec2 point) const { return ViewRect().PointAt(point / Screen::Size()); }

// The test also avoids dividing by a length of zero.
float Camera::ShakeStrength() const { return shakeLeft > 0 ? shakeStart * shakeLeft / shakeLength : 0; }

void Camera::Shake(float strength, float seconds) {
  // A shake of strength 1 with half its time left counts as 0.5: a new one of 0.45 is ignored, one
  // of 0.6 replaces it.
  if (strength < ShakeStrength()) return;
  shakeStart = strength;
  shakeLength = shakeLeft = seconds;
}

void Camera::OnEnable() { Global<EnabledCameras>().inOrder.push_back(this); }

void Camera::OnDisable() {
  // Entries whose camera is gone are dropped as well.
  std::erase_if(Global<EnabledCameras>().inOrder,
                [this](const Ref<Camera>& other) { return !other || other.Get() == this; });
}

// In real time, so that a pause does not freeze the picture askew.
void Camera::OnLateFrame() { shakeLeft = std::max(shakeLeft - Clock::UnscaledDeltaTime(), 0.0f); }

void CameraFollow::Cut() {
  ahead = 0;
  // Otherwise the next frame would take the jump for running speed.
  lastX.reset();
  Move({1, 1}, {0, 0});
}

void CameraFollow::LookAhead() {
  const float dt = Clock::DeltaTime();
  // A pause gives no time to divide by, so the lead stays as it is.
  if (!target || lead == 0 || dt <= 0) return;
  const float x = DrawnTransform(*target).origin.x;
  const float speed = lastX ? (x - *lastX) / dt : 0;
  lastX = x;
  ahead = std::lerp(ahead, lead * std::clamp(speed / fullSpeed, -1.0f, 1.0f), 1 - std::exp(-dt / turnSeconds));
}

void CameraFollow::OnLateFrame() {
  LookAhead();
  Move(1.0f - glm::exp(-Clock::DeltaTime() / glm::max(damping, 1e-6f)), deadZone / 2.0f);
}

void CameraFollow::Move(Vec2 share, Vec2 slack) {
  Camera* moved = camera ? camera.Get() : Camera::Main();
  if (!moved) return;
  const auto confined = [&](Vec2 centre) {
    if (!confiner) return centre;
    // The box that the centre may move in: a 100 wide confiner and a 60 wide view leave 40. A
    // larger view leaves 0, which centres it.
    const Vec2 room = glm::max(confiner->Size() - moved->ViewSize(), Vec2(0));
    return Rect::FromCenter(confiner->Center(), room).ClosestPoint(centre);
  };
  const Vec3 from = moved->GetTransform().Position();
  Vec2 centre(from);
  if (target) {
    // Only the distance beyond the slack counts: with a slack of 1, a target 3 units away asks for
    // a move of 2.
    const Vec2 away = DrawnTransform(*target).origin + offset + Vec2(ahead, 0) - centre;
    // Confining the goal too lets the camera ease up to a wall.
    centre = glm::mix(centre, confined(centre + away - glm::clamp(away, -slack, slack)), share);
  }
  // Confined again, because the camera may have started outside the box.
  moved->GetTransform().SetPosition(Vec3(confined(centre), from.z));
}

void ImpulseSource::GenerateImpulse(float force) const {
  if (Camera* camera = Camera::Main()) camera->Shake(strength * force, duration);
}
