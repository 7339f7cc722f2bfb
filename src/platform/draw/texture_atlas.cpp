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
constexpr int kRowsAhead = 256;      // 4 MB
constexpr float kLargeTexels = 128;  // along the longer side
constexpr int kStandInLevels = 6;    // up or down

uint64_t NextPictureId() {
  static std::atomic<uint64_t> last;
  return ++last;
}

Pixel* TexelAt(const TextureAtlas::Page& page, int x, int y) { return &page.texels[y * TextureAtlas::kPitch + x]; }

size_t TexelsIn(const PixelBox& box) { return size_t(box.right - box.left) * (box.bottom - box.top); }

}  // namespace

Picture::Picture() : id(NextPictureId()) {}

// Two levels double the scale: level 0 gives 1 texel per unit, level 1 about 1.41, level 2 gives 2
// and level -2 gives 0.5.
float TexelsPerUnit(int level) { return std::exp2(level / 2.0f); }

/// Texels on their way into the cell of an entry, which then takes the place of the one that is drawn till then.
struct TextureAtlas::Arrival {
  Key key;
  Entry entry;
  Picture::Raster raster;
  int row = 0;  // of the cell
};

TextureAtlas::TextureAtlas(PictureCrew* crew) : crew(crew), timeForNewOnes(kNewOnesAFrame) { AddPage(); }
TextureAtlas::~TextureAtlas() = default;

bool TextureAtlas::TakeOver(const TextureAtlas& old) {
  bool isComplete = true;
  // All get their places first, so that the crew can make the memory ready.
  for (const auto& [key, entry] : old.entries) {
    // `Place` stamps entries with `frame` and `Trim` moves it on, so this picks what `old` has
    // placed since its last `Trim`.
    if (entry.lastFrame != old.frame) continue;
    isComplete &= !entry.isPending;
    if (entry.isPending || entries.contains(key)) continue;
    const auto& [left, top, right, bottom] = entry.cell;
    Entry& copy = entries[key] = entry;
    copy.lastFrame = frame;
    if (entry.cell.IsEmpty()) continue;
    std::tie(copy.region.page, copy.cell) = Allocate(right - left, bottom - top);
    copy.isPending = true;
    uncopied.push_back(key);
  }
  if (crew && !crew->HasPopulated()) return false;
  for (size_t texels = kTexelsAFrame; !uncopied.empty(); uncopied.pop_back()) {
    if (texels == 0) return false;
    const auto copy = entries.find(uncopied.back());
    const auto source = old.entries.find(uncopied.back());
    texels -= std::min(texels, TexelsIn(copy->second.cell));
    if (source == old.entries.end() || source->second.isPending) {
      Drop(copy);
    } else {
      Copy(old, source->second, copy->second);
    }
  }
  return isComplete;
}

// The scale stays, so only the origin moves: a cell that lands 100 texels further right adds 100 /
// kPageSize to `uvOrigin.x`. The page has to be set again, because the source's region has
// overwritten it.
void TextureAtlas::Copy(const TextureAtlas& old, const Entry& source, Entry& copy) {
  const auto& [left, top, right, bottom] = source.cell;
  const PixelBox& cell = copy.cell;
  Page& page = pages[copy.region.page];
  for (int y = top; y < bottom; ++y) {
    std::copy_n(TexelAt(old.pages[source.region.page], left, y), right - left,
                TexelAt(page, cell.left, cell.top + y - top));
  }
  page.changed.push_back(cell);
  copy.region = source.region;
  copy.region.page = static_cast<int>(&page - pages.data());
  copy.region.uvOrigin += Vec2(cell.left - left, cell.top - top) / float{kPageSize};
  copy.isPending = false;
}

