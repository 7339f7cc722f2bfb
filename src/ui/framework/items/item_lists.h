#pragma once

#include "ui/framework/items/item_slot.h"
#include "ui/framework/widgets/base_enhanced_scroller.h"

/// A fixed row of slots, of which those without an item are hidden.
class UIListBaseItem : public Component {
 public:
  /// The slot's index is the column of a choose-one pick.
  void SetData(ItemList shown, UIBaseItem::ClickAction onClick = {}, bool canShowInfo = true,
               const std::vector<bool>& blackItems = {}, bool isMine = true, const std::string& source = {},
               int indexSelectRow = 0);

  void SetAllBlack(bool isBlack);
  void SetAllHighlight(bool highlight);
  void SetActiveQuantity(bool isActive);
  void SetRefresh(const Ref<IRefresh>& refresh);
  void SetActiveClaimAndBlack(bool isClaimed);
  /// Marks each slot as claimed and black, or not.
  void SetClaimed(const std::vector<bool>& isClaimed);
  /// Does nothing for an item that has no slot.
  void SetBlack(const BaseItem& item, bool isBlack);
  /// Shows the parents of the first so many slots, and hides those of the others.
  void SetCountItemSpent(int count);
  /// Visits the views that have loaded.
  void OnUpdate(const std::function<void(IBaseItem&)>& onUpdateItem);

  void OnBind() override;

  std::vector<Ref<UIBaseItem>> UIItem;
  float slotSize = 0;  // unless each slot has its own
  FIELDS(UIListBaseItem, UIItem, slotSize)
  ItemList items;
};

/// Any number of slots, in a recycling list.
class UIScrollViewBaseItem : public BaseEnhancedScroller {
 public:
  UIScrollViewBaseItem() { cellViewSize = 140; }

  void SetData(ItemList shown, UIBaseItem::ClickAction onClick = {}, bool canShowInfo = true, bool mine = true);
  /// Keeps the place in the list.
  void Init() override { Reload(scrollRect->Delegate() ? scrollRect->NormalizedScrollPosition() : 0); }
  void Refresh() { scrollRect->Delegate() ? RefillActiveCells() : Init(); }

  int CountData() const override { return static_cast<int>(items.size()); }
  void SetDataItem(Ref<ListCell> item, int dataIndex) override;

 private:
  ItemList items;
  UIBaseItem::ClickAction _onClick;
  bool _canShowInfo = true;
  bool isMine = true;
};

/// A centred row for a few items, and a scrolling list for many.
class UIAutoBaseItem : public Component {
 public:
  /// Only the row darkens items.
  void SetData(ItemList items, UIBaseItem::ClickAction onClick = {}, bool canShowInfo = true,
               const std::vector<bool>& blackItems = {}, bool isMine = true);
  void OnBind() override;

 private:
  Ref<UIListBaseItem> listBaseItem;
  Ref<UIScrollViewBaseItem> scrollViewBaseItem;
  int count = 0;  // from so many items on it scrolls
  FIELDS(UIAutoBaseItem, listBaseItem, scrollViewBaseItem, count)
};

/// A row of a recycling list: a reward, and what it is for.
class UIRewardEnhancedScrollerCell : public ListCell {
 public:
  void SetData(ItemPtr data, std::string description);

 private:
  Ref<UIBaseItem> _reward;
  Ref<Label> _description;
  FIELDS(UIRewardEnhancedScrollerCell, _reward, _description)
};
