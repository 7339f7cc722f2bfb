#pragma once

#include "ui/framework/items/item_view.h"

class Button;

/// A reward in a fixed place: its picture and amount. A tap tells about it.
class UIRewardItem : public IBaseItem {
 public:
  using IBaseItem::SetData;
  virtual void SetData(ItemPtr item, bool canClaim);

  void UpdateQuantity() override;
  void OnStart() override;

  Ref<Button> buttonCick;
  bool CanShowInfo = true;
  FIELDS(UIRewardItem, buttonCick, CanShowInfo)
};