int TextureAtlas::AddPage() {
  const auto givenUp = std::ranges::find_if(pages, [](const Page& each) { return !each.texels; });
  Page& page = givenUp == pages.end() ? pages.emplace_back() : *givenUp;
  // Memory from calloc costs nothing until it is touched, and most of a page never is.
  page.texels.reset(static_cast<Pixel*>(std::calloc(size_t{kPitch} * (kPageSize + 1), sizeof(Pixel))), &std::free);
  if (!page.texels) throw std::bad_alloc();
  // Has to be the first cell of the page: the texels are written at 0, 0, and `kWhite` points 2
  // texels into this block of 4. It isn't counted in `pictures`, so a page with nothing else can
  // be given up.
  const PixelBox white = *page.space.Take(kWhiteBlock, kWhiteBlock);
  for (int y = 0; y < kWhiteBlock; ++y) std::fill_n(TexelAt(page, 0, y), kWhiteBlock, 0xffffffff);
  page.changed.push_back(white);
  PopulateBelow(page, white.bottom);
  return static_cast<int>(&page - pages.data());
}

// Works in steps of at least 128 rows, so that small cells don't each make a job. With 260 rows
// ready, nothing happens until a cell reaches down to row 132, as 132 + 256 = 260 + 128.
void TextureAtlas::PopulateBelow(Page& page, int bottom) {
  const int end = std::min(bottom + kRowsAhead, kPageSize);
  if (end < page.readyRows + kRowsAhead / 2) return;
  const std::span rows(TexelAt(page, 0, page.readyRows), (end - page.readyRows) * kPitch);
  if (crew) crew->Populate(page.texels, std::as_writable_bytes(rows));
  page.readyRows = end;
}

// Leaves up to 127 surplus rows alone, so that this and `PopulateBelow` don't undo each other's
// work. At a depth of 300, 556 rows are wanted: 1000 ready ones shrink to 556, but 600 stay.
void TextureAtlas::ReleaseRows() {
  for (Page& page : pages) {
    if (!page.texels) continue;
    const int wanted = std::min(page.space.Depth() + kRowsAhead, kPageSize);
    if (page.pictures == 0 && &page != &pages.front()) {
      // The emptied slot stays for `AddPage` to fill again; erasing it would shift the page
      // numbers in other regions.
      page = {};
    } else if (wanted + kRowsAhead / 2 <= page.readyRows) {
      const std::span rows(TexelAt(page, 0, wanted), (page.readyRows - wanted) * kPitch);
      Memory::Discard(std::as_writable_bytes(rows));
      page.readyRows = wanted;
    }
  }
}

void TextureAtlas::Trim(size_t budget) {
  const uint64_t ended = frame++;
  // Where frames are slow anyway, the pictures of a new screen would otherwise trickle in for seconds.
  const auto now = std::chrono::steady_clock::now();
  const auto restOfTheFrame = now - std::exchange(frameStart, now) - std::exchange(spentOnNewOnes, {});
  // A third of what the frame took besides new pictures: 100 ms with 10 spent on them allow 30 ms,
  // while 16 ms with 1 spent give 5, which is raised to 6.
  timeForNewOnes = std::clamp(restOfTheFrame / 3, kNewOnesAFrame, kNewOnesASlowFrame);
  ReleaseRows();
  if (texelsTaken <= budget) return;
  std::vector<Entries::iterator> unseen;
  for (auto each = entries.begin(); each != entries.end(); ++each) {
    // Pending entries stay, because `uncopied` and the crew's results are still looked up by their
    // keys.
    if (each->second.lastFrame != ended && !each->second.isPending) unseen.push_back(each);
  }
  // A room's old backdrop makes way for the next one, where hundreds of letters would leave as many gaps.
  std::ranges::sort(unseen, std::greater(),
                    [&](auto each) { return TexelsIn(each->second.cell) * (ended - each->second.lastFrame); });
  // Room times age decides: 512 x 512 texels unseen for 2 frames go before 32 x 32 unseen for 100.
  // Erasing one entry leaves the iterators to the others valid.
  for (const auto oldest : unseen) {
    if (texelsTaken <= budget) break;
    Drop(oldest);
  }
}

