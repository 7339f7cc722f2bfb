/*
 * Finds the picture for an item from its type and id. GetIcon tries a custom path first, then the
 * types with a table or atlas of their own, and leaves the rest to a name built for the item
 * atlas. Some pictures are found at once and others wait for an atlas, so GetIcon returns a task
 * for both. The hero lookups read the HeroCollection table, which has to be available by then.
 */
#include "ui/framework/icons/item_icons.h"

#include "config/core/config_utils.h"
#include "config/enums/artifact_type.h"
#include "config/enums/gacha_types.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "config/heroes/hero_upgrade_table.h"
#include "config/live_events/fishing_table.h"
#include "config/tables/random_item_table.h"
#include "foundation/datalab/data_lab.h"

namespace {

const HeroCollection& Heroes() { return *ConfigUtils::GetDatabase<HeroCollection>(); }

Sprite Portrait(const HeroCollectionItem& hero) { return Sprite::Find("Hero/" + hero.icon); }

// The names must match the sprites in the atlas exactly. Id 12 gives "equipment_shard_12" for an
// equipment shard but "HeroShard12" for a hero shard.
std::string NameInItemAtlas(ItemType type, int id, int branchType) {
  switch (type) {
    case ItemType::EquipmentShard:
      return fmt::format("equipment_shard_{}", id);
    case ItemType::HeroShard:
      return fmt::format("HeroShard{}", id);
    case ItemType::GachaKey:
      return fmt::format("{}Key", GachaBoxType(id));
    case ItemType::AttributeType:
      return fmt::format("{}", AttributeType(id));
    case ItemType::Kit:
      // Only kits use branchType, as their rarity; the id is their category.
      return fmt::format("{}_Kit_{}", KitCategory(id), ItemRarity(branchType));
    case ItemType::Ticket:
    case ItemType::ExchangeShop:
      return fmt::format("{}_{}", type, id);
    case ItemType::Fish:
      return fmt::format("{}", FishType(id));
    default:
      // The id is ignored here, so all items of such a type share one picture.
      return fmt::format("{}", type);
  }
}

}  // namespace

namespace Utils {

Task<Sprite> GetIcon(ItemType itemType, int id, std::string customPathIcon, int branchType) {
  // A custom path wins over the type, and the id is then not looked up, so an id that its table
  // lacks does no harm.
  if (!customPathIcon.empty()) co_return co_await GetSpriteAtlasItem(customPathIcon);
  switch (itemType) {
    case ItemType::Hero:
      // Throws for an unknown hero, unlike GetHeroIcon, which logs the id and returns an empty
      // sprite.
      co_return Portrait(Heroes().heroes.at(id));
    case ItemType::Equipment:
      co_return Sprite::Find("Item/" + DataLab::Require<BaseEquipment>(id)->iconUi);
    case ItemType::Random: {
      const RandomItemConfig* list = ConfigUtils::GetDatabase<RandomItemScriptableObject>()->GetRandomItem(id);
      if (!list) throw std::out_of_range(fmt::format("There is no random item {}", id));
      co_return Sprite::Find("Item/" + list->icon);
    }
    case ItemType::HeroElement:
      co_return co_await GetSpriteAtlasHeroElement(HeroElementalType(id));
    case ItemType::Artifact:
      co_return co_await GetSpriteMasteryAtlas(fmt::format("{}", ArtifactType(id)));
    case ItemType::ArtifactShard:
      co_return co_await GetSpriteMasteryAtlas(fmt::format("{}_Shard", ArtifactType(id)));
    default:
      co_return co_await GetSpriteAtlasItem(NameInItemAtlas(itemType, id, branchType));
  }
}

Sprite GetHeroIcon(int heroId) {
  if (const HeroCollectionItem* hero = Heroes().GetHero(heroId)) return Portrait(*hero);
  Log::Error("Failed to parse avatarId: {0}", heroId);
  return {};
}

Task<Sprite> GetHeroSkillIcon(int heroId) {
  const HeroCollectionItem* hero = Heroes().GetHero(heroId);
  if (!hero) throw std::out_of_range(fmt::format("There is no hero {}", heroId));
  // A hero without a skill picture is a normal case and gives an empty sprite, while an unknown
  // hero throws.
  if (hero->iconSkill.empty()) co_return Sprite();
  co_return co_await GetSpriteAtlasHero(hero->iconSkill);
}

Task<Sprite> GetIconSkillTree(SkillTreeItem config, int heroId) {
  if (config.skillTreeType == SkillTreeType::PassiveLevel)
    co_return co_await GetSpriteAtlasHero(Heroes().heroes.at(heroId).iconSkillPassive);
  // From here on the node is a Stat, the only type whose attributeType is read. Types other than
  // PassiveLevel and Stat have no picture.
  if (config.skillTreeType != SkillTreeType::Stat) co_return Sprite();
  // This attribute has its picture in the hero atlas, so it must be caught before the general
  // attribute lookup.
  if (config.attributeType == AttributeType::BonusEquipmentDrop) co_return co_await GetSpriteAtlasHero("DropEquipment");
  co_return co_await GetSpriteAttributeType(config.attributeType);
}

}  // namespace Utils
