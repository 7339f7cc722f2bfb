/*
 * Gives the window four shapes, from upright to very wide, and checks that the hero in the
 * interface still stands on the ground of the scene.
 */
#include "platform/draw/camera.h"
#include "platform/draw/screen.h"
#include "platform/ui/rect_transform.h"
#include "support/app_test.h"

TEST_F(AppTest, TheMenusHeroStandsOnTheGroundInAWindowOfAnyShape) {
  BootToMenu();
  for (const Vec2& size : {Vec2(1280, 720), Vec2(1280, 800), Vec2(960, 1080), Vec2(3440, 1440)}) {
    Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    Play("wait 0.2");
    const RectTransform& hero =
        RectTransform::Of(ScreenNavigator::GetScreenLast()->GetTransform().FindDescendant("Hero")->Owner());
    const float ground = Camera::Main()->WorldToScreen({0, 0}).y;
    // The tolerance grows with the width: 19.2 at 1280.
    EXPECT_NEAR(hero.ScreenRect().y, ground, 0.015f * size.x) << size.x << " x " << size.y;
  }
}
