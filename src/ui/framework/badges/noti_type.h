#pragma once

#include "platform/data/enum.h"

/// What a notification badge can point out.
ENUM(NotiType, None = -1, Mastery = 0, SelectMapAll = 100, SelectMap, GachaHeroNormalAds = 110, GachaHeroNormalKey1,
     GachaHeroNormalKey10, GachaEquipmentNormalAds, GachaEquipmentNormalKey1, GachaEquipmentNormalKey10,
     GachaEquipmentSilverAds, GachaEquipmentSilverKey1, GachaEquipmentBannerSKey1 = 119, GachaEquipmentBannerSKey10,
     GachaEquipmentBannerLimitedKey1 = 122, GachaEquipmentBannerLimitedKey10, GachaHeroBannerKey1, GachaHeroBannerKey10,
     ShopRawAdsGem = 130, ShopRawAdsCoin, ShopOfferDailyAds, ShopBestDeal, ShopBestDealAll, ShopOfferWeeklyAds,
     ShopOfferMonthlyAds, HeroStarUpgrade = 150, BattlePassNewSeason = 200, BattlePassCanClaimReward,
     BattlePassNewQuest, BattlePassCanCalimQuest, BattlePassNormal, MonthlyDailyRewards = 300, AccountPassRewards,
     AccountPassRewards_Group, TowerPassRewards, TowerPassRewards_Group, TowerRewards, CampaignPassRewards,
     CampaignPassRewards_Group, DailyLogin = 400, SevenDayReward = 500, SevenDayCompleteQuest, SevenDayNewDay,
     SevenDayNewDayAll, SevenDayCompleteQuestDay, GoldMine = 600, GoldMineX2, NewHero = 700, HeroCanUnlock,
     HeroCanStarUp, HeroCanLevelUp, HeroCanUpSkillTree, HeroCanLevelUpForHero, HeroCanStarUpForHero,
     HeroCanUnlockForHero, HeroCanUpSkillTreeForHero, NewEquipment = 900, FuseEquipment, UpgradeLevelEquipment,
     First_Purchase = 1000, Starter_Pack, MegaAds, EventDiceBundle = 1100, EventDiceExchangShop, EventDiceTask,
     EventDiceChest, ContinuousBundle = 1200, EventLotteryBundle = 1300, EventLotteryExchangShop, EventLotteryTask,
     EventLotteryPass, EventLotteryContinous, EventLotterySpin1, EventLotterySpin10, EventSummerBundle = 1400,
     EventSummerExchangShop, EventSummerTask, EventSummerAtlas, EventSummerExchangShopGold, EventSummerAtlasMap,
     JoinCommunity = 2000, HasEquippable = 20001, Group_Bundle = 30000, Daily_Quest, Weekly_Quest,
     DungeonEvent_NewEvent = 40000, DungeonEvent_Rewards, DungeonEvent_Rewards_Difficult,
     Gacha_Rune_Normal_Key_1 = 50000, Gacha_Rune_Normal_Key_5, Fuse_Rune, Has_New_Rune, Has_Rune_Equippable,
     ShopOfferRuneDailyAds = 60000, ShopOfferRuneWeeklyAds, ShopOfferRuneMonthlyAds, BossRaid_Playable = 80000,
     BossRaid_Rewards, BossRaid_Sweepable, Artifact, Artifact_Gacha, Artifact_Gacha_1, Artifact_Gacha_10,
     Survival = 200000, Survival_Highscore, Survival_Ads, Event1_Mission = 300000, Event1_Task, Event1_BundleFree,
     Event1_Exchange, Arena, Gacha_Wishlist = 400000)
