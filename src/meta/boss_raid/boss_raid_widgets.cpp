/*
 * Draws the raid's screen parts from the mode controller and turns their clicks into fights and
 * claims. The start button pays with tickets first and falls back on an ad. The treasure view
 * claims what is due or previews what comes next, and the season view shows the boss and counts
 * down to the next change. Each part is given its data by Init, Setup or SetData, and must have it
 * before it is clicked. Clicks check the connection first.
 */
#include "meta/boss_raid/boss_raid_widgets.h"

#include <algorithm>

#include "config/core/localize_utils.h"
#include "config/modes/boss_raid_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/run/battle_data.h"
#include "foundation/helpers/number_extensions.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/figures/figure_widgets.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/game_data_access.h"

REGISTER_COMPONENT(UIBossRaidSeasonRankView)
REGISTER_COMPONENT(UIBossRaidButtonStart)
REGISTER_COMPONENT(UIBossRaidTreasurePlayTimeView)
REGISTER_COMPONENT(UIBossRaidSeasonView)

namespace {

constexpr float kAfterCountdown = 1;
constexpr const char* kUnknown = "...";  // without the player's record

}  // namespace

// On false the window around the part is already closing, so the caller must stop there.
bool IsOnlineOrLeaves(const Component& part) {
  if (PopupUtility::ConnectInternet(true, true)) return true;
  ScreenNavigator::ContainerManager()->CloseWindow(part.GetComponentInParent<ScreenWindow>()).Forget();
  return false;
}

// The tier

void UIBossRaidSeasonRankView::SetData(const RankServerUser* rankModels) {
  // A record without a tier hides the view just as a missing record does.
  Owner().SetActive(rankModels && rankModels->Rank);
  if (rankModels && rankModels->Rank) SetView(rankModels->Rank->Rank);
}

void UIBossRaidSeasonRankView::SetView(RankTier rank) {
  Owner().SetActive(true);
  // The icon stays hidden until its sprite has arrived, so the old tier's picture does not stand
  // beside the new name.
  m_RankIconImg->Owner().SetActive(false);
  // The text's key is the tier's name in lower case: Silver gives "rank_silver".
  m_RankNameTxt->SetText(LocalizeUtils::GetLocalizeCommon("rank_" + Strings::ToLower(EnumName(rank))));
  LoadIcon(rank).Forget();
}

Task<> UIBossRaidSeasonRankView::LoadIcon(RankTier rank) {
  // Disabling the view cancels the wait, and the line that shows the icon is then not reached.
  m_RankIconImg->sprite = co_await Utils::GetSpriteAtlasRankingIconSymbol(rank).WithCancellation(DisableToken());
  m_RankIconImg->Owner().SetActive(true);
}

// The start

void UIBossRaidButtonStart::Inject(Scope& scope) {
  battleData = scope.Resolve<BattleData>();
  controller = scope.Resolve<BossRaidModeController>();
  gameData = scope.Resolve<IGameData>();
}

void UIBossRaidButtonStart::OnEnable() {
  // The flag is set on leaving for a battle. Without this the button would stay dead when it is
  // shown again.
  isJoining = false;
  // The subscription ends on disabling, so enabling the button again does not double it.
  Bus::Subscribe<ChangeCurrency>(this, &UIBossRaidButtonStart::RefreshUI).Until(DisableToken());
}

void UIBossRaidButtonStart::Setup(ItemPtr cost, std::shared_ptr<IAdsRuntime> placement, int) {
  costKey = std::move(cost);
  ads = std::move(placement);
  RefreshUI();
}

int64_t UIBossRaidButtonStart::Tickets() const {
  // This needs the cost to be set, which is why RefreshUI returns early without one.
  return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(*costKey);
}

