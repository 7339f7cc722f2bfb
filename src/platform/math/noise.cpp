/*
 * Passes both coordinates to GLM's two-dimensional Perlin noise, which keeps no state.
 */
#include "platform/math/noise.h"

#include <glm/gtc/noise.hpp>

float Math::PerlinNoise(float x, float y) { return glm::perlin(glm::vec2(x, y)); }
