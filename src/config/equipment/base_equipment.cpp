/*
 * Turns an equipment's perk references into runtime perks, position by position, so an index means
 * the same in both lists.
 */
#include "config/equipment/base_equipment.h"

REGISTER_TYPE(BaseEquipment)

std::vector<std::optional<PerkRuntime>> BaseEquipment::GetPerks() const {
  std::vector<std::optional<PerkRuntime>> runtimes;
  for (const EntityRef<Perk>& perk : perks) {
    runtimes.push_back(perk ? std::optional(PerkRuntime{.perkId = perk.key, .level = 1}) : std::nullopt);
  }
  return runtimes;
}
