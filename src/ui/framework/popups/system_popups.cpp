/*
 * Two popups of the system layer: a yes/no question and a ban notice. They wire their buttons in
 * OnCreate and take their content from the arguments in Initialize. The question hides itself
 * through the container manager after an answer, while the ban notice has no handler that closes
 * it and offers copying the id, help and quitting.
 */
#include "ui/framework/popups/system_popups.h"

#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "platform/device/device.h"
#include "platform/ui/button.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/label.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/confirmation.h"
#include "ui/framework/utils/links.h"

void PopupActivityYesNo::OnCreate() {
  confirmation->answered.Subscribe(this, [this](bool isYes) {
    // A no closes it whatever closeOnConfirm says. After a yes with closeOnConfirm false it stays
    // until Close is called.
    if (closeOnConfirm || !isYes) Close();
  });
}

Task<> PopupActivityYesNo::Initialize(Args args) {
  PopupYesNoData data;
  if (!args.Empty()) args.Read(data, closeOnConfirm, priority);
  confirmation->Show(std::move(data));
  // Undoes what Close did, in case this window is shown again.
  Owner().GetOrAddComponent<CanvasGroup>()->interactable = true;
  return {};
}

void PopupActivityYesNo::Close() {
  // It must not be answered again while it fades.
  Owner().GetOrAddComponent<CanvasGroup>()->interactable = false;
  ScreenNavigator::ContainerManager()->HideActivity(Id());
}

void PopupNoticeBanUser::OnCreate() {
  copyUserIdButton->onClick.Subscribe(this, &PopupNoticeBanUser::OnclickCopyUserId);
  getHelpButton->onClick.Subscribe(this, Links::OpenCommunity);
  quitButton->onClick.Subscribe(this, Device::Quit);
}

Task<> PopupNoticeBanUser::Initialize(Args args) {
  args.Read(id, priority);
  userIdText->SetText("ID: " + ShownId());
  return {};
}

std::string PopupNoticeBanUser::ShownId() const {
  // The account's own id wins over the argument. Label and clipboard both ask here, so the player
  // copies the id that is on display.
  const std::string& userId = PlayerData::Manager().AccountRoamingData->userId;
  return userId.empty() ? id : userId;
}

Task<> PopupNoticeBanUser::OnclickCopyUserId() {
  Device::SetClipboard(ShownId());
  return PopupUtility::ShowToastMessage(copiedToClipboard.Text());
}

REGISTER_COMPONENT(PopupActivityYesNo)
REGISTER_COMPONENT(PopupNoticeBanUser)
