/*
 * Lists the runes that have a fuse recipe, usable ones first, and fills in the rune parts of the
 * fuse menu. The list passes through SortRune and then FuseRuneData before it is split by what can
 * still be added as material. ShowGain compares the target with the result, both held by FuseMenu.
 */
#include <algorithm>

#include "config/core/localize_utils.h"
#include "config/runes/rune_table.h"
#include "domain/items/rune_state.h"
#include "domain/player/player_data.h"
#include "domain/records/rune_inventory_record.h"
#include "meta/equipment/item_sorters.h"
#include "meta/workshop/equipment_fuse_extension.h"
#include "meta/workshop/fuse_groups.h"
#include "meta/workshop/fuse_menu.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/items/item_tags.h"
#include "ui/framework/navigation/screen_navigator.h"

/// Fuses runes.
class ScreenFuseRune : public FuseMenu {
 public:
  ScreenFuseRune() : FuseMenu(FuseKind::Runes()) {}

 private:
  RuneState& Main() const { return static_cast<RuneState&>(*_itemTarget); }

  ItemList ListItems() override {
    SortRune sorter;
    for (const auto& rune : PlayerData::Manager().RuneInventoryRoammingData->Items) {
      // The rarity test comes first, so runes above Legendary are left out without a recipe
      // lookup.
      if (rune->rarity <= ItemRarity::Legendary && EquipmentFuseExtension::GetRecipe(kind.recipes, *rune)) {
        sorter.AddRune(rune);
      }
    }
    sorter.DoSort();
    FuseRuneData sortFuse;
    sortFuse.SetData(sorter.GetItem());
    ItemList runes = sortFuse.GetItems();
    // The returned range covers only the runes that cannot be added, so the reversal leaves the
    // usable ones alone. If A and C are usable in A B C D, the partition gives A C B D and the
    // final order is A C D B.
    const auto others =
        std::ranges::stable_partition(runes, [&](const ItemPtr& rune) { return CanAddMaterialItem(rune); });
    std::ranges::reverse(others);  // the order that players know
    return runes;
  }

  void ShowAnyOfKind(IBaseItem& view) override {
    // The icon depends only on the sample's type and rarity, so it can stand for different runes
    // that share both.
    const auto& sample = static_cast<const RuneState&>(*view.Data);
    Utils::ShowSprite(view.icon, Utils::GetSpriteAtlasRuneTypeIcon(sample.Definition().RuneType, sample.rarity))
        .Forget();
    Ref<UIBaseRunePromoteTag> tag;
    if (view.TryGetTag(tag)) tag->SetActive(false);
  }

  void ShowGain(UIFuseGain& gain) override {
    Main().InitCache();
    const auto& result = static_cast<const RuneState&>(*_itemResult);
    const AttributeModifierPreset& stat = *result.MainAttribute().at(0);
    // The unit comes from the result's attribute and is used for both numbers: going from 10 to 15
    // shows "10%" and "+5%" for a percentage, or "10" and "+5" otherwise.
    const char* unit = AttributeExtensions::IsAttributePercent(stat.target, stat.operation) ? "%" : "";
    const auto before = Main().MainAttribute().at(0)->amount;
    gain.SetData(result.Definition().GetLocalizeStringTitle(), result.rarity, stat.target,
                 Format("{0}{1}", before, unit), Format("+{0}{1}", stat.amount - before, unit));
  }

  Task<> ShowForged(const ItemPtr& item) override {
    return ScreenNavigator::ContainerManager()->LoadModalAsync("PopupFuseCompleteRune",
                                                               {std::static_pointer_cast<RuneState>(item), true});
  }
};

REGISTER_COMPONENT(ScreenFuseRune)
