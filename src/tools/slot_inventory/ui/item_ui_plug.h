#pragma once

#include "platform/draw/sprite.h"
#include "platform/math/color.h"
#include "platform/ui/selectable.h"
#include "tools/slot_inventory/interaction.h"

class Image;
class InventoryUi;
class Label;

/// The view of one slot. A stack is moved by dragging it, or by engaging its slot with a click and clicking another.
class ItemUiPlug : public Selectable,
                   public IInteractableUi,
                   public IClickHandler,
                   public IDragHandler,
                   public IDropHandler {
 public:
  void OnCreate() override;

  void OnPointerEnter(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
  void OnSelect() override;
  void OnDeselect() override;
  void OnPointerClick(const PointerEvent& event) override;
  /// A key or the pad presses the slot, which may be empty.
  virtual void OnSubmit() { Engage(); }
  bool AcceptsDrag(Vec2 direction) const override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDrop(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;

  Transform& MyTransform() const override { return GetTransform(); }
  InteractionList Interactions() const override;
  /// Null for an empty slot, or a view that shows no inventory.
  virtual ItemDefinitionPtr GetReferenceItemData() const;

  virtual void Engage();
  virtual void SetAsEngaged();
  virtual void SetAsNotEngaged();

  virtual void UpdateUi(const ItemStack& content, SlotKind restriction);
  virtual void SetItemSprite(Sprite sprite);
  virtual Sprite GetItemSprite() const;
  virtual void SetTypeSprite(Sprite sprite);
  virtual Sprite GetTypeSprite() const;
  virtual void SetStackSizeText(std::string text);
  virtual std::string GetStackSizeText() const;
  virtual void HighlightOn();
  virtual void HighlightOff();

  Ref<SceneObject> SlotOwnerObject;
  Ref<Image> MyTypeImage;  // the kind of slot, shown while it is empty
  Ref<Image> MyItemImage;
  Ref<Image> MyHighlight;
  Ref<Image> MyEngagedBorder;
  Ref<SceneObject> StackSizeBox;
  Ref<Label> StackSizeText;
  FIELDS(ItemUiPlug, SlotOwnerObject, MyTypeImage, MyItemImage, MyHighlight, MyEngagedBorder, StackSizeBox,
         StackSizeText)

  Ref<InventoryUi> Ui;
  int ReferenceInventoryIndex = 0;
  SlotKind SlotRestriction;

 protected:
  /// Whether a click or a drag has anything to lift.
  virtual bool HasContent() const { return GetReferenceItemData() != nullptr; }
  /// True while a drag that this view should take part in is under way.
  static bool IsDragging();

 private:
  Color m_oriBgColor;
};

/// The copy of an item that follows the pointer.
class ItemUiFloater : public Component {
 public:
  virtual void Set(Sprite sprite, std::string text);

  Ref<Label> StackSizeText;
  Ref<Image> MyImage;
  FIELDS(ItemUiFloater, StackSizeText, MyImage)
};
