/*
 * Runs the start screen of the boss raid: it hides what depends on the season, loads the season,
 * and then fills in the boss, the start button, the treasure and the ladder. Opening, a new day
 * and a refresh all come through RefreshUI, which checks the connection and runs Fill, and that
 * ends in RefreshRanking. The ladder in `data` is shared between them: when it is empty,
 * RefreshRanking asks for another, and a sweep replaces it. Much of the code reads the
 * controller's ConfigData, so Fill has to load that first.
 */
#include "meta/boss_raid/screen_event_boss_raid.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/modes/boss_raid_table.h"
#include "config/quests/quest_types.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "foundation/helpers/number_extensions.h"
#include "foundation/logging/debug.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "meta/boss_raid/boss_raid_widgets.h"
#include "meta/leaderboards/leaderboard_data.h"
#include "meta/leaderboards/ranking_rows.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/reward_popups.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/fill_or_close.h"

REGISTER_COMPONENT(ScreenEventBossRaid)

namespace {

constexpr int kShownPlaces = 5;
constexpr float kMostSecondsForRanks = 7;

// Lets a go-to of the type BossRaid open this screen. The board is passed on as the screen's
// argument, which Initialize reads into `data`.
const GotoTargets kBossRaid{{.type = GotoType::BossRaid, .open = [](int, Arg board) {
                               return ScreenNavigator::ContainerManager()->LoadScreenAsync("ScreenEventBossRaid",
                                                                                           {board});
                             }}};

}  // namespace

void ScreenEventBossRaid::Inject(Scope& scope) {
  BaseMenu::Inject(scope);
  controller = scope.Resolve<BossRaidModeController>();
  users = scope.Resolve<UserModelsServices>();
}

void ScreenEventBossRaid::OnStart() {
  BaseMenu::OnStart();
  m_ButtonRecords->onClick.Subscribe(this, &ScreenEventBossRaid::RecordsButtonBossRaidHandler);
  m_ButtonRank->onClick.Subscribe(this, &ScreenEventBossRaid::RankButtonBossRaidHandler);
  m_ButtonSkip->onClick.Subscribe(this, &ScreenEventBossRaid::SkipButtonBossRaidHandler);
  Bus::Subscribe<ChangeCurrency>(this, &ScreenEventBossRaid::SetupStart);
}

void ScreenEventBossRaid::OnEnable() {
  BaseMenu::OnEnable();
  // Bound to the time the screen is enabled, because OnEnable subscribes again the next time, and
  // one new day would then start several refreshes.
  Bus::Subscribe<NewDay>(this, [this] { RefreshUI().Forget(); }).Until(DisableToken());
}

Task<> ScreenEventBossRaid::Initialize(Args args) {
  data = args.GetOr<Board>(0, nullptr);
  // Until the back end has answered.
  for (const Ref<Button>& button : {m_ButtonRecords, m_ButtonRank, m_ButtonSkip}) ShowPart(button, false);
  ShowPart(m_RankView, false);
  ShowPart(m_NoRanking, false);
  ShowParts(m_Facts, false);
  // Not awaited, so the screen can open while the season loads. The parts hidden above stay hidden
  // until Fill reaches them.
  RefreshUI().Forget();
  return BaseMenu::Initialize(args);
}

Task<> ScreenEventBossRaid::OnRefresh() {
  co_await PopupUtility::SetActiveMiniLoading(false);
  co_await RefreshUI();
}

void ScreenEventBossRaid::EnterByPopupAction() {
  BaseMenu::EnterByPopupAction();
  OnRefresh().Forget();
}

void ScreenEventBossRaid::SetupStart() {
  // A currency change can arrive before Fill has loaded the seasons, and until then there is no
  // season to give the button.
  if (controller->ConfigData)
    m_ButtonStart->Setup(controller->GetCostPlay(), controller->GetAdsCostPlay(), controller->Season());
}

Task<> ScreenEventBossRaid::RefreshUI() {
  if (!IsOnlineOrLeaves(*this)) co_return;
  co_await FillOrClose(this, Fill());
}

Task<> ScreenEventBossRaid::Fill() {
  const bool canSkip = controller->CanSkip();
  // After a raid that was started without this screen, or a restart, the seasons are still to be loaded.
  if (!controller->ConfigData) co_await controller->Initialize();
  // Throws if Initialize has left no configuration, so the fill ends here before it shows any
  // facts, and the code below can rely on having one.
  controller->ConfigData.value().Refresh();
  if (controller->IsConnected()) co_await WhileLoading(controller->CalculateSeason());
  ShowParts(m_Facts, true);
  m_SeasonView->Init(controller, this).Forget();
  SetupStart();
  m_ButtonRecords->Owner().SetActive(controller->IsConnected() && controller->PlayTimes() > 0);
  m_TreasurePlayView->Init(controller);
  // What the player has done this season is not known without the record.
  if (!controller->IsConnected()) ShowPart(m_TreasurePlayView, false);
  const bool isResting = controller->IsRestTime();
  ShowPart(m_ButtonStart, !isResting);
  m_Resting->SetActive(isResting);
  ShowPart(m_ButtonSkip, canSkip && !isResting);
  // Comes last because it may wait for the back end. The rest of the screen is usable by then.
  co_await RefreshRanking();
}

