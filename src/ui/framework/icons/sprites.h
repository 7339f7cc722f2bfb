#pragma once

#include "config/attributes/attribute_type.h"
#include "config/enums/elemental_tag.h"
#include "config/enums/hero_types.h"
#include "config/enums/rank_tier.h"
#include "foundation/inventory/item_kinds.h"
#include "platform/core/ref.h"
#include "platform/core/task.h"
#include "platform/draw/sprite.h"

class Image;
enum class ERune;

/// The asset keys of the atlases. Their sprites are listed in assets/sprites/<name>/.
namespace Atlas {
inline constexpr const char* Common = "Common.spriteatlasv2";
inline constexpr const char* Item = "Item.spriteatlasv2";
inline constexpr const char* Hero = "Hero.spriteatlasv2";
inline constexpr const char* Inventory = "Inventory.spriteatlasv2";
inline constexpr const char* Boon = "Boon.spriteatlasv2";
inline constexpr const char* MainMenu = "MainMenu.spriteatlasv2";
inline constexpr const char* Gacha = "Gacha.spriteatlasv2";
inline constexpr const char* Quest = "Quest.spriteatlasv2";
inline constexpr const char* MapUnlock = "MapUnlock.spriteatlasv2";
inline constexpr const char* Mastery = "Mastery.spriteatlasv2";
inline constexpr const char* Event = "Event.spriteatlasv2";
}  // namespace Atlas

