#pragma once

#include "platform/data/fields.h"
#include "platform/math/color.h"
#include "platform/scene/component.h"
#include "platform/tween/tween.h"

class SortingGroup;
class WorldText;

/// A number or word above a fighter, which holds for a moment and then shrinks and fades.
class FloatingText : public Component {
 public:
  void OnBind() override;
  void OnFrame() override;
  void OnDisable() override;

  virtual void SetOrderLayer(int order);
  /// Shows the value at full size and strength. `element` is the number of a DamageType.
  virtual void Apply(float value, Vec2 spawnPosition, bool isCrit, int element, bool damageDOT);
  virtual void Fade(float a);
  virtual void OnComplete() {}

  Ref<SortingGroup> sortingGroup;
  Ref<WorldText> valueText;
  float lifeTime = 0.5f;  // of the hold
  Vec3 scaleTarget{0.2f, 0.2f, 0};
  float timeFadeOut = 0.5f;

 protected:
  void ShowValue(float value);
  /// Holds, and then fades. A newer hold takes the place of a pending one.
  Task<> WaitFadeOut();

  Tween tweenMove;

 private:
  void StartFadeOut();

  float _timeFadeCount = 0;
  Color _colorChange{1, 1, 1, 1};
  CancelSource _cancellationTokenSource;
  Tween shrink;
  bool canFade = false;
  FIELDS(FloatingText, sortingGroup, valueText, lifeTime, scaleTarget, timeFadeOut)
};

/// A plain floating text.
class InGameFloatingText : public FloatingText {};
