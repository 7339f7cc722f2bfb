#pragma once

#include <memory>
#include <vector>

#include "platform/math/rect.h"
#include "platform/physics/layer_mask.h"

class Collider2D;

/// Finds the colliders near a place. Each layer has trees of its own, one for solids and one for triggers, so an enemy
/// feeling for the floor never wades through the crowd around it.
class BroadPhase {
 public:
  enum Kinds { kSolids = 1, kTriggers = 2, kBoth = kSolids | kTriggers };

  /// Where a collider is filed.
  struct Proxy {
    int tree = -1;
    int node = -1;
  };

  BroadPhase();
  ~BroadPhase();

  /// Files the collider, or updates its filing.
  void Place(Proxy& proxy, Collider2D& collider, int layer, bool isTrigger, const Rect& bounds, Vec2 motion);
  void Remove(Proxy& proxy);

  /// Appends, in no useful order, at least every collider whose bounds touch `area`.
  void Gather(const Rect& area, LayerMask layers, Kinds kinds, std::vector<Collider2D*>& found) const;

 private:
  struct Trees;
  std::unique_ptr<Trees> trees;
};
