/*
 * Tests what the main menu announces by itself and what opens or closes its features. News is
 * queued as INotify objects that run one after another; Probe is such an item and leaves its
 * priority in ran, so the order can be compared. Saves and served configuration are changed in the
 * callback of BootToMenu, in time for the menu to react to them. Later changes need a message such
 * as ReloadData or OnNotifyFeature before the menu takes notice.
 */
#include "app/main_menu/main_menu.h"
#include "app/main_menu/mode_buttons.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/tables/account_table.h"
#include "config/tables/feature_unlock_table.h"
#include "domain/messages/app_messages.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/feature_unlock_record.h"
#include "foundation/helpers/app_scope.h"
#include "meta/notifications/news_items.h"
#include "meta/unlocks/unlock_function_service.h"
#include "platform/core/wait.h"
#include "platform/services/remote_config_client.h"
#include "platform/ui/canvas_group.h"
#include "server/title/server_manager.h"
#include "support/app_test.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

/// Notes its priority when it runs, and then does what it was given.
struct Probe : INotify {
  // Without work the probe finishes at once. It keeps a reference to the list, so the list has to
  // outlive the queue; the tests use the fixture's own.
  Probe(
      int priority, std::vector<int>& ran, std::function<Task<>()> work = [] { return Task<>(); })
      : priority(priority), ran(ran), work(std::move(work)) {}
  int Priority() const override { return priority; }
  Task<> Action() override {
    // Noted before the work starts, so a probe that throws or does not finish is still listed.
    ran.push_back(priority);
    return work();
  }

  int priority;
  std::vector<int>& ran;
  std::function<Task<>()> work;
};

class AnnouncementsTest : public AppTest {
 protected:
  static Ref<WindowContainerManager> Windows() { return ScreenNavigator::ContainerManager(); }
  static bool IsOpen(EFeature feature) { return Player().FeatureUnlockRoamingData->FeatureIsUnlocked(feature); }
  // Sets the raw text for a key, which need not be valid JSON. The tests call it inside
  // BootToMenu's callback, ahead of the code that reads it.
  static void Serve(const std::string& key, std::string value) {
    Global<LocalRemoteConfigClient>().served[key] = value;
  }

  // The rules are held both in a cached list and inside their groups. A change has to reach both,
  // or the two would disagree.
  static void ForEachRule(auto change) {
    const auto table = ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>();
    std::ranges::for_each(table->CacheFeatureUnlocks, change);
    for (FeatureUnlockGroup& group : table->FeatureUnlocks) std::ranges::for_each(group.Features, change);
  }
  /// Puts a feature into this build, whatever the shipped table says.
  static void Activate(EFeature feature, EFeature flyTo = EFeature::None) {
    ForEachRule([&](FeatureRequirementUnlock& rule) {
      if (rule.feature != feature) return;
      rule.is_active = rule.show_popup = true;
      // Written even when the caller names no target, so a target from the shipped table does not
      // survive.
      rule.flyTo = flyTo;
    });
  }

  std::vector<int> ran;
};

TEST_F(AnnouncementsTest, AShortLockOfTheMenuLeavesALongerOneInForce) {
  BootToMenu();
  Play("wait 2");
  const auto menu = Windows()->GetScreen<MainMenu>();
  const auto takesTaps = [&] { return menu->GetComponent<CanvasGroup>()->blocksRaycasts; };
  // At 0.6 the lock of 0.3 has run out but the one of 1 has not; at 1.2 both are over. The end of
  // the shorter must not release the menu.
  menu->DisableInteractFor(1).Forget();
  menu->DisableInteractFor(0.3f).Forget();
  Run(0.6);
  EXPECT_FALSE(takesTaps());
  Run(0.6);
  EXPECT_TRUE(takesTaps());
}

