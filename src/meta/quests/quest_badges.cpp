/*
 * Sets the rules that light the badges for the daily login, the quests and the event tasks. Each
 * rule asks whether something can be claimed at that moment and keeps no state of its own.
 */
#include "domain/player/player_data.h"
#include "domain/records/quest_chest_records.h"
#include "meta/game_data/game_data.h"
#include "meta/quests/quest_manager.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

namespace {

// The closure holds just the category and fetches the manager through the badge on each call. The
// category must be one for which the manager returns a list, since the result is used without a
// null test.
auto CanClaim(QuestCategoryType category) {
  return [category](const UINoti& badge) {
    return badge.Service<QuestManager>()->GetCategoryQuestRuntime(category)->CanClaim();
  };
}

const BadgeRules kBadges{
    {NotiType::DailyLogin, EFeature::None,
     [](const UINoti& badge) { return badge.Service<GameData>()->CanClaimDailyLoginWeekly(); }},
    {NotiType::Daily_Quest, EFeature::DailyQuest, CanClaim(QuestCategoryType::DailyQuest)},
    {NotiType::Weekly_Quest, EFeature::WeeklyQuest,
     [](const UINoti& badge) {
       // The chest is asked for here because the list's own CanClaim counts chests for daily
       // quests only.
       return CanClaim(QuestCategoryType::WeeklyQuest)(badge) ||
              PlayerData::Manager().WeeklyQuestRoammingData->CanClaimChest();
     }},
    {NotiType::EventDiceTask, EFeature::None, CanClaim(QuestCategoryType::EventDice)},
    {NotiType::EventLotteryTask, EFeature::None, CanClaim(QuestCategoryType::EventLottery)},
    {NotiType::EventSummerTask, EFeature::None, CanClaim(QuestCategoryType::EventSummer)},
};

}  // namespace
