/*
 * Turns calls from the game into analytics events and user properties. An event function pairs its
 * arguments with parameter names and hands them to Send, which builds the event, appends the
 * caller's extras and fires it. Properties reach the client through SetProperty, and the user id
 * directly, in both cases only while the switch is on. set_campaign_current is the one function
 * here that also writes to the player's record, so it needs the player's data to be in place.
 */
#include "services/analytics/analytics_service.h"

#include "config/live_events/fishing_records.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "platform/core/global.h"
#include "platform/services/analytics_client.h"
#include "platform/text/format.h"
#include "services/analytics/button_click.h"
#include "services/analytics/event_builder.h"

namespace ZQAnalyticsService {
namespace {

// Kept as a global, so the reference from isEnableAnalytics reads and writes one shared value. It
// starts out on.
struct Switch {
  bool on = true;
};

// The fixed parameters go in first and the caller's extras after them. An empty text among either
// has already become a parameter without a value when its AnalyticsParameter was made, so the name
// is passed on but the empty text is not.
void Send(Text eventName, const AnalyticsParameters& fixed, Extra optional) {
  FirebaseEventBuilder::Create(eventName, fixed)->AddRange(optional).Fire();
}

}  // namespace

bool& isEnableAnalytics() { return Global<Switch>().on; }

void button_click(ButtonClickCategory category, Text name, int id, Extra optional) {
  // The category names are already lower case with underscores, so `main_menu` is sent unchanged.
  Send(Button_Click,
       {{ButtonClick::category, EnumLowerName(category)}, {ButtonClick::name, name}, {ButtonClick::id, id}}, optional);
}

void tutorial_step(Text tutorialStep, Extra optional) { Send(Tutorial, {{TutorialStepId, tutorialStep}}, optional); }

void achievement(Text achievementId, Text achievementType, Extra optional) {
  Send(Achievement, {{AchievementId, achievementId}, {AchievementType, achievementType}}, optional);
}

// Carries the same four parameters as spend_currency, so the two events can be compared by source,
// currency and category. The amount stays a 64-bit integer and is not rounded on the way. The
// direction is told by the event, not by a sign added here.
void earn_currency(Text source, Text currencyName, Text currencyCategory, int64_t value, Extra optional) {
  Send(EarnCurrency,
       {{Source, source}, {CurrencyName, currencyName}, {Amount, value}, {CurrencyCategoryName, currencyCategory}},
       optional);
}

void spend_currency(Text source, Text currencyName, Text currencyCategory, int64_t value, Extra optional) {
  Send(SpendCurrency,
       {{Source, source}, {CurrencyName, currencyName}, {CurrencyCategoryName, currencyCategory}, {Amount, value}},
       optional);
}

void product_show(Text type, Text productId, Text timeRemain, Extra optional) {
  Send(ProductShow,
       {{ProductShowType, type}, {ProductShowProductId, productId}, {ProductShowRemainingTime, timeRemain}}, optional);
}

void purchase_failed(Text message, Extra optional) {
  Send(PurchaseFailed, {{PurchaseFailerReason, message}}, optional);
}

// The price is sent as text, while the purchase count stays a number.
void purchase_success(Text transactionId, Text productId, Text currency, double price, int totalIapCount,
                      Extra optional) {
  Send(PurchaseSuccess,
       {{TransactionId, transactionId},
        {ProductId, productId},
        {Currency, currency},
        {PurchasePrice, ToText(price)},
        {TotalIapCount, totalIapCount}},
       optional);
}

// GiftCode serves both as the name of the event and as the name of its parameter.
void redeem_code(Text code, Extra optional) { Send(GiftCode, {{GiftCode, code}}, optional); }

void ad_revenue_sdk(Text placementType, Text adType, Text adNetwork, Text currency, double value, Extra optional) {
  Send(AdRevenueSdk,
       {{Placement, placementType},
        {AdType, adType},
        {AdNetwork, adNetwork},
        {Currency, currency},
        {AmountRevenue, ToText(value)}},
       optional);
}

// Reports the same five facts as ad_revenue_sdk under another event. Here the revenue stays a
// number, under Value; there it is text, under AmountRevenue. A change to one event does not reach
// the other.
void ad_revenue_sdk_2(Text placementType, Text adType, Text adNetwork, Text currency, double value, Extra optional) {
  Send(AdImpressionSDK,
       {{Placement, placementType}, {AdType, adType}, {AdNetwork, adNetwork}, {Currency, currency}, {Value, value}},
       optional);
}

// The run id, mode, world, room and run order come back in level_end, so a start can be matched
// with its end. Callers must pass the same run id to both.
void level_start(Text levelMode, int worldId, int roomId, int isMasteryBoosted, Text runId, Text room_real_name,
                 int run_order, Extra optional) {
  Send(LevelStart,
       {{GameMode, levelMode},
        {WorldId, worldId},
        {RoomId, roomId},
        {IsMasteryBoosted, isMasteryBoosted},
        {RunId, runId},
        {RealRoomName, room_real_name},
        {RunOrder, run_order}},
       optional);
}

// The parameter value type has no boolean, so yes-or-no facts such as isRevived and isFirstClear
// come as int. Neighbouring arguments often share a type, and swapped ones would compile and be
// reported under the wrong names.
void level_end(Text levelMode, int worldId, int roomId, Text runId, int levelResult, int boonActivated, int isRevived,
               float hpRemaining, int loseNumber, int isFirstClear, Text room_real_name, int battleTime, int run_order,
               int64_t damage, Extra optional) {
  Send(LevelEnd,
       {{GameMode, levelMode},
        {WorldId, worldId},
        {RoomId, roomId},
        {RunId, runId},
        {LevelResult, levelResult},
        {BoonActivated, boonActivated},
        {IsRevived, isRevived},
        {HpRemaining, hpRemaining},
        {LoseNumber, loseNumber},
        {IsFirstTime, isFirstClear},
        {RealRoomName, room_real_name},
        {BattleTime, battleTime},
        {RunOrder, run_order},
        {Damage, damage}},
       optional);
}

void battle_info(Text runId, int characterId, float attack, float health, int level, int star, Text petId, int weaponId,
                 int armorId, int firstGloveId, int shoeId, int earringId, int orbId,
                 const std::vector<std::optional<RuneBattleInfoAnalytics>>& runes, Extra optional) {
  AnalyticsParameters fixed{{RunId, runId},     {CharacterId, characterId},
                            {Attack, attack},   {Health, health},
                            {HeroLevel, level}, {Star, star},
                            {PetId, petId},     {WeaponId, weaponId},
                            {ArmorId, armorId}, {FirstGloveId, firstGloveId},
                            {ShoeId, shoeId},   {EarringId, earringId},
                            {OrbId, orbId}};
  int number = 0;
  // Numbers start at 1, and an empty slot still takes its number with the id 0, so a rune's number
  // tells its slot. Runes 7, none and 9 give rune_1_id = 7, rune_2_id = 0 and rune_3_id = 9. An
  // empty list adds no rune parameters.
  for (const auto& worn : runes) fixed.emplace_back(Format("rune_{0}_id", ++number), worn ? worn->uniqueKey : 0);
  Send(BattleInfo, fixed, optional);
}

void boon_activate(Text gameMode, int worldId, int roomId, Text runId, Text source, int slot1BoonId, int slot2BoonId,
                   int slot3BoonId, int selectedBoonId, Extra optional) {
  Send(BoonSelection,
       {{GameMode, gameMode},
        {WorldId, worldId},
        {RoomId, roomId},
        {RunId, runId},
        {Source, source},
        {Slot1BoonId, slot1BoonId},
        {Slot2BoonId, slot2BoonId},
        {Slot3BoonId, slot3BoonId},
        {SelectedBoonId, selectedBoonId}},
       optional);
}

// The shorter companion of boon_activate: it names only the boon that was chosen, not the three
// slots it was chosen from.
void boon_event(Text gameMode, int worldId, int roomId, Text runId, Text source, int selectedBoonId, Extra optional) {
  Send(BoonSelectionEvent,
       {{GameMode, gameMode},
        {WorldId, worldId},
        {RoomId, roomId},
        {RunId, runId},
        {Source, source},
        {SelectedBoonId, selectedBoonId}},
       optional);
}

void rank_battle_end(Text levelMode, Text runId, int rank, int rankSymbol, int score, Extra optional) {
  Send(RankBattleEnd, {{GameMode, levelMode}, {RunId, runId}, {Rank, rank}, {RankSymbol, rankSymbol}, {Score, score}},
       optional);
}

void get_reward_model_rank(Text levelMode, int rankTop, int rankSymbol, Extra optional) {
  Send(GetRewardRankSeason, {{GameMode, levelMode}, {RankTop, rankTop}, {RankSymbol, rankSymbol}}, optional);
}

// The level goes out under HeroLevel, as in battle_info, but the star goes under CharacterStar,
// where battle_info uses Star. A report that joins the two events must allow for that.
void character(int characterId, int characterLevel, int characterStar, Text characterType, Text characterProgression,
               Text source, int shardNumber, int talentId, int talentLevel, Extra optional) {
  Send(Character,
       {{CharacterId, characterId},
        {HeroLevel, characterLevel},
        {CharacterStar, characterStar},
        {CharacterType, characterType},
        {CharacterProgressionType, characterProgression},
        {Source, source},
        {ShardNumber, shardNumber},
        {TalentId, talentId},
        {TalentLevel, talentLevel}},
       optional);
}

void equipment(int itemId, int equipmentId, int itemLevelUp, Text equipmentProgressionAction, Text itemStarUp,
               Text source, Extra optional) {
  Send(Equipment,
       {{ItemId, itemId},
        {EquipmentId, equipmentId},
        {ItemLevelUp, itemLevelUp},
        {EquipmentProgressionType, equipmentProgressionAction},
        {ItemStarUp, itemStarUp},
        {Source, source}},
       optional);
}

// Differs from equipment in three ways: `type` tells the kinds of item apart, the action is sent
// as "progression", and the rarity goes under RarityId instead of ItemStarUp.
void equipment_all(Text type, int itemId, int equipmentId, int itemLevelUp, Text equipmentProgressionAction,
                   Text itemStarUp, Text source, Extra optional) {
  Send(Equipment_All,
       {{Type, type},
        {ItemId, itemId},
        {EquipmentId, equipmentId},
        {ItemLevelUp, itemLevelUp},
        {"progression", equipmentProgressionAction},
        {RarityId, itemStarUp},
        {Source, source}},
       optional);
}

// Sends the rarity under RarityId, as equipment_all does.
void rune(int itemId, int runeId, Text runeProgressionAction, Text itemStarUp, Text source, Extra optional) {
  Send(Rune,
       {{ItemId, itemId},
        {RuneId, runeId},
        {RuneProgressionType, runeProgressionAction},
        {RarityId, itemStarUp},
        {Source, source}},
       optional);
}

void unlock_synergy(int setId, int star, Extra optional) {
  Send(UnlockSynergy, {{"set_id", setId}, {"set_star", star}}, optional);
}

void mastery_upgrade(Text masteryId, int masteryLevel, Extra optional) {
  Send(MasteryUpgrade, {{MasteryId, masteryId}, {MasteryLevel, masteryLevel}}, optional);
}

void earn_fish_event_summer(FishType item_name, Text source, float value, Extra optional) {
  // A fish is reported like a currency: its snake-case name fills CurrencyName.
  Send(EarnFishEventSummer, {{CurrencyName, EnumSnakeName(item_name)}, {Source, source}, {Value, value}}, optional);
}

void unlock_fish_collection(Text name, Extra optional) { Send(UnlockFishCollection, {{Name, name}}, optional); }

void unlock_rarity_weight(Text name, Extra optional) { Send(UnlockRarityWeight, {{Name, name}}, optional); }

// The shared way out for properties that are a name and a text, including the inline setters in
// the header. The switch is read at each call, so a property that is set while it is off is
// dropped, not kept for later.
void SetProperty(Text name, Text value) {
  if (isEnableAnalytics()) AnalyticsClient().SetUserProperty(name, value);
}

void set_user_id(Text userId) {
  if (isEnableAnalytics()) AnalyticsClient().SetUserId(userId);
}

void set_test_device(bool isTestDevice) { SetProperty(IsTestDevice, ToText(isTestDevice)); }

void set_campaign_current(int world, int room) {
  // Leaves before the record is touched. A room reached while analytics is off is therefore not
  // marked as reported, and a later call with the switch on can still send it.
  if (!isEnableAnalytics()) return;
  // Folds world and room into one number that grows with progress: world 2, room 15 gives 2 * 1000
  // + 15 + 1000 = 3015. The order holds only while room numbers stay below 1000; world 2, room
  // 1000 would equal world 3, room 0.
  const int position = world * 1000 + room + 1000;
  auto& record = PlayerData::Manager().AnalyticsRoamingData;
  // Replaying an old room, or starting the game again at the same place, neither saves nor sends.
  if (position <= record->campaignCurrent) return;
  record->campaignCurrent = position;
  record.Save();
  SetProperty(CampaignCurrent, ToText(position));
}

void set_account_level(int accountLevel, bool) { SetProperty(AccountLevel, ToText(accountLevel)); }

}  // namespace ZQAnalyticsService
