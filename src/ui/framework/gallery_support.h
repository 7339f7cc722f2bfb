#pragma once

#include "config/core/config_utils.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/playtest.h"
#include "ui/framework/navigation/screen_navigator.h"

/// Pictures of the gallery that need the game's tables, but no boot.
namespace GalleryWithTables {

inline Gallery::Entry& Add(Gallery& gallery, std::string name, std::function<void()> show) {
  return gallery.Add(std::move(name), [show](Playtest& playtest) {
    const Task<> tables = ConfigUtils::IsDonePreload() ? Task<>() : ConfigUtils::PreLoadFirst();
    playtest.RunUntil([&] { return tables.IsDone(); });
    show();
  });
}

/// The picture is named after the window, and then `variant`.
inline void AddWindow(Gallery& gallery, const std::string& key, std::function<Args()> sample,
                      const std::string& variant = {}) {
  Add(gallery, key + variant, [=] { ScreenNavigator::Instance()->Open(key, sample()).Forget(); });
}

}  // namespace GalleryWithTables
