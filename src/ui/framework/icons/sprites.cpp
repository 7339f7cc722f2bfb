/*
 * Loads sprites from atlases and puts them into images. Most getters here only build a sprite name
 * from an enum or a number and pass it to an atlas loader, so the names must match the atlas
 * contents. ShowSprite takes the resulting task and sets the image when it completes, unless a
 * later request for the same image has come in. GetHeroRarity and GetBoonElement return only the
 * name.
 */
#include "ui/framework/icons/sprites.h"

#include "config/runes/rune_table.h"
#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"
#include "platform/core/wait.h"
#include "platform/ui/image.h"

namespace {

/// Counts the sprites that were asked for its object's image, so that a slow one cannot replace a later one.
struct SpriteRequests : Component {
  int latest = 0;
};

}  // namespace

namespace Utils {

Task<> ShowSprite(Ref<Image> image, Task<Sprite> loading) {
  if (!image) co_return;
  const Ref<SpriteRequests> requests = image->Owner().GetOrAddComponent<SpriteRequests>();
  // Numbered before the wait. With requests 1 and 2 on one image, latest is 2, so if request 1
  // ends last it no longer matches and is dropped. A sprite assigned directly to the image is not
  // counted, and a pending request still replaces it.
  const int request = ++requests->latest;
  const Sprite sprite = co_await loading;
  // The image may have been destroyed during the wait. It is tested first because the counter sits
  // on the same object.
  if (image && requests->latest == request) image->sprite = sprite;
}

Task<Sprite> GetSpriteAtlas(std::string atlasName, std::string spriteName) {
  co_return (co_await Assets::LoadAsync<SpriteAtlas>(atlasName))->GetSprite(spriteName);
}

Task<std::vector<Sprite>> GetSpriteAtlas(std::string atlasName, std::vector<std::string> spriteNames) {
  // One load serves all the names. The result has one sprite per name, in the same order.
  const auto atlas = co_await Assets::LoadAsync<SpriteAtlas>(atlasName);
  std::vector<Sprite> sprites;
  for (const std::string& name : spriteNames) sprites.push_back(atlas->GetSprite(name));
  co_return sprites;
}

Task<Sprite> GetSpriteAtlas(std::string path) {
  const size_t slash = path.find('/');
  if (slash == std::string::npos) throw std::out_of_range("A sprite's path needs an atlas and a name: " + path);
  const std::string rest = path.substr(slash + 1);
  // The part before the first slash names the atlas and the next part the sprite; anything after a
  // second slash is dropped. "Hero/a/b" gives sprite "a" from "Hero.spriteatlasv2". Without a
  // second slash, find returns npos and the whole rest is the name.
  co_return co_await GetSpriteAtlas(path.substr(0, slash) + ".spriteatlasv2", rest.substr(0, rest.find('/')));
}

Task<> PreLoadAtlas(std::string atlasName) { return Assets::LoadAsync<SpriteAtlas>(std::move(atlasName)); }

Task<> PreloadAllAtlas() {
  // The four atlases load side by side, and the task ends when the last of them is in.
  return WhenAll({PreLoadAtlas(Atlas::Common), PreLoadAtlas(Atlas::Item), PreLoadAtlas(Atlas::Hero),
                  PreLoadAtlas(Atlas::Inventory)});
}

Task<Sprite> GetSpriteAtlasRankingIconSimple(int rankStart) {
  // Ranks below 4 have a picture of their own, such as "rank_simple_3". From 4 on, all share
  // "rank_simple_-1".
  return GetSpriteAtlasCommon(fmt::format("rank_simple_{}", rankStart < 4 ? rankStart : -1));
}

Task<Sprite> GetSpriteAtlasRuneTypeIcon(ERune runeType, ItemRarity rarity) {
  return GetSpriteAtlasItem(fmt::format("{0}_{1}", EnumLowerName(runeType), EnumLowerName(rarity)));
}

Task<Sprite> GetSpriteAtlasRunePromoteBackground(ERune runeType, int promote) {
  return GetSpriteAtlasItem(fmt::format("{0}_promote_{1}", EnumLowerName(runeType), promote));
}

Task<Sprite> GetSpriteAtlasHeroElement(HeroElementalType heroElementalType) {
  return GetSpriteAtlasHero(fmt::format("icon_hero_element_{0}", EnumLowerName(heroElementalType)));
}

Task<Sprite> GetSpriteAtlasHeroElement(ItemTier tier) { return GetSpriteAtlasHero("hero_tier_" + EnumLowerName(tier)); }

Task<Sprite> GetBoonBackgroundElementDuo(ElementalTag tag) {
  switch (tag) {
    case ElementalTag::Fire:
      return GetSpriteAtlasBoon("Fire_Boon");
    case ElementalTag::Lightning:
      return GetSpriteAtlasBoon("Lightning_Boon");
    case ElementalTag::Cold:
      return GetSpriteAtlasBoon("Ice_Boon");
    case ElementalTag::Poison:
      return GetSpriteAtlasBoon("Poison_Boon");
    // Other tags, Duo among them, have no background here. They get a completed task with an empty
    // sprite, so callers can await the result in the same way.
    default:
      return Completed(Sprite());
  }
}

std::string GetHeroRarity(ItemRarity itemRarity) {
  // Relies on the order of the enum: a value outside Common to Ascended, such as one cast from a
  // bad number, falls back to the common icon.
  const bool known = itemRarity >= ItemRarity::Common && itemRarity <= ItemRarity::Ascended;
  return "icon_hero_rarity_" + EnumLowerName(known ? itemRarity : ItemRarity::Common);
}

std::string GetBoonElement(ElementalTag elementalTag) {
  switch (elementalTag) {
    case ElementalTag::Fire:
      return "icon_hero_element_fire";
    case ElementalTag::Lightning:
      return "icon_hero_element_lightning";
    case ElementalTag::Cold:
      return "icon_hero_element_ice";
    case ElementalTag::Poison:
      return "icon_hero_element_poison";
    case ElementalTag::Duo:
      // The picture names differ from the tags in places: Duo uses "iron" and Cold uses "ice".
      return "icon_hero_element_iron";
    default:
      return "icon_hero_element_normal";
  }
}

}  // namespace Utils
