#include "map/feedback/frame_cues.h"
#include "movement/body/character_actor.h"
#include "platform/audio/audio.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "platform/scene/transform.h"

/// Lets a character be heard and seen to land. A clip could not: at a run there is none for it.
class LandingEffect : public Component {
 public:
  void OnEnable() override {
    if (const auto body = GetComponentInParent<CharacterActor>()) {
      body->OnGroundedStateEnter.Subscribe(this, &LandingEffect::Land).Until(DisableToken());
    }
  }

 private:
  void Land() {
    Audio::PlaySound(sound);
    PlayEffectByFrame::GetVfx(effect.key, GetTransform().Position(), Quat(1, 0, 0, 0), DestroyToken()).Forget();
  }

  std::string sound;
  AssetRef effect;
  FIELDS(LandingEffect, sound, effect)
};

REGISTER_COMPONENT(LandingEffect)
