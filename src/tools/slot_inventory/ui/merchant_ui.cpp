/*
 * Shows a merchant's goods and passes purchases and sales on to that merchant. Open builds one row
 * per item for sale, and each row buys through its controller. The sell slot instead ends an
 * ordinary drag or click move as a sale, reaching the screen through the shared Instance.
 */
#include "tools/slot_inventory/ui/merchant_ui.h"

#include "platform/assets/instantiate.h"
#include "platform/core/global.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "tools/slot_inventory/merchant.h"
#include "tools/slot_inventory/ui/hotbar.h"
#include "tools/slot_inventory/ui/inventory_ui.h"

REGISTER_COMPONENT(MerchantUi)
REGISTER_COMPONENT(MerchantListItem)
REGISTER_COMPONENT(MerchantUiSellSlot)

MerchantUi::Status& MerchantUi::Shared() { return Global<Status>(); }

void MerchantUi::OnCreate() {
  if (!Container) Container = Owner();
  Shared().Instance = this;
  // Hidden directly and not through Close, so no OnClosed is raised at startup.
  Container->SetActive(false);
}

void MerchantUi::Open(Merchant& merchant) {
  Shared().IsOpen = true;
  m_merchant = merchant;
  if (NameText) NameText->SetText(merchant.MerchantName);
  Container->SetActive(true);
  // Opening again without closing would otherwise add the new rows below the old ones.
  ClearList();
  for (int index = 0; index < std::ssize(merchant.ItemsForSale); ++index) {
    const auto& entry = m_uiItems.emplace_back(Instantiate(ListItemPrefab, ContentContainer));
    entry->GetComponent<MerchantListItem>()->Setup(merchant, *this, index);
  }
  // Raised last, when the list is complete; the sample's character panel opens on it.
  Shared().OnOpened();
}

void MerchantUi::Close() {
  Shared().IsOpen = false;
  m_merchant = nullptr;
  ClearList();
  Container->SetActive(false);
  Shared().OnClosed();
}

void MerchantUi::ClearList() {
  for (const auto& entry : std::exchange(m_uiItems, {})) entry->Destroy();
}

void MerchantUi::ClientBuy(int index, int count) {
  // Once closed there is no merchant, and late requests are dropped.
  if (m_merchant) m_merchant->ClientBuy(index, count);
}

void MerchantUi::ClientSell(int index) {
  if (m_merchant) m_merchant->ClientSell(index);
}

void MerchantListItem::Setup(const Merchant& merchant, MerchantUi& controller, int index) {
  Controller = controller;
  ReferenceItemDefinition = merchant.ItemsForSale.at(static_cast<size_t>(index)).Get();
  // An entry without a definition hides its row; the other rows keep their indexes into
  // ItemsForSale.
  if (!ReferenceItemDefinition) return Owner().SetActive(false);
  if (ItemIcon) ItemIcon->sprite = Sprite::Find(ReferenceItemDefinition->icon);
  if (ItemName) ItemName->SetText(ReferenceItemDefinition->title);
  // A value of 25 reads "¢25".
  if (ItemPrice) ItemPrice->SetText(fmt::format("{0}{1}", "¢", ReferenceItemDefinition->value));
  if (CurrencyIcon) CurrencyIcon->sprite = Sprite::Find(merchant.AcceptedCurrency->icon);
  // The index is captured by value, so each button keeps its own; one click buys one item.
  if (BuyButton) BuyButton->onClick.Subscribe(this, [this, index] { Buy(index, 1); });
}

void MerchantUiSellSlot::OnDrop(const PointerEvent& event) {
  ItemUiPlug::OnDrop(event);
  // Selling ends the move and destroys the floater, so the OnEndDrag that follows does nothing
  // more.
  if (IsDragging()) Sell();
}

void MerchantUiSellSlot::Engage() {
  const Ref<ItemUiPlug> engaged = InventoryUi::ClickedItem();
  // This slot is never engaged itself; it only takes what another slot has engaged.
  if (!engaged || engaged == this) return;
  InventoryUi::Shared().DragOrigin = engaged;
  Sell();
}

void MerchantUiSellSlot::Sell() {
  const Ref<ItemUiPlug> origin = InventoryUi::Shared().DragOrigin;
  // A hotbar slot holds a reference and no stack, so it is not sold, yet the move still ends.
  if (origin && !origin.Is<HotbarUiPlug>()) MerchantUi::Shared().Instance->ClientSell(origin->ReferenceInventoryIndex);
  InventoryUi::Shared().EndMove();
}
