/*
 * Checks that a WorldView places and sizes its children in world units, by counting pixels in a
 * captured frame.
 */
#include "platform/core/global.h"
#include "platform/draw/renderer.h"
#include "platform/ui/ui_test.h"

TEST_F(UiTest, AWorldViewShowsItsBranchInWorldUnits) {
  Show(R"({"View": {"WorldView": {"unitSize": 100}, "children": {
    "Box": {"position": [2, 0, 0], "BoxRenderer": {"color": "#ff0000"}}}}})");
  const Bitmap& frame = Global<Renderer>().Capture();
  EXPECT_EQ(frame.At(960 + 200, 540), 0xff0000ff);
  // One unit is 100 pixels, so the box covers exactly 100 x 100.
  EXPECT_EQ(std::ranges::count(frame.pixels, 0xff0000ff), 100 * 100);
}
