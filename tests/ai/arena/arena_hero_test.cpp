/*
 * Sets two heroes with brains of their own against each other, and checks their duels, manoeuvres,
 * dodges and rage. Enter builds one hero with his side, weapon and behaviour. Begin needs both of
 * them, because it makes each the other's target before it starts the battle on their blackboards.
 * BeginWith does all this for a player with a few given actions and an opponent with none. A test
 * then lets them fight, or forces an action and reads its effect on input, position or blackboard.
 */
#include <gmock/gmock.h>

#include "ai/arena/hero_brain.h"
#include "ai/arena/hero_considerations.h"
#include "ai/enemy_test.h"
#include "combat/damage/character_damage_event_processor.h"
#include "combat/skills/active_skill_manager.h"
#include "domain/items/item_state.h"
#include "movement/input/character_brain.h"
#include "movement/states/attack.h"
#include "movement/states/character_state_controller.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "support/logged.h"

namespace {

/// In the order of their item keys.
const std::vector<std::string> kWeapons{"Sword", "DualDagger", "Heavy",    "Katana",
                                        "Spear", "Knuckle",    "Shuriken", "Cannon"};

class ArenaHeroTest : public EnemyTest {
 protected:
  ArenaHeroTest() { AddWalls(-20, 30); }

  Ref<Hero> Enter(bool isPlayer, const std::string& weapon, const std::string& behavior, int heroId = 1) {
    const auto hero =
        Instantiate<Hero>("Hero_" + weapon, {.position = Vec3(isPlayer ? -10 : 10, 0, 0), .scope = scope.get()});
    hero->GetHeroDataConfiguration().HeroId = heroId;
    // The key is 40000 plus the weapon's place in the list: Katana, at index 3, gets 40003. The
    // order of the list therefore matters, and a name that is not in it would give 40008.
    const int weaponKey = 40000 + static_cast<int>(std::ranges::find(kWeapons, weapon) - kWeapons.begin());
    hero->GetHeroDataConfiguration().EquippedWeapon = ItemState::CreateItem(weaponKey, ItemRarity::Common);
    hero->Owner().tag = isPlayer ? "Player" : "Opponent";
    hero->Owner().SetLayer(isPlayer ? Layers::Player : Layers::Opponent);
    // Tag, layer and target mirror each other on the two sides, so that each hero looks for the
    // other.
    hero->TargetTag = isPlayer ? "Opponent" : "Player";
    hero->TargetLayer = isPlayer ? Layers::Opponent : Layers::Player;
    hero->TargetLayerMask = LayerMask::Of(hero->TargetLayer);
    if (!isPlayer) hero->vitals->SetTeamId(887);
    hero->characterBrain->SetBrainType(true);
    // Hero id, weapon and side are set above, so they are in place for whatever the initialization
    // reads.
    hero->Initialize();
    hero->attributes->Initialize();
    hero->damageEventProcessor->SkipGetHurt(true);
    hero->damageEventProcessor->SkipInvulnerable(true);
    hero->vitals->Initialize();
    hero->characterStateController->GetState(StateRole::GroundAttack).As<GroundAttack>()->DisableMovement();
    const Ref<HeroBrain> brain = hero->Owner().AddComponent<HeroBrain>();
    brain->context = hero;
    brain->SetBehavior(Assets::Load<AgentBehavior>(behavior));
    return hero;
  }

  void Begin() {
    for (const Ref<Hero>& hero : {player, opponent}) BrainOf(hero)->Initialize();
    BrainOf(player)->SetTarget(opponent);
    BrainOf(opponent)->SetTarget(player);
    // The heroes have their targets but not yet the flag, so they should still stand where they
    // entered. The duel test checks this.
    Run(0.2);
    for (const Ref<Hero>& hero : {player, opponent}) BoardOf(hero)->SetBool(GameWorldIds::BattleStarted, true);
  }

