/*
 * Tests health, shield, immunity, death and experience on an object that carries only attributes
 * and vitals, with round maxima that make the sums easy to follow. The two parts are linked both
 * ways: changed maxima move the health, and experience raises the level held by the attributes.
 * Damage messages are collected as plain values, so a test can tell a hit that was reported as
 * zero from one that was never reported.
 */
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/agent_abilities.h"
#include "combat/vitals/agent_vitals.h"
#include "config/attributes/attribute_presets.h"
#include "platform/core/bus.h"
#include "support/engine_test.h"

namespace {

using enum AttributeType;

class VitalsTest : public EngineTest {
 protected:
  // The preset and the link to the vitals must be in place before the attributes are initialized,
  // and the vitals come last because they start from those maxima.
  VitalsTest() {
    const auto preset = std::make_shared<AttributePreset>();
    preset->data = {{HealthMax, 100}, {ExpMax, 100}, {EnergyMax, 50}};
    stats->m_preset = preset;
    stats->Vitals = vitals;
    stats->Initialize();
    vitals->Initialize();
    Bus::Subscribe<Damage>([this](const Damage& hit) { published.push_back(hit.Value); });
  }

  static Damage Hit(float value) { return {value, DamageType::Kinetic, nullptr, nullptr, {}}; }

  // Declared before the vitals, which are added to this component's owner.
  Ref<AgentAttributes> stats = Make<AgentAttributes>();
  Ref<AgentVitals> vitals = stats->Owner().AddComponent<AgentVitals>();
  std::vector<float> published;
};

TEST_F(VitalsTest, HitsRoundDownAndTicksUp) {
  // The hit keeps its 12.7 in the result and the message, but health loses 12, from 100 to 88.
  EXPECT_EQ(vitals->TakeDamage(Hit(12.7f)).damage, 12.7f);
  EXPECT_EQ(vitals->Health, 88);
  // This path rounds up: 13 is taken and reported, leaving 75.
  EXPECT_EQ(vitals->Damage(Hit(12.7f)).damage, 13);
  // Immunity lasts as long as the hold exists, so it has to be kept in a variable. The blocked hit
  // is still published, with a value of 0.
  const Immunity::Hold immune = vitals->takeNoDamage.Begin();
  vitals->TakeDamage(Hit(50));
  EXPECT_EQ(vitals->Health, 75);
  EXPECT_EQ(published, (std::vector<float>{12.7f, 13, 0}));
}

TEST_F(VitalsTest, ImmunityLastsUntilNobodyHoldsItOrANewLifeBegins) {
  Immunity::Hold dash = vitals->takeNoDamage.Begin(), revival = vitals->takeNoDamage.Begin();
  dash.reset();
  EXPECT_TRUE(vitals->takeNoDamage);
  // Ends every hold of the old life, including the one that has not been released.
  vitals->Revive();
  EXPECT_FALSE(vitals->takeNoDamage);
  dash = vitals->takeNoDamage.Begin();
  // The hold from the old life is released late and must not affect the new one.
  revival.reset();
  EXPECT_TRUE(vitals->takeNoDamage) << "a hold of the last life ended it";
}

TEST_F(VitalsTest, AShieldHoldsHealthStillUntilItBreaks) {
  vitals->SetHealth(60);
  vitals->AddVirtualHealth(30);
  vitals->TakeDamage(Hit(20));
  // Healing has no effect while a shield is up, so health stays at 60.
  vitals->Heal({10, stats, stats});
  EXPECT_EQ(vitals->Health, 60);
  EXPECT_EQ(vitals->VirtualHealth, 10);
  // The hit that uses up the last 10 of the shield also costs health its full 10.
  vitals->TakeDamage(Hit(10));
  EXPECT_EQ(vitals->Health, 50);
  EXPECT_EQ(vitals->MaxVirtualHealth, 30);
}

TEST_F(VitalsTest, HealthFollowsItsMaximum) {
  std::vector<float> shown;
  vitals->RegenHealth.Subscribe([&](float amount) { shown.push_back(amount); });
  vitals->SetHealth(60);
  // A maximum raised from 100 to 110 gives the same 10 to the current health.
  stats->AttachModifier(MakeModifier(HealthMax, MathOperation::AddPercent, 10));
  EXPECT_EQ(vitals->Health, 70);
  // The extra argument makes the change silent: the maximum becomes 200, but health is not raised
  // and nothing is shown.
  stats->AttachModifier(MakeModifier(HealthMax, MathOperation::AddPercent, 90), true);
  EXPECT_EQ(vitals->Health, 70);
  // The base falls to 90 and, with 100 percent added, the maximum to 180. Health loses the same
  // 20.
  stats->AttachBaseModifier(MakeModifier(HealthMax, MathOperation::Add, -10));
  EXPECT_EQ(vitals->Health, 50);
  // The maximum is now (90 - 70) * 2 = 40, and health is cut down to it.
  stats->AttachModifier(MakeModifier(HealthMax, MathOperation::Add, -70));
  EXPECT_EQ(vitals->Health, 40);
  EXPECT_EQ(shown.size(), 1u);
}

TEST_F(VitalsTest, DiesOnceAndStartsANewLife) {
  int deaths = 0;
  vitals->OnKilled.Subscribe([&] { ++deaths; });
  const CancelToken beforeSpawn = vitals->DeadCancellationTokenRef();
  vitals->Revive();
  const int firstLife = vitals->LifeId();

  vitals->TakeDamage(Hit(500));
  // None of these calls may affect the dead: no second death, no further message and no healing.
  vitals->Damage(Hit(5));
  vitals->Die(Hit(5));
  vitals->Heal({10, stats, stats});
  EXPECT_EQ(deaths, 1);
  // The braces make a list of one element, the value 500.
  EXPECT_EQ(published, std::vector<float>{500});
  EXPECT_EQ(vitals->Health, 0);
  // Unlike Heal, this changes the health of a dead character too.
  vitals->AddHealth(10);
  EXPECT_EQ(vitals->Health, 10);
  EXPECT_TRUE(beforeSpawn.IsCancelled());

  Step();
  vitals->Revive();
  EXPECT_GT(vitals->LifeId(), firstLife);
  EXPECT_TRUE(vitals->IsFullHealth());
  EXPECT_FALSE(vitals->DeadCancellationTokenRef().IsCancelled());
  // Exactly the full health, so reaching zero is enough to die.
  vitals->TakeDamage(Hit(100));
  EXPECT_EQ(deaths, 2);
}

TEST_F(VitalsTest, ExperienceCarriesOverLevels) {
  vitals->SetExperience(80);
  vitals->AddEnergy(-45);
  // 80 + 250 = 330 pays for three levels of 100 and leaves 30. Gaining levels also refills the
  // energy, which stood at 5.
  vitals->Learn(250);
  EXPECT_EQ(stats->GetLevel(), 3);
  EXPECT_EQ(vitals->Experience, 30);
  EXPECT_EQ(vitals->Energy, 50);

  // At the highest level, more experience must not raise it further.
  vitals->MaxLevelAgent = 3;
  vitals->Learn(500);
  // The cap is lifted again, so what stops the next gain is the maximum of 0, which must not lead
  // to endless levels.
  vitals->MaxLevelAgent = 10;
  stats->OverrideBase(ExpMax, 0);
  vitals->Learn(500);
  EXPECT_EQ(stats->GetLevel(), 3);
}

TEST_F(VitalsTest, NeedAttributes) {
  ExpectError("Vitals must have Attributes to work!");
  // Without attributes on the same object, the component logs the error and switches itself off.
  EXPECT_FALSE(Make<AgentVitals>()->IsEnabled());
}

TEST_F(VitalsTest, AnAbilitySlotKeepsItsFirstRecord) {
  struct Mark : IAbility {};
  struct Other : IAbility {};
  const auto abilities = Make<AgentAbilities>();
  const auto mark = std::make_shared<Mark>();
  abilities->AddAbility(AbilityEnum::HitMark, mark);
  // The second record is dropped with a warning, and the first stays in its slot.
  abilities->AddAbility(AbilityEnum::HitMark, std::make_shared<Mark>());
  EXPECT_EQ(CountLogged(LogLevel::Warning, "Agent already has ability: HitMark"), 1);
  EXPECT_EQ(abilities->GetAbility<Mark>(AbilityEnum::HitMark), mark);
  // Asking for the wrong type throws, whereas an empty slot gives null.
  EXPECT_THROW(abilities->GetAbility<Other>(AbilityEnum::HitMark), std::bad_cast);
  abilities->RemoveAbility(AbilityEnum::HitMark);
  EXPECT_EQ(abilities->GetAbility<Mark>(AbilityEnum::HitMark), nullptr);
}

}  // namespace
