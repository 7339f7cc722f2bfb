#pragma once

#include <unordered_map>
#include <vector>

#include "platform/core/event.h"
#include "platform/core/object.h"
#include "platform/physics/broad_phase.h"
#include "platform/physics/contact_solver.h"
#include "platform/physics/physics_2d.h"
#include "platform/physics/touch_tracker.h"

class Rigidbody2D;

/// Keeps the colliders and bodies that are switched on, steps them, and answers queries. The game uses it through
/// `Physics2D` and the components.
///
/// Most bodies touch nothing in a step: shots only trigger, and characters steer clear of walls by their own casts.
/// Those simply advance. The rest go to the solver, with whatever lies within their reach.
class PhysicsWorld2D : public Object {
 public:
  static PhysicsWorld2D& Get();

  PhysicsWorld2D();

  void Add(Collider2D& collider);
  void Remove(Collider2D& collider);
  void Add(Rigidbody2D& body);
  void Remove(Rigidbody2D& body);

  /// Each reads transforms and fields again.
  void Refresh(Collider2D& collider);
  void Refresh(Rigidbody2D& body);
  void RefreshAll();
  /// Refreshes everything if this frame has not done so yet, and otherwise what has been switched on since.
  void CatchUp();

  void Cast(const ConvexShape& shape, Vec2 direction, float distance, QueryFilter filter, Physics2D::Hits& hits);
  Physics2D::Colliders Overlap(const ConvexShape& shape, QueryFilter filter, size_t limit);

  Event<> beforeStep;
  Event<> afterStep;
  TouchTracker<Collider2D> touches;

 private:
  /// Two solids that may be in contact when the step ends.
  struct NearPair {
    Collider2D* first;
    Collider2D* second;
    Vec2 relativeVelocity;
    bool bumped;
  };

  void Step();
  bool LookAhead(Rigidbody2D& body, float seconds);
  void Solve(std::vector<Rigidbody2D*> engaged, float seconds);
  void Move(Rigidbody2D& body, Vec2 end, float turn);
  void NoteNear(Collider2D& a, Collider2D& b, bool bumped);
  void FindCollisions();
  void FindOverlaps(Collider2D& trigger);

  void Attach(Collider2D& collider, Rigidbody2D* body);
  Rigidbody2D* FindBodyAbove(const Collider2D& collider) const;
  void File(Collider2D& collider);
  /// The result of either lasts until the next call.
  const std::vector<Collider2D*>& Gather(const Rect& area, LayerMask layers, BroadPhase::Kinds kinds);
  const std::vector<Collider2D*>& GatherInOrder(const Rect& area, QueryFilter filter);

  std::vector<Collider2D*> colliders;  // in the order of their serials
  std::vector<Rigidbody2D*> bodies;
  std::unordered_map<const SceneObject*, Rigidbody2D*> bodyOfObject;
  uint64_t lastSerial = 0;
  uint64_t refreshedUpTo = 0;  // a serial
  int64_t refreshedInFrame = -1;

  BroadPhase broadPhase;
  ContactSolver solver;
  std::vector<NearPair> nearPairs;
  std::vector<Collider2D*> gathered;
};
