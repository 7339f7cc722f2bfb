/*
 * Changes the player's name through a server claim. The confirm button runs the local checks and
 * then Rename, which makes the claim and waits for its reply. Ask turns the request into a reply
 * and Settle books it: price, date, counter and name change there and nowhere else in this code.
 * Settle works on the account record and not on the popup, so it does not need the window to be
 * open. Rename in turn deals only with what the window shows.
 */
#include "meta/account/popup_change_nickname.h"

#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/player_name.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/account/profanity_filter.h"
#include "meta/claims/server_claims.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/services/game_backend_client.h"
#include "platform/text/strings.h"
#include "platform/text/utf8.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"
#include "server/cloud/cloud_call.h"
#include "server/sync/profile_messages.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/text_utils.h"

REGISTER_COMPONENT(PopupChangeNickname)

namespace {

constexpr const char* kClaim = "nickname";
// Counts 0 and 1 are free; from 2 on, a change costs gems.
constexpr int kFreeChanges = 2;
constexpr size_t kShortestName = 3;

auto& Account() { return PlayerData::Manager().AccountRoamingData; }

bool IsFree() { return Account()->changeNickNameCount < kFreeChanges; }

/// The back end counts in 16-bit units.
size_t Utf16Length(std::string_view text) {
  // A character above 0xffff takes two UTF-16 units, so it is counted twice: two letters and one
  // emoji are 3 characters but give 4.
  const std::u32string characters = Utf8::Decode(text);
  return characters.size() + std::ranges::count_if(characters, [](char32_t each) { return each > 0xffff; });
}

// Keeps the back end's error code, by which Rename tells a profane name from other refusals.
struct RefusedName : IResponse {
  explicit RefusedName(int code) : code(code) { IsRefused = true; }
  int code;
};

/// To set the same name once more changes nothing, so it may be asked for until there is an answer.
Task<ResponsePtr> Ask(const Json& details, Scope&) {
  // Both callbacks hold the source by value, because they may run after this function has returned
  // its task.
  TaskSource<ResponsePtr> answer;
  GameBackendClient::Instance().UpdateDisplayName(
      details.At("name").AsString(),
      [answer](const DisplayNameResult& result) {
        // The reply carries the name that the back end reports, not the one that was typed, and
        // Settle stores that.
        answer.SetResult(
            std::make_shared<DataResponse<std::string>>(std::make_shared<std::string>(result.DisplayName)));
      },
      [answer](const BackendError& error) {
        // Only a refusal is logged and keeps its code. Any other error ends as a plain bad
        // response.
        const bool isRefused = Cloud::IsRefusal(error.httpCode);
        if (isRefused) Log::Error("Failed to update DisplayName: {}", error.GenerateErrorReport());
        answer.SetResult(isRefused ? std::make_shared<RefusedName>(error.code) : SimpleResponse::BadResponse());
      });
  return answer.GetTask();
}

void Settle(const Json&, const ClaimKind::Answer& answer, Scope&) {
  const auto name = ResponseExtensions::GetData<std::string>(answer.reply);
  // For a late answer the toast comes from here; otherwise Rename shows its own.
  if (answer.isLate) {
    PopupUtility::ShowToast({"settings", name ? "change_nick_name_success" : "failed_to_change_nickname"});
  }
  if (!name) return;
  // The price is settled before the counter goes up. With a count of 1 this change is still free
  // and leaves 2, so the next one costs gems; counting first would charge for the second change
  // already.
  if (!IsFree()) {
    Utils::SettlePrice({MakeItem(ItemType::Gem, PopupChangeNickname::kGems)},
                       ZQAnalyticsServiceSource::change_nick_name);
  }
  Account()->lastChangeNickName = TimeManager::Instance().Now();
  ++Account()->changeNickNameCount;
  Account()->SetUserName(*name);
  Account().Save();
  // Listeners are told last, when the record holds the new name and has been saved.
  Bus::Publish(ChangeNickNameMessage{*name});
}

// Binds the two functions to the key that Rename passes to Make.
const ClaimKinds kKinds{{kClaim, Ask, Settle}};

}  // namespace

