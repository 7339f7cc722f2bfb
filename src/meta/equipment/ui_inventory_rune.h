#pragma once

#include "config/runes/rune_table.h"
#include "meta/heroes/hero_page.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/utils/item_rules.h"

class RuneEquipChangeView;
class UIInventory;
class UISlotRune;
struct ChangeStageRuneState;

/// The rune page of the inventory: the sockets, which every hero shares, and the grid of the runes that are in none.
class UIInventoryRune : public HeroPage {
 public:
  Task<> Refresh() override;
  void RefreshInventory(bool isScrollToTop);
  void OnSelectEquipmentType(InventoryCategory category);
  void OnChangeRune(const ChangeStageRuneState& message);

  void OnCreate() override;
  void OnDisable() override;

 private:
  void ShowSockets(ERune shape, const std::vector<Ref<UISlotRune>>& sockets);
  void HandleOnClickButtonFuse();
  void HandleOnClickButtonSummon();

  std::vector<Ref<UISlotRune>> SlotRunesTriangle;  // the hexagons
  std::vector<Ref<UISlotRune>> SlotRunesCircle;
  std::vector<Ref<UISlotRune>> SlotRunesSquare;
  Ref<RuneEquipChangeView> runeEquipChangeView;
  Ref<UIInventory> inventory;
  Ref<BaseButton> buttonFuse;
  Ref<BaseButton> buttonSummon;
  FIELDS(UIInventoryRune, SlotRunesTriangle, SlotRunesCircle, SlotRunesSquare, runeEquipChangeView, inventory,
         buttonFuse, buttonSummon)
};
