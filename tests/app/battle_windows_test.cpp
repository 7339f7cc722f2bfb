/*
 * Tests the windows that lie over a running battle: pause, countdown, boon offers, revival,
 * results, events and intros. The fixture starts a quick battle, and each test opens windows
 * through the script, a message or a direct call. Two things are read again and again: the key of
 * the topmost window and the clock's time scale, which is 0 while a window holds the game and 1
 * once it runs on. Many tests press back where a window must ignore it, or let the app lose focus
 * at an awkward moment.
 */
#include "app/start_game.h"
#include "combat/actors/hero.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/boon_manager.h"
#include "combat/boons/boon_roll.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_utils.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/combat_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/records/currency_record.h"
#include "domain/run/battle_data.h"
#include "domain/run/stored_run.h"
#include "foundation/datalab/data_lab.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_manager.h"
#include "gameplay/battle/enemy_spawn_listener.h"
#include "movement/states/active_skill_state.h"
#include "movement/states/character_state_controller.h"
#include "movement/states/zq_movement.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/playtest/showing.h"
#include "platform/scene/scenes.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "support/playtest_test.h"
#include "ui/battle/battle_ui_services.h"
#include "ui/battle/boons/boon_cards.h"
#include "ui/battle/boons/event_popups.h"
#include "ui/battle/boons/wheel_items.h"
#include "ui/battle/current_battle.h"
#include "ui/battle/hud/ui_battle.h"
#include "ui/battle/indicators/combo_view.h"
#include "ui/battle/survival/survival_overlays.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

/// The first room of a run, with the real windows.
class BattleWindowsTest : public PlaytestTest {
 protected:
  BattleWindowsTest() {
    Start(StartGame, {.scene = "QuickBattle"});
    Play("wait-for Pause \n wait 2");
  }

  // Looked up on each call instead of being kept, because a restart or a retry replaces the battle
  // and its hero.
  static Ref<BaseBattleGameController> Controller() { return CurrentBattle::Manager()->Controller(); }
  static Ref<BoonManager> Boons() { return CurrentBattle::GetHero()->boonManager; }
  static int64_t Gems() { return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::Gem); }
  static void Set(ItemType type, int amount) { PlayerData::Manager().CurrencyRoammingData->SetCurrency(type, amount); }
  // Gives an empty string when no window is open, which is how the tests check that all of them
  // have closed.
  static std::string Top() { return ScreenNavigator::GetPopupLast() ? ScreenNavigator::GetPopupLast()->Key() : ""; }
  // Needs an open window that has a part of this name. The part belongs to that window, so it must
  // not be used after the window has closed.
  static SceneObject& Part(std::string_view name) {
    return ScreenNavigator::GetPopupLast()->GetTransform().FindDescendant(name)->Owner();
  }

  void Open(const char* key, Args args = {}) {
    ScreenNavigator::ContainerManager()->LoadModalAsync(key, args).Forget();
    Play("wait 0.5");
  }

  // Goes through the controller's own handler, as offers in a run do, so its pick count and the
  // closing callback take part.
  void Roll(std::function<void()> onClose = {}) {
    Controller()->BoonRollHandler()->Roll(CurrentBattle::Data(), onClose);
    Play("wait-for PopupBoon \n wait 1");
  }

  // Waits for the revival window. A death that leads straight to defeat has to call Die on the
  // vitals itself.
  void Die() {
    CurrentBattle::GetHero()->vitals->Die({});
    Play("wait-for PopupRevive");
  }
};

