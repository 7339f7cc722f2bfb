/*
 * Checks that an AI step read from asset JSON gets its sequence type by name and its nested jump
 * value.
 */
#include "movement/input/character_ai_action.h"

TEST(CharacterAIAction, IsReadFromData) {
  const auto step = FromJson<CharacterAIAction>(
      Json::Parse(R"({"sequenceType": "OnWallHit", "action": {"jump": {"value": true}}})"), JsonStyle::Asset);
  EXPECT_EQ(step.sequenceType, SequenceType::OnWallHit);
  EXPECT_TRUE(step.action.jump.value);
}
