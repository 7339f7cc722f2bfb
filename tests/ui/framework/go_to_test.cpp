/*
 * Checks how links, menu entries and entry groups decide whether a window opens or a button stays
 * visible. The fixture builds tiny windows from templates and puts TargetOther above MainMenu, so
 * each test starts from a menu that is covered by another screen. Tests then change the unlock
 * table, the player's unlocks, the network state or the shared isDue flag, and read the result
 * from Open() as a list of window names from bottom to top.
 */
#include "ui/framework/features/go_to.h"
#include "config/tables/feature_unlock_table.h"
#include "domain/records/feature_unlock_record.h"
#include "platform/net/network.h"
#include "support/window_test.h"
#include "ui/framework/menu/menu_entry.h"
#include "ui/framework/menu/open_window_button.h"
#include "ui/framework/navigation/screen_roles.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/windows/base_menu.h"
#include "ui/framework/windows/base_popup.h"

using testing::HasSubstr;

namespace {

struct GoToMenu : BaseMenu, IMainMenuScreen {};
REGISTER_COMPONENT(GoToMenu)

const GotoTargets kTargets{
    {.type = GotoType::Mastery, .feature = EFeature::Mastery, .overMenu = true, .screen = "Target"},
    {.type = GotoType::Event, .online = true, .overMenu = true, .screen = "Target"},
    {.type = GotoType::SevenDay, .modal = "Popup"},
};

// Shared by all tests in this process and read by kRule at the time of asking, so a test must set
// it before it relies on the rule's answer.
bool isDue = false;
const MenuEntryRule kRule{"GoToTest", [](Scope&) { return isDue; }};

class GoToTest : public WindowTest {
 protected:
  GoToTest() {
    AddTemplate("MainMenu", R"({"GoToMenu": {}})");
    AddTemplate("Target", R"({"BaseMenu": {}})");
    AddTemplate("TargetOther", R"({"BaseMenu": {}})");
    AddTemplate("Popup", R"({"BasePopup": {}})");
    Await(windows->LoadScreenAsync("MainMenu"));
    Await(windows->LoadScreenAsync("TargetOther"));
  }

  static void SetActive(EFeature feature, bool isActive = true) {
    // Every cached row for the feature is changed, not just the first. This switches the feature
    // on or off in the configuration and is separate from the player's own unlock.
    for (FeatureRequirementUnlock& row : Table<FeatureUnlockScriptableObject>().CacheFeatureUnlocks) {
      if (row.feature == feature) row.is_active = isActive;
    }
  }
  void Go(GotoType type) {
    // Waiting for the task alone is not enough here: Settle lets the windows and toasts that
    // follow it finish before the test looks at them.
    Await(PopupUtility::GoTo(type));
    Settle();
  }
};

TEST_F(GoToTest, ALinkLeadsThereFromTheMenuUnlessSomethingRefuses) {
  // The feature is switched on but this player has not unlocked it, so the link is refused with a
  // toast and the stack stays as it was.
  SetActive(EFeature::Mastery);
  Go(GotoType::Mastery);
  EXPECT_EQ(Open(), "MainMenu TargetOther");
  EXPECT_THAT(Toasts(), HasSubstr("level"));
  // Event is marked online and is refused without a network. SevenDay has no such mark and no
  // feature, so its popup still opens while offline.
  Network::SetOffline(true);
  Go(GotoType::Event);
  EXPECT_EQ(Open(), "MainMenu TargetOther");
  Go(GotoType::SevenDay);
  EXPECT_EQ(Open(), "MainMenu TargetOther Popup");

  // Once unlocked, the same link works even offline, because Mastery is not marked online. Being
  // an overMenu target, it replaces both TargetOther and the popup instead of stacking on them.
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Mastery);
  Go(GotoType::Mastery);
  EXPECT_EQ(Open(), "MainMenu Target");
  Go(GotoType::MainMenu);
  EXPECT_EQ(Open(), "MainMenu");
}

// A screen whose name merely begins with the wanted one is another.
TEST_F(GoToTest, AScreenWithALongerNameDoesNotStandInForTheOneThatWasAskedFor) {
  // TargetOther is already open and begins with "Target", so a lookup by prefix would return it
  // and open nothing.
  Await(windows->LoadScreenAsync("Target"));
  EXPECT_EQ(Open(), "MainMenu TargetOther Target");
}

TEST_F(GoToTest, AScreenCanLockTheBackKey) {
  windows->GetScreen()->dontHandleBackKey = true;
  Back();
  EXPECT_EQ(Open(), "MainMenu TargetOther");
  windows->GetScreen()->dontHandleBackKey = false;
  Back();
  EXPECT_EQ(Open(), "MainMenu");
}

TEST_F(GoToTest, AnEntryOpensByItsLockAndComesAndGoesByItsRule) {
  Scope scope;
  // Builds an entry whose template name and lock value both come from the argument. The search
  // includes inactive objects because the rule may already have hidden the button.
  const auto make = [&](std::string lock) {
    AddTemplate("Entry" + lock, R"({"children": {"Button": {"style": "button.gold game", "OpenWindowButton": {
      "modal": "Popup", "feature": "Mastery", "rule": "GoToTest", "lock": ")" +
                                    lock + R"("}}}})");
    const Ref<SceneObject> entry = Instantiate("Entry" + lock, windows->GetScreen()->GetTransform());
    entry->Inject(scope);
    Step();
    return entry->GetComponentInChildren<OpenWindowButton>(Inactive::Include);
  };
  const auto click = [&](const Ref<OpenWindowButton>& button) {
    button->GetComponent<Button>()->Click();
    Settle();
    // The names are read before CloseAll, which clears the popup so that the next click starts
    // from the same stack.
    const std::string open = Open();
    Await(PopupUtility::CloseAll());
    return open.ends_with("Popup");
  };
  const auto strict = make("Strict");
  const auto listed = make("Listed");
  // The player owns the feature but the table has it off. The Strict lock refuses the click in
  // this state, while Listed lets it through.
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Mastery);
  SetActive(EFeature::Mastery, false);
  EXPECT_FALSE(click(strict));
  EXPECT_TRUE(click(listed));
  // While the feature is off, the entry stays as it is.
  strict->OnRefresh().Forget();
  EXPECT_TRUE(strict->Owner().IsActive());

  SetActive(EFeature::Mastery);
  EXPECT_TRUE(click(strict));
  // With the feature on, visibility follows the rule in both directions: a hidden entry must be
  // able to come back on a later refresh.
  for (const bool due : {false, true}) {
    isDue = due;
    strict->OnRefresh().Forget();
    EXPECT_EQ(strict->Owner().IsActive(), due);
  }
}

TEST_F(GoToTest, AGroupLeavesTheMenuWithTheLastOfItsEntries) {
  Scope scope;
  // Only the GoToTest entry changes during the loop. The group hides when isDue is false, so
  // neither the Mastery entry nor the one with the rule NotBuilt is enough to keep it in the menu.
  AddTemplate("Group", R"({"children": {"Button": {"style": "button.gold game", "MenuGroupButton": {
    "entries": [{"feature": "Mastery"}, {"rule": "GoToTest"}, {"rule": "NotBuilt"}]}}}})");
  const Ref<SceneObject> entry = Instantiate("Group", windows->GetScreen()->GetTransform());
  entry->Inject(scope);
  for (const bool due : {false, true}) {
    isDue = due;
    entry->GetComponentInChildren<IRefresh>(Inactive::Include)->OnRefresh().Forget();
    EXPECT_EQ(entry->IsActive(), due);
  }
}

}  // namespace
