/*
 * Declares a popup in which SetupUI is the one place that fills the whole window, and the private
 * handlers take the player's changes from there.
 */
#pragma once

#include "platform/assets/string_tables.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;
class Label;
class Slider;
class UIGraphicQualityView;
class UILanguageView;
class UISettingHaptics;

/// The main menu's settings, and the way to the account, the control editor and the gift codes.
class PopupMenuSettings : public BasePopup {
 public:
  // Stands in the id label while the account has no user id. The copy button doesn't use it and
  // copies the stored id as it is.
  static constexpr char NoneId[] = "None";

  Task<> Initialize(Args args) override;
  // Public because restoring a cloud save calls it from outside, after the restored language has
  // been selected.
  void RefreshLanguageUI();

  void OnStart() override;
  void OnEnable() override;

 private:
  void SetupUI();
  void ShowPlayerId();
  void OnValueChangedMusicSlider(float volume);
  void OnValueChangedSFXSlider(float volume);
  void OnChangeHaptics(bool isOn);
  void OnChangeLanguage();

  Ref<Slider> musicSlider;
  Ref<Slider> sfxSlider;
  Ref<UISettingHaptics> settingHaptics;
  Ref<UIGraphicQualityView> qualityView;
  Ref<UILanguageView> languageView;
  Ref<BaseButton> supportBtn;
  Ref<BaseButton> copyUUIDBtn;
  Ref<BaseButton> editControllerBtn;
  Ref<BaseButton> privacyBtn;  // opens the account popup
  Ref<BaseButton> redeemCodeBtn;
  Ref<Label> versionText;
  Ref<Label> uuidText;
  LocalizedString copiedToClipboard;
  FIELDS(PopupMenuSettings, musicSlider, sfxSlider, settingHaptics, qualityView, languageView, supportBtn, copyUUIDBtn,
         editControllerBtn, privacyBtn, redeemCodeBtn, versionText, uuidText, copiedToClipboard)
};
