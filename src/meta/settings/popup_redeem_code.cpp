/*
 * Sends a typed gift code as a server claim and grants what comes back. The popup only starts the
 * claim and shows its result: the handlers in kKinds build the request and add the rewards, so a
 * gift arrives even if the window has closed. Grant stores what was received in the reply, and
 * OnReceivedResponse later shows that list. Answers that come late are told by the claim handler,
 * the others by the window.
 */
#include "meta/settings/popup_redeem_code.h"

#include <algorithm>
#include <array>

#include "config/core/localize_utils.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/hero_record.h"
#include "domain/rewards/currency_operations.h"
#include "domain/rewards/rewards.h"
#include "meta/claims/server_claims.h"
#include "meta/game_data/game_data.h"
#include "platform/core/scope.h"
#include "platform/device/device.h"
#include "platform/text/strings.h"
#include "platform/ui/text_input.h"
#include "server/gift_codes/gift_code_api.h"
#include "services/analytics/analytics_names.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/popup_loading_process.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(PopupRedemCode)

namespace {

constexpr const char* kClaim = "gift_code";

/// A newer back end can give what only a newer game has.
bool IsKnown(const RedeemGiftCodeResponse& gift) {
  // One unknown item makes the whole gift unknown. An empty gift counts as known.
  return std::ranges::all_of(gift.Gift(),
                             [](const ItemPtr& item) { return PlayerDataCurrencyExtension::IsKnown(*item); });
}

/// By ResponseCode. A late answer is told without the window.
constexpr std::array responseLocalize{"redem_code_success",
                                      "redem_code_invalid_request",
                                      "redem_code_inactive",
                                      "redem_code_usage_limit_reached",
                                      "redem_code_not_for_user",
                                      "redem_code_already_redeemed",
                                      "redem_code_already_exist",
                                      "redem_code_not_found",
                                      "redem_code_dont_have_permission",
                                      "redem_code_special_gift_code"};

void ShowAnswer(const RedeemGiftCodeResponse& reply) {
  // The error is used as an index, so the texts must keep the order of ResponseCode. There are
  // ten: error 7 shows "redem_code_not_found", while -1 or 10 shows nothing.
  if (reply.error < 0 || reply.error >= std::ssize(responseLocalize)) return;
  PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeCommon(responseLocalize[reply.error])).Forget();
}

/// The window shows a gift that it has waited for, once its loading sign has closed.
void Grant(RedeemGiftCodeResponse& reply, bool isLate) {
  // Thrown before any reward is added, so a gift is granted whole or not at all.
  if (!IsKnown(reply)) throw std::runtime_error("This version lacks some of the gift");
  ZQAnalyticsService::button_click(ButtonClickCategory::rune, ButtonClick::summon, 0);
  // Heroes are looked up before AddRewards runs, because afterwards one who has just joined could
  // no longer be told from one the player had. Nothing is unlocked within the loop, so a new hero
  // listed twice in the gift is shown twice.
  const ItemList gift = reply.Gift();
  // A grant does not list the heroes who join.
  for (const ItemPtr& item : gift) {
    if (item->ItemType != ItemType::Hero) continue;
    const bool joins = !PlayerData::Manager().HeroRoammingData->GetHeroUserData(item->DbKey).IsUnlock;
    if (joins) reply.received.push_back(MakeItem(ItemType::Hero, 1, item->DbKey));
  }
  // The popup is held back here because the list is not complete until the joining heroes and the
  // granted items are together in received.
  std::ranges::copy(Utils::AddRewards(gift, ZQAnalyticsService::GiftCode, {.showPopup = false}),
                    std::back_inserter(reply.received));
  if (isLate) PopupUtility::ShowPopupReward(reply.received);
  ZQAnalyticsService::redeem_code(reply.code);
}

// Ties the claim's name to two steps: one builds the request from the saved details, the other
// acts on the answer. The details hold just the code, so the user id is the one in force when the
// request is built.
const ClaimKinds kKinds{{kClaim,
                         [](const Json& details, Scope&) {
                           // The claim may be older than the player's first sign-in.
                           return PopupRedemCode::RedeemGiftCodeRequest(
                               details.At("code").AsString(), PlayerData::Manager().AccountRoamingData->userId,
                               /*isTester=*/true);
                         },
                         [](const Json&, const ClaimKind::Answer& answer, Scope&) {
                           const auto reply = ResponseExtensions::GetData<RedeemGiftCodeResponse>(answer.reply);
                           if (reply && reply->ResponseCode() == ResponseCode::Success) {
                             Grant(*reply, answer.isLate);
                           } else if (reply && answer.isLate && !reply->IsSuccess) {
                             // A refusal that comes in time is left to OnReceivedResponse, or the
                             // player would see the same toast twice.
                             ShowAnswer(*reply);
                           }
                         },
                         /*bringsGoods=*/true}};

}  // namespace

