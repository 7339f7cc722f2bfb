#pragma once

#include <optional>
#include <string>
#include <vector>

#include "foundation/helpers/list_extensions.h"
#include "platform/core/clock.h"
#include "platform/data/fields.h"
#include "platform/math/point_octree.h"
#include "platform/scene/transform.h"

/// As a list to include, none lets everything through and an empty one nothing.
using TagFilter = std::optional<std::vector<std::string>>;

/// Something that agents find by radius and by tags. It is found where it was last indexed.
class Findable : public Component {
 public:
  bool updatePositionInOctreeAutomatically = false;
  float delayBetweenPositionUpdates = 0;
  FIELDS(Findable, updatePositionInOctreeAutomatically, delayBetweenPositionUpdates)

  double previousUpdate = 0;

 protected:
  static bool HasAny(const std::vector<std::string>& tags, const std::vector<std::string>& wanted) {
    return std::ranges::find_first_of(tags, wanted) != tags.end();
  }
  static bool Passes(const std::vector<std::string>& tags, const TagFilter& include, const TagFilter& exclude) {
    return !(exclude && HasAny(tags, *exclude)) && (!include || HasAny(tags, *include));
  }
};

/// The `Findable`s of one kind. Each takes itself out before it is destroyed.
template <class T>
class RadiusIndex {
 public:
  RadiusIndex(float worldSize, Vec3 center) : tree(worldSize, center, 1) {}

  void Add(T& item) {
    tree.Add(&item, item.GetTransform().Position());
    members.emplace_back(item);
  }
  void Remove(T& item) {
    tree.Remove(&item);
    std::erase_if(members, [&](const Ref<T>& member) { return !member || member == &item; });
  }
  /// Catches up with those that move, as often as each allows.
  void Refresh() {
    const double now = Clock::Time();
    for (const Ref<T>& member : members) {
      if (!member->updatePositionInOctreeAutomatically) continue;
      if (now - member->previousUpdate <= member->delayBetweenPositionUpdates) continue;
      member->previousUpdate = now;
      tree.Add(&*member, member->GetTransform().Position());
    }
  }

  std::vector<Ref<T>> Around(Vec3 point, float radius) const {
    const std::vector<T*> found = tree.GetNearby(point, radius);
    return {found.begin(), found.end()};
  }
  /// A copy, in the order in which they came.
  std::vector<Ref<T>> Members() const { return members; }

 private:
  PointOctree<T*> tree;
  std::vector<Ref<T>> members;
};
