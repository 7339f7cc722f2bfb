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
#include "meta/workshop/fuse_kind.h"
#include "platform/text/format.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/base_popup.h"

using NumberExtensions::FormatNumber;

namespace {

/// The main stats of what was fused; zeros for the lowest step.
std::vector<int64_t> StatsBefore(const FuseKind& kind, const BaseItem& item, ItemRarity rarity, int star) {
  const auto step = ConfigUtils::GetDatabase<EquipmentRarityDataScriptableObject>()->GetPrevious(rarity, star);
  if (!step.rarity.empty()) return kind.MainStats(item, step.Rarity(), step.star);
  return std::vector<int64_t>(kind.MainStats(item, rarity, star).size());
}

}  // namespace

/// What the popups about a forged item share.
class ForgedPopup : public BasePopup {
 protected:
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
    ShowPart(textMaxLevel->GetTransform().Parent(), isFuse);
    textMaxLevel->SetText("");

    std::string before, gain;
    if (isFuse) {
      const int64_t lower = StatsBefore(FuseKind::Equipment(), *data, data->rarity, data->star).front();
      before = FormatNumber(lower);
      gain = FormatNumber(FuseKind::Equipment().MainStats(*data, data->rarity, data->star).front() - lower);
    } else {
      const auto table = ConfigUtils::GetDatabase<EquipmentUpgradeConfig>();
      const int base = table->GetBaseStat(definition.tier, definition.equipmentType, data->rarity, data->star).value;
      const int perLevel =
          table->GetStatPerLevel(definition.tier, definition.equipmentType, data->rarity, data->star).value;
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
  Task<> Initialize(Args args) override {
    const auto data = args.Get<std::shared_ptr<RuneState>>(0);
    const RuneData& definition = data->Definition();
    ShowItem(data, definition.GetLocalizeStringTitle());
    const std::vector<int64_t> before = StatsBefore(FuseKind::Runes(), *data, data->rarity, data->star);
    const std::vector<int64_t> now = FuseKind::Runes().MainStats(*data, data->rarity, data->star);
    for (size_t i = 0; i < textDesc.size(); ++i) {
      ShowPart(textDesc[i]->GetTransform().Parent(), i < now.size());
      if (i >= now.size()) continue;
      const AttributeType target = definition.BaseAttributeIds.at(i)->target;
      textDesc[i]->SetText(Format(desc,
                                  LocalizeUtils::GetLocalizeCommon("with_colon", {LocalizeUtils::GetAttribute(target)}),
                                  before[i], now[i]));
      Utils::ShowSprite(icons.at(i), Utils::GetSpriteAttributeType(target)).Forget();
    }
    return ForgedPopup::Initialize(args);
  }

 private:
  static constexpr const char* desc = "{0} <color=#FFFFFF>{1}</color> => <color=#91EB35>{2}</color>";

  std::vector<Ref<Label>> textDesc;
  std::vector<Ref<Image>> icons;
  FIELDS(PopupFuseCompleteRune, textDesc, icons)
};

REGISTER_COMPONENT(PopupUpgradeEquipmentComplete)
REGISTER_COMPONENT(PopupFuseCompleteRune)
