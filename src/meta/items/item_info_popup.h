#pragma once

#include "config/core/base_item.h"
#include "foundation/inventory/item_kinds.h"
#include "ui/framework/items/attribute_line.h"
#include "ui/framework/windows/base_popup.h"

class Image;
class Label;
class UIBaseItem;

/// What the popups about a piece of equipment, a rune and an artifact share: the item with its name and rarity.
/// Their templates derive from "ItemInfoWindow".
class ItemInfoPopup : public BasePopup {
 protected:
  void ShowHeader(const ItemPtr& item, ItemRarity rarity, const std::string& title, const std::string& description);

  std::vector<Ref<Image>> titleBackgroundImgs;
  Ref<Label> textTitle;
  Ref<Label> textRarity;
  Ref<Label> textRarityAscended;  // whose colours one tint cannot make
  Ref<UIBaseItem> uiItem;
  Ref<Label> textStatDesc;
  FIELDS(ItemInfoPopup, titleBackgroundImgs, textTitle, textRarity, textRarityAscended, uiItem, textStatDesc)
};
