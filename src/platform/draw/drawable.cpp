/*
 * Keeps the enabled drawables and sorting groups in one shared registry and draws them from back
 * to front. Every draw sorts them afresh into one list per group, then walks down from a root,
 * with each nested group taking a single place in the list above it. DrawWorld starts from the
 * null root, and DrawBranch from one group.
 */
#include "platform/draw/drawable.h"

#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(SortingGroup)

/// The enabled drawables and sorting groups, and the order in which they are drawn.
class DrawOrder {
 public:
  // Enabling again gives a higher number, which brings the drawable in front of its equals.
  void Add(Drawable& drawable) { drawables[&drawable] = {drawable, ++enablings}; }
  void Remove(Drawable& drawable) { drawables.erase(&drawable); }
  // Keyed by transform so that GroupOver can find groups while it climbs. An object has room for
  // one group here.
  void Add(SortingGroup& group) { groups[&group.GetTransform()] = {group, ++enablings}; }
  void Remove(SortingGroup& group) { groups.erase(&group.GetTransform()); }

  /// All that is in `root`, or in the world when that is null.
  void Draw(Painter& painter, const SortingGroup* root) {
    Members members;
    for (const auto& [address, entry] : drawables) {
      if (Drawable* drawable = entry.component.Get()) {
        // The search starts at the drawable's own object, so a group there takes it in.
        members[GroupOver(&drawable->GetTransform())].push_back(
            {{drawable->sortingLayer, drawable->sortingOrder, entry.since}, drawable, nullptr});
      }
    }
    for (const auto& [transform, entry] : groups) {
      // A group that is not in the world is listed nowhere, so a walk from the null root never
      // reaches its members.
      if (const SortingGroup* group = entry.component.Get(); group && group->inWorld) {
        // The search starts at the parent, or the group would be listed under itself and never be
        // reached.
        members[GroupOver(transform->Parent().Get())].push_back(
            {{group->sortingLayer, group->sortingOrder, entry.since}, nullptr, group});
      }
    }
    DrawMembers(painter, members, root);
  }

 private:
  template <class T>
  struct Entry {
    Ref<T> component;
    uint64_t since;
  };
  struct Member {
    std::tuple<SortingLayer, int, uint64_t> depth;
    Drawable* drawable;
    const SortingGroup* group;
  };
  using Members = std::unordered_map<const SortingGroup*, std::vector<Member>>;

  const SortingGroup* GroupOver(const Transform* transform) const {
    for (; transform && !groups.empty(); transform = transform->Parent().Get()) {
      if (const auto found = groups.find(transform); found != groups.end()) return found->second.component.Get();
    }
    return nullptr;
  }

  static void DrawMembers(Painter& painter, Members& members, const SortingGroup* of) {
    std::vector<Member> sorted = std::move(members[of]);
    std::ranges::sort(sorted, {}, &Member::depth);
    for (const auto& [depth, drawable, group] : sorted) {
      // Each member starts from the same painter state, so tints and transforms pass down to a
      // group's members but not across to its neighbours.
      const auto saved = painter.Save();
      if (group) {
        painter.Tint(group->color);
        DrawMembers(painter, members, group);
      } else {
        Guarded("Drawing", [&] { DrawOne(painter, *drawable); });
      }
    }
  }

  static void DrawOne(Painter& painter, Drawable& drawable) {
    painter.Apply(drawable.Space());
    painter.Tint(drawable.color);
    painter.state.blend = drawable.blend;
    drawable.material.ApplyTo(painter);
    // Checked after the material has been applied, since that may change the tint. The determinant
    // is the scale of the area: nothing shows when it is about zero.
    if (painter.state.tint.a > 0 && std::abs(painter.state.transform.Determinant()) > 1e-12f) drawable.Draw(painter);
  }

  std::unordered_map<const Drawable*, Entry<Drawable>> drawables;
  std::unordered_map<const Transform*, Entry<SortingGroup>> groups;
  uint64_t enablings = 0;
};

void Drawable::OnEnable() { Global<DrawOrder>().Add(*this); }
void Drawable::OnDisable() { Global<DrawOrder>().Remove(*this); }
Affine Drawable::Space() const { return DrawnTransform(GetTransform()); }

void SortingGroup::OnEnable() { Global<DrawOrder>().Add(*this); }
void SortingGroup::OnDisable() { Global<DrawOrder>().Remove(*this); }

void SortingGroup::DrawBranch(Painter& painter) const {
  const Affine space = DrawnTransform(GetTransform());
  // A flattened space has no inverse.
  if (space.Determinant() == 0) return;
  const auto saved = painter.Save();
  // Members apply their full world transforms, so this cancels the group's own and puts its object
  // at the painter's origin.
  painter.Apply(space.Inverse());
  painter.Tint(color);
  Global<DrawOrder>().Draw(painter, this);
}

void DrawWorld(Painter& painter) { Global<DrawOrder>().Draw(painter, nullptr); }

Affine DrawnTransform(const Transform& transform) {
  const glm::mat3& axes = transform.WorldAxes();
  // Dropping z makes an object turned about the y axis narrower: half as wide at 60 degrees,
  // mirrored at 180.
  return {Vec2(axes[0]), Vec2(axes[1]), Vec2(transform.Position())};
}
