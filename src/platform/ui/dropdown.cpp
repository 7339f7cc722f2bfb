/*
 * Shows the chosen option on a button and lets the player pick another from a popup. Open()
 * creates the popup and makes this object the delegate of its list, which then asks GetCellView
 * for cells. A click on a cell closes the popup and sets the value. `popup` is set exactly while
 * the list is open.
 */
#include "platform/ui/dropdown.h"

#include "platform/assets/instantiate.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"

void Dropdown::SetOptions(std::vector<std::string> newOptions) {
  // Closed first, because the cells of an open list were made for the old options.
  Close();
  options = std::move(newOptions);
  SetValueWithoutNotify(value);
}

void Dropdown::SetValue(int index) {
  const int before = value;
  SetValueWithoutNotify(index);
  // Compares after clamping: asking for 9 while the last of three options is chosen notifies
  // nobody.
  if (value != before) onValueChanged(value);
}

void Dropdown::SetValueWithoutNotify(int index) {
  // The maximum is taken last, so that without options, where the upper limit is -1, the value
  // becomes 0.
  value = std::max(0, std::min(index, static_cast<int>(options.size()) - 1));
  if (caption) caption->SetText(Caption());
}

void Dropdown::OnBind() {
  Button::OnBind();
  SetValueWithoutNotify(value);
}

void Dropdown::OnDisable() {
  Button::OnDisable();
  Close();
}

void Dropdown::OnClicked() {
  Open();
  Button::OnClicked();
}

void Dropdown::Open() {
  if (IsOpen() || options.empty()) return;
  popup = Instantiate(listTemplate, GetTransform());
  popup->GetComponentInChildren<Button>()->onClick.Subscribe(this, &Dropdown::Close);  // The veil around the list.

  const Ref<RecyclingList> list = popup->GetComponentInChildren<RecyclingList>();
  RectTransform& rect = list->GetRectTransform();
  // With ten options the height is 6 * 64 = 384 plus padding, and the rest is scrolled to.
  rect.SetSize(kAxisY, std::min(optionsInView, GetNumberOfCells(*list)) * optionHeight + list->padding.Total().y);
  // If the list would run off the bottom of the screen, it is hung from the top edge of its parent
  // and grows upwards, with its offset mirrored.
  if (rect.ScreenRect().y < 0) {
    rect.SetAnchors({{0, 1}, {1, 1}});
    rect.SetPivot({0.5f, 0});
    rect.SetAnchoredPosition(-rect.AnchoredPosition());
  }
  list->SetDelegate(this);
  list->JumpToDataIndex(value, {.viewShare = 0.5f, .cellShare = 0.5f});
}

void Dropdown::Close() {
  if (!popup) return;
  popup->SetActive(false);
  // `popup` is emptied before Destroy runs, so a Close() called from there returns at once.
  std::exchange(popup, nullptr)->Destroy();
}

bool Dropdown::HandleBackKey() {
  const bool wasOpen = IsOpen();
  Close();
  return wasOpen;
}

Task<Ref<ListCell>> Dropdown::GetCellView(Ref<RecyclingList> list, int dataIndex) {
  const Ref<ListCell> cell = list->GetCellView(optionTemplate);
  cell->Owner().name = options.at(dataIndex);
  cell->GetComponentInChildren<Label>()->SetText(options.at(dataIndex));
  const Ref<Toggle> toggle = cell->GetComponent<Toggle>();
  toggle->SetOnWithoutNotify(dataIndex == value);
  // A reused cell may still have the handler of the option it showed before.
  toggle->onClick.Clear();
  toggle->onClick.Subscribe(this, [this, dataIndex] {
    // Closes before setting, so listeners to the change find the list closed.
    Close();
    SetValue(dataIndex);
  });
  co_return cell;
}

REGISTER_COMPONENT(Dropdown)
