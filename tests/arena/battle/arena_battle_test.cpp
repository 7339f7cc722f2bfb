/*
 * Fights arena battles from the duel command to the result popup and checks rounds, scores,
 * overtime, boons, the battle screen and the ways out. The fixture collects countdown and round
 * messages from the bus, and the tests compare those lists with what the screen and the battle
 * configuration show. Begin waits until the fight is open and then holds both heroes still, so
 * that damage comes only from Kill or from the test's own calls. Changes to the rules have to be
 * made before Begin, since the battle is set up from them.
 */
#include <gmock/gmock.h>

#include "ai/engine/black_board.h"
#include "app/cheats/ui_cheat.h"
#include "arena/battle/arena_battle_manager.h"
#include "arena/battle/arena_map_manager.h"
#include "arena/duel/arena_battle_configuration.h"
#include "arena/duel/arena_map_configuration.h"
#include "combat/actors/hero.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/boon_manager.h"
#include "combat/skills/active_skill_manager.h"
#include "config/core/config_utils.h"
#include "config/modes/arena_table.h"
#include "config/setup/game_setup.h"
#include "domain/items/item_state.h"
#include "domain/messages/arena_messages.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/boon_messages.h"
#include "domain/records/ranked_records.h"
#include "foundation/datalab/data_lab.h"
#include "foundation/datalab/preset_ids.h"
#include "foundation/helpers/generic_utils.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "support/app_test.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::SizeIs;

/// Whole battles between two heroes, in the booted game.
class ArenaBattleTest : public AppTest {
 protected:
  ArenaBattleTest() {
    BootToMenu();
    Bus::Subscribe<BattleCooldown>([this](const BattleCooldown& message) { timer.push_back(message); });
    Bus::Subscribe<OnRoundEnd>([this](const OnRoundEnd& message) { rounds.push_back(message); });
  }

  // The text names hero and weapon of the player, then hero and weapon of the opponent.
  void Begin(const std::string& heroes = "2 40000 7 40000") {
    Play("duel " + heroes + " \n wait-for ScreenArenaBattle");
    AwaitRound();
  }
  /// Until the heroes are let go. They stand still all the same, and only the test hurts them.
  void AwaitRound() {
    ASSERT_TRUE(RunUntil([] { return IsTold(GameWorldIds::BattleStarted) && !IsTold(GameWorldIds::PauseGame); }));
    for (const Ref<Hero>& hero : {Battle().PlayerActor, Battle().OpponentActor}) {
      // This must follow the wait above, which ends only when the same flag is down. It is raised
      // on both heroes again to keep their brains from acting.
      hero->GetComponent<BlackBoard>()->SetBool(GameWorldIds::PauseGame, true);
    }
    timer.clear();
  }
  // Counts from the moment of the call, so it has to be called before the round's end is
  // published. A round that has already ended would leave it waiting for the next one.
  void AwaitRoundEnd() {
    const size_t before = rounds.size();
    ASSERT_TRUE(RunUntil([&] { return rounds.size() > before; }));
  }

  // Can be polled while the battle is still loading: without a battle scope or an opponent the
  // answer is simply false.
  static bool IsTold(PresetId flag) {
    const Ref<Hero> hero = Global<BattleScope>().scope ? Battle().OpponentActor : nullptr;
    return hero && hero->GetComponent<BlackBoard>()->GetBool(flag);
  }
  static ArenaBattleConfiguration& Battle() { return *Utils::InjectObject<ArenaBattleConfiguration>(); }
  static ArenaPvPConfig& Rules() { return *ConfigUtils::GetDatabase<ArenaPvPConfig>(); }
  // Goes through the ordinary damage path with the rival as the source, so that a kill is credited
  // as it would be in a fight.
  static void Kill(const Ref<Hero>& hero) {
    const Ref<Hero> other = hero == Battle().PlayerActor ? Battle().OpponentActor : Battle().PlayerActor;
    hero->vitals->TakeDamage(Damage(1e8f, DamageType::Kinetic, other, hero, SourceDamageType::Weapon));
  }

  std::vector<BattleCooldown> timer;
  std::vector<OnRoundEnd> rounds;
};

