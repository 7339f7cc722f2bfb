/*
 * Serves the shop, board, pass and wheel of one of the dice event's three sets and draws the prize
 * of a square. OfSet picks among three parallel members by configId. Init turns the rate lists
 * into drawers, and GetRewardBox draws from these rather than from the lists, so Init must run
 * before it.
 */
#include "config/live_events/dice_table.h"

#include "config/core/table_rules.h"

REGISTER_TYPE(EventDiceScriptableObject)

namespace {

constexpr int kSetCount = 3;

template <class Rows>
const Rows& OfSet(int configId, const Rows& first, const Rows& second, const Rows& third) {
  // Returns one of its arguments by reference, so pass members or other objects that outlive the
  // call.
  return configId == 2 ? third : configId == 1 ? second : first;
}

}  // namespace

void EventDiceScriptableObject::Init() {
  _cacheGift = ListBaseItemRate(gift);
  _cacheLuckyWheelCurencyReward = ListBaseItemRate(luckyWheelCurencyReward);
  _cacheLuckyWheel = ListBaseItemRate(luckyWheel);
  _cacheLuckyWheel1 = ListBaseItemRate(luckyWheel1);
  _cacheLuckyWheel2 = ListBaseItemRate(luckyWheel2);
}

const std::vector<ExchangeItemConfig>& EventDiceScriptableObject::GetExchangeItemConfigs(int configId) const {
  return OfSet(configId, exchangeItem, exchangeItem1, exchangeItem2);
}

const std::vector<EventDiceBoxConfig>& EventDiceScriptableObject::GetBox(int configId) const {
  return OfSet(configId, boxs, boxs1, boxs2);
}

const std::vector<BaseBattlePassLevelConfig>& EventDiceScriptableObject::GetBattlePassLevel(int configId) const {
  return OfSet(configId, battlePassLevel, battlePassLevel1, battlePassLevel2);
}

const std::vector<BaseItemRate>& EventDiceScriptableObject::GetLuckyWheel(int configId) const {
  return OfSet(configId, luckyWheel, luckyWheel1, luckyWheel2);
}

const BaseItemConfig& EventDiceScriptableObject::GetRewardBox(int boxId, int configId) const {
  // boxId is a position counted from 0 and is not compared with the row's own boxId; at throws
  // past the end.
  const EventDiceBoxConfig& box = GetBox(configId).at(boxId);
  switch (box.boxType) {
    case EventDiceBoxType::LuckeyWheel:
      return OfSet(configId, _cacheLuckyWheel, _cacheLuckyWheel1, _cacheLuckyWheel2).GetRandom().reward;
    case EventDiceBoxType::LuckeyWheelCurrencyReward:
      // One list serves the three sets, so configId plays no part here or for Gift.
      return _cacheLuckyWheelCurencyReward.GetRandom().reward;
    case EventDiceBoxType::Gift:
      return _cacheGift.GetRandom().reward;
    default:
      return box.rewardConfig;
  }
}

void EventDiceScriptableObject::CheckRules(TableRules& rules) const {
  rules.Drawable("gift", gift, &BaseItemRate::rate);
  rules.Drawable("luckyWheelCurencyReward", luckyWheelCurencyReward, &BaseItemRate::rate);
  for (int set = 0; set < kSetCount; ++set) {
    // For set 1, name("wheel") gives "the wheel of set 1".
    const auto name = [&](std::string_view list) { return fmt::format("the {} of set {}", list, set); };
    CheckExchangeShop(name("shop"), GetExchangeItemConfigs(set), rules);
    rules.Drawable(name("wheel"), GetLuckyWheel(set), &BaseItemRate::rate);
    rules.Covers(name("pass"), GetBattlePassLevel(set), 1);
    rules.Numbered(name("pass"), GetBattlePassLevel(set), &BaseBattlePassLevelConfig::level);
    rules.Require(GetBox(set).size() == kBoardSize, "{} needs {} squares", name("board"), kBoardSize);
    for (const EventDiceBoxConfig& box : GetBox(set)) {
      // Other square types draw from the rate lists and ignore rewardConfig, so they may leave its
      // quantity at 0.
      rules.Require(box.boxType != EventDiceBoxType::Item || box.rewardConfig.quantity > 0, "square {} of {} is empty",
                    box.boxId, name("board"));
    }
  }
}
