#pragma once

#include "platform/data/enum.h"

/// A group of the feature-unlock table.
ENUM(EFeatureGroup, Campaign, Mastery, Upgrade, Guild, Event, Gift, Battle_Pass, Account_Pass, Mega_ad, Shop, Other,
     IAP)

/// Anything that can be locked, unlocked, badged or opened by a link. Saves hold the numbers.
ENUM(EFeature, CommingSoon, None, Limited_banner, Best_Deal, Offer, Equipment_Gacha, Hero_Gacha, Pet_Gacha, Raw, Hero,
     Equipment, HeroLevelUp, HeroStarUp, Skin, Level_up, Fuse, Refund, WeeklyEvent, SpecialEvent, Arena, Battle_Pass,
     Account_Pass, Campaign, Mega_ad, Gift, Shop, Upgrade, Event, Mastery, World_Pack, Pet, Any, Daily_Login, Seven_Day,
     First_Purchase, Starter_Pack, Rating, DailyQuest, WeeklyQuest, Rune, QuickHuntButton, QuickHuntCard, SkipAds,
     Tower, BossRaid, EventDice, GoldMine, EventLottery, EventGoldMineX2, EventSummer, EventSurvival, Artifact,
     EventStar, Talent)

/// What opens a feature.
ENUM(EUnlockFunction, Level_Account, Clear_Campaign, Free)
