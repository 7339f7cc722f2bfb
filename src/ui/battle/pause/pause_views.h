#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "platform/ui/back_key.h"

class BaseButton;
class BattleManager;
class Label;
class PopupPause;
class Slider;
class UIAutoBaseItem;
class UIListBoon;
class UISettingHaptics;

/// The boons and the rewards of the run so far.
class UIPauseResourcesView : public Component {
 public:
  void Setup(const BattleManager& battleManager);

 private:
  Ref<UIAutoBaseItem> autoBaseItem;
  Ref<UIListBoon> ListBoons;
  Ref<Label> noBoons;
  Ref<Label> noRewards;
  FIELDS(UIPauseResourcesView, autoBaseItem, ListBoons, noBoons, noRewards)
};

/// The settings that matter in a battle. They apply at once.
class UIPauseSettingView : public Component, public IBackKeyHandler {
 public:
  void Setup(Ref<PopupPause> pause);
  void RefreshUI();
  /// A gamepad leads back to the run's face. The keyboard's back key closes the pause at once.
  bool HandleBackKey() override;

  void OnStart() override;
  void OnEnable() override;

 private:
  void MusicChange(float volume);
  void SoundChange(float volume);
  void OnChangedHaptics(int value);
  void EditControllerClick();
  void BackClick();

  Ref<BaseButton> editControllerBtn;
  Ref<BaseButton> backControllerBtn;
  std::vector<Ref<BaseButton>> qualityBtns;  // in the order of `EGraphicQuality`
  Ref<Slider> musicSlider;
  Ref<Slider> sfxSlider;
  Ref<UISettingHaptics> haptics;
  FIELDS(UIPauseSettingView, editControllerBtn, backControllerBtn, qualityBtns, musicSlider, sfxSlider, haptics)

  Ref<PopupPause> pPause;
};
