/*
 * Checks the battle camera built from its template: following a target within a room, staying put
 * for a cut, driving parallax layers and turning a tap into a popup. The fixture instantiates the
 * camera anew for each test, and tests then move either the target or the camera itself and let
 * frames run. Taps are given as world points and converted to screen points by the same camera.
 */
#include "config/setup/game_setup.h"
#include "movement/camera/camera_controller.h"
#include "movement/camera/parallax.h"
#include "platform/assets/asset_store.h"
#include "platform/assets/instantiate.h"
#include "platform/draw/camera.h"
#include "platform/navigation/window_layers.h"
#include "platform/navigation/window_stack.h"
#include "support/physics_test.h"

namespace {

class BattleCameraTest : public PhysicsTest {
 protected:
  Transform& View() const { return camera->GetTransform(); }

  const Ref<CameraController> camera = Instantiate<CameraController>("BattleCamera");
};

TEST_F(BattleCameraTest, FollowsItsTargetInsideTheRoomAndHoldsACut) {
  const Ref<SceneObject> target = ObjectAt({120, 0});
  const Ref<BoxCollider2D> room = Box({90, 20}, {120, 60});
  // With the offset the room reaches from 40 to 160 in x and from -10 to 50 in y. These are the
  // edges at which the view stops below.
  room->offset = {10, 0};
  camera->SetFollowTarget(target->GetTransform());
  camera->SetCameraBound(*room);
  Run(3);
  EXPECT_NEAR(View().Position().x, 120, 3.1);
  // Far outside the room, so the view has to halt at the right and lower edges instead of centring
  // on the target.
  target->GetTransform().SetPosition({500, -50, 0});
  Run(3);
  EXPECT_NEAR(camera->mainCamera->ViewRect().Max().x, 160, 0.01);
  EXPECT_NEAR(camera->mainCamera->ViewRect().Min().y, -10, 0.01);

  // The cut holds for 0.5 seconds. At 0.4 the camera is still exactly there, and at 0.8 it is on
  // its way back to the target.
  camera->SetPositionCamera({80, 20, 0}, 0.5).Forget();
  Run(0.4);
  EXPECT_EQ(View().Position().x, 80);
  Run(0.4);
  EXPECT_GT(View().Position().x, 100);
}

TEST_F(BattleCameraTest, LayersMoveByTheirShareOfTheCamerasMovement) {
  const Ref<ParallaxElement> hills = Make<ParallaxElement>();
  hills->HorizontalSpeed = 0.5f;
  const Ref<ParallaxElement> sky = Make<ParallaxElement>();
  sky->IsBackground = true;
  // The first move lets the layers take the camera's position as their start. Just the second one
  // counts, so hills at a speed of 0.5 shift by -0.5 and not by -4.
  View().Translate({7, 0, 0});
  Step();
  View().Translate({1, 0, 0});
  Step();
  EXPECT_EQ(hills->GetTransform().Position().x, -0.5f);
  EXPECT_EQ(sky->GetTransform().Position(), View().Position());
}

TEST_F(BattleCameraTest, ATapOnAFighterShowsHisStatsIfTheBuildAllowsIt) {
  Global<AssetStore>().Add("templates/PopupCharacterInfo.json", R"({"base": "ShowcasePopup", "ModalWindow": {}})");
  Instantiate("Navigator");
  Instantiate("TargetEnemy");
  Step(3);
  const auto opens = [&](Vec2 point) {
    camera->HandleInput(camera->mainCamera->WorldToScreen(point));
    Run(1);
    // Nothing here closes a popup, so the tap that opens one has to be the last.
    return static_cast<bool>(WindowLayers::Current()->Find<ModalContainer>()->Top());
  };
  // This point is on the fighter, as the last check shows, so it is the setting that keeps the
  // popup away here.
  EXPECT_FALSE(opens({0, 2}));
  GameSetup::Instance()->CanShowInfoCharacter = true;
  EXPECT_FALSE(opens({9, 2}));
  EXPECT_TRUE(opens({0, 2}));
}

}  // namespace
