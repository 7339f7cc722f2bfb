// What the forge shows of its work.

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/equipment_rarity_table.h"
#include "config/equipment/equipment_upgrade_table.h"
#include "config/runes/rune_table.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/rewards/inventory_operations.h"
#include "foundation/helpers/number_extensions.h"
#include "platform/text/format.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/base_popup.h"

using NumberExtensions::FormatNumber;

namespace {

// The step just below the given one on the rarity ladder. Below the lowest step its rarity is
// empty, which callers test before they look up a stat.
EquipmentRarityData StepBefore(ItemRarity rarity, int star) {
  return ConfigUtils::GetDatabase<EquipmentRarityDataScriptableObject>()->GetPrevious(rarity, star);
}

}  // namespace

/// What the popups about a forged item share.
class ForgedPopup : public BasePopup {
 protected:
  // Each popup passes its own name text, since equipment and runes build theirs differently. The
  // item view loads by itself and nothing here waits for it.
  void ShowItem(const ItemPtr& shown, const std::string& name) {
    SoundFXWrapper::PlaySoundFuseComplete();
    textTitle->SetText(name);
    item->SetData(shown, {}, {}, 0, 0, {}, false).Forget();
  }

  Ref<Label> textTitle;
  Ref<UIBaseItem> item;
  FIELDS(ForgedPopup, textTitle, item)
};

/// Tells what a piece of equipment gained. Arguments: the piece, and whether it was fused or its slot raised.
class PopupUpgradeEquipmentComplete : public ForgedPopup {
 public:
  // The piece must already be raised when the popup opens, as the gain is worked out backwards
  // from its present state. Without the second argument the popup speaks of a raised slot.
  Task<> Initialize(Args args) override {
    data = args.Get<std::shared_ptr<ItemState>>(0);
    isFuse = args.GetOr<bool>(1, false);
    Refresh();
    return ForgedPopup::Initialize(args);
  }

 private:
  void Refresh() {
    const BaseEquipment& definition = data->Definition();
    ShowItem(data, definition.localizedName.Text());
    Utils::ShowSprite(icon, Utils::GetSpriteAttributeType(definition.MainAttribute->target)).Forget();
    // The label's parent is switched rather than the label, so that whatever surrounds the label
    // goes with it.
    ShowPart(textMaxLevel->GetTransform().Parent(), isFuse);
    textMaxLevel->SetText("");

    const auto table = ConfigUtils::GetDatabase<EquipmentUpgradeConfig>();
    const auto baseAt = [&](ItemRarity rarity, int star) {
      return table->GetBaseStat(definition.tier, definition.equipmentType, rarity, star).value;
    };
    const int base = baseAt(data->rarity, data->star);
    std::string before, gain;
    if (isFuse) {
      const EquipmentRarityData step = StepBefore(data->rarity, data->star);
      // With no step below, the earlier stat counts as 0 and the whole base shows as gain.
      // Otherwise a base of 120 over an earlier 100 reads as 100 +20. Slot levels are left out of
      // both numbers.
      const int lower = step.rarity.empty() ? 0 : baseAt(step.Rarity(), step.star);
      before = FormatNumber(lower, 1);
      gain = FormatNumber(base - lower, 1);
    } else {
      const int perLevel =
          table->GetStatPerLevel(definition.tier, definition.equipmentType, data->rarity, data->star).value;
      // The slot already has its new level, so one level is taken off to get the earlier value.
      // With a base of 100, 10 per level and a slot now at level 5, this gives 100 + 10 * 4 = 140,
      // shown with +10.
      before = FormatNumber(base + perLevel * (Utils::GetItemLevelSlot(*data) - 1), 1);
      gain = ToText(perLevel);
    }
    textDesc->SetText(Format(
        "{0} <color=#FFFFFF>{1}</color> <color=#91EB35>+{2}</color>",
        LocalizeUtils::GetLocalizeCommon("with_colon", {LocalizeUtils::GetAttribute(definition.MainAttribute->target)}),
        before, gain));
  }

  Ref<Label> textDesc;
  Ref<Image> icon;
  Ref<Label> textMaxLevel;
  FIELDS(PopupUpgradeEquipmentComplete, textDesc, icon, textMaxLevel)

  std::shared_ptr<ItemState> data;
  bool isFuse = false;
};

/// Tells what a rune (the argument) gained as it was fused.
class PopupFuseCompleteRune : public ForgedPopup {
 public:
  // As with equipment, the rune arrives already raised, and its earlier values are looked up on
  // the step below.
  Task<> Initialize(Args args) override {
    const auto data = args.Get<std::shared_ptr<RuneState>>(0);
    const RuneData& definition = data->Definition();
    ShowItem(data, definition.GetLocalizeStringTitle());
    // Keep this ahead of GetAttributeBase, so that the attributes are read after the cache is set
    // up.
    data->InitCache();
    const ModifierPresets& stats = data->GetAttributeBase();
    const EquipmentRarityData before = StepBefore(data->rarity, data->star);
    const auto valueAt = [&](ItemRarity rarity, int star, int index) {
      const auto* row = ConfigUtils::GetDatabase<RunesScriptableObject>()->GetRuneStatRarity(definition.RuneType,
                                                                                             rarity, star, index);
      // A stat that has no row in the table for this step shows as 0 instead of failing.
      return row ? row->value : 0;
    };
    for (int i = 0; i < std::ssize(textDesc); ++i) {
      // The popup has a fixed set of rows. A rune with two stats shows rows 0 and 1 and hides the
      // rest; stats beyond the last row are not shown.
      ShowPart(textDesc[i]->GetTransform().Parent(), i < std::ssize(stats));
      if (i >= std::ssize(stats)) continue;
      const AttributeType target = stats[i]->target;
      // Unlike the equipment popup, this gives both full values, such as 100 => 120, and not the
      // difference.
      textDesc[i]->SetText(Format(
          desc, LocalizeUtils::GetLocalizeCommon("with_colon", {LocalizeUtils::GetAttribute(target)}),
          before.rarity.empty() ? 0 : valueAt(before.Rarity(), before.star, i), valueAt(data->rarity, data->star, i)));
      Utils::ShowSprite(icons.at(i), Utils::GetSpriteAttributeType(target)).Forget();
    }
    return ForgedPopup::Initialize(args);
  }

 private:
  static constexpr const char* desc = "{0} <color=#FFFFFF>{1}</color> => <color=#91EB35>{2}</color>";

  // Runs parallel to the icons: row i uses entry i of both, so each row in use needs its icon.
  std::vector<Ref<Label>> textDesc;
  std::vector<Ref<Image>> icons;
  FIELDS(PopupFuseCompleteRune, textDesc, icons)
};

// ForgedPopup is not registered, as it serves just as a base for these two.
REGISTER_COMPONENT(PopupUpgradeEquipmentComplete)
REGISTER_COMPONENT(PopupFuseCompleteRune)
