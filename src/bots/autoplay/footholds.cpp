/*
 * Reduces a room's colliders to level stretches and trap boxes, and answers where one can stand
 * and how to get from one stretch to another. The constructor sorts the stretches from the lowest
 * up and then cuts them at high blocks; the searches rely on that order. The pointers handed out
 * lead into this object's own list, so they end with it or when it is assigned anew.
 */
#include "bots/autoplay/footholds.h"

#include <algorithm>
#include <deque>

#include "foundation/layers.h"
#include "platform/math/scalar.h"
#include "platform/physics/collider_2d.h"

namespace {

constexpr float kHighestJump = 8.4f;
constexpr float kWidestGap = 13;
constexpr float kEdgeMargin = 1.5f;
constexpr float kHighestFoothold = 28;  // above this are the ceiling and the tops of the walls
constexpr float kHalfBody = 1;          // which an edge still carries

// Only the rise is limited, not the drop. Stretches that overlap have a negative gap. Over a gap
// of 10, a rise of 8 can be jumped and one of 9 cannot.
bool Leads(const Foothold& from, const Foothold& to) {
  const float gap = std::max(to.left - from.right, from.left - to.right);
  return to.y - from.y <= kHighestJump && gap <= kWidestGap;
}

}  // namespace

float Foothold::Nearest(float x) const {
  // On a narrow stretch the margin shrinks to half the width, or the bounds would cross: from 4 to
  // 6 it is 1, and the answer is 5.
  const float margin = std::min(kEdgeMargin, (right - left) / 2);
  return Math::Clamp(x, left + margin, right - margin);
}

float Foothold::DistanceTo(float x) const { return std::max({left - x, x - right, 0.f}); }

Footholds::Footholds(const SceneObject& room) {
  for (const auto& collider : room.GetComponentsInChildren<Collider2D>()) {
    const Rect box = collider->GetBounds().ToRect();
    // Stands before the test for solid ground, so that traps one can pass through count too.
    if (collider->Layer() == Layers::Damage) traps.push_back(box);
    if (!collider->IsSolid() || !Layers::TerrainMask.Contains(collider->Layer())) continue;
    if (box.YMax() > kHighestFoothold) continue;
    all.push_back({box.x, box.XMax(), box.YMax(), collider->Layer() == Layers::One_Way_Platform, box.y});
  }
  std::ranges::stable_sort(all, {}, &Foothold::y);
  // Copied before the cutting, which would leave only a piece of it.
  if (!all.empty()) floor = all.front();
  CutAtWalls();
}

void Footholds::CutAtWalls() {
  // A copy, since `all` is replaced after each block.
  const std::vector<Foothold> tops = all;
  for (const Foothold& top : tops) {
    if (top.oneWay) continue;
    std::vector<Foothold> pieces;
    for (const Foothold& foothold : all) {
      // A block cuts what lies at its foot or higher if it rises more than a jump above it. One
      // from 10 to 14 with its top at 9 splits a floor at 0 from 0 to 30 into 0 to 10 and 14 to
      // 30. A stretch wholly covered disappears.
      const bool isCut = top.bottom < foothold.y + 0.5f && top.y > foothold.y + kHighestJump &&
                         top.left < foothold.right && top.right > foothold.left;
      if (!isCut || top.left > foothold.left) pieces.push_back(foothold);
      if (!isCut) continue;
      if (top.left > foothold.left) pieces.back().right = top.left;
      if (top.right >= foothold.right) continue;
      pieces.push_back(foothold);
      pieces.back().left = top.right;
    }
    all = std::move(pieces);
  }
}

const Foothold* Footholds::Below(Vec2 point) const {
  // Searching from the top down finds the highest first. The half unit allows for feet slightly
  // below the surface.
  const auto found = std::find_if(all.rbegin(), all.rend(), [&](const Foothold& foothold) {
    return foothold.y <= point.y + 0.5f && foothold.DistanceTo(point.x) < kHalfBody;
  });
  if (found != all.rend()) return &*found;
  return all.empty() ? nullptr : &all.front();
}

const Foothold* Footholds::Near(Vec2 point, float height) const {
  const Foothold* nearest = nullptr;
  for (const Foothold& foothold : all) {
    const bool isLevel = foothold.y <= point.y && foothold.y >= point.y - height;
    // At equal distance the lower one stays, as it comes first.
    if (isLevel && (!nearest || foothold.DistanceTo(point.x) < nearest->DistanceTo(point.x))) nearest = &foothold;
  }
  return nearest;
}

const Foothold& Footholds::NextStep(const Foothold& from, const Foothold& to) const {
  // Searches backwards from the goal, so that the first to be reached from `from` is the step to take.
  std::vector<const Foothold*> seen{&to};
  // Going breadth first, it finds a way with the fewest jumps. `seen` compares addresses and keeps
  // circles from being searched forever.
  for (std::deque<const Foothold*> open{&to}; !open.empty(); open.pop_front()) {
    if (Leads(from, *open.front())) return *open.front();
    for (const Foothold& other : all) {
      if (!Leads(other, *open.front()) || std::ranges::count(seen, &other) > 0) continue;
      seen.push_back(&other);
      open.push_back(&other);
    }
  }
  return to;
}

const Rect* Footholds::TrapAt(Vec2 point, float margin) const {
  const auto found = std::ranges::find_if(
      traps, [&](const Rect& trap) { return point.y < trap.YMax() && trap.Expanded(margin).Contains(point); });
  return found != traps.end() ? &*found : nullptr;
}

float Footholds::OffTraps(Vec2 point, float towards, float margin) const {
  const Rect* trap = TrapAt(point, margin);
  if (!trap) return point.x;
  // For a trap from 10 to 14 and a margin of 2, `towards` 5 gives 8 and 20 gives 16.
  return towards < trap->Center().x ? trap->x - margin : trap->XMax() + margin;
}
