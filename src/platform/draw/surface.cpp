/*
 * Moves pixels between SDL surfaces and bitmaps.
 */
#include "platform/draw/surface.h"

#include "platform/draw/rasteriser.h"

Surface OwnSurface(SDL_Surface* surface) {
  if (!surface) throw std::runtime_error(SDL_GetError());
  return {surface, &SDL_FreeSurface};
}

Bitmap ToBitmap(SDL_Surface& surface) {
  Bitmap bitmap{surface.w, surface.h, std::vector<Pixel>(size_t(surface.w) * surface.h)};
  SDL_ConvertPixels(surface.w, surface.h, surface.format->format, surface.pixels, surface.pitch,
                    SDL_PIXELFORMAT_ABGR8888, bitmap.pixels.data(), surface.w * sizeof(Pixel));
  // SDL's conversion keeps the alpha straight, so the colours are multiplied by it here.
  Rasteriser::Premultiply(bitmap);
  return bitmap;
}

// SDL neither copies nor frees these pixels, so the bitmap must outlive the view. The format has
// no alpha channel, hence the need for an opaque bitmap.
Surface ViewOf(const Bitmap& bitmap) {
  return OwnSurface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Pixel*>(bitmap.pixels.data()), bitmap.width,
                                                       bitmap.height, 32, bitmap.width * sizeof(Pixel),
                                                       SDL_PIXELFORMAT_XBGR8888));
}
