/*
 * Checks what a blow looks, sounds and feels like: floating numbers, hurt and death sounds,
 * interrupted thinking, knockback and immunity, along with combo counts and area hazards. Most
 * tests spawn an enemy, strike it, let time run and then read texts, sounds and speed. The effects
 * unfold over time, so the pauses between steps are part of what is tested.
 */
#include "ai/bosses/boss_3001/enemy_3001.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "combat/damage/character_damage_event_processor.h"
#include "combat/damage/damagable_object.h"
#include "combat/damage/enemy_damage_event_processor.h"
#include "combat/damage/formulas.h"
#include "combat/units/enemy_brain.h"
#include "domain/messages/combat_messages.h"
#include "domain/records/user_models.h"
#include "movement/states/character_state_controller.h"
#include "movement/states/helpless_states.h"
#include "platform/core/bus.h"
#include "support/battle_test.h"
#include "support/own_texts.h"

namespace {

using Texts = std::vector<std::string>;

// Counting ForceDoNothing tells how often the enemy flinched, and `paused` holds the latest order,
// so a test can tell when a flinch ends.
struct WatchedBrain : Component, IEnemyBrain {
  void Initialize() override {}
  void ForceDoNothing() override { ++interruptions; }
  void PauseThinking(bool pause) override { paused = pause; }
  int interruptions = 0;
  bool paused = false;
};
// Registration lets the JSON template name this type as a part.
REGISTER_COMPONENT(WatchedBrain)

class ReactionsTest : public BattleTest {
 protected:
  /// A still enemy at x = 5 with a brain to watch, and whatever else is given.
  void SpawnWatched(const std::string& parts) {
    UseTexts("battle", R"({"block": "BLOCK"})");
    // `parts` is pasted into the template's object, so it must be a list of JSON members without a
    // trailing comma.
    AddTemplate("Watched", R"({"base": "unit_character", "layer": "GroundEnemy", "WatchedBrain": {}, "EnemyVitals": {},
                               "EnemyAttributes": {"preset": "Stats_Enemy"}, )" +
                               parts + "}");
    enemy = SpawnEnemy(5, "Watched");
    brain = enemy->GetComponent<WatchedBrain>();
  }
  float Speed() const { return enemy->characterActor->Velocity().x; }
  Ref<CharacterState> HeroState() const { return hero->characterStateController->CurrentState; }

  const Ref<Hero> hero = SpawnHero();
  Ref<BaseEnemy> enemy;
  Ref<WatchedBrain> brain;
};

TEST_F(ReactionsTest, AWeaponHitShowsANumberFlinchesAndPushes) {
  SpawnWatched(R"("BaseEnemy": {}, "EnemyDamageEventProcessor": {"KnockBackForce": 400, "KnockBackDuration": 0.15,
                  "IsKnockHorizontal": true})");
  // A status tick shows its number but neither interrupts the brain nor makes a sound, which is
  // why two interruptions are counted at the end for three hits.
  Hit(hero, enemy, 7, DamageType::Poison, SourceDamageType::StatusEffect);
  EXPECT_FALSE(brain->paused);
  EXPECT_EQ(Heard("Common_Hurt") + Heard("Element"), 0);

  Hit(hero, enemy, 42);
  Run(0.1);
  EXPECT_EQ(FloatingTexts(), (Texts{"7", "42"}));
  EXPECT_EQ(Heard("Common_Hurt"), 1);
  EXPECT_GT(Speed(), 0);
  // By the next check 0.2 seconds have passed, more than the 0.15 of the push.
  Run(0.1);
  EXPECT_EQ(Speed(), 0);

  // Without a source nothing pushes, and the second flinch outlasts the first.
  Hit(nullptr, enemy, 1);
  Run(0.2);
  EXPECT_TRUE(brain->paused);
  EXPECT_EQ(Speed(), 0);
  Run(0.15);
  EXPECT_FALSE(brain->paused);
  EXPECT_EQ(brain->interruptions, 2);

  Kill(hero, enemy);
  EXPECT_EQ(Heard("Common_Die"), 1);
  Run(3);
  EXPECT_TRUE(FloatingTexts().empty());
}

