/*
 * Fills a popup with the contents of one player's store: account texts, heroes, resources,
 * equipment, runes and purchases. Initialize hands the store to SetData, which keeps it in Manager
 * and runs the setters that read it. The boss raid score is not in the store, so it is requested
 * from the server last and written when it arrives. The ban and copy buttons take the player's id
 * from the same store, so they need SetData to have run.
 */
#include "meta/operators/popup_user_info.h"

#include "config/equipment/base_equipment.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/records/shop_record.h"
#include "domain/records/tower_record.h"
#include "meta/equipment/item_sorters.h"
#include "meta/equipment/ui_inventory.h"
#include "meta/moderation/operator_service.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/device/device.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"
#include "server/boss_raid/boss_raid_services.h"
#include "ui/framework/figures/hero_list.h"
#include "ui/framework/items/rarity_views.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(PopupOperatorUserInfoView)

namespace {

// Gives the three grids the same settings. Equipment alone passes onUpdate, to change the level
// text of worn pieces.
void Show(UIInventory& grid, ItemList items, UIInventoryItem::UpdateAction onUpdate = {}) {
  grid.SetData(std::move(items), {}, /*canShowInfo=*/true, {}, UIInventory::kLeastSlots, /*isScrollToTop=*/true,
               std::move(onUpdate));
}

}  // namespace

void PopupOperatorUserInfoView::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  _bossRaid = scope.Resolve<IBossRaidServices>();
  operators = scope.Resolve<OperatorService>();
}

void PopupOperatorUserInfoView::OnStart() {
  BasePopup::OnStart();
  _banUserBtn->AddListener(this, &PopupOperatorUserInfoView::BanActionHandler);
  _unbanUserBtn->AddListener(this, &PopupOperatorUserInfoView::UnbanActionHandler);
  _copyUserIdbtn->AddListener(this, &PopupOperatorUserInfoView::CopyUIDActionHandler);
}

Task<> PopupOperatorUserInfoView::Initialize(Args args) {
  // The store is taken out of args before the next line moves them away. SetData is not awaited,
  // so the popup can open while the raid request is still running.
  SetData(args.Get<std::shared_ptr<PlayerData>>(0)).Forget();
  return BasePopup::Initialize(std::move(args));
}

void PopupOperatorUserInfoView::DidPushEnter(Args args) {
  _equipmentOwns->OnRefresh().Forget();  // Views that were still loading show the operator's own levels.
  BasePopup::DidPushEnter(std::move(args));
}

// Takes the pointer by value, so the store stays alive across the wait even if Manager is replaced
// meanwhile.
Task<> PopupOperatorUserInfoView::SetData(std::shared_ptr<PlayerData> data) {
  // Must come first, since the setters below read Manager and not the parameter.
  Manager = data;
  SetCommonUserInfo();
  SetOwnHeros();
  SetOwnResources();
  SetOwnEquipments();
  setOwnRunes();
  SetIAPText();
  // The raid score is an extra: if the request throws, the error is logged, the dash stays and the
  // rest of the popup is unaffected.
  try {
    const ResponsePtr reply =
        co_await WhileLoading(_bossRaid->GetBossRaidUserData({-1, data->AccountRoamingData->userId}));
    const auto raid = ResponseExtensions::GetData<BossRaidUserServerData>(reply);
    if (raid && Manager == data) {  // and not another player's by now
      _bossRaidPointTxt->SetText(std::to_string(raid->GetTotalDealDamage()));
    }
  } catch (const std::exception& error) {
    Log::Info("The player's boss raid is not known: {}", error.what());
  }
}

// Reads the records without null tests, so the store must have been initialised before it is
// handed to the popup.
void PopupOperatorUserInfoView::SetCommonUserInfo() {
  const AccountRoamingData& account = *Manager->AccountRoamingData;
  const AnalyticsRoamingData& analytics = *Manager->AnalyticsRoamingData;
  const CampaignRoammingData& campaign = *Manager->CampaignRoammingData;
  _usernameTxt->SetText("Username: " + account.UserName());
  _userIdTxt->SetText("UserId: " + account.userId);
  _totalIAPTxt->SetText(fmt::format("IAP: {}", analytics.totalPurchase));
  _loginDateTxt->SetText("Login Date: " + analytics.createdDate);
  _levelAccountTxt->SetText(fmt::format("Level Acc: {}", account.level));
  _mapCurrentTxt->SetText(fmt::format("Map: {} - {}", campaign.WorldUnlock, campaign.roomId));
  _towerFloorCurrentTxt->SetText(
      fmt::format("Tower: {}", Manager->TowerRoammingData->TowerData.GetCurrentWorld().WorldId));
  _bossRaidPointTxt->SetText("Raid: -");  // until the server tells
}

