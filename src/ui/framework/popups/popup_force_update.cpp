/*
 * Tells the player of a newer version and sends them to the store, then fires callbackExit when
 * the popup is cleaned up.
 */
#include "ui/framework/popups/popup_force_update.h"

#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "ui/framework/utils/links.h"

void PopupForceUpdate::OnStart() { m_UpdateBtn->onClick.Subscribe(this, Links::OpenStorePage); }

Task<> PopupForceUpdate::Initialize(Args args) {
  m_Desc->SetKey(m_LocalizeDesc, {args.Get<GameVersionRemote>(0).version});
  return {};
}

Task<> PopupForceUpdate::Cleanup(Args) {
  callbackExit();
  return {};
}

REGISTER_COMPONENT(PopupForceUpdate)
