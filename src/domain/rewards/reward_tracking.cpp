/*
 * Turns items that a player gained or paid, and heroes he unlocked, into analytics events and
 * running totals. Earned and spent items each send a currency event first and then go through the
 * shared `ReportTotals`, which picks a pair of totals by the item and one side of it by a member
 * pointer. Earned items also get an acquisition event if they are gear, runes, artifacts, kits or
 * hero shards. Levels, stamina and the hero count are read from the live records, so the change
 * itself has to be made before these functions are called.
 */
#include "domain/rewards/reward_tracking.h"

#include "config/core/config_utils.h"
#include "config/enums/gacha_types.h"
#include "config/tables/analytics_name_table.h"
#include "domain/items/artifact_state.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/rewards/inventory_operations.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"

namespace {

namespace Analytics = ZQAnalyticsService;

/// A lifetime total, and the user property that reports it.
struct Total {
  // A pointer to a member rather than to a value: the tables below can be constants, and the
  // player's record is only supplied when a total is raised.
  int64_t AnalyticsRoamingData::* field;
  const char* property;
};

struct Totals {
  Total earned;
  Total spent;
};

using Record = AnalyticsRoamingData;
constexpr Totals kGems{{&Record::achieveGem, Analytics::AchieveGem}, {&Record::spentGem, Analytics::SpentGem}};
constexpr Totals kCoins{{&Record::achieveCoin, Analytics::AchieveCoin}, {&Record::spentCoin, Analytics::SpentCoin}};
constexpr Totals kEquipmentKeys{{&Record::achieveEquipmentKey, Analytics::AchieveEquipmentKeyNormal},
                                {&Record::spentEquipmentKey, Analytics::SpentEquipmentKeyNormal}};
constexpr Totals kHeroKeys{{&Record::achieveHeroKey, Analytics::AchieveHeroKeyNormal},
                           {&Record::spentHeroKey, Analytics::SpentHeroKeyNormal}};
constexpr Totals kPetKeys{{&Record::achievePetKey, Analytics::AchievePetKey},
                          {&Record::spentPetKey, Analytics::SpentPetKey}};

/// Null for an item that is not counted.
const Totals* TotalsOf(const BaseItem& item) {
  // Gems and coins are told by type alone; a key needs its `DbKey` as well.
  if (item.ItemType == ItemType::Gem) return &kGems;
  if (item.ItemType == ItemType::Coin) return &kCoins;
  if (item.ItemType != ItemType::GachaKey) return nullptr;
  // A key's `DbKey` is read as the `GachaBoxType` it belongs to. The four equipment pools
  // therefore feed one total, and the two hero pools another.
  switch (static_cast<GachaBoxType>(item.DbKey)) {
    case GachaBoxType::EquipmentNormal:
    case GachaBoxType::EquipmentSilver:
    case GachaBoxType::EquipmentBanner:
    case GachaBoxType::EquipmentEventBanner:
      return &kEquipmentKeys;
    case GachaBoxType::HeroNormal:
    case GachaBoxType::HeroBanner:
      return &kHeroKeys;
    case GachaBoxType::Pet:
      return &kPetKeys;
    // Keys of other boxes still get their currency event, but no lifetime total.
    default:
      return nullptr;
  }
}

/// What earning and spending have in common.
void ReportTotals(const BaseItem& item, Total Totals::* direction) {
  PlayerData& player = PlayerData::Manager();
  if (const Totals* totals = TotalsOf(item)) {
    const Total& total = totals->*direction;
    // Adds first and sends the new sum: with 120 gems on record, an item of 30 stores and reports
    // 150. Quantities are added in both directions, so spending raises the spent total and leaves
    // the earned one as it was.
    Analytics::SetProperty(total.property, ToText((*player.AnalyticsRoamingData).*total.field += item.Quantity));
  }
  // Stands outside the totals because account experience has none; the level is read as it is
  // after the grant.
  if (item.ItemType == ItemType::ExpAccount) Analytics::set_account_level(player.AccountRoamingData->Level());
}

// Level and star come from the hero's record at the time of the call, not from the item.
void ReportHero(int heroId, CharacterProgressionAction action, const std::string& source, int shards) {
  const HeroUserData& hero = PlayerData::Manager().HeroRoammingData->GetHeroUserData(heroId);
  Analytics::character(heroId, hero.Level, hero.Star, Analytics::HeroType, EnumSnakeName(action), source, shards, -1,
                       -1);
}

// Tries the concrete item classes first and then falls back on `ItemType` for plain items. An item
// that matches no branch, such as coins, sends nothing here.
void ReportAcquired(const BaseItem& item, const std::string& source) {
  const std::string action = EnumSnakeName(EquipmentProgressionAction::Acquire);
  // The common event for every kind of gear; equipment and runes send it in addition to an event
  // of their own.
  const auto reportAny = [&](CategoryTypeItem type, int itemId, int level, const std::string& rarity) {
    Analytics::equipment_all(EnumName(type), itemId, item.DbKey, level, action, rarity, source);
  };
  if (const auto* equipment = dynamic_cast<const ItemState*>(&item)) {
    const int level = Utils::GetItemLevelSlot(*equipment);
    Analytics::equipment(item.uniqueKey, item.DbKey, level, action, equipment->GetRarityAnalytics(), source);
    reportAny(CategoryTypeItem::equipment, item.uniqueKey, level, equipment->GetRarityAnalytics());
  } else if (const auto* rune = dynamic_cast<const RuneState*>(&item)) {
    Analytics::rune(item.uniqueKey, item.DbKey, action, rune->GetRarityAnalytics(), source);
    reportAny(CategoryTypeItem::rune, item.uniqueKey, -1, rune->GetRarityAnalytics());
  } else if (const auto* artifact = dynamic_cast<const ArtifactState*>(&item)) {
    reportAny(CategoryTypeItem::artifact, item.uniqueKey, 0, artifact->GetRarityAnalytics());
  } else if (item.ItemType == ItemType::Kit) {
    // A kit has no unique key to report, hence -1. Its rarity text is the branch with a zero
    // appended, so branch 3 gives "30".
    reportAny(CategoryTypeItem::equipment_kit, -1, 0, Format("{0}0", item.BranchType));
  } else if (item.ItemType == ItemType::HeroShard && item.DbKey >= 1) {
    // A shard's `DbKey` is used as the hero id, so keys below 1 are kept away from the hero
    // lookup.
    ReportHero(item.DbKey, CharacterProgressionAction::AcquireFragment, source, static_cast<int>(item.Quantity));
  }
}

std::string NameOf(const BaseItem& item) {
  return ConfigUtils::GetDatabase<AnalyticsScriptableObject>()->GetName(item.ItemType, item.DbKey);
}

std::string CategoryOf(const BaseItem& item) {
  return EnumSnakeName(ConfigUtils::ToCategory(item.ItemType, item.DbKey));
}

}  // namespace

