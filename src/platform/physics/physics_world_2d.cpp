/*
 * Steps two-dimensional bodies and colliders and answers casts and overlap tests. A step refreshes
 * the colliders from the scene, lets the bodies plan their velocities, sends those about to run
 * into something to the contact solver along with their neighbours, moves the others straight on,
 * and then collects collisions and overlaps for delivery. Serials are handed out in rising order:
 * they keep the collider list sorted, tell which colliders still need a refresh and settle ties in
 * query results. A serial of 0 marks a collider that is not in the world.
 */
#include "platform/physics/physics_world_2d.h"

#include "platform/core/clock.h"
#include "platform/core/frame_loop.h"
#include "platform/core/global.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_world_3d.h"
#include "platform/physics/rigidbody_2d.h"
#include "platform/scene/transform.h"

namespace {

// The extra half leaves some slack, so that shapes resting a full offset apart still count as
// touching.
constexpr float kContactDistance = 1.5f * Physics2D::kContactOffset;
static_assert(ContactSolver::kReach < Physics2D::kContactOffset, "The solver must leave resting characters alone");

constexpr float kLongestCast = 1e5f;    // Stands in for infinity, which the arithmetic cannot take.
constexpr float kRestingSpeed = 0.02f;  // Below this, what lies on something is still.
constexpr float kRestingSpin = 2;       // degrees per second
constexpr float kLeastBounceSpeed = 1;

bool Touch(const Rect& a, const Rect& b) {
  return a.x <= b.XMax() && b.x <= a.XMax() && a.y <= b.YMax() && b.y <= a.YMax();
}

// One box around both ends of the motion. On a diagonal it also covers corners that the shape
// never crosses, so it only narrows down candidates.
Rect Swept(const Rect& bounds, Vec2 motion) { return bounds.Union(bounds.Moved(motion)); }

bool AnyOverlap(std::span<const ConvexShape> shapes, std::span<const ConvexShape> others) {
  return std::ranges::any_of(shapes, [&](const ConvexShape& shape) {
    return std::ranges::any_of(others, [&](const auto& other) { return Shapes::Separate(shape, other).distance <= 0; });
  });
}

// The nearest impact over the pieces of a target; on a tie the earlier piece stays. Without
// `hitsAtStart`, a piece touched at distance 0 is passed over, but another piece farther on can
// still be hit.
std::optional<Impact> FirstImpact(const ConvexShape& shape, Vec2 direction, float distance,
                                  std::span<const ConvexShape> targets, bool hitsAtStart = true) {
  std::optional<Impact> first;
  for (const ConvexShape& target : targets) {
    const std::optional<Impact> impact = Shapes::Sweep(shape, direction, distance, target);
    if (impact && (hitsAtStart || impact->distance > 0) && (!first || impact->distance < first->distance))
      first = impact;
  }
  return first;
}

/// The share of `motion` after which the shapes, set off from `start`, come within `margin` of the targets.
std::optional<float> TimeOfImpact(std::span<const ConvexShape> shapes, Vec2 start, Vec2 motion, float margin,
                                  std::span<const ConvexShape> targets) {
  const float length = glm::length(motion);
  std::optional<float> first;
  for (const ConvexShape& shape : shapes) {
    // Growing the shape by the margin turns "comes within the margin" into a plain hit.
    const auto impact = FirstImpact(shape.Moved(start).Grown(margin), Math::Normalized(motion), length, targets);
    // An impact 0.5 along a motion of length 2 gives 0.25. A motion of no length gives 0 instead
    // of a division by zero.
    if (impact) first = std::min(first.value_or(1), length > 0 ? impact->distance / length : 0);
  }
  return first;
}

}  // namespace

PhysicsWorld2D& PhysicsWorld2D::Get() { return Global<PhysicsWorld2D>(); }

