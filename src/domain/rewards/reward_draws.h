#pragma once

#include <memory>
#include <vector>

#include "config/core/base_item.h"

class RuneState;
struct GachaMenuItemConfig;
enum class EquipmentType;
enum class GachaBoxType;

/// The keys of the runes of each shape, as `Global<RuneCache>()`. `Utils::InitRuneCache` fills it.
struct RuneCache {
  std::vector<int> RuneHexagonCache;
  std::vector<int> RuneCircleCache;
  std::vector<int> RuneSquareCache;
};

namespace Utils {

/// One roll of every box of the summon. A scripted opening takes the place of what was drawn.
ItemList GetRandomGacha(const GachaMenuItemConfig& menu, int season = 0);
/// A rune that nobody owns yet, of a rarity drawn from that summon's table.
std::shared_ptr<RuneState> GetRandomRune(GachaBoxType rarityMenu);
void InitRuneCache();

/// The player now owns equipment that only its owners can draw.
void HandleOnChangeDropOnlyIfYouOwn(EquipmentType type);
/// Has the summons build their rate tables afresh.
void Init();

}  // namespace Utils
