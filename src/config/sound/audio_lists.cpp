/*
 * Lets callers pick a sound or piece of music by enumerator: each function turns it into its name,
 * whose type selects the name-taking overload rather than calling itself again.
 */
#include "config/sound/music_list.h"
#include "config/sound/sound_list.h"
#include "platform/audio/audio.h"

namespace Audio {

void PlaySound(ZQAudioLibrarySounds sound, float volume) { PlaySound(EnumName(sound), volume); }
void StopSound(ZQAudioLibrarySounds sound) { StopSound(EnumName(sound)); }
void PlayMusic(ZQAudioLibraryMusic music, float fadeSeconds) { PlayMusic(EnumName(music), fadeSeconds); }
void ResumeMusic(ZQAudioLibraryMusic music) { ResumeMusic(EnumName(music)); }
void StopMusic(ZQAudioLibraryMusic music, float fadeSeconds) { StopMusic(EnumName(music), fadeSeconds); }

}  // namespace Audio
