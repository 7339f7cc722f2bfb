/*
 * Holds the texts that name where something came from or went, in three groups: finished texts,
 * patterns with numbered places, and the types of `product_show`. Finished texts are passed as
 * they are, while a pattern must go through `Format` first, for some of them by way of the
 * functions at the end. The constants are char arrays that become a std::string at the call, and
 * the functions return a std::string, so both fit a `const std::string&` parameter.
 */
#pragma once

#include <string>

// A scoped enum has a known size without its list of values, so these declarations are enough to
// pass one by value. Code that names a value must include the enum's own header.
enum class Community;
enum class ETutorialCategory;
enum class GameMode;

/// Where something was earned or spent: the `source` of grants, payments and their events. Reports depend on these
/// texts, so they never change, even where one belies its name.
namespace ZQAnalyticsServiceSource {

// `inline` gives the whole program one copy of each text, though many files include this header.
// Compare a source as a std::string: `==` between two of these arrays would compare addresses, not
// letters.
inline constexpr char battle_pass_reward_pre_season[] = "battle_pass_reward_pre_season";
inline constexpr char battle_pass_reward_loop_extra[] = "battle_pass_reward_loop_extra";
inline constexpr char event_summer_reel_it_in[] = "event_summer_reel_it_in";
inline constexpr char event_summer_atlas[] = "event_summer_atlas";
inline constexpr char event_summer[] = "event_summer";
// The gold exchanges have texts of their own, apart from event_lottery_exchange_item and
// event_summer_exchange_item. A total over all exchanges must add both.
inline constexpr char event_lottery_exchange_item_gold[] = "event_lottery_exchange_item_gold";
inline constexpr char event_summer_exchange_item_gold[] = "event_summer_exchange_item_gold";
inline constexpr char event_summer_exchange_item[] = "event_summer_exchange_item";
inline constexpr char event_summer_bundle_item[] = "event_summer_bundle_item";
inline constexpr char event_summer_quest[] = "event_summer_quest";
// The underscore is needed because NULL is a standard macro. The text is the four letters, not an
// empty one, so an analytics parameter keeps it as a value where an empty text would be dropped.
inline constexpr char NULL_[] = "NULL";
inline constexpr char reroll_boon[] = "reroll_boon";
inline constexpr char buy_coin_by_gem[] = "buy_coin_by_gem";
inline constexpr char select_map[] = "select_map";
inline constexpr char revive[] = "revive";
inline constexpr char daily_login[] = "daily_login";
inline constexpr char daily_quest[] = "daily_quest";
inline constexpr char weekly_quest[] = "weekly_quest";
inline constexpr char convert_equipment[] = "convert_equipment";
inline constexpr char shop_raw_coin[] = "shop_raw_coin";
inline constexpr char shop_raw_gem[] = "shop_raw_gem";
// The shop offers and the rune offers below each have a daily, a weekly and a monthly text, so the
// two kinds stay apart in reports.
inline constexpr char shop_offer_daily_ads[] = "shop_offer_daily_ads";
inline constexpr char shop_offer_weekly_ads[] = "shop_offer_weekly_ads";
inline constexpr char shop_offer_monthly_ads[] = "shop_offer_monthly_ads";
inline constexpr char shop_rune_offer_daily_ads[] = "shop_rune_offer_daily_ads";
inline constexpr char shop_rune_offer_weekly_ads[] = "shop_rune_offer_weekly_ads";
inline constexpr char shop_rune_offer_monthly_ads[] = "shop_rune_offer_monthly_ads";
inline constexpr char screen_inventory_upgrade_hero[] = "screen_inventory_upgrade_hero";
inline constexpr char screen_inventory_upgrade_star_hero[] = "screen_inventory_upgrade_star_hero";
inline constexpr char unlock_hero[] = "unlock_hero";
inline constexpr char upgrade_skill_tree[] = "upgrade_skill_tree";
// In the gacha families the end of the text tells the means, `ads`, `gem` or `key`, and for the
// last two a number. A caller has to pick the constant that matches both.
inline constexpr char gacha_equipment_normal_ads[] = "gacha_equipment_normal_ads";
inline constexpr char gacha_equipment_normal_gem_1[] = "gacha_equipment_normal_gem_1";
inline constexpr char gacha_equipment_normal_gem_10[] = "gacha_equipment_normal_gem_10";
inline constexpr char gacha_equipment_normal_key_1[] = "gacha_equipment_normal_key_1";
inline constexpr char gacha_equipment_normal_key_10[] = "gacha_equipment_normal_key_10";
// This family has no `gem_10` text, unlike the normal and banner ones.
inline constexpr char gacha_equipment_silver_ads[] = "gacha_equipment_silver_ads";
inline constexpr char gacha_equipment_silver_gem_1[] = "gacha_equipment_silver_gem_1";
inline constexpr char gacha_equipment_silver_key_1[] = "gacha_equipment_silver_key_1";
inline constexpr char gacha_equipment_silver_key_10[] = "gacha_equipment_silver_key_10";
inline constexpr char gacha_equipment_banner_gem_1[] = "gacha_equipment_banner_gem_1";
inline constexpr char gacha_equipment_banner_gem_10[] = "gacha_equipment_banner_gem_10";
inline constexpr char gacha_equipment_banner_key_1[] = "gacha_equipment_banner_key_1";
inline constexpr char gacha_equipment_banner_key_10[] = "gacha_equipment_banner_key_10";
inline constexpr char gacha_hero_normal_ads[] = "gacha_hero_normal_ads";
inline constexpr char gacha_hero_normal_key_1[] = "gacha_hero_normal_key_1";
inline constexpr char gacha_hero_normal_gem_1[] = "gacha_hero_normal_gem_1";
inline constexpr char gacha_hero_normal_key_10[] = "gacha_hero_normal_key_10";
// Runes come with 1 and 5, not with 1 and 10 as the equipment families do.
inline constexpr char gacha_rune_key_1[] = "gacha_rune_key_1";
inline constexpr char gacha_rune_gem_1[] = "gacha_rune_gem_1";
inline constexpr char gacha_rune_gem_5[] = "gacha_rune_gem_5";
inline constexpr char gacha_rune_key_5[] = "gacha_rune_key_5";
// The artifact constants for 5 stand further down, and their texts differ from their names.
inline constexpr char gacha_artifact_key_1[] = "gacha_artifact_key_1";
inline constexpr char gacha_artifact_gem_1[] = "gacha_artifact_gem_1";
// The event banner and the plain hero banner below are separate families, told apart only by the
// word `event`.
inline constexpr char gacha_hero_event_banner_gem_1[] = "gacha_hero_event_banner_gem_1";
inline constexpr char gacha_hero_event_banner_gem_10[] = "gacha_hero_event_banner_gem_10";
inline constexpr char gacha_hero_event_banner_key_1[] = "gacha_hero_event_banner_key_1";
inline constexpr char gacha_hero_event_banner_key_10[] = "gacha_hero_event_banner_key_10";
inline constexpr char gacha_hero_banner_gem_1[] = "gacha_hero_banner_gem_1";
inline constexpr char gacha_hero_banner_gem_10[] = "gacha_hero_banner_gem_10";
inline constexpr char gacha_hero_banner_key_1[] = "gacha_hero_banner_key_1";
inline constexpr char gacha_hero_banner_key_10[] = "gacha_hero_banner_key_10";
inline constexpr char equipment_recycle[] = "equipment_recycle";
inline constexpr char equipment_fuse[] = "equipment_fuse";
inline constexpr char rune_fuse[] = "rune_fuse";
inline constexpr char play_campaign[] = "play_campaign";
inline constexpr char play_dungeon[] = "play_dungeon";
inline constexpr char play_survival[] = "play_survival";
inline constexpr char weekly_event_achievement[] = "weekly_event_achievement";
inline constexpr char level_up_account[] = "level_up_account";
// Also the beginning of every `gacha_` text, so a report must match the whole text and not just
// its start. The same goes for gold_mine, event_dice and event_lottery.
inline constexpr char gacha[] = "gacha";
inline constexpr char unlock_button[] = "unlock_button";
inline constexpr char battle_pass_reward[] = "battle_pass_reward";
inline constexpr char battle_pass_daily_quest[] = "battle_pass_daily_quest";
inline constexpr char battle_pass_season_quest[] = "battle_pass_season_quest";
inline constexpr char battle_pass_buy_exp[] = "battle_pass_buy_exp";
// A finished text, not to be confused with the pattern tutorial_source, which GetTutorialSource
// fills with a feature and a step.
inline constexpr char tutorial_reward_source[] = "tutorial_reward_source";
inline constexpr char first_purchase[] = "first_purchase";
inline constexpr char mega_chest[] = "mega_chest";
inline constexpr char idle_chest[] = "idle_chest";
inline constexpr char change_nick_name[] = "change_nick_name";
inline constexpr char premium_card[] = "premium_card";
inline constexpr char weekly_event_sweep[] = "weekly_event_sweep";
inline constexpr char tower_event[] = "tower_event";
inline constexpr char gold_mine[] = "gold_mine";
inline constexpr char gold_mine_sweep[] = "gold_mine_sweep";
inline constexpr char gold_mine_play[] = "gold_mine_play";
inline constexpr char gold_mine_new_day[] = "gold_mine_new_day";
inline constexpr char seven_day[] = "seven_day";
inline constexpr char event_dice_quest[] = "event_dice_quest";
inline constexpr char event_dice_exchange_item[] = "event_dice_exchange_item";
inline constexpr char event_dice_bundle_item[] = "event_dice_bundle_item";
inline constexpr char event_dice_chest[] = "event_dice_chest";
inline constexpr char event_dice_box[] = "event_dice_box";
inline constexpr char event_dice[] = "event_dice";
inline constexpr char event_lottery_quest[] = "event_lottery_quest";
inline constexpr char event_lottery_exchange_item[] = "event_lottery_exchange_item";
inline constexpr char event_lottery_bundle_item[] = "event_lottery_bundle_item";
inline constexpr char event_lottery_box[] = "event_lottery_box";
inline constexpr char event_lottery[] = "event_lottery";
inline constexpr char event_lottery_pass[] = "event_lottery_pass";
// The spelling is part of what the reports match on, so it has to stay as it is.
inline constexpr char event_lottery_continuos[] = "event_lottery_continuos";
inline constexpr char event_star_exchange_item[] = "event_star_exchange_item";
inline constexpr char event_star_main_quest_claim[] = "event_star_main_quest_claim";
inline constexpr char event_survival_bestscore_treasure[] = "event_survival_bestscore_treasure";
inline constexpr char arena_reward_daily[] = "arena_reward_daily";
inline constexpr char arena_exchange_shop[] = "arena_exchange_shop";
// Reports show this one and the next under 10, although the constants are named 5. Look for the
// text, not the name.
inline constexpr char gacha_artifact_gem_5[] = "gacha_artifact_gem_10";
inline constexpr char gacha_artifact_key_5[] = "gacha_artifact_key_10";
// The boss raid names start with `bossraid`, but their texts start with `boss_raid`. A search of
// the reports needs the second form.
inline constexpr char bossraid_keyspent[] = "boss_raid_play_key";
inline constexpr char bossraid_adsspent[] = "boss_raid_play_ads";
inline constexpr char bossraid_skip[] = "boss_raid_play_skip";
inline constexpr char bossraid_rewardsLastSeason[] = "boss_raid_last_season";
inline constexpr char arena_rewardsLastSeason[] = "arena_lastSeason";

// Patterns for `Format`.
inline constexpr char event_star_exchange_item_format[] = "event_star_exchange_item_{0}_{1}";
// Begins like event_star_main_quest_claim but needs two values. Passed on without `Format`, it
// would be sent with its braces.
inline constexpr char event_star_main_quest_item[] = "event_star_main_quest_item_{0}_{1}";
// With "coin" this gives "buy_coin_by_gem", the same text as the finished constant of that name,
// so both are counted together.
inline constexpr char buy_currency[] = "buy_{0}_by_gem";
inline constexpr char iap_product_tracking[] = "product_{0}";
// The underscore before the place keeps the numbers apart: a banner 0 gives "gem_1_0" at the end
// here and "gem_10_0" in the next pattern.
inline constexpr char gacha_equipment_event_banner_gem_1[] = "gacha_equipment_event_banner_gem_1_{0}";
inline constexpr char gacha_equipment_event_banner_gem_10[] = "gacha_equipment_event_banner_gem_10_{0}";
inline constexpr char gacha_equipment_event_banner_key_1[] = "gacha_equipment_event_banner_key_1_{0}";
inline constexpr char gacha_equipment_event_banner_key_10[] = "gacha_equipment_event_banner_key_10_{0}";
inline constexpr char artifact_decomposition[] = "artifact_decomposition_{0}";
inline constexpr char ads_reward[] = "ads_reward_{0}";
inline constexpr char bundle_monthly_pack[] = "bundle_monthly_pack_{0}";
inline constexpr char new_bundle_monthly_pack[] = "new_bundle_monthly_pack_{0}";
// Filled with the level and then the index. The underscore between them keeps level 1, index 12
// ("1_12") apart from level 11, index 2 ("11_2").
inline constexpr char Account_Pass_Reward[] = "Account_Pass_{0}_{1}";
inline constexpr char tutorial_source[] = "Tutorial_{0}_{1}";
inline constexpr char starter_pack[] = "starter_pack_{0}_{1}";
inline constexpr char joined_community[] = "joined_community_{0}";
// Unlike event_summer, event_dice and event_lottery, this is a pattern and needs a value before it
// is sent.
inline constexpr char event_star[] = "event_star_{0}";
inline constexpr char bossraid_treasureplay[] = "boss_raid_treasure_{0}";

// How an offer came to be shown: the `type` of `product_show`.
inline constexpr char ProductShowTypeAutoShow[] = "product_show_type_auto_show";
// Belongs in the `type` argument of product_show, which has no source argument.
inline constexpr char ProductShowTypeClickOpen[] = "product_show_type_click_open";
inline constexpr char ProductShowTypeClickNext[] = "product_show_type_click_next";

// The product id is put in unchanged, so "gems_small" gives "product_gems_small".
std::string IapProductTracking(const std::string& productId);
std::string JoinCommunitySource(Community community);
std::string GetTutorialSource(ETutorialCategory feature, int step);
std::string GetAccountPassSource(int level, int index);
/// "win_game_campaign", "lose_game_boss_raid".
std::string RewardVictoryTracking(GameMode mode);
// Uses the LoseGame outcome for every mode, the campaign included, and not LoseCampaign.
std::string RewardDefeatTracking(GameMode mode);
// Id 4 gives "boss_raid_treasure_4".
std::string GetBossRaidTreasurePlay(int id);

}  // namespace ZQAnalyticsServiceSource
