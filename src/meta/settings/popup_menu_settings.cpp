/*
 * Shows the stored player settings in widgets and writes changes of music, sound and haptics back
 * into the same record. SetupUI carries data from the record to the widgets and the handlers carry
 * it the other way. The quality view gets SetupUI as its callback and a language change ends in it
 * too, so SetupUI must stay fit to run again while the popup is open. Slider and bus subscriptions
 * are made in OnEnable and end with DisableToken.
 */
#include "meta/settings/popup_menu_settings.h"

#include "config/core/localize_utils.h"
#include "config/setup/game_setup.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "meta/settings/setting_views.h"
#include "platform/audio/audio.h"
#include "platform/core/bus.h"
#include "platform/device/device.h"
#include "platform/ui/label.h"
#include "platform/ui/slider.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/links.h"
#include "ui/framework/utils/player_settings.h"
#include "ui/framework/widgets/setting_haptics.h"

REGISTER_COMPONENT(PopupMenuSettings)

namespace {

auto& Settings() { return PlayerData::Manager().SettingRoammingData; }

const std::string& UserId() { return PlayerData::Manager().AccountRoamingData->userId; }

}  // namespace

void PopupMenuSettings::OnStart() {
  copyUUIDBtn->AddListener(this, [this] {
    Device::SetClipboard(UserId());
    PopupUtility::ShowToast(copiedToClipboard);
  });
  const auto opens = [](const char* key) {
    // The lambda keeps the bare pointer, so a key must outlive its button. The string literals
    // passed below do.
    return [key] { ScreenNavigator::ContainerManager()->LoadModalAsync(key).Forget(); };
  };
  redeemCodeBtn->AddListener(this, opens("PopupRedemCode"));
  privacyBtn->AddListener(this, opens("PopupSetting"));
  editControllerBtn->AddListener(this, opens("PopupEditController"));
  supportBtn->AddListener(this, [] { Links::OpenCommunity(); });
}

void PopupMenuSettings::OnEnable() {
  musicSlider->onValueChanged.Subscribe(this, &PopupMenuSettings::OnValueChangedMusicSlider).Until(DisableToken());
  sfxSlider->onValueChanged.Subscribe(this, &PopupMenuSettings::OnValueChangedSFXSlider).Until(DisableToken());
  // ShowPlayerId reads the id afresh at this message, so a label that says NoneId changes if an id
  // has been stored by then.
  Bus::Subscribe<SyncTimeServer>(this, &PopupMenuSettings::ShowPlayerId).Until(DisableToken());
}

Task<> PopupMenuSettings::Initialize(Args args) {
  SetupUI();
  return BasePopup::Initialize(std::move(args));
}

void PopupMenuSettings::SetupUI() {
  musicSlider->SetValue(Settings()->musicValue);
  sfxSlider->SetValue(Settings()->soundValue);
  // Stored as a number: 1 is on and any other value shows as off. OnChangeHaptics writes back 1 or
  // 0.
  settingHaptics->SetUp(Settings()->haptics == 1, [this](bool isOn) { OnChangeHaptics(isOn); });
  qualityView->Setup([this] { SetupUI(); });
  RefreshLanguageUI();
  ShowPlayerId();
  versionText->SetText(Format("v.{0}({1})", Device::AppVersion(), GameSetup::Instance()->GameVersionCode));
}

void PopupMenuSettings::ShowPlayerId() {
  uuidText->SetText(LocalizeUtils::GetLocalizeCommon("player_id", {UserId().empty() ? NoneId : UserId()}));
}

void PopupMenuSettings::RefreshLanguageUI() {
  languageView->Setup([this] { OnChangeLanguage(); });
}

void PopupMenuSettings::OnValueChangedMusicSlider(float volume) {
  // Update changes the record, and the audio call below lets the player hear the new volume at
  // once.
  Settings().Update([=](auto& settings) { settings.musicValue = volume; });
  Audio::SetMusicVolume(volume);
}

void PopupMenuSettings::OnValueChangedSFXSlider(float volume) {
  Settings().Update([=](auto& settings) { settings.soundValue = volume; });
  Utils::TryOutSoundVolume(volume);
}

void PopupMenuSettings::OnChangeHaptics(bool isOn) {
  Settings().Update([=](auto& settings) { settings.haptics = isOn ? 1 : 0; });
}

void PopupMenuSettings::OnChangeLanguage() {
  SetupUI();
  Bus::Publish(OnRefreshMainMenu{});
}
