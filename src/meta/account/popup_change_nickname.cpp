#include "meta/account/popup_change_nickname.h"

#include <variant>

#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/currency_record.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/account/profanity_filter.h"
#include "platform/core/log.h"
#include "platform/services/game_backend_client.h"
#include "platform/text/strings.h"
#include "platform/text/utf8.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"
#include "server/sync/profile_messages.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/text_utils.h"

REGISTER_COMPONENT(PopupChangeNickname)

namespace {

constexpr int kFreeChanges = 2;
constexpr size_t kShortestName = 3;
constexpr size_t kLongestName = 25;

auto& Account() { return PlayerData::Manager().AccountRoamingData; }

bool IsFree() { return Account()->changeNickNameCount < kFreeChanges; }

/// The back end counts in 16-bit units.
size_t Utf16Length(std::string_view text) {
  const std::u32string characters = Utf8::Decode(text);
  return characters.size() + std::ranges::count_if(characters, [](char32_t each) { return each > 0xffff; });
}

}  // namespace

void PopupChangeNickname::OnStart() {
  confirmButton->onClick.Subscribe(this, &PopupChangeNickname::OnConfirmButtonClicked);
  nicknameInput->onSubmit.Subscribe(this, [this] { confirmButton->Click(); });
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
  if (!IsFree() && !PopupUtility::CanSpentCurrency(gemCost)) return;
  const std::string name = Strings::Trim(nicknameInput->Text());
  if (const LocalizedString* objection = ObjectionTo(name)) return PopupUtility::ShowToast(*objection);
  Rename(name).Forget();
}

const LocalizedString* PopupChangeNickname::ObjectionTo(const std::string& name) const {
  if (ProfanityFilter::Load().Finds(name)) return &profaneNicknameMessage;
  if (name.empty()) return &emptyNicknameMessage;
  const size_t length = Utf16Length(name);
  return length < kShortestName || length > kLongestName ? &nicknameLimitMessage : nullptr;
}

// It goes on after the popup has closed: a name that the back end took must be stored and paid for.
Task<> PopupChangeNickname::Rename(std::string name) {
  using Reply = std::variant<std::string, BackendError>;
  isChangingNickname = true;
  TaskSource<Reply> answer;
  GameBackendClient::Instance().UpdateDisplayName(
      name, [answer](const DisplayNameResult& result) { answer.SetResult(result.DisplayName); },
      [answer](const BackendError& error) { answer.SetResult(error); });
  const Reply reply = co_await answer.GetTask();
  if (const auto* error = std::get_if<BackendError>(&reply)) {
    OnRefused(*error);
  } else {
    OnAccepted(std::get<std::string>(reply));
  }
  isChangingNickname = false;
}

void PopupChangeNickname::OnAccepted(const std::string& displayName) {
  if (!IsFree()) {
    // Gems that were spent elsewhere while the answer was on its way are no debt.
    const int64_t held = PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(*gemCost);
    Utils::SpentRewards(MakeItem(ItemType::Gem, std::min(gemCost->Quantity, held)),
                        ZQAnalyticsServiceSource::change_nick_name);
  }
  Account()->lastChangeNickName = TimeManager::Instance().Now();
  ++Account()->changeNickNameCount;
  Account()->SetUserName(displayName);
  Account().Save();
  Bus::Publish(ChangeNickNameMessage{displayName});
  PopupUtility::ShowToast(successMessage);
  if (isChangingNickname) Close();  // Otherwise it has closed already, and another window is on top.
}

void PopupChangeNickname::OnRefused(const BackendError& error) {
  PopupUtility::ShowToast(error.code == BackendError::kProfaneDisplayName ? profaneNicknameMessage : failureMessage);
  Log::Error("Failed to update DisplayName: {}", error.GenerateErrorReport());
}
