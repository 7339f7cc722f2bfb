/*
 * Keeps items in a tree of cubes that split into eight, so that a search can skip whole cubes too
 * far from the point. A side table remembers where each item was added, and removal walks down the
 * tree by that position, so table and tree must change together. Adding drops the item's earlier
 * entry, enlarges the root if the point lies outside it, then inserts. Removal never joins leaves
 * again; growing rebuilds the tree.
 */
#pragma once

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "platform/math/vector.h"

/// Finds the items near a point, by where each was when it was added. It grows to hold points outside its first size.
template <class Item>
class PointOctree {
 public:
  PointOctree(float worldSize, Vec3 center, float minNodeSize)
      : root{center, std::max(worldSize, minNodeSize)}, minNodeSize(minNodeSize) {}

  /// Moves an item that it holds already.
  void Add(Item item, Vec3 position) {
    // Has to come before `positions` is overwritten, because the old position leads to the old
    // leaf.
    Remove(item);
    const Vec3 offset = glm::abs(position - root.center);
    const float needed = 2 * std::max({offset.x, offset.y, offset.z});
    // Doubling leaves room for further points: with a root of size 10 at the origin, a point at x
    // = 12 needs 24 and gets 48.
    if (needed > root.size) Grow(2 * needed);
    positions[item] = position;
    Insert({item, position});
  }

  void Remove(Item item) {
    const auto found = positions.find(item);
    if (found == positions.end()) return;
    std::erase_if(LeafAt(found->second).entries, [&](const Entry& entry) { return entry.item == item; });
    positions.erase(found);
  }

  /// The items within the radius, and those at exactly that distance too.
  std::vector<Item> GetNearby(Vec3 point, float radius) const {
    std::vector<Item> found;
    Visit(root, point, radius, [&](const Entry& entry) {
      if (glm::distance(entry.position, point) <= radius) found.push_back(entry.item);
    });
    return found;
  }

 private:
  static constexpr size_t kLeafCapacity = 8;
  /// Half a node's size would do but for rounding.
  static constexpr float kLooseReach = 0.6f;

  struct Entry {
    Item item;
    Vec3 position;
  };
  struct Node {
    Vec3 center;
    float size;
    std::vector<Entry> entries;  // in leaves only
    std::vector<Node> children;
  };

  // A coordinate equal to the centre goes to the lower side. Insert and Remove both descend by
  // this rule, and the bits 1, 2 and 4 for x, y and z must match the order in which Insert creates
  // children.
  Node& LeafAt(Vec3 position) {
    Node* node = &root;
    while (!node->children.empty()) {
      const Vec3 center = node->center;
      node = &node->children[(position.x > center.x) + 2 * (position.y > center.y) + 4 * (position.z > center.z)];
    }
    return *node;
  }

  void Insert(Entry entry) {
    Node& leaf = LeafAt(entry.position);
    leaf.entries.push_back(entry);
    // A leaf that is too small to halve may exceed the capacity, so many items at one spot do not
    // split it endlessly.
    if (leaf.entries.size() <= kLeafCapacity || leaf.size / 2 < minNodeSize) return;
    for (int octant = 0; octant < 8; ++octant) {
      const Vec3 corner = Vec3(octant & 1, octant >> 1 & 1, octant >> 2) - 0.5f;
      // A leaf of size 8 centred on 0 gives octant 1 the centre (2, -2, -2) and size 4.
      leaf.children.push_back({leaf.center + corner * (leaf.size / 2), leaf.size / 2});
    }
    for (const Entry& moved : std::exchange(leaf.entries, {})) Insert(moved);
  }

  void Grow(float size) {
    const Node old = std::exchange(root, Node{root.center, size});
    // Descendants' centres lie within 0.87 edge lengths of the old centre, so a radius of one edge
    // length reaches every node.
    Visit(old, old.center, old.size, [&](const Entry& entry) { Insert(entry); });
  }

  static void Visit(const Node& node, Vec3 point, float radius, const auto& visit) {
    // Measures from the point to the node's enlarged cube, 0 inside it. For size 10 and a point 9
    // along x from the centre that is 9 - 6 = 3, so a radius below 3 skips the node and its
    // children.
    if (glm::length(glm::max(glm::abs(point - node.center) - node.size * kLooseReach, 0.0f)) > radius) return;
    for (const Entry& entry : node.entries) visit(entry);
    for (const Node& child : node.children) Visit(child, point, radius, visit);
  }

  Node root;
  float minNodeSize;
  std::unordered_map<Item, Vec3> positions;
};
