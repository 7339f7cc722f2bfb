/*
 * Shows the current item's tooltip at the button on a tap; without an item, a tap does nothing.
 */
#include "meta/live_events/tooltip_button.h"

#include "platform/ui/button.h"
#include "ui/framework/popup_utility.h"

REGISTER_COMPONENT(ButtonShowToolTip)

void ButtonShowToolTip::OnStart() {
  buttonClick->onClick.Subscribe(this, [this] {
    if (Data) PopupUtility::ShowToolTip(Data, GetTransform().Position()).Forget();
  });
}
