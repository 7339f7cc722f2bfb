#pragma once

#include <array>

/// The products that the code knows by name. The shop table has all the rest.
namespace IAPProductIds {

inline constexpr char RemoveAds[] = "remove_ads";
inline constexpr char MonthlyPack[] = "monthly_pack_0";
/// While it runs, battles pay more coins.
inline constexpr char SpecialMonthlyPack[] = "monthly_pack_1";
/// For thirty days, and with free rerolls of boons.
inline constexpr char GemCard[] = "gem_card_0";
inline constexpr char PermanentGemCard[] = "gem_card_1";

inline constexpr char BossRaidSweepCard[] = "card_boss_raid_sweep";
inline constexpr char GoldMineSweepCard[] = "card_gold_mine_sweep";
inline constexpr char DungeonCard[] = "card_dungeon_month";
inline constexpr char DungeonForeverCard[] = "card_dungeon_lifetime";
inline constexpr char QuickHuntCard[] = "card_quick_hunt";

/// Gems for a player who has fallen in a battle.
inline constexpr std::array ReviveGems{"gems_300", "gems_850"};

inline constexpr char BattlePassPremium[] = "battle_pass_premium";
inline constexpr char BattlePassPremiumPlus[] = "battle_pass_royal";
// Two premium lanes for each group of levels.
inline constexpr std::array AccountPass{"account_pass_0_1", "account_pass_0_2", "account_pass_1_1",
                                        "account_pass_1_2", "account_pass_2_1", "account_pass_2_2"};
inline constexpr std::array TowerPass{"tower_pass_0_1", "tower_pass_0_2", "tower_pass_1_1",
                                      "tower_pass_1_2", "tower_pass_2_1", "tower_pass_2_2"};
/// One for each group.
inline constexpr std::array CampaignPass{"campaign_pass_0_1", "campaign_pass_1_1"};

}  // namespace IAPProductIds
