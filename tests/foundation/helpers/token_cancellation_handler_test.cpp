/*
 * Checks that a reusable cancellation handler keeps its uses apart: links and notifications belong
 * to the current use, a token handed out earlier keeps its own links, and a timeout carries over
 * to the next use.
 */
#include "foundation/helpers/token_cancellation_handler.h"

#include "support/engine_test.h"

namespace {

class TokenHandlerTest : public EngineTest {
 protected:
  TokenHandlerTest() {
    handler.OnCanceled.Subscribe([this] { ++cancellations; });
  }

  TokenCancellationHandler handler;
  int cancellations = 0;
};

TEST_F(TokenHandlerTest, EachUseHasItsOwnLinks) {
  const CancelSource first, second;
  const CancelToken firstUse = handler.AddToken({first.Token(), handler.Token(), {}}).Token();
  handler.Renew({second.Token(), second.Token()});
  first.Cancel();
  EXPECT_TRUE(firstUse.IsCancelled());
  EXPECT_EQ(cancellations, 0);

  second.Cancel();
  handler.CancelSafe();
  EXPECT_EQ(cancellations, 1);
  // The first source was cancelled above, so linking to it cancels the new use at once and takes
  // the count from 1 to 2.
  handler.Renew({first.Token()});
  EXPECT_EQ(cancellations, 2);

  const CancelToken lastUse = handler.Renew().Token();
  handler.Dispose();
  handler.CancelSafe();
  EXPECT_FALSE(lastUse.IsCancelled());
}

TEST_F(TokenHandlerTest, TheLatestTimeoutSurvivesRenewal) {
  handler.SetTimeout(TimeSpan::FromSeconds(1)).SetTimeout(TimeSpan::FromSeconds(2)).Renew();
  Run(1.5);
  // 1.5 s is past the replaced timeout of 1 s; the one of 2 s has passed by 2.1 s.
  EXPECT_EQ(cancellations, 0);
  Run(0.6);
  EXPECT_TRUE(handler.Token().IsCancelled());
}

}  // namespace
