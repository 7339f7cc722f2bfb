/*
 * Finds a screen's track in the music table, and remembers it so that it can be resumed.
 */
#include "ui/framework/windows/music_controller.h"

#include "config/core/config_utils.h"
#include "config/tables/music_table.h"
#include "platform/audio/audio.h"

void MusicController::Init() { Config = ConfigUtils::GetDatabase<MusicScriptableObject>(); }

void MusicController::PlayMusic(const std::string& screenName) {
  if (!Config) return;
  const MusicType music = Config->GetMusicConfig(screenName).music;
  // The exchange stores the new track while it compares, so a repeated one ends here.
  if (std::exchange(_musicType, music) == music) return;
  Audio::ResumeMusic(EnumName(music));
}

void MusicController::Resume() const {
  if (Audio::CurrentMusic() != EnumName(_musicType)) Audio::PlayMusic(EnumName(_musicType));
}
