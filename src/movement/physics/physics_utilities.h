/*
 * Runs casts and overlap tests in one of the two worlds and cuts the results down to those that
 * count. A cast passes from the shape to `Space::CastAll`, then through `FilterValidHits`, which
 * corrects the distances and applies the caller's predicate, and ends as a count or as the closest
 * hit. Overlaps take the same path without distances. The functions are static and keep no state:
 * results live in the list that the caller passes in, and the next query with that list replaces
 * them.
 */
#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "movement/physics/spaces.h"

/// Each answers whether to keep a hit or an overlap. An empty one keeps all.
template <class Space>
using CollisionFilterDelegate = std::function<bool(const typename Space::Hit&)>;
template <class Space>
using OverlapFilterDelegate = std::function<bool(const typename Space::Collider&)>;
using CollisionFilterDelegate2D = CollisionFilterDelegate<Space2D>;
using CollisionFilterDelegate3D = CollisionFilterDelegate<Space3D>;
using OverlapFilterDelegate2D = OverlapFilterDelegate<Space2D>;
using OverlapFilterDelegate3D = OverlapFilterDelegate<Space3D>;

enum class ClosestHitResult { NoHit, Hit, Overlap };

/// Picks one hit out of many. The first wins a tie.
namespace PhysicsExtensions {

// Scans once, remembers the best kept hit by its address and copies it at the end. `better` must
// be a strict comparison, which is what leaves the first of two equal hits in place: with
// `std::less` and distances 3, 1, 1 the second element is picked and the third can't replace it.
// When nothing is kept, `picked` becomes a default hit, so no value from an earlier call lingers.
template <class Hit, class Better>
ClosestHitResult Pick(const std::vector<Hit>& hits, Hit& picked, const std::function<bool(const Hit&)>& keep,
                      Better better) {
  const Hit* best = nullptr;
  for (const Hit& hit : hits) {
    if ((!keep || keep(hit)) && (!best || better(hit.distance, best->distance))) best = &hit;
  }
  picked = best ? *best : Hit{};
  return best ? ClosestHitResult::Hit : ClosestHitResult::NoHit;
}

// `std::type_identity_t` keeps `keep` out of template deduction. `Hit` is settled by the other
// arguments, so a plain lambda can be passed as the filter.
template <class Hit>
ClosestHitResult GetClosestHit(const std::vector<Hit>& hits, Hit& closest,
                               const std::type_identity_t<std::function<bool(const Hit&)>>& keep = {}) {
  return Pick(hits, closest, keep, std::less());
}

template <class Hit>
ClosestHitResult GetFurthestHit(const std::vector<Hit>& hits, Hit& furthest,
                                const std::type_identity_t<std::function<bool(const Hit&)>>& keep = {}) {
  return Pick(hits, furthest, keep, std::greater());
}

}  // namespace PhysicsExtensions

/// Filtered casts and overlaps in either world: `PhysicsUtilities<Space2D>::CircleCast(...)`. The lists that they fill
/// keep their memory from call to call.
template <class Space>
struct PhysicsUtilities {
  using Hit = typename Space::Hit;
  using Hits = std::vector<Hit>;
  using Overlaps = std::vector<Ref<typename Space::Collider>>;

  /// How a cast is made and which of its hits count.
  struct CastRules {
    QueryFilter filter;
    /// How far behind the real starting point the shape was put. It is taken off every distance.
    float backstepDistance = 0;
    // Judges a hit after the backstep has been taken off, so it sees distances from the real
    // starting point.
    CollisionFilterDelegate<Space> keep;
  };

  // Works in place and must run once per cast, as a second run would take the backstep off again.
  // With a backstep of 0.5, a hit reported at 0.3 becomes -0.2: it lies behind the real start, and
  // stays in the list unless `keep` rejects it.
  static void FilterValidHits(Hits& hits, const CastRules& rules) {
    for (Hit& hit : hits) hit.distance -= rules.backstepDistance;
    // Calling an empty `std::function` throws, hence the test. The hits that survive stay in their
    // order.
    if (rules.keep) std::erase_if(hits, std::not_fn(rules.keep));
  }
  static void FilterAndSort(Hits& hits, const CastRules& rules) {
    FilterValidHits(hits, rules);
    // Being stable, the sort leaves hits at equal distances in the order in which the cast gave
    // them.
    std::ranges::stable_sort(hits, {}, &Hit::distance);
  }
  // Changes `hits` too: rejected ones are gone afterwards and the distances are corrected. Gives a
  // default hit when none is left.
  static Hit GetClosestValidHit(Hits& hits, const CastRules& rules) {
    FilterValidHits(hits, rules);
    Hit closest;
    PhysicsExtensions::GetClosestHit(hits, closest);
    return closest;
  }
  static void FilterValidOverlaps(Overlaps& overlaps, const OverlapFilterDelegate<Space>& keep) {
    if (keep) std::erase_if(overlaps, [&](const auto& collider) { return !keep(*collider); });
  }

