#pragma once

namespace Math {

/// Classic Perlin noise: smooth, about [-1, 1], and 0 at whole coordinates.
float PerlinNoise(float x, float y);

}  // namespace Math
