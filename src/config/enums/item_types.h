#pragma once

#include "foundation/inventory/item_kinds.h"
#include "platform/data/enum.h"

/// The kind of thing that an item record names. Saves hold the numbers and text keys follow the spelling.
ENUM(ItemType, None = -1, Gem, Coin, Energy, Hero, Equipment, EquipmentShard, ExpAccount, BattlePassExp, ItemSelect,
     GachaBox, HeroElement, HeroMedal, HeroShard, GachaKey, DragonScale, Life, SkipAds, RuntimeItem, Random,
     BattlePassPremium, AttributeType, SevenDayPoint, Kit, DailyQuestPoint, WeeklyQuestPoint, Rune, Ticket, Redletter,
     EventDiceCurrencyReward, EventDiceCurrency1, ExchangeCurrency2, EventLotteryCurrency, Rod, Hook, ExchangeFishShop,
     ExcahngeGoldShop, BrokenHook, Fish, Artifact, ArtifactShard, EventStarShard, EventStarToken, ExchangeShop)

/// How analytics group the items that are earned and spent.
ENUM(ItemCategory, None, Currency, Energy, AccountExp, Shard, Gacha, Equipment, Rune, Artifact)

/// The id of each mode's entry ticket.
ENUM(TicketType, All = -1, Tower, BossRaid, GoldMine, Survival = 4, Arena)
