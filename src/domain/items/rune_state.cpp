/*
 * Works out a rune's main stats, one for each base attribute of its definition, from its rarity,
 * star and affixes. `SetData` and `Fuse` change these inputs and then force `InitCache`, which
 * copies the affixes and asks `GetBaseStatLevel` for each amount. An attribute's position in the
 * definition is also its index in the stat table, so the two must keep the same order.
 */
#include "domain/items/rune_state.h"

#include "config/core/config_utils.h"
#include "config/runes/rune_table.h"
#include "platform/text/format.h"

REGISTER_TYPE(RuneState)

RuneState::RuneState(int key, int slot, int64_t quantity, int uniqueKey)
    : AffixedItem(key, quantity, ItemType::Rune), slotIndex(slot) {
  this->uniqueKey = uniqueKey;
}

std::shared_ptr<RuneState> RuneState::CreateItem(int key, ItemRarity rarity, int star) {
  auto rune = std::make_shared<RuneState>(key, -1, 1, -1);
  // Also builds the cache, so the rune has its stats on return.
  rune->SetData(rarity, star);
  return rune;
}

const RuneData* RuneState::Config() const {
  if (!_config) _config = ConfigUtils::GetDatabase<RunesScriptableObject>()->GetRune(DbKey);
  return _config;
}

const RuneData& RuneState::Definition() const {
  if (!Config()) detail::ThrowMissingRow(typeid(RuneData), ToText(DbKey));
  return *_config;
}

std::string RuneState::GetRarityAnalytics() const { return Format("{0}{1}", static_cast<int>(rarity), star); }

void RuneState::SetData(ItemRarity newRarity, int newStar) {
  rarity = newRarity;
  BranchType = static_cast<int>(newRarity);
  star = Promote = newStar;
  InitCache(true);
}

void RuneState::Fuse() {
  rarity = static_cast<ItemRarity>(static_cast<int>(rarity) + 1);
  InitCache(true);
}

void RuneState::InitCache(bool force) {
  if (HasCache() && !force) return;
  if (force) _config = nullptr;
  const RuneData& definition = Definition();
  CopyAffixesIfMissing(definition.RarityAffixIds);
  _mainAttribute.clear();
  for (int index = 0; const auto& attribute : definition.BaseAttributeIds) {
    // Passes false because the cache is being built right here; the affixes that the sum needs are
    // already copied.
    _mainAttribute.push_back(attribute->Clone(GetBaseStatLevel(index++, false)));
  }
}

float RuneState::GetBaseStatLevel(int index, bool isInit) {
  if (isInit) InitCache();
  const RuneData& definition = Definition();
  const RuneBaseStatRarity* row =
      ConfigUtils::GetDatabase<RunesScriptableObject>()->GetRuneStatRarity(definition.RuneType, rarity, star, index);
  if (!row) detail::ThrowMissingRow(typeid(RuneBaseStatRarity), fmt::format("{} {} {}", rarity, star, index));
  // Only affixes that target this same attribute count: a value of 50 with +5 and 20 % gives 5 +
  // 50 * 1.2 = 65.
  return SumAffixes(rarity, definition.BaseAttributeIds.at(index)->target).Over(static_cast<float>(row->value));
}
