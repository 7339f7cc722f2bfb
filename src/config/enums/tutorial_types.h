#pragma once

#include "platform/data/enum.h"

/// A soft step only points at its target; a hard one blocks everything else.
ENUM(ETutorialType, Soft, Hard)

/// A tutorial of the menus.
ENUM(ETutorialCategory, Battle, Mastery, Equipment_Gacha, Hero_Gacha, First_Equipment, Hero_Upgrade, Equipment_Upgrade,
     Equipment_Equip)

/// What a tutorial step waits for.
ENUM(ETutorialAction, Click, Wait)

/// What sets a tutorial off.
ENUM(ETutorialConditionTrigger, Unlock_Mastery, Unlock_Gacha_Equipment)
