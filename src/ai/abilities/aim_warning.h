#pragma once

#include <string_view>

#include "platform/math/vector.h"

class CharacterActor;

/// Turns the warning of that name the way in which an enemy is about to lunge.
void AimWarning(const CharacterActor& enemy, std::string_view name, Vec3 end);