  /// The player has these actions, and the opponent stands still.
  void BeginWith(std::string_view actions, int heroId = 1) {
    const auto behavior = [](std::string_view list) {
      return fmt::format(R"({{"type": "AgentBehavior", "actionSets": [{{"actions": [{}]}}]}})", list);
    };
    // Stored under data/ with an extension, while Enter loads them by the bare name.
    Global<AssetStore>().Add("data/Tried.json", behavior(actions));
    Global<AssetStore>().Add("data/Still.json", behavior(""));
    player = Enter(true, "Sword", "Tried", heroId);
    opponent = Enter(false, "Sword", "Still");
    Begin();
  }

  static Ref<HeroBrain> BrainOf(const Ref<Hero>& hero) { return hero->GetComponent<HeroBrain>(); }
  static Ref<BlackBoard> BoardOf(const Ref<Hero>& hero) { return hero->GetComponent<BlackBoard>(); }
  bool Rests() { return BoardOf(player)->GetBool(GameWorldIds::CooldownActive); }
  // Starts an action by its place in the first action set, which is its place in the JSON list,
  // without waiting for the brain to choose it.
  void Force(int index) {
    BrainOf(player)->ForceActionChange(BrainOf(player)->Behavior()->ActionSets()[0]->Actions()[index]);
  }