PhysicsWorld2D::PhysicsWorld2D() {
  // The Services phase leaves interpolating bodies somewhere between two steps. Show(1) puts them
  // back at the end of their last step before physics reads the transforms.
  FrameLoop::On(Phase::BeforePhysics).Subscribe(this, [this] {
    for (Rigidbody2D* body : bodies) body->Show(1);
  });
  FrameLoop::On(Phase::Physics).Subscribe(this, &PhysicsWorld2D::Step);
  FrameLoop::On(Phase::Services).Subscribe(this, [this] {
    for (Rigidbody2D* body : bodies) {
      if (body->interpolate) body->Show(Clock::PhysicsBlend());
    }
  });
}

// Keeping up with the scene

void PhysicsWorld2D::Add(Collider2D& collider) {
  // Appending with a rising serial keeps the list sorted, which the binary searches in Remove and
  // CatchUp rely on.
  collider.serial = ++lastSerial;
  colliders.push_back(&collider);
}

void PhysicsWorld2D::Remove(Collider2D& collider) {
  // Searching for serial 0 would find the first collider in the list and erase that one instead.
  if (collider.serial == 0) return;
  colliders.erase(std::ranges::lower_bound(colliders, collider.serial, {}, &Collider2D::Serial));
  broadPhase.Remove(collider.proxy);
  if (collider.body) std::erase(collider.body->colliders, &collider);
  // The serial is cleared before the touches end. If it is set again afterwards, the collider has
  // been added anew in the meantime and keeps its body.
  touches.EndTouchesOf(std::exchange(collider.serial, 0));
  if (collider.serial == 0) collider.body = nullptr;
}

void PhysicsWorld2D::Add(Rigidbody2D& body) {
  bodies.push_back(&body);
  bodyOfObject[&body.Owner()] = &body;
}

void PhysicsWorld2D::Remove(Rigidbody2D& body) {
  std::erase(bodies, &body);
  bodyOfObject.erase(&body.Owner());
  // These colliders have no body until a later Refresh searches the hierarchy for one again.
  for (Collider2D* collider : std::exchange(body.colliders, {})) collider->body = nullptr;
}

void PhysicsWorld2D::Refresh(Collider2D& collider) {
  // A collider outside the world is still measured, but it gets no body and no place in the broad
  // phase.
  if (collider.serial != 0) Attach(collider, FindBodyAbove(collider));
  collider.Measure();
  if (collider.serial != 0) File(collider);
}

void PhysicsWorld2D::Refresh(Rigidbody2D& body) {
  // Attachments stay as they are, so this suits a body that moved but not a collider that changed
  // its parent.
  for (Collider2D* collider : body.colliders) {
    collider->Measure();
    File(*collider);
  }
}

void PhysicsWorld2D::RefreshAll() {
  // Forgetting the frame makes CatchUp treat each collider as stale, even if a query has refreshed
  // them earlier in this frame.
  refreshedInFrame = -1;
  CatchUp();
}

void PhysicsWorld2D::CatchUp() {
  const int64_t frame = Clock::FrameCount();
  // The first call in a frame resets the mark to 0 and so refreshes the whole list. If the mark
  // then stands at 7 and two more colliders are added, the next call refreshes just serials 8 and
  // 9. The mark moves up before the loop, so a CatchUp reached from within a Refresh returns at
  // once.
  if (std::exchange(refreshedInFrame, frame) != frame) refreshedUpTo = 0;
  if (refreshedUpTo == lastSerial) return;
  const auto first =
      std::ranges::upper_bound(colliders, std::exchange(refreshedUpTo, lastSerial), {}, &Collider2D::Serial);
  for (Collider2D* collider : std::span(first, colliders.end())) Refresh(*collider);
}

void PhysicsWorld2D::Attach(Collider2D& collider, Rigidbody2D* body) {
  Rigidbody2D* old = collider.body.Get();
  if (old != body) {
    if (old) std::erase(old->colliders, &collider);
    collider.body = body;
  }
  // The list is searched even if the body is unchanged, so that a collider is entered once and a
  // missing entry is restored.
  if (body && std::ranges::find(body->colliders, &collider) == body->colliders.end())
    body->colliders.push_back(&collider);
}

