/*
 * Follows the menu's tutorials from the moment they are due until they are ticked off. The fixture
 * turns tutorials on again after the boot and marks the battle's lesson as done. A test then sets
 * the records that a lesson depends on, publishes `OnRefreshMainMenu` so that the menu looks at
 * them, and taps what the hand points at. Where only the conditions matter,
 * `FeatureTutorialTrigger` is asked directly, without any hand. `Activate` also edits the config
 * tables, which the lessons read together with the player's records.
 */
#include "config/core/config_utils.h"
#include "config/remote/remote_config_service.h"
#include "config/tables/feature_unlock_table.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/daily_login_record.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/shop_record.h"
#include "domain/time/time_manager.h"
#include "foundation/helpers/app_scope.h"
#include "meta/gacha/gacha_tutorials.h"
#include "meta/offers/popup_first_purchase.h"
#include "platform/assets/instantiate.h"
#include "platform/playtest/showing.h"
#include "platform/ui/inspect.h"
#include "support/app_test.h"
#include "ui/framework/tutorials/feature_tutorials.h"
#include "ui/framework/tutorials/tutorial_rules.h"
#include "ui/framework/utils/layout_utils.h"

namespace {

using enum ETutorialCategory;

class MenuTutorialsTest : public AppTest {
 protected:
  /// With the battle as the only lesson learned.
  void BootToMenu() {
    // Hides the version of the base class. The flag is cleared only after that boot, so no lesson
    // can start before the battle's is marked as done on the next line.
    AppTest::BootToMenu();
    Player().FeatureTutorialRoamingData->isSkipAll = false;
    Player().FeatureTutorialRoamingData->TickDone(Battle, 0);
  }