TEST_F(ArenaBattleTest, TwoRoundsWonEndItAndLeadBackToTheEvents) {
  Begin();
  Kill(Battle().OpponentActor);
  Run(0.9);
  // The opponent is already dead, so this blow comes too late and must not hurt the winner.
  Kill(Battle().PlayerActor);
  EXPECT_FALSE(Battle().PlayerActor->vitals->IsDead) << "the round is decided";
  const size_t told = timer.size();
  AwaitRoundEnd();
  EXPECT_THAT(std::tie(rounds[0].round, rounds[0].playerScore, rounds[0].opponentScore), testing::FieldsAre(1, 1, 0));
  Play(
      "wait-for ToastBattleMessage \n expect ToastBattleMessage arena_windows/round_won \n expect ToastBattleMessage "
      "\"" +
      Battle().Player->Username + "\"");
  // Exactly one more message is allowed after the deciding blow, and it shows the full round
  // duration again instead of a running countdown.
  EXPECT_EQ(timer.size(), told + 1) << "the countdown of a round that is decided still runs";
  EXPECT_EQ(timer.back().remainingCooldown, Rules().arenaModeConfigs.roundDuration);

  // Whoever has seen enough of the boons need not wait for them to go.
  Play("wait-for ArenaPopupViewBoon \n tap Close \n wait-for PopupArenaCoolDown 1");
  AwaitRound();
  EXPECT_EQ(Battle().OpponentActor->vitals->GetHealthPercent(), 1);
  Kill(Battle().PlayerActor);
  AwaitRoundEnd();
  AwaitRound();
  // The score is one round each by now, so this third round decides the battle. When both fall,
  // the player does not get it.
  for (const Ref<Hero>& hero : {Battle().PlayerActor, Battle().OpponentActor}) Kill(hero);
  AwaitRoundEnd();
  EXPECT_FALSE(rounds[2].PlayerWin) << "nobody was left standing";
  // Back must not close the defeat popup; only Continue leads on to the event screen.
  Play(R"(wait-for ArenaPopupDefeat
          expect ArenaPopupDefeat/Points -6
          back
          expect ArenaPopupDefeat
          tap Continue
          wait-for ScreenEvent
          wait 2
          back
          wait-gone ScreenEvent)");
  EXPECT_EQ(Clock::TimeScale(), 1);
  EXPECT_TRUE(ScreenNavigator::IsOnlyMainMenuOpen());
}

// The game is shut 0.1 seconds after the blow, before the result could be shown or confirmed. The
// battle must still count as played today after the restart.
TEST_F(ArenaBattleTest, ClosingTheGameAfterTheDecidingBlowChangesNothing) {
  Rules().arenaModeConfigs.totalRound = 2;
  Begin();
  Run(5);  // No battle is over sooner.
  Kill(Battle().PlayerActor);
  Run(0.1);
  Play("restart \n wait-for MainMenu \n wait 2");
  EXPECT_TRUE(Player().ArenaRoammingData->UserData.IsPlayBattleToday);
}

// With a round of 3 seconds, 2.9 seconds is still regular time and 3.4 is overtime. Attack doubles
// during overtime and must be back at its calm value once the round has ended.
TEST_F(ArenaBattleTest, WhenTheTimeIsUpAnOvertimeWithMoreAttackDecidesByHealth) {
  Rules().arenaModeConfigs.roundDuration = 3;
  Rules().arenaModeConfigs.overtimeDuration = 2;
  Begin();
  const auto attack = [](const Ref<Hero>& hero) { return hero->attributes->GetModifiedValue(AttributeType::Attack); };
  const float calm = attack(Battle().OpponentActor);
  Run(2.9);
  EXPECT_THAT(timer, Each(testing::Field(&BattleCooldown::isOverTime, false)));
  Run(0.5);
  EXPECT_TRUE(timer.back().isOverTime);
  EXPECT_NEAR(attack(Battle().OpponentActor), 2 * calm, 1);
  AwaitRoundEnd();
  EXPECT_FALSE(rounds[0].PlayerWin) << "both were unhurt";
  EXPECT_NEAR(attack(Battle().OpponentActor), calm, 1);

  AwaitRound();
  // In the first round equal health went to the opponent. Ten points less on his side are now
  // enough to turn the decision.
  Battle().OpponentActor->vitals->AddHealth(-10);
  AwaitRoundEnd();
  EXPECT_TRUE(rounds[1].PlayerWin);
}

TEST_F(ArenaBattleTest, TheScreenFollowsEachHeroAlone) {
  Begin();
  const Ref<Transform> screen = ScreenNavigator::GetScreenLast()->GetTransform();
  // A bar is filled by scaling it along x, so the scale is the share shown: 50 rage reads as about
  // 0.5.
  const auto filled = [&](std::string_view bar) { return screen->Find(bar)->LocalScale().x; };
  Battle().OpponentActor->activeSkillManager->ResetRage(50);
  EXPECT_NEAR(filled("Opponent/Rage/Fill"), 0.5, 0.05);
  EXPECT_EQ(filled("Player/Rage/Fill"), 0);

  AgentVitals& opponent = *Battle().OpponentActor->vitals;
  opponent.AddHealth(-opponent.GetHealthMax() / 2);
  EXPECT_NEAR(filled("Opponent/Health/Fill"), 0.5, 0.01);
  // Twice the maximum would scale the bar to 2. It has to stop at 1 and not grow out of its frame.
  opponent.SetHealth(2 * opponent.GetHealthMax());
  opponent.OnHealthChanged();
  EXPECT_EQ(filled("Opponent/Health/Fill"), 1);
  EXPECT_EQ(filled("Player/Health/Fill"), 1);
}

