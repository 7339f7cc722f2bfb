/*
 * Checks the adapters that sit between a character's body and its graphics: they mirror, turn,
 * stretch or ease the picture while the body moves at once. Each test hangs an adapter under the
 * spawned actor, changes the actor and compares the two transforms after a step.
 */
#include "movement/animation/skeleton_animation_handler.h"
#include "movement/body/character_test.h"
#include "movement/graphics/graphics_lerpers.h"
#include "movement/graphics/sprite_rotators.h"
#include "platform/animation/figure_renderer.h"

namespace {

class CharacterGraphicsTest : public CharacterTest {
 protected:
  void SetUp() override {
    Floor();
    Spawn({0, 0, 0});
  }

  template <class Adapter>
  Transform& GraphicsWith() {
    Transform& graphics = Make<Adapter>(actor->GetTransform())->GetTransform();
    // Set before the first step and unequal in x and y, so that tests can tell whether an adapter
    // works from the starting scale or overwrites it.
    graphics.SetLocalScale({2, 3, 1});
    return graphics;
  }
};

TEST_F(CharacterGraphicsTest, SpritesAndEffectsMirrorWithTheFacingEvenIfTheyStartedToTheLeft) {
  const Transform& sprite = GraphicsWith<CharacterSpriteRotator>();
  const auto effect = Make<VFXSpriteRotator>();
  effect->SetData(actor);
  // Begins with the left and repeats it, so a rotator that flips at every update, or takes its
  // first facing for the right, is found out.
  for (const float facing : {-1, -1, 1, -1, 1}) {
    actor->SetYaw({facing, 0, 0});
    Step();
    EXPECT_EQ(sprite.LocalScale(), Vec3(2 * facing, 3, 1));
    // The world axis shows that the mirroring takes effect once and isn't undone by the turned
    // parent.
    EXPECT_NEAR(sprite.WorldAxes()[0].x, 2 * facing, 1e-4);
    EXPECT_EQ(effect->GetTransform().LocalScale().x, facing);
  }
}

TEST_F(CharacterGraphicsTest, TheSpineRotatorPassesTheSignOnOrGivesUp) {
  // There is no skeleton for it to drive yet, so the rotator switches itself off.
  EXPECT_FALSE(Make<CharacterSpineRotator>(actor->GetTransform())->IsEnabled());
  Transform& graphics = GraphicsWith<FigureRenderer>();
  graphics.SetLocalScale({-1, 1, 1});
  const auto handler = graphics.Owner().AddComponent<SkeletonAnimationHandler>();
  Make<CharacterSpineRotator>(actor->GetTransform());
  Step();
  EXPECT_EQ(handler->skeletonAnimation->figure.scale.x, -1);
}

TEST_F(CharacterGraphicsTest, AStepIsEasedInButATeleportIsNot) {
  // The step starts at x = 2 and is 0.3 high. The body reaches it at 1.5 after about 15 steps,
  // which leaves some 35 for the graphics to catch up.
  Box({12, 0}, {20, 0.6f});
  const Transform& graphics = GraphicsWith<CharacterStepLerper>();
  const Transform& body = actor->GetTransform();
  pilot->walk = {5, 0, 0};
  float worstLag = 0;
  for (int frame = 0; frame < 50; ++frame) {
    Step();
    ASSERT_NEAR(graphics.Position().x, body.Position().x, 1e-4);
    // The lag is measured in height alone; sideways the graphics have to keep up in every frame.
    worstLag = std::max(worstLag, body.Position().y - graphics.Position().y);
  }
  EXPECT_GT(worstLag, 0.05f);
  EXPECT_NEAR(graphics.Position().y, 0.3f + kGap, 1e-3);

  actor->Teleport({0, 20, 0});
  Step();
  EXPECT_EQ(graphics.Position(), body.Position());
}

TEST_F(CharacterGraphicsTest, TheOtherAdaptersFollowTurnAndSize) {
  const Transform& turning = GraphicsWith<CharacterRotationLerper>();
  const Transform& stretching = GraphicsWith<CharacterGraphicsScaler>();
  Step();
  actor->TurnAround();
  actor->SetBodySize({1, 1});
  Step();
  // A turn of 180 degrees is halfway after one step, so 90 remain. Halving the height from 2 to 1
  // halves the y scale from 3 to 1.5 at once.
  EXPECT_NEAR(Math::Angle(turning.Rotation(), actor->Rotation()), 90, 0.1);
  EXPECT_EQ(stretching.LocalScale(), Vec3(2, 1.5f, 1));
}

}  // namespace
