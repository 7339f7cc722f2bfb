#pragma once

#include "platform/core/event.h"
#include "platform/draw/sprite.h"
#include "ui/framework/items/item_view.h"

/// The view of something that is owned piece by piece and has a rarity, which glitters from `Legendary` up.
class UIRarityItem : public IBaseItem {
 public:
  using IBaseItem::SetBackground;
  void SetData(ItemPtr item, const ItemPtr& userData = {}, Ref<UIBaseItem> holder = {}) override;
  void UpdateQuantity() override { ShowQuantityFromTwo(); }
  void Refresh() override;
  Task<> SetBackground(ItemRarity shown) override;

  void SetIcon(Sprite sprite);
  /// Shows that rarity's effect alone. Gives none when it has none, or when another was asked for meanwhile.
  Task<Ref<SceneObject>> ShowFx(ItemRarity shown);
  /// Takes the "new" mark off.
  void ClickBaseItem();
  void RefreshTag();

  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;

  ItemRarity rarity = ItemRarity::Common;

 protected:
  /// Sets `rarity` and the pictures that come from the item's table. False when the table lacks it. `state` is
  /// whichever item may be an owned instance.
  virtual bool ShowDefinition(const BaseItem& state) = 0;
  /// Tells whether the item was new.
  virtual bool MarkSeen() { return false; }
  /// A reward may ask for a higher rarity than the item's own.
  void SetRarityAtLeast(ItemRarity own) { rarity = std::max(own, ItemRarity(Data->BranchType)); }

 private:
  void RefreshUI();

  std::map<ItemRarity, Ref<SceneObject>> fxCaches;
  ItemRarity fxWanted = ItemRarity::Common;
  Subscription clicks;
};

/// A piece of equipment, with the sign of its slot.
class UIBaseEquipment : public UIRarityItem {
 public:
  void SetIconEquipmentType(Sprite sprite);
  /// `All` unless it shows an item state.
  EquipmentType GetEType() const;

  Ref<Image> imageEquipmentTypeRarity;
  Ref<Image> imageEquipmentType;
  Ref<Label> textLevel;  // for the screens to fill
  FIELDS(UIBaseEquipment, imageEquipmentTypeRarity, imageEquipmentType, textLevel)

 private:
  bool ShowDefinition(const BaseItem& state) override;
  bool MarkSeen() override;
};

/// A rune, on a stone of its shape.
class UIBaseRune : public UIRarityItem {
 private:
  bool ShowDefinition(const BaseItem& state) override;
  bool MarkSeen() override;

  Ref<Image> runeTypeImg;
  FIELDS(UIBaseRune, runeTypeImg)
};

/// An artifact.
class UIBaseArtifact : public UIRarityItem {
 private:
  bool ShowDefinition(const BaseItem& state) override;
};
