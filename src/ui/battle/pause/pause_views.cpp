/*
 * Fills the two faces of the pause: boons and rewards on one, and sound, graphics quality, haptics
 * and controls on the other. Each setting's handler writes to the player's setting record, and
 * quality and volumes are applied at once as well. RefreshUI goes the other way and copies the
 * record into the ticks and sliders. Setup must come before the back button or key is used,
 * because it supplies the popup to return to.
 */
#include "ui/battle/pause/pause_views.h"

#include "domain/player/player_data.h"
#include "domain/records/setting_record.h"
#include "gameplay/battle/battle_manager.h"
#include "platform/audio/audio.h"
#include "platform/input/input.h"
#include "platform/ui/label.h"
#include "platform/ui/slider.h"
#include "ui/battle/boons/held_boons.h"
#include "ui/battle/current_battle.h"
#include "ui/battle/pause/pause_popups.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/utils/graphics_quality.h"
#include "ui/framework/utils/player_settings.h"
#include "ui/framework/widgets/setting_haptics.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIPauseResourcesView)
REGISTER_COMPONENT(UIPauseSettingView)

namespace {

auto& Settings() { return PlayerData::Manager().SettingRoammingData; }

}  // namespace

void UIPauseResourcesView::Setup(const BattleManager& battleManager) {
  const auto boons = CurrentBattle::HeldBoons();
  ItemList rewards = battleManager.GetTotalReward();
  std::erase_if(rewards, [](const ItemPtr& reward) { return reward->Quantity == 0; });  // The coins always come along.
  ShowPart(noBoons, boons.empty());
  // Tested after the empty rewards are erased and before the list is moved away: a run whose only
  // entry is 0 coins counts as having no rewards.
  ShowPart(noRewards, rewards.empty());
  ListBoons->SetData(boons);
  autoBaseItem->SetData(std::move(rewards));
}

void UIPauseSettingView::OnStart() {
  editControllerBtn->AddListener(this, &UIPauseSettingView::EditControllerClick);
  backControllerBtn->AddListener(this, &UIPauseSettingView::BackClick);
  for (size_t index = 0; index < qualityBtns.size(); ++index) {
    // A button's place in the list is its quality, so the list must follow the order of
    // `EGraphicQuality`. The value is captured by copy, because `index` moves on.
    qualityBtns[index]->AddListener(this, [this, quality = static_cast<EGraphicQuality>(index)] {
      Settings().Update([=](auto& settings) { settings.graphicQuantity = quality; });
      Utils::SetUpQualityLevel(quality);
      RefreshUI();
    });
  }
}

void UIPauseSettingView::OnEnable() {
  // Subscribed at each enabling and dropped at disabling, so that showing the view again does not
  // stack up handlers.
  musicSlider->onValueChanged.Subscribe(this, &UIPauseSettingView::MusicChange).Until(DisableToken());
  sfxSlider->onValueChanged.Subscribe(this, &UIPauseSettingView::SoundChange).Until(DisableToken());
}

void UIPauseSettingView::Setup(Ref<PopupPause> pause) {
  pPause = std::move(pause);
  RefreshUI();
  // The record keeps haptics as a number: 1 is on and any other value reads as off. The callback
  // turns the switch back into 1 or 0.
  haptics->SetUp(Settings()->haptics == 1, [this](bool isOn) { OnChangedHaptics(isOn ? 1 : 0); });
}

void UIPauseSettingView::RefreshUI() {
  for (size_t index = 0; index < qualityBtns.size(); ++index) {
    qualityBtns[index]->SetTick(static_cast<EGraphicQuality>(index) == Settings()->graphicQuantity);
  }
  musicSlider->SetValue(Settings()->musicValue);
  sfxSlider->SetValue(Settings()->soundValue);
}

void UIPauseSettingView::MusicChange(float volume) {
  Settings().Update([=](auto& settings) { settings.musicValue = volume; });
  Audio::SetMusicVolume(volume);
}

void UIPauseSettingView::SoundChange(float volume) {
  Settings().Update([=](auto& settings) { settings.soundValue = volume; });
  Utils::TryOutSoundVolume(volume);
}

void UIPauseSettingView::OnChangedHaptics(int value) {
  Settings().Update([=](auto& settings) { settings.haptics = value; });
}

void UIPauseSettingView::EditControllerClick() {
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupEditController").Forget();
}

void UIPauseSettingView::BackClick() { pPause->SetUI(true); }

bool UIPauseSettingView::HandleBackKey() {
  // All three conditions must hold for the key to be used here. While another modal, such as
  // "PopupEditController", is the current one, this returns false and the pause stays on its
  // settings.
  const bool leadsBack = Input::Device() == InputDevice::Gamepad && IsActiveAndEnabled() &&
                         ScreenNavigator::ContainerManager()->GetModal() == pPause;
  if (leadsBack) BackClick();
  return leadsBack;
}
