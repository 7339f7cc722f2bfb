#include "app/boot/save_recovery.h"

#include "config/core/localize_utils.h"
#include "domain/cloud/cloud_save.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/run/stored_run.h"
#include "meta/settings/two_saves.h"
#include "platform/core/wait.h"
#include "platform/services/game_backend_client.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/popup_yes_no_data.h"

namespace {

constexpr float kSecondsForAnswer = 4;

enum class CopyState { None, Found, OutOfReach };

struct CloudCopy {
  CopyState state = CopyState::OutOfReach;
  RivalCopy rival;
};

auto& Account() { return PlayerData::Manager().AccountRoamingData; }

std::string Text(const char* key) { return LocalizeUtils::GetLocalizeCommon(key); }

Task<CloudCopy> FindCopy() {
  if (!GameBackendClient::Instance().IsLoggedIn()) co_return CloudCopy();
  const TaskSource<CloudCopy> found;
  CloudSave::FindRival(
      [found](const std::optional<RivalCopy>& rival) {
        found.SetResult(rival ? CloudCopy{CopyState::Found, *rival} : CloudCopy{CopyState::None});
      },
      [found](const BackendError&) { found.SetResult({}); });
  const bool isAnswered = co_await FinishesWithin(found.GetTask(), kSecondsForAnswer);
  co_return isAnswered ? found.GetTask().Result() : CloudCopy();
}

/// What the player is told, and asked if there is a copy.
PopupYesNoData Question(const CloudCopy& copy, CloudChoice due) {
  const bool isOffer = copy.state == CopyState::Found;
  const auto about = [&](const char* title, const char* text) {
    return PopupYesNoData(Text(title), Text(text) + (isOffer ? CompareWith(copy.rival.progress) : ""), {}, {},
                          Text("load_cloud_save"), Text(isOffer ? "not_now" : "continue"));
  };
  if (due == CloudChoice::SignedOut) return about("signed_out", "signed_out_desc");
  if (due == CloudChoice::OtherAccount) return about("other_account", "other_account_offer");
  if (due != CloudChoice::Damaged) return TwoSaves(copy.rival.progress);
  return about("save_damaged", isOffer                         ? "save_damaged_offer"
                               : copy.state == CopyState::None ? "save_damaged_alone"
                                                               : "save_damaged_offline");
}

/// Whether the player wants the copy, if there is one.
Task<bool> Ask(const CloudCopy& copy, CloudChoice due) {
  const TaskSource<bool> answer;
  const auto say = [answer](bool isYes) { return [=] { answer.SetResult(isYes); }; };
  PopupYesNoData question = Question(copy, due);
  if (copy.state == CopyState::Found) question.actionYes = say(true);
  question.actionNo = say(false);
  question.mustBeRead = true;  // It comes while the player may still press a key to skip the splash.
  PopupUtility::ShowActivityConfirmYesNo(question);
  return answer.GetTask();
}

/// `due` is why it is loaded.
Task<bool> LoadCopy(CloudChoice due) {
  // The copy may be older than the link to the games account.
  const auto restoreIdentity = [id = Account()->userId, title = Account()->userTitleId,
                                isLinked = Account()->linkedGooglePlayGames] {
    Account().Update([&](AccountRoamingData& account) {
      account.userId = id;
      account.userTitleId = title;
      account.linkedGooglePlayGames = isLinked;
    });
  };
  const TaskSource<bool> loaded;
  const auto fail = [loaded] {
    PopupUtility::ShowToastMessage(Text("cloud_load_failed")).Forget();
    loaded.SetResult(false);
  };
  CloudSave::LoadAllPlayerData(
      [=](const GetUserDataResult&) {
        restoreIdentity();
        // A run that was cut short belongs to the save that has gone, unless only damage has taken that.
        if (due != CloudChoice::Damaged) StoredRun::DeleteSave();
        loaded.SetResult(true);
      },
      [fail](const BackendError&) { fail(); }, fail);
  return loaded.GetTask();
}

}  // namespace

Task<bool> RecoverSave() {
  CloudSave::FinishRestore();
  const CloudChoice due = CloudSave::DueChoice();
  const CloudCopy copy = due == CloudChoice::SignedOut ? CloudCopy{CopyState::None} : co_await FindCopy();
  const bool isNews = due == CloudChoice::Damaged || due == CloudChoice::SignedOut;
  if ((isNews || copy.state == CopyState::Found) && co_await Ask(copy, due)) co_return co_await LoadCopy(due);
  if (copy.state == CopyState::OutOfReach) co_return false;  // Maybe it can be offered at the next start.
  // Whoever puts it off is asked once more, and then decides.
  if (copy.state == CopyState::None) {
    CloudSave::SetChoice(CloudChoice::None);
  } else if (due == CloudChoice::Damaged) {
    CloudSave::SetChoice(CloudChoice::Later);
  } else if (due == CloudChoice::OtherAccount) {
    CloudSave::SetChoice(CloudChoice::OtherLater);
  } else {
    CloudSave::PreferTo(copy.rival);
    Utils::SaveAllPlayerData(true);
  }
  co_return false;
}

void RemindOfCloudSave() {
  const CloudChoice due = CloudSave::DueChoice();
  if (due != CloudChoice::Later && due != CloudChoice::OtherLater) return;
  PopupUtility::ShowToastMessage(Text("cloud_save_waits")).Forget();
}
