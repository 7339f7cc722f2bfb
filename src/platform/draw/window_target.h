#pragma once

#include <memory>

#include "platform/draw/draw_list.h"

class TextureAtlas;
struct SDL_Window;

/// Puts draw lists into a window, stretched to fill it.
class WindowTarget {
 public:
  /// By the GPU if there is a real one, until it fails, else by the rasteriser. SDL_RENDER_DRIVER=software or =opengl
  /// decides instead.
  static std::unique_ptr<WindowTarget> Create(SDL_Window* window);

  virtual ~WindowTarget() = default;
  virtual void Show(const DrawList& list, TextureAtlas& atlas) = 0;
};

void RasteriseFrame(const DrawList& list, const TextureAtlas& atlas, Bitmap& target);