Rigidbody2D* PhysicsWorld2D::FindBodyAbove(const Collider2D& collider) const {
  // The search starts at the collider's own object, so the nearest body wins. Null means that the
  // collider is scenery.
  for (const Transform* above = &collider.GetTransform(); above; above = above->Parent().Get()) {
    if (const auto entry = bodyOfObject.find(&above->Owner()); entry != bodyOfObject.end()) return entry->second;
  }
  return nullptr;
}

void PhysicsWorld2D::File(Collider2D& collider) {
  // The sum is not finite if either side is infinite or not a number. Without shapes the collider
  // is neither filed nor hit by the exact tests.
  if (!std::isfinite(collider.bounds.width + collider.bounds.height)) collider.shapes.clear();
  // A collider that only listens is not filed, so no other can find it. It does its own searching
  // in FindOverlaps.
  if (collider.listensOnly || collider.shapes.empty()) return broadPhase.Remove(collider.proxy);
  // The area reaches back along the last motion, so that a search during the step also finds a
  // collider that has sped past.
  broadPhase.Place(collider.proxy, collider, collider.Layer(), collider.isTrigger,
                   Swept(collider.bounds, -collider.motion), collider.motion);
}

// Queries

const std::vector<Collider2D*>& PhysicsWorld2D::Gather(const Rect& area, LayerMask layers, BroadPhase::Kinds kinds) {
  gathered.clear();
  if (!std::isfinite(area.width + area.height)) return gathered;
  broadPhase.Gather(area, layers, kinds, gathered);
  std::erase_if(gathered, [&](const Collider2D* collider) {
    // This goes by the current motion, which may already be cleared while the filed area still
    // covers the old path.
    return !Touch(area, Swept(collider->bounds, -collider->motion)) || !collider->IsInPlay();
  });
  return gathered;
}

const std::vector<Collider2D*>& PhysicsWorld2D::GatherInOrder(const Rect& area, QueryFilter filter) {
  CatchUp();
  Gather(area, filter.layers, filter.hitsTriggers ? BroadPhase::kBoth : BroadPhase::kSolids);
  // Sorting by serial makes the results independent of the order in which the broad phase yields
  // them.
  std::ranges::sort(gathered, {}, &Collider2D::serial);
  return gathered;
}

void PhysicsWorld2D::Cast(const ConvexShape& shape, Vec2 direction, float distance, QueryFilter filter,
                          Physics2D::Hits& hits) {
  hits.clear();
  direction = Math::Normalized(direction);
  distance = Math::Clamp(distance, 0, kLongestCast);
  for (Collider2D* collider : GatherInOrder(Swept(shape.GetBounds(), direction * distance), filter)) {
    const auto impact = FirstImpact(shape, direction, distance, collider->shapes, filter.hitsAtStart);
    if (!impact) continue;
    // Inserting behind equal distances keeps ties in the order of their serials.
    const auto place = std::ranges::upper_bound(hits, impact->distance, {}, &RaycastHit2D::distance);
    hits.insert(place, {collider, impact->point, impact->normal, impact->distance});
  }
}

Physics2D::Colliders PhysicsWorld2D::Overlap(const ConvexShape& shape, QueryFilter filter, size_t limit) {
  // A circle of radius 0 serves as a point from which to rank what was found by its distance to
  // the middle of the shape.
  const ConvexShape middle = ConvexShape::Circle(shape.GetBounds().Center(), 0);
  std::vector<std::pair<float, Collider2D*>> found;
  for (Collider2D* collider : GatherInOrder(shape.GetBounds(), filter)) {
    if (!AnyOverlap({&shape, 1}, collider->shapes)) continue;
    float distance = Math::kInfinity;
    for (const ConvexShape& piece : collider->shapes)
      distance = std::min(distance, Shapes::Separate(middle, piece).distance);
    found.emplace_back(distance, collider);
  }
  std::ranges::stable_sort(found, {}, [](const auto& entry) { return entry.first; });
  Physics2D::Colliders result;
  // The limit applies after sorting, so the nearest survive: of distances 0.5, 0.1 and 0.3, a
  // limit of 2 keeps 0.1 and 0.3.
  for (size_t i = 0; i < std::min(found.size(), limit); ++i) result.emplace_back(found[i].second);
  return result;
}

