/*
 * Stores the actor and looks up its `Character` on or beneath it.
 */
#include "combat/passives/passive.h"

#include "combat/actors/character.h"
#include "movement/body/character_actor.h"

void IPassive::SetOwner(const Ref<CharacterActor>& actor) {
  characterActor = actor;
  Agent = actor->GetComponentInChildren<Character>();
}