TEST_F(ReactionsTest, EveryHitButATickMakesOneSound) {
  enemy = SpawnSturdyEnemy(5);
  for (const SourceDamageType kind : EnumValues<SourceDamageType>()) {
    for (const DamageType element : {DamageType::Kinetic, DamageType::Fire}) {
      if (kind == SourceDamageType::Weapon && element == DamageType::Fire) continue;  // sounds as both
      // Sounds pile up over the loop, so a hit is judged by the difference it makes.
      const int before = Heard("");
      Hit(hero, enemy, 10, element, kind);
      EXPECT_EQ(Heard("") - before, kind == SourceDamageType::StatusEffect ? 0 : 1) << EnumName(kind);
    }
  }
}

TEST_F(ReactionsTest, AHitTakenDoesNotLookLikeAHitDealt) {
  enemy = SpawnEnemy();
  Hit(hero, enemy, 10);
  Hit(enemy, hero, 10);
  Run(0.1);
  const auto texts = DamageTextManager::LiveTexts();
  ASSERT_EQ(texts.size(), 2);
  EXPECT_NE(texts[0]->valueText->style.outline, texts[1]->valueText->style.outline);
}

TEST_F(ReactionsTest, AHitThatABoonAnswersWithAKillShowsFirstAndOnlyOneDeathFollows) {
  Bus::Subscribe<Damage>(hero.Get(), [this](const Damage& hit) {
    // The kill happens inside the handling of the hit itself, yet the 7 must appear first. Testing
    // for 7 also keeps the killing blow from setting off another kill.
    if (hit.Value == 7) Kill(hero, enemy);
  });
  SpawnWatched(R"("BaseEnemy": {}, "EnemyDamageEventProcessor": {})");
  Hit(hero, enemy, 7);
  Run(0.1);
  EXPECT_EQ(FloatingTexts().at(0), "7");
  EXPECT_EQ(Heard("Common_Die"), 1);
}

TEST_F(ReactionsTest, AShieldBlocksFromTheFrontOnly) {
  SpawnWatched(R"("Enemy1005": {"shield": "Shield"}, "children": {"Shield": {"BoxCollider2D": {"isTrigger": true}}},
                  "Enemy1005DamageEventProcessor": {"shieldCollider": "Shield", "KnockBackForce": 400, "KnockBackDuration": 1})");
  EXPECT_EQ(Hit(hero, enemy, 10).orientation, AttackOrientation::Front);
  Run(0.1);
  EXPECT_EQ(FloatingTexts(), Texts{"BLOCK"});
  EXPECT_FALSE(brain->paused);
  EXPECT_EQ(Speed(), 0);

  // Until now the enemy faced the hero, so the shield took the blow: no number, flinch or push.
  // Looking towards x = 100 turns its back on him, and the same hit has its full effect.
  enemy->FacingTarget({100, 0, 0});
  Run(0.1);
  EXPECT_EQ(Hit(hero, enemy, 10).orientation, AttackOrientation::Back);
  Run(0.1);
  EXPECT_EQ(FloatingTexts(), (Texts{"BLOCK", "10"}));
  EXPECT_TRUE(brain->paused);
  EXPECT_GT(Speed(), 0);
}

TEST_F(ReactionsTest, ABossOutsideItsWindowShowsBlock) {
  SpawnWatched(R"("Enemy3001": {}, "Enemy3001DamageEventProcessor": {})");
  Hit(hero, enemy, 10);
  enemy.As<Enemy3001>()->CanTakeDamage = false;
  Hit(hero, enemy, 10);
  Run(0.1);
  EXPECT_EQ(FloatingTexts(), (Texts{"10", "BLOCK"}));
}

TEST_F(ReactionsTest, TheSilentBossIsPushedButNeverFlinches) {
  SpawnWatched(R"("BaseEnemy": {}, "Enemy3004DamageEventProcessor": {"KnockBackForce": 400, "KnockBackDuration": 1})");
  Hit(hero, enemy, 10);
  Run(0.1);
  EXPECT_GT(Speed(), 0);
  // Neither count can be negative, so a sum of 0 rules out both a flinch and a hurt sound.
  EXPECT_EQ(brain->interruptions + Heard("Common_Hurt"), 0);
}

