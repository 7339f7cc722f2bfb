#pragma once

#include "config/core/base_item.h"
#include "foundation/inventory/item_kinds.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class IBaseItem;
class Image;
class Label;
class UIBaseItem;

/// A mark on an item's view. Every one below a view is handed the item at each refresh.
class UIBaseItemTag : public Component {
 public:
  virtual void SetData(const ItemPtr& item) { itemData = item; }

  ItemPtr itemData;
  Ref<IBaseItem> baseItem;
};

/// What a slot shows of an item: icon, amount and the frame of its rarity. Some kinds of item have a subclass.
class IBaseItem : public Component {
 public:
  /// `userData` is the owned instance that the item stands for, if any.
  virtual void SetData(ItemPtr item, const ItemPtr& userData = {}, Ref<UIBaseItem> holder = {});
  virtual Task<> UpdateIcon();
  virtual void UpdateQuantity();
  virtual void SetBackground();
  virtual void Refresh();
  virtual Task<> SetBackground(ItemRarity rarity);
  virtual void SetBlackWhiteIcon(bool isBlackWhite) {}
  virtual void SetActiveQuantity(bool isActive);

  void SetTextQuantity(int64_t quantity);
  void SetRefresh(Ref<IRefresh> refresh) { refreshPattern = std::move(refresh); }
  void InvokeRefresh() const;

  /// The first tag of exactly that class. There is none before the first refresh.
  template <class TTag>
  bool TryGetTag(Ref<TTag>& res) const {
    const auto found = std::ranges::find_if(itemTagInfors, &Ref<UIBaseItemTag>::IsExactly<TTag>);
    res = found == itemTagInfors.end() ? nullptr : found->template As<TTag>();
    return static_cast<bool>(res);
  }

  Ref<Image> icon;
  Ref<Label> textQuantity;
  Ref<Image> background;
  FIELDS(IBaseItem, icon, textQuantity, background)
  ItemPtr Data;
  Ref<UIBaseItem> uiBaseItem;

 protected:
  /// For gear, of which a single piece shows no number.
  void ShowQuantityFromTwo();

 private:
  Ref<IRefresh> refreshPattern;
  std::vector<Ref<UIBaseItemTag>> itemTagInfors;
  bool isInit = false;
};

/// The view of a choose-one reward, which differs only in its template.
class UIBaseItemSelect : public IBaseItem {};

/// Shows the item's title in place of an amount.
class UISkipAds : public IBaseItem {
 public:
  void SetData(ItemPtr item, const ItemPtr& userData, Ref<UIBaseItem> holder) override;
};

/// An upgrade kit, whose branch is its rarity.
class UIBaseEquipmentKit : public IBaseItem {
 public:
  using IBaseItem::SetBackground;
  void UpdateQuantity() override { ShowQuantityFromTwo(); }
  void SetBackground() override { SetBackground(ItemRarity(Data->BranchType)).Forget(); }
};

/// Shards, in the frame of their artifact's rarity.
class UIBaseArtifactShard : public IBaseItem {
 public:
  using IBaseItem::SetBackground;
  Task<> UpdateIcon() override;
  void SetBackground() override;
};
