#pragma once

#include <functional>
#include <string_view>

#include "platform/core/ref.h"
#include "platform/math/vector.h"

class Character;
class Rental;
class SceneObject;

// Pooled shots that a `MotionHelper` carries to the wall, and whose `SpineDamageOnTouch` hurts on the way.

/// Has its hit box hurt by so many times the owner's attack. Without one it stays harmless, with a
/// warning that names it by `what`.
void ArmHitBox(const SceneObject& shot, const Ref<Character>& owner, float factor,
               std::string_view what = "This shock wave");

/// To the first wall that way, facing it. There it goes back to its pool, after `onArrival`. Without a wall it does so
/// at once.
void LaunchToWall(const Rental& shot, Vec2 direction, float speed, std::function<void()> onArrival = {});
