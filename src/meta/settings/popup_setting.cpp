/*
 * Links and unlinks a games account and moves saves between this device and the cloud. A click
 * passes the connection and sign-in checks, often a question too, and then hands over to free
 * functions that hold copies of their texts and not the popup. Upload serves saving by hand,
 * unlinking and switching accounts, and looks for a rival save first. Restore serves loading by
 * hand, taking the cloud's copy and signing in to another account. A WaitingPlayer goes along with
 * slow steps, so that their follow-up is dropped once the player has gone on. Link results come
 * back as events of the auth service.
 */
#include "meta/settings/popup_setting.h"

#include "config/core/config_constants.h"
#include "config/core/languages.h"
#include "config/core/localize_utils.h"
#include "domain/cloud/cloud_save.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/time/seconds_since.h"
#include "meta/settings/cloud_load_limit.h"
#include "meta/settings/popup_menu_settings.h"
#include "meta/settings/setting_views.h"
#include "meta/settings/two_saves.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/device/device.h"
#include "platform/services/game_backend_client.h"
#include "platform/text/format.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "server/auth/auth_service.h"
#include "server/title/server_manager.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/overlays/waiting_player.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/player_settings.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(PopupSetting)

// An upload or a restore goes on even if the popup closes meanwhile, so neither refers to it.
namespace {

using Action = std::function<void()>;
using LoadLimit = PopupSetting::LoadUserDataLimit;

constexpr float kSecondsBetweenClicks = 1;

auto& Account() { return PlayerData::Manager().AccountRoamingData; }
auto& Settings() { return PlayerData::Manager().SettingRoammingData; }

/// Shows one of this window's own texts.
void Toast(const char* key) { PopupUtility::ShowToast({"settings", key}); }
/// Shows the text of a failure, which ends with its name, if it has one.
void ToastFailure(const char* key, std::string_view error = "") {
  PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalize("settings", key, {error})).Forget();
}
void ToastNoConnection() { PopupUtility::ShowToast({"common", "connect_internet"}); }

void LogFailure(std::string_view what, const BackendError& error) {
  Log::Error("{}{} Error code: {} HTTP code: {}", what, error.message, BackendError::NameOf(error.code),
             error.httpCode);
}

/// Drops the calls that follow one too closely.
Action Throttled(Action action) {
  // The lambda holds its own last, so the load and save buttons don't block each other. Minus
  // infinity lets the first click through. A dropped click doesn't move last: of clicks at 10.0,
  // 10.6 and 11.1 seconds the second is dropped and the third, 1.1 after the first, goes through.
  return [action, last = -std::numeric_limits<double>::infinity()]() mutable {
    if (Clock::UnscaledTime() - last < kSecondsBetweenClicks) return;
    last = Clock::UnscaledTime();
    action();
  };
}

/// The loading sign, until one of the callbacks made with it is called, or all are gone.
class LoadingSign {
 public:
  // The sign waits for answer's task. Callbacks made by Until hold copies of answer, so the
  // LoadingSign itself may be a local or a temporary that ends long before the reply.
  LoadingSign() { WhileLoading(answer.GetTask()).Forget(); }

  template <class Callback>
  auto Until(Callback callback) const {
    return [answer = answer, callback](const auto&... args) {
      // The sign is released before the callback runs, so a question or a second sign that the
      // callback opens doesn't come under this one.
      answer.SetResult();
      callback(args...);
    };
  }

 private:
  TaskSource<> answer;
};

/// Also when a sign-in is running already.
Task<> WhenSignedIn(Action then) {
  // When already signed in there is no wait and the action runs within the call. After a wait the
  // state is asked again, because the sign-in may have failed.
  if (!GameBackendClient::Instance().IsLoggedIn()) co_await WhileLoading(ServerManager::Instance()->Authenticate());
  GameBackendClient::Instance().IsLoggedIn() ? then() : Toast("failed_to_authenticate");
}