// The step

void PhysicsWorld2D::Step() {
  // These handlers run before the refresh, so what they change in the scene still counts in this
  // step.
  Guarded("a handler before the physics step", beforeStep);
  const float seconds = Clock::PhysicsStep();
  RefreshAll();
  // Planning has to be complete before the first LookAhead, which compares the step velocities of
  // two bodies.
  for (Rigidbody2D* body : bodies) body->PlanStep(seconds, Physics2D::Gravity());

  std::vector<Rigidbody2D*> engaged;
  for (Rigidbody2D* body : bodies) {
    if (body->IsDynamic() && body->simulated && LookAhead(*body, seconds)) engaged.push_back(body);
  }
  Solve(std::move(engaged), seconds);
  for (Rigidbody2D* body : bodies) {
    // An index of 0 or more means that Solve has already moved the body. Taking it also resets it
    // for the next step.
    if (std::exchange(body->solverIndex, -1) >= 0) continue;
    Move(*body, body->position + body->stepVelocity * seconds, body->stepSpin * seconds);
  }

  FindCollisions();
  for (Collider2D* collider : colliders) {
    // Pairs of solids come from the noted near pairs. Anything that involves a trigger is found
    // from the trigger's side.
    if (!collider->IsSolid() && collider->IsInPlay()) FindOverlaps(*collider);
  }
  // FindOverlaps needs the motions, but handlers called by Deliver should query colliders where
  // they are now, not along their past paths.
  for (Collider2D* collider : colliders) collider->motion = Vec2(0);
  touches.Deliver();
  if (PhysicsWorld3D* world3D = FindGlobal<PhysicsWorld3D>()) world3D->Step();
  afterStep();
}

/// Notes the solids near the body's path, and tells whether it would run into one.
bool PhysicsWorld2D::LookAhead(Rigidbody2D& body, float seconds) {
  bool bumps = false;
  for (Collider2D* own : body.colliders) {
    if (!own->IsSolid()) continue;
    const Rect path = Swept(own->bounds, body.stepVelocity * seconds).Expanded(kContactDistance);
    for (Collider2D* other : Gather(path, own->CollisionMask(), BroadPhase::kSolids)) {
      if (!own->CanTouch(*other)) continue;
      NoteNear(*own, *other, false);
      // Relative motion lets the other stand still in the test: speeds of 4 and 1 in the same
      // direction over 0.02 seconds leave 0.06 to cover.
      const Vec2 motion = (body.stepVelocity - (other->body ? other->body->stepVelocity : Vec2(0))) * seconds;
      // The sweep below knows straight motion only, so if either body spins, being near is enough
      // to call in the solver.
      const bool spins = body.stepSpin != 0 || (other->body && other->body->stepSpin != 0);
      // Having an impact is what counts, not its value, so one at share 0 is a bump too. The loop
      // goes on after a bump because the remaining pairs still have to be noted.
      bumps = bumps || spins || TimeOfImpact(own->shapes, Vec2(0), motion, ContactSolver::kReach, other->shapes);
    }
  }
  return bumps;
}

