/*
 * Checks delayed and repeated method calls on a component, and the short texts for scores and
 * prices. Run advances engine time, so calls fall due without real waiting.
 */
#include "foundation/helpers/game_extensions.h"

#include "foundation/helpers/score_text.h"
#include "support/engine_test.h"
#include "support/logged.h"

namespace {

struct Bells : Component {
  void Ring() { ++rings; }
  void Knock() { ++knocks; }
  int rings = 0;
  int knocks = 0;
};

using GameExtensionsTest = EngineTest;

TEST_F(GameExtensionsTest, CallsComeLaterRepeatAndAreCancelledByMethod) {
  Bells& bells = *Make<Bells>();
  GameExtensions::InvokeRepeating(bells, &Bells::Ring, 0, 1);
  GameExtensions::Invoke(bells, &Bells::Knock, 3);
  Run(2.5);
  // Rings come at 0, 1 and 2 seconds.
  EXPECT_EQ(std::pair(bells.rings, bells.knocks), std::pair(3, 0));
  GameExtensions::CancelInvoke(bells, &Bells::Ring);
  Run(5);
  EXPECT_EQ(std::pair(bells.rings, bells.knocks), std::pair(3, 1));

  ExpectError("[Invoke] time < 0: -1");
  GameExtensions::Invoke(bells, &Bells::Knock, 0);
  GameExtensions::InvokeRepeating(bells, &Bells::Knock, 5, -1);
  // Both calls knock at once, without a Run: a delay of 0 does not wait, and the negative interval
  // logs the error and knocks just once.
  EXPECT_EQ(bells.knocks, 3);
}

TEST(ScoreTextTest, ScoresKeepFourDigitsAndPricesTheirCents) {
  // Shortened scores are cut, not rounded: 1,234,599 gives 1234.5k.
  for (const auto& [score, text] :
       {std::pair(999'999.0, "999,999"), {1e6, "1,000k"}, {1'234'599, "1234.5k"}, {5e9, "5,000M"}, {2e18, "2,000aa"}}) {
    EXPECT_EQ(NumberExtentions::ScoreShow(score), text);
  }
  EXPECT_EQ(NumberExtentions::PriceShow(4.99), "4.99");
  EXPECT_EQ(NumberExtentions::PriceShow(1200), "1,200");
}

}  // namespace