  // Hands out the loaded table itself and not a copy, so that `Activate` can change its rows in
  // place.
  static std::vector<FeatureTutorialData>& Rows() {
    return ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>()->Tutorials;
  }
  /// Puts a tutorial and the feature that it introduces into this build, whatever the shipped table says.
  static void Activate(ETutorialCategory category, EFeature feature) {
    // Both lookups are used without a check, so the category and the feature must each have a row
    // in the table.
    std::ranges::find(Rows(), category, &FeatureTutorialData::Feature)->Active = true;
    const auto table = ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>();
    std::ranges::find(table->CacheFeatureUnlocks, feature, &FeatureRequirementUnlock::feature)->is_active = true;
    Player().FeatureUnlockRoamingData->UnlockFeature(feature);
  }
};

TEST_F(MenuTutorialsTest, EveryTargetLiesInTheViewThatAsksForIt) {
  BootToMenu();
  // One entry for each step, in order: the view in which the step's target has to be found. A null
  // stands for a step whose target is left empty in the table. A tutorial added to the table needs
  // an entry here too, or `at` throws.
  const std::map<ETutorialCategory, std::vector<const char*>> views = {
      {Battle, {"MainMenu"}},
      {Mastery, {"MainMenu", "UIMasteryTabContent", "ScreenMastery"}},
      {Equipment_Gacha, {"MainMenu", "ScreenShop", "UIGachaEquipment.prefab", "UIGachaEquipment.prefab", "ScreenShop"}},
      {Hero_Gacha, {"MainMenu", "ScreenShop", "SummonBox", "ScreenShop"}},
      {First_Equipment, {"MainMenu", "UIEquipment.prefab", "PopupEquipmentInfo_V2", "ScreenInventory"}},
      {Hero_Upgrade, {"MainMenu", "ScreenInventory", nullptr, "UIUpgradeHero.prefab"}},
      {Equipment_Upgrade, {"MainMenu", "UIEquipment.prefab", "PopupEquipmentInfo_V2"}},
      {Equipment_Equip, {"MainMenu", nullptr, "PopupEquipmentInfo_V2"}}};
  for (const FeatureTutorialData& tutorial : Rows()) {
    // Must hold before the loop, which uses the step's number as an index into the list.
    ASSERT_EQ(tutorial.Steps.size(), views.at(tutorial.Feature).size()) << EnumName(tutorial.Feature);
    for (const FeatureTutorialStep& step : tutorial.Steps) {
      const char* view = views.at(tutorial.Feature)[step.Step];
      EXPECT_EQ(step.Target_GameObject.empty(), !view);
      if (!view) continue;  // the view gives the button itself
      // Only the tree of children is searched, so the view is built inactive and destroyed again
      // after each step.
      const Ref<SceneObject> built = Instantiate(view, {.active = false});
      EXPECT_TRUE(Utils::FindChildByRecursion(built->GetTransform(), step.Target_GameObject))
          << EnumName(tutorial.Feature) << " " << step.Target_GameObject;
      built->Destroy();
    }
  }
}

TEST_F(MenuTutorialsTest, AnIgnoredTutorialMakesWayAndAHandPointsAtTheBattleAfterTheOffers) {
  BootToMenu();
  Activate(Mastery, EFeature::Mastery);
  // Now two lessons are open, mastery and battle. Mastery comes first, with the view that insists.
  Player().FeatureTutorialRoamingData->Get(Battle).isDone = false;
  Bus::Publish(OnRefreshMainMenu{});
  // Nobody taps anything. The view is still there after 50 and must be gone soon after 11 more,
  // which leaves room for the soft hand.
  Play("wait 50 \n expect UIForceTutorialView \n wait 11 \n wait-gone UIForceTutorialView");
  Play("wait 1 \n expect UISoftTutorialView");
  // Giving way is not learning: the lesson that was ignored stays open.
  EXPECT_FALSE(Player().FeatureTutorialRoamingData->IsDone(Mastery));
  Play("tap BattleButton \n wait-for UIBattle");
  EXPECT_FALSE(Player().FeatureTutorialRoamingData->IsDone(Battle));  // A reminder is no lesson.
}

TEST_F(MenuTutorialsTest, TheFirstBattleIsTaughtOnce) {
  BootToMenu();
  Player().FeatureTutorialRoamingData->Get(Battle).isDone = false;
  Bus::Publish(OnRefreshMainMenu{});
  Play("wait 1 \n expect UISoftTutorialView");
  // The gift of the first purchase is due, but lets the lesson come back first.
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::First_Purchase);
  // Zero lies in the past, so the offer may be shown at once.
  Player().ShopRoammingData->nextTimeFirstPurchaseShow = 0;
  QueueNotify<NotifyPopupFirstPurchase>(Global<AppScope>().scope->Resolve<IRemoteConfigService>());
  // Opening and closing a window brings the menu back to the front, where both the queued offer
  // and the lesson could come next. The hand must win, here and after the shop below.
  Play("tap SettingsButton \n wait-for PopupMenuSettings \n back");
  Play("wait-gone PopupMenuSettings \n wait 1 \n expect UISoftTutorialView");
  OpenScreen("ScreenShop");
  Play("back \n wait-gone ScreenShop \n wait 1 \n expect UISoftTutorialView \n tap BattleButton \n wait-for UIBattle");
  // Here the tap counts, unlike that on the reminder in the test before, because the battle itself
  // was being taught.
  EXPECT_TRUE(Player().FeatureTutorialRoamingData->IsDone(Battle));
}

TEST_F(MenuTutorialsTest, AHandDarkensTheDotsOfItsOwnWindowOnly) {
  BootToMenu();
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::First_Purchase);
  Player().AnalyticsRoamingData->totalPurchase = 1;  // Its gift waits.
  Player().FeatureTutorialRoamingData->Get(Battle).isDone = false;
  Bus::Publish(OnRefreshMainMenu{});
  // With a time limit of 0 the badge must already be gone while the hand is up. In the window
  // behind the button, where no hand points, the badge has to show.
  Play("wait 1 \n expect UISoftTutorialView \n wait-gone OffersButton/Badge 0");
  Play("tap OffersButton \n wait 1 \n expect FirstPurchaseButton/Badge");
}

TEST_F(MenuTutorialsTest, AHandLeadsToTheFirstMastery) {
  BootToMenu();
  Activate(Mastery, EFeature::Mastery);
  Player().AccountRoamingData->level = 1;
  // The daily gift opens with it, and has been there.
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Daily_Login);
  // Marks the gift's window as shown until the end of the day, so that it does not open over the
  // lesson.
  Player().DailyLoginRoammingData->timeShowPopupInMainMenu = TimeManager::Instance().EndTimeOfDaySeconds();
  SetHeld(ItemType::Coin, 5000);
  Bus::Publish(OnRefreshMainMenu{});
  // Until a mastery is trained, the menu insists.
  for (const char* next : {"back \n wait 2", "expect UISoftTutorialView \n tap ButtonUpgrade \n wait 1"}) {
    Play("wait 2 \n expect UIForceTutorialView \n tap MasteryTab \n wait-for ScreenMastery \n wait 1");
    Play(next);
  }
  EXPECT_TRUE(Player().FeatureTutorialRoamingData->IsDone(Mastery));
}

