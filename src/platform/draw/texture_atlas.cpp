#include "platform/draw/texture_atlas.h"

#include <algorithm>
#include <atomic>
#include <optional>
#include <span>
#include <tuple>

#include "platform/core/memory.h"
#include "platform/draw/picture_crew.h"
#include "platform/draw/rasteriser.h"

namespace {

constexpr int kPadding = 2;
constexpr int kWhiteBlock = 4;
constexpr size_t kTexelsAFrame = 1 << 19;  // so many are copied between two frames, which takes about 1 ms
constexpr std::chrono::steady_clock::duration kNewOnesAFrame = std::chrono::milliseconds(6);
constexpr std::chrono::steady_clock::duration kNewOnesASlowFrame = std::chrono::milliseconds(40);
constexpr int kRowsAhead = 512;  // 8 MB
constexpr int kRowsAtATime = 128;
constexpr float kLargeTexels = 128;  // along the longer side
constexpr int kStandInLevels = 6;    // up or down

uint64_t NextPictureId() {
  static std::atomic<uint64_t> last;
  return ++last;
}

Pixel* TexelAt(const TextureAtlas::Page& page, int x, int y) { return &page.texels[y * TextureAtlas::kPitch + x]; }

}  // namespace

Picture::Picture() : id(NextPictureId()) {}

float TexelsPerUnit(int level) { return std::exp2(level / 2.0f); }

/// Texels on their way into the cell of an entry, which then takes the place of the one that is drawn till then.
struct TextureAtlas::Copy {
  Key key;
  Entry entry;
  const Pixel* source;
  int sourcePitch;
  PixelBox target;
  Picture::Raster raster;  // the source, unless that is an old page
};

TextureAtlas::TextureAtlas(PictureCrew* crew) : crew(crew), timeForNewOnes(kNewOnesAFrame) { AddPage(); }
TextureAtlas::~TextureAtlas() = default;

void TextureAtlas::AddPage() {
  const auto givenUp = std::ranges::find_if(pages, [](const Page& each) { return !each.texels; });
  newestPage = static_cast<int>(givenUp - pages.begin());
  Page& page = givenUp == pages.end() ? pages.emplace_back() : *givenUp;
  // Memory from calloc costs nothing until it is touched, and most of a page never is.
  page.texels.reset(static_cast<Pixel*>(std::calloc(size_t{kPitch} * (kPageSize + 1), sizeof(Pixel))));
  if (!page.texels) throw std::bad_alloc();
  for (int y = 0; y < kWhiteBlock; ++y) std::fill_n(TexelAt(page, 0, y), kWhiteBlock, 0xffffffff);
  page.changed.push_back({0, 0, kWhiteBlock, kWhiteBlock});
  freeTop = kWhiteBlock;
  populatedTop = 0;
  PopulateAhead();
}

void TextureAtlas::PopulateAhead() {
  const int end = std::min(freeTop + kRowsAhead, kPageSize);
  if (!crew || end < populatedTop + kRowsAhead / 2) return;
  const std::span rows(TexelAt(pages[newestPage], 0, populatedTop), (end - populatedTop) * kPitch);
  crew->Populate(std::as_writable_bytes(rows));
  populatedTop = end;
}

void TextureAtlas::Trim(size_t budget) {
  const uint64_t ended = frame++;
  // Where frames are slow anyway, the pictures of a new screen would otherwise trickle in for seconds.
  const auto now = std::chrono::steady_clock::now();
  const auto restOfTheFrame = now - std::exchange(frameStart, now) - std::exchange(spentOnNewOnes, {});
  timeForNewOnes = std::clamp(restOfTheFrame / 3, kNewOnesAFrame, kNewOnesASlowFrame);
  if (!oldPages.empty()) return EmptyOldPages();
  // A frame that fills the budget by itself must not be moved over and over.
  if (arrival || texelsTaken <= std::max(budget, 2 * texelsKept)) return;
  std::erase_if(entries, [&](const auto& each) { return each.second.lastFrame != ended; });
  for (int page = 0; page < std::ssize(pages); ++page) {
    if (pages[page].texels) oldPages.push_back(page);
  }
  shelves.clear();
  texelsTaken = 0;
  discardedTop = kWhiteBlock;
  AddPage();  // its memory is made ready until the next frame
}

