#pragma once

#include <string>

#include "platform/assets/asset_store.h"
#include "platform/assets/assets.h"
#include "platform/core/global.h"

/// A template of the test's own, in place of any that has the key.
inline void AddTemplate(const std::string& key, std::string json) {
  const std::string file =
      Assets::Exists(key) ? Assets::FileOf(key).substr(sizeof "assets") : "templates/" + key + ".json";
  Global<AssetStore>().Add(file, std::move(json));
}
