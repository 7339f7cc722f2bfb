#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "foundation/inventory/item_kinds.h"
#include "meta/weekly_events/weekly_event_view.h"
#include "ui/framework/windows/base_popup.h"

class Tabs;

/// The argument of "PopupWeeklyEventItemSelect".
struct PopupWeeklyEventItemSelectData {
  int eventId = 0;
  std::vector<std::pair<EquipmentType, ItemList>> itemsByEquimentType;  // in the order of the dungeon's pool
  std::function<void(const ItemPtr&)> onItemSelected;
};

/// A weekly dungeon whose equipment the player chooses, for each difficulty.
class UIEquipmentWeeklyEvent : public UIWeeklyEvent {
 public:
  void OnStart() override;

 private:
  void AfterRefresh() override;
  void OnSelectItem(const ItemPtr& item);
  Task<> HandleOnClickButtonSelectRewardPopup();

  Ref<BaseButton> buttonSelectRewardPopup;
  FIELDS(UIEquipmentWeeklyEvent, buttonSelectRewardPopup)

  std::vector<std::pair<EquipmentType, ItemList>> itemsByEquimentType;
};

/// Shows what equipment a dungeon holds, by kind. A tap chooses a piece.
class PopupWeeklyEventItemSelect : public BasePopup {
 public:
  Task<> Initialize(Args args) override;

  void Inject(Scope& scope) override;
  void OnCreate() override;

 private:
  struct Piece {
    EquipmentType type;
    Ref<UIBaseItem> view;
  };

  void PrepareItem();
  void UpdateVisual();
  void SelectItem(const ItemPtr& item);
  void ShowAllItemByType(EquipmentType type);

  Ref<Transform> itemParent;
  Ref<Tabs> equipmentTypeButtonContainer;  // one for each type
  Ref<Transform> scrollViewTransform;
  Ref<Transform> multipleEquipmentTypeAnchor;
  Ref<Transform> singleEquipmentTYpeAnchor;
  FIELDS(PopupWeeklyEventItemSelect, itemParent, equipmentTypeButtonContainer, scrollViewTransform,
         multipleEquipmentTypeAnchor, singleEquipmentTYpeAnchor)

  PopupWeeklyEventItemSelectData popupWeeklyEventItemSelectData;
  std::vector<Piece> uiItemsByEquipmentType;
  std::vector<Ref<UIBaseItem>> uiBaseItems;  // kept from one opening to the next
  Ref<UIBaseItem> currentChosenUIItem;
  Ref<Scope> Resolver;
};
