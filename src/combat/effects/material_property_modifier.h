#pragma once

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/math/curve.h"
#include "platform/scene/component.h"

class Character;
class Drawable;

/// Shows a character's state on its figure: the hit flash, super armour, slowness, immunity. What each looks like is
/// in assets/draw/materials.json. Timed looks run on game time, and of two that overlap the first to end ends both.
class MaterialPropertyModifier : public Component {
 public:
  void ApplySlow() { Set(Look::Slow, true); }
  void RemoveSlow() { Set(Look::Slow, false); }
  /// The last breath shares its tint with slowness.
  void ApplyLastBreath() { Set(Look::Slow, true); }
  void RemoveLastBreath() { Set(Look::Slow, false); }
  void ApplyInvincible() { Set(Look::Rainbow, true); }
  void RemoveInvincible() { Set(Look::Rainbow, false); }
  void ApplyActiveSkill0005() { Set(Look::Glow, true); }
  void RemoveActiveSkill0005() { Set(Look::Glow, false); }
  void ApplySuperArmorFx() { Set(Look::SuperArmor, true); }
  void RemoveSuperArmorFx() { Set(Look::SuperArmor, false); }

  /// The flash and shiver of a hit.
  Task<> ToggleJitter();
  Task<> Active0008(int milliseconds) { return Flash(Look::Poison, static_cast<float>(milliseconds) / 1000); }
  Task<> ToggleHeroImmortal(int milliseconds) { return Flash(Look::Dissolve, static_cast<float>(milliseconds) / 1000); }
  /// Blinks while nothing can hurt the hero, from and until so many seconds from now.
  Task<> BlinkHeroImmortal(float from, float until);
  Task<> ToggleHeroBoon73(float seconds) { return Flash(Look::HolyShield, seconds); }
  /// Each frame closes the curve's share of the gap to a full hologram; then it is gone at once.
  void ActiveHologram(Curve fadeInCurve, float fadeInDuration);
  /// For a character that changes its figure. The looks that are on go with it.
  void MoveTo(Ref<Drawable> figure);

  void OnBind() override;
  void OnCreate() override;

 private:
  enum class Look { Vibrate, Recolor, Slow, Dissolve, SuperArmor, HolyShield, Glow, Hologram, Poison, Rainbow };

  void Set(Look look, bool on);
  void Write(Look look, float value);
  Task<> Flash(Look look, float seconds);
  Task<> FadeInHologram(Curve curve, float duration);
  void HandleOnKilled();

  Ref<Drawable> meshRenderer;
  Ref<Character> character;
  float hitStrength = 1;  // how much of the flash and shiver shows
  FIELDS(MaterialPropertyModifier, meshRenderer, character, hitStrength)
};

/// Gives a hero's shadow copy its frozen look.
class ShadowHeroMaterialPropertyModifier : public Component {
 public:
  void OnBind() override;
  void OnEnable() override;

 private:
  Ref<Drawable> meshRenderer;
  FIELDS(ShadowHeroMaterialPropertyModifier, meshRenderer)
};
