/*
 * Registers gallery entries for the inventory screen and the popups that are reached from it. Each
 * entry starts from the same AdvancedPlayer and has a script of taps and waits that leads to the
 * view in question. A new entry can count on twelve pieces, four unlocked heroes and a stock of
 * currencies.
 */
#include "config/enums/feature.h"
#include "domain/items/item_state.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "meta/heroes/hero_shards.h"
#include "ui/framework/menu_gallery.h"

namespace {

/// A player some weeks into the game, who wears four of his pieces.
Args AdvancedPlayer() {
  PlayerData& player = PlayerData::Manager();
  for (const EFeature feature : {EFeature::Upgrade, EFeature::Hero, EFeature::Equipment, EFeature::HeroLevelUp,
                                 EFeature::HeroStarUp, EFeature::Rune}) {
    player.FeatureUnlockRoamingData->UnlockFeature(feature);
  }
  int rarity = 0;
  for (const int key : {40003, 41010, 42018, 44019, 40004, 41007, 41023, 45002, 43016, 40005, 42011, 44020}) {
    const auto item = player.InventoryRoammingData->AddItem(key);
    // The rarity falls by one after every second piece: the first two get 6, the next two 5, and
    // the last two of the twelve get 1.
    item->rarity = static_cast<ItemRarity>(6 - rarity++ / 2);
    player.InventoryRoammingData->AddItemCache(*item);
    // The counter has already been raised for this piece, so a value below 5 means one of the
    // first four.
    if (rarity < 5) PlayerDataInventoryExtension::DoEquip(*item);
  }
  // The id also sets the progress, so that the heroes differ: hero 0 has star 0, level 18 and
  // skill tree 0, while hero 3 has star 3, level 21 and skill tree 6.
  for (const int hero : {0, 1, 2, 3}) {
    HeroUserData& record = player.HeroRoammingData->GetHeroUserData(hero);
    record.IsUnlock = true;
    record.Star = hero;
    record.Level = 18 + hero;
    record.SkillTree = 2 * hero;
  }
  for (const ItemType type : {ItemType::Coin, ItemType::DragonScale, ItemType::HeroMedal})
    player.CurrencyRoammingData->SetCurrency(type, 40000);
  for (const int id : {-1, 0, 1, 2, 3, 4, 5}) {
    player.CurrencyRoammingData->SetCurrency(ItemType::HeroElement, 30, id);
    player.CurrencyRoammingData->SetCurrency(ItemType::HeroShard, 25, id);
  }
  player.CurrencyRoammingData->SetCurrency(ItemType::HeroShard, 25, kAnyStarShard);
  return {};
}

}  // namespace

GALLERY(Inventory) {
  // The scripts refer to widgets by name, so renaming a tab, card or button in the interface
  // breaks the entries that tap it.
  const auto add = [&](const char* name, const char* script) {
    AddOverMenu(gallery, name, "ScreenInventory", AdvancedPlayer, script);
  };
  add("ScreenInventory", "");
  add("ScreenInventory_locked", "tap UIHeroCard#6 \n wait 1");
  add("ScreenInventory_heroes", "tap HeroTab \n wait 1 \n tap UIHeroCard#2 \n wait 1");
  add("ScreenInventory_hero_locked", "tap HeroTab \n wait 1 \n tap UIHeroCard#6 \n wait 1");
  add("ScreenInventory_stars", "tap HeroTab \n wait 1 \n tap UIHeroCard#3 \n tap StarTab \n wait 1");
  add("PopupStarUp", "tap HeroTab \n tap StarTab \n tap ButtonStarUp \n wait-for PopupStarUp \n wait 2");
  add("PopupNewHero", "tap HeroTab \n tap UIHeroCard#5 \n wait 1 \n tap ButtonUnlockHero \n wait 1");
  add("PopupSkillHero", "tap HeroTab \n tap SkillActive \n wait-for PopupSkillHero");
  // Each wait-for holds the script until the popup is open, because the next tap needs a button
  // inside it.
  add("PopupUpgradeSkillTree",
      "tap HeroTab \n tap SkillActive \n wait-for PopupSkillHero \n tap ButtonUnlock \n wait-for "
      "PopupUpgradeSkillTree");
  add("PopupUpgradeSkillTree_Unlocked",
      "tap HeroTab \n tap SkillActive \n wait-for PopupSkillHero \n tap ButtonUnlock \n wait-for PopupUpgradeSkillTree "
      "\n "
      "tap ButtonUpgrade \n wait-for PopupUpgradeSkillTree_Unlocked");
}