void PhysicsWorld2D::Solve(std::vector<Rigidbody2D*> engaged, float seconds) {
  if (engaged.empty()) return;
  std::vector<ContactSolver::Body> states;
  std::vector<ContactSolver::Surface> surfaces;
  std::vector<Collider2D*> solids;  // one for each surface
  std::vector<float> reaches;       // how far each engaged body may be carried, in any direction

  // `engaged`, `states` and `reaches` share their indices, and the index kept in the body also
  // marks it as enlisted.
  const auto enlist = [&](Rigidbody2D& body, float leastReach) {
    const bool turns = body.IsDynamic() && !body.freezeRotation;
    // The speed that gravity adds in one step. At 9.81 and 0.02 seconds, twice that is about 0.39,
    // so the least bounce speed of 1 holds; with a gravity scale of 3 it becomes about 1.18.
    const float fall = glm::length(Physics2D::Gravity() * body.gravityScale) * seconds;
    body.solverIndex = static_cast<int>(states.size());
    states.push_back({body.position, body.stepVelocity, body.stepSpin * Math::kDegToRad,
                      body.IsDynamic() ? body.UsableMass() : 0, turns ? body.Inertia() : 0,
                      std::max(kLeastBounceSpeed, 2 * fall), body.continuous});
    reaches.push_back(std::max(leastReach, glm::length(body.stepVelocity) * seconds));
  };
  const auto addSurface = [&](Collider2D& solid) {
    if (solid.solverIndex >= 0) return;
    solid.solverIndex = static_cast<int>(solids.size());
    solids.push_back(&solid);
    surfaces.push_back({solid.body ? solid.body->solverIndex : -1, {}, solid.friction, solid.bounciness});
  };

  for (Rigidbody2D* body : engaged) enlist(*body, 0);
  // `engaged` grows while it is walked, hence the index. Neighbours of neighbours join in this way
  // until no new body lies within reach.
  for (size_t i = 0; i < engaged.size(); ++i) {
    // Bodies that are not dynamic take part but do not spread the search to what lies around them.
    if (!engaged[i]->IsDynamic()) continue;
    for (Collider2D* own : engaged[i]->colliders) {
      if (!own->IsSolid()) continue;
      addSurface(*own);
      const Rect reach = own->bounds.Expanded(reaches[i] + kContactDistance);
      for (Collider2D* other : GatherInOrder(reach, {own->CollisionMask(), false})) {
        if (!own->CanTouch(*other)) continue;
        if (Rigidbody2D* neighbour = other->body.Get(); neighbour && neighbour->solverIndex < 0) {
          engaged.push_back(neighbour);
          // A neighbour may be pushed along by the body that brought it in, so it inherits at
          // least that body's reach. Enlisting it first gives its surface a valid body index.
          enlist(*neighbour, reaches[i]);
        }
        addSurface(*other);
      }
    }
  }
  // This state comes after those of the engaged bodies, so the loop that writes results back never
  // gets to it.
  states.emplace_back();  // carries the scenery
  for (size_t i = 0; i < solids.size(); ++i) {
    surfaces[i].shapes = solids[i]->shapes;
    if (surfaces[i].body < 0) surfaces[i].body = static_cast<int>(states.size()) - 1;
    // Colliders give up their index here, ready for the next step. Bodies keep theirs until Step
    // has seen that they were moved.
    solids[i]->solverIndex = -1;
  }

  solver.Solve(
      states, surfaces, seconds, [&](int a, int b) { return solids[a]->CanTouch(*solids[b]); },
      [&](int a, int b) { NoteNear(*solids[a], *solids[b], true); });

  for (size_t i = 0; i < engaged.size(); ++i) {
    Rigidbody2D& body = *engaged[i];
    ContactSolver::Body& state = states[i];
    if (body.IsDynamic()) {
      float spin = state.spin * Math::kRadToDeg;
      // Slow remains of motion are dropped only under gravity, so a weightless body may drift as
      // slowly as it likes. The position reached in this step still applies.
      if (body.gravityScale != 0 && glm::length(state.velocity) < kRestingSpeed && std::abs(spin) < kRestingSpin) {
        state.velocity = Vec2(0);
        spin = 0;
      }
      const glm::bvec2 frozen(body.freezeX, body.freezeY);
      // The mix takes the old coordinate on a frozen axis and the solver's on a free one.
      state.position = glm::mix(state.position, body.position, frozen);
      // PlanStep multiplies by the time scale, so it is divided out again: a solved speed of 3 at
      // a scale of 0.5 is stored as 6. At scale 0 the velocity is kept as it was, and so it is for
      // a body that was moved to a target.
      if (body.timeScale > 0) {
        if (!body.movedToTarget) body.velocity = glm::mix(state.velocity, Vec2(0), frozen) / body.timeScale;
        if (!body.turnedToTarget) body.angularVelocity = spin / body.timeScale;
      }
    }
    Move(body, state.position, state.turn * Math::kRadToDeg);
  }
}