// Takes a copy, so the caller's limit stays as it was. A count of 2 is stored as 1 and the next
// load is free again; a count of 1 is stored as 0 and the next one has to wait.
void CountLoad(LoadLimit limit) {
  limit.lastLoadUserData = TimeManager::Instance().Now();
  --limit.freeLoadCount;
  CloudSave::SavePlayerKey(
      PopupSetting::LOAD_KEY, ToJson(limit).Dump(),
      [](const UpdateUserDataResult&) { Log::Info("Saved lastLoadUserData to PlayFab"); },
      [](const BackendError& error) { LogFailure("Failed to save lastLoadUserData to PlayFab: ", error); });
}

void AdoptRestoredSave(const LoadLimit& limit, bool isLinked) {
  PopupUtility::ReloadMenuScreen().Forget();
  Bus::Publish(ReloadData{});
  Bus::Publish(ChangeCurrency{});
  Bus::Publish(OnRefreshMainMenu{});
  // Loading has replaced the account record, so the time and the link are written after it and
  // then saved. Set any earlier, they would be lost to the values in the cloud copy.
  Account()->lastLoadUserData = TimeManager::Instance().Now();
  Account()->linkedGooglePlayGames = isLinked;  // The upload may be older than the link.
  Account().Save();
  Utils::SaveAllPlayerData(true);
  CountLoad(limit);

  // The restored settings are so far just data. These calls make them take effect, and an open
  // settings popup then redraws its language view.
  Utils::ApplySettings(*Settings());
  SelectLanguage(Settings()->language);
  const Ref<PopupMenuSettings> settings = ScreenNavigator::Instance()->GetComponentInChildren<PopupMenuSettings>();
  if (settings) settings->RefreshLanguageUI();
}

void ReportFailedLoad(const BackendError& error) {
  ToastFailure("cloud_load_failed", BackendError::NameOf(error.code));
  LogFailure("Failed to load all data from server: ", error);
}

/// Whoever doesn't wait for it, since he asked for it, keeps playing the save he has.
void Restore(LoadLimit limit, LocalizedString done, WaitingPlayer player) {
  // Asked here before the load starts, and again through the last argument of LoadAllPlayerData
  // while it runs.
  if (player.IsGone()) return;
  // The link is read now, before the load overwrites the account record.
  const auto onRestored = [=, isLinked = Account()->linkedGooglePlayGames](const GetUserDataResult&) {
    AdoptRestoredSave(limit, isLinked);
    Log::Info("Loaded all data from server");
    PopupUtility::ShowToast(done);
  };
  const auto onMissing = [] {
    CloudSave::SetChoice(CloudChoice::None);  // There is nothing to choose.
    Toast("cloud_save_missing");
  };
  // One sign serves all three outcomes: whichever callback comes closes it.
  const LoadingSign sign;
  CloudSave::LoadAllPlayerData(sign.Until(onRestored), sign.Until(ReportFailedLoad), sign.Until(onMissing),
                               [player] { return !player.IsGone(); });
}

