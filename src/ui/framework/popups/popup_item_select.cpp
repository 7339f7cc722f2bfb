/*
 * Lets the player switch between the choices of an item and reports the final one once the popup
 * has closed. Refresh rebuilds the choices and repaints the slots; a click stores the index, saves
 * the pick if there is a key, and refreshes again. Claiming and plain closing both end in
 * DidPopExit, which calls whatever onItemSelect then holds.
 */
#include "ui/framework/popups/popup_item_select.h"

#include "domain/player/player_data.h"
#include "domain/records/item_select_record.h"
#include "domain/rewards/reward_lists.h"
#include "platform/ui/button.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/popups/item_select_views.h"

void PopupItemSelect::OnCreate() {
  BasePopup::OnCreate();
  buttonCurrentClose->onClick.Subscribe(this, [this] { Close(); });
  buttonClaim->AddListener(this, [this] {
    if (!_data.CanClaim) return;
    // Swaps the action, so that DidPopExit reports to onClaim instead.
    _data.onItemSelect = _data.onClaim;
    Close();
  });
}

Task<> PopupItemSelect::Initialize(Args args) {
  if (!args.Empty()) args.Read(_data);
  if (_data.dataInput) {
    // A negative index makes Refresh look up the saved pick; later refreshes keep the player's
    // click.
    indexSelect = -1;
    Refresh();
  }
  return BasePopup::Initialize(args);
}

void PopupItemSelect::Refresh() {
  localData = Utils::GetDataSelect(*_data.dataInput);
  if (indexSelect < 0) indexSelect = RememberedIndex();
  for (int i = 0; i < std::ssize(items); ++i) {
    const bool isUsed = i < std::ssize(localData);
    items[i]->Owner().SetActive(isUsed);
    if (isUsed) items[i]->SetData(localData[i], indexSelect, i, [this](int index) { HandleOnClick(index); });
  }
  buttonClaim->SetActiveButton(_data.CanClaim, true, true);
}

int PopupItemSelect::RememberedIndex() const {
  const ItemPtr pick = _data.Key.empty() ? nullptr : PlayerData::Manager().ItemSelectRoamingData->GetItem(_data.Key);
  if (!pick) return 0;
  // Choices of different types, such as coins and gems, share a key.
  auto found = std::ranges::find_if(localData, [&](const ItemPtr& choice) { return choice->IsSameItem(pick); });
  // No exact match, so a choice with the same DbKey will do, and failing that the first one.
  if (found == localData.end()) found = std::ranges::find(localData, pick->DbKey, &BaseItem::DbKey);
  return found == localData.end() ? 0 : static_cast<int>(found - localData.begin());
}

void PopupItemSelect::HandleOnClick(int index) {
  indexSelect = index;
  if (!_data.Key.empty()) {
    PlayerData::Manager().ItemSelectRoamingData.Update(
        [&](ItemSelectRoamingData& picks) { picks.SetItem(_data.Key, localData.at(index)); });
  }
  Refresh();
}

void PopupItemSelect::OnBackdropClick() { buttonCurrentClose->Click(); }

void PopupItemSelect::DidPopExit(Args args) {
  BasePopup::DidPopExit(std::move(args));
  // Emptied before the report, so that an action which opens this popup again does not lose its
  // new data.
  const auto report = std::exchange(_data, {}).onItemSelect;
  // As a size_t, an index of -1 becomes huge and fails the check, so nothing is reported.
  if (report && static_cast<size_t>(indexSelect) < localData.size()) report(localData[indexSelect]);
}

REGISTER_COMPONENT(PopupItemSelect)
