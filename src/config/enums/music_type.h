#pragma once

#include "platform/data/enum.h"

/// A background music track.
ENUM(MusicType, BGM_MainMenu, BGM_BossRoom, BGM_WitchRoom, BGM_World_1, BGM_World_2, BGM_World_3, BGM_World_4,
     BGM_World_5, BGM_World_45, BGM_World_6, BGM_Tower, BGM_World_7, BGM_BossRaid, BGM_ScreenEventDice,
     BGM_ScreenEventLottery, BGM_ScreenEventSummer, BGM_Survival, BGM_Arena, BGM_World_8, BGM_World_9, BGM_World_10,
     BGM_World_11, BGM_World_12, BGM_BossRoom_Beasts, BGM_BossRoom_Machines, BGM_BossRoom_Courtiers, BGM_BossRoom_Last,
     BGM_Summon, BGM_Shop)
