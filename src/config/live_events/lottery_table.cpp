/*
 * Prepares the lottery's two reward boxes for weighted draws in Init, which must run before GetBox
 * or GetRewardBox, and holds both sets of boxes and shops to the same rules.
 */
#include "config/live_events/lottery_table.h"

#include "config/core/table_rules.h"

REGISTER_TYPE(EventLotteryScriptableObject)

void EventLotteryScriptableObject::Init() {
  _cacheBoxs = ListBaseItemRate(boxs);
  _cacheBoxs1 = ListBaseItemRate(boxs1);
}

void EventLotteryScriptableObject::CheckRules(TableRules& rules) const {
  rules.Drawable("boxs", boxs, &BaseItemRate::rate);
  rules.Drawable("boxs1", boxs1, &BaseItemRate::rate);
  CheckExchangeShop("exchangeItem", exchangeItem, rules);
  CheckExchangeShop("exchangeItem1", exchangeItem1, rules);
  rules.Ascending("continous", continous, &LotteryPassConfig::point);
}
