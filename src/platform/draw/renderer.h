#pragma once

#include <filesystem>
#include <memory>

#include "platform/core/event.h"
#include "platform/draw/draw_list.h"

class Painter;
class PictureCrew;
class TextureAtlas;
class WindowTarget;
struct SDL_Window;

/// Draws frames at the size of the `Screen`: the world through the main camera, then the overlays.
/// There is one, `Global<Renderer>()`, and it costs nothing until a frame is asked for.
class Renderer {
 public:
  Renderer();
  ~Renderer();

  /// Raised after the world is drawn, with the painter in screen pixels. The UI draws here.
  Event<Painter&> overlay;

  /// Shows later frames in `window`, by the GPU if there is one. Pass null before the window is destroyed.
  void SetWindow(SDL_Window* window);
  /// Draws a frame to the window. It does not wait for the display: the host paces frames.
  void Present();
  /// For when the GPU may have lost its textures, as some do while the computer sleeps.
  void RestoreTextures();

  /// Draws a frame off screen. The same scene always gives the same bytes.
  const Bitmap& Capture();
  /// `Capture` to a PNG file. Throws when it cannot be written.
  void SaveScreenshot(const std::filesystem::path& file);

  /// Collects a frame's triangles without turning them into pixels.
  const DrawList& Record();
  /// Of the last frame.
  int DrawCalls() const { return static_cast<int>(list.batches.size()); }

  /// Lets go of the rasterised pictures, in a window of all but those on the screen, and of the room that the busiest
  /// frame took.
  void ReleaseCaches();

 private:
  DrawList list;
  Bitmap captured;
  std::unique_ptr<PictureCrew> crew;  // only a window has one: a screenshot must be complete
  std::unique_ptr<TextureAtlas> atlas;
  std::unique_ptr<TextureAtlas> nextAtlas;  // after a change of scene, until it has taken over
  std::unique_ptr<WindowTarget> window;
};

/// Throws when the file cannot be written.
void SavePng(const Bitmap& bitmap, const std::filesystem::path& file);
