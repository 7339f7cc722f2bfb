#pragma once

#include <cstdint>
#include <vector>

/// Red in the low byte, alpha in the high one, colours multiplied by alpha. Light with alpha 0 is simply added, so
/// glowing and ordinary sprites share a batch.
using Pixel = uint32_t;

/// Pixels in rows from the top.
struct Bitmap {
  int width = 0;
  int height = 0;
  std::vector<Pixel> pixels;

  Pixel At(int x, int y) const { return pixels.at(y * width + x); }
  bool operator==(const Bitmap&) const = default;
};

/// Pixels from the top left; `right` and `bottom` lie just outside.
struct PixelBox {
  int left = 0, top = 0, right = 0, bottom = 0;

  bool IsEmpty() const { return right <= left || bottom <= top; }
  bool operator==(const PixelBox&) const = default;
};

/// One frame as triangles, in pixels from the top left of the target.
struct DrawList {
  struct Vertex {
    float x, y;
    Pixel color;
    float u, v;  // 0 to 1 across an atlas page
  };

  /// One draw call.
  struct Batch {
    int page;
    PixelBox clip;
    int firstIndex;
    int indexCount;
  };

  int width = 0;
  int height = 0;
  Pixel background = 0;
  std::vector<Vertex> vertices;
  std::vector<int> indices;
  std::vector<Batch> batches;
};
