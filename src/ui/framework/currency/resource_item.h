#pragma once

#include "config/core/base_item.h"
#include "platform/core/task.h"
#include "platform/math/color.h"
#include "platform/scene/component.h"

class BaseButton;
class Image;
class Label;

/// A cost or a requirement: an icon and an amount. A tap tells about the item.
class UIResourceItem : public Component {
 public:
  /// It reads what is needed; with `showMine`, "owned/needed"; with `isOnlyMe`, only what is owned.
  void SetData(ItemPtr shown, bool showMine = false, bool isOnlyMe = false);
  void RefreshUI();

  void OnStart() override;
  void OnEnable() override;

 private:
  Ref<BaseButton> button;
  Ref<Image> icon;
  Ref<Label> valueTxt;
  Color enoughColor;
  Color notEnoughColor;
  std::string desc = "{0}/<color=#{1}>{2}</color>";
  FIELDS(UIResourceItem, button, icon, valueTxt, enoughColor, notEnoughColor, desc)

  ItemPtr item;
  bool isShowMine = false;
  bool isOnlyme = false;
};

/// The balance of one currency, on its own.
class UIDisplayCurrency : public Component {
 public:
  static constexpr const char* DEFAULT_DISPLAY_FORMAT = "{0}";

  Task<> ReloadUI();
  virtual void SetQuantity(int64_t currencyQuantity);
  /// Keeps the old one when there is none.
  virtual Task<> SetIcon(int id, ItemType type);

  void OnEnable() override;

  Ref<Image> iconImg;
  Ref<Label> quantityText;
  int currencyId = 0;
  ItemType currencyType = ItemType::Gem;
  std::string displayFormat = DEFAULT_DISPLAY_FORMAT;
  bool toFormatNumber = true;
  FIELDS(UIDisplayCurrency, iconImg, quantityText, currencyId, currencyType, displayFormat, toFormatNumber)
};
