#pragma once

#include <cstdint>
#include <vector>

#include "combat/texts/floating_text.h"

class Sprite;
class SpriteRenderer;

/// A running total of damage over time, beside the icon of its element.
class DOTFloatingText : public FloatingText {
 public:
  void OnEnable() override;
  void OnComplete() override;

  using FloatingText::Apply;
  /// Above 100, the hundreds of `damageType` choose the icon.
  void Apply(float value, int damageType);

  std::vector<Ref<SceneObject>> iconElements;

 private:
  float _totalDamage = 0;
  FIELDS(DOTFloatingText, iconElements)
};

/// A reward's icon and amount above the place where it was won.
class ReceiveRewardFloatingText : public FloatingText {
 public:
  static constexpr float s_heightOffset = 1.5f;

  using FloatingText::Apply;
  void Apply(Vec2 spawnPosition, const Sprite& sprite, int64_t number);

 private:
  Ref<SpriteRenderer> _image;
  Ref<WorldText> _number;
  FIELDS(ReceiveRewardFloatingText, _image, _number)
};

/// For tuning the numbers: shows a hit of 100 wherever the pointer is pressed.
class TestDamageTexts : public Component {
 public:
  void OnFrame() override;

 private:
  Task<> ShowAt(Vec2 point);
};
