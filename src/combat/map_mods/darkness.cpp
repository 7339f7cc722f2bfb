#include <algorithm>

#include "combat/actors/character.h"
#include "combat/map_mods/base_map_mod.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/draw/darkness_mask.h"
#include "platform/math/curve.h"
#include "platform/scene/transform.h"

/// Darkens all but a circle round the actor.
class DarknessDebuff : public BaseMapModBuffPassive {
 protected:
  static constexpr float kFadeInTime = 1;
  enum class Fading { In, Out };

  /// When the dark comes and goes.
  virtual Task<> Run(CancelToken token) = 0;

  Task<> Fade(Fading fading, float seconds, CancelToken token) {
    for (float elapsed = 0; elapsed < seconds;) {
      co_await NextFrame(token);
      elapsed += Clock::DeltaTime();
      const float share = _curve.Evaluate(std::min(elapsed / seconds, 1.0f));
      SetOpacity(fading == Fading::In ? share : 1 - share);
    }
    SetOpacity(fading == Fading::In ? 1 : 0);
  }

 private:
  static constexpr float _defaultRadius = 0.02f;  // of the mask's scale, to a unit

  void OnLoadSuccess() override { SetOpacity(0); }

  Task<> OnApplyPassive() override {
    mask->material.SetFloat("_MaskScale", GetValue("radius") * _defaultRadius);
    // Out from under the actor, which would turn it and sort it with its figure.
    GetTransform().SetParent(nullptr);
    GetTransform().SetRotation({1, 0, 0, 0});
    Run(DisableToken()).Forget();
    return {};
  }

  void OnUpdate() override { GetTransform().SetPosition(Agent->GetTransform().Position()); }
  void SetOpacity(float opacity) { mask->material.SetFloat("_MainTexAlpha", opacity); }

  Ref<DarknessMask> mask;
  Curve _curve = Curve::Linear();
  FIELDS(DarknessDebuff, mask, Named("curve", _curve))
};

/// The dark falls now and then, holds, and lifts as slowly.
class LightoutDebuff : public DarknessDebuff {
  Task<> Run(CancelToken token) override {
    for (;;) {
      co_await Delay(GetValue("cooldown"), token);
      co_await Fade(Fading::In, kFadeInTime, token);
      co_await Delay(GetValue("duration"), token);
      co_await Fade(Fading::Out, GetValue("duration"), token);
    }
  }
};
REGISTER_COMPONENT(LightoutDebuff)

/// The dark falls once, and stays.
class NearSightedDebuff : public DarknessDebuff {
  Task<> Run(CancelToken token) override { return Fade(Fading::In, kFadeInTime, token); }
};
REGISTER_COMPONENT(NearSightedDebuff)
