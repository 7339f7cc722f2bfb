#pragma once

#include <cstdint>

#include "platform/draw/draw_list.h"
#include "platform/math/rect.h"

/// Something drawn from outlines, that the texture atlas can have at any resolution: an SVG or a glyph.
class Picture {
 public:
  struct Raster {
    Bitmap bitmap;
    Rect area;  // what the bitmap covers, in the picture's units
  };

  Picture();
  Picture(const Picture&) = delete;
  virtual ~Picture() = default;

  virtual Raster Rasterise(float texelsPerUnit) const = 0;
  /// The resolution worth having for showing it at `pixelsPerUnit`.
  virtual float Resolution(float pixelsPerUnit) const = 0;

  const uint64_t id;  // unlike an address, never used again
};
