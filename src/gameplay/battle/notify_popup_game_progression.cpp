/*
 * Looks for a stored run, asks the player about it, and either ends it or resumes it and loads the
 * battle. The popup's two callbacks complete a task that the coroutine awaits, which turns the tap
 * into a plain condition.
 */
#include "gameplay/battle/notify_popup_game_progression.h"

#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/run/battle_data.h"
#include "domain/run/stored_run.h"
#include "foundation/helpers/app_scope.h"
#include "platform/core/global.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/popup_yes_no_data.h"

Task<> NotifyPopupGameProgression::Action() {
  const std::shared_ptr<GameProgress> progress = StoredRun::LoadGame();
  if (!progress || PlayerData::Manager().AccountRoamingData->isBanned) co_return;

  // Both callbacks capture this by copy, so they can outlive this frame and still complete the
  // same task.
  const TaskSource<bool> answer;
  PopupYesNoData question(
      LocalizeUtils::GetLocalizeBattle("battle_interupt_title"),
      LocalizeUtils::GetLocalizeBattle("battle_interupt_message"), [answer] { answer.SetResult(true); },
      [answer] { answer.SetResult(false); }, LocalizeUtils::GetLocalizeCommon("continue"),
      LocalizeUtils::GetLocalizeCommon("cancel"));
  question.isYesUsual = true;
  question.mustBeRead = true;  // It comes while the player may still tap to skip the splash.
  PopupUtility::ShowActivityConfirmYesNo(question);
  if (!co_await answer.GetTask()) co_return StoredRun::End(progress->RunId);

  StoredRun::Resume(*progress);
  // The run's data is configured before the scene loads, because components there resolve
  // `BattleData` as they are injected.
  Global<AppScope>().scope->Resolve<BattleData>()->Config(progress);
  PopupUtility::LoadBattleScene().Forget();
}