void UIBossRaidButtonStart::RefreshUI() {
  // All faces go off first, so that one from the last state cannot linger.
  for (const auto& face : {m_ButtonKey, m_ButtonAds, m_ButtonUnavailable}) face->SetActive(false);
  if (!costKey) return;
  int64_t left = 0;
  if (Tickets() >= costKey->Quantity) {
    m_ButtonKey->SetActive(true);
    // The number shown belongs to the face: with a cost of 1 and 2 tickets it is 2. With no ticket
    // and 3 ads left, the ad's face shows 3.
    left = Tickets();
  } else if (ads && ads->CanShowAds()) {
    m_ButtonAds->SetActive(true);
    left = ads->GetLeftCount();
  }
  m_ButtonUnavailable->SetActive(left < 1);
  m_DescriptionTxt->Owner().SetActive(left >= 1);
  m_DescriptionTxt->SetText(Format(m_LeftPlayLocalize.Text(), left));
}

void UIBossRaidButtonStart::OnClicked() {
  if (isJoining || !IsOnlineOrLeaves(*this)) return;
  if (Tickets() >= costKey->Quantity) {
    // Joining comes before paying, as it sets `isJoining` at once. A second click then returns at
    // the top and pays nothing.
    OnJoinBattle();
    Utils::SettlePrice({costKey}, ZQAnalyticsServiceSource::bossraid_keyspent);
  } else if (ads && ads->CanShowAds()) {
    // The fight starts from the ad's callback. The button may be gone by then, hence the check of
    // `self`.
    gameData->ShowAds(AdsType::BossRaidKey, [self = Ref(this)] {
      if (self) self->OnJoinBattle();
    });
  } else {
    PopupUtility::ShowToast(m_CommingTomorrowLocalize);
  }
}

void UIBossRaidButtonStart::OnJoinBattle() {
  // Both ways of paying end here, and the first to arrive wins. A late callback of an ad cannot
  // start a second battle.
  if (std::exchange(isJoining, true)) return;
  // The map belongs to the present boss, so the choice follows the half of the season at the time
  // of joining.
  battleData->Config(GameMode::BossRaid, controller->Database->GetEnemyPower(controller->Boss())->mapId, 0);
  Utils::AnalyticsStartGame(*gameData, *battleData);
  PopupUtility::LeaveForBattle().Forget();
}

// The treasure

void UIBossRaidTreasurePlayTimeView::Init(Ref<BossRaidModeController> raid) {
  controller = std::move(raid);
  RefreshUI();
}

void UIBossRaidTreasurePlayTimeView::RefreshUI() {
  const int plays = controller->PlayTimes();
  // A treasure that is due goes before one still to be earned. If there is neither, the view
  // hides.
  configTarget = controller->DueTreasure();
  if (!configTarget) {
    const auto& rows = controller->Database->TreasurePlay;
    // This takes the first row not yet reached, which is the nearest one if the rows ascend. With
    // 4 plays, and rows at 3 (claimed) and 5, it is the second, with 1 play to go.
    const auto next = std::ranges::find_if(rows, [=](const auto& row) { return plays < row.playTimes; });
    if (next != rows.end()) configTarget = &*next;
  }
  Owner().SetActive(configTarget != nullptr);
  if (!configTarget) return;
  const int needed = configTarget->playTimes - plays;
  m_EffectClaimable->SetActive(needed < 1);
  m_DescriptionTxt->SetText(needed < 1 ? m_DescriptionTapToRewardsLocalize.Text()
                                       : Format(m_DescriptionLocalize.Text(), needed));
}

void UIBossRaidTreasurePlayTimeView::OnClicked() {
  if (!IsOnlineOrLeaves(*this) || !configTarget) return;
  // The plays are compared afresh. If they suffice the click claims, otherwise it shows what the
  // treasure will bring.
  if (controller->PlayTimes() >= configTarget->playTimes) return Claim().Forget();
  PopupUtility::ShowListItemToolTip(Utils::ConvertBaseItem(configTarget->rewards), GetTransform().Position()).Forget();
}