TEST_F(ArenaBattleTest, BothGetTheSameBoonsUntilNoneIsLeft) {
  // Excluding every boon and then taking one off the list leaves a pool of exactly one, which
  // makes the random choice predictable. The list belongs to the shared rules and is changed in
  // place.
  std::vector<int>& excluded = Rules().excludedBoons;
  for (const auto& boon : DataLab::GetAll<Boon>()) excluded.push_back(boon->DbKey());
  std::erase(excluded, BoonIds::_1_DamageIncrement);
  std::vector<Ref<Hero>> receivers;
  // Subscribed before Begin, because the boons are handed out before the fight opens.
  Bus::Subscribe<BoonSelected>([&](const BoonSelected& pick) { receivers.push_back(pick.agent.As<Hero>()); });
  Begin();
  EXPECT_THAT(receivers, ElementsAre(Battle().PlayerActor, Battle().OpponentActor)) << "for runes that count boons";
  const auto held = [](const Ref<Hero>& hero) {
    std::vector<int> ids;
    for (const BoonRuntimePtr& boon : hero->boonManager->GetBoons(BoonIncomeSource::UserSelected))
      ids.push_back(boon->boonId);
    return ids;
  };
  EXPECT_THAT(held(Battle().PlayerActor), ElementsAre(BoonIds::_1_DamageIncrement));
  EXPECT_EQ(held(Battle().OpponentActor), held(Battle().PlayerActor));
  // One entry stands for both heroes: the choice is generated once and given to each of them.
  EXPECT_THAT(Battle().BoonGenerate, SizeIs(1));
}

TEST_F(ArenaBattleTest, AFaultLeadsBackToTheMenu) {
  Rules().boonGenWeights.clear();
  ExpectError("[Arena] State Machine Error: BoonGenWeights is null");
  // Begin is of no use here, since it waits for a fight that never opens.
  Play("duel 2 40000 7 40000 \n wait-for ScreenEvent \n wait 2 \n back \n wait-gone ScreenEvent");
}

// An unknown hero is replaced by the default one, while the opponent's valid weapon 40005 stays as
// given.
TEST_F(ArenaBattleTest, RecordsThatThisVersionDoesNotKnowFightWithWhatItHas) {
  Begin("999 99999 7 40005");
  EXPECT_EQ(Battle().PlayerActor->GetHeroDataConfiguration().HeroId, UserModels::HeroDefault);
  EXPECT_EQ(Battle().OpponentActor->GetHeroDataConfiguration().EquippedWeapon->DbKey, 40005);
}

TEST_F(ArenaBattleTest, LeavingDuringTheFightEndsItWithoutAResult) {
  Begin();
  ArenaBattleConfiguration& battle = Battle();
  // Puts something into the list, so that finding it empty afterwards proves that leaving clears
  // it.
  battle.BoonGenerate.resize(1);
  Bus::Publish(OnExitBattle{});
  EXPECT_FALSE(battle.PlayerActor);
  EXPECT_TRUE(battle.BoonGenerate.empty());
  // The extra second gives a state machine that was not stopped the chance to go on and report a
  // round.
  Run(1);
  EXPECT_FALSE(Utils::InjectObject<ArenaGameStateMachine>()->IsRunning());
  EXPECT_TRUE(rounds.empty());
}

TEST_F(ArenaBattleTest, TheTestersPanelDecidesIt) {
  Play("skip-tutorials \n cheats");
  // Calls the button's handler directly, so a press works wherever the panel is and whatever lies
  // over it.
  const auto press = [](std::string_view button) {
    GameSetup::Instance()->GetComponentInChildren<UICheat>()->Find<BaseButton>(button)->onClick();
  };
  press("btnMaxMyHp");  // outside the arena it does nothing
  Begin();
  press("buttonSpawnEnemy");  // Nor does this in it.
  press("btnOneMyHp");
  EXPECT_EQ(Battle().PlayerActor->vitals->Health, 1);
  press("btnMaxOppHp");
  EXPECT_GT(Battle().OpponentActor->vitals->Health, 1e6f);
  Play("offline on");  // The points will move once there is a line.
  press("btnWinArena");
  // The panel goes away first, so that it cannot be in the way of the tap on Continue.
  GameSetup::Instance()->GetComponentInChildren<UICheat>()->Owner().SetActive(false);
  Play("wait-for ArenaPopupVictory \n expect ArenaPopupVictory/Points 30 \n tap Continue \n wait-for ScreenEvent");
  // The button wins the whole battle, so one round end is reported and not the two that a victory
  // otherwise takes.
  EXPECT_THAT(rounds, SizeIs(1));
}

TEST_F(ArenaBattleTest, AnotherMapTakesThePlaceOfTheFirst) {
  Begin();
  const Ref<ArenaMapManager> maps = Utils::InjectObject<ArenaMapManager>();
  const Ref<ArenaMapConfiguration> first = maps->Map;
  int loads = 0;
  maps->OnMapLoaded.Subscribe([&] { ++loads; });
  const Ref<ArenaMapConfiguration> second = Await(maps->LoadEnvironment(Battle().ArenaMapKey));
  // The reference to the first map turns empty once the map is destroyed, so this proves that the
  // old one does not stay in the scene beside the new one.
  EXPECT_FALSE(first);
  EXPECT_TRUE(second && second == maps->Map);
  EXPECT_EQ(loads, 1);
  // A key that does not lead to a map gives an empty reference.
  EXPECT_FALSE(Await(maps->LoadEnvironment("Hero_Sword")));
}

}  // namespace
