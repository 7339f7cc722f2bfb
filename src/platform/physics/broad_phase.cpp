/*
 * Files colliders in Box2D trees by layer and kind, and collects candidates near an area. The
 * caller keeps a Proxy for each collider, which Place and Remove keep in step with the tree that
 * holds it. Gather visits only trees that are wanted and not empty. Box2D pads the boxes it
 * stores, so a result may lie slightly outside the area and needs an exact test.
 */
#include "platform/physics/broad_phase.h"

#include <box2d/b2_dynamic_tree.h>

#include <bit>

namespace {

// Must not exceed 64, as `inUse` has one bit for each tree.
constexpr int kTreeCount = 2 * LayerMask::kLayerCount;

b2AABB ToBox2D(const Rect& rect) { return {{rect.x, rect.y}, {rect.XMax(), rect.YMax()}}; }

struct Gatherer {
  const b2DynamicTree& tree;
  std::vector<Collider2D*>& found;

  // Box2D calls this for each overlapping leaf; returning true keeps the query going.
  bool QueryCallback(int32 node) {
    found.push_back(static_cast<Collider2D*>(tree.GetUserData(node)));
    return true;
  }
};

}  // namespace

/// The solids of every layer, then the triggers of every layer.
struct BroadPhase::Trees {
  std::array<b2DynamicTree, kTreeCount> all;
  std::array<int, kTreeCount> sizes{};
  uint64_t inUse = 0;  // a bit for each tree that is not empty
};

BroadPhase::BroadPhase() : trees(std::make_unique<Trees>()) {}
BroadPhase::~BroadPhase() = default;

void BroadPhase::Place(Proxy& proxy, Collider2D& collider, int layer, bool isTrigger, const Rect& bounds, Vec2 motion) {
  const int tree = layer + (isTrigger ? LayerMask::kLayerCount : 0);
  if (tree == proxy.tree) {
    // The motion stretches the stored box ahead of the collider, so that steady movement seldom
    // changes the tree.
    trees->all[tree].MoveProxy(proxy.node, ToBox2D(bounds), {motion.x, motion.y});
    return;
  }
  // A node number means something only in its own tree, so a new layer or kind needs a fresh
  // proxy. For a collider not yet filed, Remove does nothing.
  Remove(proxy);
  proxy = {tree, trees->all.at(tree).CreateProxy(ToBox2D(bounds), &collider)};
  ++trees->sizes[tree];
  trees->inUse |= uint64_t{1} << tree;
}

void BroadPhase::Remove(Proxy& proxy) {
  if (proxy.tree < 0) return;
  trees->all[proxy.tree].DestroyProxy(proxy.node);
  if (--trees->sizes[proxy.tree] == 0) trees->inUse &= ~(uint64_t{1} << proxy.tree);
  proxy = {};
}

void BroadPhase::Gather(const Rect& area, LayerMask layers, Kinds kinds, std::vector<Collider2D*>& found) const {
  const uint64_t bits = layers.value;
  // `bits` is already 64 wide, so shifting it into the trigger half loses no layer.
  uint64_t wanted = (kinds & kSolids ? bits : 0) | (kinds & kTriggers ? bits << LayerMask::kLayerCount : 0);
  // Each round clears the lowest set bit: 1010 visits tree 1, becomes 1000, and visits tree 3.
  for (wanted &= trees->inUse; wanted != 0; wanted &= wanted - 1) {
    Gatherer gatherer{trees->all[std::countr_zero(wanted)], found};
    gatherer.tree.Query(&gatherer, ToBox2D(area));
  }
}