TEST_F(MenuTutorialsTest, AnUpgradeIsTaughtToWhoeverCanPayForItAndHasPutOnGear) {
  constexpr int kArmor = 41007;
  BootToMenu();
  Activate(Equipment_Upgrade, EFeature::Upgrade);
  // The armor is put on through the real window, because wearing gear is one of the conditions.
  OpenPopup("PopupEquipmentInfo_V2", {Player().InventoryRoammingData->AddItem(kArmor)});
  Play("tap Equip \n wait 1");
  CurrencyRoammingData& held = *Player().CurrencyRoammingData;
  Player().CampaignRoammingData->WorldUnlock = 1;
  struct Case {
    int64_t coins, weaponShards, anyShards;
    bool isDue;
  };
  // The bounds are 2000 coins and 5 shards, where both kinds of shard add up: 2 + 3 is enough. One
  // coin less, or 4 shards, and the lesson is not due.
  for (const auto& [coins, weaponShards, anyShards, isDue] :
       {Case{2000, 2, 3, true}, {1999, 5, 0, false}, {2000, 4, 0, false}}) {
    held.SetCurrency(ItemType::Coin, coins);
    // The last argument picks the kind of shard: 0 for weapons, -1 for those that fit anything.
    held.SetCurrency(ItemType::EquipmentShard, weaponShards, 0);
    held.SetCurrency(ItemType::EquipmentShard, anyShards, -1);
    EXPECT_EQ(FeatureTutorialTrigger::IsTrigger(Equipment_Upgrade), isDue) << coins << " " << weaponShards;
  }
}

TEST_F(MenuTutorialsTest, HandsLeadToTheFirstArmorAndThenToTheFirstUpgrade) {
  BootToMenu();
  // Opens nearly everything at once, so the right lesson has to be picked among many features.
  for (const EFeature feature : EnumValues<EFeature>()) {
    // The windows of these open by themselves.
    if (feature == EFeature::Daily_Login || feature == EFeature::Seven_Day || feature == EFeature::EventDice) continue;
    Player().FeatureUnlockRoamingData->UnlockFeature(feature);
  }
  Player().CampaignRoammingData->WorldUnlock = 1;
  Player().InventoryRoammingData->AddItem(41007);
  Bus::Publish(OnRefreshMainMenu{});
  Play(
      "wait-for PopupNewMap \n wait 1 \n tap \"Button (Tap to close)\" \n wait 3 \n expect UISoftTutorialView \n tap "
      "UpgradeTab \n wait-for ScreenInventory \n wait 1");
  // Asks the service by name, since a hand on the screen alone would not tell which lesson it
  // belongs to.
  EXPECT_TRUE(Global<AppScope>().scope->Resolve<IFeatureTutorialService>()->IsCurrentTut(Equipment_Equip));
  // It is still there when the player has looked at something else.
  Play("expect UISoftTutorialView \n tap Slots/Weapon/Item \n wait-for PopupEquipmentInfo_V2 \n wait 1 \n back");
  Play("wait 1");
  // The armor lies in the grid, while the weapon tapped before sat in its slot. Only this way
  // leads to the `Equip` button that ends the lesson.
  Play("expect UISoftTutorialView \n tap Inventory/UIBaseEquipment \n wait-for PopupEquipmentInfo_V2 \n wait 1");
  Play("expect UISoftTutorialView \n tap Equip \n wait 1");
  EXPECT_TRUE(Player().FeatureTutorialRoamingData->IsDone(Equipment_Equip));

  // More than the 2000 coins and 5 shards that the lesson asks for. Shards of kind -1 will do,
  // although the weapon is what gets upgraded.
  SetHeld(ItemType::Coin, 5000);
  SetHeld(ItemType::EquipmentShard, 9, -1);
  Play("back \n wait 1");
  // The coins and shards were written straight into the records, so the menu has to be told to
  // look for a lesson again.
  Bus::Publish(OnRefreshMainMenu{});
  Play("wait 4 \n expect UISoftTutorialView \n tap UpgradeTab \n wait-for ScreenInventory \n wait 1");
  Play("expect UISoftTutorialView \n tap Slots/Weapon/Item \n wait-for PopupEquipmentInfo_V2 \n wait 1");
  Play("expect UISoftTutorialView \n tap ButtonUpgrade \n wait 1");
  EXPECT_TRUE(Player().FeatureTutorialRoamingData->IsDone(Equipment_Upgrade));
  // The hand leads back to the menu, but does not stay on what a player may want to see.
  Play("back \n wait 1 \n expect ScreenInventory/UISoftTutorialView \n wait 8 \n wait-gone UISoftTutorialView 0");
  Play("tap ScreenInventory/Button (Back) \n wait-for MainMenu");
}