TEST_F(AnnouncementsTest, TheQueueRunsOneAtATimeByPriorityAndOnlyOverTheBareMenu) {
  BootToMenu();
  // Keeps the probe of priority 2 running until the test sets its result.
  const TaskSource<> second;
  // While this window covers the menu, nothing in the queue may start.
  Windows()->LoadModalAsync("PopupInAppReview").Forget();
  Play("wait-for PopupInAppReview");
  QueueNotify<Probe>(3, ran);
  // Queued twice with the same priority, the probe appears once in the final list.
  QueueNotify<Probe>(3, ran);
  // A failing item must not stop the queue: 2 is still expected to start after it.
  QueueNotify<Probe>(1, ran, []() -> Task<> { throw std::runtime_error("broken"); });
  QueueNotify<Probe>(2, ran, [&] { return second.GetTask(); });
  Play("wait 1");
  EXPECT_TRUE(ran.empty());
  Play("tap Later \n wait 1");
  // Lower numbers go first, and 3 waits because 2 has not finished.
  EXPECT_EQ(ran, std::vector({1, 2}));
  second.SetResult();
  Play("wait 1");
  EXPECT_EQ(ran, std::vector({1, 2, 3}));
}

TEST_F(AnnouncementsTest, AGiftLeftInTheCalendarIsGivenBeforeTheNextNews) {
  BootToMenu();
  for (const EFeature feature : {EFeature::Gift, EFeature::Daily_Login}) {
    Player().FeatureUnlockRoamingData->UnlockFeature(feature);
  }
  const auto calendar = std::make_shared<NotifyDailyLogin>(GameData::Instance());
  // Started directly instead of through the queue, so the test holds the task and can see when it
  // is done.
  const Task<> news = calendar->Action();
  Play("wait-for ScreenDailyLogin \n wait 1");
  const int64_t gems = Held(ItemType::Gem);
  // Closed without claiming anything. The gift has to be paid before the task ends, because that
  // is when the next news may follow.
  ScreenNavigator::Instance()->ClosePopup(false).Forget();
  playtest->RunUntil([&] { return news.IsDone(); }, 5);
  EXPECT_GT(Held(ItemType::Gem), gems);
}

TEST_F(AnnouncementsTest, AReloadEmptiesTheQueueAndAbandonsWhatIsRunning) {
  BootToMenu();
  const TaskSource<> never;
  QueueNotify<Probe>(1, ran, [&] { return never.GetTask(); });
  QueueNotify<Probe>(2, ran);
  Play("wait 1");
  // Drops the waiting 2 and gives up on 1, whose task would otherwise block the queue for good. 3
  // is queued afterwards and runs.
  Bus::Publish(ReloadData{});
  QueueNotify<Probe>(3, ran);
  Play("wait 1");
  EXPECT_EQ(ran, std::vector({1, 3}));
}

TEST_F(AnnouncementsTest, LevelsGainedBeforeTheLastQuitArePaidOnce) {
  int64_t before = 0;
  BootToMenu([&] {
    // The save has reached level 5, but rewards are settled up to 2. The gems are counted here
    // too, before the menu can pay out.
    Player().AccountRoamingData->LastLevel = 2;
    Player().AccountRoamingData->level = 5;
    before = Held(ItemType::Gem);
  });
  int64_t due = 0;
  for (const ItemPtr& item : ConfigUtils::GetDatabase<AccountScriptableObject>()->GetItemClaim(2, 5)) {
    if (item->ItemType == ItemType::Gem) due += item->Quantity;
  }
  // Without any gems due, the final comparison would prove nothing.
  ASSERT_GT(due, 0);
  Play("wait-for PopupAccountLevelUp \n expect PopupAccountLevelUp 6");
  // Already settled while the window is open, so quitting at this point would not pay again.
  EXPECT_EQ(Player().AccountRoamingData->LastLevel, 5);
  // The smallest number goes ahead of whatever else is queued, so its run shows that the level-up
  // has released the queue.
  QueueNotify<Probe>(INT_MIN, ran);
  Play("wait 1 \n back \n wait-gone PopupAccountLevelUp \n wait 0.5");
  EXPECT_EQ(ran.size(), 1);
  Play("restart \n wait-for MainMenu \n wait 2");
  EXPECT_EQ(Held(ItemType::Gem), before + due);
}

