#include "platform/draw/rasteriser.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <condition_variable>
#include <cstring>
#include <functional>
#include <mutex>
#include <thread>

#include "platform/core/global.h"

namespace {

// The compiler's portable vectors: a lane for each channel of one pixel, or of two.
using Bytes = uint8_t __attribute__((ext_vector_type(4)));
using BytePair = uint8_t __attribute__((ext_vector_type(8)));
using Channels = uint16_t __attribute__((ext_vector_type(4)));
using ChannelPair = uint16_t __attribute__((ext_vector_type(8)));
using Ints = int32_t __attribute__((ext_vector_type(4)));
using Floats = float __attribute__((ext_vector_type(4)));

constexpr int kBandHeight = 24;  // rows that one thread draws at a time; they stay in its cache
constexpr unsigned kMaxThreads = 8;
constexpr Pixel kOpaqueWhite = 0xffffffff;

Channels Unpack(Pixel pixel) { return __builtin_convertvector(__builtin_bit_cast(Bytes, pixel), Channels); }
Pixel Pack(Channels channels) { return __builtin_bit_cast(Pixel, __builtin_convertvector(channels, Bytes)); }
Floats ToFloats(Pixel pixel) { return __builtin_convertvector(Unpack(pixel), Floats); }

Channels ToChannels(Floats color) {
  const Floats clamped = __builtin_elementwise_min(__builtin_elementwise_max(color + 0.5f, Floats(0)), Floats(255));
  return __builtin_convertvector(__builtin_convertvector(clamped, Ints), Channels);
}

/// a * b / 255, rounded.
template <class Lanes>
Lanes Multiply(Lanes a, Lanes b) {
  const Lanes product = a * b + 128;
  return (product + (product >> 8)) >> 8;
}

template <class Lanes>
Lanes Over(Lanes source, Lanes sourceAlpha, Lanes destination) {
  return __builtin_elementwise_min(source + Multiply(destination, 255 - sourceAlpha), Lanes(255));
}

void Compose(Channels source, Pixel& destination) {
  destination = Pack(Over(source, source.wwww, Unpack(destination)));
}

uint64_t LoadPair(const Pixel* pixels) {
  uint64_t pair;
  std::memcpy(&pair, pixels, sizeof pair);
  return pair;
}

ChannelPair UnpackPair(uint64_t pair) {
  return __builtin_convertvector(__builtin_bit_cast(BytePair, pair), ChannelPair);
}

ChannelPair Join(Channels first, Channels second) {
  return __builtin_shufflevector(first, second, 0, 1, 2, 3, 4, 5, 6, 7);
}

/// From `a` at a share of 0 to `b` at 256. What overflows on the way cancels out.
ChannelPair Mix(ChannelPair a, ChannelPair b, ChannelPair share) { return ((a << 8) + (b - a) * share) >> 8; }

void ComposePair(ChannelPair source, Pixel* destination) {
  const ChannelPair over = Over(source, source.s33337777, UnpackPair(LoadPair(destination)));
  const BytePair pair = __builtin_convertvector(over, BytePair);
  std::memcpy(destination, &pair, sizeof pair);
}

/// A value that changes evenly across a triangle.
template <class T>
struct Plane {
  T atFirst, perX, perY;
  T At(float dx, float dy) const { return atFirst + perX * dx + perY * dy; }
};

/// An edge from its upper end. Two triangles that share it compute the same crossings, so they meet without a seam.
struct Edge {
  double x, y, slope;

