/*
 * Shows draw lists in a window, with SDL's GPU renderer or with pixels rasterised on the
 * processor. `Create` picks the target once. `GpuTarget` first copies the atlas's changed boxes
 * into its textures and then draws the batches from them, while `SoftwareTarget` reads the atlas's
 * texels directly. A list whose size differs from the window's is drawn at its own size and then
 * stretched. `GpuTarget` reports trouble by throwing, which `GpuOrSoftwareTarget` answers by
 * dropping it and showing the same list in software.
 */
#include "platform/draw/window_target.h"

#include <filesystem>

#include "platform/core/log.h"
#include "platform/draw/rasteriser.h"
#include "platform/draw/surface.h"
#include "platform/draw/texture_atlas.h"

namespace {

SDL_Rect ToSdl(const PixelBox& box) { return {box.left, box.top, box.right - box.left, box.bottom - box.top}; }

/// OpenGL that is emulated on the processor is much slower than our rasteriser.
bool HasRealGpu() {
  // Asking OpenGL loads the emulator, which takes 50 MB for good, so it is asked only where the system has a device.
  const auto exists = [](const char* device) {
    // With an error code, a path that can't be read counts as absent instead of throwing.
    std::error_code unreadable;
    return std::filesystem::exists(device, unreadable);
  };
  if (std::ranges::none_of(std::array{"/dev/dri", "/dev/nvidiactl", "/dev/dxg"}, exists)) return false;

  SDL_Window* probe = SDL_CreateWindow("", 0, 0, 1, 1, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
  if (!probe) return false;
  bool real = false;
  if (SDL_GLContext context = SDL_GL_CreateContext(probe)) {
    constexpr unsigned kGlRenderer = 0x1F01;
    // Found through SDL, so nothing here has to link to OpenGL. Without the function or a name,
    // `real` stays false. The name has to be read while the context lives.
    const auto getString = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    if (const char* name = getString ? getString(kGlRenderer) : nullptr) {
      real = std::ranges::none_of(std::array{"llvmpipe", "softpipe", "Software"},
                                  [&](const char* emulator) { return std::strstr(name, emulator); });
    }
    SDL_GL_DeleteContext(context);
  }
  SDL_DestroyWindow(probe);
  return real;
}

class SoftwareTarget : public WindowTarget {
 public:
  explicit SoftwareTarget(SDL_Window* window) : window(window) {
    // SDL would hand our pixels to the emulated OpenGL. X can do without it, but Wayland can't.
    if (SDL_GetCurrentVideoDriver() == std::string_view("x11")) SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  }

  void Show(const DrawList& list, TextureAtlas& atlas) override {
    // Asked for in each frame, because SDL replaces the surface when the window changes its size.
    // SDL owns it.
    SDL_Surface* screen = SDL_GetWindowSurface(window);
    if (!screen) throw std::runtime_error(SDL_GetError());
    RasteriseFrame(list, atlas, frame);
    const Surface view = ViewOf(frame);
    if (view->w == screen->w && view->h == screen->h) {
      SDL_BlitSurface(view.get(), nullptr, screen, nullptr);
    } else {
      if (!converted || converted->w != view->w || converted->h != view->h ||
          converted->format->format != screen->format->format) {
        converted = OwnSurface(SDL_CreateRGBSurfaceWithFormat(0, view->w, view->h, 0, screen->format->format));
      }
      SDL_BlitSurface(view.get(), nullptr, converted.get(), nullptr);
      // This stretch needs both surfaces in one format, which is what `converted` is for, and it
      // takes only 32-bit pixels; where it refuses, the general blit steps in.
      if (SDL_SoftStretchLinear(converted.get(), nullptr, screen, nullptr) != 0) {
        SDL_BlitScaled(converted.get(), nullptr, screen, nullptr);
      }
    }
    SDL_UpdateWindowSurface(window);
  }

 private:
  SDL_Window* window;
  Bitmap frame;
  Surface converted{nullptr, &SDL_FreeSurface};  // the frame in the screen's format, when it has to be stretched
};

/// Throws when the GPU refuses. The atlas's textures are too large for some.
class GpuTarget : public WindowTarget {
 public:
  explicit GpuTarget(SDL_Window* window)
      : renderer(SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE),
                 &SDL_DestroyRenderer) {
    SDL_RendererInfo info{};
    if (!renderer || SDL_GetRendererInfo(renderer.get(), &info) != 0) throw std::runtime_error(SDL_GetError());
    // Throwing here still frees the renderer, as that member is complete already.
    if (!(info.flags & SDL_RENDERER_ACCELERATED)) throw std::runtime_error("SDL offers only its own rasteriser");
    Log::Info("Drawing with the GPU ({})", info.name);
  }

  void Show(const DrawList& list, TextureAtlas& atlas) override {
    Upload(atlas);
    SDL_Renderer* gpu = renderer.get();
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(gpu, &width, &height);
    const bool stretched = width != list.width || height != list.height;
    if (stretched) SDL_SetRenderTarget(gpu, Canvas(list.width, list.height));

    // Red is in the lowest byte: 0x332211 gives red 0x11, green 0x22 and blue 0x33.
    SDL_SetRenderDrawColor(gpu, list.background & 255, list.background >> 8 & 255, list.background >> 16 & 255, 255);
    SDL_RenderClear(gpu);
    for (const DrawList::Batch& batch : list.batches) {
      if (batch.indexCount == 0) continue;  // a fill has cut all of it away
      constexpr int kStride = sizeof(DrawList::Vertex);
      const SDL_Rect clip = ToSdl(batch.clip);
      const DrawList::Vertex& first = list.vertices.front();
      SDL_RenderSetClipRect(gpu, &clip);
      // Position, colour and texture coordinates come from the same array, one whole vertex apart.
      // The call gets all vertices, since a batch's indices count from the start of the list.
      SDL_RenderGeometryRaw(gpu, pages.at(batch.page).get(), &first.x, kStride,
                            reinterpret_cast<const SDL_Color*>(&first.color), kStride, &first.u, kStride,
                            static_cast<int>(list.vertices.size()), &list.indices[batch.firstIndex], batch.indexCount,
                            sizeof(int));
    }
    SDL_RenderSetClipRect(gpu, nullptr);

    if (stretched) {
      SDL_SetRenderTarget(gpu, nullptr);
      SDL_RenderCopy(gpu, canvas.get(), nullptr, nullptr);
    }
    SDL_RenderPresent(gpu);
  }

 private:
  using Texture = std::unique_ptr<SDL_Texture, decltype(&SDL_DestroyTexture)>;

  Texture CreateTexture(SDL_TextureAccess access, int width, int height) {
    Texture texture(SDL_CreateTexture(renderer.get(), SDL_PIXELFORMAT_ABGR8888, access, width, height),
                    &SDL_DestroyTexture);
    if (!texture) throw std::runtime_error(SDL_GetError());
    SDL_SetTextureScaleMode(texture.get(), SDL_ScaleModeLinear);
    return texture;
  }

  SDL_Texture* Canvas(int width, int height) {
    int oldWidth = 0, oldHeight = 0;
    if (canvas) SDL_QueryTexture(canvas.get(), nullptr, nullptr, &oldWidth, &oldHeight);
    // Without a canvas the old size is 0 x 0, so the first call makes one as well.
    if (oldWidth != width || oldHeight != height) canvas = CreateTexture(SDL_TEXTUREACCESS_TARGET, width, height);
    return canvas.get();
  }

  void Upload(TextureAtlas& atlas) {
    // Colours are already multiplied by their alpha, so the source is added whole:
    // half-transparent white, stored as 0.5 in all channels, gives 0.5 over black and not 0.25.
    const SDL_BlendMode premultiplied =
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    while (pages.size() < atlas.pages.size()) {
      pages.push_back(CreateTexture(SDL_TEXTUREACCESS_STATIC, TextureAtlas::kPageSize, TextureAtlas::kPageSize));
      SDL_SetTextureBlendMode(pages.back().get(), premultiplied);
    }
    for (size_t i = 0; i < atlas.pages.size(); ++i) {
      TextureAtlas::Page& page = atlas.pages[i];
      // Emptying the list sends a box only once. A page that was given up has an empty list, so
      // its missing texels aren't touched.
      for (const PixelBox& box : std::exchange(page.changed, {})) {
        const SDL_Rect rect = ToSdl(box);
        SDL_UpdateTexture(pages[i].get(), &rect, &page.texels[box.top * TextureAtlas::kPitch + box.left],
                          TextureAtlas::kPitch * sizeof(Pixel));
      }
    }
  }

  // Declared first and so destroyed last: the textures must go before their renderer.
  std::unique_ptr<SDL_Renderer, decltype(&SDL_DestroyRenderer)> renderer;
  std::vector<Texture> pages;
  Texture canvas{nullptr, &SDL_DestroyTexture};
};

/// Draws with the GPU until that fails, and from then on without.
class GpuOrSoftwareTarget : public WindowTarget {
 public:
  explicit GpuOrSoftwareTarget(SDL_Window* window) : software(window) {
    Try([&] { gpu = std::make_unique<GpuTarget>(window); });
    // SDL has made the window anew for it, without telling X the smallest size.
    int width = 0, height = 0;
    SDL_GetWindowMinimumSize(window, &width, &height);
    SDL_SetWindowMinimumSize(window, width, height);
  }

