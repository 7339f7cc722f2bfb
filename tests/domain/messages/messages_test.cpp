/*
 * Checks that publishing through the sequential filter completes only once the slow handler has
 * finished, and that an exception the handler throws reaches the publisher.
 */
#include "domain/messages/boon_messages.h"
#include "domain/messages/sequential_execution_filter.h"
#include "support/engine_test.h"

namespace {

struct SlowGranter : Object {
  Task<> Grant(BoonPerk perk, CancelToken token) {
    // The wait puts both the grant and the failure after a suspension, so a publish that did not
    // await the handler would miss them.
    co_await Delay(1, token);
    if (perk.BoonId < 0) throw std::runtime_error("no such boon");
    granted.push_back(perk.BoonId);
  }

  std::vector<int> granted;
};

using MessagesTest = EngineTest;

TEST_F(MessagesTest, TheSequentialFilterEndsWithItsHandlerAndPassesItsFailureOn) {
  SlowGranter granter;
  Bus::SubscribeAsync<BoonPerk>(&granter, &SlowGranter::Grant, {SequentialExecutionFilter<BoonPerk>()});
  Await(Bus::PublishAsync(BoonPerk{7, 0}));
  EXPECT_EQ(granter.granted, std::vector{7});
  EXPECT_THROW(Await(Bus::PublishAsync(BoonPerk{-1, 0})), std::runtime_error);
}

}  // namespace
