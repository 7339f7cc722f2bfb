/*
 * Lists the account popups in the menu gallery, with sample data for the level-up one.
 */
#include "config/core/base_item.h"
#include "meta/account/popup_account_level_up_data.h"
#include "ui/framework/menu_gallery.h"

GALLERY(Account) {
  for (const char* key : {"PopupAccountInfo", "PopupChangeNickname", "PopupCommunity"}) {
    AddOverMenu(gallery, key, key);
  }
  AddOverMenu(gallery, "PopupAccountLevelUp", "PopupAccountLevelUp", [] {
    // Levels count from zero, so the popup shows 4 and 5.
    return Args{PopupAccountLevelUpData{{3, 4}, {}, {MakeItem(ItemType::Gem, 30), MakeItem(ItemType::Energy, 10)}}};
  });
}