TEST_F(MenuTutorialsTest, EachLessonWaitsUntilThePlayerCanFollowIt) {
  constexpr int kArmor = 41007;
  BootToMenu();
  CurrencyRoammingData& held = *Player().CurrencyRoammingData;
  FeatureTutorialRoamingData& lessons = *Player().FeatureTutorialRoamingData;
  const auto isDue = FeatureTutorialTrigger::IsTrigger;

  Activate(Equipment_Equip, EFeature::Upgrade);
  Player().CampaignRoammingData->WorldUnlock = 1;
  // A world reached is not enough, there must also be something to put on.
  EXPECT_FALSE(isDue(Equipment_Equip));
  Player().InventoryRoammingData->AddItem(kArmor);
  EXPECT_TRUE(isDue(Equipment_Equip));

  Activate(Mastery, EFeature::Mastery);
  held.SetCurrency(ItemType::Coin, 0);
  EXPECT_TRUE(isDue(Mastery));
  // The first step only leads to the page and is due without a coin. From step 1 on the player has
  // to pay, so the lesson waits for the coins.
  lessons.Get(Mastery).step = 1;
  EXPECT_FALSE(isDue(Mastery));
  held.SetCurrency(ItemType::Coin, 1000000);
  EXPECT_TRUE(isDue(Mastery));

  // Every save has these two behind it.
  Activate(Hero_Gacha, EFeature::Shop);
  Activate(Hero_Upgrade, EFeature::Upgrade);
  held.SetCurrency(ItemType::GachaKey, 1, 3);
  EXPECT_FALSE(isDue(Hero_Gacha) || isDue(Hero_Upgrade));
  // Opens both lessons again. With one key the summoning is due, but the hero's upgrade waits
  // until that is ticked off.
  lessons.Get(Hero_Gacha).isDone = lessons.Get(Hero_Upgrade).isDone = false;
  EXPECT_TRUE(isDue(Hero_Gacha) && !isDue(Hero_Upgrade));
  lessons.TickDone(Hero_Gacha, 2);
  EXPECT_TRUE(isDue(Hero_Upgrade));
}

