#pragma once

#include <string>
#include <vector>

#include "config/core/table.h"
#include "config/enums/music_type.h"

/// The track of one screen.
struct MusicConfig {
  std::string screenName;
  MusicType music = MusicType::BGM_MainMenu;
  FIELDS(MusicConfig, screenName, music)
};

/// The background music of the menus.
class MusicScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;

  /// A screen without a row plays the main menu's track.
  const MusicConfig& GetMusicConfig(const std::string& screenName) const;

  std::vector<MusicConfig> background;

 private:
  RowIndex<std::string, MusicConfig> _backgroundCache{Duplicates::KeepFirst};
  MusicConfig _defauleMusic;
  FIELDS(MusicScriptableObject, background)
};
