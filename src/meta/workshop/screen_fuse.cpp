/*
 * Lists the equipment and kits a player can fuse, and fills in the parts of the fuse menu that are
 * particular to equipment. ListItems has to run before MarkItem, because it refreshes `fusable`,
 * which MarkItem reads to decide which kits get a notice. The target, the result and the spent
 * items are held by FuseMenu, and the methods that show the icon and the gain read them from
 * there.
 */
#include <algorithm>

#include "config/equipment/base_equipment.h"
#include "domain/items/item_state.h"
#include "domain/player/player_data.h"
#include "domain/records/inventory_record.h"
#include "foundation/helpers/number_extensions.h"
#include "meta/workshop/equipment_fuse_extension.h"
#include "meta/workshop/fuse_checks.h"
#include "meta/workshop/fuse_menu.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/items/item_tags.h"
#include "ui/framework/navigation/screen_navigator.h"

/// Fuses equipment, also with kits.
class ScreenFuse : public FuseMenu {
 public:
  ScreenFuse() : FuseMenu(FuseKind::Equipment()) {}

 private:
  // The cast is unchecked, so a target must be set and must be an ItemState before this is called.
  ItemState& Main() const { return static_cast<ItemState&>(*_itemTarget); }

  ItemList ListItems() override {
    const InventoryRoammingData& owned = *PlayerData::Manager().InventoryRoammingData;
    fusable = Utils::GetFusableItems();
    ItemList items;
    for (const auto& item : owned.GetEquipment(Utils::ParseCategoryToEquipmentType(_equipmentType))) {
      if (EquipmentFuseExtension::GetRecipe(kind.recipes, *item)) items.push_back(item);
    }
    // Usable pieces move to the front, and stable partitioning keeps the owned order inside both
    // groups. The search in `fusable` compares pointers, so an equal copy of an item would not
    // match.
    std::ranges::stable_partition(
        items, [&](const ItemPtr& item) { return std::ranges::count(fusable, item) > 0 && CanAddMaterialItem(item); });
    const ItemList kits = ListKits(owned);
    items.insert(items.begin(), kits.begin(), kits.end());
    return items;
  }

  ItemList ListKits(const InventoryRoammingData& owned) const {
    const bool isAll = _equipmentType == InventoryCategory::All;
    ItemList kits = isAll ? ItemList(owned.EquipmentKit.begin(), owned.EquipmentKit.end())
                          : owned.GetEquipmentKitByType(Utils::ParseCategoryToKitCategory(_equipmentType));
    // Negating BranchType puts the highest first, and DbKey then rises: (-3, 0) comes before (-2,
    // 1).
    std::ranges::stable_sort(kits, {}, [](const ItemPtr& kit) { return std::pair(-kit->BranchType, kit->DbKey); });
    for (ItemPtr& kit : kits) {
      // The clone keeps the subtraction away from the owned record. With 4 kits owned and 2
      // already placed, the list shows 2; a kit that reaches 0 stays in the list.
      kit = kit->Clone();
      kit->Quantity -=
          std::ranges::count_if(itemSpents, [&](const ItemPtr& placed) { return kit->IsSameItem(placed); });
    }
    return kits;
  }

  void MarkItem(IBaseItem& view) override {
    FuseMenu::MarkItem(view);
    Ref<UIBaseEquipmentKitFuseTag> tag;
    if (!view.TryGetTag(tag)) return;
    const auto fits = Utils::ParseKitCategoryToEquipmentType(static_cast<KitCategory>(view.Data->DbKey));
    // One fusable piece is enough, but it must match the kit in both rarity and equipment type.
    tag->CheckNoti(std::ranges::any_of(fusable, [&](const auto& item) {
      return static_cast<int>(item->rarity) == view.Data->BranchType &&
             std::ranges::count(fits, item->Definition().equipmentType) > 0;
    }));
  }

  void ShowAnyOfKind(IBaseItem& view) override {
    Utils::ShowSprite(view.icon, Utils::GetIconEquipmentType(Main().Definition().equipmentType)).Forget();
    Ref<UIEquipmentTag> tag;
    if (view.TryGetTag(tag)) tag->SetSTag(false);
  }

  void ShowGain(UIFuseGain& gain) override {
    const auto& result = static_cast<const ItemState&>(*_itemResult);
    const BaseEquipment& definition = result.Definition();
    gain.SetData(definition.localizedName.Text(), result.rarity, definition.MainAttribute->target,
                 NumberExtensions::FormatNumber(Main().GetBaseStat(), 1),
                 "+" + NumberExtensions::FormatNumber(result.GetBaseStat() - Main().GetBaseStat(), 1));
  }

  Task<> ShowForged(const ItemPtr& item) override {
    return ScreenNavigator::ContainerManager()->LoadModalAsync("PopupUpgradeEquipmentComplete",
                                                               {std::static_pointer_cast<ItemState>(item), true});
  }

  std::vector<std::shared_ptr<ItemState>> fusable;
};

REGISTER_COMPONENT(ScreenFuse)

static const GotoTargets kFuse{
    {.type = GotoType::EquipmentFuse, .feature = EFeature::Equipment, .screen = "ScreenFuse"}};
