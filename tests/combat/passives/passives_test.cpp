/*
 * Attaches passives to an enemy through its source handler and follows them from start to end.
 * Attach returns a task, and the time between that call and its completion is where a passive is
 * not yet listed and its owner may die. One kind of passive is a pooled scene object with a
 * duration, the other a plain object whose update is set by the test.
 */
#include "combat/passives/gameplay_passive.h"
#include "combat/passives/passive_source_handler.h"
#include "support/battle_test.h"

namespace {

// Doubles the damage its bearer takes and counts how often it was applied.
struct Frailty : DuraionableGameplayPassive, IDamageTakenModifier {
  Task<> OnApplyPassive() override {
    ++applied;
    return {};
  }
  void CalculateDamage(Damage&, float& result) override { result *= 2; }
  int applied = 0;
};
REGISTER_COMPONENT(Frailty)

/// A passive without an object in the scene.
struct Scripted : Object, IPassive {
  Task<> Initialize(Ref<CharacterActor>) override { return {}; }
  // The function must be set before the first update, because calling an empty one throws.
  void OnUpdate() override { update(); }
  std::function<void()> update;
};

class PassivesTest : public BattleTest {
 protected:
  PassivesTest() {
    AddTemplate("Frailty", R"({"Frailty": {"duration": 1}, "BasePassivePlacement": {"position": "Center"}})");
  }
  Ref<Frailty> Rent() { return Await(PoolManager::Spawn("Frailty"))->GetComponent<Frailty>(); }

  const Ref<BaseEnemy> enemy = SpawnEnemy();
  // Bound to the enemy's own handler, so it has to be declared after the enemy.
  IPassiveSourceHandler& passives = enemy->HandlerPassive();
};

TEST_F(PassivesTest, APassiveIsListedAfterItsStartAndGoesWhenItsTimeIsUp) {
  const Ref<Frailty> frailty = Rent();
  frailty->Key = "frail";
  const Task<> attach = passives.Attach(frailty);
  EXPECT_FALSE(passives.ContainPassive("frail"));
  Await(attach);
  EXPECT_EQ(passives.GetPassive<Frailty>("frail"), frailty);
  // Asking for one passive by the base type finds nothing, while the list by that type includes
  // it.
  EXPECT_FALSE(passives.GetPassive<BaseGameplayPassive>());
  EXPECT_EQ(passives.GetPassives<BaseGameplayPassive>().size(), 1);
  EXPECT_NEAR(frailty->GetTransform().Position().y, enemy->MidPosition().y, 0.1f);
  EXPECT_EQ(Hit(nullptr, enemy, 10).damage, 20);

  // Just past the duration of 1 second: the object is switched off and a hit of 10 counts as 10
  // again, not 20.
  Run(1.1);
  EXPECT_FALSE(frailty->Owner().IsActive());
  EXPECT_EQ(Hit(nullptr, enemy, 10).damage, 10);
}

TEST_F(PassivesTest, OneWhoseOwnerDiesDuringItsStartIsNeverApplied) {
  const Ref<Frailty> frailty = Rent();
  const Task<> attach = passives.Attach(frailty);
  // The owner dies between the call and its completion. The task must still finish, without
  // applying or listing the passive.
  Kill(nullptr, enemy);
  Await(attach);
  Run(0.2);
  EXPECT_EQ(frailty->applied, 0);
  EXPECT_FALSE(frailty->Owner().IsActive());
  EXPECT_TRUE(passives.GetPassives<IPassive>().empty());
}

TEST_F(PassivesTest, AnUpdateMayKillTheOwner) {
  std::vector<int> updated;
  for (const int number : {1, 2, 3}) {
    const auto passive = std::make_shared<Scripted>();
    passive->update = [&, number] {
      updated.push_back(number);
      if (number == 2) Kill(nullptr, enemy);
    };
    passives.Attach(passive).Forget();
  }
  Step(2);
  // Updates run from the newest to the oldest. Number 2 kills the owner, so 1 is not reached, and
  // the second step adds nothing.
  EXPECT_EQ(updated, (std::vector{3, 2}));
}

}  // namespace