void Utils::TrackingEarnedReward(const BaseItem& item, const std::string& source,
                                 const AnalyticsParameters& optionSourceTracking) {
  Analytics::earn_currency(source, NameOf(item), CategoryOf(item), item.Quantity, optionSourceTracking);
  ReportAcquired(item, source);
  ReportTotals(item, &Totals::earned);
}

void Utils::TrackingSpentReward(const BaseItem& item, const std::string& source,
                                const AnalyticsParameters& optionSourceTracking) {
  Analytics::spend_currency(source, NameOf(item), CategoryOf(item), item.Quantity, optionSourceTracking);
  ReportTotals(item, &Totals::spent);
  if (item.ItemType == ItemType::Energy) {
    // Reports what is left, which is right only once the price has been taken.
    Analytics::set_stamina(ToText(PlayerData::Manager().CurrencyRoammingData->Energy()));
  }
}

void Utils::TrackingHeroUnlocked(int heroId) {
  ReportHero(heroId, CharacterProgressionAction::Acquire, ZQAnalyticsServiceSource::unlock_hero, 1);
  // The count is read from the record, so it includes this hero only if the unlock is recorded
  // before the call.
  Analytics::set_hero_count(ToText(PlayerData::Manager().HeroRoammingData->GetUnlockedHeroCount()));
}
