/*
 * Switches the page's object first, catches up its UITimeRemain if it shows, and calls the hook
 * last.
 */
#include "ui/framework/windows/ui_base_tab_content.h"

#include "ui/framework/widgets/time_remain.h"

void UIBaseTabContent::SetActive(bool active, Args data) {
  Owner().SetActive(active);
  if (active) UITimeRemain::CatchUp(*this);
  active ? OnActiveTab(std::move(data)) : OnDeactiveTab();
}

REGISTER_COMPONENT(UIBaseTabContent)
