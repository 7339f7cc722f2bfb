/*
 * Drives the window stack through its public calls and checks what is open after each step. Small
 * sample windows play the main menu, a battle and a tabbed screen, and the navigator treats them
 * by the interfaces they implement. Screen and Popup wait for a load to finish, while calls ended
 * with Forget leave several requests in flight on purpose. The later tests add music, tab pages
 * and scene changes, which all depend on the same stack.
 */
#include "config/core/config_utils.h"
#include "config/tables/music_table.h"
#include "platform/audio/audio.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/scene/scenes.h"
#include "platform/ui/button.h"
#include "support/window_test.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_roles.h"
#include "ui/framework/windows/base_loading_menu.h"
#include "ui/framework/windows/base_popup.h"
#include "ui/framework/windows/game_data_access.h"

namespace {

struct SampleMainMenu : BaseMenu, IMainMenuScreen {};

// The test flips isOver to turn a running battle into a finished one without any battle logic.
struct SampleBattle : BaseMenu, IBattleScreen {
  bool IsEndGame() const override { return isOver; }
  bool isOver = false;
};

struct SampleTabs : BaseLoadingMenu {
  // The key is also a template name, so tab 1 loads the template Page1.
  std::string GetKey(int index) override { return "Page" + std::to_string(index); }
};

// Keeps the token it was given, so that a test can see whether closing the popup cancels the
// decorator's work.
struct SampleDecorator : Component, IDecorator {
  Task<> Setup(Ref<Component>, CancelToken given) override {
    token = given;
    return {};
  }
  CancelToken token;
};

struct SampleGameData : Object, IGameData {
  HeroPower GetHeroPower() override { return {}; }
};

REGISTER_COMPONENT(SampleMainMenu)
REGISTER_COMPONENT(SampleBattle)
REGISTER_COMPONENT(SampleTabs)
REGISTER_COMPONENT(SampleDecorator)

class NavigatorTest : public WindowTest {
 protected:
  NavigatorTest() {
    AddTemplate("MainMenu", R"({"SampleMainMenu": {}})");
    AddTemplate("UIBattle", R"({"SampleBattle": {}})");
    AddTemplate("Second", R"({"BaseMenu": {}, "children": {"Header": {"style": "header"}}})");
    AddTemplate("Ask", R"({"BasePopup": {}, "SampleDecorator": {}, "children": {"Frame": {"style": "popup"}}})");
    AddTemplate("PopupPause", R"({"BasePopup": {}})");
    AddTemplate("Stubborn", R"({"BasePopup": {"dontHandleBackKey": true}})");
  }

