#include <cmath>

#include "combat/texts/damage_text_manager.h"
#include "platform/core/clock.h"
#include "platform/draw/world_text.h"
#include "platform/scene/transform.h"

/// Keeps a burst of numbers readable: of two floating texts that cover each other, the upper one slides up.
/// It sits on a child that holds all that is drawn, since the text's own object is moved and scaled by tweens.
class FloatingTextSpacer : public Component {
 public:
  void OnBind() override { text = GetComponentInParent<FloatingText>(Inactive::Include); }
  void OnEnable() override { lift = 0; }

  void OnLateFrame() override {
    if (CoversOneBelow()) lift += speed * Clock::DeltaTime();
    GetTransform().SetLocalPosition({0, lift / text->GetTransform().LocalScale().y, 0});
  }

 private:
  bool CoversOneBelow() const {
    const Vec3 here = text->valueText->GetTransform().Position();
    for (const Ref<FloatingText>& other : DamageTextManager::LiveTexts()) {
      const Vec3 away = here - other->valueText->GetTransform().Position();
      if (other == text || away.y < 0) continue;
      const Vec2 reach = (Extent(*text) + Extent(*other)) / 2.0f;
      if (std::abs(away.x) < reach.x && away.y < reach.y) return true;
    }
    return false;
  }

  /// Digits fill only part of a line's height.
  static Vec2 Extent(const FloatingText& of) {
    return Vec2(of.valueText->Size().x, of.valueText->style.size * 0.9f) * of.GetTransform().LocalScale().y;
  }

  float speed = 30;
  FIELDS(FloatingTextSpacer, speed)

  Ref<FloatingText> text;
  float lift = 0;
};
REGISTER_COMPONENT(FloatingTextSpacer)
