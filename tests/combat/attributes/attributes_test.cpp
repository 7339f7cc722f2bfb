/*
 * Checks how a set of stats combines base values, growth and modifiers, starting from a preset
 * with an Attack of 100. The tests attach or change modifiers through AgentAttributes and then
 * read the total. Modifiers go to the base or to the total by separate calls, and can be taken off
 * again by object or by source.
 */
#include "combat/attributes/agent_attributes.h"
#include "combat/attributes/attribute_formulas.h"
#include "config/attributes/attribute_presets.h"
#include "support/engine_test.h"

namespace {

using enum AttributeType;
using enum MathOperation;

class AttributesTest : public EngineTest {
 protected:
  AttributesTest() {
    const auto preset = std::make_shared<AttributePreset>();
    // The second Attack is ignored with a warning, ExpMax gains 20 a level, and 100.5 reads back
    // as a maximum health of 100.
    preset->data = {{Attack, 100}, {ExpMax, 100, 20}, {HealthMax, 100.5f}, {Attack, 7}};
    stats->m_preset = preset;
    stats->Initialize();
  }

  static std::shared_ptr<AttributeModifierPreset> Boost(TimeOperation permanence, int maxStacks = 0) {
    const auto preset = AttributeModifierPreset::New();
    preset->target = Attack;
    preset->amount = 10;
    preset->seconds = 2;
    preset->permanence = permanence;
    preset->maxStacks = maxStacks;
    return preset;
  }
  float Total() const { return stats->GetModifiedValue(Attack); }

