/*
 * Turns items, summon boxes and hero passives into the localized texts that the player reads.
 * GetTitle and GetDescription switch on the item type: some types build their own key, while
 * heroes' titles and random items draw on their tables. The rest go through GetItemType, whose key
 * serves as the title and, with "_desc" added, as the description. Tables must be loaded before
 * the functions that read them are called, since using an absent table throws.
 */
#include "config/core/item_texts.h"

#include <algorithm>

#include "config/core/base_item.h"
#include "config/core/config_utils.h"
#include "config/enums/artifact_type.h"
#include "config/enums/gacha_types.h"
#include "config/heroes/hero_collection.h"
#include "config/heroes/hero_upgrade_table.h"
#include "config/tables/random_item_table.h"

namespace LocalizeUtils {
namespace {

/// A scroll for any slot says so by its branch in the tables, and by its id wherever it is paid or counted.
bool IsForAnySlot(const BaseItem& scroll) {
  constexpr int kAny = -1;
  return scroll.BranchType == kAny || scroll.DbKey == kAny;
}

std::string ArtifactKey(int id) { return EnumLowerName(static_cast<ArtifactType>(id)); }
std::string AttributeKey(int id) { return EnumSnakeName(static_cast<AttributeType>(id)); }

const RandomItemScriptableObject& RandomItems() { return *ConfigUtils::GetDatabase<RandomItemScriptableObject>(); }

const RandomItemConfig& RandomList(int id) {
  return RequireRow(RandomItems().randomItem, &RandomItemConfig::randomId, id);
}

std::string RandomItemTitle(int id) {
  const std::string title = RandomList(id).title.Text();
  const LocalizedRandomItem* names = RandomItems().GetLocalizedRandomItem(id);
  // Without localized names the title is already complete and is returned unformatted.
  if (!names) return title;
  std::vector<std::string> parts{names->rarityLocalizedKey.Text(), names->itemNameLocalizedKey.Text()};
  // The second item name is optional, so a title can count on {0} and {1}, but on {2} only where
  // that name is set.
  if (!names->itemName2LocalizedKey.empty()) parts.push_back(GetLocalize(names->itemName2LocalizedKey));
  return Format(title, parts);
}

std::string RandomItemDescription(int id) {
  const std::string description = RandomList(id).desc.Text();
  // The finished title is the description's only argument. A list without localized names has no
  // such argument and keeps its text as it stands.
  return RandomItems().GetLocalizedRandomItem(id) ? Format(description, RandomItemTitle(id)) : description;
}

}  // namespace

std::string GetTitle(const BaseItem& item) {
  const int id = item.DbKey;
  switch (item.ItemType) {
    case ItemType::Hero:
      return ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(id).localizedName.Text();
    case ItemType::EquipmentShard:
      // Tested before the id is read as a slot, because an id of -1 stands for any slot and names
      // none.
      if (IsForAnySlot(item)) return GetLocalizeItem("shardrainbow");
      return GetLocalizeItem("equipment_shard", {GetEquipmentType(id)});
    case ItemType::SkipAds:
      return GetLocalizeItem("skip_ads_0");
    case ItemType::Random:
      return RandomItemTitle(id);
    case ItemType::AttributeType:
      return GetLocalizeShop(AttributeKey(id));
    case ItemType::Rune:
      return GetLocalizeItem(Format("rune_title_{0}", id));
    case ItemType::Fish:
      return GetLocalizeItem(Format("fish{0}", id));
    default:
      // Resolves through the overloads below: the item gives its type and id, these give a key,
      // and the key gives the text.
      return GetLocalizeItem(item);
  }
}

std::string GetDescription(const BaseItem& item) {
  const int id = item.DbKey;
  switch (item.ItemType) {
    case ItemType::Hero:
      return GetLocalizeHero("unlocked_hero");
    case ItemType::EquipmentShard:
      if (IsForAnySlot(item)) return GetLocalizeItem("shardraindesc");
      // The title is put into the description, so both name the slot in the same words.
      return GetLocalizeItem("equipment_shard_desc", {GetTitle(item)});
    case ItemType::SkipAds:
      return GetLocalizeItem("skip_ads_0_desc");
    case ItemType::Random:
      return RandomItemDescription(id);
    case ItemType::AttributeType:
      // The amount is part of this text, so the description changes with the item's Quantity.
      return GetLocalizeShop(AttributeKey(id) + "_desc", {item.Quantity});
    case ItemType::Rune:
      return GetLocalizeItem(Format("rune_desc_{0}", id));
    case ItemType::Ticket:
      // The number comes last here, as in "ticket_desc_2". The default case would ask for
      // "ticket_2_desc", because the title key already ends in the number. Exchange shop items
      // have their own case for the same reason.
      return GetLocalizeItem(Format("ticket_desc_{0}", id));
    case ItemType::Fish:
      return GetLocalizeItem(Format("fish{0}_desc", id));
    case ItemType::Artifact:
      // Artifact title keys end in "_title", so the default case would produce a key ending in
      // "_title_desc". Artifact shards need their own case too.
      return GetLocalizeItem(ArtifactKey(id) + "_desc");
    case ItemType::ArtifactShard:
      return GetLocalizeItem(ArtifactKey(id) + "_shard_desc");
    case ItemType::ExchangeShop:
      return GetLocalizeItem(Format("exchange_shop_desc_{0}", id));
    default:
      // A kit with id 3 has the title key "kit_3" and so the description key "kit_3_desc". A new
      // special key in GetItemType changes the description key as well, unless the type has a case
      // above.
      return GetLocalizeItem(GetItemType(item.ItemType, id) + "_desc");
  }
}

std::string GetItemType(ItemType itemType, int id) {
  switch (itemType) {
    case ItemType::HeroElement:
      return "hero_element_" + ToText(id);
    case ItemType::HeroShard:
      // Negative ids are the shards that fit any hero, and each has its own text: HeroShardAll,
      // -1, gives "hero_shard_-1". Shards of particular heroes share one key.
      return id < 0 ? "hero_shard_" + ToText(id) : "hero_shard";
    case ItemType::GachaKey:
      return GetGachaBoxType(id);
    case ItemType::Kit:
      return "kit_" + ToText(id);
    case ItemType::Ticket:
      return "ticket_" + ToText(id);
    case ItemType::Artifact:
      return ArtifactKey(id) + "_title";
    case ItemType::ArtifactShard:
      return ArtifactKey(id) + "_shard_title";
    case ItemType::ExchangeShop:
      return Format("exchange_shop_{0}", id);
    default:
      // The id is dropped here, so all items of such a type share one title.
      return EnumSnakeName(itemType);
  }
}

std::string GetGachaBoxType(int boxType) {
  switch (static_cast<GachaBoxType>(boxType)) {
    case GachaBoxType::EquipmentNormal:
      return "gacha_key_equipment_normal";
    case GachaBoxType::EquipmentSilver:
      return "gacha_key_equipment_silver";
    case GachaBoxType::EquipmentBanner:
      return "gacha_key_equipment_baner";
    case GachaBoxType::HeroNormal:
      return "gacha_key_hero_normal";
    case GachaBoxType::HeroBanner:
      return "gacha_key_hero_baner";
    case GachaBoxType::EquipmentEventBanner:
      return "gacha_key_equipment_event_banner";
    case GachaBoxType::Rune:
      return "gacha_key_rune";
    case GachaBoxType::Artifact:
      return "gacha_key_artifact";
    default:
      // A box type without a case above yields an empty key, so a new type needs its own entry.
      return {};
  }
}

std::string GetLocalizeItem(ItemType itemType, int id) { return GetLocalizeItem(GetItemType(itemType, id)); }

std::string GetLocalizeItem(const BaseItem& item) { return GetLocalizeItem(item.ItemType, item.DbKey); }

std::string GetSkillPassiveName(int heroId) {
  return ConfigUtils::GetDatabase<HeroUpgradeConfig>()->passive.at(heroId).GetLocalizeName();
}

std::string GetSkillPassiveDescription(int heroId, int levelSkillTree) {
  const HeroUpgradeConfig& upgrades = *ConfigUtils::GetDatabase<HeroUpgradeConfig>();
  // A level below 0 is raised to 0, so that a passive not yet reached, at -1 for example, still
  // shows the text of its first level.
  const int level = std::max(0, upgrades.stars.at(heroId).GetCurrentLevelPassive(levelSkillTree));
  return upgrades.passive.at(heroId).GetLocalizeDescription(level);
}

std::string GetCheatName(int boxType) {
  // The key follows the enum name, so renaming an enumerator changes which text is looked up.
  return GetLocalizeShop(Format("gacha_{0}_title", EnumSnakeName(static_cast<GachaBoxType>(boxType))));
}

std::string GetGachaType(int gachaType, const BaseItem& item) {
  const auto type = static_cast<GachaType>(gachaType);
  // The item matters only for GachaType::Item. For other types the lower-case enum name is the
  // key, and the item is ignored.
  return type == GachaType::Item ? GetTitle(item) : GetLocalizeItem(EnumLowerName(type));
}

}  // namespace LocalizeUtils
