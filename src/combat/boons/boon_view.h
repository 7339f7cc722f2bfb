#pragma once

#include <string>

#include "config/enums/item_types.h"

/// One row in a list of the boons and blessings that a hero holds.
struct BoonViewItemData {
  bool operator==(const BoonViewItemData&) const = default;

  // Names in the atlas "Boon".
  std::string icon;
  std::string background;

  int stack = 0;
  std::string title;
  std::string description;
  bool isDuo = false;
  bool isSuper = false;
  bool isRarity = false;  // a blessing, which has a rarity
  ItemRarity rarity{};
};
