#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "services/analytics/analytics_enums.h"
#include "services/analytics/analytics_names.h"
#include "services/analytics/analytics_parameter.h"

enum class FishType;

/// A rune that the hero takes into battle.
struct RuneBattleInfoAnalytics {
  int uniqueKey = 0;
};

/// Everything that the game tells analytics: one function for each event and each user property, named as the reports
/// name it. None waits, fails or answers. See docs/analytics-and-ads.md.
namespace ZQAnalyticsService {

using Text = const std::string&;
/// The caller's own parameters, which follow an event's fixed ones.
using Extra = const AnalyticsParameters&;

/// While it is false nothing is sent. The boot clears it for a player whom the remote config exempts.
bool& isEnableAnalytics();

void button_click(ButtonClickCategory category, Text name, int id, Extra optional = {});
void tutorial_step(Text tutorialStep, Extra optional = {});
void achievement(Text achievementId, Text achievementType, Extra optional = {});

// Currencies, purchases and ads.
void earn_currency(Text source, Text currencyName, Text currencyCategory, int64_t value, Extra optional = {});
void spend_currency(Text source, Text currencyName, Text currencyCategory, int64_t value, Extra optional = {});
void product_show(Text type, Text productId, Text timeRemain, Extra optional = {});
void purchase_failed(Text message, Extra optional = {});
void purchase_success(Text transactionId, Text productId, Text currency, double price, int totalIapCount,
                      Extra optional = {});
void redeem_code(Text code, Extra optional = {});
void ad_revenue_sdk(Text placementType, Text adType, Text adNetwork, Text currency, double value, Extra optional = {});
void ad_revenue_sdk_2(Text placementType, Text adType, Text adNetwork, Text currency, double value,
                      Extra optional = {});

// Battles. A mode is given by its snake-case name.
void level_start(Text levelMode, int worldId, int roomId, int isMasteryBoosted, Text runId, Text room_real_name,
                 int run_order, Extra optional = {});
void level_end(Text levelMode, int worldId, int roomId, Text runId, int levelResult, int boonActivated, int isRevived,
               float hpRemaining, int loseNumber, int isFirstClear, Text room_real_name, int battleTime, int run_order,
               int64_t damage, Extra optional = {});
void battle_info(Text runId, int characterId, float attack, float health, int level, int star, Text petId, int weaponId,
                 int armorId, int firstGloveId, int shoeId, int earringId, int orbId,
                 const std::vector<std::optional<RuneBattleInfoAnalytics>>& runes, Extra optional = {});
void boon_activate(Text gameMode, int worldId, int roomId, Text runId, Text source, int slot1BoonId, int slot2BoonId,
                   int slot3BoonId, int selectedBoonId, Extra optional = {});
void boon_event(Text gameMode, int worldId, int roomId, Text runId, Text source, int selectedBoonId,
                Extra optional = {});
void rank_battle_end(Text levelMode, Text runId, int rank, int rankSymbol, int score, Extra optional = {});
void get_reward_model_rank(Text levelMode, int rankTop, int rankSymbol, Extra optional = {});

// Heroes and what they wear. `itemStarUp` is the rarity.
void character(int characterId, int characterLevel, int characterStar, Text characterType, Text characterProgression,
               Text source, int shardNumber, int talentId, int talentLevel, Extra optional = {});
void equipment(int itemId, int equipmentId, int itemLevelUp, Text equipmentProgressionAction, Text itemStarUp,
               Text source, Extra optional = {});
void equipment_all(Text type, int itemId, int equipmentId, int itemLevelUp, Text equipmentProgressionAction,
                   Text itemStarUp, Text source, Extra optional = {});
void rune(int itemId, int runeId, Text runeProgressionAction, Text itemStarUp, Text source, Extra optional = {});
void unlock_synergy(int setId, int star, Extra optional = {});
void mastery_upgrade(Text masteryId, int masteryLevel, Extra optional = {});

// Fishing.
void earn_fish_event_summer(FishType item_name, Text source, float value, Extra optional = {});
void unlock_fish_collection(Text name, Extra optional = {});
void unlock_rarity_weight(Text name, Extra optional = {});

// User properties. Each replaces the value that was sent before; write numbers with `ToText`.
void SetProperty(Text name, Text value);
void set_user_id(Text userId);
void set_test_device(bool isTestDevice);
/// Saves and sends only a room that is further on than any before it.
void set_campaign_current(int world, int room);
void set_account_level(int accountLevel, bool checkCurrentLevel = false);
inline void set_device_id(Text deviceId) { SetProperty(DeviceId, deviceId); }
inline void set_created_date(Text createdDate) { SetProperty(CreatedDate, createdDate); }
inline void set_online_time(Text onlineTime) { SetProperty(OnlineTime, onlineTime); }
inline void set_day_played(Text dayPlayed) { SetProperty(DayPlayed, dayPlayed); }
inline void set_iap_count(Text iapCount) { SetProperty(IapCount, iapCount); }
inline void set_total_purchase(Text totalPurchase) { SetProperty(TotalPurchase, totalPurchase); }
inline void set_ad_count(Text adCount) { SetProperty(AdCount, adCount); }
inline void set_ad_revenue(Text adRevenue) { SetProperty(AdRevenue, adRevenue); }
inline void set_stamina(Text stamina) { SetProperty(Stamina, stamina); }
inline void set_hero_count(Text heroCount) { SetProperty(HeroCount, heroCount); }
inline void set_highest_hero_attack(Text highestHeroAttack) { SetProperty(HighestHeroAttack, highestHeroAttack); }
inline void set_achieve_coin(Text achieveCoin) { SetProperty(AchieveCoin, achieveCoin); }
inline void set_spent_coin(Text spentCoin) { SetProperty(SpentCoin, spentCoin); }
inline void set_achieve_gem(Text achieveGem) { SetProperty(AchieveGem, achieveGem); }
inline void set_spent_gem(Text spentGem) { SetProperty(SpentGem, spentGem); }
/// `key` is one of the six properties that count summoning keys.
inline void set_gacha_key(Text key, Text amount) { SetProperty(key, amount); }

}  // namespace ZQAnalyticsService
