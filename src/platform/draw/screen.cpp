/*
 * Holds the screen's size and render scale in one global record that all these functions share.
 */
#include "platform/draw/screen.h"

#include "platform/core/global.h"

namespace {

struct ScreenState {
  int width = 1280;
  int height = 720;
  float renderScale = 1;
};

}  // namespace

int Screen::Width() { return Global<ScreenState>().width; }
int Screen::Height() { return Global<ScreenState>().height; }
Vec2 Screen::Size() { return {Width(), Height()}; }

void Screen::SetSize(int width, int height) {
  // Neither side falls below one pixel, so dividing by it is possible.
  Global<ScreenState>().width = std::max(width, 1);
  Global<ScreenState>().height = std::max(height, 1);
}

float Screen::RenderScale() { return Global<ScreenState>().renderScale; }
// 0 becomes 0.1 and 2 becomes 1.
void Screen::SetRenderScale(float scale) { Global<ScreenState>().renderScale = std::clamp(scale, 0.1f, 1.0f); }
