/*
 * Ties the star event into the menu: a popup announces it, a button leads to its screen, the
 * feature passes the menu's moments on to the controllers, and badge rules tell when something can
 * be claimed or bought. All of these ask the shared collection which event runs at the moment they
 * need it, and do without when there is none. Popup and button both end in OpenScreen, which hands
 * the controller to the screen as its argument.
 */
#include "config/core/config_constants.h"
#include "domain/player/player_data.h"
#include "domain/records/event_star_record.h"
#include "meta/game_data/game_data.h"
#include "meta/live_events/season_event_button.h"
#include "meta/menu_feature.h"
#include "meta/notifications/notify_item.h"
#include "meta/quests/quest_manager.h"
#include "meta/shop/iap_controller.h"
#include "meta/star_event/event_star_controller.h"
#include "meta/star_event/event_star_pack.h"
#include "meta/star_event/event_star_window.h"
#include "platform/core/scope.h"
#include "platform/scene/transform.h"
#include "platform/text/format.h"
#include "server/title/server_manager.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "services/analytics/button_click.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/ui_base_tab_content.h"

namespace {

void OpenScreen(const std::shared_ptr<EventStarController>& event) {
  ZQAnalyticsService::button_click(ButtonClickCategory::main_menu, ButtonClick::event_star, 0);
  ScreenNavigator::ContainerManager()->LoadScreenAsync("ScreenEventStar", {EventStarDataSource{event}}).Forget();
}

}  // namespace

/// Tells once a day that a star event runs.
class NotifyPopupEventStar : public Object, public INotifyPopup {
 public:
  void Inject(Scope& scope) override { events = scope.Resolve<EventStarControllerCollection>(); }
  int Priority() const override { return ConfigConstants::PriorityShowPopupEventStar; }

  Task<> Action() override {
    const auto event = events->IsInEvent();
    if (!event || !PopupUtility::ConnectInternet(false) || !Utils::IsUnlockFeature(EFeature::EventStar)) co_return;
    auto& record = PlayerData::Manager().EventStarRoammingData;
    // The record remembers which kind of event was announced, so a notice queued again ends here.
    if (record->IsOpenEvent(event->CurrentType())) co_return;
    ZQAnalyticsService::product_show(ZQAnalyticsServiceSource::ProductShowTypeAutoShow, ButtonClick::event_star,
                                     ToText(event->TimeRemain()));
    // The record is marked only if the popup reports success. Otherwise the event counts as not
    // announced, and the next queued notice tries again.
    if (co_await ShowPopupUntilClosed("PopupOpenEventStar", {EventStarDataSource{event}})) {
      record->OpenEvent(event->CurrentType());
    }
  }

 private:
  Ref<EventStarControllerCollection> events;
};

/// Its popup. Argument: `EventStarDataSource`.
class PopupOpenEventStar : public EventStarWindow<> {
 public:
  void OnStart() override {
    EventStarWindow::OnStart();
    goNow->AddListener(this, &PopupOpenEventStar::GoNowListener);
  }

  Task<> Initialize(Args args) override {
    // The argument is read before all else, because SecondsLeft and the loop below go through the
    // controller in it.
    args.Read(_controller);
    uiTimeRemain->SetTimeEndIn(SecondsLeft(), true, UITimeRemain::FormatType::Auto);
    ItemList prizes;
    // Claimed milestones are included, so the list shows what the whole ladder pays and not what
    // is left of it.
    for (const auto& quest : _controller.Controller->MainQuest.MainQuests) {
      std::ranges::copy(quest->GetRewards(), std::back_inserter(prizes));
    }
    items->SetData(BaseItemExtensions::CombineBaseItem(prizes));
    return EventStarWindow::Initialize(args);
  }

 private:
  void GoNowListener() {
    // The event is captured by itself, so the callback does not need the popup once it has closed.
    // The connection is tested only then, right before the screen loads.
    Close([event = _controller.Controller] {
      if (PopupUtility::ConnectInternet()) OpenScreen(event);
    });
  }

  Ref<UITimeRemain> uiTimeRemain;
  Ref<BaseButton> goNow;
  Ref<UIListBaseItem> items;  // all that the milestones pay
  FIELDS(PopupOpenEventStar, uiTimeRemain, goNow, items)
};

