#pragma once

#include "tools/slot_inventory/interactable.h"

/// Sells a fixed list of goods for one currency, and buys any stack back at the same price.
class Merchant : public InteractableSceneObject {
 public:
  void OnCreate() override;
  void OnFrame() override;
  void Interact(Ref<IUseInventory> interactor) override;

  virtual void SetPlayer(Ref<IUseInventory> player) { Player = std::move(player); }
  virtual void OpenMerchant();
  virtual void CloseMerchant();

  // A trade goes from the client, through a request, to the server. One that would not fit changes nothing.
  virtual void ClientBuy(int merchIndex, int count);
  virtual void CmdRequestBuyItem(uint32_t buyerNetId, int merchIndex, int count);
  virtual void SvrClientBuy(IUseInventory& client, int merchIndex, int count);
  virtual void ClientSell(int clientIndex);
  virtual void CmdRequestSellItem(uint32_t sellerNetId, int sellerIndex);
  virtual void SvrClientSell(IUseInventory& client, int clientIndex);

  std::string MerchantName;
  float InteractionRange = 2;
  std::string PurchaseSound;
  std::string DeniedSound;
  EntityRef<ItemDefinition> AcceptedCurrency;
  std::vector<EntityRef<ItemDefinition>> ItemsForSale;
  FIELDS(Merchant, MerchantName, InteractionRange, PurchaseSound, DeniedSound, AcceptedCurrency, ItemsForSale)

  Event<> OnOpenMerchant;
  Event<> OnCloseMerchant;
  bool IsOpen = false;
  Ref<IUseInventory> Player;

 private:
  int PriceOf(int merchIndex, int count) const;
  bool CanAfford(const IUseInventory& client, int merchIndex, int count) const;
  /// Closes when the client has walked too far away.
  bool KeepsInRange(const IUseInventory& client);
};
