/*
 * Opens a service's window from a template, keeps it across scene loads, and closes it with the
 * Escape control.
 */
#include "platform/services/service_card.h"

#include "platform/assets/instantiate.h"
#include "platform/input/input.h"
#include "platform/scene/scenes.h"

bool ServiceCard::IsShowing() { return static_cast<bool>(Scenes::FindComponent<ServiceCard>()); }

void ServiceCard::OnFrame() {
  if (Input::WasPressed(Control::Escape)) Close();
}

Ref<ServiceCard> ServiceCard::OpenTemplate(const char* key) {
  const Ref<ServiceCard> card = Instantiate<ServiceCard>(key);
  Scenes::KeepAcrossLoads(card->Owner());
  return card;
}
