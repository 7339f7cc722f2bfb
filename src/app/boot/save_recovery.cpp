#include "app/boot/save_recovery.h"

#include "config/core/localize_utils.h"
#include "domain/cloud/cloud_save.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "platform/core/wait.h"
#include "platform/services/game_backend_client.h"
#include "ui/framework/popup_utility.h"

namespace {

constexpr float kSecondsForAnswer = 4;

enum class CloudCopy { None, Found, OutOfReach };

auto& Account() { return PlayerData::Manager().AccountRoamingData; }

std::string Text(const char* key) { return LocalizeUtils::GetLocalizeCommon(key); }

Task<CloudCopy> FindCopy() {
  if (!GameBackendClient::Instance().IsLoggedIn()) co_return CloudCopy::OutOfReach;
  const TaskSource<CloudCopy> found;
  CloudSave::LoadPlayerKey(
      std::string(PlayerData::CommonDataKey), [found](const std::string&) { found.SetResult(CloudCopy::Found); },
      [found](const BackendError&) { found.SetResult(CloudCopy::OutOfReach); },
      [found] { found.SetResult(CloudCopy::None); });
  const bool isAnswered = co_await FinishesWithin(found.GetTask(), kSecondsForAnswer);
  co_return isAnswered ? found.GetTask().Result() : CloudCopy::OutOfReach;
}

const char* MessageFor(CloudCopy copy) {
  if (CloudSave::DueChoice() == CloudChoice::OtherAccount) return "other_account_offer";
  switch (copy) {
    case CloudCopy::Found:
      return "save_damaged_offer";
    case CloudCopy::None:
      return "save_damaged_alone";
    case CloudCopy::OutOfReach:
      return "save_damaged_offline";
  }
  return "";
}

/// Whether the player wants the copy, if there is one.
Task<bool> Tell(CloudCopy copy) {
  const TaskSource<bool> answer;
  const auto say = [answer](bool isYes) { return [=] { answer.SetResult(isYes); }; };
  const bool isOffer = copy == CloudCopy::Found;
  const bool isDamaged = CloudSave::DueChoice() == CloudChoice::Damaged;
  PopupUtility::ShowActivityConfirmYesNo(Text(isDamaged ? "save_damaged" : "other_account"), Text(MessageFor(copy)),
                                         isOffer ? PopupUtility::Action(say(true)) : nullptr, say(false),
                                         Text("load_cloud_save"), Text(isOffer ? "not_now" : "continue"));
  return answer.GetTask();
}

Task<bool> LoadCopy() {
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
    PopupUtility::ShowToastMessage(Text("cloud_save_failed")).Forget();
    loaded.SetResult(false);
  };
  CloudSave::LoadAllPlayerData(
      [=](const GetUserDataResult&) {
        restoreIdentity();
        loaded.SetResult(true);
      },
      [fail](const BackendError&) { fail(); }, fail);
  return loaded.GetTask();
}

}  // namespace

Task<bool> RecoverSave() {
  const CloudChoice due = CloudSave::DueChoice();
  if (due == CloudChoice::None || due == CloudChoice::Later) co_return false;
  const CloudCopy copy = co_await FindCopy();
  const bool isWorthTelling = due == CloudChoice::Damaged || copy == CloudCopy::Found;
  if (isWorthTelling && co_await Tell(copy)) co_return co_await LoadCopy();
  if (copy == CloudCopy::OutOfReach) co_return false;  // Maybe it can be offered at the next start.
  CloudSave::SetChoice(copy == CloudCopy::None ? CloudChoice::None : CloudChoice::Later);
  co_return false;
}

void RemindOfCloudSave() {
  if (CloudSave::DueChoice() != CloudChoice::Later) return;
  PopupUtility::ShowToastMessage(Text("cloud_save_waits")).Forget();
}
