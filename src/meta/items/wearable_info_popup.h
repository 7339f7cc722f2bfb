#pragma once

#include "meta/items/item_info_popup.h"
#include "ui/framework/buttons/base_button.h"

class ScrollView;
struct RarityAffixPreset;

/// What an item gains from one rarity on: the perk, the modifier and the passive of an affix.
class UIRarityItemAttributeLine : public Component {
 public:
  /// `rarity` is the item's own. The perk shows only with `isLocalizedPerk`, and an affix without anything to show is
  /// hidden. With `isReplaced` its passive is marked as one that a later line replaces.
  void SetData(ItemRarity rarity, bool isLocalizedPerk, const RarityAffixPreset& affix, bool isReplaced = false);

 private:
  Ref<Image> m_BGImg;
  Ref<Image> m_ColorRarityImg;
  Ref<Image> m_IconRarityImg;
  Ref<SceneObject> m_LockGO;
  Ref<Image> m_Lock;
  Ref<SceneObject> m_DeactiveGO;
  Ref<Label> m_DescriptionTxt;
  Color m_BGColorActive;
  Color m_BGColorDeactive;
  FIELDS(UIRarityItemAttributeLine, m_BGImg, m_ColorRarityImg, m_IconRarityImg, m_LockGO, m_Lock, m_DeactiveGO,
         m_DescriptionTxt, m_BGColorActive, m_BGColorDeactive)
};

/// The lines of all of an item's affixes.
class UIRarityItemsView : public Component {
 public:
  void SetData(ItemRarity rarity, const std::vector<RarityAffixPreset>& affixes, bool isLocalizedPerk);
  void ScrollTop();

 private:
  std::vector<Ref<UIRarityItemAttributeLine>> m_Rarities;
  Ref<ScrollView> scroll;
  FIELDS(UIRarityItemsView, m_Rarities, scroll)
};

/// What the popups about gear and runes have beyond those of other items: the lines of its rarities, and the buttons
/// that put it on and take it off.
class WearableInfoPopup : public ItemInfoPopup {
 public:
  void OnCreate() override;

  virtual void HandleOnClickButtonEquip() = 0;
  virtual void HandleOnClickButtonbuttonUnequip() = 0;

 protected:
  /// `isBlocked` is whether another item must make room first.
  void ShowWearButtons(bool isOwned, bool isWorn, bool isBlocked);

  Ref<UIRarityItemsView> rarityAttributeLine;
  Ref<SceneObject> buttons;
  Ref<BaseButton> _switchButton;
  Ref<BaseButton> _unequipButton;
  Ref<BaseButton> _equipButton;
  Ref<SceneObject> _switchNoti;
  FIELDS(WearableInfoPopup, rarityAttributeLine, buttons, _switchButton, _unequipButton, _equipButton, _switchNoti)
};
