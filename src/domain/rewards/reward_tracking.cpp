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
#include "domain/rewards/reward_analytics.h"
#include "domain/rewards/reward_services.h"
#include "platform/text/format.h"

namespace {

constexpr char kAcquire[] = "acquire";

/// A lifetime total, and the user property that reports it.
struct Total {
  int64_t AnalyticsRoamingData::* field;
  const char* property;
};

struct Totals {
  Total earned;
  Total spent;
};

using Record = AnalyticsRoamingData;
constexpr Totals kGems{{&Record::achieveGem, "achieve_gem"}, {&Record::spentGem, "spent_gem"}};
constexpr Totals kCoins{{&Record::achieveCoin, "achieve_coin"}, {&Record::spentCoin, "spent_coin"}};
constexpr Totals kEquipmentKeys{{&Record::achieveEquipmentKey, "achieve_equipment_key"},
                                {&Record::spentEquipmentKey, "spent_equipment_key"}};
constexpr Totals kHeroKeys{{&Record::achieveHeroKey, "achieve_hero_key_normal"},
                           {&Record::spentHeroKey, "spent_hero_key_normal"}};
constexpr Totals kPetKeys{{&Record::achievePetKey, "achieve_pet_key"}, {&Record::spentPetKey, "spent_pet_key"}};

/// Null for an item that is not counted.
const Totals* TotalsOf(const BaseItem& item) {
  if (item.ItemType == ItemType::Gem) return &kGems;
  if (item.ItemType == ItemType::Coin) return &kCoins;
  if (item.ItemType != ItemType::GachaKey) return nullptr;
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
    default:
      return nullptr;
  }
}

Ref<IRewardAnalytics> Analytics() { return Global<RewardServices>().analytics; }

void SetProperty(const std::string& name, int64_t value) {
  if (Analytics()) Analytics()->SetProperty(name, ToText(value));
}

/// What earning and spending have in common.
void ReportTotals(const BaseItem& item, Total Totals::* direction) {
  PlayerData& player = PlayerData::Manager();
  if (const Totals* totals = TotalsOf(item)) {
    const Total& total = totals->*direction;
    SetProperty(total.property, (*player.AnalyticsRoamingData).*total.field += item.Quantity);
  }
  if (item.ItemType == ItemType::ExpAccount) SetProperty("account_level", player.AccountRoamingData->Level());
}

void ReportHero(int heroId, const std::string& action, const std::string& source, int shards) {
  const HeroUserData& hero = PlayerData::Manager().HeroRoammingData->GetHeroUserData(heroId);
  Analytics()->character(heroId, hero.Level, hero.Star, "Hero", action, source, shards, -1, -1);
}

void ReportAcquired(IRewardAnalytics& analytics, const BaseItem& item, const std::string& source) {
  if (const auto* equipment = dynamic_cast<const ItemState*>(&item)) {
    const int level = Utils::GetItemLevelSlot(*equipment);
    const std::string rarity = equipment->GetRarityAnalytics();
    analytics.equipment(item.uniqueKey, item.DbKey, level, kAcquire, rarity, source);
    analytics.equipment_all("equipment", item.uniqueKey, item.DbKey, level, kAcquire, rarity, source);
  } else if (const auto* rune = dynamic_cast<const RuneState*>(&item)) {
    analytics.rune(item.uniqueKey, item.DbKey, kAcquire, rune->GetRarityAnalytics(), source);
    analytics.equipment_all("rune", item.uniqueKey, item.DbKey, -1, kAcquire, rune->GetRarityAnalytics(), source);
  } else if (const auto* artifact = dynamic_cast<const ArtifactState*>(&item)) {
    analytics.equipment_all("artifact", item.uniqueKey, item.DbKey, 0, kAcquire, artifact->GetRarityAnalytics(),
                            source);
  } else if (item.ItemType == ItemType::Kit) {
    analytics.equipment_all("equipment_kit", -1, item.DbKey, 0, kAcquire, Format("{0}0", item.BranchType), source);
  } else if (item.ItemType == ItemType::HeroShard && item.DbKey >= 1) {
    ReportHero(item.DbKey, "acquire_fragment", source, static_cast<int>(item.Quantity));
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
  if (const Ref<IRewardAnalytics> analytics = Analytics()) {
    analytics->earn_currency(source, NameOf(item), CategoryOf(item), item.Quantity, optionSourceTracking);
    ReportAcquired(*analytics, item, source);
  }
  ReportTotals(item, &Totals::earned);
}

void Utils::TrackingSpentReward(const BaseItem& item, const std::string& source,
                                const AnalyticsParameters& optionSourceTracking) {
  if (const Ref<IRewardAnalytics> analytics = Analytics()) {
    analytics->spend_currency(source, NameOf(item), CategoryOf(item), item.Quantity, optionSourceTracking);
  }
  ReportTotals(item, &Totals::spent);
  if (item.ItemType == ItemType::Energy) SetProperty("stamina", PlayerData::Manager().CurrencyRoammingData->Energy());
}

void Utils::TrackingHeroUnlocked(int heroId) {
  if (Analytics()) ReportHero(heroId, kAcquire, "unlock_hero", 1);
  SetProperty("hero_acquire", PlayerData::Manager().HeroRoammingData->GetUnlockedHeroCount());
}
