/*
 * Keeps the rail's selection, its locks and the open tab in step.
 */
#include "ui/framework/windows/rail_menu.h"

void RailMenu::OnStart() {
  BaseLoadingMenu::OnStart();
  tabs->onPressed.Subscribe(this, &RailMenu::ShowTab);
}

Task<> RailMenu::Refresh() {
  for (int i = 0; i < std::ssize(locks); ++i) {
    if (locks[i]) locks[i]->SetActive(!CanOpenTab(i, false));
  }
  if (tabs->SelectedIndex() != TabSelect) tabs->Select(TabSelect);
  return BaseLoadingMenu::Refresh();
}

void RailMenu::ShowTab(int index) {
  // A refusal puts the rail back on the open tab, since TabSelect has not changed yet.
  if (!CanOpenTab(index, true)) return tabs->Select(TabSelect);
  OnTabChosen(index);
  TabSelect = index;
  Refresh().Forget();
}
