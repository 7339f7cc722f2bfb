/*
 * Applies status effects to a spawned enemy, with the hero as giver in most cases, and compares
 * the stacks, time left, damage and messages that result. Definitions are built in code where the
 * numbers matter and taken from the shipped data where the status itself is tested. Nearly
 * everything goes through the enemy's status manager, which decides whether a new status is added,
 * merged, refused or exchanged for an old one. Tests that try several cases clear the manager
 * after each, since a leftover status would change the next result.
 */
#include "combat/status/character_status_applier.h"
#include "combat/status/over_time_modules.h"
#include "combat/status/status_variables.h"
#include "support/battle_test.h"

namespace {

using enum StatusIdentifier;
using Definition = StatusManager::Definition;

class StatusManagerTest : public BattleTest {
 protected:
  // Each call makes a separate definition, even for the same kind, so two calls describe rivals
  // rather than doses of one status.
  static Definition Define(StatusIdentifier kind, float baseValue = 1) {
    auto data = std::make_shared<StatusEffectData>();
    data->statusIdentifier = kind;
    data->baseValue = baseValue;
    return data;
  }
  // Doses stack only when the same definition is added again, so tests keep the result and reuse
  // it.
  static Definition Stacking(StackingBehaviour behaviour) {
    const Definition data = Define(Stun);
    data->allowEffectStacking = true;
    data->stackingBehaviour = behaviour;
    return data;
  }
  // Without a duration the status takes the time its definition gives, and a limit of -1 leaves
  // the stacks unlimited. The result is empty when no new status or stack was accepted.
  StatusManager::Status Add(const Definition& data, std::optional<float> duration = {}, int stack = 1, int limit = -1) {
    return manager->AddStatusEffect(data, hero, enemy, duration, stack, limit);
  }
  /// The stacks and the time left of each status.
  std::vector<std::pair<int, float>> Held() const {
    std::vector<std::pair<int, float>> held;
    for (const auto& status : manager->effects()) held.emplace_back(status->stack.Value(), status->duration);
    return held;
  }
  using Stacks = std::vector<std::pair<int, float>>;

