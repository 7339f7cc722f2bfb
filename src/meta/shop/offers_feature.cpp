/*
 * Connects the IAPController to the events that can change what is for sale. Inject resolves the
 * controller and must come before the other hooks, which call it directly. Messages, a return to
 * the app, a new account level and a menu refresh make it check the bundle conditions again, while
 * frames and new days drive its clock. When the menu is shown, the offers that are due go to the
 * popup queue.
 */
#include "config/remote/remote_config_service.h"
#include "config/shop/bundle_condition.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "gameplay/battle/battle_services.h"
#include "meta/game_data/game_data.h"
#include "meta/menu_feature.h"
#include "meta/notifications/popup_queue.h"
#include "meta/offers/popup_first_purchase.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/in_app_purchase_handler.h"
#include "meta/shop/offer_notices.h"
#include "platform/core/bus.h"
#include "platform/core/frame_loop.h"
#include "platform/core/scope.h"
#include "platform/scene/scenes.h"
#include "ui/battle/battle_ui_services.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/navigation/screen_roles.h"

/// Keeps what is for sale up to date.
class OffersFeature : public MenuFeature {
 public:
  void Inject(Scope& scope) override {
    MenuFeature::Inject(scope);
    offers = scope.Resolve<IAPController>();
    // No popup opens while the store still restores pending purchases.
    scope.Resolve<MainMenuPopupContainerService>()->HoldWhile(
        [store = scope.Resolve<InAppPurchaseHandler>()] { return store->IsRestorePendingPurchasing(); });
    Bus::Subscribe<CheckConditionBundle>(
        this, [this](const CheckConditionBundle& check) { offers->CheckConditionBundle(check.triggerBundleType); });
    Bus::Subscribe<ReloadDataComplete>(this, [this] { offers->CheckConditionBundle(); });
    Bus::Subscribe<CheckAndShowPopupBundleMainMenu>(this, [this] {
      // The message can arrive while another screen is on top, and then nothing is queued.
      const Ref<ScreenWindow> screen = ScreenNavigator::ContainerManager()->GetScreen();
      if (screen.Is<IMainMenuScreen>()) ShowPopupBundle();
    });
    FrameLoop::OnAppPause().Subscribe(this, [this](bool paused) {
      // Only a return to the app counts, not the pause itself, and only in the menu scene.
      if (!paused && Scenes::Active().name == PopupUtility::MenuScene) offers->CheckConditionBundle();
    });
    // Battle code reaches the offers through these two callbacks. They hold the controller itself
    // and not this feature.
    Global<BattleServices>().checkConditionBundle = [offers = offers](TriggerBundleType trigger) {
      offers->CheckConditionBundle(trigger);
    };
    Global<BattleUiServices>().freeRerolls = [offers = offers] { return offers->FreeRerolls(); };
  }

  void Initialize(bool force) override { offers->Initialize(); }
  void NewDay() override {
    offers->NewDay();
    offers->Update();  // The subscriptions too turn their day before any window hears of it.
  }
  void OnAccountLevel(const OnAccountChangeLevel&) override {
    offers->CheckConditionBundle(TriggerBundleType::AccountLevel);
  }
  void OnMenuRefresh() override { offers->CheckConditionBundle(); }
  void OnMenuShown() override {
    ShowPopupBundle();
    QueueNotify<NotifyPopupStarterPack>();
    // Takes the remote config through its constructor, unlike the continuous bundles, which
    // resolve it in Inject.
    QueueNotify<NotifyPopupFirstPurchase>(scope->Resolve<IRemoteConfigService>());
    QueueNotify<NotifyPopupContinuousBundle>();
  }
  void OnFrame() override { offers->Update(); }

 private:
  /// Queues the popups of all offers that are due. Those that still wait from before count with them.
  void ShowPopupBundle() const {
    // Sets the shared counter back instead of making a new one, so notices still in the queue use
    // the same count. With three offers due, the first two to open bring it to 2, and the third
    // leaves without being marked as shown.
    shown->count = 0;
    for (const auto& offer : offers->GetBundleShowInMainMenu()) {
      // The config's priority is passed as the index, which is subtracted from the base: a higher
      // number gives a lower priority.
      QueueNotify<NotifyPopupBundle>(offer, offer->Config()->priority, shown);
    }
  }

  Ref<IAPController> offers;
  const std::shared_ptr<BundleShareData> shown = std::make_shared<BundleShareData>();
};

REGISTER_TYPE(OffersFeature)
