#pragma once

#include <chrono>
#include <cstdlib>
#include <memory>
#include <unordered_map>
#include <vector>

#include "platform/draw/draw_list.h"
#include "platform/draw/page_space.h"
#include "platform/draw/picture.h"
#include "platform/math/rect.h"

class PictureCrew;

/// The few large textures that all sprites and glyphs share. A picture is rasterised when it is first drawn at a size,
/// in steps of half an octave, so that it is neither blurred nor jagged on any screen.
class TextureAtlas {
 public:
  static constexpr int kPageSize = PageSpace::kPageSize;
  static constexpr int kPitch = kPageSize + 16;  // rows a power of two apart would fight over the processor's cache
  /// Every page is white here, so that plain shapes join any batch.
  static constexpr float kWhite = 2.0f / kPageSize;

  enum class Variant { Plain, Grey, Silhouette };

  struct Page {
    std::shared_ptr<Pixel[]> texels;
    std::vector<PixelBox> changed;  // since a GPU last took them
    PageSpace space;
    int pictures = 0;
    int readyRows = 0;  // from the top: these have memory behind them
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

  /// Between frames: copies what the last frame drew from `old`, so that it need not be rasterised again. That takes
  /// several frames, and is complete when it returns true.
  bool TakeOver(const TextureAtlas& old);

  const Region& Place(const Picture& picture, float pixelsPerUnit, Variant variant = Variant::Plain);
  /// Between frames: of more than `budget` texels it drops what has held most room for longest without being drawn,
  /// but nothing that the last frame drew. It comes back when it is drawn again.
  void Trim(size_t budget);
  /// Between frames, in place of that: keeps only what the last frame drew, and no memory for more. It comes before the
  /// atlas is replaced, or the two would be more than a battle needs.
  void Shed();
  /// Between frames: takes over what the crew has finished, as much as a frame has time for.
  void TakeFinished();
  /// Has a GPU take all of it again.
  void MarkChanged();

  std::vector<Page> pages;  // the first is always there, and another without texels was given up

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
  using Entries = std::unordered_map<Key, Entry, KeyHash>;
  struct Arrival;

  void Copy(const TextureAtlas& old, const Entry& source, Entry& copy);
  void Drop(Entries::iterator entry);
  int AddPage();
  /// The page and box of a free cell.
  std::pair<int, PixelBox> Allocate(int width, int height);
  /// Keeps pages of memory ready for the next pictures.
  void PopulateBelow(Page& page, int bottom);
  /// Gives back the memory that no picture is in.
  void ReleaseRows();
  /// Finds room for a picture, whose texels `Continue` brings there: as many as are left, and true when all are.
  Arrival Stored(const Key& key, Picture::Raster raster);
  bool Continue(Arrival& arrival, size_t& texels);
  std::unique_ptr<Arrival> NextFinished();
  /// Hands it to the crew, if it is worth that.
  bool Delegate(const Picture& picture, int level, Variant variant);
  /// The wanted picture at the next best size, or nothing.
  const Region& StandIn(const Key& wanted);

  Entries entries;
  std::vector<Key> uncopied;  // these have their places already
  uint64_t frame = 0;
  size_t texelsTaken = 0;
  PictureCrew* crew;
  std::unique_ptr<Arrival> arriving;
  std::chrono::steady_clock::time_point frameStart = std::chrono::steady_clock::now();
  std::chrono::steady_clock::duration spentOnNewOnes{};  // in this frame
  std::chrono::steady_clock::duration timeForNewOnes;    // in this frame
};
