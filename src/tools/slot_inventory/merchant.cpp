/*
 * Runs a shop that opens for a player within range. A trade goes from a Client method through a
 * Cmd request, which finds the trader by network id, to a Svr method that changes the inventory.
 * Distance is checked on each frame while the shop is open and again for each request, and too
 * great a distance closes the shop.
 */
#include "tools/slot_inventory/merchant.h"

#include "platform/audio/audio.h"
#include "platform/scene/transform.h"
#include "tools/slot_inventory/corvane_inventory.h"
#include "tools/slot_inventory/ui/merchant_ui.h"

REGISTER_COMPONENT(Merchant)

namespace {

IUseInventory& ClientAt(uint32_t netId) {
  return *NetworkPipeline::GetNetworkIdentity(netId)->GetComponent<IUseInventory>();
}

/// Makes the trade only if all of it goes through.
void Trade(Inventory& inventory, const std::function<bool(Inventory&)>& trade) {
  // The trade runs twice, first on a copy and then for real, so it must touch only the inventory
  // it is handed and must not change anything it captures.
  if (inventory.Rehearse(trade)) trade(inventory);
}

}  // namespace

void Merchant::OnCreate() { CorvaneInventory::Get().OnInventoryInit.Subscribe(this, &Merchant::SetPlayer); }

void Merchant::OnFrame() {
  if (IsOpen && Player && Player->MyTransform) KeepsInRange(*Player);
}

void Merchant::Interact(Ref<IUseInventory> interactor) {
  Player = std::move(interactor);
  OpenMerchant();
}

void Merchant::OpenMerchant() {
  // The order matters: the range check reads MyTransform, so both null tests come before it.
  if (IsOpen || !Player || !Player->MyTransform || !KeepsInRange(*Player)) return;
  IsOpen = true;
  OnOpenMerchant();
  if (const auto screen = MerchantUi::Shared().Instance) screen->Open(*this);
}

void Merchant::CloseMerchant() {
  if (const auto screen = MerchantUi::Shared().Instance) screen->Close();
  // Cleared before the event, so that listeners already see the shop as closed.
  IsOpen = false;
  OnCloseMerchant();
}

// More than a test: out of range it calls CloseMerchant, which raises OnCloseMerchant even if the
// shop was not open. A distance equal to InteractionRange still counts as near.
bool Merchant::KeepsInRange(const IUseInventory& client) {
  if (glm::distance(GetTransform().Position(), client.MyTransform->Position()) <= InteractionRange) return true;
  CloseMerchant();
  return false;
}

int Merchant::PriceOf(int merchIndex, int count) const {
  return count * ItemsForSale.at(static_cast<size_t>(merchIndex))->value;
}

bool Merchant::CanAfford(const IUseInventory& client, int merchIndex, int count) const {
  return client.Inventory->GetItemCount(AcceptedCurrency.key) >= PriceOf(merchIndex, count);
}

void Merchant::ClientBuy(int merchIndex, int count) {
  // This test only spares a hopeless request and picks the sound; the request tests the price
  // again for itself.
  if (!CanAfford(*Player, merchIndex, count)) return Audio::PlaySound(DeniedSound);
  CmdRequestBuyItem(NetworkPipeline::NetId(*Player->Inventory), merchIndex, count);
  Audio::PlaySound(PurchaseSound);
}

void Merchant::CmdRequestBuyItem(uint32_t buyerNetId, int merchIndex, int count) {
  IUseInventory& client = ClientAt(buyerNetId);
  if (client.Inventory->GetEmptySlotCount() == 0 || !CanAfford(client, merchIndex, count)) return;
  if (KeepsInRange(client)) SvrClientBuy(client, merchIndex, count);
}

void Merchant::SvrClientBuy(IUseInventory& client, int merchIndex, int count) {
  // With goods worth 5, a count of -2 costs -10, which CanAfford accepts, so such counts have to
  // stop here.
  if (count < 1) return;
  const ItemStack goods = ItemStack::Of(ItemsForSale.at(static_cast<size_t>(merchIndex)).Get(), count);
  Trade(*client.Inventory, [&](Inventory& inventory) {
    // DoTake and DoAdd give what was left over, so 0 means full success. Paying comes first, so a
    // slot emptied of coins can take the goods. Three goods worth 20 each take 60 coins.
    return inventory.DoTake(*DataLab::Require<ItemDefinition>(AcceptedCurrency.key), PriceOf(merchIndex, count)) == 0 &&
           inventory.DoAdd(goods, true) == 0;
  });
}

void Merchant::ClientSell(int clientIndex) {
  CmdRequestSellItem(NetworkPipeline::NetId(*Player->Inventory), clientIndex);
}

void Merchant::CmdRequestSellItem(uint32_t sellerNetId, int sellerIndex) {
  IUseInventory& client = ClientAt(sellerNetId);
  if (client.Inventory->GetEmptySlotCount() == 0) {
    return Log::Info(
        "<color=red>Client has no open slots to accept compensation for the sale, and we haven't added merge "
        "prediction yet..</color>");
  }
  if (KeepsInRange(client)) SvrClientSell(client, sellerIndex);
}

void Merchant::SvrClientSell(IUseInventory& client, int clientIndex) {
  // Read before the trade, because the erased slot would be worth 0. A stack of 4 worth 5 each
  // pays 20.
  const int total = client.Inventory->Get(clientIndex).GetTotalValue();
  Trade(*client.Inventory, [&](Inventory& inventory) {
    // Adding a stack of 0 would give one.
    return inventory.DoErase(clientIndex) == 0 &&
           (total == 0 || inventory.DoAdd(ItemStack::Of(AcceptedCurrency.Get(), total), true) == 0);
  });
}
