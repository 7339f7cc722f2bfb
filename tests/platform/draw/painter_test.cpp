/*
 * Draws shapes, sprites and meshes on a screen of 100 by 100 pixels and checks the pixels that
 * result. Each test records its drawing in a callback, and Shoot runs it over black and captures
 * the frame that At and Ink then read. Sprites come from SVG text and JSON sheets that the tests
 * add as assets, so the expected colours and edges follow from the shapes written here.
 */
#include "platform/assets/assets.h"
#include "platform/draw/draw_test.h"
#include "platform/draw/material.h"
#include "platform/draw/sprite.h"

namespace {

class PainterTest : public DrawTest {
 protected:
  PainterTest() {
    // The translate sets the pivot of the red shape: its box runs from (-10, 0) to (10, 30) around
    // it, y up. The frame states its box and a border of 10, and its green rim is 8 wide. The
    // group in the comment must not become a sprite.
    AddAsset("sprites/test.svg", R"svg(<svg viewBox="0 0 100 100">
      <!-- <g id="commented"> -->
      <g fill="#ff0000"><rect id="red" transform="translate(50 50)" x="-10" y="-30" width="20" height="30"/></g>
      <rect id="painted" width="10" height="10" fill="url(#paint)"/>
      <g id="frame" data-box="0 0 30 30" data-border="10">
        <rect width="30" height="30" fill="#00ff00"/><rect x="8" y="8" width="14" height="14" fill="#0000ff"/>
      </g></svg>)svg");
  }