TEST_F(MenuTutorialsTest, HandsLeadToTheWeaponAndWithTheFirstKeyToItsChest) {
  BootToMenu();
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Upgrade);
  // Five shards for the weapon, the number that an upgrade takes.
  SetHeld(ItemType::EquipmentShard, 5, 0);
  Bus::Publish(OnRefreshMainMenu{});
  // Whoever waits sees it point at the battle, but it goes on where he goes.
  Play("wait 62 \n expect UISoftTutorialView \n tap UpgradeTab \n wait 2");
  // It is still there when he has looked at the forge.
  Play("tap ScreenInventory/Fuse \n wait-for ScreenFuse \n wait 1 \n back \n wait-gone ScreenFuse \n wait 1");
  Play("expect UIEquipment.prefab/UISoftTutorialView \n tap Weapon");
  Play("wait 1 \n expect PopupEquipmentInfo_V2/UISoftTutorialView \n tap ButtonUpgrade");
  Play("wait 1 \n back \n wait 1 \n back \n wait 2 \n wait-gone UISoftTutorialView");
  // The lesson is over only with a real upgrade in the inventory, not just with the hand gone.
  EXPECT_TRUE(Player().InventoryRoammingData->HasFirstUpgrade());
  EXPECT_TRUE(Player().FeatureTutorialRoamingData->IsDone(First_Equipment));

  Activate(Equipment_Gacha, EFeature::Shop);
  // `Activate` has unlocked only the shop. The chest is a feature of its own and has to be opened
  // as well.
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Equipment_Gacha);
  SetHeld(ItemType::GachaKey, 1, 1);
  Bus::Publish(OnRefreshMainMenu{});
  // The hand leads over three targets, and the lesson must still be open before each tap. Only the
  // last one, the chest, ticks it off.
  for (const char* target : {"ShopTab", "EquipmentBox", "Silver"}) {
    EXPECT_FALSE(Player().FeatureTutorialRoamingData->IsDone(Equipment_Gacha));
    Play(std::string("wait 2 \n expect UISoftTutorialView \n tap ") + target);
    // After the second target the player strays: he looks at the rates and at an item in them, and
    // closes both windows. The next round then expects the hand again.
    if (target != std::string("EquipmentBox")) continue;
    Play("wait 2 \n tap Rate \n wait-for PopupGachaRate \n wait 1 \n tap PopupGachaRate/Item");
    Play("wait-for PopupEquipmentInfo_V2 \n wait 1 \n back \n wait 1 \n back");
  }
  // The lesson is ticked off already, but the hand stays until the key is spent on the chest.
  Play("wait 1 \n expect UISoftTutorialView");
  EXPECT_TRUE(Player().FeatureTutorialRoamingData->IsDone(Equipment_Gacha));
  Play("tap SilverChest/Key10 \n wait-for PopupGachaItem \n wait-gone UISoftTutorialView");
  // The only key has paid for the chest.
  EXPECT_EQ(Held(ItemType::GachaKey, 1), 0);
  Play("wait 3 \n tap PopupGachaItem/Next \n wait 3 \n tap PopupGachaItem/Next \n wait 2 \n expect UISoftTutorialView");
  Play("tap ScreenShop/Button (Back) \n wait-for MainMenu");
}

TEST_F(MenuTutorialsTest, TheHandTurnsAwayFromTheTitleOfAnotherPage) {
  BootToMenu();
  Activate(Equipment_Gacha, EFeature::Shop);
  // `Rune` is unlocked too, so that the shop has the other page that is tapped below.
  for (const EFeature feature : {EFeature::Equipment_Gacha, EFeature::Rune}) {
    Player().FeatureUnlockRoamingData->UnlockFeature(feature);
  }
  SetHeld(ItemType::GachaKey, 1, 1);
  Bus::Publish(OnRefreshMainMenu{});
  Play("wait 2 \n tap ShopTab \n wait 2 \n tap Alchemist \n wait 2 \n expect ScreenShop/UISoftTutorialView");
  // Takes the first match and throws if nothing of that name is shown, so both have to be on the
  // screen.
  const auto rectOf = [](const char* name) { return UiInspect::VisibleRect(*Showing::Find(name).at(0)); };
  const Rect hand = rectOf("UISoftTutorialView/Hand"), title = rectOf("ScreenShop/Info/Title");
  // The hand may not cover any part of the title.
  EXPECT_TRUE(hand.Intersection(title).IsEmpty());
}

TEST_F(MenuTutorialsTest, WhoeverIsShownTheChestGetsOneKeyForIt) {
  BootToMenu();
  const auto keys = [] { return Held(ItemType::GachaKey, 1); };
  SetHeld(ItemType::GachaKey, 0, 1);
  for (int visit = 0; visit < 2; ++visit) {
    // Runs the step by itself, without a menu or a hand, so that only its gift changes the number
    // of keys.
    std::make_shared<FeatureTutorialGachaEquipment_2>(FeatureTutorialStep{},
                                                      TutorialRequest{.feature = Equipment_Gacha})
        ->InitView()
        .Forget();
    // The first visit gives 1 - 0 = 1 key, the second 1 - 1 = 0.
    EXPECT_EQ(keys(), 1 - visit);
    // Takes the key away again. Otherwise the second visit would find one left and could not show
    // that no other is given.
    SetHeld(ItemType::GachaKey, 0, 1);
  }
}

}  // namespace
