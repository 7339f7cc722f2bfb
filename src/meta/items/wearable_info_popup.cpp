/*
 * Fills the rarity lines of a wearable item and picks the button that puts it on or takes it off.
 * The view passes the item's rarity and its affixes down, one affix to a line, and the line
 * compares the two rarities to look active or locked. Its text is put together from the affix's
 * presets by a local helper. What a tap on a button does is left to the subclasses, through two
 * pure virtual handlers.
 */
#include "meta/items/wearable_info_popup.h"

#include <algorithm>
#include <cmath>

#include "config/attributes/attribute_presets.h"
#include "config/core/localize_utils.h"
#include "config/equipment/passive_preset_table.h"
#include "config/equipment/perk.h"
#include "config/equipment/rarity_affix.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIRarityItemAttributeLine)
REGISTER_COMPONENT(UIRarityItemsView)

namespace {

// Joins the perk, the modifier and the passive with line breaks, in that order. A missing one adds
// no part and so leaves no blank line.
std::string Describe(const RarityAffixPreset& affix, bool isLocalizedPerk, bool isReplaced) {
  std::vector<std::string> parts;
  if (const auto perk = isLocalizedPerk ? affix.PerkPresetClone() : nullptr) parts.push_back(perk->GetLocalize());
  if (const auto modifier = affix.ModifierPresetClone()) {
    const auto word = modifier->changeBaseEquipment ? Utils::GetStatBonusBase : Utils::GetStatBonus;
    // The amount is rounded to a whole number before it is written, so 11.7 reads as 12.
    parts.push_back(word(LocalizeUtils::GetAttribute(modifier->target), Utils::GetString(std::lrint(modifier->amount)),
                         AttributeExtensions::IsAttributePercent(modifier->target, modifier->operation),
                         Utils::ColorGreen, true));
  }
  if (const PassivePreset* passive = affix.PassivePresetClone()) {
    const std::string text = passive->GetDescription(affix.rarity);
    parts.push_back(isReplaced ? LocalizeUtils::GetLocalizeInventory("replaced", {text}) : text);
  }
  return fmt::format("{}", fmt::join(parts, "\n"));
}

}  // namespace

void UIRarityItemAttributeLine::SetData(ItemRarity rarity, bool isLocalizedPerk, const RarityAffixPreset& affix,
                                        bool isReplaced) {
  // -1 marks a preset that is not set. A perk alone does not keep the line visible unless
  // `isLocalizedPerk` is set, since Describe would leave it out too.
  const bool isShown =
      affix.modifierPreset != -1 || affix.passivePreset != -1 || (isLocalizedPerk && affix.perkPreset != -1);
  Owner().SetActive(isShown);
  if (!isShown) return;

  // The affix's own rarity is enough to unlock it, not just a higher one.
  const bool isActive = rarity >= affix.rarity;
  Utils::ShowSprite(m_IconRarityImg, Utils::GetSpriteAtlasDotRarityItem(affix.rarity)).Forget();
  m_BGImg->color = isActive ? m_BGColorActive : m_BGColorDeactive;
  m_ColorRarityImg->color = m_Lock->color = Utils::GetColorRarity(affix.rarity);
  ShowPart(m_LockGO, !isActive);
  ShowPart(m_DeactiveGO, !isActive);
  ShowPart(m_IconRarityImg, isActive);
  ShowPart(m_ColorRarityImg, isActive);
  m_DescriptionTxt->SetText(Describe(affix, isLocalizedPerk, isReplaced));
}

void UIRarityItemsView::SetData(ItemRarity rarity, const std::vector<RarityAffixPreset>& affixes,
                                bool isLocalizedPerk) {
  ShowFirstParts(m_Rarities, static_cast<int>(affixes.size()));
  // Bounded by both sizes: six affixes on five lines fill five, three affixes fill three.
  for (size_t i = 0; i < std::min(affixes.size(), m_Rarities.size()); ++i) {
    m_Rarities[i]->SetData(rarity, isLocalizedPerk, affixes[i], IsReplaced(affixes[i], affixes, rarity));
  }
  ScrollTop();
}

void UIRarityItemsView::ScrollTop() {
  if (scroll) scroll->SetOffset({});
}

void WearableInfoPopup::OnCreate() {
  ItemInfoPopup::OnCreate();
  // Equip and switch share one handler, so an implementation has to find out itself whether
  // another item is in the way. The call is virtual and reaches the subclass.
  _equipButton->AddListener(this, &WearableInfoPopup::HandleOnClickButtonEquip);
  _switchButton->AddListener(this, &WearableInfoPopup::HandleOnClickButtonEquip);
  _unequipButton->AddListener(this, &WearableInfoPopup::HandleOnClickButtonbuttonUnequip);
}

// One of the three buttons shows at a time: unequip when worn, whatever `isBlocked` says,
// otherwise switch when blocked and equip when not.
void WearableInfoPopup::ShowWearButtons(bool isOwned, bool isWorn, bool isBlocked) {
  buttons->SetActive(isOwned);
  ShowPart(_equipButton, !isWorn && !isBlocked);
  ShowPart(_switchButton, !isWorn && isBlocked);
  ShowPart(_unequipButton, isWorn);
}
