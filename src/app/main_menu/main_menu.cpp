/*
 * Drives the main menu through its visits. Initialize makes the first refresh, and OnEnable makes
 * one on each later return; both go through Refresh, which tells the features, the feature buttons
 * and the refreshable children. Once the entry animation ends, OnAnimatedFinished clears the
 * arriving state and queues the visit's announcements. Messages about purchases, reloads, a new
 * day or another world lead back to Refresh while the menu lives.
 */
#include "app/main_menu/main_menu.h"

#include "app/main_menu/tutorial_items.h"
#include "config/remote/remote_config_service.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "meta/game_data/game_data.h"
#include "meta/menu_feature.h"
#include "meta/notifications/news_items.h"
#include "meta/unlocks/unlock_function_service.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/playtest.h"
#include "platform/ui/button.h"
#include "ui/framework/figures/hero_figure.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/tutorials/feature_tutorials.h"
#include "ui/framework/tutorials/tutorial_step.h"
#include "ui/framework/windows/base_popup.h"
#include "ui/framework/windows/ui_base_tab_content.h"

namespace {

constexpr float kEntryLockSeconds = 1.5f;
constexpr float kNewDayDelay = 0.2f;

}  // namespace

void MainMenu::Inject(Scope& scope) {
  BaseMenu::Inject(scope);
  root = scope.Resolve<GameData>();
  ConfigService = scope.Resolve<IRemoteConfigService>();
  feature = scope.Resolve<UnlockFunctionService>();
  sTutorial = scope.Resolve<IFeatureTutorialService>();
}

Task<> MainMenu::Initialize(Args args) {
  QueueNotify<NotifyNewVersion>(ConfigService);
  // OnEnable leaves the first refresh to this line, as it refreshes only once isInit is set.
  if (!isInit) Refresh();
  return BaseMenu::Initialize(std::move(args));
}

void MainMenu::OnEnable() {
  isArriving = true;
  ShowHero().Forget();
  // These subscriptions end when the menu is disabled. Without that, each return would add another
  // set and every message would be handled several times.
  Bus::Subscribe<OnAccountChangeLevel>(this, [this] {
    for (const auto& part : root->Features) part->OnLevelInMenu();
  }).Until(DisableToken());
  Bus::Subscribe<NewDay>(this, &MainMenu::DelayRefresh).Until(DisableToken());
  Bus::Subscribe<OnClosePopup>(this, &MainMenu::RestartTutorial).Until(DisableToken());
  if (isInit) Refresh();
  BaseMenu::OnEnable();
}

Task<> MainMenu::ShowHero() {
  const PlayerData& player = PlayerData::Manager();
  const auto weapon = player.InventoryRoammingData->GetItem(EquipmentType::Weapon);
  return SkeletonHero->SetData(player.HeroRoammingData->HeroSelected, weapon);
}

void MainMenu::OnStart() {
  BaseMenu::OnStart();
  // Made once and without a disable token, so these also arrive while the menu is hidden. Handlers
  // that touch the lesson or the hero therefore check first that it is active.
  Bus::Subscribe<ChangeWorldSelect>(this, &MainMenu::Refresh);
  Bus::Subscribe<OnRefreshMainMenu>(this, [this] {
    if (!Owner().IsActive()) return;
    // A lesson that is showing goes on: requests for the time that fail are repeated, and each brings a refresh.
    const auto lesson = sTutorial->GetCurrentTut();
    if (!lesson || !lesson->ShowsTheWay()) RestartTutorial();
    Refresh();
  });
  Bus::Subscribe<AfterBuyIAPComplete>(this, &MainMenu::Refresh);
  Bus::Subscribe<ReloadData>(this, &MainMenu::Refresh);
  Bus::Subscribe<ReloadDataComplete>(this, [this] {
    // The menu stays open through a restore, which may bring another hero or weapon.
    if (Owner().IsActive()) ShowHero().Forget();
    Refresh();
  });
  if (!buttonLottery) return;
  buttonLottery->onClick.Subscribe(
      this, [] { return ScreenNavigator::ContainerManager()->LoadScreenAsync("ScreenEventLottery"); });
}