  void Screen(const char* key) { Await(windows->LoadScreenAsync(key)); }
  Ref<BasePopup> Popup(const char* key) {
    Await(windows->LoadModalAsync(key));
    return windows->GetModal<BasePopup>();
  }
};

TEST_F(NavigatorTest, BackClosesThePopupThenTheScreenAndSparesTheMainMenu) {
  Screen("MainMenu");
  Screen("Second");
  Popup("Ask");
  // The first press closes the popup and the second the screen. The third finds only the main
  // menu, closes nothing and asks about quitting, which is why the log line appears exactly once.
  for (const char* left : {"MainMenu Second", "MainMenu", "MainMenu"}) {
    Back();
    EXPECT_EQ(Open(), left);
  }
  EXPECT_EQ(CountLogged(LogLevel::Info, "Show popup quit game"), 1);

  Screen("Second");
  // Two separate reasons to ignore the key are tried in turn: an explicit lock and an activity
  // shown on top. The button on the screen still works under the activity.
  windows->LockEscapeKey();
  Back();
  windows->UnlockEscapeKey();
  Await(windows->LoadActivityAsync("LoadingIndicator"));
  Back();
  EXPECT_EQ(Open(), "MainMenu Second LoadingIndicator");
  Click("Second", "Button (Back)");
  EXPECT_EQ(Open(), "MainMenu LoadingIndicator");
}

TEST_F(NavigatorTest, BackPausesOnlyARunningBattleThatHasBeenInViewAWhile) {
  Screen("UIBattle");
  // Hiding the loading screen is the moment the battle comes into view. The first press follows
  // too soon and is ignored; the next one pauses.
  Await(windows->LoadActivityAsync("ScreenLoading"));
  Await(windows->HideActivityAsync("ScreenLoading"));
  Back();
  EXPECT_EQ(Open(), "UIBattle");
  Back();
  EXPECT_EQ(Open(), "UIBattle PopupPause");
  // This press closes the pause popup. With the battle then over, a further press must not open it
  // again.
  Back();
  windows->GetScreen<SampleBattle>()->isOver = true;
  Back();
  EXPECT_EQ(Open(), "UIBattle");
}

TEST_F(NavigatorTest, PopupsAskedForTogetherQueueAndLaterOnesStack) {
  Screen("MainMenu");
  // Neither load is awaited, so both requests arrive together and the second waits until Ask is
  // closed.
  windows->LoadModalAsync("Ask").Forget();
  windows->LoadModalAsync("PopupPause").Forget();
  Settle();
  EXPECT_EQ(Open(), "MainMenu Ask");
  Click("Ask", "Button (Close)");
  // PopupPause has taken its turn by now. A popup requested while it is open goes on top instead
  // of into the queue.
  Popup("Stubborn");
  // Asking for the screen that is already on top leaves its popups alone, whereas a different
  // screen closes them all, even one that ignores the back key.
  Screen("MainMenu");
  EXPECT_EQ(Open(), "MainMenu PopupPause Stubborn");
  Screen("Second");
  EXPECT_EQ(Open(), "MainMenu Second");
}

TEST_F(NavigatorTest, AFailedLoadReachesItsCallerAndBlocksNothing) {
  EXPECT_THROW(Popup("NoSuchWindow"), AssetError);
  EXPECT_THROW(Screen("NoSuchWindow"), AssetError);
  EXPECT_THROW(Await(windows->LoadActivityAsync("NoSuchWindow")), AssetError);
  // A failed load must leave neither a half-made window nor a held queue behind, or this screen
  // would not open as the only one.
  Screen("MainMenu");
  EXPECT_TRUE(ScreenNavigator::IsOnlyMainMenuOpen());
}

TEST_F(NavigatorTest, CloseAllScreenStopsAtWhatWillNotClose) {
  Screen("MainMenu");
  Screen("Second");
  Popup("Stubborn");
  Popup("Ask");
  // Closing runs from the top down. Ask goes, Stubborn refuses, and everything under it stays.
  Await(ScreenNavigator::CloseAllScreen(false));
  Step();
  EXPECT_EQ(Open(), "MainMenu Second Stubborn");
  Await(windows->LoadActivityAsync("LoadingIndicator"));
  // With true the refusal is overridden and the stack is cleared down to the main menu; activities
  // are not part of it.
  Await(ScreenNavigator::CloseAllScreen(true));
  Step();
  EXPECT_EQ(Open(), "MainMenu LoadingIndicator");
}

TEST_F(NavigatorTest, ABoonWaitsForPopupsAndNeedsTheBattleOnTop) {
  Screen("UIBattle");
  Popup("PopupPause");
  ScreenNavigator::ShowPopupBoon("Ask", {}).Forget();
  Settle();
  EXPECT_EQ(Open(), "UIBattle PopupPause");
  Back();
  EXPECT_EQ(Open(), "UIBattle Ask");
  // The second boon waits behind the open one. By the time its turn comes, Second covers the
  // battle, so it is dropped and not shown later.
  ScreenNavigator::ShowPopupBoon("Ask", {}).Forget();
  Screen("Second");
  Settle();
  EXPECT_EQ(Open(), "UIBattle Second");
}

TEST_F(NavigatorTest, APopupReportsItsCloseOnceAndStopsItsDecorators) {
  std::string heard;
  Bus::Subscribe<OnClosePopup>([&] { heard += "message "; });
  Ref<BasePopup> popup = Popup("Ask");
  const CancelToken decorating = popup->GetComponent<SampleDecorator>()->token;
  popup->callbackExit.Subscribe([&] { heard += "exit "; });
  EXPECT_FALSE(decorating.IsCancelled());
  popup->Close([&] { heard += "callback"; });
  // The order is fixed: subscribers of the popup first, then the bus message, then the closing
  // callback. The exchange empties the record for the second half.
  EXPECT_EQ(std::exchange(heard, ""), "exit message callback");
  EXPECT_TRUE(decorating.IsCancelled());

  popup = Popup("Stubborn");
  popup->callbackExit.Subscribe([&] { heard += "exit "; });
  // Close leaves a popup open that ignores the back key, and ForceClose then removes it. Across
  // both calls each listener is heard once, here with the callback before the message.
  popup->Close([&] { heard += "callback "; });
  EXPECT_EQ(Open(), "Stubborn");
  Await(popup->ForceClose());
  EXPECT_EQ(heard, "exit callback message ");
}

TEST_F(NavigatorTest, APopupThatWaitsForItsTurnToCloseTakesNoSecondPress) {
  const Ref<BasePopup> popup = Popup("Ask");
  // Set by hand to imitate another load in progress, which makes the close wait. The buttons are
  // disabled meanwhile so that a second press cannot ask for it twice.
  windows->IsLoading = true;
  popup->Close();
  EXPECT_EQ(Open(), "Ask");
  EXPECT_FALSE(popup->GetComponentInChildren<Button>()->IsInteractable());
  windows->IsLoading = false;
  Settle();
  EXPECT_EQ(Open(), "");
}

TEST_F(NavigatorTest, MusicFollowsTheScreenOnTop) {
  // Only Second has an entry in the table. Coming back from it to the main menu therefore has to
  // switch to BGM_MainMenu rather than let the tower music go on.
  UseTable<MusicScriptableObject>(R"({"background": [{"screenName": "Second", "music": "BGM_Tower"}]})");
  Scope scope;
  scope.Register<IGameData, SampleGameData>();
  scope.Resolve<IGameData>()->Music.Init();
  windows->Inject(scope);
  Screen("MainMenu");
  EXPECT_EQ(Audio::CurrentMusic(), "");
  Screen("Second");
  EXPECT_EQ(Audio::CurrentMusic(), "BGM_Tower");
  Back();
  EXPECT_EQ(Audio::CurrentMusic(), "BGM_MainMenu");
}

TEST_F(NavigatorTest, QuickTabChangesEndOnTheSelectedPageAlone) {
  AddTemplate("Tabbed", R"({"SampleTabs": {"contentRight": "Pages"}, "children": {"Pages": {}}})");
  for (const char* page : {"Page0", "Page1"}) AddTemplate(page, R"({"UIBaseTabContent": {}})");
  Screen("Tabbed");
  const Ref<SampleTabs> screen = windows->GetScreen<SampleTabs>();
  // Each refresh starts before the last has finished, and Page1 is asked for twice. Two children
  // at the end mean that it was built once, and the older request for Page0 must not win.
  for (const int tab : {1, 0, 1}) {
    screen->TabSelect = tab;
    screen->Refresh().Forget();
  }
  Settle();
  EXPECT_EQ(Part("Tabbed", "Pages")->GetTransform().ChildCount(), 2);
  EXPECT_FALSE(Part("Tabbed", "Page0")->IsActive());
  EXPECT_TRUE(Part("Tabbed", "Page1")->IsActive());
}

TEST_F(NavigatorTest, ScenesChangeBehindTheLoadingScreenAndReturnToTheRememberedWindow) {
  for (const char* scene : {"MenuScene", "BattleScene"}) Scenes::Define(scene, [](Scene&) {});
  SceneMemoryService memory;
  PopupUtility::SceneMemoryService() = memory;
  std::string changes;
  PopupUtility::OnChangeScene().Subscribe([&](const std::string& scene) { changes += scene + " "; });

  Await(PopupUtility::LoadMenuScene());
  Await(PopupUtility::LoadBattleScene());
  // The loading screen is still in the list when the task ends, with both scenes already announced
  // in order.
  EXPECT_EQ(Open(), "MainMenu UIBattle ScreenLoading");
  EXPECT_EQ(changes, "MenuScene BattleScene ");

  memory.Remember(std::make_shared<BackToMenuMemory>("Second", EView::Screen));
  // Kept as a task instead of awaited, because the test has to look at the loading screen while it
  // is on its way out.
  const Task<> back = PopupUtility::LoadMenuScene();
  RunUntil([&] { return !Part("ScreenLoading", "Background")->IsActive(); });
  // The background is gone but the activity must last at least 0.45 seconds longer, and the whole
  // change must end within the 0.5 after that.
  Run(0.45);
  EXPECT_TRUE(windows->IsActivityShowing("ScreenLoading"));
  Await(back, 0.5);
  Step();
  EXPECT_EQ(Open(), "MainMenu Second");

  Await(PopupUtility::ReloadMenuScreen());
  // A remembered window that cannot be loaded must not break the return: the reload still
  // finishes, with the main menu alone.
  memory.Remember(std::make_shared<BackToMenuMemory>("NoSuchWindow", EView::Modal));
  Await(PopupUtility::ReloadMenuScreen());
  Step();
  EXPECT_EQ(Open(), "MainMenu");
}

}  // namespace
