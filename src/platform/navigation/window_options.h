#pragma once

#include <concepts>
#include <string>
#include <string_view>

#include "platform/data/enum.h"

ENUM(PoolingPolicy, UseSettings, EnablePooling, DisablePooling)

/// Which window to show, and how. A key alone gives the usual way.
struct WindowOptions {
  template <std::convertible_to<std::string_view> Key>
  WindowOptions(const Key& key, bool playAnimation = true, bool loadAsync = true,
                PoolingPolicy pooling = PoolingPolicy::UseSettings)
      : key(std::string_view(key)), playAnimation(playAnimation), loadAsync(loadAsync), pooling(pooling) {}

  std::string key;
  bool playAnimation;
  /// Lets the template's first load take a frame.
  bool loadAsync;
  PoolingPolicy pooling;
};
