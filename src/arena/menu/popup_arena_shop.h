#pragma once

#include <functional>
#include <vector>

#include "platform/assets/string_tables.h"
#include "platform/data/asset_ref.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/windows/base_popup.h"

class ArenaModeController;
class BaseButton;
class Label;
class ScrollView;
struct ArenaExchangeShopItem;

/// An offer of the arena's shop.
class UIArenaExchangeItem : public UIBaseItem {
 public:
  void SetCost(int cost);
  /// How often it can still be bought. None marks it as sold out.
  void SetBuyLimit(int left);
  void SetBuyAction(std::function<void()> action) { onBuy = std::move(action); }

  void OnStart() override;

 private:
  Ref<Label> costTxt;
  Ref<Label> buyLimitTxt;
  LocalizedString buyLimitFormat;
  Ref<BaseButton> buyButton;
  FIELDS(UIArenaExchangeItem, costTxt, buyLimitTxt, buyLimitFormat, buyButton)

  std::function<void()> onBuy;
};

/// What the arena's coins buy. Its argument is the `ArenaModeController`.
class PopupArenaShop : public BasePopup {
 public:
  Task<> Initialize(Args args) override;

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  Task<> RefreshUI();
  /// Builds a row for each offer.
  Task<> CreateItem();
  void RefreshShop();
  void Refresh(UIArenaExchangeItem& row, const ArenaExchangeShopItem& offer);
  Task<> ClearPurchases();

  Ref<ScrollView> scrollRect;
  AssetRef itemAsset;
  Ref<BaseButton> clearShop;  // for developers
  FIELDS(PopupArenaShop, scrollRect, itemAsset, clearShop)

  Ref<Scope> Resolver;
  Ref<ArenaModeController> _controller;
  std::vector<Ref<UIArenaExchangeItem>> m_AllItemExchanges;
};
