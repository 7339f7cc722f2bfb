/*
 * Registers gallery entries for the workshop screens and their popups, each opened over a player
 * filled by Collector. Collector adds gear, kits, runes and currency through the same records that
 * the screens read, so the entries show lists with real content. Some entries also carry a script
 * that taps a slot or tab, to show the screen after a choice. The order in which Collector adds
 * gear matters, because one entry picks a piece by its position.
 */
#include "config/core/config_utils.h"
#include "config/runes/rune_table.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "ui/framework/menu_gallery.h"

namespace {

using enum ItemRarity;

// Rarity and star are set before the item goes to AddItemCache, so the call receives the finished
// piece.
std::shared_ptr<ItemState> AddGear(int key, ItemRarity rarity, int star = 0) {
  InventoryRoammingData& inventory = *PlayerData::Manager().InventoryRoammingData;
  const auto item = inventory.AddItem(key);
  item->SetData(rarity, star, 0);
  inventory.AddItemCache(*item);
  return item;
}

std::shared_ptr<RuneState> AddRune(int id, ItemRarity rarity, int star = 0) {
  const auto rune = PlayerData::Manager().RuneInventoryRoammingData->AddItem(id);
  rune->SetData(rarity, star);
  return rune;
}

/// A player with enough gear and runes to fuse some and recycle others.
Args Collector() {
  PlayerData& player = PlayerData::Manager();
  player.AccountRoamingData->level = 30;
  for (const EFeature feature : {EFeature::Upgrade, EFeature::Hero, EFeature::Equipment, EFeature::Rune}) {
    player.FeatureUnlockRoamingData->UnlockFeature(feature);
  }
  // Three equal pieces of 40003 and of 41010 give material for fusing, while 42018 stands alone.
  for (const int key : {40003, 40003, 40003, 41010, 41010, 41010, 42018}) AddGear(key, Rare);
  for (const int key : {40004, 44019, 43016}) AddGear(key, Epic);
  // This piece and the next two have stars and are Epic or Legendary, the conditions that
  // ScreenRecycle's list starts from. The gear above has 0 stars and stays out of it.
  AddGear(40003, Epic, 1);
  AddGear(41007, Legendary, 2);
  // Keep this as the last gear added: the spare entry takes the second item from the end and
  // counts on the worn one being behind it.
  PlayerDataInventoryExtension::DoEquip(*AddGear(40005, Legendary, 2));
  // The arguments are kit category, quantity, item type and branch: 2 kits of category 0 here, and
  // 4 of category 1 below.
  player.InventoryRoammingData->AddEquipmentKit(std::make_shared<EquipmentKitItem>(0, 2, ItemType::Kit, 3));
  player.InventoryRoammingData->AddEquipmentKit(std::make_shared<EquipmentKitItem>(1, 4, ItemType::Kit, 2));

  for (const ERune shape : EnumValues<ERune>()) {
    const auto& runes = ConfigUtils::GetDatabase<RunesScriptableObject>()->RuneData;
    // Rarity counts down per shape, so the first five matching runes get 4, 3, 2, 1 and 0, and
    // later ones are skipped.
    int rarity = 4;
    for (const RuneData& rune : runes) {
      if (rune.RuneType != shape || rarity < 0) continue;
      const auto worn = AddRune(rune.RuneId, static_cast<ItemRarity>(rarity--));
      // The value has already been lowered here. The fifth rune leaves it at -1 and is not worn,
      // so at most four per shape are.
      if (rarity > -1) PlayerDataInventoryExtension::DoEquipRune(*worn);
      for (int copies = 0; copies < 3; ++copies) AddRune(rune.RuneId, Uncommon);
    }
  }
  player.CurrencyRoammingData->SetCurrency(ItemType::Coin, 200000);
  player.CurrencyRoammingData->SetCurrency(ItemType::Gem, 500);
  player.CurrencyRoammingData->SetCurrency(ItemType::EquipmentShard, 3, 0);
  player.CurrencyRoammingData->SetCurrency(ItemType::EquipmentShard, 40, -1);
  return {};
}

}  // namespace

GALLERY(Workshop) {
  const auto add = [&](const char* name, const char* screen, const char* script) {
    AddOverMenu(gallery, name, screen, Collector, script);
  };
  const auto info = [&](const char* name, auto choose) {
    // The comma runs Collector first and drops its empty Args, so `choose` finds the inventory
    // already filled.
    AddOverMenu(gallery, name, "PopupEquipmentInfo_V2", [=] { return Collector(), Args{choose()}; });
  };
  info("PopupEquipmentInfo_worn",
       [] { return PlayerData::Manager().InventoryRoammingData->GetItem(EquipmentType::Weapon); });
  // The last one is worn.
  info("PopupEquipmentInfo_spare", [] { return PlayerData::Manager().InventoryRoammingData->Items.end()[-2]; });
  info("PopupEquipmentInfo_preview", [] { return ItemState::CreateItem(41010, Divine); });
  AddOverMenu(gallery, "PopupRuneInfor", "PopupRuneInfor",
              [] { return Collector(), Args{PlayerData::Manager().RuneInventoryRoammingData->Items.front()}; });

  add("ScreenFuse", "ScreenFuse", "");
  // ScreenFuse lists kits before gear and Collector adds two kits, so the tap goes to a slot
  // beyond them.
  add("ScreenFuse_main", "ScreenFuse", "tap Inventory/Slot3 \n wait 1");
  add("ScreenFuseRune", "ScreenFuseRune", "");
  add("ScreenFuseRune_main", "ScreenFuseRune", "tap Inventory/Slot1 \n wait 1");
  // The item followed by true is the same pair that ScreenFuse passes to this popup after a fuse.
  AddOverMenu(gallery, "PopupUpgradeEquipmentComplete", "PopupUpgradeEquipmentComplete",
              [] { return Collector(), Args{ItemState::CreateItem(40003, Legendary, 0, 0, 1), true}; });
  AddOverMenu(gallery, "PopupFuseCompleteRune", "PopupFuseCompleteRune",
              [] { return Collector(), Args{RuneState::CreateItem(7, Epic, 0), true}; });
  add("ScreenRecycle", "ScreenRecycle", "");
  add("ScreenRecycle_chosen", "ScreenRecycle", "tap Inventory/Slot1 \n wait 1");
  add("ScreenInventory_runes", "ScreenInventory", "tap RuneTab \n wait 1");
}