  // The order of these members matters: both characters must exist before the manager is taken
  // from the enemy.
  Ref<Hero> hero = SpawnHero();
  Ref<BaseEnemy> enemy = SpawnEnemy();
  Ref<StatusManager> manager = enemy->statusApplier->statusManager;
};

TEST_F(StatusManagerTest, StacksUpToItsLimit) {
  using enum StackingBehaviour;
  // One stack for 2 s, then three for 3 s, then one for 4 s, with a limit of 3.
  const std::map<StackingBehaviour, Stacks> cases{{StackNewStatusEffect, {{1, 2}, {2, 3}}},
                                                  {StackDuration, {{4, 11}}},
                                                  {StackValue, {{4, 2}}},
                                                  {StackValueAndResetDuration, {{4, 4}}}};
  // A new status is trimmed to the room that is left, so 3 stacks become 2 beside the first. The
  // merging behaviours take the whole dose while they are below the limit: 1 + 3 = 4.
  // StackDuration turns each stack into time, 2 + 3 * 3 = 11 s.
  for (const auto& [behaviour, expected] : cases) {
    const Definition data = Stacking(behaviour);
    Add(data, 2, 1, 3);
    Add(data, 3, 3, 3);
    // The limit is reached by now, so the dose is refused under every behaviour.
    // StackValueAndResetDuration still sets the time to 4 s, although it returns nothing.
    EXPECT_FALSE(Add(data, 4, 1, 3));
    EXPECT_EQ(Held(), expected) << EnumName(behaviour);
    manager->RemoveAllStatusEffects(enemy);
  }
}

TEST_F(StatusManagerTest, ChoosesBetweenStatusesThatDoNotStack) {
  using enum NonStackingBehaviour;
  // The first two numbers describe the newcomer, the last two what must remain.
  struct Case {
    NonStackingBehaviour behaviour;
    float value, duration, keptValue, keptDuration;
  };
  // Each meets a status of 10 with 4 s left.
  for (const Case& test : {Case{MatchHighestValue, 20, 6, 20, 8},
                           {MatchHighestValue, 5, 6, 10, 7},
                           {TakeHighestValue, -20, 1, -20, 1},
                           {TakeHighestValue, 5, 9, 10, 4},
                           {TakeHighestValue, 10, 9, 10, 9},
                           {TakeHighestDuration, 20, 3, 10, 4},
                           {TakeNewest, 1, 1, 1, 1},
                           {TakeOldest, 20, 9, 10, 4},
                           {TakeOldestAndResetDuration, 20, 9, 10, 9}}) {
    // MatchHighestValue converts the weaker status into time at the stronger value. Against 20 for
    // 6 s, the old 10 for 4 s is worth 2 s, giving 8; a newcomer of 5 for 6 s is worth 3 s at 10,
    // giving 7. TakeHighestValue compares sizes without the sign, so -20 beats 10, and equal
    // values keep the longer time.
    Add(Define(Stun, 10), 4);
    const Definition second = Define(Stun, test.value);
    // The behaviour is set on the newcomer alone, so it is the arriving definition that decides.
    second->nonStackingBehaviour = test.behaviour;
    // Three stacks are asked for, yet one is expected, because these definitions do not allow
    // stacking.
    Add(second, test.duration, 3);
    EXPECT_EQ(Held(), (Stacks{{1, test.keptDuration}})) << EnumName(test.behaviour);
    EXPECT_EQ(manager->effects().at(0)->data->baseValue, test.keptValue) << EnumName(test.behaviour);
    manager->RemoveAllStatusEffects(enemy);
  }
}

TEST_F(StatusManagerTest, ConditionsAddRemoveAndBlock) {
  const Definition burn = DataLab::Require<StatusEffectData>(StatusDataIds::FireStatus);
  // The conditions in turn: an empty one that only logs an error, one that removes the burn itself
  // if a Slow is present, one that removes the Hindering group if a Slow is present, and one that
  // adds a Bleed if there is no Slow.
  burn->conditions = {{},
                      {.searchable = {StatusDataIds::SlowStatus}, .add = false, .data = {StatusDataIds::FireStatus}},
                      {.searchable = {StatusDataIds::SlowStatus},
                       .add = false,
                       .configurable = ConditionalConfigurable::Group,
                       .group = StatusEffectGroup::GetGroup({"Hindering"})},
                      {.searchable = {StatusDataIds::SlowStatus},
                       .exists = false,
                       .data = {StatusDataIds::BleedStatus},
                       .timing = ConditionalTiming::Inherited}};
  AllowError("nothing to search for");
  enemy->statusApplier->ApplyColdStatusEffect(hero, StatusDataIds::SlowStatus);
  // With the Slow present the burn is blocked and the Slow removed with its group. No Bleed
  // appears in this call, although the Slow is gone when it ends.
  EXPECT_FALSE(Add(burn, 7));
  EXPECT_EQ(Held(), Stacks());
  // Now there is no Slow, so the burn stays and brings the Bleed, which inherits its 7 s.
  Add(burn, 7);
  EXPECT_EQ(Held(), (Stacks{{1, 7}, {1, 7}}));
  EXPECT_TRUE(manager->HasStatus(Bleed));
}

TEST_F(StatusManagerTest, EndsByClockEventPredicateOrOverride) {
  Event<> turn;
  bool isOver = false;
  Add(Define(Stun), 1);
  // This one is timed by the event: each call takes 2 from its 4, so it lasts for two turns
  // however much time passes.
  manager->AddStatusEffect(Define(Slow), hero, enemy, 4, turn, 2, 1);
  manager->AddStatusEffect(Define(Heal), hero, enemy, [&] { return isOver; }, 1);
  // Stops 0.1 s short of the first status's end, so all three must still be there after one turn.
  Run(0.9);
  turn();
  EXPECT_EQ(Held().size(), 3);
  turn();
  isOver = true;
  Run(0.2);
  EXPECT_EQ(Held(), Stacks());

  // While the override is set, the event replaces the clock for a status added with a plain
  // duration. Two seconds of running take nothing from the 1.5, and one turn takes 1.
  StatusManager::SetGlobalTimeOverride(turn, 1);
  Add(Define(Stun), 1.5);
  Run(2);
  turn();
  EXPECT_EQ(Held(), (Stacks{{1, 0.5}}));
  // With the override gone, the remaining 0.5 s runs down by the clock again.
  StatusManager::UnsetGlobalTimeOverride();
  Run(0.6);
  EXPECT_EQ(Held(), Stacks());
}

TEST_F(StatusManagerTest, EachStackTicksUntilItIsCut) {
  const Definition data = Stacking(StackingBehaviour::StackNewStatusEffect);
  data->modules = {{std::make_shared<DamageOverTimeModule>(), std::make_shared<DamageOverTimeInstance>()}};
  const auto& changes = Listen<OnStatusEffectChanged>();
  const float health = enemy->vitals->Health;
  for (const int stacks : {3, 1}) {
    // The callback sets the strength before the first tick, which falls at the moment of adding.
    // Each of the 3 + 1 stacks therefore deals its 25 at once.
    manager->AddStatusEffect(data, hero, enemy, 9.0f, stacks, -1, [](StatusEffect& s) { s.incrementalValue = 0.25f; });
  }
  EXPECT_EQ(enemy->vitals->Health, health - 4 * 25);
  // The cut of three takes the newer status with its single stack and then two from the older one,
  // which the last message reports. One stack remains and ticks once more in the next 1.5 s, for
  // five ticks in all.
  manager->RemoveStatusEffect(data, enemy, 3);
  EXPECT_EQ(changes.back().stack, 2);
  Run(1.5);
  EXPECT_EQ(enemy->vitals->Health, health - 5 * 25);
}

// Both are given three times. With a base value of 5, the poison would reach 0.15 while the burn
// stayed at 0.05.
TEST_F(StatusManagerTest, PoisonGrowsWithEachDoseAndABurnDoesNot) {
  const auto strengthOf = [this](StatusIdentifier kind) {
    return manager->GetStatusEffects({}, kind).at(0)->incrementalValue;
  };
  CharacterStatusApplier& applier = *enemy->statusApplier;
  for (int i = 0; i < 3; ++i) {
    applier.ApplyFireStatusEffect(hero, StatusDataIds::FireStatus);
    applier.ApplyPoisonStatusEffect(hero, StatusDataIds::PoisonStatus, 0);
  }
  const auto percentOf = [](int id) { return DataLab::Require<StatusEffectData>(id)->baseValue; };
  EXPECT_FLOAT_EQ(strengthOf(Fire), percentOf(StatusDataIds::FireStatus) / 100);
  EXPECT_FLOAT_EQ(strengthOf(Poison), percentOf(StatusDataIds::PoisonStatus) * 3 / 100);
  // Any other has the strength that its giver sets.
  EXPECT_EQ(Add(Define(Stun, 10))->incrementalValue, 0);
}

TEST_F(StatusManagerTest, TheHeroSuffersAStatusOnHisFeetAndIsNotProtectedByIt) {
  Run(0.1);
  const float health = hero->vitals->Health;
  hero->statusApplier->ApplyFireStatusEffect(enemy, StatusDataIds::FireStatus);
  // No time passes between the burn and this check, so the loss is the tick dealt on application.
  EXPECT_LT(hero->vitals->Health, health);
  EXPECT_FALSE(hero->vitals->takeNoDamage);
  // A tick must not start the protection that could swallow the enemy's next hit.
  EXPECT_GT(Hit(enemy, hero, 10).damage, 0);
}

TEST_F(StatusManagerTest, AFirstTickMayKillAndNothingOutlivesTheBearer) {
  CharacterStatusApplier& applier = *enemy->statusApplier;
  applier.ApplyPoisonStatusEffect(hero, StatusDataIds::PoisonStatus, 0);
  // One point of health is left, so the burn's first tick kills while the status is still being
  // added. The cold that follows meets a dead enemy and must not be recorded.
  enemy->vitals->SetHealth(1);
  // Listening starts after the poison was given, so its arrival is not among the messages counted.
  const auto& changes = Listen<OnStatusEffectChanged>();
  applier.ApplyFireStatusEffect(hero, StatusDataIds::FireStatus);
  applier.ApplyColdStatusEffect(hero, StatusDataIds::SlowStatus);
  EXPECT_EQ(manager->effectBeforeDeath, (std::vector{Poison, Fire}));
  EXPECT_EQ(changes.size(), 2);
  EXPECT_EQ(Held(), Stacks());

  enemy->vitals->Revive();
  EXPECT_TRUE(manager->effectBeforeDeath.empty());
  applier.ApplyFireStatusEffect(hero, StatusDataIds::FireStatus);
  PoolManager::Despawn(enemy->Owner());
  // Read after the despawn, because the burn has already dealt its first tick.
  const float health = enemy->vitals->Health;
  Run(2);
  EXPECT_EQ(enemy->vitals->Health, health);
}

TEST_F(StatusManagerTest, VariablesFollowTheStatusesThatNameThem) {
  const StatusNameId speedName{StatusNameType::Float, Slow, 1}, stunnedName{StatusNameType::Bool, Stun, 1};
  StatusFloat speed(10, speedName, true);
  StatusBool stunned(false, stunnedName);
  speed.SetManager(manager);
  stunned.SetManager(manager);
  const Definition data = Stacking(StackingBehaviour::StackNewStatusEffect);
  // Three stacks of 2 raise the speed from 10 to 16. Of the two contradicting flags, true wins.
  data->effects = {{.statusName = speedName, .floatValue = 2},
                   {.statusName = stunnedName, .boolValue = true},
                   {.statusName = stunnedName, .boolValue = false}};
  Add(data, 1, 3);
  const Definition haste = Define(Heal, 0.5f), mire = Define(Slow);
  // This effect takes its amount from the base value of 0.5, so it raises 16 by half, to 24. The
  // other uses its own -30 after the multiplication, and the result of -6 is held at 0.
  haste->effects = {{speedName, ValueModifier::Multiplicative, true}};
  mire->effects = {{speedName, ValueModifier::PostAdditive, false, -30}};
  Add(haste);
  EXPECT_EQ(float{speed}, 24);
  EXPECT_TRUE(bool{stunned});
  Add(mire);
  EXPECT_EQ(float{speed}, 0);
  // All three have ended by now, including the two added without a duration, so the variables
  // return to their starting values.
  Run(1.1);
  EXPECT_EQ(float{speed}, 10);
  EXPECT_FALSE(bool{stunned});
}

TEST_F(StatusManagerTest, BurnsAlikeAtEveryFrameRate) {
  // Sets the frame length and the health anew for each rate, so that the rate is all that differs.
  // Four seconds must cover the whole burn, or what is left of it would add to the next
  // measurement.
  const auto burnt = [&](double rate) {
    frameSeconds = 1 / rate;
    enemy->vitals->SetHealth(200);
    enemy->statusApplier->ApplyFireStatusEffect(hero, StatusDataIds::FireStatus);
    Run(4);
    return 200 - enemy->vitals->Health;
  };
  const float usual = burnt(60);
  EXPECT_GT(usual, 0);
  // Rates of 61 and 75 do not divide the tick interval evenly, where a tick might be lost or
  // gained at the end.
  for (const double rate : {30, 61, 75}) EXPECT_FLOAT_EQ(burnt(rate), usual) << rate;
}

}  // namespace
