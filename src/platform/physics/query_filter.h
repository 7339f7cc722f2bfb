#pragma once

#include "platform/physics/layer_mask.h"

/// What a cast or an overlap test sees. A layer mask alone will do for one.
struct QueryFilter {
  /// The layer that queries pass through unless they ask for it.
  static constexpr int kUnseenLayer = 2;

  LayerMask layers = ~LayerMask::Of(kUnseenLayer);
  bool hitsTriggers = true;
  bool hitsAtStart = true;  // whether a cast reports what it starts inside of, at distance 0

  QueryFilter() = default;
  QueryFilter(int64_t bits) : layers(bits) {}
  QueryFilter(LayerMask layers, bool hitsTriggers = true, bool hitsAtStart = true)
      : layers(layers), hitsTriggers(hitsTriggers), hitsAtStart(hitsAtStart) {}
};
