/*
 * Keeps the shared rune state, then passes the preset to `LoadAffix`.
 */
#include "combat/runes/base_rune_passive.h"

REGISTER_COMPONENT(BaseRunePassive)

void BaseRunePassive::Load(std::shared_ptr<RuneState> rune, const RarityAffixPreset& preset) {
  itemState = std::move(rune);
  LoadAffix(preset);
}
