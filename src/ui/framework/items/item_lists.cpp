/*
 * Lays lists of items out in slots, either in a fixed row or in a scrolling list, and picks
 * between the two by the number of items. The row binds its slots at once, while the scrolling
 * list stores its items and binds a cell when one is asked for. Binding a row resets its darkening
 * and the hiding of amounts, so calls that change those belong after SetData.
 */
#include "ui/framework/items/item_lists.h"

#include "platform/ui/label.h"
#include "ui/framework/utils/un_register.h"
#include "ui/framework/widgets/show.h"

void UIListBaseItem::OnBind() {
  for (const auto& slot : UIItem) {
    if (slotSize > 0) slot->SetSize(slotSize);
  }
}

void UIListBaseItem::SetData(ItemList shown, UIBaseItem::ClickAction onClick, bool canShowInfo,
                             const std::vector<bool>& blackItems, bool isMine, const std::string& source,
                             int indexSelectRow) {
  items = std::move(shown);
  // With 7 items and 5 slots, the first 5 are bound, though `items` keeps all 7.
  ShowFirstParts(UIItem, items.size());
  for (size_t i = 0; i < std::min(items.size(), UIItem.size()); ++i) {
    UIItem[i]->SetData(items[i], onClick, source, indexSelectRow, i, nullptr, canShowInfo).Forget();
    UIItem[i]->isMine = isMine;
    // Slots past the end of `blackItems` are lightened, which clears what an earlier list left.
    UIItem[i]->SetBlack(i < blackItems.size() && blackItems[i]);
  }
}

void UIListBaseItem::SetAllBlack(bool isBlack) {
  for (const auto& slot : UIItem) slot->SetBlack(isBlack);
}

void UIListBaseItem::SetAllHighlight(bool highlight) {
  for (const auto& slot : UIItem) slot->SetActiveHighlight(highlight);
}

void UIListBaseItem::SetActiveQuantity(bool isActive) {
  for (const auto& slot : UIItem) slot->SetActiveQuantity(isActive);
}

void UIListBaseItem::SetRefresh(const Ref<IRefresh>& refresh) {
  for (const auto& slot : UIItem) slot->SetRefresh(refresh);
}

void UIListBaseItem::SetActiveClaimAndBlack(bool isClaimed) {
  for (const auto& slot : UIItem) slot->SetActiveClaimAndBlack(isClaimed);
}

void UIListBaseItem::SetClaimed(const std::vector<bool>& isClaimed) {
  // This sets the darkening too, so it overrides `blackItems`. One true for three slots marks the
  // first and clears the other two.
  for (size_t i = 0; i < UIItem.size(); ++i) UIItem[i]->SetActiveClaimAndBlack(i < isClaimed.size() && isClaimed[i]);
}

void UIListBaseItem::SetBlack(const BaseItem& item, bool isBlack) {
  for (size_t i = 0; i < std::min(items.size(), UIItem.size()); ++i) {
    // Stops at the first match, so a second slot with the same item keeps its state.
    if (item.IsSameItem(items[i])) return UIItem[i]->SetBlack(isBlack);
  }
}

void UIListBaseItem::SetCountItemSpent(int count) {
  // Each slot needs a parent of its own, since a shared one would follow the last slot alone.
  for (int i = 0; i < std::ssize(UIItem); ++i) ShowPart(UIItem[i]->GetTransform().Parent(), i < count);
}

void UIListBaseItem::OnUpdate(const std::function<void(IBaseItem&)>& onUpdateItem) {
  if (!onUpdateItem) return;
  // A slot past the items may still hold the view of an earlier list, so it must not be visited.
  for (const auto& slot : UIItem | std::views::take(items.size())) {
    if (slot->CurrentItem()) onUpdateItem(*slot->CurrentItem());
  }
}

void UIScrollViewBaseItem::SetData(ItemList shown, UIBaseItem::ClickAction onClick, bool canShowInfo, bool mine) {
  isMine = mine;
  items = std::move(shown);
  _onClick = std::move(onClick);
  _canShowInfo = canShowInfo;
  Init();
}

void UIScrollViewBaseItem::SetDataItem(Ref<ListCell> item, int dataIndex) {
  const Ref<UIBaseItem> slot = item.As<UIBaseItem>();
  // The empty source means that a choose-one item gets no saved pick here.
  slot->SetData(items.at(dataIndex), _onClick, {}, 0, 0, nullptr, _canShowInfo).Forget();
  slot->isMine = isMine;
}

void UIAutoBaseItem::OnBind() {
  // Hidden children are searched too, because SetData leaves one of the two hidden.
  if (!listBaseItem) listBaseItem = GetComponentInChildren<UIListBaseItem>(Inactive::Include);
  if (!scrollViewBaseItem) scrollViewBaseItem = GetComponentInChildren<UIScrollViewBaseItem>(Inactive::Include);
}

void UIAutoBaseItem::SetData(ItemList items, UIBaseItem::ClickAction onClick, bool canShowInfo,
                             const std::vector<bool>& blackItems, bool isMine) {
  // With a count of 6, five items make a row and six scroll; a count of 0 scrolls even an empty
  // list.
  const bool scrolls = std::ssize(items) >= count;
  ShowPart(listBaseItem, !scrolls);
  ShowPart(scrollViewBaseItem, scrolls);
  if (scrolls) {
    scrollViewBaseItem->SetData(std::move(items), std::move(onClick), canShowInfo, isMine);
  } else {
    listBaseItem->SetData(std::move(items), std::move(onClick), canShowInfo, blackItems, isMine);
  }
}

void UIRewardEnhancedScrollerCell::SetData(ItemPtr data, std::string description) {
  UnRegisterExtensions::UnRegister(_reward->SetData(std::move(data)), this).Forget();
  _description->SetText(std::move(description));
}

REGISTER_COMPONENT(UIListBaseItem)
REGISTER_COMPONENT(UIScrollViewBaseItem)
REGISTER_COMPONENT(UIAutoBaseItem)
REGISTER_COMPONENT(UIRewardEnhancedScrollerCell)
