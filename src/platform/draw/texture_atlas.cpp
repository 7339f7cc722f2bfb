#include "platform/draw/texture_atlas.h"

#include <atomic>

#include "platform/core/memory.h"
#include "platform/draw/picture_crew.h"
#include "platform/draw/rasteriser.h"

namespace {

constexpr int kPadding = 2;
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

TextureAtlas::TextureAtlas(PictureCrew* crew) : crew(crew) { AddPage(); }

void TextureAtlas::AddPage() {
  constexpr int kWhiteBlock = 4;
  Page& page = pages.emplace_back();
  // Memory from calloc costs nothing until it is touched, and most of a page never is.
  page.texels.reset(static_cast<Pixel*>(std::calloc(size_t{kPitch} * (kPageSize + 1), sizeof(Pixel))));
  if (!page.texels) throw std::bad_alloc();
  for (int y = 0; y < kWhiteBlock; ++y) std::fill_n(TexelAt(page, 0, y), kWhiteBlock, 0xffffffff);
  page.changed.push_back({0, 0, kWhiteBlock, kWhiteBlock});
  freeTop = kWhiteBlock;
}

void TextureAtlas::Trim(size_t budget) {
  const uint64_t ended = frame++;
  // A frame that fills the budget by itself must not be moved over and over.
  if (texelsTaken <= std::max(budget, 2 * texelsKept)) return;
  std::erase_if(entries, [&](const auto& each) { return each.second.lastFrame != ended; });
  const std::vector<Page> old = std::exchange(pages, {});
  shelves.clear();
  texelsTaken = 0;
  AddPage();
  // Copying is many times quicker than rasterising again, which for a backdrop would drop frames.
  std::vector<std::vector<Move>> moves(old.size());
  for (auto& [key, entry] : entries) {
    if (entry.cell.IsEmpty()) continue;
    std::vector<Move>& fromItsPage = moves[entry.region.page];
    fromItsPage.push_back(Relocate(entry));
  }
  for (size_t page = 0; page < old.size(); ++page) Drain(old[page], moves[page]);
  texelsKept = texelsTaken;
}

TextureAtlas::Move TextureAtlas::Relocate(Entry& entry) {
  const PixelBox was = entry.cell;
  const auto [page, cell] = Allocate(was.right - was.left, was.bottom - was.top);
  entry.cell = cell;
  entry.region.page = page;
  entry.region.uvOrigin += Vec2(cell.left - was.left, cell.top - was.top) / float{kPageSize};
  return {was, page, cell};
}

// The old page shrinks as the new one fills. Holding both in full would be the peak of the whole game's memory.
void TextureAtlas::Drain(const Page& old, std::span<const Move> moves) {
  constexpr int kRows = 64;
  for (int top = 0; top < kPageSize; top += kRows) {
    for (const auto& [from, toPage, to] : moves) {
      for (int y = std::max(top, from.top); y < std::min(top + kRows, from.bottom); ++y) {
        std::copy_n(TexelAt(old, from.left, y), from.right - from.left,
                    TexelAt(pages[toPage], to.left, to.top + y - from.top));
      }
    }
    Memory::Discard(std::as_writable_bytes(std::span(TexelAt(old, 0, top), kRows * kPitch)));
  }
}

std::pair<int, PixelBox> TextureAtlas::Allocate(int width, int height) {
  if (width > kPageSize || height > kPageSize / 2 + 64) throw std::length_error("A picture is too large for the atlas");
  auto shelf = std::ranges::find_if(shelves, [&](const Shelf& s) {
    return s.height >= height && s.height <= height * 3 / 2 + 16 && s.used + width <= kPageSize;
  });
  if (shelf == shelves.end()) {
    const int shelfHeight = (height + 15) / 16 * 16;
    if (freeTop + shelfHeight > kPageSize) AddPage();
    shelf = shelves.insert(shelves.end(), {static_cast<int>(pages.size()) - 1, freeTop, shelfHeight, 0});
    freeTop += shelfHeight;
  }
  shelf->used += width;
  texelsTaken += size_t(width) * shelf->height;
  const PixelBox cell{shelf->used - width, shelf->top, shelf->used, shelf->top + height};
  pages[shelf->page].changed.push_back(cell);
  return {shelf->page, cell};
}

const TextureAtlas::Region& TextureAtlas::Place(const Picture& picture, float pixelsPerUnit, Variant variant) {
  const int level = static_cast<int>(std::ceil(2 * std::log2(picture.Resolution(pixelsPerUnit)) - 0.01f));
  const Key key{picture.id, level, variant};
  auto found = entries.find(key);
  if (found == entries.end()) {
    Entry entry;
    entry.isPending = Delegate(picture, level, variant);
    if (!entry.isPending) entry = Add(picture, level, variant);
    found = entries.emplace(key, std::move(entry)).first;
  }
  found->second.lastFrame = frame;
  if (!found->second.isPending) return found->second.region;
  Entry* standIn = FindStandIn(key);
  if (!standIn) return found->second.region;
  standIn->lastFrame = frame;
  return standIn->region;
}

bool TextureAtlas::Delegate(const Picture& picture, int level, Variant variant) {
  if (!crew || picture.LongerSide() * TexelsPerUnit(level) < kLargeTexels) return false;
  auto shared = picture.weak_from_this().lock();
  if (!shared) return false;
  crew->Add({std::move(shared), TexelsPerUnit(level), level, static_cast<int>(variant)});
  return true;
}

TextureAtlas::Entry* TextureAtlas::FindStandIn(const Key& wanted) {
  for (int step = 1; step <= kStandInLevels; ++step) {
    for (const int level : {wanted.level + step, wanted.level - step}) {
      const auto found = entries.find({wanted.picture, level, wanted.variant});
      if (found != entries.end() && !found->second.isPending) return &found->second;
    }
  }
  return nullptr;
}

void TextureAtlas::TakeFinished() {
  if (!crew) return;
  for (PictureCrew::Job& job : crew->TakeFinished()) {
    const auto variant = static_cast<Variant>(job.variant);
    const auto found = entries.find({job.picture->id, job.level, variant});
    if (found == entries.end() || !found->second.isPending) continue;  // nobody has drawn it since
    if (job.failure) std::rethrow_exception(job.failure);
    const uint64_t lastFrame = found->second.lastFrame;
    found->second = Store(std::move(job.raster), variant);
    found->second.lastFrame = lastFrame;
  }
}

TextureAtlas::Entry TextureAtlas::Add(const Picture& picture, int level, Variant variant) {
  return Store(picture.Rasterise(TexelsPerUnit(level)), variant);
}

TextureAtlas::Entry TextureAtlas::Store(Picture::Raster raster, Variant variant) {
  auto& [bitmap, area] = raster;
  if (bitmap.pixels.empty()) return {};
  if (variant == Variant::Grey) Rasteriser::MakeGrey(bitmap);
  if (variant == Variant::Silhouette) Rasteriser::MakeSilhouette(bitmap);

  const auto [page, cell] = Allocate(bitmap.width + 2 * kPadding, bitmap.height + 2 * kPadding);
  const int left = cell.left + kPadding, top = cell.top + kPadding;
  for (int y = 0; y < bitmap.height; ++y) {
    std::copy_n(&bitmap.pixels[y * bitmap.width], bitmap.width, TexelAt(pages[page], left, top + y));
  }

  const Vec2 texelsPerUnit(bitmap.width / area.width, bitmap.height / area.height);
  const Vec2 uvScale = Vec2(texelsPerUnit.x, -texelsPerUnit.y) / float{kPageSize};
  const Vec2 uvOrigin = Vec2(left, top + bitmap.height) / float{kPageSize} - Vec2(area.x, area.y) * uvScale;
  return {{page, area, (kPadding - 0.5f) / texelsPerUnit, uvOrigin, uvScale}, cell};
}
