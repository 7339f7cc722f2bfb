/*
 * Opens and fills the popup about another player, and handles its report and operator buttons.
 * ShowCharacter settles which profile to use and passes it as the popup's first argument.
 * Initialize keeps it in `entry`, decides which buttons show and repaints, and the button handlers
 * later take the user's id from that same `entry`.
 */
#include "meta/leaderboards/popup_leaderboard_character_info.h"

#include "config/core/localize_utils.h"
#include "config/remote/remote_config_service.h"
#include "meta/equipment/worn_slots.h"
#include "meta/heroes/ui_hero_inventory.h"
#include "meta/leaderboards/profile_hero.h"
#include "meta/moderation/operator_service.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"
#include "server/auth/auth_service.h"
#include "server/live_ops/live_ops_service.h"
#include "server/sync/user_models_services.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(PopupLeaderboardCharacterInfo)

namespace {

// Compared with Clock::Time, and counted from the last report that succeeded.
constexpr float kBetweenReports = 5;
constexpr int kFirstKnownUid = 100'001;  // the arena's bots lie below, whom the back end does not know

ItemPtr Shown(const UserEquipmentModels& piece) {
  const ItemPtr item = MakeItem(ItemType::Equipment, 1, KnownEquipment(piece.DbKey, piece.EquipmentType));
  // The piece's rarity travels in the item's `BranchType`, since MakeItem is not given it.
  item->BranchType = static_cast<int>(piece.Rarity);
  return item;
}

}  // namespace

Task<> ShowCharacter(std::shared_ptr<const UserModels> known, Task<ResponsePtr> answer) {
  // A profile in the answer wins over the known one. An answer without one leaves `known` as it
  // was, which is how callers can pass an empty response to skip the request.
  if (const auto latest = ResponseExtensions::GetData<UserModels>(co_await WhileAwaited(answer))) known = latest;
  if (!known) co_return PopupUtility::SomethingWentWrong();
  // Initialize reads argument 0 as a shared pointer to const UserModels, so the type passed here
  // has to stay the same.
  co_await ScreenNavigator::ContainerManager()->LoadModalAsync("PopupLeaderboardCharacterInfo", {known});
}

void PopupLeaderboardCharacterInfo::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  _liveOpsService = scope.Resolve<ILiveOpsService>();
  _remoteConfig = scope.Resolve<IRemoteConfigService>();
  operators = scope.Resolve<OperatorService>();
  player = scope.Resolve<UserModelsServices>();
}

void PopupLeaderboardCharacterInfo::OnStart() {
  BasePopup::OnStart();
  userDisplayUID->Owner().SetActive(false);
  _hackReportBtn->onClick.Subscribe(this, &PopupLeaderboardCharacterInfo::HackReportActionHandler);
  CharacterLiveOps.LiveOpsDetail->AddListener(this, &PopupLeaderboardCharacterInfo::ShowDetails);
  CharacterLiveOps.LiveOpsPreviewData->AddListener(this, &PopupLeaderboardCharacterInfo::ShowPreview);
  // The reason is read at the time of the tap. `entry` is dereferenced without a check here, which
  // relies on Initialize showing the operator controls only when there is one.
  CharacterLiveOps.LiveOpsBanBtn->AddListener(this, [this] {
    operators->BanUser(entry->UserId, CharacterLiveOps.LiveOpsBanReasonField->Text(), "Ban success").Forget();
  });
}

Task<> PopupLeaderboardCharacterInfo::Initialize(Args args) {
  entry = args.GetOr<std::shared_ptr<const UserModels>>(0, nullptr);
  CharacterLiveOps.LiveOps->SetActive(entry && player->IsAdmin());
  const auto canReport = _remoteConfig->GetValue("hack_report_enable");
  // Four conditions must hold: a profile, a UID the back end knows, a remote value that exists,
  // and that value being true. UID 100000 hides the button, 100001 can show it.
  ShowPart(_hackReportBtn, entry && entry->UID >= kFirstKnownUid && canReport && canReport->Boolean());
  // Comes after the button is set up, because Repaint hides it again when the profile is the
  // player's own.
  Repaint(entry);
  return BasePopup::Initialize(args);
}

