#pragma once

#include <span>

#include "platform/draw/draw_list.h"

/// All work that touches every pixel, for screenshots and for machines without a GPU. SDL's own software triangles are
/// unfiltered and too slow for a battle. This file is optimised in every build (cmake/generate/drawing.cmake).
namespace Rasteriser {

/// The texture pages of a draw list: squares of `size` texels in rows `pitch` apart, with a spare row below.
struct Textures {
  std::span<const Pixel* const> pages;
  int size;
  int pitch;
};

/// Draws `list` with bilinear filtering. The bytes do not depend on how many threads share the work.
void Draw(const DrawList& list, const Textures& textures, Bitmap& target);
/// Lets go of the room that the busiest list took.
void ReleaseBuffer();

void Premultiply(Bitmap& bitmap);
void MakeGrey(Bitmap& bitmap);
/// White in the shape of the picture.
void MakeSilhouette(Bitmap& bitmap);
/// The smallest box around the pixels that are not clear.
PixelBox InkBox(const Bitmap& bitmap);

}  // namespace Rasteriser