// Copying is many times quicker than rasterising again, but all at once it would still drop frames.
void TextureAtlas::EmptyOldPages() {
  size_t texels = kTexelsAFrame;
  if (move && !Continue(*move, texels)) return;
  move.reset();
  std::vector<std::pair<const Key, Entry>*> left;
  for (auto& each : entries) {
    const bool isOld = std::ranges::find(oldPages, each.second.region.page) != oldPages.end();
    if (isOld && !each.second.cell.IsEmpty()) left.push_back(&each);
  }
  std::ranges::sort(left, {}, [](const auto* each) {
    return std::tuple(each->second.region.page, each->second.cell.top, each->second.cell.left);
  });
  for (const auto* next : left) {
    move = std::make_unique<Copy>(Relocated(next->first, next->second));
    if (!Continue(*move, texels)) return;
    move.reset();
  }
  for (const int page : std::exchange(oldPages, {})) pages[page] = {};
  texelsKept = texelsTaken;
}

TextureAtlas::Copy TextureAtlas::Relocated(const Key& key, const Entry& old) {
  const PixelBox& was = old.cell;
  const Pixel* source = TexelAt(pages[old.region.page], was.left, was.top);
  // An old page shrinks as the new one fills. Holding both in full would be the peak of the whole game's memory.
  if (was.top < discardedTop) discardedTop = kWhiteBlock;  // the next page has begun
  if (was.top >= discardedTop + kRowsAtATime) {
    const std::span above(TexelAt(pages[old.region.page], 0, discardedTop), (was.top - discardedTop) * kPitch);
    Memory::Discard(std::as_writable_bytes(above));
    discardedTop = was.top;
  }
  Entry entry = old;
  std::tie(entry.region.page, entry.cell) = Allocate(was.right - was.left, was.bottom - was.top);
  entry.region.uvOrigin += Vec2(entry.cell.left - was.left, entry.cell.top - was.top) / float{kPageSize};
  return {key, entry, source, kPitch, entry.cell, {}};
}

bool TextureAtlas::Continue(Copy& copy, size_t& texels) {
  const auto& [left, top, right, bottom] = copy.target;
  const int width = right - left;
  for (; copy.target.top < bottom; ++copy.target.top, copy.source += copy.sourcePitch) {
    if (texels == 0) return false;
    std::copy_n(copy.source, width, TexelAt(pages[copy.entry.region.page], left, top));
    texels -= std::min<size_t>(texels, width);
  }
  if (!copy.entry.cell.IsEmpty()) pages[copy.entry.region.page].changed.push_back(copy.entry.cell);
  if (const auto found = entries.find(copy.key); found != entries.end()) {  // otherwise nobody has drawn it since
    copy.entry.lastFrame = found->second.lastFrame;
    found->second = copy.entry;
  }
  return true;
}

std::pair<int, PixelBox> TextureAtlas::Allocate(int width, int height) {
  if (width > kPageSize || height > kPageSize / 2 + 64) throw std::length_error("A picture is too large for the atlas");
  auto shelf = std::ranges::find_if(shelves, [&](const Shelf& s) {
    return s.height >= height && s.height <= height * 3 / 2 + 16 && s.used + width <= kPageSize;
  });
  if (shelf == shelves.end()) {
    const int shelfHeight = (height + 15) / 16 * 16;
    if (freeTop + shelfHeight > kPageSize) AddPage();
    shelf = shelves.insert(shelves.end(), {newestPage, freeTop, shelfHeight, 0});
    freeTop += shelfHeight;
    PopulateAhead();
  }
  shelf->used += width;
  texelsTaken += size_t(width) * shelf->height;
  return {shelf->page, {shelf->used - width, shelf->top, shelf->used, shelf->top + height}};
}

