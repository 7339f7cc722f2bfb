/*
 * Runs the main menu's tutorials as two notifications that share the tutorial service. The first
 * requests the tutorials that are due and races them against a time limit; if the limit wins, it
 * queues the second, which requests the Battle tutorial on the same menu. Requests left over are
 * reset before a new one is made, so the order of reset and request matters. The gallery entries
 * use the same service to show a step in its soft and hard types.
 */
#include "app/main_menu/tutorial_items.h"

#include "app/main_menu/main_menu.h"
#include "config/core/config_utils.h"
#include "config/tables/feature_unlock_table.h"
#include "foundation/helpers/app_scope.h"
#include "foundation/logging/debug.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/playtest.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/tutorials/tutorial_rules.h"
#include "ui/framework/tutorials/tutorial_step.h"

namespace {

// Null when there is no MainMenu screen; both notifications test for that before they request
// anything.
Ref<Transform> Menu() {
  const Ref<MainMenu> menu = ScreenNavigator::ContainerManager()->GetScreen<MainMenu>();
  return menu ? Ref<Transform>(menu->GetTransform()) : nullptr;
}

/// What has more steps goes on in another window, which marks it as done.
void CallbackTutorial(const TutorialRequest& request) {
  if (FeatureTutorialExtension::RowOf(request.feature).Steps.size() == 1) Utils::TickDoneTut(request.feature);
}

}  // namespace

// The trigger sets no condition, so for the main menu's list Active_Menu alone decides about this
// tutorial.
TUTORIAL(Battle, EFeature::None) { return true; }

void NotifyActionTutorialMainMenu::Inject(Scope& scope) { sFeatureTut = scope.Resolve<IFeatureTutorialService>(); }

Task<> NotifyActionTutorialMainMenu::Action() {
  const Ref<Transform> menu = Menu();
  std::vector<TutorialRequest> requests;
  for (const FeatureTutorialData& tutorial : ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>()->Tutorials) {
    if (!tutorial.Active_Menu || !FeatureTutorialTrigger::IsTrigger(tutorial.Feature)) continue;
    requests.push_back({.feature = tutorial.Feature, .view = menu, .callback = CallbackTutorial});
  }
  // Leaves before anything is requested, so a menu with nothing due neither waits out the time
  // limit nor queues the second notification.
  if (!menu || !sFeatureTut->CanRunAny(requests)) co_return;

  const Task<> steps = sFeatureTut->RequestTutorial(std::move(requests));
  // True when the time ran out before the steps finished. The clock is scaled, so it follows the
  // game's time scale.
  const bool wasIgnored =
      !co_await FinishesWithin(steps, ConfigConstants::TimeShowBattleTutWhenDoNothing(), TimeKind::Scaled);
  // The window that the step has opened may be showing the next one by now.
  const auto current = sFeatureTut->GetCurrentTut();
  // If a tap on the menu has led to a step whose view is another window, that request is left
  // running. It is reset only if nothing is current or the current step still belongs to this
  // menu.
  if (!current || current->Request().view == menu) sFeatureTut->ResetRequest();
  if (!wasIgnored) co_return;
  Debug::Log("Time out");
  QueueNotify<NotifyActionTutorialEnterBattle>();
}

void NotifyActionTutorialEnterBattle::Inject(Scope& scope) { service = scope.Resolve<IFeatureTutorialService>(); }

Task<> NotifyActionTutorialEnterBattle::Action() {
  const Ref<Transform> menu = Menu();
  if (!menu) return {};
  Debug::Log("Soft tut enter battle");
  // Clears what is left of an earlier request before the new one. The new request is not awaited,
  // so this notification ends at once.
  service->ResetRequest();
  service->RequestTutorial({{.feature = ETutorialCategory::Battle, .view = menu, .isSkipTrigger = true}}).Forget();
  return {};
}

GALLERY(MenuTutorials) {
  for (const ETutorialType type : {ETutorialType::Soft, ETutorialType::Hard}) {
    const auto show = [type](Playtest& playtest) {
      playtest.RunScript("wait-for MainMenu \n wait 2");
      // The step is taken by value, so changing its type affects this showing only and not the
      // tutorial table.
      const auto create = [type](FeatureTutorialStep step, const TutorialRequest& request) {
        step.Type = type;
        return std::make_shared<FeatureTutorialStepRuntime>(step, request);
      };
      const auto service = Global<AppScope>().scope->Resolve<IFeatureTutorialService>();
      service->RequestTutorial({{.view = Menu(), .funcCreate = create, .isSkipTrigger = true}}).Forget();
    };
    gallery.Add("MenuTutorial" + EnumName(type), show).scene = "QuickMenu";
  }
}
