/*
 * Announces a newly opened feature, unlocks it when the popup closes and flies its icon to the
 * matching button of the main menu. Action opens the popup, whose close callback starts Unlock.
 * Action then waits for that task before it calls the final callback. The record is updated before
 * any animation, so a missing menu, a missing button or a failed icon does not cost the player the
 * feature.
 */
#include "meta/notifications/notify_feature_unlock.h"

#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/tables/feature_unlock_table.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/feature_unlock_record.h"
#include "platform/assets/instantiate.h"
#include "platform/core/wait.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/features/popup_unlock_feature.h"
#include "ui/framework/features/ui_button_feature.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/navigation/screen_roles.h"

namespace {

constexpr const char* kIcon = "UIFeatureIcon";
constexpr float kFlightSeconds = 0.2f;
constexpr float kArrivalSeconds = 0.5f;

}  // namespace

int NotifyFeatureUnlock::Priority() const {
  // Lower enum values get the higher priority. The queue drops an entry whose type and priority
  // match a waiting one, so this difference also lets several features wait together.
  return ConfigConstants::PriorityShowPopupFeatureUnlock - static_cast<int>(featureUnlock);
}

Task<> NotifyFeatureUnlock::Action() {
  // The feature may have been unlocked while this entry was waiting.
  if (PlayerData::Manager().FeatureUnlockRoamingData->FeatureIsUnlocked(featureUnlock)) co_return;
  // Filled by the close callback. It is declared out here so that the flight can be awaited after
  // the popup has finished.
  Task<> unlocking;
  co_await ShowUntilFinished([&](FinishNotify finish) {
    // This coroutine lasts until the popup has closed, even if the queue stops waiting for it.
    const auto onClose = [&, finish] {
      unlocking = Unlock();
      finish();
    };
    return ScreenNavigator::ContainerManager()->LoadModalAsync(
        "PopupUnlockFeature", {PopupUnlockFeatureData{{{featureUnlock}}, onClose, true}});
  });
  co_await unlocking;
  if (callbackEnd) callbackEnd();
}

Task<> NotifyFeatureUnlock::Unlock() {
  const auto* rule = ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>()->GetFeatureRequirement(featureUnlock);
  // The icon may fly to the button of another feature, as the rule decides. Without a rule the
  // target is None.
  const EFeature flyTo = rule ? rule->flyTo : EFeature::None;
  const Ref<IMainMenuScreen> menu = ScreenNavigator::ContainerManager()->GetScreen<IMainMenuScreen>();
  const Ref<UIButtonFeature> button = menu ? menu->FindButtonFeature(flyTo) : nullptr;
  // Read before the update below, which may itself open the target.
  const bool wasOpen = Utils::IsUnlockFeature(flyTo);
  PlayerData::Manager().FeatureUnlockRoamingData.Update(
      [this](FeatureUnlockRoamingData& record) { record.UnlockFeature(featureUnlock); },
      OnNofityFeatureOnly{featureUnlock});
  if (!button) co_return;

  // Covers the flight and the pause after it, 0.2 + 0.5 = 0.7 seconds, so that the player cannot
  // leave the menu in the middle.
  menu->DisableInteractFor(kFlightSeconds + kArrivalSeconds).Forget();
  button->SetActiveParent(true, wasOpen);
  if (featureUnlock != EFeature::Battle_Pass) co_await FlyIcon(menu, button);
  // The menu may have gone during the flight.
  if (menu) menu->Refresh();
}

// The icon is decoration. Whatever exception it raises is logged, and the button is still shown
// and the menu refreshed afterwards.
Task<> NotifyFeatureUnlock::FlyIcon(Ref<IMainMenuScreen> menu, Ref<UIButtonFeature> button) {
  Ref<UIFeatureIcon> icon;
  try {
    co_await Assets::Fetch(kIcon);
    const Ref<Transform> root = menu.As<Component>()->GetTransform();
    // Starts hidden, so that it is not seen before Set has given it its content.
    icon = Instantiate<UIFeatureIcon>(kIcon, {.parent = root, .active = false});
    co_await icon->Set({featureUnlock});
    icon->Owner().SetActive(true);
    // A cancelled flight is taken as a result instead of an exception, so the steps below still
    // run.
    co_await icon->FlyToObject(button->GetTransform(), kFlightSeconds).WasCancelled();
  } catch (const std::exception&) {
    Log::Exception("the icon of a new feature");
  }
  if (button) button->SetActiveParent(true, true);
  co_await Delay(kArrivalSeconds);
  if (icon) icon->Owner().Destroy();
}