const TextureAtlas::Region& TextureAtlas::Place(const Picture& picture, float pixelsPerUnit, Variant variant) {
  const int level = static_cast<int>(std::ceil(2 * std::log2(picture.Resolution(pixelsPerUnit)) - 0.01f));
  const Key key{picture.id, level, variant};
  auto found = entries.find(key);
  if (found == entries.end()) {
    // A picture's turn then comes in the next frames, but a word that lacks letters would look broken.
    if (crew && spentOnNewOnes >= timeForNewOnes && picture.LongerSide() > 0) return StandIn(key);
    const auto start = std::chrono::steady_clock::now();
    Entry entry;
    entry.isPending = Delegate(picture, level, variant);
    if (!entry.isPending) {
      Copy copy = Stored(key, picture.Rasterise(TexelsPerUnit(level)));
      size_t unlimited = SIZE_MAX;
      Continue(copy, unlimited);
      entry = copy.entry;
    }
    found = entries.emplace(key, std::move(entry)).first;
    spentOnNewOnes += std::chrono::steady_clock::now() - start;
  }
  found->second.lastFrame = frame;
  return found->second.isPending ? StandIn(key) : found->second.region;
}

bool TextureAtlas::Delegate(const Picture& picture, int level, Variant variant) {
  if (!crew || picture.LongerSide() * TexelsPerUnit(level) < kLargeTexels) return false;
  auto shared = picture.weak_from_this().lock();
  if (!shared) return false;
  crew->Add({std::move(shared), TexelsPerUnit(level), level, static_cast<int>(variant)});
  return true;
}

const TextureAtlas::Region& TextureAtlas::StandIn(const Key& wanted) {
  for (int step = 1; step <= kStandInLevels; ++step) {
    for (const int level : {wanted.level + step, wanted.level - step}) {
      const auto found = entries.find({wanted.picture, level, wanted.variant});
      if (found == entries.end() || found->second.isPending) continue;
      found->second.lastFrame = frame;
      return found->second.region;
    }
  }
  static const Region kNothing;
  return kNothing;
}

void TextureAtlas::TakeFinished() {
  for (size_t texels = kTexelsAFrame; crew && texels > 0;) {
    if (!arrival) {
      std::optional<PictureCrew::Job> job = crew->TakeFinished();
      if (!job) return;
      if (job->failure) std::rethrow_exception(job->failure);
      const auto variant = static_cast<Variant>(job->variant);
      arrival = std::make_unique<Copy>(Stored({job->picture->id, job->level, variant}, std::move(job->raster)));
    }
    if (Continue(*arrival, texels)) arrival.reset();
  }
}

TextureAtlas::Copy TextureAtlas::Stored(const Key& key, Picture::Raster raster) {
  auto& [bitmap, area] = raster;
  if (bitmap.pixels.empty()) return {key, {}, nullptr, 0, {}, {}};
  if (key.variant == Variant::Grey) Rasteriser::MakeGrey(bitmap);
  if (key.variant == Variant::Silhouette) Rasteriser::MakeSilhouette(bitmap);

  const auto [page, cell] = Allocate(bitmap.width + 2 * kPadding, bitmap.height + 2 * kPadding);
  const PixelBox target{cell.left + kPadding, cell.top + kPadding, cell.right - kPadding, cell.bottom - kPadding};
  const Vec2 texelsPerUnit(bitmap.width / area.width, bitmap.height / area.height);
  const Vec2 uvScale = Vec2(texelsPerUnit.x, -texelsPerUnit.y) / float{kPageSize};
  const Vec2 uvOrigin = Vec2(target.left, target.bottom) / float{kPageSize} - Vec2(area.x, area.y) * uvScale;
  const Region region{page, area, (kPadding - 0.5f) / texelsPerUnit, uvOrigin, uvScale};
  const Pixel* source = bitmap.pixels.data();
  return {key, {region, cell}, source, bitmap.width, target, std::move(raster)};
}
