/*
 * Lets the player pick which worn rune gives way to a new one. The outer view stores the new rune,
 * shows the holder of its shape and fills it with the worn runes of that shape. A click travels
 * from the socket through the holder to OnChangeRuneSlot, which swaps the two in the record,
 * publishes the change and calls the success callback.
 */
#include "meta/equipment/rune_sockets.h"

#include "domain/items/rune_state.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "platform/core/bus.h"
#include "server/sync/profile_messages.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/widgets/show.h"

void RuneEquipChangeTypeView::SetData(const std::vector<std::shared_ptr<RuneState>>& runes, EquipAction onEquip) {
  callbackEquip = std::move(onEquip);
  // Runs to the shorter list; sockets beyond the last rune are not touched.
  for (size_t i = 0; i < std::min(runes.size(), m_RuneItem.size()); ++i) {
    m_RuneItem[i]->SetData(runes[i], false, false, [this](const Ref<UIBaseItem>& item) { OnClick(item); });
  }
}

void RuneEquipChangeTypeView::OnClick(const Ref<UIBaseItem>& item) {
  // The cast gives null for an item without a rune, and OnChangeRuneSlot then closes the view
  // without a swap.
  if (callbackEquip) callbackEquip(std::dynamic_pointer_cast<RuneState>(item->Data()));
}

void RuneEquipChangeView::OnStart() {
  buttonCancel->AddListener(this, [this] { Owner().SetActive(false); });
}

void RuneEquipChangeView::SetData(ERune rune, std::shared_ptr<RuneState> itemChange,
                                  std::function<void()> onEquipSuccess) {
  Owner().SetActive(true);
  itemTarget = std::move(itemChange);
  callbackEquipSuccess = std::move(onEquipSuccess);
  target->SetData(itemTarget, {}, {}, 0, 0, {}, false).Forget();
  for (const Ref<RuneEquipChangeTypeView>& holder : m_Holders) {
    ShowPart(holder, holder->Type == rune);
    if (holder->Type != rune) continue;
    holder->SetData(PlayerData::Manager().RuneInventoryRoammingData->GetRunesEquiped(rune),
                    [this](const std::shared_ptr<RuneState>& chosen) { OnChangeRuneSlot(chosen); });
  }
}

void RuneEquipChangeView::OnChangeRuneSlot(const std::shared_ptr<RuneState>& chosen) {
  Owner().SetActive(false);
  if (!chosen) return;
  // The old rune leaves first, because the new one needs its socket.
  PlayerDataInventoryExtension::DoUnequipRune(*chosen);
  PlayerDataInventoryExtension::DoEquipRune(*itemTarget);
  Bus::Publish(CheckNotiChangePower{});
  Bus::Publish(UserUpdateRune{});
  if (callbackEquipSuccess) callbackEquipSuccess();
}

REGISTER_COMPONENT(UISlotRune)
REGISTER_COMPONENT(RuneEquipChangeTypeView)
REGISTER_COMPONENT(RuneEquipChangeView)
REGISTER_COMPONENT(RuneEquipChangeSlotItem)