// Pairs unlocked heroes with the fixed set of hero views. With 10 views and 4 heroes, 4 are
// filled; with 10 views and 13 heroes, the loop stops at 10 and the last three are not shown.
void PopupOperatorUserInfoView::SetOwnHeros() {
  const auto unlocked = Manager->HeroRoammingData->GetListUnlockedHeroCount();
  ShowFirstParts(_ownHeroes, static_cast<int>(unlocked.size()));
  for (size_t i = 0; i < std::min(_ownHeroes.size(), unlocked.size()); ++i) {
    // The view is given this player's store, so that it need not rely on the operator's own.
    _ownHeroes[i]->SetData(unlocked[i]->ID, false, {}, false, Manager.get());
  }
}

// Flattens the currency groups into one list. A group with amounts 50, 0 and 7 yields two items,
// as amounts of zero or less are skipped; each keeps its group's type and its own id.
void PopupOperatorUserInfoView::SetOwnResources() {
  ItemList items;
  for (const ListCurrencyUserData& group : Manager->CurrencyRoammingData->currencys) {
    for (const ValueUserData& amount : group.values) {
      if (amount.value > 0) items.push_back(MakeItem(group.itemType, amount.value, amount.id));
    }
  }
  Show(*_resourceOwns, std::move(items));
}

void PopupOperatorUserInfoView::SetOwnEquipments() {
  InventoryRoammingData& inventory = *Manager->InventoryRoammingData;
  SortEquipment sorter;
  sorter.AddEquipment(inventory.Items);
  sorter.DoSort();
  // The sorted order is written back into the store in memory, so the list below and later readers
  // see the same order.
  inventory.Items = sorter.GetItem();
  // The pieces of EquipmentKit go first in their own order, followed by the sorted Items. With 6
  // and 30 of them, the grid gets 36 entries.
  ItemList items(inventory.EquipmentKit.begin(), inventory.EquipmentKit.end());
  items.insert(items.end(), inventory.Items.begin(), inventory.Items.end());
  // The callback holds a bare this, so the grid must not call it after the popup is gone.
  Show(*_equipmentOwns, std::move(items), [this](IBaseItem& view) { OnUpdate(view); });
}

// Called by the grid with a view, which may be of another kind or hold no item; the casts then
// give null and the view is left alone. The same goes for pieces that are not worn or have no
// config.
void PopupOperatorUserInfoView::OnUpdate(IBaseItem& view) const {
  const auto* equipment = dynamic_cast<const UIBaseEquipment*>(&view);
  const auto* item = dynamic_cast<const ItemState*>(view.Data.get());
  if (!equipment || !item || !item->IsEquiped() || !item->Config()) return;
  // The level belongs to the slot, not to the piece, so it is looked up by equipment type. A slot
  // value of 12 makes the label read 12.
  const auto& slot = Manager->InventoryRoammingData->GetSlotUserData(item->Definition().equipmentType);
  ShowPart(equipment->textLevel, true);
  equipment->textLevel->SetText(std::to_string(slot.value));
}

void PopupOperatorUserInfoView::setOwnRunes() {
  const auto& runes = Manager->RuneInventoryRoammingData->Items;
  Show(*_runeOwns, ItemList(runes.begin(), runes.end()));
}

// One product per line under the heading. Without purchases, only the heading remains.
void PopupOperatorUserInfoView::SetIAPText() {
  std::string text = "ListIAP: \n";
  for (const std::string& product : Manager->ShopRoammingData->productIds) text += product + '\n';
  _iapListTxt->SetText(text);
}

void PopupOperatorUserInfoView::CopyUIDActionHandler() {
  Device::SetClipboard(Manager->AccountRoamingData->userId);
  PopupUtility::ShowToastMessage("Copied").Forget();
}

void PopupOperatorUserInfoView::BanActionHandler() {
  operators->BanUser(Manager->AccountRoamingData->userId, _banField->Text(), "Banned").Forget();
}

// Goes by the ban flag in the store as it was loaded, and does not ask the server whether the ban
// still stands.
void PopupOperatorUserInfoView::UnbanActionHandler() {
  if (Manager->AccountRoamingData->isBanned) {
    operators->UnBanUser(Manager->AccountRoamingData->userId, "Unbanned").Forget();
  } else {
    PopupUtility::ShowToastMessage("This user not banned").Forget();
  }
}