TEST_F(AnnouncementsTest, LevelsThatALoadedSaveIsStillToBePaidForAreAnnouncedAtOnce) {
  BootToMenu();
  Player().AccountRoamingData->LastLevel = 2;
  Player().AccountRoamingData->level = 5;
  Bus::Publish(ReloadData{});
  // Levels are stored from 0 and shown from 1: 2 appears as 3, and 5 as 6.
  Play("wait-for PopupAccountLevelUp \n expect PopupAccountLevelUp 3 \n expect PopupAccountLevelUp 6");
}

TEST_F(AnnouncementsTest, AFeatureOpensOnlyWhenItsPopupClosesAndItsIconFliesToItsButton) {
  BootToMenu();
  // Switches everything but Campaign off, so that no other feature of the shipped table can be
  // announced in between.
  ForEachRule([](FeatureRequirementUnlock& rule) { rule.is_active = rule.feature == EFeature::Campaign; });
  Activate(EFeature::Mastery, EFeature::Campaign);
  Activate(EFeature::HeroStarUp);  // whose group's head stays out of the build
  Player().AccountRoamingData->level = 30;
  Bus::Publish(OnNotifyFeature{});
  Play("wait-for PopupUnlockFeature");
  // A repeated message while the window is up must not open the feature early.
  Bus::Publish(OnNotifyFeature{});
  EXPECT_FALSE(IsOpen(EFeature::Mastery));

  Play("back \n wait 0.4 \n expect MainMenu/UIFeatureIcon");
  EXPECT_TRUE(IsOpen(EFeature::Mastery));
  // After 0.4 the icon still exists and has arrived at the battle button, which belongs to
  // Campaign, the target given above.
  EXPECT_LT(glm::distance(Scenes::FindObject("UIFeatureIcon")->GetTransform().Position(),
                          Scenes::FindObject("BattleButton")->GetTransform().Position()),
            1);
  QueueNotify<Probe>(1, ran);
  Play("wait-gone UIFeatureIcon 1 \n wait 0.5");
  // The probe gets its turn once the icon is gone, so the flight does not hold up the queue any
  // longer.
  EXPECT_EQ(ran.size(), 1);
  EXPECT_FALSE(IsOpen(EFeature::HeroStarUp));
}

TEST_F(AnnouncementsTest, AnEventThatRestsStaysHiddenWhenItsFeatureOpens) {
  BootToMenu([] { Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Event); });
  EventDiceConfigServer& dice = ServerManager::Instance()->EventDice;
  const auto openWith = [&](bool isOn) {
    for (BaseServerData& period : dice.GetData()->baseServerData) period.IsActive = isOn;
    dice.UpdateConfigEvent(false);
    // The feature is locked again on each call, so that the message has something to open both
    // times.
    std::erase(Player().FeatureUnlockRoamingData->Features, EFeature::EventDice);
    Player().AccountRoamingData->level = 8;
    Bus::Publish(OnNotifyFeature{});
    // Checked without a frame in between: this feature opens with the message itself, not on the
    // closing of a window.
    EXPECT_TRUE(IsOpen(EFeature::EventDice));
    return bool(Scenes::FindObject("DiceButton"));
  };
  // The resting event comes first, since a button left over from the active one could hide a
  // mistake.
  EXPECT_FALSE(openWith(false));
  EXPECT_TRUE(openWith(true));
}

