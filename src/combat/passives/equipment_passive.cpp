/*
 * Gives the gear passive its owner and finishes at once.
 */
#include "combat/passives/equipment_passive.h"

#include "platform/data/fields.h"

REGISTER_COMPONENT(NullPassiveEquipment)

Task<> NullPassiveEquipment::Initialize(Ref<CharacterActor> actor) {
  SetOwner(actor);
  return {};
}
