/*
 * Switches toggles on and off, and keeps a group to one selection. A change goes through `Set`,
 * which updates the toggle, switches its siblings off, tells the group and then raises the events.
 * Tabs use the group's hook to show the page at the selected index.
 */
#include "platform/ui/toggle.h"

void Toggle::SetOn(bool on) { Set(on, true); }

void Toggle::SetOnWithoutNotify(bool on) { Set(on, false); }

void Toggle::OnBind() {
  Button::OnBind();
  Show();
}

void Toggle::OnClicked() {
  // Handlers run by `SetOn` may destroy this toggle, so the reference is tested before each later
  // use.
  const Ref<Toggle> self = this;
  ToggleGroup* group = Group();
  // In a group without `allowSwitchOff`, pressing the toggle that is on asks for on again. `Set`
  // then returns early, and only `onPressed` reports the press.
  SetOn(!isOn || (group && !group->allowSwitchOff));
  if (self && group && isOn) group->onPressed(group->SelectedIndex());
  if (self) Button::OnClicked();
}

void Toggle::Set(bool on, bool notify) {
  if (isOn == on) return;
  isOn = on;
  Show();
  const Ref<ToggleGroup> group = Group();
  if (group && on) {
    for (Toggle* other : group->Toggles()) {
      if (other != this) other->Set(false, notify);
    }
  }
  // Runs without `notify` too, so that pages follow a silent change.
  if (group) group->OnSelectionChanged();
  if (!notify) return;
  onValueChanged(on);
  if (group && on) group->onSelected(group->SelectedIndex());
}

void Toggle::Show() {
  for (const Ref<SceneObject>& object : whenOn) object->SetActive(isOn);
  for (const Ref<SceneObject>& object : whenOff) object->SetActive(!isOn);
}

ToggleGroup* Toggle::Group() const {
  return UiTree::Parent(Owner()) ? UiTree::Parent(Owner())->GetComponent<ToggleGroup>().Get() : nullptr;
}

std::vector<Toggle*> ToggleGroup::Toggles() const {
  std::vector<Toggle*> toggles;
  for (SceneObject* child : UiTree::Children(Owner())) {
    if (Toggle* toggle = child->GetComponent<Toggle>().Get()) toggles.push_back(toggle);
  }
  return toggles;
}

int ToggleGroup::SelectedIndex() const {
  const std::vector<Toggle*> toggles = Toggles();
  const auto on = std::ranges::find_if(toggles, &Toggle::IsOn);
  return on == toggles.end() ? -1 : static_cast<int>(on - toggles.begin());
}

// An index outside the list, -1 included, throws `std::out_of_range`.
void ToggleGroup::Select(int index) { Toggles().at(index)->SetOn(true); }

std::vector<Ref<Selectable>> Tabs::TabControls() const {
  const std::vector<Toggle*> toggles = Toggles();
  return {toggles.begin(), toggles.end()};
}

void Tabs::OnEnable() {
  if (SelectedIndex() < 0 && !Toggles().empty()) Toggles().front()->SetOnWithoutNotify(true);
  OnSelectionChanged();
}

void Tabs::OnSelectionChanged() {
  const int selected = SelectedIndex();
  // With nothing selected the index is -1, which hides all pages.
  for (int i = 0; i < std::ssize(pages); ++i) pages[i]->SetActive(i == selected);
}

REGISTER_COMPONENT(Toggle)
REGISTER_COMPONENT(ToggleGroup)
REGISTER_COMPONENT(Tabs)
