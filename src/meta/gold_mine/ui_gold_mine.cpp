/*
 * Draws the tab for one world of the mine and starts runs from it. Refresh rebuilds the whole view
 * from the controller's state. A run is paid for with a ticket, or with an ad when none is held;
 * both ways end in Play, which fills the shared BattleData and leaves for battle. A sweep goes
 * straight to the controller.
 */
#include "meta/gold_mine/ui_gold_mine.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/modes/gold_mine_table.h"
#include "domain/messages/app_messages.h"
#include "domain/rewards/reward_lists.h"
#include "domain/run/battle_data.h"
#include "domain/time/period_begun.h"
#include "meta/gold_mine/event_gold_mine_x2_controller.h"
#include "meta/gold_mine/gold_mine_controller.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/text/format.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "services/analytics/button_click.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/game_data_access.h"

REGISTER_COMPONENT(UIGoldMine)

static constexpr float kAfterMidnight = 0.1f;

void UIGoldMine::Inject(Scope& scope) {
  _controller = scope.Resolve<GoldMineController>();
  rush = scope.Resolve<EventGoldMineX2Controller>();
  gameData = scope.Resolve<IGameData>();
  battleData = scope.Resolve<BattleData>();
}

void UIGoldMine::OnStart() {
  buttonPlay->AddListener(this, &UIGoldMine::OnClickButtonPlay);
  buttonPlayAds->AddListener(this, &UIGoldMine::OnClickButtonAds);
  buttonSweep->AddListener(this, &UIGoldMine::OnClickButtonSweep);
  // Neither arrow redraws the tab here; that is left to the controller's OnRefresh, to which
  // OnEnable subscribes.
  buttonPrev->AddListener(this, [this] { _controller->Prev(); });
  buttonNext->AddListener(this, [this] { _controller->Next(); });
  buttonEventGoldMineX2->onClick.Subscribe(this, &UIGoldMine::OnOpenEventX2);
}

void UIGoldMine::OnEnable() {
  EventTab::OnEnable();
  // Each enabling subscribes anew, so the subscription has to end with the disabling, or Refresh
  // would run several times per signal.
  _controller->OnRefresh.Subscribe(this, &UIGoldMine::Refresh).Until(DisableToken());
  Bus::Subscribe<NewDay>(this, [this] { HandleOnNewDay().Forget(); }).Until(DisableToken());
}

bool UIGoldMine::CanOpen() { return Utils::IsUnlockFeature(EFeature::GoldMine, true); }

Task<TabOpenResult> UIGoldMine::Open() {
  // The base class starts opening first, and its task is returned unawaited, so the tab is already
  // drawn while the opening still runs.
  const Task<TabOpenResult> opened = EventTab::Open();
  ZQAnalyticsService::button_click(ButtonClickCategory::mainmenu_event, ButtonClick::gold_mine, 0);
  Refresh();
  return opened;
}

// Draws at once and again a tenth of a second later, to pick up what changed just after the
// message. Disabling the tab cancels the second pass.
Task<> UIGoldMine::HandleOnNewDay() {
  Refresh();
  co_await Delay(kAfterMidnight, DisableToken());
  Refresh();
}

void UIGoldMine::Refresh() {
  // Comes first, because the tickets and ad state read below must already belong to the new day.
  _controller->CheckAndRefreshNewDay();
  ShowHeroes();
  TimeRemain->SetTimeRefreshInDay();
  const int world = _controller->WorldId;
  textWorld->SetText(Format("{0} {1}", LocalizeUtils::GetLocalizeEvent("world"), world + 1));
  // Worlds count from zero, and the first uncleared one can still be viewed. With 2 of 5 cleared,
  // world 1 shows the arrow and world 2 does not; with all 5 cleared, the second condition stops
  // at world 4.
  ShowPart(buttonNext, world < _controller->ClearedWorlds() && world < _controller->WorldCount() - 1);
  ShowPart(buttonPrev, world > 0);

  const bool isDouble = rush->CanShowButtonInMainMenu();
  ShowPart(buttonEventGoldMineX2, isDouble);
  ShowParts(goX2Active, isDouble);

  ItemList prizes;
  // The preview takes its prizes from the wheel of a single room, not from the whole world.
  const auto* wheel = ConfigUtils::GetDatabase<GoldMineScriptableObject>()->GetGoldMineLuckyWheel(
      world, GoldMineScriptableObject::kLastSweptRoom);
  for (const BaseItemRate& prize : wheel->itemRates) prizes.push_back(prize.reward.GetBaseItem()->Clone());
  ShowPossibleRewards(*ListBaseItem, Utils::CombineBaseItem(prizes));

  const int64_t held = _controller->Tickets();
  const int limit = _controller->TicketLimit();
  // The casts avoid integer division, and the clamp covers more tickets than the limit: 7 of 5
  // gives 1.4 and fills the bar to 1, while the text still says 7.
  progressionLimit->SetValue(std::clamp(float(held) / float(limit), 0.0f, 1.0f));
  textLimit->SetText(LocalizeUtils::GetLocalizeCommon("limit", {held, limit}));

  const bool hasTicket = held > 0;
  // The ad button replaces the play button only when no ticket is held and an ad is available.
  // With neither, the play button stays visible but inactive.
  const bool playsForAd = !hasTicket && _controller->CanShowAds();
  ShowPart(textSweep, _controller->CanSweep());
  textSweep->SetText(LocalizeUtils::GetLocalizeEvent("sweep_gold_mine_world", {_controller->ClearedWorlds()}));
  buttonSweep->SetActiveButton(_controller->CanSweep() && hasTicket, true);
  buttonPlay->SetActiveButton(hasTicket, true);
  ShowPart(buttonPlayAds, playsForAd);
  ShowPart(buttonPlay, !playsForAd);
}

void UIGoldMine::OnClickButtonPlay() {
  // Payment comes last, so a locked hero or a missing connection costs no ticket.
  if (!PopupUtility::IsUnlockHero(_heroId) || !PopupUtility::ConnectInternet(true, true)) return;
  if (!PopupUtility::Pay(_controller->SpentTicket, ZQAnalyticsServiceSource::gold_mine_play)) return;
  Play();
}

void UIGoldMine::OnClickButtonAds() {
  // A ticket may have arrived since the button was drawn; it is then used instead of an ad.
  if (_controller->Tickets() > 0) return OnClickButtonPlay();
  // The hero in view goes, or nobody.
  if (!PopupUtility::IsUnlockHero(_heroId)) return;
  gameData->ShowAds(AdsType::GoldMine, [self = Ref(this), day = PeriodBegun()] {
    if (!self) return;
    // The day is noted when the ad is requested. If it ends before the callback, the ad is not
    // reported to the controller, but the player still gets the run.
    if (!day.IsOver()) self->_controller->ShowAds();
    self->Play();
    self->_controller->SaveData();
  });
}

void UIGoldMine::OnClickButtonSweep() {
  if (!PopupUtility::ConnectInternet(true, true)) return;
  _controller->Sweep();
}

void UIGoldMine::Play() {
  // A run begins in room 0 of the world in view. This must precede the next two calls, since the
  // analytics and the battle work from this data.
  battleData->Config(GameMode::GoldMine, _controller->WorldId, 0);
  Utils::AnalyticsStartGame(*gameData, *battleData);
  PopupUtility::LeaveForBattle().Forget();
}

void UIGoldMine::OnOpenEventX2() {
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupEventGoldMineX2").Forget();
}