/// If the account has two saves, the player first says which one stays. Whoever takes the cloud's plays on with it, and
/// then only `stay` is called.
void Upload(LocalizedString loaded, CloudSave::OnUpdate onSaved, BackendErrorCallback onError, Action stay = [] {}) {
  // Receives the account's other save, or nothing if there is none. Without a rival the upload
  // goes ahead; with one nothing is sent until the player has chosen.
  const auto judge = [=, player = WaitingPlayer()](const std::optional<RivalCopy>& rival) {
    if (!rival) {
      CloudSave::SetChoice(CloudChoice::None);
      const LoadingSign sign;
      return CloudSave::SaveAllPlayerData(true, sign.Until(onSaved), sign.Until(onError));
    }
    // Nobody is there to answer, so nothing is uploaded and neither onSaved nor onError is called.
    if (player.IsGone()) return stay();
    // The limit passed on is empty because the waiting time is checked in ConfirmLoad alone, and
    // this choice doesn't go through it.
    const Action load = [=] {
      stay();
      Restore({}, loaded, WaitingPlayer());
    };
    // Starts again from the search once the preference is recorded. If a rival is still reported,
    // the question comes again.
    const Action keep = [=] {
      CloudSave::PreferTo(*rival);
      Upload(loaded, onSaved, onError, stay);
    };
    // He has just asked for this save to be kept, so whoever says yes once more still does.
    PopupYesNoData question = TwoSaves(rival->progress);
    // The labels change places and the actions are set to match: the yes button now carries the no
    // text of TwoSaves and keeps this save, the other loads the cloud's. Changing one without the
    // other would make each button do the opposite of what it says.
    std::swap(question.strYes, question.strNo);
    question.actionYes = keep;
    question.actionNo = load;
    ScreenNavigator::ContainerManager()->LoadModalAsync("PopupConfirmYesNo", {question}).Forget();
  };
  const LoadingSign sign;
  // A failed search ends in onError as well, so no upload happens while it is unknown whether
  // there is a rival.
  CloudSave::FindRival(sign.Until(judge), sign.Until(onError));
}

void UploadByHand(LocalizedString done, LocalizedString tooSoon, LocalizedString loaded) {
  const int64_t sinceLast = SecondsSince(Settings()->obscuredLastTimeForceSave);
  // With 60 seconds as the interval, a save 45 seconds after the last one is refused and one after
  // 60 goes ahead.
  if (sinceLast < PopupSetting::CLICK_SAVE_INTERVAL) return PopupUtility::ShowToast(tooSoon);

  const auto onSaved = [done](const UpdateUserDataResult&) {
    Log::Info("Player data saved to cloud");
    PopupUtility::ShowToast(done);
    // Written only on success, so a failed upload can be tried again at once.
    Settings()->obscuredLastTimeForceSave = TimeManager::Instance().NowInSeconds();
    Settings().Save();
  };
  const auto onError = [](const BackendError& error) {
    ToastFailure("cloud_save_failed", BackendError::NameOf(error.code));
    LogFailure("Failed to sync player data with server: ", error);
  };
  PlayFabAuthService::Instance().CheckAuthenticated([=] { Upload(loaded, onSaved, onError); });
}

/// So that the account that the player leaves has all its progress when he comes back to it. If it can't be stored
/// there he stays, and so does whoever doesn't wait for it.
void AfterUpload(LocalizedString loaded, Action leave, Action stay = [] {}) {
  // When the pending choice concerns another account, or the admin API is on, the player leaves
  // without an upload. On the other paths leave is called only from onSaved, after the cloud has
  // the progress.
  const CloudChoice due = CloudSave::DueChoice();
  const bool isOfOther = due == CloudChoice::OtherAccount || due == CloudChoice::OtherLater;
  if (PlayerData::Manager().EnableAdminApi || isOfOther) return leave();
  PlayerData::Manager().SaveAll();
  const auto onSaved = [=, player = WaitingPlayer()](const UpdateUserDataResult&) {
    // The upload counts even if the player has gone on, but he is not moved to another account in
    // the middle of something else.
    player.IsGone() ? stay() : leave();
  };
  const auto onError = [stay](const BackendError& error) {
    if (error.code == BackendError::kConnectionError) {
      ToastNoConnection();
    } else {
      ToastFailure("cloud_save_failed", BackendError::NameOf(error.code));
    }
    stay();
  };
  Upload(loaded, onSaved, onError, stay);
}

/// The next start goes by the games account that is signed in.
void StayInAccount() { GamesServicesClient().SignOut(); }

