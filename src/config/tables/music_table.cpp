/*
 * Finds a screen's track through an index that Init builds, so Init must run after the rows are
 * filled.
 */
#include "config/tables/music_table.h"

REGISTER_TYPE(MusicScriptableObject)

void MusicScriptableObject::Init() { _backgroundCache.Build(background, &MusicConfig::screenName); }

const MusicConfig& MusicScriptableObject::GetMusicConfig(const std::string& screenName) const {
  const MusicConfig* row = _backgroundCache.Find(screenName);
  return row ? *row : _defauleMusic;
}
