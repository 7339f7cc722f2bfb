#pragma once

#include "platform/assets/string_tables.h"
#include "platform/ui/back_key.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;
class UIListButtonProfile;

struct PopupEditControllerModalData {
  std::function<void()> callbackClosePopup;
};

/// Lets the player move and size the on-screen buttons, and choose how the stick meets the thumb. Its optional
/// argument is a `PopupEditControllerModalData`.
class PopupEditController : public BasePopup, public IBackKeyHandler {
 public:
  Task<> Initialize(Args args) override;
  void DidPopExit(Args args) override;
  /// While there is something to lose, the back key asks as the arrow does.
  bool HandleBackKey() override;

  void OnStart() override;

 private:
  void SetUI();
  /// The back key would close it without asking, so it is refused while there is something to lose.
  void SetDirty(bool dirty) { isDirty = dontHandleBackKey = dirty; }
  void OnChangeDirty() { SetDirty(true); }
  void OnClickSize(int size);
  void OnClickMode(int mode);
  void OnClickSave();
  void OnClickBack();
  void OnClickReset();
  void DoSave();
  void DoReset();
  Task<> CloseAfterQuestion();

  Ref<UIListButtonProfile> profiles;
  std::vector<Ref<BaseButton>> choices;  // of size
  std::vector<Ref<BaseButton>> joystickModeBtns;
  Ref<BaseButton> backBtn;
  Ref<BaseButton> resetBtn;
  Ref<BaseButton> saveBtn;
  LocalizedString savedLocalize;
  LocalizedString titleResetLocalize;
  LocalizedString descResetLocalize;
  LocalizedString resetedLocalize;
  LocalizedString titleBackLocalize;
  LocalizedString titleBackDescriptionLocalize;
  LocalizedString dontSaveLocalize;
  LocalizedString saveLocalize;
  FIELDS(PopupEditController, profiles, choices, joystickModeBtns, backBtn, resetBtn, saveBtn, savedLocalize,
         titleResetLocalize, descResetLocalize, resetedLocalize, titleBackLocalize, titleBackDescriptionLocalize,
         dontSaveLocalize, saveLocalize)

  PopupEditControllerModalData data;
  int targetSize = 1;
  int joystickMode = 0;
  bool isDirty = false;
};
