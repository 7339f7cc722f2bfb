#pragma once

#include "domain/rewards/rewards.h"
#include "meta/summons/ui_summon_box.h"

/// The gold chest, with one piece of equipment.
class UIGachaEquipmentChestNormal : public UISummonBox {
 public:
  UIGachaEquipmentChestNormal() : UISummonBox(GachaBoxType::EquipmentNormal) {}
  /// The items stay with the player.
  ItemList GetGacha(bool usePity) override { return OpenBox("", usePity, {.saveNow = false, .analytics = false}); }

 protected:
  /// Grants a box, and then settles how good its equipment is.
  ItemList OpenBox(const std::string& source, bool usePity, GrantOptions options);

 private:
  void SetDescription() override;
  FIELDS(UIGachaEquipmentChestNormal)
};

/// The silver chest. Its one key button opens as many as there are keys, up to ten.
class UIGachaEquipmentChestSilver : public UISummonBox {
 public:
  UIGachaEquipmentChestSilver() : UISummonBox(GachaBoxType::EquipmentSilver) {}

 private:
  int OpenQuantity10() const override;
  void SetDescription() override;
  FIELDS(UIGachaEquipmentChestSilver)
};

/// The stone of the runes.
class UIGachaRune : public UISummonBox {
 public:
  UIGachaRune() : UISummonBox(GachaBoxType::Rune) {}

 private:
  FIELDS(UIGachaRune)
};