void MainMenu::RestartTutorial() {
  // The old request is reset before the new one is queued.
  sTutorial->ResetRequest();
  QueueNotify<NotifyActionTutorialMainMenu>();
}

void MainMenu::DidPushEnter(Args) { DisableInteractFor(kEntryLockSeconds).Forget(); }

void MainMenu::OnAnimatedFinished() {
  // Cleared before the message goes out, so that whoever handles it and asks IsArriving already
  // gets false.
  isArriving = false;
  Bus::Publish(OnNotifyFeature{});
  RestartTutorial();
  QueueNotify<NotifyUnlockMap>();
  QueueNotify<NotifyPopupRating>(ConfigService);
  for (const auto& part : root->Features) part->OnMenuShown();
}

void MainMenu::Refresh() {
  for (const auto& part : root->Features) part->OnMenuRefresh();
  isInit = true;
  // Searched for once, with inactive children, and kept. A part may have been destroyed since,
  // hence the check in the loop.
  if (refreshObjects.empty()) refreshObjects = GetComponentsInChildren<IRefresh>(Inactive::Include);
  NotifyFeature().Forget();
  for (const Ref<IRefresh>& part : refreshObjects) {
    if (part) part->OnRefresh().Forget();
  }
}

// The first call collects the buttons, starts every Init and waits for all of them before it
// validates any. Later calls find the list filled, start nothing and go straight to validating.
Task<> MainMenu::NotifyFeature() {
  ShowScreenDailyLogin();
  std::vector<Task<>> starting;
  if (buttonFeatures.empty()) {
    buttonFeatures = GetComponentsInChildren<UIButtonFeature>(Inactive::Include);
    for (const Ref<UIButtonFeature>& button : buttonFeatures) {
      starting.push_back(button->Init(feature));
      button->SetActiveParent(false, true);
    }
  }
  co_await WhenAll(starting);
  for (const Ref<UIButtonFeature>& button : buttonFeatures) button->Validate();
}

void MainMenu::ShowScreenDailyLogin() {
  if (NotifyDailyLogin::WasShownToday()) return;
  // Has to run before the question whether a reward can be claimed. Both are skipped if the login
  // was already shown today.
  root->InitDailyLogin();
  if (root->CanClaimDailyLoginWeekly()) QueueNotify<NotifyDailyLogin>(root);
}

// Empty if no button has the feature, and also until NotifyFeature has first filled the list.
Ref<UIButtonFeature> MainMenu::FindButtonFeature(EFeature wanted) const {
  for (const Ref<UIButtonFeature>& button : buttonFeatures) {
    if (button->Feature() == wanted) return button;
  }
  return {};
}

Task<> MainMenu::DisableInteractFor(float seconds) {
  ActiveRaycast(false);
  // Overlapping locks share this one time. A lock at 10 for 5 seconds sets 15, and another at 11
  // for 1 second leaves it at 15. Both waits read the field anew, so neither gives the input back
  // early.
  lockedUntil = std::max(lockedUntil, Clock::Time() + seconds);  // Another lock may last longer.
  co_await WaitUntil([this] { return Clock::Time() >= lockedUntil; }, DestroyToken());
  ActiveRaycast(true);
}

Task<> MainMenu::DelayRefresh() {
  // Leaving the menu during the delay cancels the refresh, and OnEnable makes up for it on return.
  co_await Delay(kNewDayDelay, DisableToken());
  Refresh();
  Bus::Publish(RefreshNoti{});
}

REGISTER_COMPONENT(MainMenu)

GALLERY(MainMenu) {
  Gallery::Entry& boot = gallery.Add("TapToPlay", [](Playtest& playtest) { playtest.WaitFor("TapToPlay"); });
  boot.scene = "QuickMenu";
  boot.settleSeconds = 0;
  AddInMenu(gallery, "MainMenu", [](Playtest&) {});
}
