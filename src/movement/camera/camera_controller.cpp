/*
 * Steers the battle's view and turns taps and clicks into a popup about a character. Both kinds of
 * input meet in `HandleInput`, which checks the boot setting, then looks for a collider, then for
 * a free modal stack. Following and bounds are set on `virtualCamera`; the timed cut switches that
 * one off and moves `mainCamera` directly.
 */
#include "movement/camera/camera_controller.h"

#include "combat/actors/character.h"
#include "config/setup/game_setup.h"
#include "foundation/layers.h"
#include "platform/core/wait.h"
#include "platform/draw/camera.h"
#include "platform/input/input.h"
#include "platform/navigation/window_layers.h"
#include "platform/navigation/window_stack.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(CameraController)

namespace {

// In world units, since the point has been through `ScreenToWorld`; `tapSlack` is in screen
// pixels.
constexpr float kTapRadius = 1;

/// Heroes come before enemies on the ground, and those before enemies in the air.
Ref<Collider2D> FindTapped(Vec2 point) {
  // The first mask with a hit ends the search, so a hero inside the radius wins even over an enemy
  // nearer to the point.
  for (const LayerMask mask : {Layers::PlayerMask, Layers::GroundEnemyMask, Layers::AirEnemyMask}) {
    const Physics2D::Colliders found = Physics2D::OverlapCircle(point, kTapRadius, mask, 1);
    if (!found.empty()) return found.front();
  }
  return {};
}

}  // namespace

void CameraController::SetFollowTarget(Ref<Transform> target) { virtualCamera->target = std::move(target); }

void CameraController::SetCameraBound(const BoxCollider2D& boxCollider2D) {
  // A box at (10, 0) with offset (2, 1) and size (20, 8) confines the view to x from 2 to 22 and y
  // from -3 to 5.
  const Vec2 center = ToVec2(boxCollider2D.GetTransform().Position()) + boxCollider2D.offset;
  virtualCamera->confiner = Rect::FromCenter(center, boxCollider2D.size);
}

Task<> CameraController::SetPositionCamera(Vec3 position, float time) {
  // Following has to stop before the move, or it could pull the view back to the target during the
  // hold.
  virtualCamera->Owner().SetActive(false);
  mainCamera->GetTransform().SetPosition(position);
  // A cancelled wait means that this component is going away, so the follower is then left as it
  // is.
  if (!co_await Delay(time, DestroyToken()).WasCancelled()) virtualCamera->Owner().SetActive(true);
}

void CameraController::OnFrame() {
  if (Input::Pointers().empty()) return;
  const Pointer primary = Input::Pointers().front();
  // Only the two ends of the touch count: a finger that wanders off and comes back still taps.
  if (primary.phase == PointerPhase::Ended && glm::distance(primary.position, primary.startPosition) <= tapSlack) {
    OnTouchTap(primary.position);
  }
}

void CameraController::OnMouseClick() {
  if (const std::optional<Vec2> position = Input::MousePosition()) HandleInput(*position);
}

void CameraController::HandleInput(Vec2 screenPosition) {
  if (!GameSetup::Instance()->CanShowInfoCharacter) return;
  const Ref<Collider2D> tapped = FindTapped(mainCamera->ScreenToWorld(screenPosition));
  if (!tapped) return;
  const Ref<ModalContainer> modals = WindowLayers::Current()->Find<ModalContainer>();
  // A popup that is open or still moving blocks the next one, so quick taps don't pile up.
  if (modals->Top() || modals->IsInTransition()) return;
  if (const Ref<Character> character = tapped->GetComponent<Character>()) {
    modals->Push("PopupCharacterInfo", {character}).Forget();
  }
}
