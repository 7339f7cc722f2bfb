/*
 * Checks how the atlas places, keeps, drops and hands over rasterised pictures. The test pictures
 * fill a square with their own id and count how often they are rasterised, so ExpectWhole can read
 * the texels back from the page while the counters tell reuse from new work. Trim closes a frame
 * in these tests: what was placed since the previous Trim counts as drawn last.
 */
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

  // Rasterise is const, so the counter has to be mutable.
  mutable int rasterised = 0;
};

constexpr size_t kRoomy = 100'000'000;

/// Whether a square is there in full, with a clear edge around it.
void ExpectWhole(TextureAtlas& atlas, const Square& square, int size) {
  const TextureAtlas::Region& region = atlas.Place(square, size);
  // The origin is at the bottom of the picture and uvScale.y is negative, so the sum is its top
  // row.
  const glm::ivec2 at(glm::round((region.uvOrigin + Vec2(0, region.uvScale.y)) * float{TextureAtlas::kPageSize}));
  // The side comes from the region and not from the size asked for, since the atlas may hold a
  // larger raster than that.
  const int side = std::lround(region.uvScale.x * TextureAtlas::kPageSize);
  // Runs from one row above the square to one below it. Those two rows and the texels left and
  // right must be empty, or neighbours would bleed in when the picture is sampled.
  for (int y = -1; y <= side; ++y) {
    const Pixel* row = &atlas.pages.at(region.page).texels[(at.y + y) * TextureAtlas::kPitch + at.x];
    const bool isEdge = y < 0 || y == side;
    ASSERT_EQ(std::count(row, row + side, isEdge ? 0 : square.id), side) << y;
    ASSERT_EQ(row[-1], 0) << y;
    ASSERT_EQ(row[side], 0) << y;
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
  // Only the longer side differs: pictures with 0 are placed however late it is, while the icon
  // with 1 can be put off. The letters alone use up 100 ms.
  const Slow letters[]{Slow(0), Slow(0)}, icon(1);
  for (const Slow& letter : letters) EXPECT_FALSE(atlas.Place(letter, 20).area.IsEmpty());
  // An empty area means that the picture is not there yet; it is after the next Trim.
  EXPECT_TRUE(atlas.Place(icon, 20).area.IsEmpty());
  atlas.Trim(1'000'000);
  EXPECT_FALSE(atlas.Place(icon, 20).area.IsEmpty());
}

TEST(TextureAtlasTest, RasterisesOncePerSizeAndDropsWhatWasNotDrawnForLongest) {
  TextureAtlas atlas;
  Square small, large[4];
  // One raster has to serve all three sizes, so the first request, for 50, must already be made
  // large enough for 64.
  for (const int size : {50, 60, 64}) ExpectWhole(atlas, small, size);
  EXPECT_EQ(small.rasterised, 1);
  // Each large square gets a frame of its own, so that their ages differ. Drawing the first again
  // below leaves the second and third as the oldest.
  for (const Square& square : large) {
    ExpectWhole(atlas, square, 2048);
    atlas.Trim(kRoomy);
  }
  ExpectWhole(atlas, large[0], 2048);
  ExpectWhole(atlas, small, 64);
  // Counted in texels, a large square has 2048 * 2048 = 4,194,304, so two fit into the budget and
  // three do not.
  atlas.Trim(10'000'000);  // there is room for two of the large ones
  for (const int kept : {0, 3}) ExpectWhole(atlas, large[kept], 2048);
  // One raster each: placing a dropped picture again would have raised the sum.
  EXPECT_EQ(large[0].rasterised + large[3].rasterised + small.rasterised, 3);
  ExpectWhole(atlas, large[1], 2048);
  EXPECT_EQ(large[1].rasterised, 2);

  for (int frame = 0; frame < 3; ++frame) {
    atlas.Trim(1);  // a frame that needs more than the budget keeps it
    ExpectWhole(atlas, large[3], 2048);
  }
  EXPECT_EQ(large[3].rasterised, 1);
  // A page can stay in the list without its memory, so only those with texels count.
  EXPECT_LE(std::ranges::count_if(atlas.pages, [](const auto& page) { return page.texels != nullptr; }), 2);
}

TEST(TextureAtlasTest, TakesOverWhatWasShownLast) {
  TextureAtlas old, next;
  const Square earlier, shown[4], late;
  ExpectWhole(old, earlier, 64);
  old.Trim(kRoomy);
  for (const Square& square : shown) ExpectWhole(old, square, 512);
  ExpectWhole(next, earlier, 32);    // so that the places differ
  EXPECT_FALSE(next.TakeOver(old));  // a frame has no time for all
  ExpectWhole(old, late, 64);
  // Also brings over the picture that was added to the old atlas after the first call.
  while (!next.TakeOver(old)) {
  }
  for (const Square& square : shown) ExpectWhole(next, square, 512);
  ExpectWhole(next, late, 64);
  EXPECT_EQ(shown[0].rasterised + shown[3].rasterised + late.rasterised, 3);
  ExpectWhole(next, earlier, 64);
  // Rasterised for the old atlas, for the new one at 32, and again at 64: it was not drawn in the
  // old atlas's last frame, so it was not taken over.
  EXPECT_EQ(earlier.rasterised, 3);
}

TEST(TextureAtlasTest, UsesRoomAgainWithoutATraceOfWhatWasThere) {
  TextureAtlas atlas;
  // New pictures each round make old texels show up as wrong ids. The wide one is checked again
  // after the narrow ones, which must not have written into it.
  for (int round = 0; round < 40; ++round) {
    const Square wide, narrow[3];
    ExpectWhole(atlas, wide, 1024);
    for (int i = 0; i < 3; ++i) ExpectWhole(atlas, narrow[i], 181 << i);
    ExpectWhole(atlas, wide, 1024);
    atlas.Trim(2'000'000);
  }
  EXPECT_LE(atlas.pages[0].space.Depth(), 2048);
  EXPECT_EQ(atlas.pages.size(), 1);
}

}  // namespace
