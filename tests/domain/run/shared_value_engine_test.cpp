/*
 * Checks the store of named counters that a run keeps, and its saved text form. Each key holds one
 * value of one type, and reading an absent key gives a default without creating an entry.
 */
#include "domain/run/shared_value_engine.h"

#include <gtest/gtest.h>

namespace {

TEST(SharedValueEngine, AKeyHoldsOneTypeAndACopyNeverReplaces) {
  SharedValueEngine counters;
  EXPECT_EQ(counters.GetShared<int>("kills"), 0);
  EXPECT_TRUE(counters.Dictionary().empty());
  EXPECT_EQ(counters.GetOrCreateShared("kills", 1), 1);
  // Setting may change the type from int to float, but reading with the wrong type throws.
  counters.SetShared("kills", 2.5f);
  int asInt = 0;
  EXPECT_THROW(counters.GetAndForget("kills", asInt), std::bad_cast);

  SharedValueEngine saved;
  saved.SetShared("kills", 9);
  saved.SetShared("bosses", 3);
  // Copy only fills gaps: kills keeps 2.5, while bosses arrives with 3.
  counters.Copy(saved);
  EXPECT_EQ(counters.GetShared<float>("kills"), 2.5f);
  EXPECT_TRUE(counters.GetAndForget("bosses", asInt));
  EXPECT_EQ(asInt, 3);
  EXPECT_FALSE(counters.GetAndForget("bosses", asInt));
}

TEST(SharedValueEngine, FourTypesSurviveASaveAndBadEntriesAreSkipped) {
  SharedValueEngine counters;
  counters.SetShared("i", -7);
  counters.SetShared("f", 1234567.9f);
  counters.SetShared<std::string>("s", "{\"a\":1}");
  counters.SetShared("b", true);
  // A double is not among the four saved types, so five entries go in and four come back.
  counters.SetShared("other", 1.5);
  const auto read = SharedValueEngineSerializer::Deserialize(SharedValueEngineSerializer::Serialize(counters));
  EXPECT_EQ(read.Dictionary().size(), 4u);
  EXPECT_EQ(read.GetShared<int>("i"), -7);
  EXPECT_EQ(read.GetShared<float>("f"), 1234567.9f);
  EXPECT_EQ(read.GetShared<std::string>("s"), "{\"a\":1}");
  EXPECT_TRUE(read.GetShared<bool>("b"));

  // The unreadable int is dropped alone; the bool is read in any case and written back as False.
  const auto damaged = SharedValueEngineSerializer::Deserialize(R"({"Values": [
      {"Key": "a", "TypeCode": "int", "Value": "many"}, {"Key": "b", "TypeCode": "bool", "Value": "FALSE"}]})");
  EXPECT_EQ(SharedValueEngineSerializer::Serialize(damaged),
            R"({"Values":[{"Key":"b","TypeCode":"bool","Value":"False"}]})");
}

}  // namespace
