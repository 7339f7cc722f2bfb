/*
 * Declares the window that lists a merchant's goods, the row for one good, and the slot that
 * sells. A row keeps a reference to its window, and its Buy only passes the index and count on to
 * the window's ClientBuy. Whether the window is open, and the events for that, sit in a state
 * reached without the window itself.
 */
#pragma once

#include "tools/slot_inventory/ui/item_ui_plug.h"

class Button;
class Merchant;

/// The one screen on which merchants list their goods.
class MerchantUi : public Component {
 public:
  // Reached through the static Shared(), so a listener needs no pointer to the window; the tooltip
  // subscribes to OnClosed in this way.
  struct Status {
    Ref<MerchantUi> Instance;
    bool IsOpen = false;
    Event<> OnOpened;
    Event<> OnClosed;
  };
  static Status& Shared();

  void OnCreate() override;
  // Only clears the flag; OnClosed is not raised from here.
  void OnDisable() override { Shared().IsOpen = false; }

  virtual void Open(Merchant& merchant);
  virtual void Close();
  virtual void ClientBuy(int index, int count);
  virtual void ClientSell(int index);

  Ref<SceneObject> Container;
  Ref<Transform> ContentContainer;
  Ref<Label> NameText;
  AssetRef ListItemPrefab;
  FIELDS(MerchantUi, Container, ContentContainer, NameText, ListItemPrefab)

 private:
  void ClearList();

  Ref<Merchant> m_merchant;
  std::vector<Ref<SceneObject>> m_uiItems;
};

/// One good, with its price and a button.
class MerchantListItem : public Component {
 public:
  virtual void Setup(const Merchant& merchant, MerchantUi& controller, int index);
  virtual void Buy(int index, int count) { Controller->ClientBuy(index, count); }

  Ref<Image> ItemIcon;
  Ref<Image> CurrencyIcon;
  Ref<Label> ItemName;
  Ref<Label> ItemPrice;
  Ref<Button> BuyButton;
  FIELDS(MerchantListItem, ItemIcon, CurrencyIcon, ItemName, ItemPrice, BuyButton)

  ItemDefinitionPtr ReferenceItemDefinition;
  Ref<MerchantUi> Controller;
};

/// Sells whatever stack is moved onto it.
class MerchantUiSellSlot : public ItemUiPlug {
 public:
  void OnDrop(const PointerEvent& event) override;
  void Engage() override;
  void Sell();
};
