/*
 * Shows how a battle ended and leads on to the menu or back into the tutorial. Initialize passes
 * from the derived popups down to ResultPopup, which stops the music, has the derived class play
 * its fanfare and stores the player's data. The button then closes the window, and the menu is
 * loaded once it has gone. PopupDefeatTutorial does not share this path: it hands its own loading
 * step to CloseWindow.
 */
#include "ui/battle/results/result_popups.h"

#include "config/core/localize_utils.h"
#include "config/setup/game_setup.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/player/player_data.h"
#include "domain/rewards/reward_lists.h"
#include "domain/run/battle_data.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/battle/current_battle.h"
#include "ui/battle/hud/ui_battle.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"

REGISTER_COMPONENT(PopupVictory)
REGISTER_COMPONENT(PopupDefeat)
REGISTER_COMPONENT(PopupDefeatTutorial)

void ResultPopup::OnCreate() { buttonMainMenu->onClick.Subscribe(this, &ResultPopup::HandleOnClose); }

Task<> ResultPopup::Initialize(Args) {
  dontHandleBackKey = true;
  SoundFXWrapper::StopBGMMusic();
  // Without battle data there is no mode to choose a fanfare by, so none is played, but the
  // player's data is still stored.
  if (const Ref<BattleData> battleData = CurrentBattle::Data()) PlayFanfare(battleData->gameMode);
  PlayerData::StoreCachedFile();
  return {};
}

void ResultPopup::HandleOnClose() {
  dontHandleBackKey = false;
  ScreenNavigator::ContainerManager()->CloseWindow(this).Forget();
}

Task<> ResultPopup::LoadMainMenu() { return PopupUtility::LoadMenuScene(); }

Task<> RunResultPopup::Initialize(Args args) {
  ItemList rewards = Utils::CombineBaseItem(args.GetOr<ItemList>(0, {}));
  std::erase_if(rewards, [](const ItemPtr& reward) { return reward->Quantity == 0; });  // The coins always come along.
  // Tested after the empty rewards are dropped, so a run that paid 0 coins and nothing else counts
  // as unpaid.
  nothing->SetActive(rewards.empty());
  ListBaseItem->SetData(rewards, {}, true, {}, false);
  return ResultPopup::Initialize(std::move(args));
}

Task<> PopupVictory::Initialize(Args args) {
  const Ref<BattleData> run = CurrentBattle::Data();
  // If WorldUnlock is 6, world 5 is the last. Other victories keep the crest and words of the
  // layout.
  if (run && run->gameMode == GameMode::Campaign && run->WorldId == GameSetup::Instance()->WorldUnlock - 1) {
    crest->sprite = lastCrest;
    title->SetText(LocalizeUtils::GetLocalizeCampaign("last_victory"));
    heading->SetText(LocalizeUtils::GetLocalizeCampaign("last_victory_desc"));
    for (const Ref<SceneObject>& part : lastOnly) part->SetActive(true);
  }
  return RunResultPopup::Initialize(std::move(args));
}

void PopupVictory::PlayFanfare(GameMode gameMode) const { SoundFXWrapper::PlaySFXVictory(gameMode); }

void PopupDefeat::PlayFanfare(GameMode gameMode) const { SoundFXWrapper::PlaySFXDefeat(gameMode); }

void PopupDefeatTutorial::OnCreate() { button->onClick.Subscribe(this, &PopupDefeatTutorial::OnClickButtonMainMenu); }

void PopupDefeatTutorial::OnClickButtonMainMenu() {
  dontHandleBackKey = false;  // or it would refuse to close
  ScreenNavigator::ContainerManager()->CloseWindow(this, LoadTutorial).Forget();
}

void PopupDefeatTutorial::LoadTutorial() {
  // The battle data is switched to the tutorial before its scene is requested.
  CurrentBattle::Data()->Config(GameMode::Tutorial, -1, 0);
  PopupUtility::LoadTutorialScene().Forget();
  if (const Ref<UIBattle> hud = ScreenNavigator::ContainerManager()->GetScreen<UIBattle>()) hud->NextMap();
}
