/*
 * Plans a way over a graph of touching boxes and walks an object along it. SetDestination stores
 * the corners that CalculatePath finds, and OnFrame uses them up from the front, so an empty list
 * means there is nowhere left to go. The boxes are gathered anew for each search, and a path
 * already stored does not follow later changes to them.
 */
#include "platform/pathfinding/nav_mesh_agent.h"

#include "platform/core/clock.h"
#include "platform/math/geometry.h"
#include "platform/scene/scenes.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(NavMeshArea)
REGISTER_COMPONENT(NavMeshAgent)

namespace {

constexpr float kTolerance = 0.01f;

struct Area {
  float DistanceTo(Vec3 point) const { return glm::distance(point, glm::clamp(point, min, max)); }
  bool Holds(Vec3 point) const { return DistanceTo(point) <= kTolerance; }

  Vec3 min;
  Vec3 max;
  std::optional<std::vector<Vec3>> way;  // the corners that lead into it, once it has been reached
};

// Only position and size count, so the boxes stay aligned to the world's axes however their
// objects are turned or scaled.
std::vector<Area> Mesh() {
  std::vector<Area> areas;
  for (const Ref<NavMeshArea>& area : Scenes::FindComponents<NavMeshArea>()) {
    const Vec3 center = area->GetTransform().Position();
    areas.push_back({center - area->size / 2.0f, center + area->size / 2.0f});
  }
  return areas;
}

}  // namespace

NavMeshPath NavMeshAgent::CalculatePath(Vec3 target) const {
  std::vector<Area> areas = Mesh();
  const auto start = std::ranges::find_if(areas, [&](const Area& a) { return a.Holds(GetTransform().Position()); });
  if (start == areas.end() || std::ranges::none_of(areas, [&](const Area& a) { return a.Holds(target); })) return {};

  // An empty way marks the start as reached; an area without a value has not been visited yet.
  start->way.emplace();
  std::vector<const Area*> reached{&*start};
  // Breadth first: `reached` grows while it is walked, hence the index instead of iterators. The
  // pointers in it stay valid because `areas` is not resized.
  for (size_t index = 0; index < reached.size(); ++index) {
    const Area& from = *reached[index];
    for (Area& to : areas) {
      // The middle of the overlap. Spans 0..2 and 1..5 give (1 + 2) / 2 = 1.5, which both hold;
      // 0..1 and 3..4 give 2, which neither holds, so they are not joined.
      const Vec3 door = (glm::max(from.min, to.min) + glm::min(from.max, to.max)) / 2.0f;
      if (to.way || !from.Holds(door) || !to.Holds(door)) continue;
      to.way = from.way;
      to.way->push_back(door);
      reached.push_back(&to);
    }
  }

  // On a tie the earliest reached wins, which is the one that takes the fewest areas to get to.
  const Area& last = *std::ranges::min(reached, {}, [&](const Area* area) { return area->DistanceTo(target); });
  NavMeshPath path{last.Holds(target) ? NavMeshPathStatus::Complete : NavMeshPathStatus::Partial, *last.way};
  // Clamping leaves a target inside the box where it is, and brings one out of reach to the box's
  // nearest point.
  path.corners.push_back(glm::clamp(target, last.min, last.max));
  return path;
}

bool NavMeshAgent::SetDestination(Vec3 target) {
  NavMeshPath path = CalculatePath(target);
  if (path.status == NavMeshPathStatus::Invalid) return false;
  destination = target;
  corners = std::move(path.corners);
  return true;
}

float NavMeshAgent::RemainingDistance() const {
  float distance = 0;
  Vec3 from = GetTransform().Position();
  // The exchange yields the previous corner and moves `from` on to this one, so the legs add up
  // along the path.
  for (const Vec3& corner : corners) distance += glm::distance(std::exchange(from, corner), corner);
  return distance;
}

void NavMeshAgent::OnFrame() {
  const float dt = Clock::DeltaTime();
  velocity = Vec3(0);
  if (RemainingDistance() <= stoppingDistance) corners.clear();
  if (corners.empty() || dt <= 0) return;
  const Vec3 from = GetTransform().Position();
  // At most one corner is reached in a frame. With 0.35 to travel and a corner 0.2 away, the
  // object stops there and the other 0.15 is not used.
  const Vec3 to = Math::MoveTowards(from, corners.front(), speed * dt);
  GetTransform().SetPosition(to);
  velocity = (to - from) / dt;
  if (to == corners.front()) corners.erase(corners.begin());
}
