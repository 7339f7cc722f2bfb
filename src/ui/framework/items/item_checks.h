#pragma once

#include <functional>

class ItemState;
class RuneState;

/// What the marks on items ask of the upgrade and fuse rules, which lie in a higher layer. The app fills
/// `Global<ItemChecks>()`; until then no item bears those marks.
struct ItemChecks {
  std::function<bool(const ItemState&)> CanUpgrade = [](const ItemState&) { return false; };
  std::function<bool(const ItemState&)> HasFuseItem = [](const ItemState&) { return false; };
  std::function<bool(const RuneState&)> HasFuseItemRune = [](const RuneState&) { return false; };
};

namespace Utils {

/// Whether the player has yet to see it in its rarity. A copy made for display is never new.
bool IsNewItem(const ItemState& item);
bool IsNewItem(const RuneState& rune);

}  // namespace Utils
