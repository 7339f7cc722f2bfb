/*
 * Shows the equipped runes in sockets by shape and the unequipped ones in a grid, both read from
 * the player's rune record. Refresh redraws everything, while a filter click rebuilds only the
 * grid. A ChangeStageRuneState message leads to Refresh too, either at once or through the
 * callback of the change view.
 */
#include "meta/equipment/ui_inventory_rune.h"

#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/rune_inventory_record.h"
#include "meta/equipment/item_sorters.h"
#include "meta/equipment/rune_sockets.h"
#include "meta/equipment/ui_inventory.h"
#include "platform/core/bus.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/show.h"

void UIInventoryRune::OnCreate() {
  HeroPage::OnCreate();
  buttonFuse->AddListener(this, &UIInventoryRune::HandleOnClickButtonFuse);
  buttonSummon->AddListener(this, &UIInventoryRune::HandleOnClickButtonSummon);
  Bus::Subscribe<ChangeStageRuneState>(this, &UIInventoryRune::OnChangeRune);
  // The grid holds no filtered list of its own, so without this callback a filter click would
  // leave it as it was.
  inventory->SetSelectEquipmentType([this](InventoryCategory category) { OnSelectEquipmentType(category); });
}

void UIInventoryRune::OnDisable() {
  // Hidden along with the page, so that a half-finished change view does not greet the player on
  // return.
  ShowPart(runeEquipChangeView, false);
  HeroPage::OnDisable();
}

Task<> UIInventoryRune::Refresh() {
  // The task of the hero is kept and handed back, so whoever awaits Refresh waits for the hero,
  // while the sockets and the grid are already filled when it returns.
  const Task<> showing = ShowHero();
  ShowSockets(ERune::Hexagon, SlotRunesTriangle);
  ShowSockets(ERune::Circle, SlotRunesCircle);
  ShowSockets(ERune::Square, SlotRunesSquare);
  RefreshInventory(false);
  return showing;
}

void UIInventoryRune::ShowSockets(ERune shape, const std::vector<Ref<UISlotRune>>& sockets) {
  const RuneInventoryRoammingData& runes = *PlayerData::Manager().RuneInventoryRoammingData;
  // A socket's position in its list is the index under which the record keeps its rune, so
  // reordering the list moves runes between sockets.
  for (int i = 0; i < std::ssize(sockets); ++i) sockets[i]->SetData(runes.GetRuneEquipped(shape, i), true);
}

void UIInventoryRune::RefreshInventory(bool isScrollToTop) {
  SortRune sorter;
  sorter.AddEquipment(PlayerData::Manager().RuneInventoryRoammingData->GetRunesUnequip());
  sorter.DoSort();
  inventory->SetData(sorter.GetItem(), {}, true, {}, UIInventory::kLeastSlots, isScrollToTop);
}

// A filter click scrolls to the top, whereas Refresh keeps the player's place in the grid.
void UIInventoryRune::OnSelectEquipmentType(InventoryCategory) {
  // Every rune fits every filter.
  if (Owner().IsActive()) RefreshInventory(true);
}

void UIInventoryRune::OnChangeRune(const ChangeStageRuneState& message) {
  // A hidden page can ignore the message, since Refresh reads the record afresh and not the
  // message.
  if (!Owner().IsActive()) return;
  if (!message.IsShowChangeView) return Refresh().Forget();
  // The sockets and the grid keep their old content until the view calls back.
  runeEquipChangeView->SetData(message.ItemState->Definition().RuneType, message.ItemState,
                               [this] { Refresh().Forget(); });
}

void UIInventoryRune::HandleOnClickButtonFuse() {
  ZQAnalyticsService::button_click(ButtonClickCategory::rune, ButtonClick::fuse, 0);
  ScreenNavigator::ContainerManager()->LoadScreenAsync("ScreenFuseRune").Forget();
}

void UIInventoryRune::HandleOnClickButtonSummon() {
  // Both tutorials are ticked off by the click itself, before the shop opens, whatever the player
  // does there.
  Utils::TickDoneTut(ETutorialCategory::Hero_Gacha);
  Utils::TickDoneTut(ETutorialCategory::Hero_Upgrade);
  ZQAnalyticsService::button_click(ButtonClickCategory::rune, ButtonClick::summon, 0);
  PopupUtility::GoTo(GotoType::ShopGachaRune).Forget();
}

REGISTER_COMPONENT(UIInventoryRune)
