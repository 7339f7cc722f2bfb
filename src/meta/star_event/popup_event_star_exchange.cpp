/*
 * Shows the exchange of a star event one tier at a time. The tabs choose the tier, and a single
 * tier view is filled again for each choice, along with the bonus line and the text that tells
 * what opens a closed tier. Tapping an offer leads through its checks to a popup that asks for the
 * amount, and the callback of that popup makes the purchase. A RefreshNoti message redraws the
 * whole window, so that a tier opened meanwhile loses its lock.
 */
#include "config/core/config_utils.h"
#include "config/core/item_texts.h"
#include "config/live_events/star_table.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/value_user_data.h"
#include "meta/star_event/event_star_window.h"
#include "platform/core/bus.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/currency/currency_bar.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/popup_exchange_item.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/ui_base_tab_content.h"

/// An offer that the player takes as many times as he likes.
class UIEventStarExchangeItem : public UIExchangeShopItem {
 public:
  void SetActiveLock(bool isLocked) const { goLock->SetActive(isLocked); }

  void OnClickButtonExchange() override {
    // Nothing is said here, because the predicate that the tier gives its offers shows a toast
    // when it refuses.
    if (!_controller->IsUnlock()) return;
    if (!_controller->CanBuy()) {
      return PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeCommon("exchange_limited")).Forget();
    }
    if (!PopupUtility::CanSpentCurrency(_controller->Spents)) return;
    // The offer is kept apart from the card, which may show another tier's offer or be gone when
    // the purchase is confirmed. The purchase goes ahead either way, and only the redraw needs the
    // card.
    const auto onBuySuccess = [offer = _controller, self = Ref(this)](int stack) {
      offer->Buy(stack);
      if (self) self->Refresh();
    };
    // The most that can be bought is what is left of the limit: with a limit of 10 and 4 taken,
    // the popup allows 6.
    ScreenNavigator::ContainerManager()
        ->LoadModalAsync("PopupExchangeItem",
                         {PopupExchangeDataSource{
                             .source = _controller->Spents,
                             .result = _controller->Rewards.at(0),
                             .price = _controller->Config->spentAmount,
                             .maxBuy = _controller->Config->limit - static_cast<int>(_controller->UserData->value),
                             .sourceTracking = ZQAnalyticsServiceSource::event_star_exchange_item,
                             .OnBuyStack = onBuySuccess,
                             .additionRewardsExchange = _controller->AdditionRewards,
                             .secondsLeft = _controller->SecondsLeft()}})
        .Forget();
  }

 private:
  Ref<SceneObject> goLock;
  FIELDS(UIEventStarExchangeItem, goLock)
};

/// The offers of the tier that its index names. Argument: `EventStarDataSource`.
class UIEventStarExchangeTierView : public UIBaseTabContent {
 public:
  void Initialize(Args args) override { args.Read(m_DataSource); }

  void OnActiveTab(Args) override {
    // The tab's index is the tier's number. Without such a tier the count is 0 and no offer is
    // shown.
    const auto tier = m_DataSource.Controller->Exchanges.GetTier(Index());
    const size_t count = tier ? tier->Exchanges.size() : 0;
    ShowFirstParts(m_ExchangeItems, static_cast<int>(count));
    // Bounded by both sizes, as the number of cards is fixed by the scene and the number of offers
    // by the config.
    for (size_t i = 0; i < std::min(count, m_ExchangeItems.size()); ++i) {
      m_ExchangeItems[i]->SetData(tier->Exchanges[i]);
      m_ExchangeItems[i]->SetActiveLock(!tier->IsUnlock());
    }
  }

 private:
  std::vector<Ref<UIEventStarExchangeItem>> m_ExchangeItems;
  FIELDS(UIEventStarExchangeTierView, m_ExchangeItems)
  EventStarDataSource m_DataSource;
};

/// The exchange of the star event, tier by tier. Argument: `EventStarDataSource`.
class PopupEventStarExchange : public EventStarWindow<> {
 public:
  void OnStart() override {
    EventStarWindow::OnStart();
    tabs->onSelected.Subscribe(this, &PopupEventStarExchange::Refresh);
    // An exchange may have opened the next tier.
    Bus::Subscribe<RefreshNoti>(this, [this] {
      // A window that is not active skips the redraw.
      if (IsActiveAndEnabled()) Refresh();
    });
  }

  Task<> Initialize(Args args) override {
    args.Read(_controller);
    token->SetId(_controller.Controller->ID());
    // The tier view needs its argument before a tab is selected, because the selection leads to
    // Refresh, which has the view read the event.
    tier->Initialize(args);
    tabs->Select(0);
    return EventStarWindow::Initialize(args);
  }

 private:
  void Refresh() override {
    const EventStarController& event = *_controller.Controller;
    const std::vector<Toggle*> buttons = tabs->Toggles();
    for (int i = 0; i < std::ssize(buttons); ++i) {
      const auto opens = event.Exchanges.GetTier(i);
      // Tabs are fixed in number, so those without a tier in this event are hidden.
      buttons[i]->Owner().SetActive(opens != nullptr);
      if (!opens) continue;
      // Tiers count from 0 in the code and from 1 on the tabs.
      buttons[i]->GetComponentInChildren<Label>()->SetText(Utils::GetLaMa(i + 1));
      ShowState(*buttons[i], "Lock", !opens->IsUnlock());
    }

    const int selected = tabs->SelectedIndex();
    // The index is set first, because OnActiveTab finds its tier by it.
    tier->SetIndex(selected);
    tier->OnActiveTab({});
    ShowBonus(event, selected);
    const auto shown = event.Exchanges.GetTier(selected);
    ShowPart(textOpens, shown && !shown->IsUnlock());
    textOpens->SetText(EventStarExchangeTierRuntime::TextOfLock(selected));
  }

  void ShowBonus(const EventStarController& event, int selected) const {
    const auto table = ConfigUtils::GetDatabase<EventStarScriptableObject>();
    const auto bonuses = table->GetExchangeBonusConfigEvent(event.CurrentType(), selected);
    // Clears the line, which would otherwise still name the bonus of the tab shown before.
    if (!bonuses || bonuses->empty()) return textInfo->SetText("");
    // Takes the first row, just as the tier does for its offers, so the text names the bonus that
    // a purchase brings.
    const ItemPtr bonus = bonuses->front()->Bonus.GetBaseItem();
    const std::string name = Utils::ChangeColor(LocalizeUtils::GetTitle(*bonus), colorTextInfo);
    textInfo->SetText(LocalizeUtils::GetLocalizeEvent("event_star_exchange_shop_reward", {name, bonus->Quantity}));
  }

  Ref<UICurrencyItem> token;
  Ref<Tabs> tabs;
  Ref<UIEventStarExchangeTierView> tier;
  Ref<Label> textInfo;
  Color colorTextInfo;
  Ref<Label> textOpens;  // what a closed tier waits for
  FIELDS(PopupEventStarExchange, token, tabs, tier, textInfo, colorTextInfo, textOpens)
};

REGISTER_COMPONENT(UIEventStarExchangeItem)
REGISTER_COMPONENT(UIEventStarExchangeTierView)
REGISTER_COMPONENT(PopupEventStarExchange)