  Ref<AgentAttributes> stats = Make<AgentAttributes>();
};

TEST_F(AttributesTest, GainsAddUpAndLossesCompound) {
  // From 100, (100 + 10) * 1.5 = 165 and two gains of 50 percent make 200, but two such losses
  // leave 100 * 0.5 * 0.5 = 25. MultiplyPercent adds its positive factors, 1.5 + 1.5 = 3, and a
  // value of 0 changes nothing.
  const std::pair<std::vector<std::pair<MathOperation, float>>, float> cases[] = {
      {{{AddPercent, 50}, {Add, 10}}, 165},
      {{{AddPercent, 50}, {AddPercent, 50}}, 200},
      {{{AddPercent, -50}, {AddPercent, -50}}, 25},
      {{{MultiplyPercent, 150}, {MultiplyPercent, 150}}, 300},
      {{{MultiplyPercent, -20}, {MultiplyPercent, 0}}, 80},
      {{{MultiplyBase, 3}, {MultiplyCurrent, 3}}, 100},
  };
  for (const auto& [modifiers, total] : cases) {
    for (const auto& [operation, value] : modifiers)
      stats->AttachModifier(MakeModifier(Attack, operation, value, "test"));
    EXPECT_FLOAT_EQ(Total(), total);
    stats->DetachModifierFromSource("test");
  }
  EXPECT_EQ(CountLogged(LogLevel::Warning, "Duplicate AttributeType: Attack"), 1);
  EXPECT_EQ(stats->GetMaxHealth(), 100);
}

TEST_F(AttributesTest, RefusedModifiersAreNeitherCountedNorAnnounced) {
  int announced = 0;
  stats->OnModifierAdded.Subscribe([&] { ++announced; });
  const auto limited = Boost(TimeOperation::SemiPermanent, 3);
  for (int i = 0; i < 4; ++i) EXPECT_EQ(stats->AttachModifier(limited), i < 3);
  EXPECT_FALSE(stats->AttachBaseModifier(Boost(TimeOperation::Permanent)));
  EXPECT_TRUE(stats->AttachModifier(limited->Clone()));
  // Three stacks of limited plus its clone, which has a stack count of its own; detaching limited
  // takes all three and leaves the clone's 10.
  EXPECT_EQ(announced, 4);

  stats->DetachModifier(limited);
  EXPECT_EQ(Total(), 110);
  EXPECT_THROW(stats->DetachModifier(MakeModifier(Rage, Add, 1)), std::out_of_range);
}

TEST_F(AttributesTest, OnlyTemporaryModifiersRunOut) {
  stats->AttachModifier(Boost(TimeOperation::Temporary));
  stats->AttachModifier(Boost(TimeOperation::SemiPermanent));
  // Although Temporary, this one does not run out, since it went into the base: 130 falls to 120,
  // not 110.
  stats->AttachBaseModifier(Boost(TimeOperation::Temporary));
  Run(1.9);
  EXPECT_EQ(Total(), 130);
  Run(0.2);
  EXPECT_EQ(Total(), 120);
}

TEST_F(AttributesTest, AModifierCanBeChangedAndOutliveItsStat) {
  const ModifierPtr modifier = MakeModifier(Attack, Add, 10);
  stats->AttachModifier(modifier);
  modifier->SetValue(30);
  // With true the value changes but the stat is not updated, so the total stays at 130 until the
  // recalculation.
  modifier->SetValue(50, true);
  EXPECT_EQ(Total(), 130);
  stats->ForceRecalculateAllModifiers();
  EXPECT_EQ(Total(), 150);

  stats->Initialize();
  modifier->SetValue(70);
  EXPECT_EQ(Total(), 100);
}

TEST_F(AttributesTest, ACopyKeepsSourcesWhicheverBaseNamesThem) {
  // The base is doubled before the flat gain: 100 * 2 + 5 = 205. The source is named here through
  // one base class and below through another, whose pointers may differ for the same object.
  stats->AttachBaseModifier(MakeModifier(Attack, AddPercent, 100, static_cast<IAgentAttributes*>(stats.Get())));
  stats->AttachModifier(MakeModifier(Attack, Add, 5));
  DefaultAgentAttributes copy;
  copy.SetData(*stats);
  EXPECT_EQ(copy.GetModifiedValue(Attack), 205);
  copy.DetachModifierFromSource(stats.As<Component>());
  EXPECT_EQ(copy.GetModifiedValue(Attack), 105);
  EXPECT_EQ(Total(), 205);
}

TEST_F(AttributesTest, OnlyStatsThatStartedAtZeroReportToTheSet) {
  std::vector<AttributeType> changed;
  stats->OnAttributeChanged.Subscribe([&](AttributeType type) { changed.push_back(type); });
  // Attack started at 100, so this change goes unreported; the percent stat is not in the preset
  // and does report. Together they give (100 + 100) * 1.25 = 250.
  stats->AttachModifier(MakeModifier(Attack, Add, 100));
  stats->AttachModifier(MakeModifier(AttackPercentAdd, Add, 25));
  EXPECT_EQ(changed, std::vector{AttackPercentAdd});
  EXPECT_EQ(stats->GetAttack(), 250);
}

TEST_F(AttributesTest, GrowthReachesTheTotalOnlyWithTheBase) {
  stats->AddLevel(3);
  EXPECT_EQ(stats->Get(ExpMax), 160);
  EXPECT_EQ(stats->GetModifiedValue(ExpMax), 100);
  stats->AddBase(ExpMax, -500);
  // The base of 100 stops at 0 instead of -400, and three levels of 20 make 60.
  EXPECT_EQ(stats->GetModifiedValue(ExpMax), 60);
  stats->AddLevel(-5);
  EXPECT_EQ(stats->GetLevel(), 0);
}

TEST_F(AttributesTest, TrueEffectIsTheFlatChange) {
  stats->AttachModifier(MakeModifier(Attack, Add, 100));
  // Attack stands at 200 on a base of 100: AddPercent takes 3 percent of the base, 3, while
  // MultiplyPercent takes it of the total, 6. After removal the modifier holds the negated flat
  // change.
  const std::pair<MathOperation, float> cases[] = {
      {Add, 3}, {MultiplyBase, 200}, {MultiplyCurrent, 200}, {AddPercent, 3}, {MultiplyPercent, 6}};
  for (const auto& [operation, effect] : cases) {
    const ModifierPtr modifier = MakeModifier(Attack, operation, 3);
    modifier->ApplyToTarget(*stats);
    modifier->RemoveFromTarget(*stats);
    EXPECT_FLOAT_EQ(modifier->Value(), -effect) << EnumName(operation);
  }
}

}  // namespace
