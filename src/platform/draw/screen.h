#pragma once

#include "platform/math/vector.h"

/// The surface that the game is shown on, in pixels from its bottom left. It needs no window: 1280 x 720 until the
/// host says otherwise.
namespace Screen {

int Width();
int Height();
Vec2 Size();
/// For the host, when the window opens or changes.
void SetSize(int width, int height);

/// The share of the screen's resolution that is drawn, for the quality setting. Layout and input do not notice it.
float RenderScale();
void SetRenderScale(float scale);

}  // namespace Screen
