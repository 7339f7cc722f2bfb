/*
 * Carries what the new-world popup shows, and a callback that it runs on closing.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/draw/sprite.h"

class Boon;

/// The argument of "PopupNewMap".
struct MapUnlockData {
  int mapId = 0;
  Sprite mapIcon;
  std::string mapName;
  std::vector<std::shared_ptr<Boon>> boonUnlocked;
  std::function<void()> onClose;
};
