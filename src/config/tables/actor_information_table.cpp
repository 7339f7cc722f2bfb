/*
 * Indexes the boss introductions by actor id for `HasActor`.
 */
#include "config/tables/actor_information_table.h"

REGISTER_TYPE(ActorInformationScriptableObject)

void ActorInformationScriptableObject::Init() { _cacheActor.Build(actorInformation, &ActorInformationData::actorId); }
