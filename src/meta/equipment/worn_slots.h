#pragma once

#include "config/enums/equipment_types.h"
#include "ui/framework/items/item_slot.h"

class Image;

/// A place for something that the player wears. It flashes when that changes.
class UIWornSlot : public Component {
 public:
  void SetData(ItemPtr item, bool canActiveFX, bool canShowInfor = true, UIBaseItem::ClickAction onClick = {});
  Task<> SetActiveFx();
  const Ref<UIBaseItem>& Item() const { return uiitem; }

 protected:
  Ref<Image> icon;
  Ref<UIBaseItem> uiitem;
  Ref<SceneObject> fx;
  FIELDS(UIWornSlot, icon, uiitem, fx)

 private:
  CancelSource _cancellation;
  ItemPtr dataOld;
  bool isFirstInit = true;
};

class UISlotEquipment : public UIWornSlot {
 public:
  /// Shows what belongs there.
  Task<> Init(EquipmentType type);
  /// Whether it takes clicks.
  void Interactable(bool interactable);
};
