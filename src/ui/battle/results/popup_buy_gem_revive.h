#pragma once

#include "ui/framework/windows/base_popup.h"

class Image;
class Label;
struct RawIapConfigItem;

/// A pack of gems, with its price.
class UIShopRawIAPItem : public Component {
 public:
  void SetData(const RawIapConfigItem& pack, std::function<void(const RawIapConfigItem&)> onClick);

 private:
  Ref<Image> icon;
  Ref<Label> textName;
  Ref<Button> buttonClick;
  // TODO(shop): the store's own price, and the badge of a first purchase's bonus.
  Ref<Label> textIAP;
  FIELDS(UIShopRawIAPItem, icon, textName, buttonClick, textIAP)
};

/// Two packs of gems, for a player who is short of them in a battle. Its optional argument runs when it has closed.
class PopupBuyGemRevive : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void DidPopExit(Args args) override;

 private:
  void Refresh();
  void HandleOnClickGem(const RawIapConfigItem& offer);

  std::vector<Ref<UIShopRawIAPItem>> gems;
  FIELDS(PopupBuyGemRevive, gems)

  std::function<void()> _onClose;
};
