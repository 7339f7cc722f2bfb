#pragma once

#include <vector>

#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

/// A box around its object in which agents may travel. Those that touch make up the navigation mesh.
class NavMeshArea : public Component {
 public:
  Vec3 size{1};
  FIELDS(NavMeshArea, size)
};

enum class NavMeshPathStatus {
  Complete,
  Partial,  ///< It ends as near as one can get.
  Invalid,  ///< An end is off the mesh.
};

struct NavMeshPath {
  NavMeshPathStatus status = NavMeshPathStatus::Invalid;
  std::vector<Vec3> corners;  // without the start
};

/// Finds its way through the fewest `NavMeshArea`s, and moves its object along it.
class NavMeshAgent : public Component {
 public:
  NavMeshPath CalculatePath(Vec3 target) const;
  /// False, and nothing changes, without even a partial path.
  bool SetDestination(Vec3 target);
  Vec3 Destination() const { return destination; }
  bool HasPath() const { return !corners.empty(); }
  float RemainingDistance() const;
  Vec3 Velocity() const { return velocity; }

  void OnFrame() override;

  float speed = 3.5f;
  float stoppingDistance = 0;
  FIELDS(NavMeshAgent, speed, stoppingDistance)

 private:
  Vec3 destination{0};
  Vec3 velocity{0};
  std::vector<Vec3> corners;
};
