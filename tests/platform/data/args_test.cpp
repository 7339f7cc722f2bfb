/*
 * Packs values of many types into one argument list and reads them back by index, sometimes as a
 * different but compatible type. Reads that would lose or invent something throw, and engine
 * objects are held without keeping them alive.
 */
#include "platform/data/args.h"

#include <gtest/gtest.h>

namespace {

enum class Tab { Shop, Heroes };

struct Offer {
  int price = 0;
};
struct Sale : Offer {};

struct Listener {
  virtual ~Listener() = default;
};
struct Opener : Object, Listener {};

TEST(Args, ValuesReadBackAsTheirTypesAndBases) {
  int closed = 0;
  const auto shared = std::make_shared<Sale>();
  const Args args{"b", 3, Tab::Heroes, 0.1f, true, Sale{{7}}, shared, [&closed] { ++closed; }, nullptr};

  const auto [text, count, tab, share, flag] = args.Unpack<std::string, int64_t, Tab, float, bool>();
  EXPECT_EQ(std::tuple(text, count, tab, share, flag), std::tuple("b", 3, Tab::Heroes, 0.1f, true));
  // An enum also reads as its number, and Heroes is 1.
  EXPECT_EQ(args.Get<int>(2), 1);
  EXPECT_EQ(args.Get<Offer>(5).price, 7);
  EXPECT_EQ(args.Get<std::shared_ptr<Offer>>(6), shared);
  args.Get<std::function<void()>>(7)();
  EXPECT_EQ(closed, 1);
  // A null reads as an empty function or optional, and GetOr covers an index past the end.
  EXPECT_FALSE(args.Get<std::function<void()>>(8));
  EXPECT_EQ(args.Get<std::optional<int>>(8), std::nullopt);
  EXPECT_EQ(args.GetOr(9, 5), 5);
}

TEST(Args, WrongReadsThrow) {
  const Args args{"b", 1.5, int64_t{1} << 40, nullptr, Offer{}};
  // Each entry fails in its own way: text, a fraction, 2^40 beyond the range of int, null, and a
  // record.
  for (size_t index = 0; index < args.Size(); ++index) EXPECT_THROW(args.Get<int>(index), BadArgument) << index;
  EXPECT_THROW(args.Get<Sale>(4), BadArgument);
  EXPECT_THROW(args.Get<int>(5), std::out_of_range);
}

TEST(Args, ObjectsAreHeldWeakly) {
  auto opener = std::make_unique<Opener>();
  const Args args{opener.get(), Ref<Listener>(opener.get())};
  EXPECT_EQ(args.Get<Ref<Listener>>(0).Get(), opener.get());
  EXPECT_EQ(args.Get<Opener*>(1), opener.get());
  opener.reset();
  EXPECT_FALSE(args.Get<Ref<Listener>>(0));
  EXPECT_EQ(args.Get<Opener*>(1), nullptr);
}

}  // namespace
