#pragma once

#include <string>

#include "config/enums/music_type.h"
#include "platform/core/ref.h"

class MusicScriptableObject;

/// Chooses the music by the screen that is showing.
class MusicController {
 public:
  void Init();
  /// Screens that share a track do not restart it, and one that is left for another goes on later.
  void PlayMusic(const std::string& screenName);
  /// Goes back to its own track after something else, such as a battle, has changed the music.
  void Resume() const;

  Ref<MusicScriptableObject> Config;

 private:
  MusicType _musicType = MusicType::BGM_MainMenu;  // which the boot starts
};
