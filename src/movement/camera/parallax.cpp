/*
 * Shifts a layer of scenery by a share of the camera's movement since the last call, or pins it to
 * the camera. `Initialize` finds the camera and its marker first, and `ProcessParallax` does
 * nothing until that has finished.
 */
#include "movement/camera/parallax.h"

#include "platform/core/wait.h"
#include "platform/draw/camera.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(ParallaxCamera)
REGISTER_COMPONENT(ParallaxElement)

Task<> ParallaxElement::Initialize() {
  const Camera* camera = Camera::Main();
  if (!camera) co_return;
  parallaxCamera = camera->GetComponent<ParallaxCamera>();
  cameraTransform = camera->GetTransform();
  previousCameraPosition = cameraTransform->Position();
  // The camera takes a few frames to settle in a new room.
  for (int frame = 0; IsBackground && cameraTransform && frame < INITIAL_BACKGROUND_FRAME; ++frame) {
    GetTransform().SetPosition(ToVec3(ToVec2(cameraTransform->Position())));
    co_await NextFrame(DestroyToken());
  }
  initialized = true;
}

void ParallaxElement::ProcessParallax() {
  if (!initialized || !parallaxCamera) return;
  const Vec3 cameraPosition = cameraTransform->Position();
  // The previous flag starts as false, so the first call with the switch on lands here too, and
  // movement during the setup frames causes no jump.
  if (parallaxCamera->MoveParallax && !previousMoveParallax) previousCameraPosition = cameraPosition;
  previousMoveParallax = parallaxCamera->MoveParallax;

  // Stores the new position while yielding the old one. If the camera goes 2 to the right, a
  // horizontal speed of 0.5 in the opposite direction moves the layer 1 to the left.
  const Vec3 difference = cameraPosition - std::exchange(previousCameraPosition, cameraPosition);
  Transform& layer = GetTransform();
  if (IsBackground) {
    layer.SetPosition(ToVec3(ToVec2(cameraPosition), layer.Position().z));
  } else {
    layer.Translate(difference * Vec3(HorizontalSpeed, VerticalSpeed, 0) * (MoveInOppositeDirection ? -1.f : 1.f));
  }
}
