#include "foundation/layers.h"
#include "platform/data/fields.h"
#include "platform/draw/effect.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/transform.h"

/// Cuts an enemy's warning off at the walls on either side of it, where its attack ends too.
class WarningInRoom : public Component {
 public:
  void OnCreate() override {
    effect = GetComponent<Effect>();
    length = effect->length;
    size = effect->size;
    place = GetTransform().LocalPosition();
  }

  void OnEnable() override {
    effect->length = length;
    effect->size = size;
    GetTransform().SetLocalPosition(place);
    if (length <= 0) return;

    const bool isUpright = effect->rotation != 0;
    const Vec3 origin = GetTransform().Position();
    const float ahead = GetTransform().TransformPoint({1, 0, 0}).x > origin.x ? 1 : -1;
    const float start = isUpright ? origin.x - size / 2 : std::min(origin.x, origin.x + ahead * length);
    const float end = start + (isUpright ? size : length);

    const Ref<Transform> enemy = GetTransform().Parent();
    const Vec2 chest = Vec2(enemy ? enemy->Position() : origin) + Vec2(0, kChestHeight);
    const auto cut = [&](float edge) {
      const float way = edge - chest.x;
      const RaycastHit2D wall = Physics2D::Raycast(chest, {way < 0 ? -1 : 1, 0}, std::abs(way), Layers::WallMask);
      return wall ? wall.point.x : edge;
    };
    const float left = cut(start), right = std::max(cut(end), left + kLeast);
    if (left == start && right == end) return;
    (isUpright ? effect->size : effect->length) = right - left;
    const float x = isUpright ? (left + right) / 2 : ahead > 0 ? left : right;
    GetTransform().SetPosition({x, origin.y, origin.z});
  }

 private:
  static constexpr float kChestHeight = 1;
  static constexpr float kLeast = 0.1f;

  Ref<Effect> effect;
  float length = 0;  // these three as the template has them
  float size = 0;
  Vec3 place{0};
};

REGISTER_COMPONENT(WarningInRoom)
