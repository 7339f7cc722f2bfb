/*
 * Runs the hub's tabs, keeping the button bar and the page manager in step. Initialize takes the
 * wanted tab, builds the tab list and, if the weekly schedule is missing, loads it in the
 * background. A click goes through HandleTabClick to the page manager, whose change signal comes
 * back to OnTabChanged and moves the mark on the bar. SetupTab runs again when the screen is
 * uncovered after its day has ended.
 */
#include "meta/events_hub/screen_event.h"

#include <array>

#include "platform/core/wait.h"
#include "platform/ui/button.h"
#include "server/title/server_manager.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/tabs/tab_bar.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(ScreenEvent)

namespace {

constexpr float kBetweenAttempts = 3;

const GotoTargets kEvents{{.type = GotoType::Event,
                           .feature = EFeature::WeeklyEvent,
                           .online = true,
                           .overMenu = true,
                           .open = [](int tab, Arg) -> Task<> {
                             // The tab travels as the first argument, where Initialize reads it;
                             // without one it takes tab 0.
                             co_await ScreenNavigator::ContainerManager()->LoadScreenAsync("ScreenEvent", {tab});
                           }}};

}  // namespace

void ScreenEvent::OnCreate() {
  BaseMenu::OnCreate();
  buttonCalendar->onClick.Subscribe(this, &ScreenEvent::HandleOnClickButtonCalendar);
  pages->Initialize();
  pages->TabChangedSubject.Subscribe(
      this, [this](const std::pair<TabComponent, TabComponent>& change) { OnTabChanged(change.second); });
}

Task<> ScreenEvent::Initialize(Args args) {
  indexTab = args.GetOr<int>(0, 0);
  SetupTab();
  // Not awaited, so the screen opens at once and the open tab is reloaded when the schedule
  // arrives.
  if (!ServerManager::Instance()->WeeklyEvent.IsLoadedEventConfig()) ReloadWithSchedules().Forget();
  return BaseMenu::Initialize(args);
}

Task<> ScreenEvent::ReloadWithSchedules() {
  // Both must hold at once: the load has succeeded and the screen is active. If it succeeds while
  // the screen is inactive, the loop waits three seconds and loads again.
  while (!(co_await ServerManager::Instance()->WeeklyEvent.LoadData())->IsSuccess || !Owner().IsActive()) {
    co_await Delay(kBetweenAttempts, RentalToken());
  }
  pages->Reload(pages->OpenTab());
}

Task<> ScreenEvent::WillPopEnter(Args args) {
  if (shownDay.IsOver()) {
    // The open tab is read first, because SetupTab opens indexTab, which may still be the tab from
    // the start.
    indexTab = pages->OpenTab();
    SetupTab();
  }
  return BaseMenu::WillPopEnter(std::move(args));
}

void ScreenEvent::SetupTab() {
  shownDay = PeriodBegun();
  ShowLocks();
  _goTabs.clear();
  for (const Ref<TabContent>& page : {WeeklyEvents, GoldMine, Survival, menuArena}) {
    if (!page) continue;
    // Every page starts hidden, so only the one opened below is seen.
    page->SetActive(false);
    _goTabs.push_back({.Content = page});
  }
  pages->tabComponents = _goTabs;
  // With four tabs, an index of 5 or -1 falls back to tab 0, and so does a tab that cannot open
  // yet.
  if (indexTab < 0 || indexTab >= std::ssize(_goTabs) || !_goTabs[indexTab].Content->CanOpen()) indexTab = 0;
  // The screen may come back to the tab on which it was closed.
  pages->OpenTab() == indexTab ? pages->Reload(indexTab) : pages->SetTab(_goTabs[indexTab]);
}

void ScreenEvent::ShowLocks() {
  constexpr std::array kFeatures{EFeature::WeeklyEvent, EFeature::GoldMine, EFeature::EventSurvival, EFeature::Arena};
  // A copy, because canClick itself must stay as configured: onClick below needs it to tell a tab
  // that is not offered from one that is merely locked.
  std::vector<bool> isOpen = canClick;
  for (size_t i = 0; i < std::min(isOpen.size(), kFeatures.size()); ++i) {
    isOpen[i] = isOpen[i] && Utils::IsUnlockFeature(kFeatures[i]);
    ShowState(*ListButtonTab->GetButton(static_cast<int>(i)), "Lock", !isOpen[i]);
  }
  // A closed tab tells when it opens.
  const auto onClick = [this](int index) {
    // Only a tab switched off in canClick gives the toast. One whose feature is locked still goes
    // to HandleTabClick, where CanOpen decides.
    canClick[index] ? HandleTabClick(index) : PopupUtility::ShowToastCommingSoon();
  };
  ListButtonTab->Init(indexTab, isOpen, onClick, onClick);
}

void ScreenEvent::HandleTabClick(int index) {
  if (_goTabs[index].Content->CanOpen()) return pages->SetTab(_goTabs[index]);
  // The page did not change, so the bar is set back to the tab that is still open.
  ListButtonTab->SetData(pages->OpenTab());
}

void ScreenEvent::OnTabChanged(const TabComponent& current) {
  // The first tab has failed to open, and none came before it.
  if (!current.Content) return pages->SetTab(_goTabs.front());
  // Taken from the page manager and not from the click, so tabs opened by SetupTab are marked too.
  ListButtonTab->SetData(pages->OpenTab());
}

void ScreenEvent::HandleOnClickButtonCalendar() {
  ZQAnalyticsService::button_click(ButtonClickCategory::mainmenu_event, ButtonClick::event_calendar, 0);
  ScreenNavigator::ContainerManager()->LoadScreenAsync("ScreenWeeklyCalendar").Forget();
}
