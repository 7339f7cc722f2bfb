#pragma once

#include "platform/data/enum.h"

/// One of the four star events.
ENUM(EventStarType, HeroStarEvent, EquipmentStarEvent, RuneStarEvent, ArtifactStarEvent)

/// The list that a quest belongs to.
ENUM(QuestCategoryType, BattlePassDaily, BattlePassSeason, SevenDay, DailyQuest, WeeklyQuest, EventDice, EventLottery,
     EventSummer, EventStarDaily)

/// Which rules text a screen shows.
ENUM(RuleType, None, EventDice, BossRaid, BossRaid_Rank, EventLottery, EventSummer, EventStar, Arena)
