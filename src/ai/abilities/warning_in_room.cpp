#include "foundation/layers.h"
#include "platform/data/fields.h"
#include "platform/draw/effect.h"
#include "platform/draw/sprite_renderer.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/transform.h"

/// Cuts an enemy's warning off at the walls on either side of it, where its attack ends too, wherever he is while it
/// shows. One of a charge that ends at a wall is longer than any room. Its child "Edge", if it has one, is as large.
class WarningInRoom : public Component {
 public:
  void OnCreate() override {
    effect = GetComponent<Effect>();
    length = effect->length;
    size = effect->size;
    place = GetTransform().LocalPosition();
    if (const Ref<Transform> child = GetTransform().Find("Edge")) edge = child->GetComponent<BoxRenderer>();
  }

  void OnEnable() override { OnLateFrame(); }

  void OnLateFrame() override {
    Fit();
    if (edge) edge->size = IsUpright() ? Vec2(effect->size, effect->length) : Vec2(effect->length, effect->size);
  }

 private:
  bool IsUpright() const { return effect->rotation != 0; }

  void Fit() {
    effect->length = length;
    effect->size = size;
    GetTransform().SetLocalPosition(place);
    if (length <= 0) return;

    const Vec3 origin = GetTransform().Position();
    const Vec3 way = GetTransform().TransformPoint({1, 0, 0}) - origin;
    const auto [start, end] = IsUpright() ? std::pair(origin.x - size / 2, origin.x + size / 2)
                                          : std::minmax({origin.x, origin.x + way.x * length});

    const Ref<Transform> enemy = GetTransform().Parent();
    const Vec2 chest = Vec2(enemy ? enemy->Position() : origin) + Vec2(0, kChestHeight);
    const auto cut = [&](float edge) {
      const float across = edge - chest.x;
      const RaycastHit2D wall = Physics2D::Raycast(chest, {across < 0 ? -1 : 1, 0}, std::abs(across), Layers::WallMask);
      return wall ? wall.point.x : edge;
    };
    const float left = cut(start), right = cut(end);
    if (left == start && right == end) return;
    const float width = std::max(right - left, kLeast);
    if (IsUpright()) {
      effect->size = width;
      return GetTransform().SetPosition({left + width / 2, origin.y, origin.z});
    }
    effect->length = width / std::abs(way.x);
    GetTransform().SetPosition(origin + way * (((way.x > 0 ? left : left + width) - origin.x) / way.x));
  }

  static constexpr float kChestHeight = 1;
  static constexpr float kLeast = 0.1f;

  Ref<Effect> effect;
  Ref<BoxRenderer> edge;
  float length = 0;  // these three as the template has them
  float size = 0;
  Vec3 place{0};
};

REGISTER_COMPONENT(WarningInRoom)
