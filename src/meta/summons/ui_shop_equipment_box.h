#pragma once

#include "meta/summons/chests.h"
#include "meta/summons/summon_rule.h"

/// The gold chest of `UIShopEquipmentBox`. It counts for its own quest alone.
class UIPanelChestNormal : public UIGachaEquipmentChestNormal {
 protected:
  const SummonRule& Rule() const override;
  void ApplyRules(int64_t held) override { PreferKeys(held); }
  ItemList GachaItem1(const std::string& source) override;
  FIELDS(UIPanelChestNormal)
};

/// The silver chest of the same panel, opened one at a time. All that it gives has one rarity.
class UIPanelChestSilver : public UIGachaEquipmentChestSilver {
 protected:
  const SummonRule& Rule() const override;
  int OpenQuantity10() const override { return 1; }
  void ApplyRules(int64_t held) override { PreferKeys(held); }
  ItemList GachaItem1(const std::string& source) override;
  FIELDS(UIPanelChestSilver)
};

/// The gold and the silver chest in one panel.
class UIShopEquipmentBox : public UIBaseTabContent {
 public:
  Task<> Refresh() override;
  Task<> OnRefresh() override { return Refresh(); }
  void OnStart() override;

 private:
  Ref<UISummonBox> normal;
  Ref<UISummonBox> silver;
  FIELDS(UIShopEquipmentBox, normal, silver)
};
