#pragma once

#include "platform/math/vector.h"

class Collider2D;

/// Random places in an area that a room marks out with a collider.
namespace Collider2DExtensions {

Vec2 GetRandomPointInBounds(Collider2D& boxCollider);
/// On the top edge, at least `offset` from either side.
Vec2 GetRandomTopPointInBounds(Collider2D& boxCollider, float offset = 0);

}  // namespace Collider2DExtensions
