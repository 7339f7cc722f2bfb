#pragma once

#include "platform/assets/asset_store.h"
#include "platform/core/global.h"
#include "platform/draw/painter.h"
#include "platform/draw/rasteriser.h"
#include "platform/draw/renderer.h"
#include "platform/draw/screen.h"
#include "support/engine_test.h"

/// Draws on a small black screen and reads its pixels, y up.
class DrawTest : public EngineTest {
 protected:
  DrawTest() { Screen::SetSize(100, 100); }

  void AddAsset(std::string path, std::string text) { Global<AssetStore>().Add(std::move(path), std::move(text)); }

  void Shoot() { frame = Global<Renderer>().Capture(); }

  /// In screen pixels, over black.
  void Shoot(const std::function<void(Painter&)>& draw) {
    const Ref<SceneObject> owner = SceneObject::Create("Overlay");
    Global<Renderer>().overlay.Subscribe(owner.Get(), [&](Painter& painter) {
      painter.FillRect(painter.VisibleRect(), Color::kBlack);
      draw(painter);
    });
    Shoot();
    owner->DestroyNow();
  }

  /// 0xRRGGBB
  uint32_t At(int x, int y) const { return __builtin_bswap32(frame.At(x, frame.height - 1 - y)) >> 8; }

  /// The box around what differs from the top left corner, y up.
  Rect Ink() const {
    Bitmap ink = frame;
    for (Pixel& pixel : ink.pixels) pixel ^= frame.pixels[0];
    const PixelBox box = Rasteriser::InkBox(ink);
    return Rect::FromMinMax({box.left, frame.height - box.bottom}, {box.right, frame.height - box.top});
  }

  Bitmap frame;
};
