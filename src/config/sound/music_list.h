#pragma once

#include "platform/data/enum.h"

/// Every piece of music; each has a score of the same name in assets/music/. A `MusicType` of the tables has the same
/// number here.
ENUM(ZQAudioLibraryMusic, BGM_MainMenu, BGM_BossRoom, BGM_WitchRoom, BGM_World_1, BGM_World_2, BGM_World_3, BGM_World_4,
     BGM_World_5, BGM_World_45, BGM_World_6, BGM_Tower, BGM_World_7, BGM_BossRaid, BGM_ScreenEventDice,
     BGM_ScreenEventLottery, BGM_ScreenEventSummer, BGM_Survival, BGM_Arena, BGM_World_8, BGM_World_9, BGM_World_10,
     BGM_World_11, BGM_World_12, BGM_BossRoom_Beasts, BGM_BossRoom_Machines, BGM_BossRoom_Courtiers, BGM_BossRoom_Last,
     BGM_Summon, BGM_Shop)

namespace Audio {

void PlayMusic(ZQAudioLibraryMusic music, float fadeSeconds = 0);
void ResumeMusic(ZQAudioLibraryMusic music);
void StopMusic(ZQAudioLibraryMusic music, float fadeSeconds = 0);

}  // namespace Audio
