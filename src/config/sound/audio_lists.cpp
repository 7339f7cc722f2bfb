#include "config/sound/music_list.h"
#include "config/sound/sound_list.h"
#include "platform/audio/audio.h"

namespace Audio {

void PlaySound(ZQAudioLibrarySounds sound) { PlaySound(EnumName(sound)); }
void StopSound(ZQAudioLibrarySounds sound) { StopSound(EnumName(sound)); }
void PlayMusic(ZQAudioLibraryMusic music, float fadeSeconds) { PlayMusic(EnumName(music), fadeSeconds); }
void StopMusic(ZQAudioLibraryMusic music, float fadeSeconds) { StopMusic(EnumName(music), fadeSeconds); }

}  // namespace Audio
