#pragma once

#include <functional>
#include <memory>
#include <span>

#include "platform/math/vector.h"
#include "platform/physics/convex_shape.h"

/// Works out one step for the few bodies that are about to bump into something. It is handed them afresh at each step
/// and keeps nothing, so scale, size, layers and ignores can change at any time without a second copy going stale.
class ContactSolver {
 public:
  /// Surfaces further apart than this do not act on each other.
  static constexpr float kReach = 0.008f;

  struct Body {
    Vec2 position{0};
    Vec2 velocity{0};
    float spin = 0;           // radians per second
    float mass = 0;           // 0 for what cannot be pushed
    float inertia = 0;        // 0 for what cannot be turned
    float leastBounce = 0;    // slower impacts do not bounce
    bool continuous = false;  // cannot skip past other moving bodies either
    float turn = 0;           // radians turned in the step
  };

  struct Surface {
    int body = 0;  // index of its body
    std::span<const ConvexShape> shapes;
    float friction = 0;
    float bounciness = 0;
  };

  /// Takes the indices of two surfaces, as does a `BumpReport`.
  using CollisionRule = std::function<bool(int, int)>;
  using BumpReport = std::function<void(int, int)>;

  ContactSolver();
  ~ContactSolver();

  /// Moves `bodies` on by `seconds`.
  void Solve(std::span<Body> bodies, std::span<const Surface> surfaces, float seconds, const CollisionRule& collide,
             const BumpReport& bumped);

 private:
  class World;
  std::unique_ptr<World> world;
};
