#pragma once

#include "platform/assets/string_tables.h"
#include "platform/time/date_time.h"
#include "ui/framework/windows/base_popup.h"

class Label;

/// The account popup: links a games account, and uploads and restores the cloud save.
class PopupSetting : public BasePopup {
 public:
  /// Kept on the back end, so that a new device does not lift the limit.
  struct LoadUserDataLimit {
    /// Until the next load is allowed; not above zero when it is.
    TimeSpan Wait() const;

    DateTime lastLoadUserData;
    int freeLoadCount = 0;  // loads that need no wait, which operators grant; it goes below 0
    FIELDS(LoadUserDataLimit, lastLoadUserData, freeLoadCount)
  };

  static constexpr char LOAD_KEY[] = "LimitLoadUserData";
  static constexpr int CLICK_SAVE_INTERVAL = 60;  // seconds

  Task<> Initialize(Args args) override;

  void OnClickSave();
  void OnClickLoad();
  void OnClickLinkGoogle();
  void OnClickUnlinkGoogle();
  void OnClickCopyUserId();
  /// To the games account's own page, for playing on with another device.
  void OnClickOtherDevice();
  /// From the last load on this device.
  void StartLoadCooldown();

  void OnStart() override;

 private:
  void ShowLinked(bool isLinked);
  void OnLinked();
  void OnLinkFailed(int code);
  void OnUnlinked();
  void OnUnlinkFailed(int code);

  /// One that comes only once the back end has answered `mustBeRead`, because he may have pressed on.
  void Ask(
      const LocalizedString& title, const std::string& description, std::function<void()> yes,
      std::function<void()> no = [] {}, bool mustBeRead = false) const;
  bool CanUseCloud(const char* buttonName) const;
  void ConfirmLoad(const LoadUserDataLimit& limit);
  Task<> LoadCooldownCoroutine(LoadUserDataLimit limit);

  Ref<Button> loadButton;
  Ref<Button> saveButton;
  Ref<Button> linkButton;
  Ref<Button> unlinkButton;
  Ref<Button> copyUserIdButton;
  Ref<Button> otherDeviceButton;
  Ref<Label> connectionText;
  Ref<Label> countdownText;
  Ref<SceneObject> loadMessage;  // shown with the countdown
  LocalizedString titleLoadData;
  LocalizedString descriptionLoadData;
  LocalizedString titleSaveData;
  LocalizedString descriptionSaveData;
  LocalizedString acceptText;
  LocalizedString cancelText;
  LocalizedString titleSwitchAccount;
  LocalizedString descriptionSwitchAccount;
  LocalizedString titleUnlinkGoogle;
  LocalizedString descriptionUnlinkGoogle;
  LocalizedString copiedToClipboard;
  LocalizedString accountWithoutProgress{"settings", "account_without_progress"};
  LocalizedString connect;
  LocalizedString connected;
  LocalizedString playerDataSynced;
  LocalizedString playerDataLoadSynced;
  LocalizedString notAvailable;
  LocalizedString availableIn;
  LocalizedString intervalSaveNotice;
  FIELDS(PopupSetting, loadButton, saveButton, linkButton, unlinkButton, copyUserIdButton, otherDeviceButton,
         connectionText, countdownText, loadMessage, titleLoadData, descriptionLoadData, titleSaveData,
         descriptionSaveData, acceptText, cancelText, titleSwitchAccount, descriptionSwitchAccount, titleUnlinkGoogle,
         descriptionUnlinkGoogle, copiedToClipboard, connect, connected, playerDataSynced, playerDataLoadSynced,
         notAvailable, availableIn, intervalSaveNotice)

  CancelSource countdown;
  bool seeksProgress = false;  // from another device
};
