/*
 * Shows looks by writing float parameters into the material of one renderer. Each look maps to a
 * parameter with an on and an off value, and `Set`, `Flash` and the hologram fade all end in
 * `Write`. No count is kept of who switched a look on, so one removal clears it for everyone.
 * Binding finds the renderer and the character, and creation then subscribes to the character's
 * death and revival.
 */
#include "combat/effects/material_property_modifier.h"

#include <array>

#include "combat/actors/character.h"
#include "foundation/helpers/component_utilities.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/math/scalar.h"

REGISTER_COMPONENT(MaterialPropertyModifier)
REGISTER_COMPONENT(ShadowHeroMaterialPropertyModifier)

namespace {

constexpr float kJitterSeconds = 0.1f;
constexpr float kBlinkSeconds = 0.07f;

struct Parameter {
  Parameter(std::string_view name, float on = 1, float off = 0) : id(Material::PropertyId(name)), on(on), off(off) {}

  int id;
  float on;
  float off;
};

/// In the order of the looks.
const Parameter& ParameterOf(auto look) {
  // The look's position in its enum is the index: `Dissolve` is fourth, so it gets the fourth row.
  // Reordering either list alone would switch the wrong effects. The dissolve runs backwards, with
  // 1 as its resting value.
  static const std::array<Parameter, 10> parameters{{
      {"_VibrateFade"},
      {"_RecolorFade"},
      {"_AddColorFade"},
      {"_FullAlphaDissolveFade", 0.5f, 1},
      {"_BlackTintFade"},
      {"_AddHueFade"},
      {"_SineGlowFade", 0.5f},
      {"_HologramFade"},
      {"_PoisonFade", 0.8f},
      {"_RainbowFade"},
  }};
  // `at` throws for a look that has no row, where `[]` would read past the end.
  return parameters.at(static_cast<size_t>(look));
}

/// The figure, and not the shadow or the bar that may come before it.
Ref<Drawable> FindRenderer(const Component& from) {
  if (const auto figure = from.GetComponentInChildren<FigureRenderer>(Inactive::Include)) return figure;
  return from.GetComponentInChildren<Drawable>(Inactive::Include);
}

}  // namespace

void MaterialPropertyModifier::OnBind() {
  // A renderer or character that is already set is kept.
  if (!meshRenderer) meshRenderer = FindRenderer(*this);
  if (!character) character = ComponentUtilities::GetComponentInBranch<Character>(*this);
}

void MaterialPropertyModifier::OnCreate() {
  if (meshRenderer && hitStrength != 1) meshRenderer->material.SetFloat("_HitStrength", hitStrength);
  if (!character) return;
  character->vitals->OnKilled.Subscribe(this, &MaterialPropertyModifier::HandleOnKilled);
  // A character that died as a hologram must not come back from its pool as one.
  character->vitals->OnRevived.Subscribe(this, [this] { Set(Look::Hologram, false); });
}

void MaterialPropertyModifier::HandleOnKilled() {
  // The pooled figure keeps its material, so looks still on at death are cleared here.
  RemoveSuperArmorFx();
  RemoveSlow();
}

void MaterialPropertyModifier::Write(Look look, float value) {
  // Without a renderer the looks do nothing, which lets callers skip the test.
  if (meshRenderer) meshRenderer->material.SetFloat(ParameterOf(look).id, value);
}

void MaterialPropertyModifier::Set(Look look, bool on) {
  Write(look, on ? ParameterOf(look).on : ParameterOf(look).off);
}

Task<> MaterialPropertyModifier::Flash(Look look, float seconds) {
  Set(look, true);
  // Bound to destruction and not to death, so a flash that is running when the character dies
  // still switches itself off.
  co_await Delay(seconds, DestroyToken());
  Set(look, false);
}

Task<> MaterialPropertyModifier::ToggleJitter() {
  return WhenAll({Flash(Look::Vibrate, kJitterSeconds), Flash(Look::Recolor, kJitterSeconds)});
}

Task<> MaterialPropertyModifier::BlinkHeroImmortal(float from, float until) {
  // Needs a character, although creation tolerates having none. Death ends the waits that use this
  // token.
  const CancelToken token = character->vitals->DeadCancellationTokenRef() | DestroyToken();
  const double end = Clock::Time() + until;
  co_await Delay(from, token);
  // A blink starts only if it can finish in time. With `until` at 1 second, the last one starts
  // before 0.93, and a full cycle of on and off takes about 0.14.
  while (Clock::Time() + kBlinkSeconds < end) {
    co_await Flash(Look::Dissolve, kBlinkSeconds);
    co_await Delay(kBlinkSeconds, token);
  }
}

void MaterialPropertyModifier::ActiveHologram(Curve fadeInCurve, float fadeInDuration) {
  FadeInHologram(std::move(fadeInCurve), fadeInDuration).Forget();
}

Task<> MaterialPropertyModifier::FadeInHologram(Curve curve, float duration) {
  const CancelToken token = character->vitals->DeadCancellationTokenRef() | DestroyToken();
  for (float time = 0, value = 0; time < duration;) {
    time += Clock::DeltaTime();
    // The steps compound, since each starts from the last value: a curve that gives 0.5 on two
    // frames running yields 0.5 and then 0.75. The result therefore depends on the frame rate.
    value = Math::Lerp(value, 1, curve.Evaluate(time / duration));
    Write(Look::Hologram, value);
    co_await NextFrame(token);
  }
  // Also reached at once when the duration is zero, as the loop is then skipped.
  Set(Look::Hologram, false);
}

void ShadowHeroMaterialPropertyModifier::OnBind() {
  if (!meshRenderer) meshRenderer = FindRenderer(*this);
}

void ShadowHeroMaterialPropertyModifier::OnEnable() {
  if (meshRenderer) meshRenderer->material.SetFloat("_EnableFrozen", 1);
}

void MaterialPropertyModifier::MoveTo(Ref<Drawable> figure) {
  // The material must be handed over before the renderer is replaced, or the looks that are on
  // would be lost.
  figure->material = meshRenderer->material;
  meshRenderer = std::move(figure);
}
