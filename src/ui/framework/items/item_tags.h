#pragma once

#include "ui/framework/items/item_view.h"

class ItemState;

/// The base of a mark that concerns only item states.
class UIBaseEquipmentTag : public UIBaseItemTag {
 public:
  void SetData(const ItemPtr& item) override;
  virtual void SetDataEquipment(ItemState& item) {}
};

/// The stars of a piece of equipment, and the mark of any tier above the basic one.
class UIEquipmentTag : public UIBaseItemTag {
 public:
  void SetData(const ItemPtr& item) override;
  void SetSTag(bool shown);

 private:
  Ref<Label> specialLevelText;
  std::vector<Ref<SceneObject>> specialGOActive;
  Ref<SceneObject> sTag;
  FIELDS(UIEquipmentTag, specialLevelText, specialGOActive, sTag)
};

/// Marks worn equipment whose slot can be upgraded.
class UIEquipmentSlotTag : public UIBaseItemTag {
 public:
  void SetData(const ItemPtr& item) override;

 private:
  Ref<SceneObject> tagUpgradeLevel;
  FIELDS(UIEquipmentSlotTag, tagUpgradeLevel)
};

/// The marks that owned equipment and runes share. Any of them may be absent.
class UIOwnedItemTag : public UIBaseItemTag {
 protected:
  /// Hides every mark, and the whole tag for an item that is only a copy for display. Tells whether the tag shows.
  bool ResetMarks(const BaseItem* state);

  Ref<SceneObject> equippedObj;
  Ref<SceneObject> switchableObj;  // better than the one that is worn
  Ref<SceneObject> newTag;
  Ref<SceneObject> fuseTag;
  Ref<SceneObject> equippableTag;
  Ref<Label> levelText;
  FIELDS(UIOwnedItemTag, equippedObj, switchableObj, newTag, fuseTag, equippableTag, levelText)
};

/// How a piece of equipment stands in the player's inventory.
class UIEquipmentUserTag : public UIOwnedItemTag {
 public:
  void SetData(const ItemPtr& item) override;
};

/// How a rune stands among the player's.
class UIBaseRuneUserTag : public UIOwnedItemTag {
 public:
  void SetData(const ItemPtr& item) override;
};

/// The stars of a rune.
class UIBaseRunePromoteTag : public UIBaseItemTag {
 public:
  void SetData(const ItemPtr& item) override;
  void SetActive(bool active) { Owner().SetActive(active); }

 private:
  Ref<Label> m_StarTxt;
  Ref<SceneObject> m_StarTag;
  Ref<Image> m_PromotebackgroundImg;
  FIELDS(UIBaseRunePromoteTag, m_StarTxt, m_StarTag, m_PromotebackgroundImg)
};

/// A fuse mark that its screen switches.
class UIEquipmentUserFuseTag : public UIBaseItemTag {
 public:
  Ref<SceneObject> fuseObj;
  FIELDS(UIEquipmentUserFuseTag, fuseObj)
};

/// The base of the marks on a kit.
class UIBaseEquipmentKitTag : public UIBaseItemTag {};

/// A kit's fuse mark, which its screen switches.
class UIBaseEquipmentKitFuseTag : public UIBaseEquipmentKitTag {
 public:
  void CheckNoti(bool hasFuse);

 private:
  Ref<SceneObject> m_FuseTag;
  FIELDS(UIBaseEquipmentKitFuseTag, m_FuseTag)
};
