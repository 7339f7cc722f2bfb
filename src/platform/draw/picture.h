#pragma once

#include <cstdint>
#include <memory>

#include "platform/draw/draw_list.h"
#include "platform/math/rect.h"

/// Something drawn from outlines, that the texture atlas can have at any resolution: an SVG or a glyph.
class Picture : public std::enable_shared_from_this<Picture> {
 public:
  struct Raster {
    Bitmap bitmap;
    Rect area;  // what the bitmap covers, in the picture's units
  };

  Picture();
  Picture(const Picture&) = delete;
  virtual ~Picture() = default;

  /// On any thread, once `Resolution` has been asked for.
  virtual Raster Rasterise(float texelsPerUnit) const = 0;
  /// The resolution worth having for showing it at `pixelsPerUnit`.
  virtual float Resolution(float pixelsPerUnit) const = 0;
  /// In its own units; 0 for one that is always quick to rasterise.
  virtual float LongerSide() const { return 0; }

  const uint64_t id;  // unlike an address, never used again
};
