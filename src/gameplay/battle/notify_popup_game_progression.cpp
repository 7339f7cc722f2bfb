#include "gameplay/battle/notify_popup_game_progression.h"

#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/run/battle_data.h"
#include "domain/run/run_purchases.h"
#include "foundation/helpers/app_scope.h"
#include "gameplay/battle/battle_progression_controller.h"
#include "platform/core/global.h"
#include "platform/device/device.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/popup_utility.h"

Task<> NotifyPopupGameProgression::Action() {
  const std::shared_ptr<GameProgress> progress = BattleProgressionController::LoadGame();
  if (!progress) co_return RunPurchases::GiveBack();
  if (progress->AppVersion != Device::AppVersion() || BattleProgressionController::IsPaid(*progress)) {
    BattleProgressionController::DeleteSave();
    co_return RunPurchases::GiveBack();
  }
  if (PlayerData::Manager().AccountRoamingData->isBanned) co_return;

  const TaskSource<bool> answer;
  PopupUtility::ShowActivityConfirmYesNo(
      LocalizeUtils::GetLocalizeBattle("battle_interupt_title"),
      LocalizeUtils::GetLocalizeBattle("battle_interupt_message"), [answer] { answer.SetResult(true); },
      [answer] { answer.SetResult(false); }, LocalizeUtils::GetLocalizeCommon("continue"),
      LocalizeUtils::GetLocalizeCommon("cancel"));
  if (!co_await answer.GetTask()) {
    RunPurchases::Forget();
    co_return BattleProgressionController::DeleteSave();
  }

  RunPurchases::Resume(*progress);
  Global<AppScope>().scope->Resolve<BattleData>()->Config(progress);
  PopupUtility::LoadBattleScene().Forget();
}