void PopupChangeNickname::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  claims = scope.Resolve<ServerClaims>();
}

void PopupChangeNickname::OnStart() {
  confirmButton->onClick.Subscribe(this, &PopupChangeNickname::OnConfirmButtonClicked);
  // Enter pays for nothing: it only ends the typing.
  nicknameInput->onSubmit.Subscribe(this, [this] {
    if (IsFree()) confirmButton->Click();
  });
}

Task<> PopupChangeNickname::Initialize(Args args) {
  Refresh();
  return BasePopup::Initialize(std::move(args));
}

void PopupChangeNickname::DidPushEnter(Args args) {
  nicknameInput->Select();
  BasePopup::DidPushEnter(std::move(args));
}

void PopupChangeNickname::DidPopExit(Args args) {
  // A Rename that is still waiting reads this flag when it resumes, and then knows that it must
  // not close the popup again.
  isChangingNickname = false;
  BasePopup::DidPopExit(std::move(args));
}

void PopupChangeNickname::Refresh() {
  nicknameInput->SetTextWithoutNotify("");
  if (IsFree()) {
    infoText->SetKey(freeChangeNicknameMessage);
  } else if (Account()->lastChangeNickName != DateTime()) {
    infoText->SetKey(changeNicknameCostMessage, {ToText(gemCost->Quantity), Utils::GetName(*gemCost)});
  }
}

void PopupChangeNickname::OnConfirmButtonClicked() {
  if (isChangingNickname || !PopupUtility::ConnectInternet()) return;
  // The flag above is cleared when the popup closes, so it cannot tell of a name sent from an
  // earlier opening. This test can.
  if (claims->IsWaiting(kClaim)) return PopupUtility::ShowToast(lateNicknameMessage);
  // This only checks that the gems are there. They are taken in Settle, once a name has come back,
  // so a refused name costs nothing.
  if (!IsFree() && !PopupUtility::CanSpentCurrency(gemCost)) return;
  const std::string name = Strings::Trim(nicknameInput->Text());
  if (const LocalizedString* objection = ObjectionTo(name)) {
    nicknameInput->Select();
    return PopupUtility::ShowToast(*objection);
  }
  Rename(name).Forget();
}

const LocalizedString* PopupChangeNickname::ObjectionTo(const std::string& name) const {
  if (ProfanityFilter::Load().Finds(name)) return &profaneNicknameMessage;
  // The empty name is tested before the length, or it would get the message about the limits, as 0
  // is below 3. Names of exactly the shortest and the longest length pass.
  if (name.empty()) return &emptyNicknameMessage;
  const size_t length = Utf16Length(name);
  return length < kShortestName || length > kLongestPlayerName ? &nicknameLimitMessage : nullptr;
}

// The name is taken by value, since the coroutine goes on after the caller's string is gone.
Task<> PopupChangeNickname::Rename(std::string name) {
  isChangingNickname = true;
  // The popup may be destroyed during the wait, so no member is touched after it until this
  // reference has been tested.
  const Ref self(this);
  const ResponsePtr reply = co_await claims->Make(kClaim, Json::Object({{"name", std::move(name)}}));
  if (!self) co_return;
  if (!reply || !reply->IsAnswer()) {
    PopupUtility::ShowToast(lateNicknameMessage);
  } else if (const auto* refusal = dynamic_cast<const RefusedName*>(reply.get())) {
    const bool isProfane = refusal->code == BackendError::kProfaneDisplayName;
    PopupUtility::ShowToast(isProfane ? profaneNicknameMessage : failureMessage);
    // A refusal leaves the popup open for another try: clearing the flag here keeps the last lines
    // from closing it. If the flag was down already, the popup has closed and the input is left
    // alone.
    if (std::exchange(isChangingNickname, false)) nicknameInput->Select();
  } else {
    PopupUtility::ShowToast(successMessage);
  }
  if (isChangingNickname) Close();  // Otherwise it has closed already, and another window is on top.
  isChangingNickname = false;
}
