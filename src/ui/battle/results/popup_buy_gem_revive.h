#pragma once

#include "ui/framework/windows/base_popup.h"

class UIShopRawIAPItem;
struct RawIapConfigItem;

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
