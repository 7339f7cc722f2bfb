#pragma once

#include <deque>
#include <memory>
#include <string>
#include <string_view>

class Mixer;

/// Sounds and music by the names they have in assets/sounds and assets/music (see docs/sound.md). An unknown name is
/// logged as an error. Until a mixer is connected nothing is synthesised.
namespace Audio {

void PlaySound(std::string_view name, float volume = 1);
void StopSound(std::string_view name);

/// Starts a piece from its beginning and loops it. It takes over from the current one, across the fade.
void PlayMusic(std::string_view name, float fadeSeconds = 0);
/// Takes over at once, and goes on in the bar in which the piece was last left.
void ResumeMusic(std::string_view name);
/// Does nothing unless that piece is the current one.
void StopMusic(std::string_view name, float fadeSeconds = 0);
void StopAllMusic(float fadeSeconds = 0);
/// Empty when there is none.
const std::string& CurrentMusic();

/// Volumes are the positions of the player's sliders, 0 to 1.
void SetSoundVolume(float volume);
void SetMusicVolume(float volume);
float SoundVolume();
float MusicVolume();

/// Holds everything where it is. Sounds asked for meanwhile start when it ends.
void SetPaused(bool paused);
bool IsPaused();

/// The names of the last few hundred sounds played, oldest first.
const std::deque<std::string>& RecentSounds();

void Connect(std::shared_ptr<Mixer> mixer);

}  // namespace Audio
