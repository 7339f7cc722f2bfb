// The badges about heroes and the equipment that they wear.

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "config/heroes/hero_upgrade_table.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/rewards/currency_operations.h"
#include "meta/heroes/hero_shards.h"
#include "meta/heroes/upgrade_checks.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

namespace {

// The highest star from which a hero can still rise: 4 passes the checks below and 5 does not.
constexpr int kLastStarUp = 4;

HeroUserData& Record(int hero) { return PlayerData::Manager().HeroRoammingData->GetHeroUserData(hero); }
const HeroCollectionItem& Row(int hero) { return ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(hero); }

bool CanUnlock(int hero) { return !Record(hero).IsUnlock && HeldHeroShards(hero) >= Row(hero).shardUnlock; }

// The cost is looked up by the current star, after the star check has ruled out finished heroes.
// If it is 50, a hero with 30 shards of his own passes with 20 wildcards and fails with none.
bool CanStarUp(int hero, int64_t wildcards) {
  const HeroUserData& record = Record(hero);
  return record.IsUnlock && record.Star <= kLastStarUp &&
         HeldHeroShards(hero) + wildcards >= ConfigUtils::GetDatabase<HeroUpgradeConfig>()->costStarUp.at(record.Star);
}

// The wildcards are held under an id of their own, which is passed in place of a hero's.
bool CanStarUpWithWildcards(int hero) { return CanStarUp(hero, HeldHeroShards(kAnyStarShard)); }

bool CanLevelUp(int hero) {
  const HeroUserData& record = Record(hero);
  // Leaving here at the maximum level keeps the cost table from being asked for a step that does
  // not exist.
  if (!record.IsUnlock || record.IsMaxLevel()) return false;
  const HeroUpgradeCost& cost = ConfigUtils::GetDatabase<HeroUpgradeConfig>()->cost.at(record.Level);
  const int element = static_cast<int>(Row(hero).heroElementalType);
  // All three costs go in as one list, so being short of one is enough to fail. The shards have to
  // be of the hero's own element.
  return PlayerDataCurrencyExtension::CanSpentCurrency(
      ItemList{MakeItem(ItemType::HeroElement, cost.elementalShard, element), MakeItem(ItemType::HeroMedal, cost.medal),
               MakeItem(ItemType::Coin, cost.coin)});
}

// Builds a rule that is true once one active hero passes. Nothing is read while the tables below
// are being built; the hero list and the records are looked up at each call.
auto AnyHero(bool (*test)(int hero)) {
  return [test] { return std::ranges::any_of(GameSetup::Instance()->ListHeroActive, test); };
}

// The hero comes from the badge's id, so a badge using such a rule must carry one.
auto ThisHero(bool (*test)(int hero)) {
  return [test](const UINoti& badge) { return test(badge.id); };
}

InventoryRoammingData& Inventory() { return *PlayerData::Manager().InventoryRoammingData; }

// HeroStarUpgrade passes 0 wildcards and so counts the hero's own shards alone, unlike the two
// CanStarUp rules.
const BadgeRules kHeroes{
    {NotiType::NewHero, EFeature::Upgrade, [] { return PlayerData::Manager().HeroRoammingData->IsNewHero(); }},
    {NotiType::HeroCanUnlock, EFeature::Upgrade,
     AnyHero([](int hero) { return Record(hero).Star <= kLastStarUp && CanUnlock(hero); })},
    {NotiType::HeroCanUnlockForHero, EFeature::HeroStarUp, ThisHero(CanUnlock)},
    {NotiType::HeroStarUpgrade, EFeature::Upgrade, ThisHero([](int hero) { return CanStarUp(hero, 0); })},
    {NotiType::HeroCanStarUp, EFeature::HeroStarUp, AnyHero(CanStarUpWithWildcards)},
    {NotiType::HeroCanStarUpForHero, EFeature::HeroStarUp, ThisHero(CanStarUpWithWildcards)},
    {NotiType::HeroCanLevelUp, EFeature::Upgrade, AnyHero(CanLevelUp)},
    {NotiType::HeroCanLevelUpForHero, EFeature::Upgrade, ThisHero(CanLevelUp)},
    {NotiType::HeroCanUpSkillTree, EFeature::HeroStarUp, AnyHero(Utils::HasUpgradeSkillTree)},
    {NotiType::HeroCanUpSkillTreeForHero, EFeature::HeroStarUp, ThisHero(Utils::HasUpgradeSkillTree)},
};

// The first two rules ask the inventory as a whole and use no badge id.
const BadgeRules kEquipment{
    {NotiType::NewEquipment, EFeature::Upgrade, [] { return Inventory().HasNewItem(); }},
    {NotiType::HasEquippable, EFeature::Upgrade, [] { return Inventory().HasEquippableItem(); }},
    {NotiType::UpgradeLevelEquipment, EFeature::Upgrade, Utils::HasUpgradeItemEquiped},
};

}  // namespace