Task<> ScreenEventBossRaid::RefreshRanking() {
  // A ladder handed in or kept from an earlier season is dropped: with one of season 4 while
  // season 5 runs, `data` becomes null and the next condition asks for a new one.
  if (data && data->Leaderboard.SeasonId != controller->ConfigData->GetSeasonCurrent()) data = nullptr;
  if (!data && controller->IsConnected()) {
    data = co_await WhileLoading(
        WithTimeout(controller->RequestRank(kShownPlaces), kMostSecondsForRanks, TimeKind::Scaled));
  }
  // A ladder without members is not shown, but it stays in `data`, so a later refresh in the same
  // season does not ask for it again.
  const bool isShown = data && !data->Leaderboard.Members.empty();
  ShowPart(m_RankView, isShown);
  ShowPart(m_ButtonRank, isShown);
  ShowPart(m_NoRanking, !isShown);
  // Whoever has raided is in the ranking already, so it must have failed to load.
  const bool hasFailed = !controller->IsConnected() || controller->PlayTimes() > 0;
  hasFailed ? m_NoRanking->SetKey({"settings", "failed_to_get_leaderboard_data"})
            : m_NoRanking->SetKey({"hub_windows", "raid_no_ranking"});
  if (!isShown) co_return;

  const auto record = controller->UserServerData();
  // Without a record the player's entry is looked up under -1 and the tier falls back to Silver.
  m_RankView->Refresh(data->Leaderboard, data->Leaderboard.EntryOf(record ? record->UID : -1),
                      record ? record->RankCurrent() : RankTier::Silver, data->Users);
}

void ScreenEventBossRaid::RecordsButtonBossRaidHandler() {
  if (!IsOnlineOrLeaves(*this)) return;
  const auto record = controller->UserServerData();
  // There may be no record, or a record without a history. Both open the popup with an empty list.
  const auto fights = record ? record->UserHistoryBattle.value_or(BossRaidRecordUserData()) : BossRaidRecordUserData();
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupBossRaidRecords", {fights}).Forget();
}

void ScreenEventBossRaid::RankButtonBossRaidHandler() {
  // The popup is built from the loaded ladder, so without one the press does nothing.
  if (!IsOnlineOrLeaves(*this) || !data) return;
  const auto record = controller->UserServerData();
  LeaderboardScoreModel own;
  own.UID = users->UID();
  own.UserId = users->UserId();
  own.Score = controller->GetTotalDamageSeason();
  // The player's own entry is made from what the client knows, the season's total damage, and
  // carries no place.
  own.Rank = LeaderboardData::kUnranked;
  const RankTier tier = record ? record->RankCurrent() : RankTier::Silver;
  ScreenNavigator::ContainerManager()
      ->LoadModalAsync("PopupBossRaidLeaderboard", {LeaderboardData::Of(*data, own, GameMode::BossRaid, tier)})
      .Forget();
}

void ScreenEventBossRaid::SkipButtonBossRaidHandler() {
  if (!IsOnlineOrLeaves(*this) || !controller->CanSkip() || !PopupUtility::CanSpentCurrency(controller->GetCostPlay()))
    return;
  const auto record = controller->UserServerData();
  const auto fights =
      record ? record->UserHistoryBattle.value_or(BossRaidRecordUserData()).Records : std::vector<BattleRecordItem>();
  // Needed before the search below, which dereferences its result and so must have at least one
  // fight.
  if (fights.empty()) return PopupUtility::ShowToast(m_YouNeedCompleteABattleBefore);
  // Of equals the later.
  const BattleRecordItem best =
      *std::ranges::max_element(fights.rbegin(), fights.rend(), {}, &BattleRecordItem::PlayerDamageDeal);

  PopupConfirmRewardData popup;
  popup.desc = Format(m_SkipSuccess.Text(), NumberExtensions::FormatNumber(best.PlayerDamageDeal, 1));
  popup.rewards = controller->SweepRewards(best);
  // Runs after this method has returned, so it holds the fight by value, and the season as it was
  // when the sweep was offered. The screen itself may be gone by then, hence the test of `self`.
  popup.callbackClose = [self = Ref(this), best, season = controller->ConfigData->SeasonId] {
    if (!self) return;
    // A fight of a season that is over has no place in the next one's ladder.
    const bool isOver = self->controller->ConfigData->CalculateArenaSeasonCurrent() != season;
    // The popup can stay open across a change. Offered in season 7 and closed in season 8, the
    // sweep is dropped with the end-of-season message; closed in season 7 while the raid rests, it
    // is dropped with the resting message.
    if (!isOver && !self->controller->IsRestTime()) return self->Sweep(best).Forget();
    PopupUtility::ShowToast({"common", isOver ? "bossraid_end_season_desc" : "bossraid_resting_time"});
  };
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupConfirmReward", {popup}).Forget();
}

Task<> ScreenEventBossRaid::Sweep(BattleRecordItem best) {
  // Emptied before the request, so that if it fails the refresh below finds no ladder and asks for
  // a new one instead of showing the old.
  data = nullptr;
  // `best` is a copy, so the fight in the history keeps its own time while the repeated one counts
  // as fought now.
  best.Time = TimeManager::Instance().Now();
  try {
    data = co_await WhileLoading(controller->SweepBossRaidUserData(best));
    if (data) data->Leaderboard.SortMembers();
  } catch (const std::exception& error) {
    Debug::Log(error.what());
  }
  RefreshUI().Forget();
  // Reached after a failed request too, because the error is caught above. The refresh has been
  // started by then but need not have finished.
  controller->SaveData();
}