  // Counts the hits that survive the filter, not everything that was met.
  static size_t CastAll(const QueryShape& shape, Vec3 displacement, const CastRules& rules, Hits& hits) {
    Space::CastAll(shape, displacement, rules.filter, hits);
    FilterValidHits(hits, rules);
    return hits.size();
  }
  // Leaves all the valid hits in `buffer`, not just the closest, so a caller can still look
  // through them.
  static Hit Cast(const QueryShape& shape, Vec3 displacement, const CastRules& rules, Hits& buffer) {
    Space::CastAll(shape, displacement, rules.filter, buffer);
    return GetClosestValidHit(buffer, rules);
  }
  static size_t Overlap(const QueryShape& shape, QueryFilter filter, const OverlapFilterDelegate<Space>& keep,
                        Overlaps& overlaps) {
    overlaps = Space::Overlap(shape, filter);
    FilterValidOverlaps(overlaps, keep);
    return overlaps.size();
  }

  // The same, by the shape.
  static Hit Raycast(Vec3 origin, Vec3 displacement, const CastRules& rules, Hits& buffer) {
    return Cast(QueryShape::Point(origin), displacement, rules, buffer);
  }
  static size_t RaycastAll(Vec3 origin, Vec3 displacement, const CastRules& rules, Hits& hits) {
    return CastAll(QueryShape::Point(origin), displacement, rules, hits);
  }
  static Hit SphereCast(Vec3 center, float radius, Vec3 displacement, const CastRules& rules, Hits& buffer) {
    return Cast(QueryShape::Sphere(center, radius), displacement, rules, buffer);
  }
  static size_t SphereCastAll(Vec3 center, float radius, Vec3 displacement, const CastRules& rules, Hits& hits) {
    return CastAll(QueryShape::Sphere(center, radius), displacement, rules, hits);
  }
  static Hit CapsuleCast(Vec3 bottom, Vec3 top, float radius, Vec3 displacement, const CastRules& rules, Hits& buffer) {
    return Cast(QueryShape::Capsule(bottom, top, radius), displacement, rules, buffer);
  }
  static size_t CapsuleCastAll(Vec3 bottom, Vec3 top, float radius, Vec3 displacement, const CastRules& rules,
                               Hits& hits) {
    return CastAll(QueryShape::Capsule(bottom, top, radius), displacement, rules, hits);
  }
  static Hit BoxCast(Vec3 center, Vec3 size, Quat rotation, Vec3 displacement, const CastRules& rules, Hits& buffer) {
    return Cast(QueryShape::Box(center, size, rotation), displacement, rules, buffer);
  }
  static size_t BoxCastAll(Vec3 center, Vec3 size, Quat rotation, Vec3 displacement, const CastRules& rules,
                           Hits& hits) {
    return CastAll(QueryShape::Box(center, size, rotation), displacement, rules, hits);
  }
  static size_t OverlapSphere(Vec3 center, float radius, QueryFilter filter, const OverlapFilterDelegate<Space>& keep,
                              Overlaps& overlaps) {
    return Overlap(QueryShape::Sphere(center, radius), filter, keep, overlaps);
  }
  static size_t OverlapCapsule(Vec3 bottom, Vec3 top, float radius, QueryFilter filter,
                               const OverlapFilterDelegate<Space>& keep, Overlaps& overlaps) {
    return Overlap(QueryShape::Capsule(bottom, top, radius), filter, keep, overlaps);
  }
  static size_t OverlapBox(Vec3 center, Vec3 size, Quat rotation, QueryFilter filter,
                           const OverlapFilterDelegate<Space>& keep, Overlaps& overlaps) {
    return Overlap(QueryShape::Box(center, size, rotation), filter, keep, overlaps);
  }

  // In the 2D world a sphere is a circle.
  static constexpr auto& CircleCast = SphereCast;
  static constexpr auto& CircleCastAll = SphereCastAll;
  static constexpr auto& OverlapCircle = OverlapSphere;
};