  Edge() = default;
  Edge(const DrawList::Vertex& from, const DrawList::Vertex& to)
      : x(from.x), y(from.y), slope(to.y > from.y ? (double{to.x} - from.x) / (double{to.y} - from.y) : 0) {}
  double At(double row) const { return x + (row - y) * slope; }
};

/// The first pixel whose centre is at or after `position`, within the limits.
int FirstPixel(double position, int low, int high) {
  const double clamped = std::min(std::max(position - 0.5, double(low)), double(high));
  const int whole = static_cast<int>(clamped);
  return whole + (whole < clamped);
}

struct Triangle {
  PixelBox box;
  Edge tall, upper, lower;
  Plane<Floats> color;
  Plane<float> u, v;    // in texels
  const Pixel* texels;  // null when it is plain
  bool flatRows;        // the colour does not change along a row
};

/// Kept from frame to frame, or a busy one would ask the system for megabytes each time.
struct FrameBuffer {
  std::vector<Triangle> triangles;
  std::vector<std::vector<const Triangle*>> bands;  // of rows, with the triangles that touch them
};

/// Threads that share each frame's work. One that wakes up late finds nothing left to do, and nobody waits for it.
class Helpers {
 public:
  Helpers() {
    const unsigned count = std::min(std::thread::hardware_concurrency(), kMaxThreads);
    for (unsigned i = 1; i < count; ++i) threads.emplace_back([this] { Help(); });
  }
  ~Helpers() {
    {
      const std::scoped_lock lock(mutex);
      isClosing = true;
    }
    wake.notify_all();
  }

  /// Calls `newWork` for every number below `count`, and returns when all calls have.
  void Share(size_t count, const std::function<void(size_t)>& newWork) {
    {
      const std::scoped_lock lock(mutex);
      work = &newWork;
      left = count;
    }
    wake.notify_all();
    std::unique_lock lock(mutex);
    WorkOn(lock);
    done.wait(lock, [this] { return busy == 0; });
  }

 private:
  void Help() {
    std::unique_lock lock(mutex);
    for (;;) {
      wake.wait(lock, [this] { return isClosing || left > 0; });
      if (isClosing) return;
      WorkOn(lock);
    }
  }

  void WorkOn(std::unique_lock<std::mutex>& lock) {
    while (left > 0) {
      const size_t number = --left;
      ++busy;
      lock.unlock();
      (*work)(number);
      lock.lock();
      --busy;
    }
    if (busy == 0) done.notify_one();
  }

  std::mutex mutex;
  std::condition_variable wake, done;
  const std::function<void(size_t)>* work = nullptr;
  size_t left = 0;
  int busy = 0;
  bool isClosing = false;
  std::vector<std::jthread> threads;  // the last member, so that they end first
};

void FillFlat(Pixel* out, int count, Channels color) {
  if (color.w == 255) {
    std::fill_n(out, count, Pack(color));
    return;
  }
  for (; count >= 2; count -= 2, out += 2) ComposePair(Join(color, color), out);
  if (count > 0) Compose(color, *out);
}

/// The four texels around a point of a texture.
struct Footprint {
  uint64_t above, below;
  uint16_t right, down;  // how far between them the point lies, of 256

  bool IsClear() const { return (above | below) == 0; }
  bool IsOneOpaqueColor() const { return above == below && above >> 32 == Pixel(above) && above >> 56 == 255; }
  /// The left and the right column, at the point's height.
  ChannelPair Columns() const { return Mix(UnpackPair(above), UnpackPair(below), ChannelPair(down)); }
};

/// Texture coordinates along a row, with 16 bits of fraction.
struct Walk {
  const Pixel* texels;
  int pitch;
  int u, v, du, dv;

