// What the raid's server pays for, takes or is told of exactly once.

#include "config/core/config_utils.h"
#include "config/modes/boss_raid_table.h"
#include "config/quests/quest_types.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "meta/claims/claim_kind.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_sources.h"

namespace {

using Details = ClaimKind::Details;
using Answer = ClaimKind::Answer;

// Rebuilds the request from the record stored in the claim, so it sends the state from when the
// claim was made and not the present one.
BossRaidUpdateUserDataRequestModels RequestIn(Details details, bool changesScore) {
  return {FromJson<BossRaidUserServerData>(details.At("record")), changesScore};
}

Task<ResponsePtr> Ask(Details details, Scope& scope) {
  return scope.Resolve<IBossRaidServices>()->UpdateUserData(RequestIn(details, false));
}

// The rank was stored with the claim, and the rewards are worked out from it only once the server
// has agreed. A rank without rewards grants nothing.
void SettleSeason(Details details, const Answer& answer, Scope& scope) {
  if (!answer.reply->IsSuccess) return;  // it had been paid already
  auto place = FromJson<RankServerUserTopNData>(details.At("place"));
  const ItemList rewards = scope.Resolve<BossRaidModeController>()->GetRewardModelsRank(place);
  if (!rewards.empty()) Utils::AddRewards(rewards, ZQAnalyticsServiceSource::bossraid_rewardsLastSeason);
}

void SettleTreasure(Details details, const Answer& answer, Scope& scope) {
  const int id = details.At("treasure").AsInt();
  const auto table = ConfigUtils::GetDatabase<BossRaidScriptableObject>();
  const auto* treasure = FindRow(table->TreasurePlay, &BossRaidTreasurePlayConfig::idPlay, id);
  if (!answer.reply->IsSuccess || !treasure) return;
  // Takes the season from the claim's own record, since another may be running by now. If that
  // season's record is gone, the mark is skipped but the rewards are still paid.
  const auto record = scope.Resolve<BossRaidModeController>()->RecordOf(RequestIn(details, false).Data->SeasonId());
  if (record) record->ClaimBossRaidTreasure(id);
  Utils::AddRewards(Utils::ConvertBaseItem(treasure->rewards),
                    Format(ZQAnalyticsServiceSource::bossraid_treasureplay, id));
}

Task<ResponsePtr> TellFight(Details details, Scope& scope) {
  return scope.Resolve<IBossRaidServices>()->UpdateUserData(RequestIn(details, true));
}

// Takes the server's record only if it is of the same season and has more total damage. Held
// 50,000 against 72,000 is replaced; held 90,000 is kept, so an older answer cannot lower the
// total.
void SettleFight(Details, const Answer& answer, Scope& scope) {
  const auto record = ResponseExtensions::GetData<BossRaidUserServerData>(answer.reply);
  // A reference, so that the assignment below replaces the record held by the service and not a
  // local pointer.
  auto& held = scope.Resolve<UserModelsServices>()->BossRaidData;
  // It may have been fetched while the fight was still on its way.
  if (record && held && held->SeasonId() == record->SeasonId() &&
      held->GetTotalDealDamage() < record->GetTotalDealDamage()) {
    held = record;
  }
}

Task<ResponsePtr> AskForSweep(Details details, Scope& scope) {
  return scope.Resolve<IBossRaidServices>()->SweepBattle(RequestIn(details, true));
}

void PayForSweep(Scope& scope, int64_t time) {
  // A sweep claimed at 23:50 and paid for at 00:10 stops here, so the new day is not charged for
  // it.
  if (time < TimeManager::Instance().StartTimeOfDaySeconds()) return;  // The tickets it cost are gone.
  const auto raid = scope.Resolve<BossRaidModeController>();
  raid->CheckNewDay();  // A cloud save from the day before holds that day's.
  raid->SkipBattle();
}

void SettleSweep(Details details, const Answer& answer, Scope& scope) {
  const BossRaidModeController& raid = *scope.Resolve<BossRaidModeController>();
  if (!answer.reply->IsSuccess) {  // such as after the season's end: the ticket comes back
    Utils::AddRewards(raid.GetCostPlay(), ZQAnalyticsServiceSource::bossraid_skip, {.showPopup = false});
    return;
  }
  const ItemList rewards = raid.SweepRewards(FromJson<BattleRecordItem>(details.At("fight")));
  if (!rewards.empty()) Utils::AddRewards(rewards, ZQAnalyticsServiceSource::bossraid_skip);
  // The quest counts the sweep even if it brought no rewards.
  scope.Resolve<QuestManager>()->Trigger(QuestType::PlayBossRaid, 1);
}

// Ties each claim to the function that sends it and the one that settles the answer. Season and
// treasure share Ask because neither changes the score. Only the sweep has a payment step, and
// only the fight is not marked as bringing goods.
const ClaimKinds kKinds{
    {BossRaidModeController::kSeasonClaim, Ask, SettleSeason, /*bringsGoods=*/true},
    {BossRaidModeController::kTreasureClaim, Ask, SettleTreasure, /*bringsGoods=*/true},
    {BossRaidModeController::kSweepClaim, AskForSweep, SettleSweep, /*bringsGoods=*/true, PayForSweep},
    {BossRaidModeController::kFightClaim, TellFight, SettleFight}};

}  // namespace
