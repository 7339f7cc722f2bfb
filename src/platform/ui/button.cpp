/*
 * Turns a click that is not secondary into Click(), which plays the sound before it calls
 * OnClicked().
 */
#include "platform/ui/button.h"

#include "platform/audio/audio.h"

void Button::Click() {
  if (!IsActiveAndEnabled() || !IsInteractable()) return;
  if (!sound.empty()) Audio::PlaySound(sound);
  OnClicked();
}

void Button::OnPointerClick(const PointerEvent& event) {
  if (!event.secondary) Click();
}

REGISTER_COMPONENT(Button)