/// The star event in the menu.
class EventStarFeature : public MenuFeature {
 public:
  void Inject(Scope& scope) override {
    // The base goes first, because the hook below takes the collection from gameData, which this
    // class does not declare itself.
    MenuFeature::Inject(scope);
    // The hook keeps the collection and not an event, so it goes on working after the controllers
    // have been made anew.
    scope.Resolve<IAPController>()->hasFreeStarPack = [events = gameData->EventStar] {
      const auto event = events->IsInEvent();
      return event && std::ranges::any_of(event->Packs, [](const auto& pack) {
               const RewardType payment = pack->Config.rewardType;
               // A pack paid for by watching an ad counts as free here, but only while it can
               // still be taken.
               return (payment == RewardType::Free || payment == RewardType::Ads) && pack->CanBuy();
             });
    };
  }
  // The controllers are made anew whether or not this is forced.
  void Initialize(bool force) override { gameData->EventStar->Init(); }
  void NewDay() override {
    gameData->questManager->SetTriggerEventStar();
    gameData->EventStar->NewDay();
  }
  void OnAccountLevel(const OnAccountChangeLevel&) override { gameData->EventStar->ReInit(); }
  // Queued without asking for an event, since the popup's Action tests that itself and ends
  // quietly when none runs.
  void OnMenuShown() override { QueueNotify<NotifyPopupEventStar>(); }
  void OnLevelInMenu() override {
    if (gameData->EventStar->IsInEvent()) QueueNotify<NotifyPopupEventStar>();
  }
};

/// The way in to the event that runs.
class EventStarButton : public BaseButtonExtendAction {
 public:
  void Inject(Scope& scope) override { events = scope.Resolve<EventStarControllerCollection>(); }
  void OnClicked() override {
    // The feature lock is tested first, so a locked feature never gets as far as the connection
    // test.
    if (!Utils::IsUnlockFeature(EFeature::EventStar, true) || !PopupUtility::ConnectInternet()) return;
    // The event can end while the button is still on screen, and then the click does nothing.
    if (const auto event = events->IsInEvent()) OpenScreen(event);
  }

 private:
  Ref<EventStarControllerCollection> events;
};

/// Shows that button only while an event runs.
class EventStarGroupButtonView : public Component, public IRefresh {
 public:
  void Inject(Scope& scope) override { events = scope.Resolve<EventStarControllerCollection>(); }

  Task<> OnRefresh() override {
    SceneObject& entry = startButton->GetTransform().Parent()->Owner();
    // Hidden first and shown again only at the end, so every early return below leaves the entry
    // hidden. It is the button's parent that is switched, and so the whole group with it.
    entry.SetActive(false);
    if (!PopupUtility::ConnectInternet(false)) return {};
    if (!ServerManager::Instance()->EventStar.IsLoadSucced()) {
      Log::Info("Event Star Not Load Successs");
      return {};
    }
    // The controllers are brought up to date before the question which event runs, and only once
    // the schedule has loaded.
    events->ReInit();
    const auto event = events->IsInEvent();
    if (!event || !Utils::IsUnlockFeature(EFeature::EventStar)) {
      Log::Info("Event Star Not In Start Date");
      return {};
    }
    entry.SetActive(true);
    // Renewing the source ends the countdown of the previous refresh, and the disable token ends
    // it when this component is switched off. Without them each refresh would add another
    // countdown to those already waiting.
    ShowTimeLeft(startButton, Ref<IRefresh>(this), event->TimeRemain(), waiting.Renew() | DisableToken()).Forget();
    return {};
  }

 private:
  Ref<EventStarButton> startButton;
  FIELDS(EventStarGroupButtonView, startButton)
  Ref<EventStarControllerCollection> events;
  CancelSource waiting;
};

REGISTER_TYPE(EventStarFeature)
REGISTER_COMPONENT(PopupOpenEventStar)
REGISTER_COMPONENT(EventStarButton)
REGISTER_COMPONENT(EventStarGroupButtonView)

namespace {

/// The test of the event that runs.
auto WhileRunning(bool (*test)(const EventStarController&, const UINoti&)) {
  // The event is looked up at each test, because the controllers may have been replaced since the
  // rule was made. Without an event the badge stays off. The test is a plain function pointer, so
  // the lambdas given to it must not capture anything.
  return [test](const UINoti& badge) {
    const auto event = badge.Service<EventStarControllerCollection>()->IsInEvent();
    return event && test(*event, badge);
  };
}

const BadgeRules kBadges{
    {NotiType::Event1_Mission, EFeature::EventStar,
     WhileRunning([](const EventStarController& event, const UINoti&) { return event.MainQuest.CanClaimMainQuest(); })},
    {NotiType::Event1_Task, EFeature::EventStar,
     WhileRunning([](const EventStarController& event, const UINoti& badge) {
       // The daily quests are kept by the quest manager under the event's id, so it is asked
       // instead of the controller.
       return badge.Service<QuestManager>()
           ->GetCategoryQuestRuntime(QuestCategoryType::EventStarDaily, event.ID())
           ->CanClaim();
     })},
    // With an id it is about one tier, counted from 1.
    {NotiType::Event1_Exchange, EFeature::EventStar,
     WhileRunning([](const EventStarController& event, const UINoti& badge) {
       // Id 0 stands for the whole exchange, id 1 for the tier at index 0 and id 3 for the one at
       // index 2. An id past the last tier finds no tier and gives false.
       return badge.id == 0 ? event.Exchanges.CanExchange() : event.Exchanges.CanExchange(badge.id - 1);
     })},
};

}  // namespace