  Ref<Hero> player;
  Ref<Hero> opponent;
};

class ArenaDuelTest : public ArenaHeroTest, public testing::WithParamInterface<std::string> {};

TEST_P(ArenaDuelTest, TwoHeroesFightToAKill) {
  player = Enter(true, GetParam(), "Behavior_Arena_" + GetParam());
  opponent = Enter(false, GetParam(), "Behavior_Arena_" + GetParam(), 2);
  Begin();
  EXPECT_FALSE(BrainOf(player)->CheckDuplicateActionId());
  EXPECT_NEAR(X(player), -10, 0.01) << "before the round";
  TimeUntil([&] { return player->vitals->Health <= 0 || opponent->vitals->Health <= 0; }, 120);
  // The higher of the two health shares is below 1, so the winner has been hurt too.
  EXPECT_LT(std::max(player->vitals->GetHealthPercent(), opponent->vitals->GetHealthPercent()), 1);
  // After the kill the survivor gets three seconds to finish his attack. The flag may stay set
  // only on the dead.
  Run(3);
  for (const Ref<Hero>& hero : {player, opponent}) {
    EXPECT_FALSE(hero->vitals->Health > 0 && BoardOf(hero)->GetBool(GameWorldIds::IsAttacking));
  }
}

// Names each duel after its weapon.
INSTANTIATE_TEST_SUITE_P(Weapons, ArenaDuelTest, testing::ValuesIn(kWeapons),
                         [](const auto& info) { return info.param; });

TEST_F(ArenaHeroTest, ADodgePressesOnTimeEvenAfterItIsReplaced) {
  BeginWith(
      R"({"type": "CheckDodgeAction", "isUsingCooldown": false}, {"type": "HeroDoubleJumpDash"}, {"type": "HeroIdleAction"})");
  Force(0);
  EXPECT_TRUE(BoardOf(player)->GetBool(GameWorldIds::IsDodgeActive));
  EXPECT_NEAR(BoardOf(player)->GetVector2(GameWorldIds::DetectionOriginOffset).x, 5, 0.05);
  // The dodge was told not to use a cooldown, so none begins.
  EXPECT_FALSE(Rests());

  // The jump and dash is replaced at once by idling, yet its presses below must still come, and at
  // their times.
  Force(1);
  Force(2);
  const CharacterActions& input = player->characterBrain->characterActions;
  // The first jump is let go after 0.05 seconds, the second pressed 0.5 later, the dash 0.45 after
  // that, and the rest begins 0.05 later: about 1.05 in all.
  EXPECT_NEAR(TimeUntil([&] { return !input.jump.value; }), 0.05, 0.02);
  EXPECT_NEAR(TimeUntil([&] { return input.jump.value; }), 0.5, 0.02);
  EXPECT_NEAR(TimeUntil([&] { return input.dash.value; }), 0.45, 0.04);
  EXPECT_NEAR(TimeUntil([&] { return Rests(); }), 0.05, 0.02);
  EXPECT_FALSE(input.dash.value || BoardOf(player)->GetBool(GameWorldIds::IsDodgeActive));
}

TEST_F(ArenaHeroTest, MovingManoeuvresCarryHimTowardsTheOpponentOrTheMiddle) {
  BeginWith(R"({"type": "HeroDash"}, {"type": "HeroDashToCenter"}, {"type": "HeroMoveJump", "timeToMove": 0.3},
               {"type": "HeroMoveDoubleJump", "timeToMove": 0.7}, {"type": "HeroMoveTowardTarget"})");
  for (int action = 0; action < 5; ++action) {
    // Each manoeuvre starts from the same place, facing away from the opponent and with no rest
    // left from the one before, so he has to turn by himself.
    player->characterActor->Teleport(Vec3(-15, 0, 0));
    player->characterActor->FacingTarget(Vec3(-100, 0, 0));
    BoardOf(player)->SetBool(GameWorldIds::CooldownActive, false);
    Force(action);
    Run(2.5);
    EXPECT_GT(X(player), -12) << action;
    // The first four end in a rest; moving towards the target, at index 4, does not.
    EXPECT_EQ(Rests(), action < 4) << action;
  }
}

TEST_F(ArenaHeroTest, HeCastsWhenHisRageIsFullAndCanAgainAfterwards) {
  player = Enter(true, "Sword", "Behavior_Arena_Sword");
  opponent = Enter(false, "Sword", "Behavior_Arena_Sword");
  Begin();
  // A paused opponent cannot disturb the casts, and with a million health he outlasts them.
  BoardOf(opponent)->SetBool(GameWorldIds::PauseGame, true);
  SetStat(opponent, AttributeType::HealthMax, 1e6);
  // Run again so that his health is taken from the raised maximum.
  opponent->vitals->Initialize();
  const Ref<ActiveSkillManager> skills = player->activeSkillManager;
  for (int cast = 0; cast < 2; ++cast) {
    skills->ResetRage(100);
    // Rage that is no longer full shows that he has cast.
    TimeUntil([&] { return !skills->IsFullRage(); }, 6);
    EXPECT_FALSE(BoardOf(player)->GetBool(GameWorldIds::CanUseSkill0));
    // The skill must be free again before the next pass fills his rage. The second pass shows that
    // the first cast has left nothing blocked.
    TimeUntil([&] { return BoardOf(player)->GetBool(GameWorldIds::CanUseSkill0); });
  }
}

TEST_F(ArenaHeroTest, ConsiderationsLearnTheirActionAndTheirHerosReach) {
  // The hero's id is 5, which picks the second range entry, [5, 9, 1], and so a reach of 9 rather
  // than 6.
  BeginWith(R"({"type": "HeroIdleAction", "actionId": 2, "considerations": [{"type": "IsEqualActionId"},
                 {"type": "PvP_Skill_InRange_Consideration", "skillRangeConfigs": [[3, 6, 2], [5, 9, 1]]}]},
               {"type": "HeroIdleAction", "actionId": 2})",
            5);
  const auto& considerations = BrainOf(player)->Behavior()->ActionSets()[0]->Actions()[0]->Considerations();
  // His current action is not the one with this id until it is forced.
  EXPECT_EQ(considerations[0]->GetValue({}), 0);
  Force(0);
  EXPECT_EQ(considerations[0]->GetValue({}), 1);
  const auto& range = static_cast<AIInRangeConsideration&>(*considerations[1]);
  // The JSON names no layer; the mask comes from the hero, whose target is the opponent.
  EXPECT_EQ(range.TargetLayer, Layers::OpponentMask);
  EXPECT_EQ(range.MaxDetectionDistance, 9);
  // Both actions carry the id 2 on purpose.
  ExpectError("Duplicate actionId detected: 2");
  EXPECT_TRUE(BrainOf(player)->CheckDuplicateActionId());
}

}  // namespace
