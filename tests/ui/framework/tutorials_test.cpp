/*
 * Checks how a tutorial service picks a step from a list of requests, shows it and ends it. The
 * fixture opens two screens, and the callbacks of the requested steps note in `taken` what the
 * player has tapped. The choice rests on the due rules, the priorities in the table, the player's
 * record and the feature that showed before, which is why ResetRequest comes before a switch to
 * another feature.
 */
#include "config/tables/feature_unlock_table.h"
#include "domain/records/feature_tutorial_record.h"
#include "platform/ui/scroll_view.h"
#include "support/window_test.h"
#include "ui/framework/tutorials/feature_tutorial_service.h"
#include "ui/framework/tutorials/tutorial_rules.h"
#include "ui/framework/tutorials/tutorial_step.h"

using enum ETutorialCategory;

// Battle is due from the start, Mastery is not.
TUTORIAL(Battle, EFeature::None) { return true; }
// The rule alone holds this one back: its priority of 1 would otherwise put it before Battle,
// which has 2.
TUTORIAL(Mastery, EFeature::None) { return false; }
TUTORIAL(First_Equipment, EFeature::None) { return true; }

namespace {

class TutorialsTest : public WindowTest {
 protected:
  // Lesson is loaded last so that it is the top screen, the one that Ask passes as the view. Below
  // stays under it, so a test can tell whether Back has closed a screen.
  TutorialsTest() {
    Table<FeatureUnlockScriptableObject>().Tutorials = {Row(Battle, 2), Row(Mastery, 1), Row(First_Equipment, 3)};
    AddTemplate("Lesson", R"({"style": "window", "BaseMenu": {}, "children": {
      "Soft": {"style": "button.gold", "at": [-500, 0]}, "Hard": {"style": "button.gold", "at": [500, 0]},
      "List": {"style": "scroll", "anchor": "top", "size": [300, 300], "content": {"children": {"Entry": {"Button": {}}}}}
    }})");
    AddTemplate("Below", R"({"BaseMenu": {}})");
    Await(windows->LoadScreenAsync("Below"));
    Await(windows->LoadScreenAsync("Lesson"));
  }

  /// Its first and third step are soft, and its second is forced.
  static FeatureTutorialData Row(ETutorialCategory category, int priority) {
    return {.Priority = priority,
            .Active = true,
            .Feature = category,
            .Steps = {{.Step = 0, .Target_GameObject = "Soft"},
                      {.Step = 1, .Target_GameObject = "Hard", .Type = ETutorialType::Hard},
                      {.Step = 2, .Target_GameObject = "Entry"}}};
  }

  TutorialRequest Ask(ETutorialCategory category, int step) {
    return {.feature = category,
            .step = step,
            .view = windows->GetScreen()->GetTransform(),
            .callback = [this](const TutorialRequest& request) {
              taken += EnumName(request.feature) + std::to_string(request.step) + " ";
              wasForced = service->IsForceTut();
            }};
  }

  /// The step that showed last.
  std::string Shown() const {
    const auto step = service->GetCurrentTut();
    return step ? EnumName(step->Category()) + std::to_string(step->Request().step) : "";
  }
  bool CanTap(std::string_view button) const { return !UiInspect::Obstacle(*Part("Lesson", button)); }

  std::shared_ptr<FeatureTutorialService> service = std::make_shared<FeatureTutorialService>();
  std::string taken;  // the steps that the player has taken
  bool wasForced = false;
};

