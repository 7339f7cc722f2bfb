/*
 * Collects announcements for the main menu and runs them one after the other, in order of
 * priority. Entries arrive over the Bus, are checked for duplicates, given their dependencies and
 * sorted in. An endless loop, started once, takes the first entry when nothing holds the queue,
 * the settling time has run out and the main menu alone is open, and waits for its action to end.
 * Level changes become entries here too, including those found when the records are loaded or
 * replaced.
 */
#include "meta/notifications/popup_queue.h"

#include <algorithm>

#include "domain/messages/app_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/feature_unlock_record.h"
#include "meta/notifications/news_items.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/services/store_client.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/navigation/screen_roles.h"
#include "ui/framework/tutorials/feature_tutorials.h"
#include "ui/framework/windows/base_popup.h"
#include "ui/framework/windows/game_data_access.h"

namespace {

constexpr float kOpeningSeconds = 0.3f;

void HoldMenu() {
  const Ref<IMainMenuScreen> menu = ScreenNavigator::ContainerManager()->GetScreen<IMainMenuScreen>();
  if (menu) menu->DisableInteractFor(kOpeningSeconds).Forget();
}

}  // namespace

void MainMenuPopupContainerService::Inject(Scope& scope) {
  Resolver = scope;
  sTut = scope.Resolve<IFeatureTutorialService>();
}

void MainMenuPopupContainerService::OnStart() {
  Bus::Subscribe<OnINotifyEvent>(this, &MainMenuPopupContainerService::OnSubcribeNewNofityEvent);
  Bus::Subscribe<OnAccountChangeLevel>(this, &MainMenuPopupContainerService::OnAccountChangeLevelEvent);
  StoreClient().completed.Subscribe(this, [] {
    PlayerData::Manager().FeatureUnlockRoamingData.Update(
        [](FeatureUnlockRoamingData& features) { features.UnlockFeature(EFeature::First_Purchase); });
  });
  Bus::Subscribe<ReloadDataComplete>(this, [this] { CatchUpOnLevels().Forget(); });
  OnUpdate().Forget();
  PublishCount();
  CatchUpOnLevels().Forget();
}

Task<> MainMenuPopupContainerService::CatchUpOnLevels() {
  const Ref<IGameData> gameData = Resolver->Resolve<IGameData>();
  // The message makes other parts act on the level, so it waits until the game data is ready.
  // Destroying this service ends the wait.
  co_await WaitUntil([&] { return gameData->IsInitialized; }, DestroyToken());
  if (PlayerData::Manager().EnableAdminApi) co_return;  // The open save is another player's.
  const AccountRoamingData& account = *PlayerData::Manager().AccountRoamingData;
  // LastLevel is the level up to which rewards were paid. With LastLevel 3 and level 5, one
  // message for 3 to 5 goes out, and the entry made from it pays both steps.
  if (account.LastLevel != account.level) Bus::Publish(OnAccountChangeLevel{account.LastLevel, account.level});
}

void MainMenuPopupContainerService::OnSubcribeNewNofityEvent(const OnINotifyEvent& message) {
  if (!message.notify) return;
  const INotify& added = *message.notify;
  const bool isWaiting = std::ranges::any_of(notifies, [&](const auto& entry) {
    const INotify& waiting = *entry;
    // The type alone is not enough: level entries starting from 3 and from 4 have different
    // priorities, so both are kept. The entry being shown has already left the list and is not
    // compared.
    return waiting.Priority() == added.Priority() && typeid(waiting) == typeid(added);
  });
  if (!isWaiting) Add(message.notify);
}

void MainMenuPopupContainerService::OnAccountChangeLevelEvent(const OnAccountChangeLevel& message) {
  QueueNotify<NotifyAccountLevelUp>(message);
  Bus::Publish(OnNotifyFeature{});
}

void MainMenuPopupContainerService::Add(std::shared_ptr<INotify> notify) {
  if (!notify) return;
  // Has to happen before the entry can be run, as its action may use what it resolves here.
  if (auto* injectable = dynamic_cast<Object*>(notify.get())) injectable->Inject(*Resolver);
  // Each entry adds half a frame to the delay, while the loop takes off a whole one. Four entries
  // added in one frame hold the queue for about two frames more, so that entries arriving together
  // are sorted before the first is shown.
  timeStep += Clock::DeltaTime() / 2;
  notifies.push_back(std::move(notify));
  Sort();
}

std::shared_ptr<INotify> MainMenuPopupContainerService::DeQueue() {
  if (IsEmpty()) return nullptr;
  std::shared_ptr<INotify> first = std::move(notifies.front());
  notifies.erase(notifies.begin());
  return first;
}

void MainMenuPopupContainerService::ClearAll() {
  notifies.clear();
  // Run holds a token from this source, so renewing it also stops the wait for the announcement
  // now showing, and later ones get a fresh token.
  cancellationPopup.Renew();
}

// Stable, so entries of equal rank keep the order in which they came.
void MainMenuPopupContainerService::Sort() { std::ranges::stable_sort(notifies, INotifyComparision()); }

void MainMenuPopupContainerService::PublishCount() const {
  Bus::Publish(ShowCompleteFeatured{static_cast<int>(notifies.size())});
}

Task<> MainMenuPopupContainerService::OnUpdate() {
  while (true) {
    // While a forced tutorial or a hold is on, the settling time does not run down either.
    const bool isHeld = sTut->IsForceTut() || std::ranges::any_of(holds, [](const auto& isBusy) { return isBusy(); });
    const bool isSettling = timeStep > 0;
    if (isSettling && !isHeld) timeStep -= Clock::DeltaTime();
    co_await NextFrame(DestroyToken());
    // The hold and the settling were read before the frame, but the list and the open windows are
    // looked at after it, as both may have changed.
    if (isHeld || isSettling || IsEmpty() || !ScreenNavigator::IsOnlyMainMenuOpen()) continue;
    if (ScreenNavigator::ContainerManager()->GetScreen<IMainMenuScreen>()->IsArriving()) continue;

    const auto hasShown = std::make_shared<bool>(false);
    // Notes whether a popup closed during this announcement. One that ended without showing
    // anything does not block the menu below.
    Subscription closing = Bus::Subscribe<OnClosePopup>(this, [hasShown] { *hasShown = true; });
    co_await Run(DeQueue());
    closing.Dispose();
    PlayerData::RequestSave();  // Nobody wants the same news again after a crash.
    // The next window takes a moment to open, and whoever closes one after the other does not mean the menu.
    if (*hasShown && !IsEmpty()) HoldMenu();
    Sort();
    Guarded("the popup queue", [this] {
      Bus::Publish(RefreshNoti{});
      PublishCount();
    });
  }
}

// Keeps an announcement's failure to itself. An exception that got out would end the loop in
// OnUpdate, and nothing would be announced any more.
Task<> MainMenuPopupContainerService::Run(std::shared_ptr<INotify> notify) {
  const CancelToken cleared = cancellationPopup.Token();
  try {
    co_await notify->Action().WithCancellation(cleared).WasCancelled();
  } catch (const std::exception& error) {
    Log::Warning("An announcement was skipped: {}", error.what());
  } catch (const Cancelled&) {
  }
}

REGISTER_COMPONENT(MainMenuPopupContainerService)
