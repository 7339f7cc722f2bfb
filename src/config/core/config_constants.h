#pragma once

#include <cstdint>
#include <limits>
#include <string>

#include "platform/time/time_span.h"

/// The fixed numbers of the game. Times are in seconds.
namespace ConfigConstants {

inline constexpr int TeamPlayer = 0;
inline constexpr int TeamEnemy = 1;

inline constexpr const char* StartScene = "StartScene";
inline constexpr const char* MenuScene = "MenuScene";
inline constexpr const char* BattleScene = "BattleScene";
inline constexpr const char* popup_actor_intro = "ActorIntro/PopupActorIntro_{0}.prefab";

/// The plain piece for each slot, the weapon first. A new player starts with the weapon, and they stand in for the gear
/// of others that is not known.
inline constexpr int DefaultEquipment[] = {40000, 41007, 42011, 43015, 44019, 45000};
inline constexpr int StarterWeapon = DefaultEquipment[0];

/// A clock that shows an earlier one has an empty battery.
inline constexpr int FirstYear = 2026;

inline constexpr int64_t TimeOfDaySeconds = 86400;
inline constexpr int64_t TimeOfWeekSeconds = 7 * TimeOfDaySeconds;
inline constexpr int64_t TimeOfMonths = 30 * TimeOfDaySeconds;
/// Between two loads of the cloud save, once the free ones are used.
inline constexpr TimeSpan DayCanLoadUserData = TimeSpan::FromTicks(3 * TimeSpan::kTicksPerDay);

// The main menu shows its queued popups from the lowest priority up.
inline constexpr int kFirstPriority = std::numeric_limits<int>::min();
inline constexpr int PriorityNewVersion = kFirstPriority + 50;
inline constexpr int PriorityShowGameProgression = kFirstPriority + 60;
inline constexpr int PriorityShowPopupLevelAccount = kFirstPriority + 61;  // plus the level
inline constexpr int PriorityShowMapUnlock = kFirstPriority + 100;
inline constexpr int PriorityShowPopupFeatureUnlock = kFirstPriority + 102;  // minus the feature's number
inline constexpr int PriorityShowPopupRating = -2000000;
inline constexpr int PriorityShowPopupEventDice = -1000001;
inline constexpr int PriorityShowPopupDailyLogin = -1000000;
inline constexpr int PriorityShowPopupCards = -999999;
inline constexpr int PriorityShowPopupContinuousBundle = -999998;
inline constexpr int PriorityShowPopupEventGoldMineX2 = -999997;
inline constexpr int PriorityShowPopupEventStar = 100;
inline constexpr int PriorityShowPopupEventSevenDay = 1000001;
inline constexpr int NumberPopupBundleShowInMainMenu = 1;

// Battle
inline constexpr int CountReviveMax = 1;
inline constexpr int MaxEnergy = 30;
inline constexpr int64_t TimeCooldowEnergy = 540;
inline constexpr int SurvivalWaveSkipOffset = 10;
inline constexpr float OfsetCanMoveNormalWhenMoveFall = 0.5f;

// Heroes
inline constexpr int HeroShardAll = -1;             // the item id of shards for any hero
inline constexpr int HeroShardUpgradeStarAll = -2;  // and of those for any hero's stars
inline constexpr int HeroShardConvertIfHeroExist = 10;
inline constexpr int MaxLevelHero = 79;
inline constexpr int HeroStarMax = 5;
inline constexpr int HeroSkillTreeMax = 15;  // the last node, counted from 0
inline constexpr int TimeMasteryBoots = 3600;

// Gear
inline constexpr int MaxLevelEquipment = 119;
inline constexpr int RequireItemFuse = 3;
inline constexpr int RequireItemFuseDivine = 2;
inline constexpr int RequireItemFuseAsscent = 2;
inline constexpr int MaxSlotHexagon = 4;
inline constexpr int MaxSlotSquare = 4;
inline constexpr int MaxSlotCircle = 2;
inline constexpr int MaxStarArtifact = 15;
inline constexpr int ArtifactShardConvertFromArtifactExist = 10;

// Summons
inline constexpr int64_t TimeRateUpNewItemGacha = TimeOfDaySeconds;
inline constexpr float GachaHeroNormalSoftPity5 = 4;
inline constexpr float GachaHeroNormalSoftPity10 = 1;
inline constexpr float GachaNormalRateDrop = 1;
inline constexpr float GachaBannerRateDrop = 1;
inline constexpr int GachaBanner_Pity_1 = 10;
inline constexpr int GachaBanner_Pity_2 = 50;
inline constexpr float RateToGet2RuneSummon = 0.2f;

// Shop
inline constexpr int MaxLimitAds = 1000;
inline constexpr int GemToCoin = 20;
inline constexpr int GemToExpBattlePass = 2;
inline constexpr int AmountFreeGemPremiumCards = 10;
inline constexpr float MonthlyPackCoinBonus = 5;
inline constexpr int BundleStamina499RepeatAfter = 259200;
inline constexpr int BundleStamina499AvailableDuration = 14400;

// Events and passes
inline constexpr int WeeklyEventLimitPlay = 3;
inline constexpr int WeeklyEventEnergy = 5;
inline constexpr int EventDiceMaxBox = 24;
inline constexpr int EventStarMaxMainQuestLoop = 3;
inline constexpr int LevelMaxBattlePass = 31;
inline constexpr int64_t TimeRemainBattlePass = 28 * TimeOfDaySeconds;
inline constexpr int LevelUnlockDailyLogin = 3;
inline constexpr int LevelUnlockSevenDay = 6;
inline constexpr int DayEndSevenDay = 14;

// Settings of the general table. They are zero or empty until the preload is done, and are then read once.
float TimeResetCombo();
int PriorityShowPopupMonthlyPack();
int PriorityShowPopupBundle();
int PriorityShowTutorial();
int PriorityShow_Starter_Pack();
int PriorityShow_First_Purchase();
int TimeShowBattleTutWhenDoNothing();
int TimeSwapItem_Top_SevenDayLogin();
int64_t Starter_Pack_Show_Popup_Duration();
int64_t First_Purchase_Show_Popup_Duration();
std::string playStoreUrl();

}  // namespace ConfigConstants

/// The keys under which the player's record marks the battle tutorials as done.
namespace TutorialKeys {

inline constexpr const char* controller_tut = "controller_tut";
inline constexpr const char* active_skill_tut = "active_skill_tut";

}  // namespace TutorialKeys