void LoginGooglePlayGames(LocalizedString done) {
  PlayFabAuthService& auth = PlayFabAuthService::Instance();
  // The type is set first, since Authenticate takes no argument that says how to sign in.
  auth.SetAuthType(AuthType::GooglePlayGames);
  auth.Authenticate(LoadingSign().Until([done, player = WaitingPlayer()](const LoginResult* login) {
    // A null login means failure, and then the games account is signed out. After a success the
    // other account's save is loaded without a waiting time, as the limit is empty.
    if (login) return Restore({}, done, player);
    StayInAccount();
    Toast("failed_to_authenticate");
  }));
}

}  // namespace

TimeSpan PopupSetting::LoadUserDataLimit::Wait() const {
  if (freeLoadCount >= 1) return {};
  const auto sinceLast = static_cast<double>(SecondsSince(lastLoadUserData.ToUnixSeconds()));
  // May be negative. If the wait were 24 hours, a load 20 hours ago would leave 4 hours, and one
  // 30 hours ago would give minus 6, which callers take as allowed.
  return Global<CloudLoadLimit>().wait - TimeSpan::FromSeconds(sinceLast);
}

void PopupSetting::OnStart() {
  loadButton->onClick.Subscribe(this, Throttled([this] { OnClickLoad(); }));
  saveButton->onClick.Subscribe(this, Throttled([this] { OnClickSave(); }));
  linkButton->onClick.Subscribe(this, &PopupSetting::OnClickLinkGoogle);
  unlinkButton->onClick.Subscribe(this, &PopupSetting::OnClickUnlinkGoogle);
  copyUserIdButton->onClick.Subscribe(this, &PopupSetting::OnClickCopyUserId);
  otherDeviceButton->onClick.Subscribe(this, &PopupSetting::OnClickOtherDevice);
}

Task<> PopupSetting::Initialize(Args args) {
  ShowLinked(Account()->linkedGooglePlayGames);
  PlayFabAuthService& auth = PlayFabAuthService::Instance();
  // Ends the four subscriptions below with this showing of the popup, so that another Initialize
  // doesn't leave two handlers for one event.
  const CancelToken closed = RentalToken();
  auth.OnLinkGooglePlayGamesServicesAccount.Subscribe(this, &PopupSetting::OnLinked).Until(closed);
  auth.OnLinkGooglePlayGamesServicesAccountFailed.Subscribe(this, &PopupSetting::OnLinkFailed).Until(closed);
  auth.OnUnlinkGooglePlayGamesServicesAccount.Subscribe(this, &PopupSetting::OnUnlinked).Until(closed);
  auth.OnUnlinkGooglePlayGamesServicesAccountFailed.Subscribe(this, &PopupSetting::OnUnlinkFailed).Until(closed);
  StartLoadCooldown();
  return BasePopup::Initialize(std::move(args));
}

void PopupSetting::Ask(const LocalizedString& title, const std::string& description, Action yes, Action no,
                       bool mustBeRead) const {
  PopupYesNoData question(title.Text(), description, std::move(yes), std::move(no), acceptText.Text(),
                          cancelText.Text());
  question.mustBeRead = mustBeRead;
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupConfirmYesNo", {question}).Forget();
}

bool PopupSetting::CanUseCloud(const char* buttonName) const {
  // Counted before the checks, so presses that are then refused appear in analytics too.
  ZQAnalyticsService::button_click(ButtonClickCategory::profile, buttonName, 0);
  if (!PopupUtility::ConnectInternet()) return false;
  if (!Account()->linkedGooglePlayGames) PopupUtility::ShowToast(notAvailable);
  return Account()->linkedGooglePlayGames;
}

void PopupSetting::OnClickSave() {
  if (!CanUseCloud(ButtonClick::save)) return;
  // bind copies the three texts, so the upload can outlive the popup. Their order must match
  // UploadByHand: done, too soon, loaded.
  const Action upload = std::bind(UploadByHand, playerDataSynced, intervalSaveNotice, playerDataLoadSynced);
  Ask(titleSaveData, descriptionSaveData.Text(), [upload] { WhenSignedIn(upload).Forget(); });
}

