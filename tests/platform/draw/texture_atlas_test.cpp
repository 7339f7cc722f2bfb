#include "platform/draw/texture_atlas.h"

#include <gtest/gtest.h>

#include <thread>

#include "platform/draw/picture.h"
#include "platform/draw/picture_crew.h"

namespace {

struct Square : Picture {
  Raster Rasterise(float texelsPerUnit) const override {
    ++rasterised;
    const int side = std::lround(texelsPerUnit);
    return {{side, side, std::vector<Pixel>(side * side, static_cast<Pixel>(id))}, {0, 0, 1, 1}};
  }
  float Resolution(float pixelsPerUnit) const override { return pixelsPerUnit; }

  mutable int rasterised = 0;
};

TEST(TextureAtlasTest, RasterisesOncePerSizeAndKeepsOnlyWhatIsInUseWhenFull) {
  constexpr size_t kBudget = 1'000'000, kRoomy = 100'000'000;
  TextureAtlas atlas;
  const auto texelOf = [&](const Square& square, float size) {
    const TextureAtlas::Region& region = atlas.Place(square, size);
    const glm::ivec2 at((region.uvOrigin + region.uvScale / 2.0f) * float{TextureAtlas::kPageSize});
    return atlas.pages.at(region.page).texels[at.y * TextureAtlas::kPitch + at.x];
  };
  Square small, large[4];
  for (const float size : {50.0f, 60.0f, 64.0f}) EXPECT_EQ(texelOf(small, size), small.id);
  atlas.Trim(kBudget);
  for (const Square& square : large) EXPECT_EQ(texelOf(square, 2048), square.id);
  EXPECT_EQ(texelOf(small, 64), small.id);
  EXPECT_EQ(small.rasterised, 1);

  atlas.Trim(kRoomy);
  texelOf(large[3], 2048);
  texelOf(small, 64);
  for (int frame = 0; frame < 12; ++frame) {
    atlas.Trim(kBudget);
    EXPECT_EQ(texelOf(small, 64), small.id);
    EXPECT_EQ(texelOf(large[3], 2048), large[3].id);
  }
  EXPECT_EQ(std::ranges::count_if(atlas.pages, [](const auto& page) { return page.texels != nullptr; }), 1);
  EXPECT_EQ(texelOf(large[0], 2048), large[0].id);
  EXPECT_EQ(small.rasterised, 1);
  EXPECT_EQ(large[3].rasterised, 1);
  EXPECT_EQ(large[0].rasterised, 2);

  // The old page is given back while it is still being read: no row may be lost on the way.
  const TextureAtlas::Region& moved = atlas.Place(large[3], 2048);
  const glm::ivec2 topLeft(glm::round((moved.uvOrigin + Vec2(0, moved.uvScale.y)) * float{TextureAtlas::kPageSize}));
  for (int y = 0; y < 2048; ++y) {
    const Pixel* row = &atlas.pages.at(moved.page).texels[(topLeft.y + y) * TextureAtlas::kPitch + topLeft.x];
    ASSERT_EQ(std::count(row, row + 2048, large[3].id), 2048) << y;
  }
}

TEST(TextureAtlasTest, ASlowFramePutsOffPicturesButNoText) {
  struct Slow : Square {
    explicit Slow(float side) : side(side) {}
    Raster Rasterise(float texelsPerUnit) const override {
      std::this_thread::sleep_for(std::chrono::milliseconds(50));
      return Square::Rasterise(texelsPerUnit);
    }
    float LongerSide() const override { return side; }
    float side;
  };
  PictureCrew crew;
  TextureAtlas atlas(&crew);
  const Slow letters[]{Slow(0), Slow(0)}, icon(1);
  for (const Slow& letter : letters) EXPECT_FALSE(atlas.Place(letter, 20).area.IsEmpty());
  EXPECT_TRUE(atlas.Place(icon, 20).area.IsEmpty());
  atlas.Trim(1'000'000);
  EXPECT_FALSE(atlas.Place(icon, 20).area.IsEmpty());
}

}  // namespace
