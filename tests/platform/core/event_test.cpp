/*
 * Checks how handlers are called and dropped, from plain events through the message bus to
 * reactive streams, and how scopes build services for components. Handlers are tied to a listener,
 * and destroying its owner is what ends them, even in the middle of a call. Streams and awaited
 * publishes run on the engine's clock, so those tests move time forward with Run, Step or Await
 * before they look at the results.
 */
#include <gmock/gmock.h>

#include "platform/core/bus.h"
#include "platform/core/reactive.h"
#include "platform/core/scope.h"
#include "support/engine_test.h"

namespace {

using testing::ElementsAre;
using Events = EngineTest;

struct Ping {
  int depth = 0;
};

struct Listener : Component {
  void Double(int& value) { value *= 2; }
  void AddOne(int& value) { ++value; }
  Task<> Slowly(Ping, CancelToken token) { co_await Delay(1, token); }
  Event<> own;
};

TEST_F(Events, CallsInOrderByReferenceAndRemovesByMethod) {
  const auto listener = Make<Listener>();
  Event<int&> event;
  event.Subscribe(listener.Get(), &Listener::AddOne);
  event.Subscribe(listener.Get(), &Listener::Double);
  event.Subscribe(listener.Get(), &Listener::AddOne);
  // In order, 1 becomes 2, 4 and 5. Unsubscribe then takes away the later AddOne alone, so 5
  // becomes 6 and 12; losing the earlier one would give 11, losing both 10.
  int value = 1;
  event(value);
  EXPECT_EQ(value, 5);
  event.Unsubscribe(listener.Get(), &Listener::AddOne);
  event(value);
  EXPECT_EQ(value, 12);
  listener->Owner().DestroyNow();
  EXPECT_FALSE(event.HasHandlers());
}

TEST_F(Events, MayChangeAndDieWhileCalling) {
  auto event = std::make_unique<Event<>>();
  std::string calls;
  Subscription second;
  event->Subscribe([&] {
    calls += 'a';
    second.Dispose();
    // So many additions are likely to make the handler storage grow during the call. Handlers
    // added now must not join the round in progress, and the destroyed event must still reach 'c'.
    for (int i = 0; i < 20; ++i) event->Subscribe([&] { calls += 'x'; });
    event.reset();
  });
  second = event->Subscribe([&] { calls += 'b'; });
  event->Subscribe([&] { calls += 'c'; });
  (*event)();
  EXPECT_EQ(calls, "ac");
}

TEST_F(Events, ObjectDestroyedInItsOwnEventInsideANestedPublish) {
  const auto first = Make<Listener>(), second = Make<Listener>();
  std::vector<int> heard;
  first->own.Subscribe(first.Get(), [&] {
    first->Owner().DestroyNow();
    second->Owner().DestroyNow();
  });
  // Depth 0 publishes depth 1 from inside the handler, and depth 1 raises the event that destroys
  // both listeners. The second listener is then skipped in both rounds, while the handler without
  // an owner hears the inner message first, then the outer.
  Bus::Subscribe<Ping>(first.Get(), [&](Ping ping) { ping.depth == 0 ? Bus::Publish(Ping{1}) : first->own(); });
  Bus::Subscribe<Ping>(second.Get(), [&] { heard.push_back(-1); });
  Bus::Subscribe<Ping>([&](Ping ping) { heard.push_back(ping.depth); });
  Bus::Publish(Ping{0});
  Step();
  EXPECT_THAT(heard, ElementsAre(1, 0));
}

TEST_F(Events, BusFiltersRunByOrder) {
  std::vector<int> heard;
  // Order -1 puts this ahead of the Where filter although it is listed after it. Depths 0 to 3
  // become 1 to 4 before the even test, which leaves 2 and 4.
  const MessageFilter<Ping> deepen{[](Ping ping, const auto& next) { next(Ping{ping.depth + 1}); }, -1};
  Bus::Subscribe<Ping>(Make<Listener>().Get(), [&](Ping ping) { heard.push_back(ping.depth); },
                       {Bus::Where<Ping>([](Ping ping) { return ping.depth % 2 == 0; }), deepen});
  for (int depth : {0, 1, 2, 3}) Bus::Publish(Ping{depth});
  EXPECT_THAT(heard, ElementsAre(2, 4));
}

TEST_F(Events, AwaitedPublishWaitsForItsHandlers) {
  Bus::SubscribeAsync<Ping>(Make<Listener>().Get(), &Listener::Slowly);
  Await(Bus::PublishAsync(Ping{}));
  EXPECT_FLOAT_EQ(Clock::Time(), 1);
}

TEST_F(Events, PropertyReplaysThenTellsChangesUntilTheOwnerGoes) {
  const auto owner = Make<Listener>();
  ReactiveProperty<int> property(1);
  std::vector<int> values, steps;
  property.Subscribe(owner.Get(), [&](int value) { values.push_back(value); });
  property.Pairwise().Take(2).Subscribe([&](auto pair) { steps.push_back(pair.second - pair.first); });
  const auto big = property.Where([](int value) { return value > 5; }).First();
  // Setting 1 again, or 3 twice, tells nobody. The pairs are (1, 3) and (3, 8), and Take(2) ends
  // there, so the 9 set later adds no step.
  for (int value : {1, 3, 3, 8}) property.Set(value);
  owner->Owner().DestroyNow();
  property.Set(9);
  EXPECT_THAT(values, ElementsAre(1, 3, 8));
  EXPECT_THAT(steps, ElementsAre(2, 5));
  EXPECT_EQ(big.Result(), 8);
}

TEST_F(Events, TimedOperators) {
  const Subject<int> subject;
  std::vector<int> throttled, debounced;
  int ticks = 0;
  CancelSource stop;
  subject.ThrottleFirst(1).Subscribe([&](int value) { throttled.push_back(value); });
  subject.Debounce(0.5f).Subscribe([&](int value) { debounced.push_back(value); });
  Interval(0.11f).TakeUntil(stop.Token()).Subscribe([&] { ++ticks; });
  // Values arrive at 0, 0.4, 0.8, 1.2 and 1.6 s. The throttle lets 0 through and then 3, the first
  // after its second has passed; the debounce sees gaps below 0.5 s until 4. Eighteen ticks of
  // 0.11 s fit into the 2 s before the stop.
  for (int i = 0; i < 5; ++i) {
    subject.OnNext(i);
    Run(0.4);
  }
  stop.Cancel();
  Run(1);
  EXPECT_THAT(throttled, ElementsAre(0, 3));
  EXPECT_THAT(debounced, ElementsAre(4));
  EXPECT_EQ(ticks, 18);
}

struct IShop {
  virtual ~IShop() = default;
};
struct Purse : Object {};
struct Shop : Object, IShop {
  void Inject(Scope& scope) override { purse = scope.Resolve<Purse>(); }
  Ref<Purse> purse;
};
struct Customer : Component {
  void Inject(Scope& scope) override { shop = scope.Resolve<IShop>(); }
  Ref<IShop> shop;
};

TEST_F(Events, ScopesInjectWholeTreesAndOwnTheirServices) {
  Scope app;
  app.Register<Purse>();
  Scope battle(&app);
  // Transient gives each customer its own shop, while the purse comes from the outer scope and is
  // shared.
  battle.Register<IShop, Shop>(ServiceLifetime::Transient);
  const auto parent = Make<Customer>();
  const auto child = Make<Customer>(parent->GetTransform());
  child->Owner().SetActive(false);
  parent->Owner().Inject(battle);

  EXPECT_NE(parent->shop, child->shop);
  EXPECT_EQ(child->shop.As<Shop>()->purse, app.Resolve<Purse>());
  EXPECT_THROW(app.Resolve<IShop>(), std::logic_error);
  const Ref<Purse> purse = battle.Resolve<Purse>();
  // Disposing the inner scope destroys the shops it built, but the purse belongs to the outer
  // scope and stays.
  battle.Dispose();
  EXPECT_FALSE(child->shop);
  EXPECT_TRUE(purse);
}

}  // namespace
