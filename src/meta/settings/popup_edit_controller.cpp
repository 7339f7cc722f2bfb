/*
 * Runs the editor of the on-screen controls: each change marks the popup as dirty and stays
 * provisional until it is saved. Taps on a size or a stick mode change only the fields here, and
 * DoSave stores them and tells the rest of the game over the bus. Leaving while dirty asks first,
 * whether by the arrow or by the back key. A reset goes through its own question, then reads the
 * profile again and announces the result.
 */
#include "meta/settings/popup_edit_controller.h"

#include "domain/messages/control_layout_messages.h"
#include "domain/records/edit_controller_profile.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/popup_yes_no_data.h"
#include "ui/framework/widgets/control_layout.h"

REGISTER_COMPONENT(PopupEditController)

void PopupEditController::OnStart() {
  for (int size = 0; size < std::ssize(choices); ++size) {
    // The index is captured by value and is itself the size, so the order of the buttons in the
    // scene decides what each one means. The same holds for the modes below.
    choices[size]->AddListener(this, [this, size] { OnClickSize(size); });
  }
  for (int mode = 0; mode < std::ssize(joystickModeBtns); ++mode) {
    joystickModeBtns[mode]->AddListener(this, [this, mode] { OnClickMode(mode); });
  }
  saveBtn->AddListener(this, &PopupEditController::OnClickSave);
  backBtn->AddListener(this, &PopupEditController::OnClickBack);
  resetBtn->AddListener(this, &PopupEditController::OnClickReset);
  // Moving a button reaches this popup only as this message, which marks it as dirty.
  Bus::Subscribe<ChangeAnchorPosButton>(this, &PopupEditController::OnChangeDirty);
}

Task<> PopupEditController::Initialize(Args args) {
  if (!args.Empty()) data = args.Get<PopupEditControllerModalData>(0);
  profiles->Init(/*canEdit=*/true);
  targetSize = EditControllerProfile::Load().GetSize();
  joystickMode = EditControllerProfile::Load().joystickMode;
  SetUI();
  return BasePopup::Initialize(std::move(args));
}

void PopupEditController::DidPopExit(Args args) {
  BasePopup::DidPopExit(std::move(args));
  // The data is emptied before the call, so the callback runs once at most, even if it leads back
  // here.
  if (const auto callback = std::exchange(data, {}).callbackClosePopup) callback();
}

void PopupEditController::SetUI() {
  for (int mode = 0; mode < std::ssize(joystickModeBtns); ++mode) joystickModeBtns[mode]->SetTick(mode == joystickMode);
  for (int size = 0; size < std::ssize(choices); ++size) choices[size]->SetTick(size == targetSize);
}

void PopupEditController::OnClickSize(int size) {
  // Sent with UpdateType::Editor, while saving and resetting send UpdateType::All. The chosen size
  // is not stored until DoSave.
  Bus::Publish(UpdateSizeButton{size, UpdateType::Editor});
  SetDirty(true);
  targetSize = size;
  SetUI();
}

void PopupEditController::OnClickMode(int mode) {
  SetDirty(true);
  joystickMode = mode;
  SetUI();
}

void PopupEditController::OnClickSave() {
  // With nothing changed, nothing is written, but the player still sees the toast.
  if (isDirty) DoSave();
  SetDirty(false);
  PopupUtility::ShowToast(savedLocalize);
}

void PopupEditController::DoSave() {
  // A running battle's buttons hear the messages before the editor's do, so the new places must be stored first.
  profiles->Save();
  Bus::Publish(UpdateSizeButton{targetSize, UpdateType::All});
  Bus::Publish(SaveRequestEditButtonChanged{targetSize, joystickMode});
  Bus::Publish(ChangeJoystickMode{joystickMode});
  EditControllerProfile::Load().joystickMode = joystickMode;
  EditControllerProfile::Load().SaveFile();
}

void PopupEditController::OnClickBack() {
  if (!isDirty) return Close();
  // The answer comes after this method has returned, so the lambdas hold a Ref to the popup and
  // copies of each other, not references to locals.
  const auto leave = [self = Ref(this)] { self->CloseAfterQuestion().Forget(); };
  const auto saveAndLeave = [self = Ref(this), leave] {
    self->OnClickSave();
    leave();
  };
  PopupYesNoData question(titleBackLocalize.Text(), titleBackDescriptionLocalize.Text(), saveAndLeave, leave,
                          saveLocalize.Text(), dontSaveLocalize.Text());
  question.isYesUsual = true;
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupConfirmYesNo", {question}).Forget();
}

bool PopupEditController::HandleBackKey() {
  // False leaves the key to its usual handling. That is also the answer while another popup is on
  // top, such as the question itself, so that a second press does not ask again.
  if (!isDirty || ScreenNavigator::GetPopupLast() != this) return false;
  OnClickBack();
  return true;
}

Task<> PopupEditController::CloseAfterQuestion() {
  // Cleared first, since a dirty popup refuses the back key and would ask again.
  SetDirty(false);
  // The question is still on top when its answer arrives. Closing waits until this popup is the
  // last one again.
  co_await WaitUntil([this] { return ScreenNavigator::GetPopupLast() == this; }, DestroyToken());
  Close();
}

void PopupEditController::OnClickReset() {
  PopupUtility::ShowPopupConfirmYesNo(
      titleResetLocalize.Text(), descResetLocalize.Text(), [self = Ref(this)] { self->DoReset(); }, [] {});
}

void PopupEditController::DoReset() {
  SetDirty(false);
  PopupUtility::ShowToast(resetedLocalize);
  EditControllerProfile& layout = EditControllerProfile::Load();
  layout.Reset();
  profiles->UpdatePos();
  // Read again after Reset has changed the profile. Otherwise the ticks and the messages below
  // would carry the old choice, and the next save would bring it back.
  targetSize = layout.GetSize();
  joystickMode = layout.joystickMode;
  Bus::Publish(ChangeJoystickMode{joystickMode});
  Bus::Publish(UpdateSizeButton{targetSize, UpdateType::All});
  Bus::Publish(SaveRequestEditButtonChanged{targetSize, 0});
  SetUI();
}
