/*
 * Turns the scene into a draw list and passes it on to be shown or rasterised. Record does the
 * shared work of sizing the list, keeping the atlas in bounds and letting the world and then the
 * overlays paint. Present gives the result to the window, and Capture turns it into a bitmap in
 * software. After ReleaseCaches the old atlas goes on serving a window until its successor can
 * take over.
 */
#include "platform/draw/renderer.h"

#include <SDL_image.h>

#include "platform/draw/camera.h"
#include "platform/draw/drawable.h"
#include "platform/draw/picture_crew.h"
#include "platform/draw/rasteriser.h"
#include "platform/draw/screen.h"
#include "platform/draw/surface.h"
#include "platform/draw/texture_atlas.h"
#include "platform/draw/window_target.h"

namespace {

// Pictures are rasterised for the screen's size, so their budget follows it. A battle under a popup shows about three.
constexpr size_t kScreensInAtlas = 6;

}  // namespace

Renderer::Renderer() = default;
// Defined here because unique_ptr needs the complete types, which the header only declares.
// Members die in reverse order, so the crew outlives the atlases that point to it.
Renderer::~Renderer() = default;

void Renderer::SetWindow(SDL_Window* newWindow) {
  // The crew goes last, since both atlases were built with a plain pointer to it.
  window.reset();
  atlas.reset();  // a new window has none of its textures
  nextAtlas.reset();
  crew.reset();
  if (!newWindow) return;
  window = WindowTarget::Create(newWindow);
  crew = std::make_unique<PictureCrew>();
}

const DrawList& Renderer::Record() {
  if (!atlas) atlas = std::make_unique<TextureAtlas>(crew.get());
  // Moving from `nextAtlas` leaves it null, so the checks below already treat the new atlas as
  // settled.
  if (nextAtlas && nextAtlas->TakeOver(*atlas)) crew->Dispose(std::exchange(atlas, std::move(nextAtlas)));
  list.width = std::max(Math::ToInt(Screen::Width() * Screen::RenderScale()), 1);
  list.height = std::max(Math::ToInt(Screen::Height() * Screen::RenderScale()), 1);
  if (nextAtlas) {
    atlas->Shed();
  } else {
    // At 1280 x 720 and full scale the budget is 6 * 1280 * 720 = 5529600.
    atlas->Trim(kScreensInAtlas * list.width * list.height);
  }
  atlas->TakeFinished();
  list.background = std::bit_cast<Pixel>(Camera::MainBackground().WithAlpha(1).ToBytes());
  list.vertices.clear();
  list.indices.clear();
  list.batches.clear();

  // The painter gets the unscaled size: at a render scale of 0.5 it still works in 1280 x 720
  // while the list is 640 x 360.
  Painter painter(list, *atlas, Screen::Size());
  {
    // The scope ends the camera's transform before the overlays draw.
    const auto saved = painter.Save();
    painter.Apply(Camera::MainView());
    DrawWorld(painter);
  }
  overlay(painter);
  return list;
}

void Renderer::ReleaseCaches() {
  if (crew && atlas) {
    nextAtlas = std::make_unique<TextureAtlas>(crew.get());
  } else {
    atlas.reset();
  }
  list = {};
  Rasteriser::ReleaseBuffer();
}

void Renderer::Present() {
  if (!window) return;
  Record();
  window->Show(list, *atlas);
}

void Renderer::RestoreTextures() {
  if (atlas) atlas->MarkChanged();
}

const Bitmap& Renderer::Capture() {
  Record();
  RasteriseFrame(list, *atlas, captured);
  return captured;
}

void Renderer::SaveScreenshot(const std::filesystem::path& file) { SavePng(Capture(), file); }

void SavePng(const Bitmap& bitmap, const std::filesystem::path& file) {
  if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
  // RGB24 has no alpha channel, so the file is opaque whatever the bitmap holds.
  const Surface rgb = OwnSurface(SDL_ConvertSurfaceFormat(ViewOf(bitmap).get(), SDL_PIXELFORMAT_RGB24, 0));
  if (IMG_SavePNG(rgb.get(), file.c_str()) != 0) {
    throw std::runtime_error(fmt::format("Cannot write {}: {}", file.string(), SDL_GetError()));
  }
}
