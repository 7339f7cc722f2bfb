#pragma once

#include <SDL.h>

#include <memory>

#include "platform/draw/draw_list.h"

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

/// Takes over what an SDL call returned. Throws SDL's error when that is null.
Surface OwnSurface(SDL_Surface* surface);
/// A premultiplied copy.
Bitmap ToBitmap(SDL_Surface& surface);
/// Shares the pixels of an opaque bitmap, for reading.
Surface ViewOf(const Bitmap& bitmap);