void PopupSetting::OnClickLoad() {
  if (!CanUseCloud(ButtonClick::load)) return;
  // The answer comes later, so both are tested: the popup may be gone, or the player may have
  // turned to something else.
  const auto confirm = [self = Ref(this), player = WaitingPlayer()](const LoadLimit& limit) {
    if (self && !player.IsGone()) self->ConfirmLoad(limit);
  };
  const auto onLimit = [confirm](const std::string& text) {
    const Json limit = Json::Parse(text);
    if (!limit.IsNull()) confirm(FromJson<LoadLimit>(limit));
  };
  const auto onError = [](const BackendError&) { ToastFailure("cloud_load_failed"); };
  WhenSignedIn([=] {
    const LoadingSign sign;
    // A missing key is no failure: there is no limit on record, so an empty one is passed on.
    CloudSave::LoadPlayerKey(LOAD_KEY, sign.Until(onLimit), sign.Until(onError), sign.Until([=] { confirm({}); }));
  }).Forget();
}

void PopupSetting::ConfirmLoad(const LoadUserDataLimit& limit) {
  if (limit.Wait() > TimeSpan()) {
    // Starts the countdown again from the back end's time, which may be later than the one on this
    // device if another device has loaded since.
    LoadCooldownCoroutine(limit).Forget();
    return PopupUtility::ShowToast(notAvailable);
  }
  const Action load = [limit, done = playerDataLoadSynced] {
    WhenSignedIn([=, player = WaitingPlayer()] { Restore(limit, done, player); }).Forget();
  };
  // The player compares both saves before he agrees, so the copy's progress is read first and the
  // full load follows only after his yes.
  const auto ask = [=, self = Ref(this), player = WaitingPlayer()](const std::optional<SaveProgress>& copy) {
    if (!self || player.IsGone()) return;
    if (!copy) return load();  // It says what is wrong.
    self->Ask(
        self->titleLoadData, self->descriptionLoadData.Text() + CompareWith(*copy), load, [] {}, /*mustBeRead=*/true);
  };
  const LoadingSign sign;
  CloudSave::ReadProgress(sign.Until(ask), sign.Until(ReportFailedLoad));
}

// Only the time of the last load is known on the device, so free loads don't shorten this
// countdown. OnClickLoad asks the back end for them before it refuses.
void PopupSetting::StartLoadCooldown() { LoadCooldownCoroutine({Account()->lastLoadUserData}).Forget(); }

Task<> PopupSetting::LoadCooldownCoroutine(LoadUserDataLimit limit) {
  // Returns before the cancel below, so a limit without a time leaves a running countdown alone.
  if (limit.lastLoadUserData == DateTime()) {
    Log::Info("lastLoadUserData is default");
    co_return;
  }
  // Stops the earlier loop, or two of them would write different times into one label. The new
  // source is linked to the popup's token and so ends with it too.
  countdown.Cancel();
  countdown = CancelSource::Linked({RentalToken()});
  const CancelToken token = countdown.Token();
  // The rest is worked out anew from the clock in each round, so late or uneven delays add no
  // error. If the wait is already over, the loop is skipped and the message is just hidden.
  for (TimeSpan left = limit.Wait(); left > TimeSpan(); left = limit.Wait()) {
    loadMessage->SetActive(true);
    countdownText->SetKey(availableIn,
                          {Format("{0}{1} {2}h {3}m {4}s", left.Days(), LocalizeUtils::GetLocalizeCommon("day_letter"),
                                  left.Hours(), left.Minutes(), left.Seconds())});
    co_await Delay(1, token);
  }
  countdownText->SetText("");
  loadMessage->SetActive(false);
}

void PopupSetting::OnClickCopyUserId() {
  Device::SetClipboard(Account()->userId);
  PopupUtility::ShowToast(copiedToClipboard);
}

