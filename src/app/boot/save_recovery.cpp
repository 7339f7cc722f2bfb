#include "app/boot/save_recovery.h"

#include "config/core/localize_utils.h"
#include "domain/cloud/cloud_save.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/run/stored_run.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/services/game_backend_client.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/popup_yes_no_data.h"

namespace {

constexpr float kSecondsForAnswer = 4;

enum class CopyState { None, Found, OutOfReach };

struct CloudCopy {
  CopyState state = CopyState::OutOfReach;
  SaveProgress progress;
};

auto& Account() { return PlayerData::Manager().AccountRoamingData; }

std::string Text(const char* key, const TextArgs& args = {}) { return LocalizeUtils::GetLocalizeCommon(key, args); }

CloudCopy Opened(const std::string& commonEntry) {
  try {
    return {CopyState::Found, CloudSave::ProgressOf(commonEntry)};
  } catch (const std::exception& error) {
    Log::Warning("The cloud's copy is unreadable: {}", error.what());
    return {CopyState::None};
  }
}

Task<CloudCopy> FindCopy() {
  if (!GameBackendClient::Instance().IsLoggedIn()) co_return CloudCopy();
  const TaskSource<CloudCopy> found;
  CloudSave::LoadPlayerKey(
      std::string(PlayerData::CommonDataKey), [found](const std::string& entry) { found.SetResult(Opened(entry)); },
      [found](const BackendError&) { found.SetResult({}); }, [found] { found.SetResult({CopyState::None}); });
  const bool isAnswered = co_await FinishesWithin(found.GetTask(), kSecondsForAnswer);
  co_return isAnswered ? found.GetTask().Result() : CloudCopy();
}

/// What the player is told, and asked if there is a copy.
PopupYesNoData Question(const CloudCopy& copy, CloudChoice due) {
  const bool isOffer = copy.state == CopyState::Found;
  const std::string no = Text(isOffer ? "not_now" : "continue");
  if (due == CloudChoice::Later) {
    const SaveProgress own = CloudSave::Progress();
    return {Text("cloud_save_choice"),
            Text("cloud_save_choice_desc", {copy.progress.level, copy.progress.world, own.level, own.world}),
            nullptr,
            nullptr,
            Text("load_cloud_save"),
            Text("keep_this_save")};
  }
  if (due == CloudChoice::SignedOut) return {Text("signed_out"), Text("signed_out_desc"), nullptr, nullptr, "", no};
  if (due == CloudChoice::OtherAccount) {
    return {Text("other_account"), Text("other_account_offer"), nullptr, nullptr, Text("load_cloud_save"), no};
  }
  const char* told = isOffer                         ? "save_damaged_offer"
                     : copy.state == CopyState::None ? "save_damaged_alone"
                                                     : "save_damaged_offline";
  return {Text("save_damaged"), Text(told), nullptr, nullptr, Text("load_cloud_save"), no};
}

/// Whether the player wants the copy, if there is one.
Task<bool> Ask(const CloudCopy& copy, CloudChoice due) {
  const TaskSource<bool> answer;
  const auto say = [answer](bool isYes) { return [=] { answer.SetResult(isYes); }; };
  const PopupYesNoData question = Question(copy, due);
  PopupUtility::ShowActivityConfirmYesNo(question.title, question.description,
                                         copy.state == CopyState::Found ? PopupUtility::Action(say(true)) : nullptr,
                                         say(false), question.strYes, question.strNo);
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
  CloudChoice due = CloudSave::DueChoice();
  // Another device may have played on, and the next upload from here would take that.
  if (due == CloudChoice::None && Account()->linkedGooglePlayGames) due = CloudChoice::Later;
  if (due == CloudChoice::None) co_return false;
  const CloudCopy copy = due == CloudChoice::SignedOut ? CloudCopy{CopyState::None} : co_await FindCopy();
  const bool isFound = copy.state == CopyState::Found;
  // A save that was played on may have caught up with the copy meanwhile.
  const bool isSettled = due == CloudChoice::Later && isFound && copy.progress.IsWithin(CloudSave::Progress());
  const bool isNews = due == CloudChoice::Damaged || due == CloudChoice::SignedOut;
  const bool isWorthTelling = isNews || (isFound && !isSettled);
  if (isWorthTelling && co_await Ask(copy, due)) co_return co_await LoadCopy(due);
  if (copy.state == CopyState::OutOfReach) {  // Maybe it can be offered at the next start.
    CloudSave::LookBeforeUpload();
    co_return false;
  }
  // Whoever puts it off is asked once more, and then decides.
  const bool isPutOff = isFound && due != CloudChoice::Later;
  CloudSave::SetChoice(isPutOff ? CloudChoice::Later : CloudChoice::None);
  if (due == CloudChoice::Later && isWorthTelling) Utils::SaveAllPlayerData(true);  // as the player was told
  co_return false;
}

void RemindOfCloudSave() {
  if (CloudSave::DueChoice() != CloudChoice::Later) return;
  PopupUtility::ShowToastMessage(Text("cloud_save_waits")).Forget();
}