  const Rect all{0, 0, 100, 100};
};

TEST_F(PainterTest, TranslucentShapesHaveNoSeamsAndSmoothEdges) {
  Shoot([](Painter& painter) {
    painter.Apply(Affine::Of({50, 50}, 17));
    painter.DrawBox(Rect::FromCenter({0, 0}, {70, 60}), {.fill = Color{1, 1, 1, 0.5f}, .radius = 12});
  });
  for (int y = 28; y < 72; ++y) {
    // Half white over black is 0x80. A pixel covered by two pieces of the rounded box would be
    // brighter, and one in a gap darker.
    for (int x = 28; x < 72; ++x) ASSERT_EQ(At(x, y), 0x808080) << x << ", " << y;
  }
  // Many different shades can only come from the edges, where pixels are partly covered.
  EXPECT_GT(std::set(frame.pixels.begin(), frame.pixels.end()).size(), 20);
}

TEST_F(PainterTest, PicturesComeBackTheSameAfterTheCachesAreReleased) {
  const auto draw = [&](Painter& painter) { painter.DrawSprite(Sprite::Get("test/frame"), all); };
  Shoot(draw);
  const Bitmap before = frame;
  Global<Renderer>().ReleaseCaches();
  Shoot(draw);
  EXPECT_EQ(At(50, 50), 0x0000ff);
  // Compares the whole frame, so a picture that is drawn again must match to the last pixel.
  EXPECT_TRUE(frame == before);
}

TEST_F(PainterTest, AdditiveAndOrdinaryDrawingShareABatchAndClipsHold) {
  Shoot([&](Painter& painter) {
    painter.DrawSprite(Sprite::Get("test/red"), all);
    painter.state.blend = Blend::Additive;
    painter.FillRect({0, 0, 50, 100}, Color::kBlue);
    painter.Clip({0, 50, 100, 50});
    // Clips intersect, leaving x from 0 to 30 and y from 50 to 100. Green turns magenta white just
    // inside that corner, at (29, 50).
    painter.Clip({0, 0, 30, 100});
    painter.FillRect(all, Color::kGreen);
  });
  EXPECT_EQ(At(70, 70), 0xff0000);
  EXPECT_EQ(At(29, 49), 0xff00ff);
  EXPECT_EQ(At(30, 50), 0xff00ff);
  EXPECT_EQ(At(29, 50), 0xffffff);
  // The background, the sprite and the two fills go out in two calls, so switching to additive
  // must not start one of its own.
  EXPECT_EQ(Global<Renderer>().DrawCalls(), 2);
}

TEST_F(PainterTest, FillsCoverTheirShare) {
  using enum FillMethod;
  // Which quarters show: top right, bottom right, bottom left, top left.
  const std::tuple<FillMethod, float, std::string> cases[] = {
      {LeftToRight, 0.5f, "..xx"}, {RightToLeft, 0.5f, "xx.."},      {BottomToTop, 0.5f, ".xx."},
      {TopToBottom, 0.5f, "x..x"}, {Clockwise, 0.25f, "x..."},       {Clockwise, 0.75f, "xxx."},
      {Clockwise, 0, "...."},      {CounterClockwise, 0.75f, ".xxx"}};
  for (const auto& [method, amount, expected] : cases) {
    Shoot([&](Painter& painter) { painter.DrawFilled(Sprite::Get("test/red"), all, method, amount); });
    std::string shown;
    // Goes round clockwise from the top right, as the expected strings do. Radial fills start at
    // the top, so a clockwise quarter shows the top right alone.
    for (const uint32_t pixel : {At(75, 75), At(75, 25), At(25, 25), At(25, 75)}) shown += pixel ? 'x' : '.';
    EXPECT_EQ(shown, expected) << EnumName(method) << " " << amount;
  }
}

TEST_F(PainterTest, SlicesKeepTheirBorderAndTilesMeet) {
  Shoot([&](Painter& painter) { painter.DrawSliced(Sprite::Get("test/frame"), all); });
  // The border stays 10 pixels wide, so blue begins by 11. Plain stretching would carry the green
  // to about 27.
  EXPECT_EQ(At(5, 50), 0x00ff00);
  EXPECT_EQ(At(11, 11), 0x0000ff);

  Shoot([&](Painter& painter) { painter.DrawTiled(Sprite::Get("test/frame"), all, {33.3f, 33.3f}); });
  // Row 33 straddles the seam at 33.3, and a gap there would let the black through. The centre of
  // the upper middle tile is near (50, 83).
  for (int x = 0; x < 100; ++x) ASSERT_EQ(At(x, 33), 0x00ff00) << x;
  EXPECT_EQ(At(50, 83), 0x0000ff);
}

TEST_F(PainterTest, LooksChangeOnlyThePicturesOwnPixels) {
  const auto shoot = [&](const Material& material) {
    Shoot([&](Painter& painter) {
      material.ApplyTo(painter);
      painter.DrawSprite(Sprite::Get("effects/disc"), all, Color::kRed);
    });
    // This corner lies outside the disc, so an effect that spilled over the sprite's square would
    // show here.
    EXPECT_EQ(At(3, 3), 0);
    return At(50, 50);
  };
  Material material;
  EXPECT_EQ(material.GetFloat("_FullAlphaDissolveFade"), 1);
  material.SetFloat("_RecolorFade", 1);
  // The disc is pure red, so whatever is in the blue byte comes from the effect. The material
  // keeps its settings between shots, which is why the fade is set back to 0 below.
  const int flash = shoot(material) & 0xff;
  EXPECT_GT(flash, 50);
  material.SetFloat("_HitStrength", 0.5f);
  EXPECT_NEAR(shoot(material) & 0xff, flash / 2, 1);
  material.SetFloat("_RecolorFade", 0);
  EXPECT_EQ(shoot(material), 0xff0000);
  material.SetFloat("_FullAlphaDissolveFade", 0.5f);
  EXPECT_EQ(shoot(material), 0x800000);

  Shoot([&](Painter& painter) {
    painter.state.look.grey = true;
    painter.DrawSprite(Sprite::Get("test/red"), all);
  });
  // Red weighs 0.299 in the grey, and 0.299 * 255 is about 76, or 0x4c.
  EXPECT_EQ(At(50, 50), 0x4c4c4c);
}

TEST_F(PainterTest, DegenerateGeometryIsHarmless) {
  Shoot([&](Painter& painter) {
    // No pixels are compared: the test passes when drawing with zero, huge, infinite and NaN
    // coordinates and scales returns normally.
    for (const float odd : {0.0f, 1e30f, -1e30f, Math::kInfinity, std::nanf("")}) {
      const auto saved = painter.Save();
      const MeshVertex corners[] = {{{0, 0}}, {{odd, 5}, {1, 0}}, {{5, odd}, {0, 1}}};
      painter.DrawMesh(Sprite::Get("test/red"), corners, std::array{0, 1, 2});
      painter.Apply(Affine::Scaling({odd, 1}));
      painter.DrawSprite(Sprite::Get("test/red"), all);
      painter.DrawBox(all, {.radius = 5});
    }
  });
}

TEST_F(PainterTest, PartsHavePivotsAndSheetsAliasThem) {
  AddAsset("sprites/Things.json", R"({"blue": {"sprite": "test/red", "palette": {"#ff0000": "#0000ff"}}})");
  // Files in the folder named after a sheet add to that sheet. A paint after the bar recolours the
  // sprite, and one given in the lookup overrides the sheet's own.
  AddAsset("sprites/Things/more.json", R"({"green": "test/painted|#00ff00", "sword": "icon:broadsword|gold"})");
  const Rect bounds = Sprite::Get("test/red").Bounds();
  EXPECT_LT(glm::distance(bounds.Min(), Vec2(-10, 0)), 0.5f);
  EXPECT_LT(glm::distance(bounds.Max(), Vec2(10, 30)), 0.5f);

  AddAsset("atlases/Things.atlas.json", R"({"name": "Things"})");
  const SpriteAtlas things = *Assets::Load<SpriteAtlas>("Things.atlas");
  for (const auto& [name, color] : {std::pair{"blue", 0x0000ff}, {"green", 0x00ff00}, {"green|#ff0000", 0xff0000}}) {
    Shoot([&](Painter& painter) { painter.DrawSprite(things.GetSprite(name), all); });
    EXPECT_EQ(At(50, 50), color) << name;
  }
  Shoot([&](Painter& painter) { painter.DrawSprite(things.GetSprite("sword"), all); });
  EXPECT_GT(Ink().width, 80);
  // An atlas answers an unknown name with an empty reference, and Find does the same, whereas Get
  // throws.
  EXPECT_FALSE(things.GetSprite("missing"));
  EXPECT_FALSE(Sprite::Find("test/commented"));
}

TEST_F(PainterTest, BrokenSpritesAreErrors) {
  // Two aliases that point at each other must end in an error instead of being followed for ever.
  AddAsset("sprites/Circle.json", R"({"a": "Circle/b", "b": "Circle/a", "c": "test/red|no_such_paint"})");
  AddAsset("sprites/torn.svg", R"(<svg viewBox="0 0 1 1"><g id="a"></svg>)");
  for (const char* name : {"test/missing", "Circle/a", "Circle/c", "torn/a"})
    EXPECT_ANY_THROW(Sprite::Get(name)) << name;
  EXPECT_ANY_THROW(SpriteAtlas("Missing"));
}

}  // namespace