void PopupSetting::OnClickOtherDevice() {
  if (!PopupUtility::ConnectInternet()) return;
  const Action open = [self = Ref(this)] {
    GamesServicesClient().OpenAccountPage([self] {
      // Set just before linking, so that OnLinked can tell this way from the plain link button.
      // Linking goes on even if the popup has closed.
      if (self) self->seeksProgress = true;
      PlayFabAuthService::Instance().LinkGooglePlayGames();
    });
  };
  // Whoever signs in there may close the game before he is asked anything, and then starts in the other account.
  const Action upload = [open, loaded = playerDataLoadSynced, player = WaitingPlayer()] {
    if (!player.IsGone()) AfterUpload(loaded, open);
  };
  WhenSignedIn(upload).Forget();
}

void PopupSetting::ShowLinked(bool isLinked) {
  linkButton->interactable = !isLinked;
  ShowPart(unlinkButton, isLinked);
  connectionText->SetKey(isLinked ? connected : connect);
}

void PopupSetting::OnClickLinkGoogle() {
  if (!PopupUtility::ConnectInternet()) return;
  WhenSignedIn([self = Ref(this)] {
    // Blocks a second press while the link is under way. ShowLinked sets the button again on
    // success and on failure, and it stays usable if the sign-in fails, because this action then
    // doesn't run.
    if (self) self->linkButton->interactable = false;
    PlayFabAuthService::Instance().LinkGooglePlayGames();
  }).Forget();
}

void PopupSetting::OnLinked() {
  // exchange reads the flag and clears it, so a later plain link gets the usual text. A link that
  // succeeds after a search for progress means the games account had none to offer.
  std::exchange(seeksProgress, false) ? PopupUtility::ShowToast(accountWithoutProgress) : Toast("account_linked");
  ShowLinked(true);
  // Comes after the link has succeeded, because until then the anonymous sign-in may be the
  // account's only way in.
  PlayFabAuthService::Instance().UnlinkAnonymousAuth();
}

void PopupSetting::OnLinkFailed(int code) {
  seeksProgress = false;
  ShowLinked(Account()->linkedGooglePlayGames);
  Log::Info("LinkGooglePlayGamesServicesAccountFailed: {}", BackendError::NameOf(code));
  switch (code) {
    // The games account belongs to another player account, so the player may switch to it. Yes
    // uploads the present progress and then signs in there; a no, or an upload that fails, ends in
    // StayInAccount. Codes without a case are only logged.
    case BackendError::kLinkedAccountAlreadyClaimed:
      Toast("account_taken");
      return Ask(
          titleSwitchAccount, descriptionSwitchAccount.Text(),
          [done = playerDataLoadSynced] { AfterUpload(done, [done] { LoginGooglePlayGames(done); }, StayInAccount); },
          StayInAccount, /*mustBeRead=*/true);
    case BackendError::kAccountAlreadyLinked:
      return Toast("account_linked_before");
    case BackendError::kConnectionError:
      return Toast("connection_error");
  }
}

void PopupSetting::OnClickUnlinkGoogle() {
  // Progress is uploaded before the link is cut. If that fails, AfterUpload shows the error and
  // the account stays linked.
  const Action unlink = [loaded = playerDataLoadSynced] {
    AfterUpload(loaded, [] { PlayFabAuthService::Instance().UnlinkGooglePlayGames(); });
  };
  Ask(titleUnlinkGoogle, descriptionUnlinkGoogle.Text(), [unlink] { WhenSignedIn(unlink).Forget(); });
}

void PopupSetting::OnUnlinked() {
  Toast("account_unlinked");
  ShowLinked(false);
}

void PopupSetting::OnUnlinkFailed(int code) {
  // Redrawn from the account record, which still holds the state before the attempt.
  ShowLinked(Account()->linkedGooglePlayGames);
  Log::Info("UnlinkGooglePlayGamesServicesAccountFailed: {}", BackendError::NameOf(code));
  if (code == BackendError::kAccountNotLinked) Toast("account_not_linked");
  if (code == BackendError::kConnectionError) Toast("connection_error");
}
