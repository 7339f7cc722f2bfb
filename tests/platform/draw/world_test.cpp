/*
 * Builds small scenes and checks the pixels they leave, covering sorting, the camera, darkness,
 * trails, particles, effects and backdrops. Step and Run let the world move on, Shoot draws it
 * into the shared frame, and Ink() and At() read that frame, so a change shows only after another
 * Shoot. The fixture's camera makes positions easy to turn into pixels: the world's origin is at
 * pixel (50, 50), with y pointing up in both.
 */
#include "platform/assets/instantiate.h"
#include "platform/draw/camera.h"
#include "platform/draw/darkness_mask.h"
#include "platform/draw/draw_test.h"
#include "platform/draw/effect.h"
#include "platform/draw/line_renderer.h"
#include "platform/draw/scenery.h"
#include "platform/draw/sprite_renderer.h"

namespace {

/// A unit is a pixel, and the origin is in the middle of the screen.
class WorldTest : public DrawTest {
 protected:
  WorldTest() {
    // This gives a width of 100 at 16:9. On the square test screen the view keeps that width and
    // grows to 100 in height, which makes a unit one pixel.
    camera->viewHeight = 56.25f;  // at 16:9
    camera->background = Color::kBlack;
  }

  Ref<BoxRenderer> Box(Color color, int order, Ref<Transform> parent = {}) {
    const Ref<BoxRenderer> box = Make<BoxRenderer>(parent);
    box->size = {20, 20};
    box->color = color;
    box->sortingOrder = order;
    return box;
  }

  // Shoots anew each time, so it can be called straight after a change.
  uint32_t Middle() {
    Shoot();
    return At(50, 50);
  }

  Vec2 CameraAt() const { return camera->ViewRect().Center(); }

