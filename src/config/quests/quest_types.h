#pragma once

#include "platform/data/enum.h"

/// What a quest counts.
ENUM(QuestType, PlayCampaign, PlayDungeon, PlayAnyMode, KillEnemyNormal, KillEnemyElite, KillEnemyBoss, KillAnyEnemy,
     UseGem, UseCoin, UseEnergy, GetGem, GetCoin, GetEnergy, OpenEquipmentNormalBox, OpenEquipmentSilverBox,
     OpenEquipmentBanerBox, OpenHeroNormalBox, OpenHeroBanerBox, UpgradeAnyEquipment, FuseAnyEquipment,
     UseHeroElementId, UseAnyHeroElement, GetAnyHeroShard, GetHeroShardId, LevelUpAnyHero, LevelUpHeroId, PlayEventId,
     DailyLogin, CleanWorldCampaing, EquipEquipmentRarity, UpgradeMastery, LevelAccount, OpenAnyBox, PurchaseAnyPack,
     WatchAds, RewardedAFK, AFK, PlayEventOrTower, EquipRuneRarity, FuseAnyRune, OpenRuneBox, OpenEquipmentS, OpenHeroS,
     PlayTower, EventDiceCurrency1, GachaKey, EventDiceDailyLogin, OpenEquipmentBanerBoxEvent, EventLotteryDailyLogin,
     PlayGoldMine, PlayBossRaid, EventSummerDailyLogin, AnyLevelEquipment, CleanFloorTower, EquipEquipmentRarityPlus,
     OpenArtifactBox, ReachDailyQuestPoint, EventStarDailyLogin)

/// Whether a quest's progress adds up or keeps the highest value reported.
ENUM(QuestCalculatorType, Count, Max)

/// Where a quest's shortcut leads.
ENUM(GotoType, MainMenu, Mastery, Event, EquipmentUpgrade, EquipmentFuse, ShopRaw, ShopGachaEquipment, ShopGachaHero,
     ShopLimitBundle, ShopOffer, MegaAds, TowerEvent, First_Purchase, Starter_Pack, ShopGachaRune, EventDice, BossRaid,
     Shop, SevenDay, ShopGachaArtifact)