TEST_F(ReactionsTest, TheHeroIsThrownBackAndImmuneForAMoment) {
  enemy = SpawnEnemy();
  enemy->FacingTarget(hero->MidPosition());
  Hit(enemy, hero, 30);
  EXPECT_TRUE(HeroState().Is<GetHurtState>());
  EXPECT_EQ(Heard("Hero_Male_Voice_Hurt") + Heard("Hero_Female_Voice_Hurt"), 1);
  // The hero is thrown to negative x. A quarter of a second in, another blow does nothing and
  // shows no number; half a second later he can be hurt again.
  Run(0.25);
  EXPECT_LT(hero->MidPosition().x, -0.5f);
  EXPECT_EQ(Hit(enemy, hero, 30).damage, 0);
  Run(0.5);

  hero->abilities->AddAbility(AbilityEnum::HolyShield73, std::make_shared<HolyShield73Ability>(1));
  // The shield lets this hit through and protects him afterwards: still immune at 0.9 seconds,
  // longer than the usual moment, and mortal again at 1.1.
  EXPECT_EQ(Hit(enemy, hero, 20).damage, 20);
  Run(0.1);
  EXPECT_EQ(FloatingTexts(), (Texts{"30", "20"}));
  Run(0.8);
  EXPECT_TRUE(hero->vitals->takeNoDamage);
  Run(0.2);

  Kill(enemy, hero);
  Run(0.1);
  EXPECT_TRUE(HeroState().Is<Death>());
}

TEST_F(ReactionsTest, InADuelBothCryAndTheRivalSoundsAsAnEnemyToo) {
  hero->GetHeroDataConfiguration().Record = std::make_shared<UserModels>();
  Damage hit(10, DamageType::Kinetic, nullptr, hero, SourceDamageType::Weapon), tick = hit;
  tick.IsDOT = true;
  for (const int team : {Formulas::ALLY_TEAM_ID, Formulas::OPPONENT_TEAM_ID}) {
    hero->vitals->SetTeamId(team);
    const int cries = Heard("Hero_"), hits = Heard("Common_Hurt");
    // ApplyHaptic is called directly, so no damage is worked out. The hit and the tick together
    // bring two cries on either team, and for the opponent's team one common hurt sound as well.
    for (const Damage& each : {hit, tick}) hero->damageEventProcessor->ApplyHaptic(each);
    EXPECT_EQ(Heard("Hero_") - cries, 2);
    EXPECT_EQ(Heard("Common_Hurt") - hits, team == Formulas::OPPONENT_TEAM_ID ? 1 : 0);
  }
}

TEST_F(ReactionsTest, AComboCountsSwingsAndLapses) {
  const auto& events = Listen<ComboEvent>();
  // Successes at about 0, 0.05 and 0.1 seconds make two events, so hits close enough together
  // count as one swing.
  for (const double gap : {0.05, 0.05, 0.0}) {
    hero->OnDealDamageSuccess(Damage());
    Run(gap);
  }
  ASSERT_EQ(events.size(), 2);
  EXPECT_EQ(events.back().combo, 2);
  // Waiting past twice the reset time still brings a single event, so a lapse is announced once.
  Run(ConfigConstants::TimeResetCombo() * 2 + 1);
  ASSERT_EQ(events.size(), 3);
  EXPECT_EQ(events.back().combo, 0);
}

TEST_F(ReactionsTest, AHazardStrikesOnlySoManyWithinItsCircle) {
  for (const float x : {20, 23, 26, 40}) SpawnEnemy(x);
  const auto& hits = Listen<Damage>();
  const auto bolt = Make<DamagableObject>();
  // Three enemies, at 20, 23 and 26, lie within 6 of x = 23, and the limit of two leaves one
  // unharmed. At 40 the circle holds just the last one. `hits` goes on filling between the
  // strikes.
  bolt->radius = 6;
  bolt->SetDamage(9)
      .SetMaxTarget(2)
      .SetLayerTarget(Layers::EnemiesMask | Layers::WallMask)
      .SetPosition({23, 1})
      .DealDamage();
  EXPECT_EQ(hits.size(), 2);
  bolt->SetPosition({40, 1}).DealDamage();
  ASSERT_EQ(hits.size(), 3);
  EXPECT_EQ(hits.back().Target, units->enemies.back());
  EXPECT_EQ(hits.back().Element, DamageType::Lightning);
}

}  // namespace