void PhysicsWorld2D::Move(Rigidbody2D& body, Vec2 end, float turn) {
  const Vec2 motion = end - body.position;
  body.FinishStep(end, turn);
  if (motion == Vec2(0) && turn == 0) return;
  // The motion has to be set before Refresh, which files the bounds swept back along it.
  for (Collider2D* collider : body.colliders) collider->motion = motion;
  Refresh(body);
}

void PhysicsWorld2D::NoteNear(Collider2D& a, Collider2D& b, bool bumped) {
  // Putting the lower serial first makes a pair look the same from both sides, so that
  // FindCollisions can drop repeats.
  if (b.serial < a.serial) return NoteNear(b, a, bumped);
  // Step velocities are the planned ones, so the pair records the speed of approach from before
  // the solver changed it.
  const auto velocityOf = [](const Collider2D& solid) { return solid.body ? solid.body->stepVelocity : Vec2(0); };
  nearPairs.push_back({&a, &b, velocityOf(b) - velocityOf(a), bumped});
}

void PhysicsWorld2D::FindCollisions() {
  std::ranges::sort(nearPairs, {}, [](const NearPair& pair) {
    // False sorts before true, so the bumped entry of a pair comes first and is the one that
    // survives the removal of repeats.
    return std::tuple(pair.first->serial, pair.second->serial, !pair.bumped);
  });
  const auto repeats =
      std::ranges::unique(nearPairs, {}, [](const NearPair& pair) { return std::pair(pair.first, pair.second); });
  for (const NearPair& pair : std::span(nearPairs.begin(), repeats.begin())) {
    std::vector<ContactPoint> contacts;
    Separation nearest{Math::kInfinity};
    for (const ConvexShape& shape : pair.first->shapes) {
      for (const ConvexShape& other : pair.second->shapes) {
        const Separation gap = Shapes::Separate(shape, other);
        if (gap.distance <= kContactDistance) contacts.push_back({Vec3(gap.point, 0), Vec3(gap.normal, 0)});
        if (gap.distance < nearest.distance) nearest = gap;
      }
    }
    // What bounced off within the step has collided all the same.
    if (contacts.empty() && pair.bumped) contacts.push_back({Vec3(nearest.point, 0), Vec3(nearest.normal, 0)});
    if (contacts.empty()) continue;
    touches.AddCollision(*pair.first, *pair.second, Vec3(pair.relativeVelocity, 0), std::move(contacts));
  }
  nearPairs.clear();
}

void PhysicsWorld2D::FindOverlaps(Collider2D& trigger) {
  const BroadPhase::Kinds kinds = trigger.listensOnly ? BroadPhase::kTriggers : BroadPhase::kBoth;
  for (Collider2D* other : Gather(Swept(trigger.bounds, -trigger.motion), trigger.CollisionMask(), kinds)) {
    // Two triggers would find each other, so the one with the lower serial reports: of 4 and 9,
    // only 4 does. Equal serials rule out the trigger itself. A listener always reports, as the
    // other cannot find it.
    const bool foundFromOtherSide = other->isTrigger && !trigger.listensOnly && other->serial <= trigger.serial;
    if (foundFromOtherSide || !trigger.CanTouch(*other)) continue;
    // Following the whole path keeps a fast shot from jumping over a thin wall or a narrow target.
    const Vec2 motion = trigger.motion - other->motion;
    // The shapes already stand at the end of the step, so the sweep starts one relative motion
    // back. The result is 0 when nothing is hit or when they overlapped from the start; then the
    // overlap at the end decides.
    const float when =
        motion == Vec2(0) ? 0 : TimeOfImpact(trigger.shapes, -motion, motion, 0, other->shapes).value_or(0);
    if (when > 0 || AnyOverlap(trigger.shapes, other->shapes)) touches.AddOverlap(trigger, *other, when);
  }
}
