#include "ui/framework/windows/ui_base_tab_content.h"

void UIBaseTabContent::SetActive(bool active, Args data) {
  Owner().SetActive(active);
  active ? OnActiveTab(std::move(data)) : OnDeactiveTab();
}

REGISTER_COMPONENT(UIBaseTabContent)
