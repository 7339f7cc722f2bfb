/*
 * Checks how attributes are written as text and how a modifier preset is cloned.
 */
#include "config/attributes/attribute_presets.h"

#include "config/attributes/attribute_id.h"
#include "support/engine_test.h"

namespace {

using AttributePresetsTest = EngineTest;

TEST_F(AttributePresetsTest, StatsAreShownAsNumbersOrPercentages) {
  using AttributeExtensions::IsAttributePercent;
  EXPECT_EQ(std::ranges::count_if(EnumValues<AttributeType>(), [](auto type) { return IsAttributePercent(type); }), 36);
  // The operation can make a plain stat a percentage: AddPercent does, MultiplyPercent does not.
  EXPECT_TRUE(IsAttributePercent(AttributeType::HealthMax, MathOperation::AddPercent));
  EXPECT_FALSE(IsAttributePercent(AttributeType::HealthMax, MathOperation::MultiplyPercent));
  // Fractions are cut off, not rounded: 12.7 gives 12%, and 100 + 3 × 2.5 = 107.5 gives 107.
  EXPECT_EQ((Attribute{AttributeType::DodgeChance, 12.7f}.GetStringValue(0)), "12%");
  EXPECT_EQ((Attribute{AttributeType::Attack, 100, 2.5f}.GetStringValue(3)), "107");
  EXPECT_EQ(AttributeTypes::Ids().size(), 77);
  EXPECT_EQ(AttributeTypes::SerializableAttTypes().back().Value, 78);
}

TEST_F(AttributePresetsTest, ACloneKeepsItsClassAndDescribesItself) {
  EquipmentAttributeModifierPreset preset;
  preset.Reset();
  preset.affinity = 2;
  preset.maxStacks = 3;
  // The new amount goes into the copy alone; the original keeps the 50 set by Reset. The cast
  // below throws if the clone lost its derived class.
  const auto copy = preset.Clone(7.5f);
  EXPECT_EQ(dynamic_cast<EquipmentAttributeModifierPreset&>(*copy).affinity, 2);
  EXPECT_EQ(copy->GetDescription(), "Temporary. Add HealthMax by 7.5 for 8 seconds. Stacks up to 3 times.");
  EXPECT_EQ(preset.amount, 50);
}

}  // namespace
