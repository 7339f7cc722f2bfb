#include <gmock/gmock.h>

#include "domain/records/game_pass_record.h"
#include "domain/records/season_event_records.h"
#include "meta/passes/game_pass.h"
#include "meta/star_event/event_star_controller.h"
#include "support/app_test.h"

namespace {

constexpr int64_t kDay = 86400;

class WrongClockTest : public AppTest {
 protected:
  WrongClockTest() {
    BootToMenu(OpenEveryFeature);
    Play("wait 2");
    Player().EventGoldMineX2RoammingData->seasonId = 0;
    Move(0);
  }

  static void Move(int64_t days) {
    TimeManager::Instance().AddTimeServer(days * kDay);
    Root().Initialize(true);
  }
};

TEST_F(WrongClockTest, TwoWrongClocksInARowCostNoSeasonItsProgress) {
  const auto pass = [] {
    return Root().GamePass->GetGamePassCategoryController(GamePassCategoryType::EventGoldMineX2);
  };
  const auto stars = [] { return Root().EventStar->IsInEvent(); };
  ASSERT_TRUE(stars());
  pass()->AddExp(3);
  pass()->GetGroupController(0)->UserData->IsActivePremium = true;
  stars()->UserData().UnlockExchangeTier(1);
  SetHeld(ItemType::EventStarToken, 25, stars()->ID());
  SetHeld(ItemType::EventDiceCurrencyReward, 70);
  Player().EventDiceRoammingData->chestPoint = 30;
  Player().EventLotteryRoammingData->continuePoint = 4;
  Player().EventSummerRoammingData->totalWeightFish = 12;

  const auto reached = [&] {
    return std::vector<int64_t>{pass()->Exp(),
                                pass()->GetGroupController(0)->UserData->IsActivePremium,
                                stars()->UserData().GetExchangeUserData(1).IsUnlock,
                                Held(ItemType::EventStarToken, stars()->ID()),
                                Held(ItemType::EventDiceCurrencyReward),
                                Player().EventDiceRoammingData->chestPoint,
                                Player().EventLotteryRoammingData->continuePoint,
                                static_cast<int64_t>(Player().EventSummerRoammingData->totalWeightFish)};
  };
  const std::vector<int64_t> before = reached();
  Move(28);
  EXPECT_THAT(reached(), testing::Each(0));
  Move(28);
  Move(-56);
  EXPECT_EQ(reached(), before);
}

}  // namespace