void TextureAtlas::Shed() {
  Trim(0);
  for (Page& page : pages) {
    if (!page.texels) continue;
    for (const auto& [top, bottom] : page.space.Gaps()) {
      const std::span rows(TexelAt(page, 0, top), (bottom - top) * kPitch);
      Memory::Discard(std::as_writable_bytes(rows));
    }
  }
}

void TextureAtlas::Drop(Entries::iterator entry) {
  if (const PixelBox& cell = entry->second.cell; !cell.IsEmpty()) {  // a blank picture has none
    Page& page = pages[entry->second.region.page];
    page.space.Free(cell);
    --page.pictures;
    texelsTaken -= TexelsIn(cell);
  }
  entries.erase(entry);
}

// Remembers the row, so that a later call goes on where the texels ran out. A bitmap 20 high has a
// cell of 24 rows: rows 2 to 21 take its lines, the others are only cleared.
bool TextureAtlas::Continue(Arrival& arrival, size_t& texels) {
  auto& [key, entry, raster, row] = arrival;
  const auto& [left, top, right, bottom] = entry.cell;
  const auto& [width, height, pixels] = raster.bitmap;
  for (; row < bottom - top; ++row) {
    if (texels == 0) return false;
    Pixel* target = TexelAt(pages[entry.region.page], left, top + row);
    // Another picture may have been here, and the edge must be clear.
    std::fill_n(target, right - left, 0);
    const int line = row - kPadding;
    if (line >= 0 && line < height) std::copy_n(&pixels[line * width], width, target + kPadding);
    texels -= std::min<size_t>(texels, width);
  }
  if (!entry.cell.IsEmpty()) pages[entry.region.page].changed.push_back(entry.cell);
  Entry& shown = entries[key];
  // The new entry isn't pending, so storing it ends the wait. The frame is carried over, or `Trim`
  // could drop a picture that was just asked for.
  entry.lastFrame = shown.lastFrame;
  shown = entry;
  return true;
}

std::pair<int, PixelBox> TextureAtlas::Allocate(int width, int height) {
  if (std::max(width, height) > kPageSize / 2 + 64) throw std::length_error("A picture is too large for the atlas");
  std::optional<PixelBox> cell;
  int page = 0;
  for (; page < std::ssize(pages); ++page) {
    if (pages[page].texels && (cell = pages[page].space.Take(width, height))) break;
  }
  if (!cell) {
    page = AddPage();
    cell = pages[page].space.Take(width, height);
  }
  PopulateBelow(pages[page], cell->bottom);
  ++pages[page].pictures;
  texelsTaken += TexelsIn(*cell);
  return {page, *cell};
}

const TextureAtlas::Region& TextureAtlas::Place(const Picture& picture, float pixelsPerUnit, Variant variant) {
  // Rounds up, so that texels are shrunk rather than enlarged: a resolution of 3 gives 3.16 and so
  // level 4, with 4 texels per unit. The 0.01 keeps a resolution of 2 at level 2 despite rounding
  // errors.
  const int level = static_cast<int>(std::ceil(2 * std::log2(picture.Resolution(pixelsPerUnit)) - 0.01f));
  const Key key{picture.id, level, variant};
  auto found = entries.find(key);
  if (found == entries.end()) {
    // A picture's turn then comes in the next frames, but a word that lacks letters would look broken.
    if (crew && spentOnNewOnes >= timeForNewOnes && picture.LongerSide() > 0) return StandIn(key);
    const auto start = std::chrono::steady_clock::now();
    if (Delegate(picture, level, variant)) {
      // The pending entry also keeps later calls from handing the same job to the crew again.
      entries[key].isPending = true;
    } else {
      Arrival arrival = Stored(key, picture.Rasterise(TexelsPerUnit(level)));
      size_t unlimited = SIZE_MAX;
      Continue(arrival, unlimited);
    }
    found = entries.find(key);
    spentOnNewOnes += std::chrono::steady_clock::now() - start;
  }
  found->second.lastFrame = frame;
  return found->second.isPending ? StandIn(key) : found->second.region;
}

