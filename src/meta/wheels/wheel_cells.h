#pragma once

#include "platform/ui/recycling_list.h"
#include "ui/framework/popups/lucky_wheel_items.h"

class BaseButton;
class Image;
class Label;
class UIBaseItem;

/// A cell of a reel, for the entries of one kind.
class UIBaseLuckyWheelItem : public ListCell {
 public:
  virtual Task<> SetData(LuckyWheelItemPtr entry) = 0;

  EWheel wheelType = EWheel::Resource;
  FIELDS(UIBaseLuckyWheelItem, wheelType)

  LuckyWheelItemPtr data;
};

/// An item in its slot.
class UIResourceLuckyWheelItem : public UIBaseLuckyWheelItem {
 public:
  Task<> SetData(LuckyWheelItemPtr entry) override;

 private:
  Ref<UIBaseItem> uiItem;
  FIELDS(UIResourceLuckyWheelItem, uiItem)
};

/// Healing, experience or a boon. A tap tells what it does.
class UIBuffLuckyWheelItem : public UIBaseLuckyWheelItem {
 public:
  Task<> SetData(LuckyWheelItemPtr entry) override;
  void OnStart() override;

 private:
  const RuntimeBuffBountyHuntLuckyWheelItem& Buff() const;

  Ref<Image> m_Icon;
  Ref<Image> m_FrameBG;
  Ref<Label> m_Quantity;
  Ref<BaseButton> m_Button;
  FIELDS(UIBuffLuckyWheelItem, m_Icon, m_FrameBG, m_Quantity, m_Button)
};

/// The picture of a blessing.
class UIValkyrieLuckyWheelItem : public UIBaseLuckyWheelItem {
 public:
  Task<> SetData(LuckyWheelItemPtr entry) override;

 private:
  Ref<Image> _icon;
  FIELDS(UIValkyrieLuckyWheelItem, _icon)
};
