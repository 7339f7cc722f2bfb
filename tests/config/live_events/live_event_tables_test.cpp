/*
 * Checks the live event tables: weighted prize lists, dice and lottery squares, star shops and
 * fishing. Each test builds its table or list, fills it further where needed and then draws or
 * looks up. Random results are judged by their spread over many draws, and lookups by whether they
 * go by position, by id or by threshold.
 */
#include <gmock/gmock.h>

#include <set>

#include "config/live_events/dice_table.h"
#include "config/live_events/fishing_table.h"
#include "config/live_events/lottery_table.h"
#include "config/live_events/star_table.h"
#include "support/config_test.h"

namespace {

using namespace testing;
using LiveEventTablesTest = EngineTest;

TEST_F(LiveEventTablesTest, APrizeListKeepsTheWeightsOfItsFirstDraw) {
  ListBaseItemRate wheel;
  EXPECT_THROW(wheel.GetRandom(), std::out_of_range);
  wheel.Add({{.rate = 1}, {.rate = 1}, {.rate = 2}});
  wheel.GetRandom();
  // The weights were fixed by the draw just before, so this heavy entry joins the list but cannot
  // win. Without that earlier draw it would take nearly all the wins.
  wheel.Add({{.rate = 100}});
  std::array<int, 4> wins{};
  for (int draw = 0; draw < 2000; ++draw) ++wins.at(wheel.GetRandomIndex());
  // The third entry holds 2 of the 4 weight points, so about 1000 of 2000 draws. The margin of 100
  // is more than four standard deviations wide.
  EXPECT_NEAR(wins[2], 1000, 100);
  EXPECT_EQ(wins[3], 0);
}

TEST_F(LiveEventTablesTest, ASquarePaysByItsKindAndItsSet) {
  const auto dice = MakeTable<EventDiceScriptableObject>(R"({
    "boxs": [[7, "Item", [0, 1]], [0, "Gift"], [0, "LuckeyWheelCurrencyReward"], [0, "LuckeyWheel"]],
    "boxs2": [[0, "LuckeyWheel"]],
    "gift": [[0, [0, 2], 1]], "luckyWheelCurencyReward": [[0, [0, 3], 1]],
    "luckyWheel": [[0, [0, 4], 1]], "luckyWheel2": [[0, [0, 9], 1]]
  })");
  // The kind of a square decides which list pays, and the quantities 1 to 4 show which one did.
  // Set 5 has no lists of its own here and uses the plain ones, while set 2 below uses boxs2 and
  // luckyWheel2.
  for (int square = 0; square < 4; ++square) EXPECT_EQ(dice->GetRewardBox(square, 5).quantity, square + 1);
  EXPECT_EQ(dice->GetRewardBox(0, 2).quantity, 9);
  // Squares are found by position: the first one carries the number 7, yet 7 is out of range.
  EXPECT_THROW(dice->GetRewardBox(7, 0), std::out_of_range);

  const auto lottery = MakeTable<EventLotteryScriptableObject>(R"({"boxs1": [[0, [0, 6], 1]], "continous": [[10]]})");
  EXPECT_EQ(lottery->GetRewardBox(99, 1).quantity, 6);
  EXPECT_THROW(lottery->GetContinous(10), std::out_of_range);
}

TEST_F(LiveEventTablesTest, AStarTierWithoutOffersDiffersFromAnEventWithoutAShop) {
  const auto stars = MakeTable<EventStarScriptableObject>(
      R"({"ExchangeItem": [["HeroStarEvent", [[1], [2], [1]]], ["HeroStarEvent", [[3]]]]})");
  EXPECT_THAT(stars->GetExchangeConfigEvent(EventStarType::HeroStarEvent, 1), Optional(SizeIs(2)));
  // Tier 3 stands only in the second row of the event, and only the first row is read. The result
  // is an empty list, not the missing value that an event without a row gives.
  EXPECT_THAT(stars->GetExchangeConfigEvent(EventStarType::HeroStarEvent, 3), Optional(IsEmpty()));
  EXPECT_FALSE(stars->GetExchangeConfigEvent(EventStarType::RuneStarEvent, 1));
}

TEST_F(LiveEventTablesTest, ACatchWinsOneRewardOfEachGroup) {
  const auto fishing = MakeTable<EventSummerScriptableObject>(R"({"maps": [[0, 10], [1, 100], [2, 500]]})");
  // A weight below every requirement still gets the first map. A requirement counts as met when
  // the weight equals it, as 100 does for map 1.
  EXPECT_EQ(fishing->GetMapConfigByWeight(5).mapId, 0);
  EXPECT_EQ(fishing->GetMapConfigByWeight(100).mapId, 1);

  // Has to be a reference: the rows converted below go into the table's own entry, and the later
  // calls with the same arguments read them back.
  EventSummerRewardRarityConfig& prizes = fishing->GetRewardRarityConfig(1, RarityFishType::Epic);
  EXPECT_THAT(prizes.GetRandom(), IsEmpty());
  for (const char* row : {R"({"groupId": 0, "rewardRate": [{"quantity": 2, "quantityMax": 5, "rate": 1}]})",
                          R"({"groupId": 1, "rewardRate": [{"quantity": 3, "quantityMax": 3, "rate": 1}]})"}) {
    prizes.Convert(FromJson<EventSummerRandomRewardItemConfigCsv>(Json::ParseStrict(row)));
  }
  std::set<int64_t> amounts;
  for (int cast = 0; cast < 100; ++cast) {
    const ItemList items = fishing->GetRewardRarityConfig(1, RarityFishType::Epic).GetRandom();
    amounts.insert(items.at(0)->Quantity);
    EXPECT_EQ(items.at(1)->Quantity, 3);
  }
  // Both ends of the range from 2 to 5 can be drawn, and a hundred casts are ample to see all four
  // amounts.
  EXPECT_THAT(amounts, ElementsAre(2, 3, 4, 5));

  EventSummerMapConfig& map = fishing->GetMapConfigById(2);
  map.Convert({.fish = {FishType::Snail}});
  // Neither row names a rarity, and both fish end up under Rare. The rows carry no weight either,
  // and the map keeps its 500.
  map.Convert({.fish = {FishType::Seahorse}});
  EXPECT_THAT(map.GetRarityFishConfig(RarityFishType::Rare).fishes, ElementsAre(FishType::Snail, FishType::Seahorse));
  EXPECT_EQ(map.weightRequirement, 500);
}

}  // namespace
