#include "map/feedback/frame_cues.h"
#include "movement/body/character_actor.h"
#include "platform/audio/audio.h"
#include "platform/core/clock.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "platform/scene/transform.h"

/// Lets a character be heard and seen to land. A clip could not: at a run there is none for it.
class LandingEffect : public Component {
 public:
  void OnEnable() override {
    takeOff.reset();
    if (const auto body = GetComponentInParent<CharacterActor>()) {
      body->OnGroundedStateExit.Subscribe(this, [this] { takeOff = Clock::Time(); }).Until(DisableToken());
      body->OnGroundedStateEnter.Subscribe(this, &LandingEffect::Land).Until(DisableToken());
    }
  }

 private:
  void Land() {
    constexpr float kShortestFlight = 0.15;  // a gate sets the hero down, and a step in the ground is no jump
    const auto since = std::exchange(takeOff, std::nullopt);
    if (!since || Clock::Time() - *since < kShortestFlight) return;
    Audio::PlaySound(sound);
    PlayEffectByFrame::GetVfx(effect.key, GetTransform().Position(), Quat(1, 0, 0, 0), DestroyToken()).Forget();
  }

  std::string sound;
  AssetRef effect;
  std::optional<double> takeOff;  // none until the character has first stood
  FIELDS(LandingEffect, sound, effect)
};

REGISTER_COMPONENT(LandingEffect)