  // Both tests are needed: when the GPU fails in this frame, the list is drawn again in software.
  // Boxes that `Upload` has already taken are no loss, as the rasteriser reads the texels
  // themselves.
  void Show(const DrawList& list, TextureAtlas& atlas) override {
    if (gpu) Try([&] { gpu->Show(list, atlas); });
    if (!gpu) software.Show(list, atlas);
  }

 private:
  template <class Action>
  void Try(const Action& action) {
    try {
      action();
    } catch (const std::exception& error) {
      // The renderer must be gone before the software target asks for the window's surface, as SDL
      // doesn't allow both on one window. Nothing makes `gpu` again afterwards.
      gpu.reset();
      Log::Warning("Drawing without the GPU: {}", error.what());
    }
  }

  std::unique_ptr<GpuTarget> gpu;
  SoftwareTarget software;
};

}  // namespace

std::unique_ptr<WindowTarget> WindowTarget::Create(SDL_Window* window) {
  const char* wanted = SDL_GetHint(SDL_HINT_RENDER_DRIVER);
  // A hint other than "software" tries the GPU without the probe, even where OpenGL is emulated.
  if (wanted ? std::string_view(wanted) != "software" : HasRealGpu()) {
    return std::make_unique<GpuOrSoftwareTarget>(window);
  }
  Log::Info("Drawing without a GPU");
  return std::make_unique<SoftwareTarget>(window);
}

void RasteriseFrame(const DrawList& list, const TextureAtlas& atlas, Bitmap& target) {
  std::vector<const Pixel*> pages;
  // A page that was given up adds a null pointer, so that positions still match the page numbers
  // in the batches.
  for (const TextureAtlas::Page& page : atlas.pages) pages.push_back(page.texels.get());
  Rasteriser::Draw(list, {pages, TextureAtlas::kPageSize, TextureAtlas::kPitch}, target);
}
