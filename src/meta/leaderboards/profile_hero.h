#pragma once

#include "domain/records/user_models.h"
#include "platform/core/ref.h"
#include "platform/core/task.h"

class UIListSkeletonHero;

// A public profile may name heroes and gear that this build does not know. The usual ones stand in for them.

int KnownHero(int heroId);
int KnownEquipment(int key, EquipmentType slot);
/// Null without a piece in that slot.
const UserEquipmentModels* WornPiece(const UserModels& user, EquipmentType slot);
/// Has the player's hero stand there with his weapon.
Task<> ShowHeroOf(Ref<UIListSkeletonHero> figure, const UserModels& user);
