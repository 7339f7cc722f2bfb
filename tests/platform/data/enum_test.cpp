/*
 * Declares enums through macros and checks their tables of values and names against the compiler's
 * own values, then the conversions to text and back.
 */
#include "platform/data/enum.h"

#include <gmock/gmock.h>

namespace {

// The initialisers mix explicit and implied values, so Campaign is 0 and Battle_Pass 17. Strong is
// 6, which makes Weak ~6 & 7 = 1, the same as Fly.
ENUM(Mode, None = -1, Campaign, ArenaPvP = 0x10, Battle_Pass, SSR = 1'000, Legacy = Campaign, )
FLAG_ENUM(Trait, Fly = 1 << 0, Boss = 1 << 1, Elite = 1 << (1 + 1), Strong = Boss | Elite, Weak = ~Strong & 7)

struct Door {
  NESTED_ENUM(State, Shut, Open)
};

TEST(Enum, TableAgreesWithTheCompiler) {
  using enum Mode;
  using enum Trait;
  EXPECT_THAT(EnumValues<Mode>(), testing::ElementsAre(None, Campaign, ArenaPvP, Battle_Pass, SSR, Legacy));
  EXPECT_THAT(EnumValues<Trait>(), testing::ElementsAre(Fly, Boss, Elite, Strong, Weak));
}

TEST(Enum, NamesComeInThreeFormsAndStrangersAsNumbers) {
  // Legacy shares the value 0 with Campaign, and the first name declared wins.
  EXPECT_EQ(EnumName(Mode::Legacy), "Campaign");
  EXPECT_EQ(EnumLowerName(Mode::Battle_Pass), "battle_pass");
  EXPECT_EQ(EnumSnakeName(Mode::Battle_Pass), "battle_pass");
  EXPECT_EQ(EnumSnakeName(Mode::ArenaPvP), "arena_pv_p");
  // Snake form splits before each capital, even within a run of them.
  EXPECT_EQ(EnumSnakeName(Mode::SSR), "s_s_r");
  EXPECT_EQ(EnumSnakeName(Mode(99)), "99");
  EXPECT_EQ(fmt::format("{} {}", Door::State::Open, Trait::Fly | Trait::Boss), "Open 3");
}

TEST(Enum, ParsesNames) {
  EXPECT_EQ(ParseEnum<Mode>("Legacy"), Mode::Campaign);
  EXPECT_EQ(ParseEnum<Mode>("ssr"), std::nullopt);
  EXPECT_EQ(ParseEnum<Mode>("ssr", true), Mode::SSR);
  EXPECT_EQ(ParseSnakeEnum<Mode>("arena_pv_p"), Mode::ArenaPvP);
}

}  // namespace
