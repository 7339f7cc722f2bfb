/*
 * Lets the player choose which piece of equipment a weekly dungeon offers and remembers the choice
 * in the event record. After each refresh the view groups the equipment of the dungeon's pool by
 * type, asks ChosenEquipment for the current piece and shows it through OnSelectItem. The popup
 * gets the groups together with a callback, so a tap there comes back to the same OnSelectItem.
 * Inside the popup one slot is filled for each piece, and the type tabs just show or hide those
 * slots.
 */
#include "meta/weekly_events/equipment_weekly_event.h"

#include "config/equipment/base_equipment.h"
#include "config/modes/weekly_event_table.h"
#include "domain/player/player_data.h"
#include "domain/records/event_record.h"
#include "meta/dungeons/dungeon_pool.h"
#include "platform/assets/instantiate.h"
#include "platform/core/scope.h"
#include "platform/ui/toggle.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/utils/item_rules.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIEquipmentWeeklyEvent)
REGISTER_COMPONENT(PopupWeeklyEventItemSelect)

static constexpr float kSlotSize = 152;

void UIEquipmentWeeklyEvent::OnStart() {
  // The base class hooks up the play, ad and sweep buttons and the stamina message, so without
  // this call they would not respond.
  UIWeeklyEvent::OnStart();
  buttonSelectRewardPopup->AddListener(this, [this] { HandleOnClickButtonSelectRewardPopup().Forget(); });
}

// Runs as the last step of UIWeeklyEvent::Refresh, when the config and the difficulty are already
// those to be shown.
void UIEquipmentWeeklyEvent::AfterRefresh() {
  itemsByEquimentType.clear();
  for (const ItemPtr& item : DungeonPool(_weeklyEventConfig->worldId, _difficultyType)) {
    const auto equipment = item->ItemType == ItemType::Equipment ? Utils::GetEquipmentConfig(item->DbKey) : nullptr;
    if (!equipment) continue;
    // A linear search keeps the groups in the order in which their types first appear: a pool with
    // types A, B, A gives A with two pieces, then B with one.
    const auto kind =
        std::ranges::find(itemsByEquimentType, equipment->equipmentType, &std::pair<EquipmentType, ItemList>::first);
    if (kind != itemsByEquimentType.end()) {
      kind->second.push_back(item);
    } else {
      itemsByEquimentType.push_back({equipment->equipmentType, {item}});
    }
  }
  // Read before ChosenEquipment is handed the record. Should the id change on the way,
  // OnSelectItem would find it already equal and not save, so the comparison at the end still
  // catches it.
  const int before = Record().GetItemSelectId(_difficultyType).IdItem;
  const ItemPtr chosen = ChosenEquipment(Record(), _weeklyEventConfig->worldId, _difficultyType);
  if (!chosen) return UpdateItemPossibleReward();
  OnSelectItem(chosen);
  if (chosen->DbKey != before) PlayerData::Manager().EventRoammingData.Save();
}

void UIEquipmentWeeklyEvent::OnSelectItem(const ItemPtr& item) {
  int& chosen = Record().GetItemSelectId(_difficultyType).IdItem;
  const int before = std::exchange(chosen, item->DbKey);
  // The id is kept for each difficulty, but this field is one for the whole event, so it is set
  // even when the id stays the same. The popup reads it to find the piece to highlight.
  Record().EquipmentReward = item;
  SetIconBonus(*item);
  UpdateItemPossibleReward({item});
  // A plain refresh passes the piece already recorded and so writes nothing here.
  if (item->DbKey != before) PlayerData::Manager().EventRoammingData.Save();
}

Task<> UIEquipmentWeeklyEvent::HandleOnClickButtonSelectRewardPopup() {
  ZQAnalyticsService::button_click(ButtonClickCategory::mainmenu_event, ButtonClick::weekly_event_reward_select, 0);
  // Midnight may bring another dungeon here before the player has chosen.
  const auto choose = [self = Ref(this), eventId = _eventId](const ItemPtr& item) {
    if (self && self->_eventId == eventId) self->OnSelectItem(item);
  };
  // The groups are copied into the data, so a later AfterRefresh that clears the member does not
  // disturb an open popup.
  const PopupWeeklyEventItemSelectData data{_eventId, itemsByEquimentType, choose};
  co_await ScreenNavigator::ContainerManager()->LoadModalAsync("PopupWeeklyEventItemSelect", {data});
}

