#pragma once

#include <functional>

#include "config/shop/products.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Button;
class Image;
class Label;

/// The base of a pack of currency that is for sale, which is a row of the shop's table.
class UIShopRawItem : public Component {
 public:
  using ClickAction = std::function<void(const RawIapConfigItem&)>;

  virtual void SetData(const RawIapConfigItem& pack, ClickAction onClick);

  void OnCreate() override;

 protected:
  virtual void HandleOnClick();

  const RawIapConfigItem* data = nullptr;
  ClickAction onClick;

 private:
  Ref<Image> icon;
  Ref<Label> textName;
  Ref<Button> buttonClick;
  FIELDS(UIShopRawItem, icon, textName, buttonClick)
};

/// A pack of gems, with the store's price and the badge of its first purchase's bonus.
class UIShopRawIAPItem : public UIShopRawItem {
 public:
  void SetData(const RawIapConfigItem& pack, ClickAction onClick) override;

 private:
  Ref<Label> textIAP;
  Ref<Label> bonusText;  // none in a battle
  FIELDS(UIShopRawIAPItem, textIAP, bonusText)
};
