#include <string>

#include "platform/audio/audio.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

/// Gives an effect its sound, which plays each time the object is switched on or leaves its pool.
class SoundOnEnable : public Component {
 public:
  void OnEnable() override { Audio::PlaySound(sound); }

 private:
  std::string sound;
  FIELDS(SoundOnEnable, sound)
};
REGISTER_COMPONENT(SoundOnEnable)