void PopupWeeklyEventItemSelect::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  // Kept because slots are instantiated later, in PrepareItem, and need the scope then.
  Resolver = scope;
}

void PopupWeeklyEventItemSelect::OnCreate() {
  BasePopup::OnCreate();
  equipmentTypeButtonContainer->onSelected.Subscribe(
      this, [this](int type) { ShowAllItemByType(static_cast<EquipmentType>(type)); });
}

// The slots must be filled before UpdateVisual, which searches them for the chosen piece.
Task<> PopupWeeklyEventItemSelect::Initialize(Args args) {
  args.Read(popupWeeklyEventItemSelectData);
  PrepareItem();
  const bool hasKinds = popupWeeklyEventItemSelectData.itemsByEquimentType.size() > 1;
  scrollViewTransform->SetParent(hasKinds ? multipleEquipmentTypeAnchor : singleEquipmentTYpeAnchor, false);
  ShowPart(equipmentTypeButtonContainer, hasKinds);
  UpdateVisual();
  return BasePopup::Initialize(args);
}

// Slots are reused by position: after an opening with five pieces, one with three refills the
// first three slots and hides the other two.
void PopupWeeklyEventItemSelect::PrepareItem() {
  uiItemsByEquipmentType.clear();
  for (const auto& [type, items] : popupWeeklyEventItemSelectData.itemsByEquimentType) {
    for (const ItemPtr& item : items) {
      const size_t place = uiItemsByEquipmentType.size();
      if (place == uiBaseItems.size()) {
        uiBaseItems.push_back(Instantiate<UIBaseItem>("UIBaseItem", {.parent = itemParent, .scope = Resolver.Get()}));
        uiBaseItems.back()->SetSize(kSlotSize);
      }
      const Ref<UIBaseItem>& view = uiBaseItems[place];
      view->SetData(
              item, [this](Ref<UIBaseItem> slot) { SelectItem(slot->Data()); }, {}, 0, 0, nullptr, false)
          .Forget();
      uiItemsByEquipmentType.push_back({type, view});
    }
  }
  ShowFirstParts(uiBaseItems, static_cast<int>(uiItemsByEquipmentType.size()));
}

void PopupWeeklyEventItemSelect::UpdateVisual() {
  if (uiItemsByEquipmentType.empty()) return;
  const WeeklyEventUserData& record =
      PlayerData::Manager().EventRoammingData->GetWeeklyEvent(popupWeeklyEventItemSelectData.eventId);
  // With no reward recorded, or one that is not among these pieces, the first piece is
  // highlighted. That is display alone: the record changes when the player taps.
  const int id = record.EquipmentReward ? record.EquipmentReward->DbKey : -1;
  auto chosen =
      std::ranges::find(uiItemsByEquipmentType, id, [](const Piece& piece) { return piece.view->Data()->DbKey; });
  if (chosen == uiItemsByEquipmentType.end()) chosen = uiItemsByEquipmentType.begin();
  // The old highlight goes first, because a reused slot may now hold a different piece.
  if (currentChosenUIItem) currentChosenUIItem->SetActiveHighlight(false);
  currentChosenUIItem = chosen->view;
  currentChosenUIItem->SetActiveHighlight(true);
  equipmentTypeButtonContainer->Select(static_cast<int>(chosen->type));
  // Called directly, so the filter is right whether or not Select raises onSelected.
  ShowAllItemByType(chosen->type);
}

void PopupWeeklyEventItemSelect::SelectItem(const ItemPtr& item) {
  popupWeeklyEventItemSelectData.onItemSelected(item);
  Close();
}

void PopupWeeklyEventItemSelect::ShowAllItemByType(EquipmentType type) {
  for (const Piece& piece : uiItemsByEquipmentType) ShowPart(piece.view, piece.type == type);
}
