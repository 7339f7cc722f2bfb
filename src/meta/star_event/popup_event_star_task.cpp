/*
 * Fills a popup with the daily quests of one star event and a scroller of bonus rewards.
 * Initialize takes the controller from the arguments, and the lookup in DailyQuests depends on it
 * from then on. OnStart wires two signals: tab presses, which go to analytics, and NewDay, which
 * leads through OnRefresh back to the same lookup.
 */
#include "config/core/config_utils.h"
#include "config/live_events/star_table.h"
#include "domain/messages/app_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "meta/quests/quest_manager.h"
#include "meta/quests/quest_views.h"
#include "meta/star_event/event_star_window.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "platform/ui/toggle.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "services/analytics/button_click.h"
#include "ui/framework/items/item_lists.h"

/// The daily quests of the star event, and what brings stardust. Argument: `EventStarDataSource`.
class PopupEventStarTask : public EventStarWindow<>, public IRefresh {
 public:
  void Inject(Scope& scope) override {
    EventStarWindow::Inject(scope);
    quests = scope.Resolve<QuestManager>();
  }

  void OnStart() override {
    EventStarWindow::OnStart();
    // A press puts the scroller back at position 0, so the offset of one tab does not carry over
    // to another. Index 0 is reported as the daily quests, other indexes as the season quests.
    _tabSystem->onPressed.Subscribe(this, [this](int index) {
      _scroller->scrollRect->SetScrollPosition(0);
      const char* report = index == 0 ? ButtonClick::daily_quest : ButtonClick::season_quest;
      ZQAnalyticsService::button_click(ButtonClickCategory::event_star, report, 0);
    });
    // An inactive popup skips the message; Initialize looks the quests up again when it runs.
    Bus::Subscribe<NewDay>(this, [this] {
      if (IsActiveAndEnabled()) OnRefresh().Forget();
    });
  }

  Task<> Initialize(Args args) override {
    args.Read(_controller);
    const EventStarController& event = *_controller.Controller;
    // The day's points may be older than the player's way into the event.
    quests->ReachDailyQuestPoint(
        static_cast<int>(PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::DailyQuestPoint)));
    ListQuest->SetData(DailyQuests(), this,
                       Format(ZQAnalyticsServiceSource::event_star, EnumSnakeName(event.CurrentType())));
    // The row filler holds its own copy of the event's ID, so it does not lean on the local
    // reference when a row is filled later.
    _scroller->Show<UIRewardEnhancedScrollerCell>(
        ConfigUtils::GetDatabase<EventStarScriptableObject>()->BonusRewardItems,
        [id = event.ID()](UIRewardEnhancedScrollerCell& row, const EventStarBonusRewardType& bonus) {
          row.SetData(MakeItem(bonus.Reward.itemType, bonus.Reward.quantity, id), bonus.Localize.Text());
        });
    return EventStarWindow::Initialize(args);
  }

  Task<> OnRefresh() override {
    ListQuest->UpdateQuest(DailyQuests());
    return {};
  }

 private:
  // Asks the manager anew on each call and stores nothing, so a refresh after the day changes
  // works from the manager's present list.
  std::vector<QuestPtr> DailyQuests() const {
    return quests->GetCategoryQuestRuntime(QuestCategoryType::EventStarDaily, _controller.Controller->ID())
        ->GetQuestsSort();
  }

  Ref<Tabs> _tabSystem;
  Ref<UIBaseListQuest> ListQuest;
  Ref<PageList> _scroller;
  FIELDS(PopupEventStarTask, _tabSystem, ListQuest, _scroller)
  Ref<QuestManager> quests;
};

REGISTER_COMPONENT(PopupEventStarTask)