  Ref<Camera> camera = Make<Camera>();
};

TEST_F(WorldTest, SortsByLayerThenOrderWithGroupsAsOne) {
  const Ref<SortingGroup> group = Make<SortingGroup>();
  // The order of 99 counts only inside the group. Against the others the box has the group's own
  // order, which is below 1.
  const Ref<BoxRenderer> grouped = Box(Color::kRed, 99, group->GetTransform());
  const Ref<BoxRenderer> green = Box(Color::kGreen, 1), blue = Box(Color::kBlue, 1);
  EXPECT_EQ(Middle(), 0x0000ff);
  // Among equal orders the one enabled last is on top: first blue, which was made later, and now
  // green.
  green->SetEnabled(false);
  green->SetEnabled(true);
  EXPECT_EQ(Middle(), 0x00ff00);
  group->sortingOrder = 2;
  EXPECT_EQ(Middle(), 0xff0000);
  // The layer outranks the order, so blue at 1 covers the group at 2.
  blue->sortingLayer = SortingLayer::Effects;
  EXPECT_EQ(Middle(), 0x0000ff);
  blue->Owner().DestroyNow();
  group->Owner().SetActive(false);
  EXPECT_EQ(Middle(), 0x00ff00);
}

TEST_F(WorldTest, AGroupCanBeDrawnOutsideTheWorld) {
  const Ref<SortingGroup> group = Make<SortingGroup>();
  group->inWorld = false;
  Box(Color::kRed, 0, group->GetTransform());
  EXPECT_EQ(Middle(), 0);
  group->GetTransform().SetPosition({500, 0, 0});
  // The group's own position drops out: the box is centred on the painter's origin although the
  // group is 500 away, and a quarter of its 20 by 20 lies inside the frame.
  Shoot([&](Painter& painter) { group->DrawBranch(painter); });
  EXPECT_EQ(Ink(), (Rect{0, 0, 10, 10}));
}

TEST_F(WorldTest, TheCameraFollowsInsideItsBoxAndResumesAfterACut) {
  const Ref<CameraFollow> follow = Make<CameraFollow>();
  follow->target = SceneObject::Create("Hero")->GetTransform();
  follow->offset = follow->deadZone = {0, 0};
  // Spans x from -100 to 300 and y from 0 to 60. With a view of 100 by 100 the centre can go no
  // further right than 300 - 50 = 250. The box is lower than the view, so the camera settles in
  // its middle, at y = 30.
  follow->confiner = Rect{-100, 0, 400, 60};
  follow->target->SetPosition({1000, 500, 0});
  Step();
  EXPECT_GT(CameraAt().x, 0);
  EXPECT_LT(CameraAt().x, 100);
  Run(4);
  EXPECT_LT(glm::distance(CameraAt(), Vec2(250, 30)), 0.01f);

  // Otherwise the follower would pull the camera away from the place set by hand.
  follow->SetEnabled(false);
  camera->GetTransform().SetPosition({-20, 30, 0});
  Step();
  EXPECT_EQ(CameraAt().x, -20);
  // Half a view to the left of and above the camera: -20 - 50 and 30 + 50.
  EXPECT_EQ(camera->ScreenToWorld({0, 100}), Vec2(-70, 80));
  EXPECT_EQ(camera->WorldToScreen({-70, 80}), Vec2(0, 100));
  // Takes effect at once, with no Step, and although the follower is still disabled.
  follow->Cut();
  EXPECT_EQ(CameraAt().x, 250);
}

TEST_F(WorldTest, NoShapeOfScreenHidesWhatTheUsualOneShows) {
  // Covers screens narrower and wider than 16:9. At 90 by 90 the height has to grow to 100; at 320
  // by 90 the width has to grow to 200.
  for (const int width : {90, 120, 160, 210, 320}) {
    Screen::SetSize(width, 90);
    const Vec2 view = camera->ViewSize();
    EXPECT_GE(view.x, 100) << width;
    EXPECT_GE(view.y, 56.25f) << width;
    EXPECT_NEAR(view.x / view.y, width / 90.0f, 1e-4f);
  }
}

TEST_F(WorldTest, AShakeMovesOnlyThePictureAndDiesAway) {
  Box(Color::kRed, 0);
  Shoot();
  // A copy, as each Shoot draws over frame.
  const Bitmap still = frame;
  Make<ImpulseSource>()->GenerateImpulse(10);
  Step();
  Shoot();
  EXPECT_FALSE(frame == still);
  // The view rectangle stays put during the shake, so whatever is computed from it does not
  // jitter.
  EXPECT_EQ(CameraAt(), Vec2(0));
  Run(1);
  Shoot();
  EXPECT_TRUE(frame == still);
}

TEST_F(WorldTest, RenderScaleDrawsTheSameViewWithFewerPixels) {
  Box(Color::kRed, 0);
  Screen::SetRenderScale(0.5f);
  Shoot();
  // The screen keeps its logical width while the frame has half the pixels: the box from 40 to 60
  // appears from 20 to 30.
  EXPECT_EQ(Screen::Width(), 100);
  EXPECT_EQ(Ink(), (Rect{20, 20, 10, 10}));
}

TEST_F(WorldTest, DarknessLeavesAClearCircle) {
  camera->background = Color::kWhite;
  const Ref<DarknessMask> mask = Make<DarknessMask>();
  mask->color = Color::kBlack;
  // This is pixel (20, 20). The points checked are 8 and 15 to the right of it, on either side of
  // the circle's edge.
  mask->GetTransform().SetPosition({-30, -30, 0});
  mask->material.SetFloat("_MaskScale", 10 * 0.02f);
  Shoot();
  EXPECT_EQ(At(28, 20), 0xffffff);
  EXPECT_EQ(At(35, 20), 0);
  EXPECT_EQ(At(99, 99), 0);
  mask->material.SetFloat("_MainTexAlpha", 0);
  EXPECT_EQ(Middle(), 0xffffff);
}

TEST_F(WorldTest, ATrailFadesAndDoesNotJoinUpAcrossReuse) {
  const Ref<TrailRenderer> trail = Make<TrailRenderer>();
  trail->width = 6;
  // Steps after each move, so that the trail sees every position.
  const auto moveTo = [&](float x) {
    trail->GetTransform().SetPosition({x, 0, 0});
    Step();
  };
  moveTo(-30);
  moveTo(30);
  EXPECT_NE(Middle(), 0);
  trail->Owner().SetActive(false);
  trail->Owner().SetActive(true);
  // If the old points were kept, a line from 30 back to -30 would cross the middle.
  moveTo(-30);
  EXPECT_EQ(Middle(), 0);
  moveTo(30);
  Run(0.3);
  EXPECT_EQ(Middle(), 0);
}

TEST_F(WorldTest, ParticlesStartWhereTheyArePlacedAndFinishOnce) {
  const Ref<ParticleSystem> parent = Make<ParticleSystem>(), child = Make<ParticleSystem>(parent->GetTransform());
  child->burst = 5;
  child->worldSpace = true;
  child->particleSize = {6, 6};
  child->lifetime = {1, 1};
  int finished = 0;
  parent->finished.Subscribe(parent.Get(), [&] { ++finished; });
  parent->Play();
  // Moved after Play but before the first Step, which is when the particles are born: they belong
  // at 50 + 30 = 80. In world space they stay there when the parent moves on.
  parent->GetTransform().SetPosition({30, 0, 0});
  Step();
  parent->GetTransform().SetPosition({-30, 0, 0});
  Shoot();
  EXPECT_NEAR(Ink().Center().x, 80, 1);

  parent->Stop();
  // The particles live for exactly 1. After 0.8 they are still there in spite of Stop, and after
  // 1.3 they are gone.
  Run(0.8);
  EXPECT_TRUE(parent->HasLife());
  Run(0.5);
  EXPECT_FALSE(parent->HasLife());
  EXPECT_EQ(finished, 1);
}

TEST_F(WorldTest, EveryEffectKindShowsAndThenLeavesNothingBehind) {
  camera->viewHeight = 40;
  for (const EffectKind kind : EnumValues<EffectKind>()) {
    SCOPED_TRACE(EnumName(kind));
    const Ref<Effect> effect = Instantiate("fx_" + EnumLowerName(kind))->GetComponent<Effect>();
    Run(0.1);
    Shoot();
    EXPECT_FALSE(Ink().IsEmpty());
    // A looping effect would not end by itself.
    if (effect->loop) effect->Stop();
    Run(1.5);
    Shoot();
    EXPECT_TRUE(Ink().IsEmpty());
    // All kinds but the projectile switch their object off when they are done.
    EXPECT_EQ(effect->Owner().IsActive(), kind == EffectKind::Projectile);
  }
}

TEST_F(WorldTest, TheBackdropCoversEveryViewAndARunReplaysToTheByte) {
  // Returns a copy of the frame, so the last check compares two runs and not one frame with
  // itself.
  const auto play = [&](int width, Vec3 eye) {
    Restart();
    Screen::SetSize(width, 180);
    const Ref<Camera> view = Make<Camera>();
    view->background = Color::kGreen;
    view->GetTransform().SetPosition(eye);
    Instantiate("backdrop_dusk");
    Instantiate("fx_burst");
    Run(0.2);
    Shoot();
    // The background is pure green, so a single such pixel would be a gap in the backdrop.
    EXPECT_EQ(std::ranges::count(frame.pixels, 0xff00ff00), 0);
    return frame;
  };
  play(240, {-500, 80, 0});
  play(420, {333, -40, 0});
  EXPECT_TRUE(play(320, {0, 10, 0}) == play(320, {0, 10, 0}));
}

TEST_F(WorldTest, WhatHangsFromTheViewRepeatsWhereverItGoesAndOnlyShowsInItsTime) {
  camera->viewHeight = Camera::kDefaultHeight;
  const Ref<Backdrop> backdrop = Make<Backdrop>();
  MovingPart lamp;
  lamp.sprite = Sprite::Get("effects/dot");
  lamp.at = {0, -5};
  lamp.scale = 3;
  lamp.every = Camera::kDefaultHeight / 2;
  lamp.shown = {0, 0.5f};
  // Without parallax the lamps move along with the camera, so the ink is the same after it has
  // moved.
  backdrop->hung.parallax = 0;
  backdrop->hung.parts = {lamp};
  Run(1);
  Shoot();
  const Rect ink = Ink();
  EXPECT_GT(ink.width, 50);
  // The lamp's y of -5 would be below the middle if it were measured from there; it hangs from
  // further up.
  EXPECT_GT(ink.y, 50);

  camera->GetTransform().SetPosition({333, 80, 0});
  Shoot();
  EXPECT_EQ(Ink(), ink);
  Run(2);
  Shoot();
  EXPECT_TRUE(Ink().IsEmpty());
}

TEST_F(WorldTest, ThousandsOfMixedSpritesShareADrawCall) {
  const char* names[] = {"effects/star", "effects/glow", "icon:broadsword|gold"};
  // Picture, blend and grey change with periods of 3, 2 and 7, so all twelve combinations occur,
  // mixed together. None of them may split the batch. Each sprite takes two triangles, which is 6
  // indices.
  for (int i = 0; i < 2000; ++i) {
    const Ref<SpriteRenderer> sprite = Make<SpriteRenderer>();
    sprite->sprite = Sprite::Get(names[i % 3]);
    sprite->blend = i % 2 ? Blend::Additive : Blend::Normal;
    sprite->material.grey = i % 7 == 0;
  }
  EXPECT_EQ(Global<Renderer>().Record().indices.size(), 2000 * 6);
  EXPECT_EQ(Global<Renderer>().DrawCalls(), 1);
}

}  // namespace