  Footprint Next() {
    const Pixel* texel = texels + (v >> 16) * pitch + (u >> 16);
    const Footprint footprint{LoadPair(texel), LoadPair(texel + pitch), uint8_t(u >> 8), uint8_t(v >> 8)};
    u += du;
    v += dv;
    return footprint;
  }
};

ChannelPair Filter(const Footprint& a, const Footprint& b) {
  const ChannelPair ofA = a.Columns(), ofB = b.Columns();
  return Mix(Join(ofA.lo, ofB.lo), Join(ofA.hi, ofB.hi), Join(Channels(a.right), Channels(b.right)));
}

/// Two pixels at a time, which fills a vector register. `shade` colours the texels for `out[i]` and the next. With
/// `kUntinted`, opaque texels go straight to the target.
template <bool kUntinted, class Shade>
void FillTextured(Pixel* out, int count, Walk walk, Shade shade) {
  int i = 0;
  for (; i + 1 < count; i += 2) {
    const Footprint a = walk.Next(), b = walk.Next();
    if (a.IsClear() && b.IsClear()) continue;
    // Vector art is mostly flat colour, which needs no filtering.
    if (kUntinted && a.IsOneOpaqueColor() && b.IsOneOpaqueColor()) {
      out[i] = Pixel(a.above);
      out[i + 1] = Pixel(b.above);
    } else {
      ComposePair(shade(Filter(a, b), i), out + i);
    }
  }
  if (i == count) return;
  if (const Footprint last = walk.Next(); !last.IsClear()) Compose(shade(Filter(last, last), i).lo, out[i]);
}

void FillRow(const Triangle& t, const Rasteriser::Textures& textures, Pixel* out, int count, float dx, float dy) {
  const Floats color = t.color.At(dx, dy);
  const Channels flat = ToChannels(color);
  const auto colorAt = [&](int i) { return ToChannels(color + t.color.perX * float(i)); };
  if (!t.texels) {
    if (t.flatRows) return FillFlat(out, count, flat);
    for (int i = 0; i < count; ++i) Compose(colorAt(i), out[i]);
    return;
  }

  // With both ends of the row inside the page, so is everything between them.
  const auto fixed = [&](float texel) {
    return static_cast<int>(std::fmin(std::fmax(texel - 0.5f, 0.0f), textures.size - 1.0f) * 65536);
  };
  const int steps = std::max(count - 1, 1);
  const int u = fixed(t.u.At(dx, dy)), v = fixed(t.v.At(dx, dy));
  const Walk walk{t.texels,
                  textures.pitch,
                  u,
                  v,
                  (fixed(t.u.At(dx + steps, dy)) - u) / steps,
                  (fixed(t.v.At(dx + steps, dy)) - v) / steps};
  if (!t.flatRows) {
    FillTextured<false>(out, count, walk,
                        [&](ChannelPair texels, int i) { return Multiply(texels, Join(colorAt(i), colorAt(i + 1))); });
  } else if (Pack(flat) == kOpaqueWhite) {
    FillTextured<true>(out, count, walk, [](ChannelPair texels, int) { return texels; });
  } else {
    FillTextured<false>(out, count, walk,
                        [flat](ChannelPair texels, int) { return Multiply(texels, Join(flat, flat)); });
  }
}

void DrawRows(const Triangle& t, const Rasteriser::Textures& textures, Bitmap& target, int top, int bottom) {
  for (int y = std::max(top, t.box.top); y < std::min(bottom, t.box.bottom); ++y) {
    const double row = y + 0.5;
    const double a = t.tall.At(row), b = (row < t.lower.y ? t.upper : t.lower).At(row);
    const int left = FirstPixel(std::min(a, b), t.box.left, t.box.right);
    const int right = FirstPixel(std::max(a, b), t.box.left, t.box.right);
    if (left >= right) continue;
    FillRow(t, textures, target.pixels.data() + y * target.width + left, right - left, left + 0.5 - t.tall.x,
            row - t.tall.y);
  }
}

void AddTriangle(std::vector<Triangle>& triangles, DrawList::Vertex a, DrawList::Vertex b, DrawList::Vertex c,
                 const PixelBox& clip, const Pixel* texels, float textureSize) {
  if (b.y < a.y) std::swap(a, b);
  if (c.y < b.y) std::swap(b, c);
  if (b.y < a.y) std::swap(a, b);
  const float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
  if (!std::isfinite(area) || std::abs(area) < 1e-6f) return;
  const PixelBox box{
      FirstPixel(std::min({a.x, b.x, c.x}), clip.left, clip.right), FirstPixel(a.y, clip.top, clip.bottom),
      FirstPixel(std::max({a.x, b.x, c.x}), clip.left, clip.right), FirstPixel(c.y, clip.top, clip.bottom)};
  if (box.IsEmpty()) return;

  const auto plane = [&]<class T>(T atA, T atB, T atC) {
    return Plane<T>{atA, ((atB - atA) * (c.y - a.y) - (atC - atA) * (b.y - a.y)) / area,
                    ((atC - atA) * (b.x - a.x) - (atB - atA) * (c.x - a.x)) / area};
  };
  const Plane<Floats> color = plane(ToFloats(a.color), ToFloats(b.color), ToFloats(c.color));
  const bool plain = a.u == b.u && a.u == c.u && a.v == b.v && a.v == c.v;
  const Floats change = __builtin_elementwise_abs(color.perX) * float(box.right - box.left);
  triangles.push_back({box, Edge(a, c), Edge(a, b), Edge(b, c), color,
                       plane(a.u * textureSize, b.u * textureSize, c.u * textureSize),
                       plane(a.v * textureSize, b.v * textureSize, c.v * textureSize), plain ? nullptr : texels,
                       __builtin_reduce_max(change) < 0.5f});
}

}  // namespace

