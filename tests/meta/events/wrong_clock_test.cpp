#include "domain/records/battle_pass_record.h"
#include "domain/records/event_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/quest_record.h"
#include "domain/records/season_event_records.h"
#include "meta/passes/normal_pass.h"
#include "meta/star_event/event_star_controller.h"
#include "support/app_test.h"

namespace {

constexpr int64_t kDay = 86400;

class WrongClockTest : public AppTest {
 protected:
  WrongClockTest() {
    BootToMenu(OpenEveryFeature);
    Play("wait 2");
  }

  static void Move(int64_t days) {
    TimeManager::Instance().AddTimeServer(days * kDay);
    Root().Initialize(true);
  }

  /// What the player has reached in everything that has seasons.
  static Json Reached() {
    const PlayerData& player = Player();
    Json all = Json::Object();
    all["dice"] = player.EventDiceRoammingData.Copy();
    all["lottery"] = player.EventLotteryRoammingData.Copy();
    all["fishing"] = player.EventSummerRoammingData.Copy();
    all["gold rush"] = player.EventGoldMineX2RoammingData.Copy();
    all["stars"] = player.EventStarRoammingData.Copy();
    all["dungeons"] = player.EventRoammingData.Copy();
    all["season pass"] = player.BattlePassRoammingData.Copy();
    all["passes"] = player.GamePassRoamingData.Copy();
    all["quests"] = player.QuestRoammingData.Copy();
    all["wallet"] = player.CurrencyRoammingData.Copy();
    return all;
  }
};

TEST_F(WrongClockTest, TwoWrongClocksInARowCostNoSeasonItsProgress) {
  Move(0);
  SetHeld(ItemType::EventDiceCurrencyReward, 70);
  Player().EventDiceRoammingData->chestPoint = 30;
  Player().EventLotteryRoammingData->continuePoint = 4;
  Player().EventSummerRoammingData->totalWeightFish = 12;
  Player().BattlePassRoammingData->Level = 6;
  Move(0);
  const Json before = Reached();
  for (const int days : {33, 40, -73}) Move(days);
  const Json after = Reached();
  for (const JsonMember& member : before.Members()) {
    EXPECT_EQ(after.At(member.name).Dump(), member.value.Dump()) << member.name;
  }
}

}  // namespace
