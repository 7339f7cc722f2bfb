#pragma once

#include <chrono>
#include <cstdlib>
#include <memory>
#include <unordered_map>
#include <vector>

#include "platform/draw/draw_list.h"
#include "platform/draw/picture.h"
#include "platform/math/rect.h"

class PictureCrew;

/// The few large textures that all sprites and glyphs share. A picture is rasterised when it is first drawn at a size,
/// in steps of half an octave, so that it is neither blurred nor jagged on any screen.
class TextureAtlas {
 public:
  static constexpr int kPageSize = 4096;
  static constexpr int kPitch = kPageSize + 16;  // rows a power of two apart would fight over the processor's cache
  /// Every page is white here, so that plain shapes join any batch.
  static constexpr float kWhite = 2.0f / kPageSize;

  enum class Variant { Plain, Grey, Silhouette };

  struct Page {
    std::unique_ptr<Pixel[], decltype(&std::free)> texels{nullptr, &std::free};
    std::vector<PixelBox> changed;  // since a GPU last took them
  };

  /// Where a picture is. Its point p has the texture coordinates `uvOrigin + p * uvScale`.
  struct Region {
    int page = 0;
    Rect area;          // in the picture's units; empty for a blank picture
    Vec2 margin{0, 0};  // this much around `area` is clear: a quad that includes it has smooth edges
    Vec2 uvOrigin{0, 0};
    Vec2 uvScale{0, 0};
  };

  /// With a crew, a large picture is rasterised beside the frames, and small ones in their turn, so many a frame. The
  /// first few frames then go without it, or show it at another size that is there already. Text always comes at once.
  explicit TextureAtlas(PictureCrew* crew = nullptr);
  ~TextureAtlas();

  const Region& Place(const Picture& picture, float pixelsPerUnit, Variant variant = Variant::Plain);
  /// Between frames: once more than `budget` texels have piled up, it keeps only what the last frame used, and moves
  /// that to a new page over the next frames. The rest comes back when it is drawn again.
  void Trim(size_t budget);
  /// Between frames: takes over what the crew has finished, as much as a frame has time for.
  void TakeFinished();

  std::vector<Page> pages;  // one without texels was given up
  int newestPage = 0;

 private:
  struct Key {
    uint64_t picture;
    int level;
    Variant variant;
    bool operator==(const Key&) const = default;
  };
  struct KeyHash {
    size_t operator()(const Key& key) const { return (key.picture * 131 + key.level) * 3 + size_t(key.variant); }
  };
  struct Entry {
    Region region;
    PixelBox cell;  // with its padding; empty for a blank picture
    uint64_t lastFrame = 0;
    bool isPending = false;
  };
  struct Copy;
  /// A row of cells of about one height.
  struct Shelf {
    int page, top, height, used;
  };

  void AddPage();
  /// Keeps pages of memory ready for the next pictures.
  void PopulateAhead();
  /// The page and box of a free cell.
  std::pair<int, PixelBox> Allocate(int width, int height);
  /// Both find room for a picture, whose texels `Continue` brings there: as many as are left, and true when all are.
  Copy Stored(const Key& key, Picture::Raster raster);
  Copy Relocated(const Key& key, const Entry& old);
  bool Continue(Copy& copy, size_t& texels);
  /// Hands it to the crew, if it is worth that.
  bool Delegate(const Picture& picture, int level, Variant variant);
  /// The same picture at the next best size, or nothing.
  const Region& StandIn(const Key& wanted);
  /// Empties the old pages by a frame's share, and gives them up in the end.
  void EmptyOldPages();

  std::unordered_map<Key, Entry, KeyHash> entries;
  std::vector<Shelf> shelves;
  int freeTop = 0;  // of the newest page, as is the next
  int populatedTop = 0;
  std::vector<int> oldPages;
  int discardedTop = 0;  // of the one that is being emptied
  uint64_t frame = 0;
  size_t texelsTaken = 0;
  size_t texelsKept = 0;  // by the last trim
  PictureCrew* crew;
  std::unique_ptr<Copy> arrival, move;
  std::chrono::steady_clock::time_point frameStart = std::chrono::steady_clock::now();
  std::chrono::steady_clock::duration spentOnNewOnes{};  // in this frame
  std::chrono::steady_clock::duration timeForNewOnes;    // in this frame
};
