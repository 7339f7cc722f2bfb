#pragma once

#include "platform/core/event.h"
#include "platform/ui/recycling_list.h"
#include "ui/framework/items/item_view.h"
#include "ui/framework/popups/popup_item_select_data.h"

class Button;
class UIToolTip;

/// The slot in which any item is shown (template "UIBaseItem"). It builds one view for each kind of item that it meets,
/// and keeps them. A click tells about the item, or lets the player pick from a choose-one reward.
class UIBaseItem : public ListCell {
 public:
  using ClickAction = std::function<void(Ref<UIBaseItem>)>;

  /// No item empties the slot. With a `source`, the pick of a choose-one item is saved under source, row and column.
  /// `userData` is the owned instance that the item stands for.
  Task<> SetData(ItemPtr item, ClickAction onClick = {}, std::string source = {}, int indexSelectRow = 0,
                 int indexSelectColumn = 0, ItemPtr userData = {}, bool canShowInfo = true);
  virtual Task<> Refresh();

  const ItemPtr& Data() const { return data; }
  /// Empty until the first view has loaded.
  Ref<IBaseItem> CurrentItem() const { return _currentItem; }
  bool IsBlack() const { return isBlack; }
  bool IsClaimed() const { return isClaimed; }

  /// A row heeds it, which ignores a scale.
  void SetSize(float size);
  void SetBlack(bool black);
  void SetActiveClaim(bool claimed);
  void SetActiveClaimAndBlack(bool isActive);
  void SetActiveHighlight(bool activeHighlight);
  void SetHighlightColor(Color color);
  void SetSetQuantity(int64_t quantity);
  /// Until the next item.
  void SetActiveQuantity(bool isActive);
  void SetShowInforIsMine(bool showInforMine) { isMine = showInforMine; }
  void SetRefresh(Ref<IRefresh> target) { refresh = std::move(target); }
  void InvokeRefresh() const;

  void ShowTooltip(std::string title, std::string desc);
  /// One of its own, as a child.
  Task<Ref<UIToolTip>> GetToolTip();

  void HandleOnSelectItem(ItemPtr itemOutput) { TakePick(itemOutput, onSelectItem, ItemSelectData.onItemSelect); }
  void HandleOnClaimItem(ItemPtr itemOutput) { TakePick(itemOutput, onClaimItem, ItemSelectData.onClaim); }

  void Inject(Scope& scope) override;
  void OnBind() override;
  void OnStart() override;

  bool CanShowInfo = true;
  bool isMine = true;
  ClickAction OnClick;              // after a click on an item has been handled
  Event<Ref<UIBaseItem>> OnClick2;  // first, on every click
  /// The owning screen's part in a choose-one reward: its two actions and `CanClaim`.
  PopupItemSelectData ItemSelectData;
  ItemPtr dataSelect;  // the pick
  Event<ItemPtr> onSelectItem;
  Event<ItemPtr> onClaimItem;

 private:
  Task<> OnClickButton();
  Task<Ref<IBaseItem>> GetBaseItemData(ItemType itemType);
  void TakePick(const ItemPtr& pick, const Event<ItemPtr>& event, std::function<void(ItemPtr)> action);

  Ref<Button> buttonClick;
  Ref<Transform> transformInit;
  Ref<SceneObject> goBlack;
  Ref<SceneObject> goClaim;
  Ref<SceneObject> goHighlight;
  float slotSize = 0;                       // in place of 128
  std::vector<Ref<IBaseItem>> _itemCaches;  // a template may bring its own, named after their keys
  FIELDS(UIBaseItem, buttonClick, transformInit, goBlack, goClaim, goHighlight, slotSize, CanShowInfo, _itemCaches)

  ItemPtr data;
  ItemPtr userData;
  Ref<IBaseItem> _currentItem;
  Ref<UIToolTip> _toolTip;
  Ref<IRefresh> refresh;
  Ref<Scope> Resolver;
  std::string keySelect;
  bool isBlack = false;
  bool isClaimed = false;
  bool showsQuantity = true;
  int refreshes = 0;
};
