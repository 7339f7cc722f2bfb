/*
 * Carries the outcome of a PlayFab sign-in into the player's local records. OnCreate has to
 * subscribe the handlers before Authenticate starts a sign-in, because the reply reaches the
 * records through OnLoginSuccess and a refusal through OnPlayFabError. The account record is the
 * state they share: Authenticate compares its user id and link from before and after the wait, to
 * tell whether a linked save has ended up in another account.
 */
#include "server/auth/authentication_view.h"

#include "domain/cloud/cloud_save.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/shop_record.h"
#include "foundation/logging/debug.h"
#include "platform/core/wait.h"
#include "platform/storage/save_files.h"
#include "server/auth/auth_service.h"
#include "server/auth/server_time.h"
#include "server/cloud/server_hooks.h"
#include "services/analytics/analytics_service.h"

REGISTER_COMPONENT(AuthenticationView)

namespace {

void RecordLink(bool isLinked) {
  PlayerData::Manager().AccountRoamingData.Update(
      [&](AccountRoamingData& account) { account.linkedGooglePlayGames = isLinked; });
}

/// To the player's first account, or to the new one that a back end makes when it has lost that.
void PassOnPayments(const std::string& previous, const std::string& next) {
  // Payments under other ids than `previous` keep their owner. An empty `previous` matches the
  // payments that were recorded without an account.
  PlayerData::Manager().ShopRoammingData.Update([&](ShopRoammingData& shop) {
    for (PaymentUserData& payment : shop.payments) {
      if (payment.userId == previous) payment.userId = next;
    }
  });
}

}  // namespace

void AuthenticationView::OnCreate() {
  Singleton::OnCreate();
  PlayFabAuthService& service = PlayFabAuthService::Instance();
  service.OnLoginSuccess.Subscribe(this, &AuthenticationView::OnLoginSuccess);
  service.OnPlayFabError.Subscribe(this, &AuthenticationView::OnPlayFabError);
  // The next sign-in would record these too, but the cloud should be open, or closed, at once.
  service.OnLinkGooglePlayGamesServicesAccount.Subscribe(this, [] { RecordLink(true); });
  service.OnUnlinkGooglePlayGamesServicesAccount.Subscribe(this, [] { RecordLink(false); });
  // An unlink refused because nothing was linked shows that the record was behind, so the flag is
  // cleared here too. After other failures it stays.
  service.OnUnlinkGooglePlayGamesServicesAccountFailed.Subscribe(this, [](int code) {
    if (code == BackendError::kAccountNotLinked) RecordLink(false);
  });
}

Task<> AuthenticationView::Authenticate() {
  // A reference to the live record, so the checks after the wait see what OnLoginSuccess has
  // written.
  const auto& account = PlayerData::Manager().AccountRoamingData;
  // Copied before the sign-in, which overwrites the id. Empty stands for "was not linked".
  const std::string linked = account->linkedGooglePlayGames ? account->userId : "";
  GamesServicesClient().Activate();
  PlayFabAuthService& service = PlayFabAuthService::Instance();
  service.InfoRequestParams = infoRequestParams;
  service.Authenticate(AuthType::GooglePlayGames);
  co_await WaitWhile([] { return PlayFabAuthService::Instance()._isLoggingIn; });
  // The save is no longer another account's then, but at home in this one.
  const bool isLost = !linked.empty() && account->userId != linked && !account->linkedGooglePlayGames;
  // A choice that is due because of a damaged save is not overwritten.
  if (isLost && CloudSave::DueChoice() != CloudChoice::Damaged) CloudSave::SetChoice(CloudChoice::SignedOut);
}

void AuthenticationView::OnLoginSuccess(const LoginResult& reply) {
  Debug::Log("PlayFab Login Success, PlayFabId: " + reply.PlayerId);
  const UserAccountInfo info = reply.AccountInfo.value_or(UserAccountInfo());
  if (info.GamesServicesPlayerId) Debug::Log("Google Play Games Id: " + *info.GamesServicesPlayerId);

  PlayerData::Manager().AccountRoamingData.Update([&](AccountRoamingData& account) {
    // The old id is needed below, to hand over payments and to note the switch.
    const std::string previous = std::exchange(account.userId, reply.PlayerId);
    // From "" to "B", or from "A" to a new "B", the payments move along. On a switch from "A" to
    // an existing "B" they stay with "A".
    if (previous.empty() || reply.NewlyCreated) PassOnPayments(previous, reply.PlayerId);
    if (previous != reply.PlayerId) {
      account.UserModels.reset();  // It is the other account's.
      // Also where this save knows of none: its file may have gone, and the account's copy must not go with it.
      if (!reply.NewlyCreated) CloudSave::NoteSwitch(previous, reply.PlayerId);
    }
    // A sign-in that succeeds ends the ban. Clearing the second flag as well lets AutoBan upload
    // the save again at a later ban.
    if (account.isBanned) account.isBanned = account.isSaveDataBeforeBan = false;
    // Leaves the lambda, not the method. Without account info the links stay as recorded, rather
    // than being read as absent from the empty default.
    if (!reply.AccountInfo) return;
    account.userTitleId = info.TitlePlayerAccountId;
    account.linkedGooglePlayGames = !info.GamesServicesPlayerId.value_or("").empty();
    account.linkedGameCenter = !info.GameCenterId.value_or("").empty();
  });
  auto& analytics = PlayerData::Manager().AnalyticsRoamingData;
  if (reply.AccountInfo) {
    analytics.Update([&](AnalyticsRoamingData& record) { record.createdDate = info.Created.ToString(); });
  }

  ServerTime::Sync();
  ZQAnalyticsService::set_user_id(reply.PlayerId);
  // Taken from the record, which still has the date of an earlier sign-in when this reply brought
  // no account info.
  ZQAnalyticsService::set_created_date(analytics->createdDate);
}

void AuthenticationView::OnPlayFabError(const BackendError& error, const std::string& authCode) {
  // No save is uploaded on this path, unlike in AutoBan::ForceBanFromServer.
  if (error.code == BackendError::kAccountBanned) {
    PlayerData::Manager().AccountRoamingData.Update([](AccountRoamingData& account) { account.isBanned = true; });
    Global<ServerHooks>().showBanNotice(authCode);
  } else if (error.code != BackendError::kConnectionError && error.code != BackendError::kAccountNotFound) {
    Debug::LogError("PlayFab Error: " + error.GenerateErrorReport());
  }
}

void AuthenticationView::SyncDataWithServer(const std::map<std::string, std::string, std::less<>>& records) {
  const std::string json = ToJson(records).Dump();
  Debug::Log("Server Data: " + json);
  SaveFiles::AppendRaw(json, {"serverData.json"});
}
