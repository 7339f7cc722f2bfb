#pragma once

#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "platform/draw/picture.h"

/// One drawing from an SVG file. See docs/drawing.md for the `data-` attributes.
class SvgPicture : public Picture {
 public:
  struct Source {
    std::string origin;  // for errors
    std::string markup;  // with the definitions that it may use
    Rect canvas;         // the file's viewBox. Like `pivot` and `box`, it is y down
    Vec2 pivot{0, 0};
    std::optional<Rect> box;  // the ink's, when not given
    Vec2 border{0, 0};
    float pixelsPerUnit = 32;
    float maxTexels = 2048;
  };

  /// The file as a whole under the name "", and each of its outermost elements that has an id.
  static std::map<std::string, Source> Parse(std::string_view text, const std::string& origin);

  explicit SvgPicture(Source source);

  /// Around the pivot, y up. Measured by whichever thread asks first.
  const Rect& Bounds() const;
  /// Only ever in the frame that loaded it and the next three, and in a window. What can be left out of them then holds
  /// up none.
  bool IsBeingMeasured() const;
  Raster Rasterise(float texelsPerUnit) const override;
  float Resolution(float pixelsPerUnit) const override;
  float LongerSide() const override { return std::max(Bounds().width, Bounds().height); }

  /// The copy with some colours replaced, made once for each palette.
  std::shared_ptr<const SvgPicture> Recoloured(const std::map<std::string, std::string>& palette) const;

  const Source source;

 private:
  /// Taken by whoever asks first. A drawing and its recoloured copies share it.
  struct Measure {
    const int64_t loadedIn;  // frame
    std::once_flag isTaken;
    std::atomic<bool> isKnown = false;
    Rect bounds;
  };

  SvgPicture(Source source, std::shared_ptr<Measure> measure)
      : source(std::move(source)), measure(std::move(measure)) {}

  Bitmap Render(const Rect& box, int width, int height) const;
  Rect InkWithin(const Rect& box) const;
  Rect TakeMeasure() const;

  const std::shared_ptr<Measure> measure;
  mutable std::map<std::map<std::string, std::string>, std::shared_ptr<const SvgPicture>> recoloured;
};