TEST_F(AnnouncementsTest, RulesCountLevelsAndWorldsAsThePlayerSeesThem) {
  BootToMenu();
  // Stored from 0, so this is level 10 to the player. WorldUnlock 1 likewise stands for world 2,
  // with room 5 reached in it.
  Player().AccountRoamingData->level = 9;
  Player().CampaignRoammingData->WorldUnlock = 1;
  Player().CampaignRoammingData->roomId = 5;
  using enum EUnlockFunction;
  // An unreadable number such as "x" sets no condition. A room counts within the current world
  // alone: room 99 of world 1 is passed, and room 0 of world 3 is not.
  const std::pair<UnlockFunction, bool> cases[] = {
      {{Level_Account, {"10"}}, true},       {{Level_Account, {"11"}}, false},
      {{Level_Account, {"x"}}, true},        {{Clear_Campaign, {"2", "5"}}, true},
      {{Clear_Campaign, {"2", "6"}}, false}, {{Clear_Campaign, {"1", "99"}}, true},
      {{Clear_Campaign, {"3", "0"}}, false}};
  const auto service = Global<AppScope>().scope->Resolve<IUnlockFunctionService>();
  for (const auto& [rule, holds] : cases) EXPECT_EQ(service->Validate(rule), holds) << rule.Localized();
}

TEST_F(AnnouncementsTest, OnlyANewerProductionBuildBlocksTheGame) {
  // The window needs a higher version, the exact lower-case branch name and isEnable together. A
  // missing flag counts as off, and text that is empty of data or cannot be parsed blocks nobody.
  const std::pair<const char*, bool> cases[] = {
      {R"({"code_version_feature": 999, "branch": "production", "isEnable": true})", true},
      {R"({"code_version_feature": 999, "branch": "Production", "isEnable": true})", false},
      {R"({"code_version_feature": 999, "branch": "production"})", false},
      {R"({"code_version_feature": 1, "branch": "production", "isEnable": true})", false},
      {"null", false},
      {"{", false}};
  for (const auto& [published, blocks] : cases) {
    BootToMenu([&] { Serve("new_version", published); });
    Play("wait 1");
    EXPECT_EQ(Windows()->IsActivityShowing("PopupForceUpdate"), blocks) << published;
    // Each case needs a boot of its own, since the published value is put in place during the
    // boot.
    playtest->Quit();
  }
}

TEST_F(AnnouncementsTest, ARatingIsAskedForAfterABattleButNotAfterTheBoot) {
  BootToMenu([] {
    OpenEveryFeature();
    Player().CampaignRoammingData->WorldUnlock = 1;
    Player().CampaignRoammingData->SetShowedUI(1);
  });
  // Tapped right after the boot, when a rating window would be in the way. Waiting for
  // ScreenLoading to go keeps the way back from starting in the middle of the way in.
  Play("tap BattleButton \n wait-for UIBattle \n wait-gone ScreenLoading");
  PopupUtility::LoadMenuScene().Forget();
  Play("wait-for PopupInAppReview 5");
}

TEST_F(AnnouncementsTest, AnEmptySwitchClosesTheBossRaidButNotTheTower) {
  BootToMenu([] {
    // The two broken values differ: "null" parses to nothing and closes the raid, while "{" cannot
    // be parsed and leaves the tower open.
    Serve("bossraid_config", "null");
    Serve("tower_config", "{");
  });
  const Ref<SceneObject> buttons = SceneObject::Create("Buttons");
  const auto raid = buttons->AddComponent<BossRaidButton>();
  const auto tower = buttons->AddComponent<TowerButton>();
  // The buttons are added by hand, so their dependencies have to be injected from the app's scope
  // before a click.
  buttons->Inject(*Global<AppScope>().scope);
  for (const EFeature mode : {EFeature::BossRaid, EFeature::Tower}) {
    // Both modes are made active and unlocked, so that the served value alone decides what a click
    // does.
    Activate(mode);
    Player().FeatureUnlockRoamingData->UnlockFeature(mode);
  }
  raid->OnClicked();
  Play("wait 0.5");
  playtest->Expect("Toasts", LocalizeUtils::GetLocalizeCommon("server_is_maintaince"));
  tower->OnClicked();
  Play("wait-for ScreenEventTower");
}

}  // namespace