// A getter ends at once when its atlas is held. A name that the atlas lacks gives no sprite; a missing atlas fails.
namespace Utils {

/// Puts the sprite into the image when it arrives, unless the image has gone or was given a later one in this way.
Task<> ShowSprite(Ref<Image> image, Task<Sprite> loading);

Task<Sprite> GetSpriteAtlas(std::string atlasName, std::string spriteName);
/// One entry for each name.
Task<std::vector<Sprite>> GetSpriteAtlas(std::string atlasName, std::vector<std::string> spriteNames);
/// "Common/star"
Task<Sprite> GetSpriteAtlas(std::string path);
Task<> PreLoadAtlas(std::string atlasName);
/// The four that item lists draw from.
Task<> PreloadAllAtlas();

/// The sprites of one atlas, by name.
struct SpriteByName {
  Task<Sprite> operator()(std::string name) const { return GetSpriteAtlas(atlas, std::move(name)); }
  Task<std::vector<Sprite>> operator()(std::vector<std::string> names) const {
    return GetSpriteAtlas(atlas, std::move(names));
  }
  const char* atlas;
};
inline constexpr SpriteByName GetSpriteAtlasCommon{Atlas::Common};
inline constexpr SpriteByName GetSpriteAtlasItem{Atlas::Item};
inline constexpr SpriteByName GetSpriteAtlasInventory{Atlas::Inventory};
inline constexpr SpriteByName GetSpriteAtlasHero{Atlas::Hero};
inline constexpr SpriteByName GetSpriteAtlasBoon{Atlas::Boon};
inline constexpr SpriteByName GetSpriteAtlasMainMenu{Atlas::MainMenu};
inline constexpr SpriteByName GetSpriteAtlasFeature{Atlas::MainMenu};
inline constexpr SpriteByName GetSpriteAtlasGacha{Atlas::Gacha};
inline constexpr SpriteByName GetSpriteAtlasQuest{Atlas::Quest};
inline constexpr SpriteByName GetSpriteMasteryAtlas{Atlas::Mastery};

enum class Spelling { Lower, AsDeclared };

/// A family of sprites that are named after a game value.
template <class Value>
struct SpriteByValue {
  Task<Sprite> operator()(const Value& value) const {
    std::string word = fmt::format("{}", value);
    if constexpr (std::is_enum_v<Value>) {
      if (spelling == Spelling::Lower) word = EnumLowerName(value);
    }
    return GetSpriteAtlas(atlas, fmt::format(fmt::runtime(pattern), word));
  }
  const char* atlas;
  const char* pattern;
  Spelling spelling = Spelling::Lower;  // of an enumeration's member
};
using SpriteByRarity = SpriteByValue<ItemRarity>;
inline constexpr SpriteByValue<RankTier> GetSpriteAtlasRankingIconSymbol{Atlas::Common, "rank_symbol_{0}"};
inline constexpr SpriteByRarity GetSpriteAtlasBackgroundRarityItem{Atlas::Common, "rarity_title_{0}"};
inline constexpr SpriteByRarity GetSpriteAtlasDotRarityItem{Atlas::Common, "rarity_dot_{0}"};
inline constexpr SpriteByRarity GetSpriteAtlasRarityLineIcon{Atlas::Common, "item_line_{0}"};
inline constexpr SpriteByRarity GetSpriteRarityITem{Atlas::Item, "item_{0}"};
inline constexpr SpriteByRarity GetSpriteEquipmentRarityItem = GetSpriteRarityITem;
inline constexpr SpriteByRarity GetSpriteRuneRarityItem = GetSpriteRarityITem;
inline constexpr SpriteByValue<EquipmentType> GetIconEquipmentType{Atlas::Item, "icon_{0}", Spelling::AsDeclared};
inline constexpr SpriteByRarity GetIconEquipmentRarityType{Atlas::Item, "tag_{0}"};
inline constexpr SpriteByValue<int> GetSpriteAtlasRuneIcon{Atlas::Item, "rune_id_{0}"};
inline constexpr SpriteByRarity GetSpriteRarityItemLottery{Atlas::Event, "item_{0}"};
inline constexpr SpriteByValue<AttributeType> GetSpriteAttributeType{Atlas::Hero, "{0}", Spelling::AsDeclared};
inline constexpr SpriteByValue<AttributeType> GetSpriteAttributeTypeChanged{Atlas::Hero, "{0}_change"};
inline constexpr SpriteByValue<std::string> GetBackgroundBoonCover{Atlas::Boon, "{0}_bg"};
inline constexpr SpriteByRarity GetSpriteAtlasBackgroundRarityItem_PopupRate{Atlas::Gacha, "rarity_rate_{0}"};
inline constexpr SpriteByRarity GetSpriteAtlasHeroBackgroungGacha{Atlas::Gacha, "bg_{0}"};
inline constexpr SpriteByRarity GetSpriteAtlasHeroBackgroungLoopGacha{Atlas::Gacha, "bg_{0}_loops"};
inline constexpr SpriteByRarity GetSpriteAtlasHeroBackgroungDecorGacha{Atlas::Gacha, "bg_{0}_blink"};
inline constexpr SpriteByValue<int> GetIconBannerGacha{Atlas::Gacha, "equipment_banner_{0}"};
inline constexpr SpriteByRarity GetIconBackgroundGachaCard{Atlas::Gacha, "GachaCard{0}", Spelling::AsDeclared};
inline constexpr SpriteByRarity GetIconBackgroundHeroGachaCard{Atlas::Gacha, "HeroGachaCard{0}", Spelling::AsDeclared};
inline constexpr SpriteByValue<int> GetSpriteAtlasMapIconUnlock{Atlas::MapUnlock, "World_{0}"};

/// The places from the fourth on share one.
Task<Sprite> GetSpriteAtlasRankingIconSimple(int rankStart);
Task<Sprite> GetSpriteAtlasRuneTypeIcon(ERune runeType, ItemRarity rarity);
Task<Sprite> GetSpriteAtlasRunePromoteBackground(ERune runeType, int promote);
Task<Sprite> GetSpriteAtlasHeroElement(HeroElementalType heroElementalType);
Task<Sprite> GetSpriteAtlasHeroElement(ItemTier tier);
/// None for anything but the four elements.
Task<Sprite> GetBoonBackgroundElementDuo(ElementalTag tag);

// Names in the hero atlas.
std::string GetHeroRarity(ItemRarity itemRarity);
std::string GetBoonElement(ElementalTag elementalTag);
inline Task<Sprite> GetSpriteAtlasHeroRarity(ItemRarity rarity) { return GetSpriteAtlasHero(GetHeroRarity(rarity)); }
inline Task<Sprite> GetIconBoonElement(ElementalTag tag) { return GetSpriteAtlasHero(GetBoonElement(tag)); }
inline Task<Sprite> GetIconBoonElement2(ElementalTag tag) { return GetSpriteAtlasHero(GetBoonElement(tag) + "_2"); }

}  // namespace Utils