void PopupRedemCode::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  // OnRequestRedemCode uses claims without a check, so this must have run before a code can be
  // confirmed.
  claims = scope.Resolve<ServerClaims>();
}

void PopupRedemCode::OnStart() {
  confirmButton->AddListener(this, &PopupRedemCode::OnRequestRedemCode);
  inputFieldCode->onSubmit.Subscribe(this, &PopupRedemCode::OnRequestRedemCode);
}

Task<> PopupRedemCode::Initialize(Args args) {
  inputFieldCode->SetText("");
  return BasePopup::Initialize(std::move(args));
}

void PopupRedemCode::DidPushEnter(Args args) {
  inputFieldCode->Select();
  BasePopup::DidPushEnter(std::move(args));
}

void PopupRedemCode::OnRequestRedemCode() {
  if (!PopupUtility::ConnectInternet()) return;
  // Typed " ab12 " is sent as "AB12", and a field with nothing but spaces counts as empty.
  const std::string code = Strings::ToUpper(Strings::Trim(inputFieldCode->Text()));
  if (code.empty()) {
    inputFieldCode->Select();
    return PopupUtility::ShowToast(emptyLocalize);
  }
  // The callback only shows the result. If the popup is gone by then, self is empty and the
  // display is skipped, while the grant is the claim handler's work.
  const PopupLoadingProcessData request{claims->MakeOnce(kClaim, Json::Object({{"code", code}})),
                                        [self = Ref(this)](const ResponsePtr& response) {
                                          if (self) self->OnReceivedResponse(response);
                                        }};
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupLoadingProcess", {request}).Forget();
  // Emptied at once, so a second press during the request stops at the check for an empty code.
  inputFieldCode->SetText("");
}

// The strings are taken by value because giftCode is needed again after the wait, when the
// caller's own may be gone.
Task<ResponsePtr> PopupRedemCode::RedeemGiftCodeRequest(std::string giftCode, std::string userId, bool isTester) {
  const std::string text = co_await GiftCodeAPI::RedeemGiftCode(giftCode, userId, isTester);
  auto reply = std::make_shared<RedeemGiftCodeResponse>(FromJson<RedeemGiftCodeResponse>(Json::Parse(text)));
  // Set from the request, since Grant reports the code to analytics.
  reply->code = giftCode;
  co_return std::make_shared<DataResponse<RedeemGiftCodeResponse>>(reply);
}

void PopupRedemCode::OnReceivedResponse(const ResponsePtr& response) {
  if (!ServerClaims::HasAnswer(response)) return;
  const auto reply = ResponseExtensions::GetData<RedeemGiftCodeResponse>(response);
  if (!reply) return;
  if (reply->ResponseCode() == ResponseCode::Success) {
    // A gift this version doesn't know also has an empty list, because Grant threw before filling
    // it. IsKnown is tested here so that such a gift gets its toast below and doesn't end in
    // silence.
    if (IsKnown(*reply) && reply->received.empty()) return;  // An earlier request has brought it.
    return IsKnown(*reply) ? PopupUtility::ShowPopupReward(reply->received)
                           : PopupUtility::ShowToast({"common", "redem_code_newer_version"});
  }
  if (inputFieldCode->IsActiveAndEnabled()) inputFieldCode->Select();  // for another try
  if (reply->ResponseCode() == ResponseCode::SpecialGiftCode) {
    // Only the first reward decides which tool is switched on. Without any, the player sees no
    // text either.
    if (reply->Rewards.empty()) return;
    HandleSpecialGiftCode(reply->Rewards.front().Id);
  }
  ShowAnswer(*reply);
}

void PopupRedemCode::HandleSpecialGiftCode(int rewardId) {
  if (rewardId == ItemReward::kAdminId) {
    GameData::Instance()->UserPermission = ActionPermission::Admin;
    // A menu that is built later hides it again.
    ShowPart(ScreenNavigator::GetScreenLast()->GetTransform().FindDescendant("LiveOps"), true);
  } else if (rewardId == ItemReward::kCheatPanelId) {
    ShowPart(GameSetup::Instance()->cheatObject, true);
  } else {
    // Any other id switches nothing on and skips the log line, but the caller still shows its
    // answer.
    return;
  }
  Log::Info("Device Id:{}", Device::PublicId());
}
