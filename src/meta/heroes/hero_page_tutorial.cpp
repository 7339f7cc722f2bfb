// The tutorial of `UIUpgradeHero`, which shows the way to the second hero.

#include <algorithm>

#include "domain/player/player_data.h"
#include "domain/records/feature_tutorial_record.h"
#include "meta/heroes/ui_upgrade_hero.h"
#include "platform/core/wait.h"
#include "ui/framework/figures/hero_list.h"
#include "ui/framework/tutorials/feature_tutorials.h"
#include "ui/framework/tutorials/tutorial_rules.h"
#include "ui/framework/windows/base_menu.h"

namespace {

using enum ETutorialCategory;

constexpr float kPause = 0.15f;
constexpr int kHeroToChoose = 2;
constexpr int kLastStep = 3;

}  // namespace

// Switches the back key, the screen's raycasts and the hero strip together. The strip is switched
// even when no menu is found.
void UIUpgradeHero::SetInput(bool isOn) {
  if (const Ref<BaseMenu> screen = GetComponentInParent<BaseMenu>()) {
    screen->dontHandleBackKey = !isOn;
    screen->ActiveRaycast(isOn);
  }
  cvgUIListHero->blocksRaycasts = isOn;
}

Task<> UIUpgradeHero::StartTutorial() {
  // Input stays off through the pause; RunTutorial turns it on again on both of its ways out.
  SetInput(false);
  co_await Delay(kPause, DisableToken());
  co_await RunTutorial();
}

Task<> UIUpgradeHero::RunTutorial() {
  // Freed first, so that the early return below cannot leave the strip locked by a previous step.
  ListHero->scrollRect->scrollable = true;
  if (!sTut->IsCurrentTut(Hero_Upgrade) || FeatureTutorialExtension::IsDone(Hero_Upgrade)) {
    SetInput(true);
    co_return;
  }
  co_await ListHero->JumpToIndex(0);
  // Locked only after the jump to the start, so the card being pointed at cannot be scrolled away.
  ListHero->scrollRect->scrollable = false;

  // Uses the counter, then raises it, capped at the last step: 2 gives step 2 and leaves 3, while
  // 5 still gives 3.
  const int step = std::min(currentTutId++, kLastStep);
  TutorialRequest request{
      .feature = Hero_Upgrade, .step = step, .view = GetComponentInParent<BaseMenu>()->GetTransform()};
  if (step == kLastStep) {
    request.isSkipTrigger = true;
  } else {
    if (const auto card = ListHero->GetHero(kHeroToChoose)) request.targetGameobject = card->GetComponent<Button>();
    request.callback = [self = Ref(this)](const TutorialRequest&) {
      // Stored before the check on self, so the progress counts even if the page has gone.
      PlayerData::Manager().FeatureTutorialRoamingData->TickDone(Hero_Upgrade, 2);
      if (!self) return;
      self->ListHero->scrollRect->scrollable = true;
      self->RunTutorial().Forget();
    };
  }
  sTut->RequestTutorial({request}).Forget();
  SetInput(true);
}
