/*
 * Keeps the badge and the countdown of the menu's idle chest button in step with the hunt.
 * Messages about the chest, stamina and purchases, as well as the countdown's own end, lead to
 * RefreshBadge, which works everything out anew from the record and keeps no state between calls.
 */
#include <algorithm>

#include "config/shop/iap_product_ids.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/idle_chest_record.h"
#include "meta/idle_chest/idle_chest.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/menu/open_window_button.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"

/// The idle chest in front of the menu's scene, with the time until it is full.
class IdleChestButtonController : public OpenWindowButton {
 public:
  void OnStart() override {
    OpenWindowButton::OnStart();
    Bus::Subscribe<IdleChestChangeMessage>(this, &IdleChestButtonController::RefreshBadge);
    Bus::Subscribe<ChangeStamina>(this, [this](const ChangeStamina& change) {
      if (IdleChestExtensions::ConcernsQuickHunts(change) && Owner().IsActive()) RefreshBadge();
    });
    Bus::Subscribe<AfterBuyIAPComplete>(this, &IdleChestButtonController::OnSuccessPurchase);
  }
  // Catches up on the stamina changes and purchases that were ignored while the object was
  // inactive.
  void OnEnable() override { RefreshBadge(); }

 private:
  static constexpr float kBadgeDelay = 0.5f;

  // A hunt of 5 hours leaves 86400 - 18000 = 68400 seconds. A start 600 seconds in the future
  // would give 87000, which is cut to 86400. At zero the countdown hides and the badge lights,
  // provided the feature is unlocked.
  void RefreshBadge() {
    constexpr int64_t kMost = IdleChestExtensions::MAX_HUNT_TIME;
    // The device's clock may be behind, until the back end tells the time.
    const int64_t left = std::min(kMost, kMost - IdleChestExtensions::HuntSeconds());
    badge->SetActive(Utils::IsUnlockFeature(EFeature::QuickHuntButton, false) &&
                     (left <= 0 || IdleChestExtensions::CanHuntQuickly()));
    ShowPart(timeUntilFull, left > 0);
    if (left <= 0) return;
    timeUntilFull->SetEndTimeCallback([this] { RefreshBadge(); });
    timeUntilFull->SetTimeRemain(left, TimeRemainFormatType::Auto);
  }

  void OnSuccessPurchase(const AfterBuyIAPComplete& purchase) {
    if (Owner().IsActive() && purchase.productId == IAPProductIds::QuickHuntCard) DelayRefreshBadge().Forget();
  }
  Task<> DelayRefreshBadge() {
    // The token ties the wait to this component, whose badge is used afterwards.
    co_await Delay(kBadgeDelay, DestroyToken());
    RefreshBadge();
  }

  Ref<SceneObject> badge;
  Ref<UITimeRemain> timeUntilFull;
  FIELDS(IdleChestButtonController, badge, timeUntilFull)
};

REGISTER_COMPONENT(IdleChestButtonController)