Task<> UIBossRaidTreasurePlayTimeView::Claim() {
  // Whoever has given up waiting waits on.
  if (std::exchange(isClaiming, true)) co_return co_await PopupUtility::SetActiveMiniLoading(true);
  // The row is held by itself, because a RefreshUI during the wait may point `configTarget` at
  // another one.
  const BossRaidTreasurePlayConfig& treasure = *configTarget;
  co_await PopupUtility::SetActiveMiniLoading(true);
  // C++ allows no `co_await` inside a handler, so the outcome is noted and the loading sign is
  // taken down after the `try`, for success and failure alike.
  bool isClaimed = false;
  try {
    co_await controller->ClaimBossRaidTreasure(treasure.idPlay);
    isClaimed = true;
  } catch (const std::exception& error) {
    Log::Warning("The raid's treasure could not be claimed: {}", error.what());
  }
  co_await PopupUtility::SetActiveMiniLoading(false);
  // Released on failure too, so that the player can try again.
  isClaiming = false;
  if (!isClaimed) co_return PopupUtility::SomethingWentWrong();
  controller->SaveData();
  if (Ref(this)) RefreshUI();
}

// The season

Task<> UIBossRaidSeasonView::Init(Ref<BossRaidModeController> controller, Ref<IRefresh> refresh) {
  // A newer Init or a disabled view ends this run at the wait below, so an outdated run does not
  // set the countdown.
  const CancelToken token = cts.Renew() | DisableToken();
  const bool isFirstBoss = controller->BossIndex() == 0;
  const std::string boss = controller->Boss();
  // The old countdown must not reach its end and fire its callback while the view is being filled
  // anew.
  m_BossRaidChangeRemainTxt->StopUpdateTimeRemain();
  m_SkeletonEnemy->SetData({boss}).Forget();
  m_BossNameTxt->SetText(LocalizeUtils::GetLocalize("actor", boss + "_name"));
  const auto record = controller->UserServerData();
  // Without a record the damage is unknown, which is not the same as 0.
  m_DailyBossRaidDamageDealTxt->SetText(record ? NumberExtensions::FormatNumber(controller->GetTotalDamageSeason(), 1)
                                               : kUnknown);
  m_Rank->SetData(record && record->UserRankBossRaid ? &*record->UserRankBossRaid : nullptr);
  co_await NextFrame(token);

  using enum TimeRemainFormatType;
  if (controller->IsRestTime()) {
    // The callback is set before the time, so that it is in place even if nothing remains to be
    // counted.
    m_BossRaidChangeRemainTxt->SetEndTimeCallback([this] { AnnounceSeason().Forget(); });
    m_BossRaidChangeRemainTxt->SetTimeRemain(controller->GetTimeRemainRest(), m_BossRemainRestLocalize.Text(),
                                             AutoFull);
    co_return;
  }
  m_BossRaidChangeRemainTxt->SetEndTimeCallback([this, refresh] { RefreshSoon(this, refresh).Forget(); });
  // In the first half the countdown runs to the second boss, in the second half to the rest.
  const LocalizedString& sentence = isFirstBoss ? m_BossRemainChangelocalize : m_BossMantainceComeInLocalize;
  m_BossRaidChangeRemainTxt->SetTimeRemain(controller->TimeRemainBossChange(), sentence.Text(), AutoFull);
}

Task<> UIBossRaidSeasonView::RefreshSoon(Ref<UIBossRaidSeasonView> self, Ref<IRefresh> refresh) {
  // The second's delay lets the clock pass the change, so that the refresh finds the new state and
  // not the last moment of the old one.
  co_await Delay(kAfterCountdown, self->DisableToken());
  if (refresh) co_await refresh->OnRefresh();
}

Task<> UIBossRaidSeasonView::AnnounceSeason() {
  co_await Delay(kAfterCountdown, DisableToken());
  // The window is looked up now and captured, since the answer comes later. It closes when the
  // player confirms, after the popups above it have been told to close.
  PopupUtility::ShowPopupConfirmYesNo(m_BossEndSeasonLocalizeTitle.Text(), m_BossEndSeasonLocalizeDescription.Text(),
                                      [screen = GetComponentInParent<ScreenWindow>()] {
                                        PopupUtility::CloseAll().Forget();
                                        ScreenNavigator::ContainerManager()->CloseWindow(screen).Forget();
                                      });
}
