/*
 * Checks the summon tables for rows that could not be drawn and for ids that lead nowhere.
 * CheckRules passes the table and one TableRules through four helpers: the drops of a run, the
 * menus with their rarity and pity tables, the packs of shards, and the pools and banners. The
 * helpers only read the table. Some look beyond it, into the equipment and hero data, so those
 * must be available when the rules run.
 */
#include "config/core/table_rules.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "config/summons/summon_table.h"

namespace {

// Shared by the boxes of a run and of the menus, which are different types with the same kind of
// drop rows.
void CheckBox(int idBox, const std::vector<GachaTypeConfig>& drops, TableRules& rules) {
  rules.Drawable(fmt::format("box {}", idBox), drops, &GachaTypeConfig::rate);
  for (const GachaTypeConfig& drop : drops) {
    // Keeps the range of RandomQuantity from being empty or giving nothing: 1 to 1 passes, while 0
    // to 5 and 3 to 2 are refused.
    rules.Require(0 < drop.minAmount && drop.minAmount <= drop.maxAmount, "box {} has the amounts {} to {}", idBox,
                  drop.minAmount, drop.maxAmount);
  }
}

void CheckRunDrops(const GachaScriptableObject& table, TableRules& rules) {
  for (const GachaBoxConfig& box : table.boxsIngame) CheckBox(box.idBox, box.gachaTypes, rules);
  for (const GachaConfig& summon : table.gachasIngame) {
    rules.Drawable(fmt::format("run summon {}", summon.id), summon.wrapers, &GachaWrapperConfig::rate);
    for (const GachaWrapperConfig& wrapper : summon.wrapers) {
      // HasItemSpecial requires this box in the middle of a draw, so a wrong id is better caught
      // here.
      rules.Require(table.GetBox(wrapper.idBox), "run summon {} names the missing box {}", summon.id, wrapper.idBox);
    }
  }
}

void CheckMenus(const GachaScriptableObject& table, TableRules& rules) {
  for (const GachaBoxMenuConfig& box : table.boxsMenu) CheckBox(box.idBox, box.gachaTypes, rules);
  for (const GachaMenuItemConfig& menu : table.gachaMenu) {
    rules.Require(table.GetCost(static_cast<GachaBoxType>(menu.id)) > 0, "menu {} has no price", menu.id);
    for (const int idBox : menu.idBox) {
      rules.Require(table.GetGachaBoxMenuConfig(idBox), "menu {} names the missing box {}", menu.id, idBox);
    }
  }
  using enum GachaBoxType;
  // These types are listed by hand, so a new type that draws by rarity has to be added to be
  // checked.
  for (const GachaBoxType type : {EquipmentNormal, EquipmentSilver, EquipmentBanner, EquipmentEventBanner, Rune}) {
    rules.Require(table.GetRarityConfigByGachaId(static_cast<int>(type), -1), "{} has no rarity table", type);
  }
  for (const BoxEquipmentRarityConfig& box : table.boxEquipmentRaritys) {
    rules.Drawable(fmt::format("the rarities of box {}", box.idBox), box.raritys, &EquipmentRarityConfig::rate);
  }
  for (const GachaPityRarityConfig& pity : table.gachaPityRarity) {
    for (const GachaBoxPityRarityConfig& box : pity.configs) {
      rules.Drawable(fmt::format("pity {} of box {}", pity.pityCount, box.boxId), box.configs,
                     &GachaTierRarityConfig::rate);
    }
  }
}

/// What the window of the odds says of packs of shards.
void CheckPacks(const GachaScriptableObject& table, TableRules& rules) {
  for (const GachaBoxMenuConfig& box : table.boxsMenu) {
    for (const GachaTypeConfig& drop : box.gachaTypes) {
      const bool isHero = drop.reward.itemType == ItemType::HeroShard;
      if (!isHero && drop.reward.itemType != ItemType::ArtifactShard) continue;
      // Hero shards may come in packs of 2 to 10. For artifact shards both limits are 2, so 2 to 2
      // passes and 2 to 3 is refused.
      rules.Require(drop.minAmount >= 2 && drop.maxAmount <= (isHero ? 10 : 2), "box {} has packs of {} to {} {}",
                    box.idBox, drop.minAmount, drop.maxAmount, drop.reward.itemType);
    }
  }
}

void CheckPools(const GachaScriptableObject& table, TableRules& rules) {
  for (const GachaPoolEquipmentConfig& pool : table.poolEquipmentGacha) {
    for (const GachaPoolEquipmentBox& entry : pool.equipments) {
      const auto item = DataLab::Get<BaseEquipment>(entry.equipmentId);
      // The pool repeats the type that the item itself carries, and the two must agree. An unknown
      // id fails the first test, before the item is read.
      rules.Require(item && item->equipmentType == entry.equipmentType, "pool {} lists {}, which is no {}", pool.boxId,
                    entry.equipmentId, entry.equipmentType);
    }
  }
  for (const SeasonBanner& banner : table.seasonEquipmentBanner) {
    // Only the lookup matters and its result is dropped; a missing item is met by DataLab::Require
    // and not reported through the rules.
    for (const ItemSummonBanner& featured : banner.rewardIds) DataLab::Require<BaseEquipment>(featured.itemId);
  }

  const auto heroes = BaseDatabaseScriptableObject::GetDatabase<HeroCollection>();
  for (const HeroSummonBanner& row : table.heroSummonBanners) {
    // Each banner row is tested by itself, so a rate of 0 is refused even when other heroes could
    // still be drawn.
    rules.Require(heroes->GetHero(row.heroId) && row.rate > 0, "hero {} cannot be summoned", row.heroId);
  }

  rules.Drawable("artifactTypePool", table.artifactTypePool, &PoolRateGachaType::rate);
  for (const PoolRateGachaType& pool : table.artifactTypePool) {
    // The drawn value is used as the id of a menu box, so each pool needs a box of that number.
    rules.Require(table.GetGachaBoxMenuConfig(pool.pool), "artifact pool {} has no box", pool.pool);
  }
}

}  // namespace

void GachaScriptableObject::CheckRules(TableRules& rules) const {
  CheckRunDrops(*this, rules);
  CheckMenus(*this, rules);
  CheckPacks(*this, rules);
  CheckPools(*this, rules);
}