TEST_F(TutorialsTest, TheFirstThatIsDueShowsAndOnlyItsOwnLaterStepsMayFollow) {
  // Battle has priority 2 and First_Equipment 3, and the lower number goes first. Step 0 wins over
  // step 1 although it is listed later.
  service->RequestTutorial({Ask(First_Equipment, 0), Ask(Battle, 1), Ask(Battle, 0), Ask(Mastery, 0)}).Forget();
  EXPECT_EQ(Shown(), "Battle0");
  // Neither may follow Battle 0: one belongs to another feature, the other is that same step
  // again. The old step is still taken down, so nothing shows, yet IsCurrentTut keeps answering
  // for Battle 0.
  service->RequestTutorial({Ask(First_Equipment, 2), Ask(Battle, 0)}).Forget();
  EXPECT_EQ(Shown(), "");
  EXPECT_TRUE(service->IsCurrentTut(Battle, 0));
  service->RequestTutorial({Ask(Battle, 1)}).Forget();
  EXPECT_EQ(Shown(), "Battle1");
  EXPECT_FALSE(service->IsCurrentTut(Battle, 1));

  // Until this reset, Battle shuts out First_Equipment, as the second request showed.
  service->ResetRequest();
  Player().FeatureTutorialRoamingData->TickDone(Battle, 0);
  service->RequestTutorial({Ask(Battle, 0), Ask(First_Equipment, 0)}).Forget();
  EXPECT_EQ(Shown(), "First_Equipment0");
  service->ResetRequest();
  TutorialRequest regardless = Ask(Mastery, 0);
  // Mastery's rule still returns false, so only this flag can let it show.
  regardless.isSkipTrigger = true;
  service->RequestTutorial({regardless}).Forget();
  EXPECT_EQ(Shown(), "Mastery0");
  Settle();
  EXPECT_EQ(taken, "");
}

TEST_F(TutorialsTest, AForcedStepLetsThroughNothingButItsTarget) {
  EXPECT_TRUE(CanTap("Soft"));
  // The task is kept, not forgotten, because it must succeed once the player has tapped the
  // target.
  const Task<> step = service->RequestTutorial({Ask(Battle, 1)});
  Settle();
  EXPECT_TRUE(service->IsForceTut());
  EXPECT_FALSE(CanTap("Soft"));
  EXPECT_TRUE(CanTap("Hard"));
  Back();
  EXPECT_EQ(Open(), "Below Lesson");

  Click("Lesson", "Hard");
  EXPECT_EQ(taken, "Battle1 ");
  // The callback runs before the force is lifted, so it can still ask whether its step was forced.
  EXPECT_TRUE(wasForced);
  EXPECT_FALSE(service->IsForceTut());
  EXPECT_TRUE(CanTap("Soft"));
  EXPECT_EQ(step.Status(), TaskStatus::Succeeded);
  Back();
  EXPECT_EQ(Open(), "Below");
}

TEST_F(TutorialsTest, AStepEndsWithItsViewAndOneWithoutATargetAtOnce) {
  TutorialRequest lost = Ask(Battle, 0);
  // Soft lies beside the list, not inside it, so the step finds no target in this view and has
  // nothing to wait for.
  lost.view = Part("Lesson", "List")->GetTransform();
  EXPECT_EQ(service->RequestTutorial({lost}).Status(), TaskStatus::Succeeded);

  // What the player has looked away from does not keep the next lesson waiting.
  service->RequestTutorial({Ask(Battle, 0)}).Forget();
  EXPECT_TRUE(service->IsRunningTut());
  // Hiding ends the step for good: showing the screen again does not bring it back.
  for (const bool isShowing : {false, true}) {
    windows->GetScreen()->Owner().SetActive(isShowing);
    Settle();
  }
  EXPECT_FALSE(service->IsRunningTut());

  // If a forced step outlived its screen, the block on other taps would stay with no target left
  // to lift it.
  service->RequestTutorial({Ask(Battle, 1)}).Forget();
  Await(windows->PopScreenAsync(false));
  Settle();
  EXPECT_FALSE(service->IsForceTut());
  EXPECT_EQ(taken, "");
}

TEST_F(TutorialsTest, AListIsHeldStillWhileAHandPointsIntoIt) {
  const Ref<ScrollView> list = Part("Lesson", "List")->GetComponentInChildren<ScrollView>();
  // Entry lies in the list's content, where scrolling would move it away from the hand. The tap
  // must give scrolling back.
  service->RequestTutorial({Ask(Battle, 2)}).Forget();
  EXPECT_FALSE(list->scrollable);
  Click("Lesson", "Entry");
  EXPECT_TRUE(list->scrollable);
  EXPECT_EQ(taken, "Battle2 ");
}

}  // namespace
