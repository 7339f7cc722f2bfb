#include "platform/ui/button.h"

void Button::Click() {
  if (IsActiveAndEnabled() && IsInteractable()) OnClicked();
}

void Button::OnPointerClick(const PointerEvent& event) {
  if (!event.secondary) Click();
}

REGISTER_COMPONENT(Button)
