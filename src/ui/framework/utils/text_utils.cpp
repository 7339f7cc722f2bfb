/*
 * Builds the texts that the UI shows for rarities, stats, worlds and items, some of them wrapped
 * in rich-text tags. The item functions choose their source by the item's kind: equipment reads
 * its own record, an artifact's title comes from the config table, a stat's name from its
 * attribute, and the rest goes to LocalizeUtils. GetTitle falls back on GetName, so a kind that
 * GetName handles needs no case there. Nothing here keeps state, and a returned string does not
 * follow a later change of language.
 */
#include "ui/framework/utils/text_utils.h"

#include <array>
#include <cctype>
#include <cmath>

#include "config/artifacts/artifact_table.h"
#include "config/attributes/attribute_presets.h"
#include "config/campaign/campaign_table.h"
#include "config/core/base_item.h"
#include "config/core/config_utils.h"
#include "config/core/item_texts.h"
#include "config/core/localize_utils.h"
#include "config/enums/equipment_types.h"
#include "config/equipment/base_equipment.h"
#include "foundation/datalab/data_lab.h"

namespace Utils {
namespace {

std::shared_ptr<BaseEquipment> EquipmentOf(const BaseItem& item) { return DataLab::Require<BaseEquipment>(item.DbKey); }

std::string StatNameOf(const BaseItem& item) { return LocalizeUtils::GetAttribute(AttributeType{item.DbKey}); }

/// The texts of the kits for a slot have a place for their rarity.
std::string WithKitRarity(const std::string& text, const BaseItem& kit) {
  // Relies on the order of KitCategory: the kits for a slot run up to and including Shoe, and
  // BranchType holds their rarity. Later ones come back unformatted.
  if (kit.DbKey > static_cast<int>(KitCategory::Shoe)) return text;
  return Format(text, LocalizeUtils::GetItemRarity(ItemRarity{kit.BranchType}));
}

std::string Numbered(int worldOrder, const std::string& campaignKey) {
  return Format("{0}. {1}", worldOrder + 1, LocalizeUtils::GetLocalizeCampaign(campaignKey));
}

}  // namespace

std::string GetColor(ItemRarity rarity) {
  static constexpr std::array kColors{ColorCommon,    ColorUncommon, ColorRare,   ColorEpic,
                                      ColorLegendary, ColorMythic,   ColorDivine, ColorAscended};
  // The colours above must stay in the order of ItemRarity. A negative value turns into a huge
  // index, so the single check below covers both ends and gives the common colour.
  const auto index = static_cast<size_t>(rarity);
  return index < kColors.size() ? kColors[index] : ColorCommon;
}

std::string GetColor2(ItemRarity rarity) {
  if (rarity == ItemRarity::Rare) return ColorRare2;
  if (rarity == ItemRarity::Epic) return ColorEpic2;
  return rarity == ItemRarity::Legendary ? ColorLegendary2 : GetColor(rarity);
}

Color GetColorRarity(ItemRarity rarity) { return Color::FromHtml("#" + GetColor(rarity)).value(); }

std::string ChangeColor(std::string_view str, std::string_view color) {
  return Format("<color=#{0}>{1}</color>", color, str);
}

std::string ChangeSize(std::string_view str, float size) { return Format("<size=\"{0}\">{1}</size>", size, str); }

std::string GetStatBonus(std::string_view name, std::string_view value, bool isPercent, std::string_view color,
                         bool isUseColor) {
  // The colour wraps only the bonus, so the name keeps the label's own: for Attack and 5 in
  // percent, just +5% is coloured.
  const std::string bonus = Format(isPercent ? "+{0}%" : "+{0}", value);
  return Format("{0} {1}", name, isUseColor ? ChangeColor(bonus, color) : bonus);
}

std::string GetStatBonusBase(std::string_view name, std::string_view value, bool isPercent, std::string_view color,
                             bool isUseColor) {
  return LocalizeUtils::GetLocalizeStat("base_modifier", {GetStatBonus(name, value, isPercent, color, isUseColor)});
}

// The amount is not multiplied for a percentage: 2.5 shows as +2% and 3.5 as +4%.
std::string GetAttributePresetDescription(const AttributeModifierPreset& stat) {
  // lrint takes halves to the even neighbour.
  return GetStatBonus(LocalizeUtils::GetAttribute(stat.target), GetString(std::lrint(stat.amount)),
                      AttributeExtensions::IsAttributePercent(stat.target, stat.operation), ColorWhite);
}

std::string GetLaMa(int n) {
  static constexpr std::array kNumerals{"0", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"};
  // A negative n also fails this test, as the cast makes it huge, and is written in digits, as 11
  // is.
  return static_cast<size_t>(n) < kNumerals.size() ? kNumerals[n] : GetString(n);
}

int ParseInt(std::string_view str) { return TryParse<int>(str).value_or(0); }

std::string GetWorldName(int worldOrder) {
  int worldId = worldOrder;
  // Replaces the order in worldId by the world's id. The name is looked up by that id, while the
  // number shown stays the order plus one.
  ConfigUtils::GetDatabase<CampaignScriptableObject>()->ConvertWorldIdFromWorldOrder(worldId);
  return Numbered(worldOrder, Format("world_name_{0}", worldId));
}

std::string GetWorldCommingSoonName(int worldOrder) { return Numbered(worldOrder, "comming_soon"); }

std::string GetTitle(const BaseItem& item) {
  switch (item.ItemType) {
    case ItemType::AttributeType:
      return StatNameOf(item);
    case ItemType::Kit:
      return WithKitRarity(LocalizeUtils::GetTitle(item), item);
    case ItemType::Artifact: {
      const auto* artifact =
          ConfigUtils::GetDatabase<ArtifactScriptableObject>()->GetArtifact(ArtifactType{item.DbKey});
      if (!artifact) throw std::out_of_range(Format("There is no artifact {0}", item.DbKey));
      return artifact->title.Text();
    }
    default:
      return GetName(item);
  }
}

std::string GetDescription(const BaseItem& item) {
  switch (item.ItemType) {
    case ItemType::Equipment:
      return EquipmentOf(item)->localizedDescription.Text();
    case ItemType::AttributeType:
      return StatNameOf(item);
    case ItemType::Kit:
      return WithKitRarity(LocalizeUtils::GetDescription(item), item);
    default:
      return LocalizeUtils::GetDescription(item);
  }
}

std::string GetName(const BaseItem& item) {
  // Must call the LocalizeUtils version: the GetTitle of this namespace comes back here for the
  // kinds it does not list, and would recurse without end.
  return item.ItemType == ItemType::Equipment ? EquipmentOf(item)->localizedName.Text() : LocalizeUtils::GetTitle(item);
}

std::string ToSnakeCase(std::string_view name) {
  std::string snake;
  unsigned char previous = 0;
  for (const unsigned char letter : name) {
    // The zero that previous starts with keeps a leading capital from getting an underscore. A
    // digit is not a small letter, so Item2Box gives item2box.
    if (std::islower(previous) && std::isupper(letter)) snake += '_';
    snake += static_cast<char>(std::tolower(letter));
    previous = letter;
  }
  return snake;
}

}  // namespace Utils