TEST_F(BattleWindowsTest, APauseHoldsTheGameUntilItsCountdownEnds) {
  Play("tap Pause \n wait-for PopupPause \n expect NoRewards");
  EXPECT_EQ(Clock::TimeScale(), 0);
  // Back must not skip the countdown. It starts at 3, shows 2 after 0.6, and is over after another
  // 1.1.
  Play("tap Resume \n wait-for PopupCoolDown \n back \n wait 0.6 \n expect Digit 2");
  EXPECT_EQ(Clock::TimeScale(), 0);
  Play("wait 1.1");
  EXPECT_EQ(Top(), "");
  EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(BattleWindowsTest, ThumbsGoOnSteeringWhileTheRoomChanges) {
  Bus::Publish(NextMap{});
  // At 0.15 the fade is on screen. Both controls must still have a point where they can be tapped,
  // so the fade may not cover them.
  Play("wait 0.15 \n expect FadeTransitionActivity");
  for (const char* control : {"Stick", "Jump"})
    EXPECT_TRUE(Showing::TapPoint(*Showing::Find(control).at(0))) << control;
}

TEST_F(BattleWindowsTest, AGamepadFirstLeavesThePausesSettingsAndTheBackKeyThePause) {
  // The gamepad's button closes the settings and leaves the pause open, one step at a time.
  Play("tap Pause \n wait-for PopupPause \n tap Settings \n wait 1 \n hold buttonEast 0 \n wait 0.5");
  EXPECT_EQ(Top(), "PopupPause");
  EXPECT_FALSE(Part("Options").IsActive());
  // The back key, pressed in the same situation, closes the whole pause and leads to the
  // countdown.
  Play("tap Settings \n wait 0.5 \n back \n wait 0.5");
  EXPECT_EQ(Top(), "PopupCoolDown");
}

TEST_F(BattleWindowsTest, ABoonThatFallsDueAsAPauseComesInWaitsForTheCountdown) {
  const std::pair<const char*, std::function<void()>> offers[] = {
      {"PopupBoon", [] { Controller()->BoonRollHandler()->Roll(CurrentBattle::Data(), {}); }},
      {"PopupAngleRoom", [] { Bus::Publish(ShowPopupAngleRoom{}); }}};
  for (const auto& [popup, offer] : offers) {
    Play("wait 1 \n tap Pause");
    // Called right after the tap on Pause with no wait between, so the offer and the pause arrive
    // together.
    offer();
    // The last wait is longer than the countdown, whose end must not set the clock going under the
    // open offer.
    Play(fmt::format("tap Resume \n wait-for PopupCoolDown \n wait-for {0} \n wait 3", popup));
    EXPECT_EQ(Clock::TimeScale(), 0) << "while the player chooses in " << popup;
    Play("tap Card1 \n wait 1");
  }
}

TEST_F(BattleWindowsTest, CountdownsWaitForAPlayerWhoHasLeftTheGame) {
  const auto leaveFor = [&](Component& countdown, const std::string& seconds) {
    // The focus change is handed to this one component, so the battle's own reaction to it, which
    // would open a pause, stays out of the test.
    countdown.OnAppFocus(false);
    Play("wait " + seconds);
    countdown.OnAppFocus(true);
  };
  Play("tap Pause \n tap Resume \n wait-for PopupCoolDown");
  // 4 is longer than the whole countdown, and yet it still shows 3 afterwards: the time away does
  // not count.
  leaveFor(*ScreenNavigator::GetPopupLast(), "4");
  Play("wait 0.3 \n expect Digit 3 \n wait 2");
  EXPECT_EQ(Clock::TimeScale(), 1);

  Die();
  // The same for the revival, which counts from 5. After 9 away it is still at 5, and then runs
  // out into the defeat.
  leaveFor(*ScreenNavigator::GetPopupLast(), "9");
  Play("wait 0.3 \n expect Digit 5 \n wait-for PopupDefeat 7");
}

TEST_F(BattleWindowsTest, ARunWaitsForAPlayerWhoLeftWhileItLoaded) {
  playtest->RestartIn("QuickBattle");
  // Stops as soon as the battle's interface exists, while the room is still loading, so that the
  // focus is lost before there is anything to pause.
  ASSERT_TRUE(playtest->RunUntil([] { return !!Scenes::FindComponent<UIBattle>(); }, 20));
  const Ref<UIBattle> hud = Scenes::FindComponent<UIBattle>();
  hud->OnAppFocus(false);
  // The pause comes up by itself once loading is done, and stays for as long as the player is
  // away.
  Play("wait-for PopupPause \n wait 5");
  hud->OnAppFocus(true);
  Play("tap Resume \n wait 3 \n expect Pause");
  EXPECT_EQ(Top(), "");
  EXPECT_EQ(Clock::TimeScale(), 1);

  // Between two rooms, and back before another frame has passed.
  Bus::Publish(NextMap{});
  Play("wait 0.2");
  playtest->SkipTime(60);
  Play("wait-for PopupPause \n tap Resume \n wait 3");
  EXPECT_EQ(Top(), "");
}

TEST_F(BattleWindowsTest, AbandoningLeavesForTheMenuWithoutACountdown) {
  // Back answers the question with neither yes nor no, and returns to the pause beneath it.
  Play("tap Pause \n tap Abandon \n wait-for PopupYesNo \n expect PopupYesNo common/abandon_desc \n back \n wait 0.5");
  EXPECT_EQ(Top(), "PopupPause");
  Play("tap Abandon \n tap Yes");
  EXPECT_TRUE(playtest->RunUntil([] { return ScreenNavigator::Instance()->IsActivityShowing("ScreenLoading"); }, 2));
  EXPECT_EQ(Top(), "");
  // There is no countdown to restart the clock on this way out, so leaving has to do it; the menu
  // would otherwise stand still.
  EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(BattleWindowsTest, ANoInThePlainPauseResumesTheGame) {
  Open("PopupBasePause");
  // No goes on to the countdown and does not return to the pause, unlike back in the test before.
  Play("tap Abandon \n tap No \n wait-for PopupCoolDown 2 \n wait 2");
  EXPECT_EQ(Top(), "");
  EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(BattleWindowsTest, TheTutorialCannotBeAbandonedAndADefeatStartsItAgain) {
  playtest->RestartIn("QuickTutorial");
  Play("wait-for Pause \n wait 2 \n tap Pause \n wait-for PopupPause");
  EXPECT_FALSE(Part("Abandon").GetComponent<Button>()->IsInteractable());
  Play("tap Resume \n wait 2.5");
  // Kept to see later that the old hero is gone: a reference to a destroyed object reads as null.
  const Ref<Hero> fallen = CurrentBattle::GetHero();
  // The label is used again after the retry, so the view outlives the hero and has to clear his
  // combo itself.
  const Ref<Label> combo = Scenes::FindComponent<ComboView>()->GetComponentInChildren<Label>();
  Bus::Publish(ComboEvent{3, fallen});
  EXPECT_FALSE(combo->Text().empty());
  fallen->vitals->Die({});
  Play(
      "wait-for PopupDefeatTutorial \n back \n tap Retry \n wait 4 \n expect Stage battle/training_room 1 \n expect "
      "Pause");
  EXPECT_FALSE(fallen);
  EXPECT_TRUE(CurrentBattle::GetHero());
  EXPECT_TRUE(combo->Text().empty()) << "the new hero has struck nobody yet";
}

TEST_F(BattleWindowsTest, TheSkillNeedsFullRageWhichAlsoEndsTheWaitAfterARefusal) {
  // Tells whether the hero enters the skill state within 0.1 of the press, for the key as well as
  // for the button.
  const auto pressStartsSkill = [&](const char* press) {
    Play(press);
    const Ref<CharacterStateController> states = CurrentBattle::GetHero()->characterStateController;
    return playtest->RunUntil([&] { return states->CurrentState.Is<ActiveSkillState>(); }, 0.1);
  };
  Bus::Publish(HeroRageChanged{99, 100});
  // One short of full is refused. Filling the rage then ends the wait which that refusal began, so
  // a tap 0.05 later works.
  EXPECT_FALSE(pressStartsSkill("hold l 0.05"));
  Bus::Publish(HeroRageChanged{100, 100});
  Play("wait 0.05 \n expect SkillButtonArrowTut");
  EXPECT_TRUE(pressStartsSkill("tap Skill"));

  Play("wait 3");
  Bus::Publish(HeroRageChanged{100, 100});
  // The arrow is shown for the first full rage and not for the second. A failed expectation
  // throws, which is how its absence is checked.
  EXPECT_THROW(Play("expect SkillButtonArrowTut"), PlaytestFailure);
  EXPECT_TRUE(pressStartsSkill("hold l 0.05"));
}

TEST_F(BattleWindowsTest, KeysPressedInAPopupAreNotForTheHero) {
  const Ref<CharacterStateController> states = CurrentBattle::GetHero()->characterStateController;
  Bus::Publish(HeroRageChanged{100, 100});
  for (const char* key : {"l", "j", "k", "space", "enter"}) {
    Roll();
    Play(fmt::format("hold {} 0.05 \n wait 0.3", key));
    // Some keys may choose a card and close the offer themselves, so the window is closed here
    // just if it is still open.
    if (Top() == "PopupBoon") Play("tap Card1");
    // Watches for 0.5 after the window has closed, so a key that was stored up and passed on late
    // would show as a change of state.
    EXPECT_FALSE(playtest->RunUntil([&] { return !states->CurrentState.Is<ZQMovement>(); }, 0.5)) << key;
  }
}

TEST_F(BattleWindowsTest, AnOfferGivesOneBoonHoweverOftenItIsTapped) {
  int closes = 0;
  Roll([&] { ++closes; });
  Play("back \n wait 0.5");
  EXPECT_EQ(Clock::TimeScale(), 0);
  // Read before the clicks, because the card goes away together with its window.
  const int id = Part("Card1").GetComponent<UIBoon>()->Config()->DbKey();
  const Ref<Button> card = Part("Card1").GetComponent<Button>();
  // Called directly and twice, with no frame between, so the second click arrives before the
  // window can close.
  card->onClick();
  card->onClick();
  Play("wait-for ToastRewardBoon \n wait 0.2");
  // The boon, the callback and the pick count must each have registered one click.
  EXPECT_EQ(Boons()->GetActivationCount(id), 1);
  EXPECT_EQ(closes, 1);
  EXPECT_EQ(Controller()->BoonRollHandler()->PickCount, 1);
  EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(BattleWindowsTest, EveryBoonsTextsFitItsCardAndItsToast) {
  Roll();
  for (const auto& boon : DataLab::GetAll<Boon>()) {
    // The open card is filled again for each boon instead of rolling offers, which would reach
    // just a few of them. Its toast is loaded for the same boon.
    Part("Card1").GetComponent<UIBoon>()->SetData(boon, nullptr);
    const auto toast = Await(ScreenNavigator::Instance()->LoadToast("ToastRewardBoon", false, {boon}));
    for (SceneObject* view : {&Part("Card1"), &toast->Owner()}) {
      for (const Ref<Label>& label : view->GetComponentsInChildren<Label>()) {
        if (label->Owner().name == "Label") continue;  // A ribbon takes its text's width in the next layout.
        EXPECT_FALSE(label->Overflows()) << label->Text();
      }
    }
  }
}

TEST_F(BattleWindowsTest, ARunBuysOneRerollAndFurtherOnesMustBeFree) {
  PlayerData::Manager().CampaignRoammingData->runCount = 1;  // The guided offer of the first run has none.
  // A reroll costs 150. With 149 the tap leads to the gem shop; with exactly 150 it asks first and
  // leaves 0.
  Set(ItemType::Gem, 149);
  Roll();
  Play("tap Reroll \n wait-for PopupBuyGemRevive \n back \n wait 0.5");
  Set(ItemType::Gem, 150);
  Play("tap Reroll \n wait-for PopupYesNo \n tap Yes \n wait 2");
  EXPECT_EQ(Gems(), 0);
  // The test stops here if the offer has gone, because Part looks into the topmost window.
  ASSERT_EQ(Top(), "PopupBoon");
  EXPECT_FALSE(Part("Reroll").IsActive());
  Play("tap Card1 \n wait 0.5");

  Roll();
  EXPECT_FALSE(Part("Reroll").IsActive());
  Play("tap Card1 \n wait 0.5");
  GameProgress interrupted;
  // The same run id makes the current run count as resumed. It then gets the reroll it bought back
  // for nothing, once, as the following offer shows.
  interrupted.RunId = CurrentBattle::Data()->RunId;
  StoredRun::Resume(interrupted);
  Roll();
  Play("tap FreeReroll \n wait 2 \n tap Card1 \n wait 0.5");
  Roll();
  EXPECT_FALSE(Part("FreeReroll").IsActive()) << "It was bought once";
  Play("tap Card1 \n wait 0.5");
  StoredRun::Settle();
  // With the stored run settled, the free reroll shown next comes from this allowance. One tap
  // removes it from the offer.
  Global<BattleUiServices>().freeRerolls = [] { return 2; };
  Roll();
  Play("tap FreeReroll \n wait 2");
  EXPECT_FALSE(Part("FreeReroll").IsActive());
  Play("tap Card1 \n wait 0.5");
  // The allowance of 1 and the reroll of a resumed run do not add up: after a single free one, the
  // next offer has none.
  Global<BattleUiServices>().freeRerolls = [] { return 1; };
  StoredRun::Resume(interrupted);
  CurrentBattle::Data()->SetRerollBoonCount(0);  // as it was when the snapshot was taken
  Roll();
  Play("tap FreeReroll \n wait 2 \n tap Card1 \n wait 0.5");
  Roll();
  EXPECT_FALSE(Part("FreeReroll").IsActive()) << "the card has one for each run";
}

TEST_F(BattleWindowsTest, ARevivalCanWaitForTheGemShop) {
  Set(ItemType::Life, 0);
  Set(ItemType::Gem, 0);
  Die();
  // Waits 6, longer than the countdown of 5, while the shop covers the revival. It must stand
  // still meanwhile and show 5 again after back.
  Play("tap ReviveGem \n wait-for PopupBuyGemRevive \n wait 6");
  Set(ItemType::Gem, 1000);
  Play("back \n wait 0.5 \n expect Digit 5 \n tap ReviveGem \n wait 1");
  // Just a lower balance is asked for, so the test does not depend on the price of a revival.
  EXPECT_LT(Gems(), 1000);
  EXPECT_FALSE(CurrentBattle::GetHero()->vitals->IsDead);
  EXPECT_EQ(Top(), "");
}

TEST_F(BattleWindowsTest, AFallenHeroChoosesHisBoonOnlyOnceHeIsRevived) {
  Set(ItemType::Life, 1000);
  // Enough experience for a boon to fall due. The hero dies 0.1 later, before the offer has
  // opened, so it has to wait for the revival.
  CurrentBattle::GetHero()->vitals->AddExperience(1000).Forget();
  Play("wait 0.1");
  Die();
  Play("tap ReviveLife \n wait-for PopupBoon 3");
  // Drops the offers still owed from this experience, so that they do not mix with the second
  // half.
  Controller()->SetPopupBoonCount(0);
  Play("tap Card1 \n wait 2.5");

  CurrentBattle::GetHero()->vitals->AddExperience(1000).Forget();
  Play("wait 0.1");
  CurrentBattle::GetHero()->vitals->Die({});
  // Takes the first window that opens. A boon ahead of the defeat would be caught, and so would a
  // second revival, although lives are left.
  EXPECT_TRUE(playtest->RunUntil([] { return Top() != ""; }, 4));
  EXPECT_EQ(Top(), "PopupDefeat");
}

TEST_F(BattleWindowsTest, AWonRunOffersNoMoreBoons) {
  CurrentBattle::GetHero()->vitals->AddExperience(1000).Forget();
  Play("wait 0.1");
  Controller()->OnVictory().Forget();
  // Again the first window counts: the boon that fell due just before the victory must not come up
  // ahead of the result.
  EXPECT_TRUE(playtest->RunUntil([] { return Top() != ""; }, 8));
  EXPECT_EQ(Top(), "PopupVictory");
}

TEST_F(BattleWindowsTest, LeavingTheGameWhileTheHeroFallsDoesNotCoverHisRevival) {
  CurrentBattle::GetHero()->vitals->Die({});
  // In the middle of the fall, after the death and before the revival window, a lost focus must
  // not put a pause on top.
  Play("wait 0.4");
  Scenes::FindComponent<UIBattle>()->OnAppFocus(false);
  Play("wait 2");
  EXPECT_EQ(Top(), "PopupRevive");
}

TEST_F(BattleWindowsTest, ARevivalThatRunsOutEndsInADefeatAndTheBackKeyClosesNeither) {
  Die();
  // Back is ignored by both windows. The countdown from 5 still shows 1 after 5.1 and then gives
  // way to the defeat.
  Play("back \n wait 5.1 \n expect Digit 1 \n wait-for PopupDefeat 3 \n back \n wait 0.5");
  EXPECT_EQ(Top(), "PopupDefeat");
}

TEST_F(BattleWindowsTest, WhoeverGoesOnFightingAfterHisRevivalTakesNoBoonUnseen) {
  Set(ItemType::Life, 1);
  Play("hold d 0.2");
  Die();
  Play("wait 1.5 \n tap ReviveLife \n wait-gone PopupRevive");
  Controller()->BoonRollHandler()->Roll(CurrentBattle::Data(), {});
  // A touch 0.2 after the offer appears is taken for one meant for the fight and chooses nothing,
  // so the window must still be open.
  Play("wait-for PopupBoon \n wait 0.2 \n touch 1 Card1 \n lift 1 \n wait 1");
  EXPECT_EQ(Top(), "PopupBoon");
}

TEST_F(BattleWindowsTest, WhoeverMissesABoonIsHeardAsHeHitsIt) {
  Controller()->BoonRollHandler()->Roll(CurrentBattle::Data(), {});
  // The first touch lands 150 to the left of the card and chooses nothing. That miss must not make
  // the window ignore the touch 0.3 later, which hits.
  Play("wait-for PopupBoon \n wait 2 \n touch 1 Card1 -150 0 \n lift 1 \n wait 0.3 \n touch 1 Card1 \n lift 1");
  Play("wait-gone PopupBoon 3");
}

TEST_F(BattleWindowsTest, AResultListsEqualRewardsOnce) {
  // Two entries of the same kind are shown as one, with 50 + 70 = 120.
  Open("PopupVictory", {ItemList{MakeItem(ItemType::Coin, 50), MakeItem(ItemType::Coin, 70)}});
  Play("expect Items 120");
}

TEST_F(BattleWindowsTest, TheAngelRepeatsHerOfferWithinARoom) {
  Open("PopupAngleRoom");
  const BoonPtr first = Part("Card1").GetComponent<UIBoon>()->Config();
  // Taking the other card closes the window without using up the first one, which must be the same
  // boon when she is met again.
  Play("tap Card2 \n wait 0.5");
  Open("PopupAngleRoom");
  EXPECT_EQ(Part("Card1").GetComponent<UIBoon>()->Config(), first);
  EXPECT_EQ(Part("Card2").GetComponent<UIBoon>()->Config()->DbKey(), BoonIds::_8_Heal);
  // She always offers it, so a draw of it would give two cards alike.
  EXPECT_EQ(std::ranges::count(Boons()->GetBoonCanRandomAngle(), BoonIds::_8_Heal, &Boon::DbKey), 0);
}

TEST_F(BattleWindowsTest, EventsWaitForAnAnswerAndReportItOnce) {
  std::string answers;
  // Each answer adds its word to one string, so a missing, repeated or swapped report shows up in
  // the final comparison.
  const PopupDevilEventDataSource bargain{.hpLose = 250,
                                          .boonId = FindBoon(BoonIds::_68DemonContract),
                                          .onSkip = [&] { answers += "no "; },
                                          .onClaim = [&](const BoonPtr&) { answers += "yes "; }};
  for (const char* answer : {"tap Skip", "tap Card1"}) {
    Open("PopupDevilEventStage", {bargain});
    // Back is no answer: the window must still be there with its price of 250.
    Play("back \n expect Price 250");
    Play(answer);
    Play("wait 0.5");
  }
  const auto& blessings = ConfigUtils::GetDatabase<GameEventStageScriptableObject>()->ValkyrieBoon;
  Open("PopupValkyrieEventStage",
       {PopupValkyrieDataSource{.boons = {blessings.at(1)},
                                .rarity = ItemRarity::Rare,
                                .onPick = [&](const ValkyrieBoonConfig& boon, ItemRarity) { answers += boon.name; }}});
  // The card is touched twice, right after opening and again 10 later, but the choice must be
  // reported once.
  Play("touch 1 Card1 \n wait 0.1 \n lift 1 \n wait 10 \n tap Card1 \n wait 0.5");
  EXPECT_EQ(answers, "no yes Flourish");
  EXPECT_EQ(Top(), "");
}

TEST_F(BattleWindowsTest, AnIntroHoldsTheGameAndEndsByItself) {
  bool ended = false;
  ActorBossIntro intro{{[&] { ended = true; }},
                       ConfigUtils::GetDatabase<ActorInformationScriptableObject>()->actorInformation.at(0)};
  // Replaces the id of the table's first entry, so the intro is shown for this actor whatever the
  // table begins with.
  intro.information.actorId = 1001;
  Open("ActorIntro/PopupActorIntro_Boss.prefab", {intro});
  // Back does not cut the intro short, and the clock stands still while it plays. It has ended by
  // 3.5 after opening, without any input.
  Play("back \n wait 1");
  EXPECT_EQ(Clock::TimeScale(), 0);
  Play("wait 2");
  EXPECT_TRUE(ended);
  EXPECT_EQ(Top(), "");
  EXPECT_EQ(Clock::TimeScale(), 1);

  Open("ActorIntro/PopupActorIntro_Boss.prefab", {intro});
  // The focus is lost underneath the intro. By the time of the check the intro is over, and a
  // pause must have taken its place instead of the fight.
  Scenes::FindComponent<UIBattle>()->OnAppFocus(false);
  Play("wait 4");
  EXPECT_EQ(Top(), "PopupPause") << "the boss would have a hero whose player is away";
}

TEST_F(BattleWindowsTest, WheelEntriesStandForTheirPrizes) {
  const ItemPtr coins = MakeItem(ItemType::Coin, 5);
  // The entry writes through to the item it was made from, so the prize that is handed out matches
  // the number shown.
  ResourceWheelItem(coins).SetQuantity(9);
  EXPECT_EQ(coins->Quantity, 9);
  EXPECT_TRUE(Await(BoonWheelItem(BoonIds::_8_Heal).GetIcon()));
}

// Needs no battle, since both formatters are static.
TEST(SurvivalClock, ShowsMinutesOnlyFromTheFirstOn) {
  // Below a minute just the seconds are shown, as in "03s", with 0 as a form of its own. Minutes
  // are not carried into hours: 3630 = 60 * 60 + 30 gives "60m:30s".
  for (const auto& [seconds, text] : {std::pair(0, "0:00s"), {3, "03s"}, {60, "01m:00s"}, {3630, "60m:30s"}}) {
    EXPECT_EQ(UICampaignSurvivalGameplayView::FormatSecondsToMMSS(seconds), text);
  }
  // The other timer stops at zero when its time is overrun, so -2 does not appear as a negative
  // number.
  EXPECT_EQ(UINpcTimer::FormatSecondsToMMSS(-2), "0s");
}

}  // namespace