void PopupLeaderboardCharacterInfo::Repaint(std::shared_ptr<const UserModels> characterInfo) {
  if (!characterInfo) return Log::Error("Failed to repaint leaderboard character info: No data found");
  if (player->UserModels && player->UID() == characterInfo->UID) {
    // The player's own profile replaces the one passed in, as it may be newer. This changes what
    // is painted, not `entry`.
    characterInfo = player->UserModels;
    ShowPart(_hackReportBtn, false);
  }
  const UserModels& user = *characterInfo;
  const UserEquipmentModels* weapon = WornPiece(user, EquipmentType::Weapon);
  // Without a weapon, -1 is looked up as its key.
  heroInventory->SetData(KnownHero(user.Hero.HeroId), static_cast<float>(user.Power.Attack),
                         static_cast<float>(user.Power.Health), user.Hero.HeroLevel, user.Hero.HeroStar,
                         KnownEquipment(weapon ? weapon->DbKey : -1, EquipmentType::Weapon));
  heroInventory->Refresh().Forget();

  for (int index = 0; index < std::ssize(slotEquipments); ++index) {
    // The position in the list is taken as the equipment type, so reordering the slots in the
    // layout would put pieces in the wrong place. A slot with nothing worn is given null.
    const auto slot = static_cast<EquipmentType>(index);
    const UserEquipmentModels* piece = WornPiece(user, slot);
    slotEquipments[index]->SetData(piece ? Shown(*piece) : nullptr,
                                   /*canActiveFX=*/false);
    slotEquipments[index]->Interactable(false);
  }
  userDisplayUID->SetText(user.UserId);
  userDisplayName->SetText(user.Username);
}

// Closes the popup whether or not the check worked. Just the toast depends on the result.
Task<> PopupLeaderboardCharacterInfo::ShowDetails() {
  const bool hasWorked = co_await operators->CheckUserData(entry->UserId).WithCancellation(RentalToken());
  if (hasWorked) PopupUtility::ShowToastMessage("Show details success").Forget();
  Close();
}

// Unlike ShowDetails, this leaves the popup open.
Task<> PopupLeaderboardCharacterInfo::ShowPreview() {
  if (co_await operators->LoadPreviewData(entry->UserId)) {
    PopupUtility::ShowToastMessage("Show preview success").Forget();
  }
}

void PopupLeaderboardCharacterInfo::HackReportActionHandler() { Report().Forget(); }

Task<> PopupLeaderboardCharacterInfo::Report() {
  co_await PopupUtility::SetActiveMiniLoading(true);
  // Starts as true so that a tap during the pause is answered with the success message, although
  // nothing is sent.
  bool hasWorked = true;
  // The test for 0 lets the first report through even when the game clock is still below the
  // pause. After a report at 60, a tap at 63 or at exactly 65 sends nothing, and one at 66 does.
  // Initialize does not reset the time, so the pause also holds if this instance is opened for
  // another player.
  if (lastTimeSent == 0 || Clock::Time() - lastTimeSent > kBetweenReports) {
    try {
      const ResponsePtr reply = co_await _liveOpsService->SendHackReport(
          {.UserReportId = PlayFabAuthService::PlayFabId(), .UserHackId = entry->UserId});
      // A missing reply counts as a failure.
      hasWorked = reply && reply->IsSuccess;
    } catch (const std::exception& error) {
      Log::Warning("The report was not sent: {}", error.what());
      hasWorked = false;
    }
    // A failed report does not start the pause, so it can be tried again at once.
    if (hasWorked) lastTimeSent = Clock::Time();
  }
  if (hasWorked) {
    PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeCommon("report_hack_success")).Forget();
  } else {
    PopupUtility::SomethingWentWrong();
  }
  co_await PopupUtility::SetActiveMiniLoading(false);
}