bool TextureAtlas::Delegate(const Picture& picture, int level, Variant variant) {
  // Two units at 64 texels each make 128 and go to the crew; one level lower they make about 91
  // and are rasterised by the caller.
  if (!crew || picture.LongerSide() * TexelsPerUnit(level) < kLargeTexels) return false;
  auto shared = picture.weak_from_this().lock();
  if (!shared) return false;
  crew->Add({std::move(shared), TexelsPerUnit(level), level, static_cast<int>(variant)});
  return true;
}

// Tries the nearest levels first, and the finer of two equally near: for level 4 that is 5, 3, 6,
// 2 and so on to 10 and -2, a factor of 8 either way. Marking the one it finds as drawn keeps
// `Trim` from dropping it.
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

// A half-copied arrival waits in `arriving` for the next frame, and several small ones can share
// one frame's texels. Only a crew's job sets `arriving`, so `crew` isn't null inside the loop.
void TextureAtlas::TakeFinished() {
  size_t texels = kTexelsAFrame;
  while (arriving || (arriving = NextFinished())) {
    if (!crew->HasPopulated()) return;  // its place may be in new memory
    if (!Continue(*arriving, texels)) return;
    arriving.reset();
  }
}

void TextureAtlas::MarkChanged() {
  for (Page& page : pages) {
    if (page.texels) page.changed = {{0, 0, kPageSize, page.space.Depth()}};
  }
}

std::unique_ptr<TextureAtlas::Arrival> TextureAtlas::NextFinished() {
  while (std::optional<PictureCrew::Job> job = crew ? crew->TakeFinished() : std::nullopt) {
    if (job->failure) std::rethrow_exception(job->failure);
    const Key key{job->picture->id, job->level, static_cast<Variant>(job->variant)};
    const auto wanted = entries.find(key);
    // Otherwise it was the last scene's atlas that asked for it.
    if (wanted != entries.end() && wanted->second.isPending) {
      return std::make_unique<Arrival>(Stored(key, std::move(job->raster)));
    }
  }
  return {};
}

TextureAtlas::Arrival TextureAtlas::Stored(const Key& key, Picture::Raster raster) {
  auto& [bitmap, area] = raster;
  // A blank picture gets an entry without a cell, so that it isn't rasterised again each time.
  if (bitmap.pixels.empty()) return {key, {}, {}};
  if (key.variant == Variant::Grey) Rasteriser::MakeGrey(bitmap);
  if (key.variant == Variant::Silhouette) Rasteriser::MakeSilhouette(bitmap);

  const auto [page, cell] = Allocate(bitmap.width + 2 * kPadding, bitmap.height + 2 * kPadding);
  const Vec2 texelsPerUnit(bitmap.width / area.width, bitmap.height / area.height);
  // Rows run down while the picture's y runs up, hence the minus. The origin is chosen so that the
  // corner `area.x`, `area.y` falls on the bitmap's bottom left. At 4 texels per unit the margin
  // is 1.5 / 4 = 0.375 units, half a texel short of the cell's edge, so filtering stays inside the
  // cell.
  const Vec2 uvScale = Vec2(texelsPerUnit.x, -texelsPerUnit.y) / float{kPageSize};
  const Vec2 bottomLeft = Vec2(cell.left + kPadding, cell.bottom - kPadding) / float{kPageSize};
  const Vec2 uvOrigin = bottomLeft - Vec2(area.x, area.y) * uvScale;
  const Region region{page, area, (kPadding - 0.5f) / texelsPerUnit, uvOrigin, uvScale};
  return {key, {region, cell}, std::move(raster)};
}