void Rasteriser::Draw(const DrawList& list, const Textures& textures, Bitmap& target) {
  target.width = list.width;
  target.height = list.height;
  target.pixels.resize(size_t(list.width) * list.height);

  auto& [triangles, bands] = Global<FrameBuffer>();
  triangles.clear();
  triangles.reserve(std::bit_ceil(list.indices.size() / 3));
  for (const DrawList::Batch& batch : list.batches) {
    for (int i = batch.firstIndex; i < batch.firstIndex + batch.indexCount; i += 3) {
      AddTriangle(triangles, list.vertices[list.indices[i]], list.vertices[list.indices[i + 1]],
                  list.vertices[list.indices[i + 2]], batch.clip, textures.pages[batch.page], textures.size);
    }
  }
  bands.resize((list.height + kBandHeight - 1) / kBandHeight);
  for (auto& band : bands) band.clear();
  for (const Triangle& triangle : triangles) {
    for (int band = triangle.box.top / kBandHeight; band * kBandHeight < triangle.box.bottom; ++band) {
      bands[band].push_back(&triangle);
    }
  }

  Global<Helpers>().Share(bands.size(), [&, &bands = bands](size_t band) {
    const int top = static_cast<int>(band) * kBandHeight, bottom = std::min(top + kBandHeight, list.height);
    std::fill_n(target.pixels.data() + top * list.width, (bottom - top) * list.width, list.background);
    for (const Triangle* triangle : bands[band]) DrawRows(*triangle, textures, target, top, bottom);
  });
}

void Rasteriser::ReleaseBuffer() { Global<FrameBuffer>() = {}; }

void Rasteriser::Premultiply(Bitmap& bitmap) {
  for (Pixel& pixel : bitmap.pixels) pixel = Pack(Multiply(Unpack(pixel | 0xff000000), Unpack(pixel).wwww));
}

void Rasteriser::MakeGrey(Bitmap& bitmap) {
  for (Pixel& pixel : bitmap.pixels) {
    const Channels color = Unpack(pixel);
    pixel = (pixel & 0xff000000) | ((color.x * 77 + color.y * 150 + color.z * 29) >> 8) * 0x010101;
  }
}

void Rasteriser::MakeSilhouette(Bitmap& bitmap) {
  for (Pixel& pixel : bitmap.pixels) pixel = (pixel >> 24) * 0x01010101;
}

PixelBox Rasteriser::InkBox(const Bitmap& bitmap) {
  PixelBox box{bitmap.width, bitmap.height, 0, 0};
  for (int y = 0; y < bitmap.height; ++y) {
    for (int x = 0; x < bitmap.width; ++x) {
      if (bitmap.pixels[y * bitmap.width + x] == 0) continue;
      box = {std::min(box.left, x), std::min(box.top, y), std::max(box.right, x + 1), y + 1};
    }
  }
  return box;
}
