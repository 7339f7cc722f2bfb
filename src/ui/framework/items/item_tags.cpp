/*
 * Sets the marks on an item's view from the item's state and the player's inventories. Each
 * SetData runs the base first, then casts the item to the state that it understands, and shows or
 * hides its parts to match. The tags for owned equipment and runes start with ResetMarks and go on
 * only if it returns true. For them a negative uniqueKey hides the tag, zero allows the
 * comparisons with worn items, and a positive one also allows the new and fuse marks.
 */
#include "ui/framework/items/item_tags.h"

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/runes/rune_table.h"
#include "domain/player/player_data.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "platform/core/global.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_checks.h"
#include "ui/framework/widgets/show.h"

void UIBaseEquipmentTag::SetData(const ItemPtr& item) {
  UIBaseItemTag::SetData(item);
  if (auto* state = dynamic_cast<ItemState*>(item.get())) SetDataEquipment(*state);
}

void UIEquipmentTag::SetData(const ItemPtr& item) {
  UIBaseItemTag::SetData(item);
  const auto definition = DataLab::Get<ItemDefinition>(item->DbKey);
  SetSTag(definition && definition->tier != ItemTier::Basic);

  const auto* state = dynamic_cast<const ItemState*>(item.get());
  // A state with 2 stars and a Promote of 3 gives 2; with 0 stars, or for an item without a state,
  // Promote gives 3.
  const int level = state && state->star >= 1 ? state->star : item->Promote;
  ShowParts(specialGOActive, level > 0);
  specialLevelText->SetText(std::to_string(level));
}

void UIEquipmentTag::SetSTag(bool shown) { ShowPart(sTag, shown); }

void UIEquipmentSlotTag::SetData(const ItemPtr& item) {
  UIBaseItemTag::SetData(item);
  const auto* state = dynamic_cast<const ItemState*>(item.get());
  ShowPart(tagUpgradeLevel, state && state->IsEquiped() && Global<ItemChecks>().CanUpgrade(*state));
}

bool UIOwnedItemTag::ResetMarks(const BaseItem* state) {
  // Clearing comes first, so a reused tag keeps no mark of its former item.
  ShowParts<SceneObject>({equippedObj, switchableObj, newTag, fuseTag, equippableTag}, false);
  const bool shown = state && state->uniqueKey >= 0;
  Owner().SetActive(shown);
  return shown;
}

void UIEquipmentUserTag::SetData(const ItemPtr& item) {
  UIBaseItemTag::SetData(item);
  const auto state = std::dynamic_pointer_cast<ItemState>(item);
  // The state may be null when this fails, so nothing below may run.
  if (!ResetMarks(state.get())) return;

  InventoryRoammingData& inventory = *PlayerData::Manager().InventoryRoammingData;
  const EquipmentType type = state->Definition().equipmentType;
  const auto worn = inventory.GetItem(type);
  const bool owned = state->uniqueKey > 0;
  ShowPart(equippableTag, !worn);
  // Compares the objects themselves, so an equal copy of the worn piece is not marked as equipped.
  ShowPart(equippedObj, worn == state);
  ShowPart(switchableObj, Utils::IsBetterThanWorn(*state));
  ShowPart(newTag, owned && Utils::IsNewItem(*state));
  ShowPart(fuseTag,
           owned && PlayerDataInventoryExtension::CanFuseEquipment(*state) && Global<ItemChecks>().HasFuseItem(*state));
  if (!levelText) return;
  // The level belongs to the slot of this equipment type, not to the piece, and is stored from
  // zero: a value of 4 is shown as 5.
  levelText->SetText(owned && state->IsEquiped()
                         ? LocalizeUtils::GetLocalizeCommon("level_sort", {inventory.GetSlotUserData(type).value + 1})
                         : "");
}

void UIBaseRuneUserTag::SetData(const ItemPtr& item) {
  UIBaseItemTag::SetData(item);
  const auto rune = std::dynamic_pointer_cast<RuneState>(item);
  if (!ResetMarks(rune.get())) return;

  RuneInventoryRoammingData& runes = *PlayerData::Manager().RuneInventoryRoammingData;
  const auto worn = runes.HasRuneEquipedID(rune->Definition());
  const bool owned = rune->uniqueKey > 0;
  ShowPart(equippedObj, worn == rune);
  // Rarity decides, and stars count only between equal rarities. Against a worn rune of rarity 2
  // with 3 stars, rarity 3 with none is better, while rarity 2 with 3 stars is not.
  ShowPart(switchableObj, worn && std::pair(worn->rarity, worn->star) < std::pair(rune->rarity, rune->star));
  // Unlike equipment, a rune also needs its type to have room.
  ShowPart(equippableTag, !worn && !runes.IsFull(rune->Definition().RuneType));
  ShowPart(newTag, owned && Utils::IsNewItem(*rune));
  ShowPart(fuseTag, owned && rune->rarity < ItemRarity::Ascended && Global<ItemChecks>().HasFuseItemRune(*rune));
}

void UIBaseRunePromoteTag::SetData(const ItemPtr& item) {
  UIBaseItemTag::SetData(item);
  const auto* state = dynamic_cast<const RuneState*>(item.get());
  // An owned rune goes by its stars even at 0, so its Promote is ignored; UIEquipmentTag would
  // fall back to it.
  const int level = state && state->uniqueKey > 0 ? state->star : item->Promote;
  ShowPart(m_StarTag, level > 0);
  m_PromotebackgroundImg->SetEnabled(level > 0);
  if (level > 0) {
    m_StarTxt->SetText(std::to_string(level));
    if (const RuneData* rune = ConfigUtils::GetDatabase<RunesScriptableObject>()->GetRune(item->DbKey)) {
      Utils::ShowSprite(m_PromotebackgroundImg, Utils::GetSpriteAtlasRunePromoteBackground(rune->RuneType, level))
          .Forget();
    }
  }
  // Undoes an earlier SetActive(false), even at level 0, where just the parts are hidden.
  SetActive(true);
}

void UIBaseEquipmentKitFuseTag::CheckNoti(bool hasFuse) { ShowPart(m_FuseTag, hasFuse); }

REGISTER_COMPONENT(UIBaseEquipmentTag)
REGISTER_COMPONENT(UIEquipmentTag)
REGISTER_COMPONENT(UIEquipmentSlotTag)
REGISTER_COMPONENT(UIEquipmentUserTag)
REGISTER_COMPONENT(UIBaseRuneUserTag)
REGISTER_COMPONENT(UIBaseRunePromoteTag)
REGISTER_COMPONENT(UIEquipmentUserFuseTag)
REGISTER_COMPONENT(UIBaseEquipmentKitTag)
REGISTER_COMPONENT(UIBaseEquipmentKitFuseTag)
