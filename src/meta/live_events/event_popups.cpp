/*
 * Fills the popups over an event's screen with packs, exchange offers or quests. They redraw
 * through Refresh, which runs when a balance changes for packs and offers, and on a new day or a
 * row's request for quests. The overrides of OnStart and Inject call SeasonalPopup's own first,
 * and the services must be injected before Refresh reads them.
 */
#include "meta/live_events/event_popups.h"

#include "config/shop/products.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "meta/live_events/event_bundles.h"
#include "meta/quests/quest_manager.h"
#include "meta/quests/quest_views.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "ui/framework/widgets/show.h"

namespace {

constexpr float kBetweenRefreshes = 0.2f;

}  // namespace

void EventBundlePopup::Inject(Scope& scope) {
  SeasonalPopup::Inject(scope);
  offers = scope.Resolve<IAPController>();
}

void EventBundlePopup::OnStart() {
  SeasonalPopup::OnStart();
  Bus::Subscribe<ChangeCurrency>(this, [this] {
    if (IsActiveAndEnabled()) Refresh();
  });
}

void EventBundlePopup::Refresh() {
  offers->NewDay();
  const std::vector<EventBundleConfig>& rows = Bundles();
  ShowFirstParts(items, static_cast<int>(rows.size()));
  // Stops at the shorter list: six packs and four cards fill four cards, two packs and four cards
  // fill two.
  for (size_t i = 0; i < std::min(items.size(), rows.size()); ++i) {
    items[i]->SetData(offers->GetBundleRuntime<EventDiceBundleItemController>(rows[i].productId));
  }
}

void EventExchangePopup::OnStart() {
  SeasonalPopup::OnStart();
  Bus::Subscribe<ChangeCurrency>(this, [this] {
    if (IsActiveAndEnabled()) Refresh();
  });
}

Task<> EventExchangePopup::WillPopExit(Args args) {
  // Comes before the base exit, so that an exchange still in its pause after the player's yes is
  // dropped as the popup closes.
  Event().CancelAllCtsExchangeItem();
  return SeasonalPopup::WillPopExit(args);
}

void EventExchangePopup::Refresh() {
  textAmountCurrency->SetText(ToText(PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(currency)));
  const auto& rows = Event().ExchangeItems();
  ShowFirstParts(items, static_cast<int>(rows.size()));
  for (size_t i = 0; i < std::min(items.size(), rows.size()); ++i) items[i]->SetData(rows[i]);
}

void EventQuestPopup::Inject(Scope& scope) {
  SeasonalPopup::Inject(scope);
  quests = scope.Resolve<QuestManager>();
}

void EventQuestPopup::OnStart() {
  SeasonalPopup::OnStart();
  // Each day on which the player is there counts.
  Bus::Subscribe<NewDay>(this, [this] {
    if (IsActiveAndEnabled()) Refresh();
  });
}

Task<> EventQuestPopup::Initialize(Args args) {
  _timeCanRefresh = 0;
  return SeasonalPopup::Initialize(args);
}

void EventQuestPopup::Refresh() {
  _timeCanRefresh = Clock::Time() + kBetweenRefreshes;
  const CategoryQuestRuntime& list = *quests->GetCategoryQuestRuntime(category);
  ListQuest->SetData(list.GetQuestsSort(), this, source);
}

Task<> EventQuestPopup::OnRefresh() {
  // A request that comes too early is dropped, not put off: after a Refresh at 10.0 seconds, the
  // next is heeded from about 10.2.
  if (Clock::Time() >= _timeCanRefresh) Refresh();
  return {};
}
