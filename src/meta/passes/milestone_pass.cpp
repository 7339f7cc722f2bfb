/*
 * Works out progress, due rewards and claims for the passes that pay at milestones. A
 * BasePassController turns the player's records into one progress number and builds short-lived
 * group controllers, which pair a config group with its claims by reference. Take marks claims in
 * those records and returns the rewards without saving; OnClaimAll saves and pays them.
 * LaterWorlds runs the same Take over a separate set of campaign groups, with its own limit for
 * each group and a flag that settles the matter.
 */
#include "meta/passes/milestone_pass.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <utility>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/core/row_queries.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/milestone_pass_records.h"
#include "domain/records/tower_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/features/feature_checks.h"

namespace {

// World and room share one number: WorldUnlock 2 with room 7 gives 207, which reads back as "3-7"
// because worlds are shown from 1.
constexpr int kRoomsPerWorld = 100;  // in the numbering of the campaign's milestones
constexpr int kFloorsPerWorld = 10;
// The list opens this many rows above the row of interest, so that some earlier milestones stay in
// view.
constexpr int kRowsAbove = 2;

}  // namespace

bool BasePassGroupController::CanClaimLevel(int level, int currentLevel) const {
  return level <= currentLevel && UserData.HasUnclaimed(level);
}

bool BasePassGroupController::CanShowNotiGroup(int currentLevel) const {
  return UserData.CanShowNoti(currentLevel - 1, &Config);
}

// Finds the first row that is ahead or, where opensAtDue holds, has something to claim. For the
// account at level 17 with milestones 5, 10, 15, 20 and 25, that is 20 in row 3, so the list opens
// at row 1.
int BasePassGroupController::GetCurrentActiveCell(int currentLevel) const {
  const auto& rows = Config.Datas.at(0).Milestone;
  const bool isAccount = basePassType == BasePassType::Account;
  // The account's opens at the next milestone, and at what is due only where none is left.
  const bool opensAtDue = !isAccount || rows.at(rows.size() - 1).Level <= currentLevel;
  int highest = 0;
  for (int row = 0; row < std::ssize(rows); ++row) {
    highest = rows.at(row).Level;
    // Outside the account's pass, the milestone right after the current level does not count as
    // ahead: at level 7, 8 is passed over and 9 stops the search.
    const bool isAhead = (isAccount ? highest : highest - 1) > currentLevel;
    if (isAhead || (opensAtDue && CanClaimLevel(highest, currentLevel))) return std::max(row - kRowsAbove, 0);
  }
  if (isAccount || highest > currentLevel) return 0;
  return std::clamp(highest - kRowsAbove, 0, std::max<int>(std::ssize(rows) - 1, 0));
}

ItemList BasePassGroupController::Take(int currentLevel) {
  ItemList rewards;
  const auto take = [&](int lane, int level, bool isOpen, bool& isClaimed) {
    // The order of the tests matters. A closed lane returns before the exchange, so its claim
    // stays unmarked and can still be taken once the lane is bought. The exchange marks the claim
    // and skips one taken before.
    if (!isOpen || std::exchange(isClaimed, true) || lane >= std::ssize(Config.Datas)) return;
    // Rows are matched by level, not by position, so a premium lane needs a row for each reached
    // level of lane 0.
    rewards.push_back(
        FindRow(Config.Datas.at(lane).Milestone, &AccountPassRowConfigData::Level, level)->Reward.GetBaseItem());
  };
  for (const AccountPassRowConfigData& row : Config.Datas.at(0).Milestone) {
    // Relies on lane 0 being sorted by rising level; a reached milestone behind a higher one would
    // be missed.
    if (row.Level > currentLevel) break;
    AccountPassMilestoneUserData& claims = UserData.GetOrCreateLevel(row.Level);
    take(0, row.Level, true, claims.IsClaimedFree);
    take(1, row.Level, UserData.IsActivePremium_1(), claims.IsClaimedPremium_1);
    take(2, row.Level, UserData.IsActivePremium_2(), claims.IsClaimedPremium_2);
  }
  return rewards;
}

// The claims are saved before the rewards are added. The other way round, a stop in between could
// leave rewards paid but still open to claim.
void BasePassGroupController::OnClaimAll(int currentLevel) {
  const ItemList rewards = Take(currentLevel);
  if (rewards.empty()) return;
  PlayerData& player = PlayerData::Manager();
  if (basePassType == BasePassType::Account) {
    player.AccountPassRoamingData.Save();
    Utils::AddRewards(rewards, ZQAnalyticsServiceSource::Account_Pass_Reward);
  } else {
    player.AllPassRoamingData.Save();
    Utils::AddRewards(rewards, EnumName(basePassType));
  }
}

int BasePassController::Level() const {
  PlayerData& player = PlayerData::Manager();
  switch (basePassType) {
    case BasePassType::Account:
      return player.AccountRoamingData->Level() + 1;
    case BasePassType::Campaign:
      return player.CampaignRoammingData->WorldUnlock * kRoomsPerWorld + player.CampaignRoammingData->roomId;
    case BasePassType::Tower: {
      // Gives the last cleared world: with world 4 still under way the level is 3, and in an
      // uncleared world 0 it is -1, below milestone 0.
      const TowerWorldUserData& world = player.TowerRoammingData->TowerData.GetCurrentWorld();
      return world.IsCleared ? world.WorldId : world.WorldId - 1;
    }
  }
  return 0;
}

int BasePassController::WorldOf(int level) { return level / kRoomsPerWorld + 1; }

std::string BasePassController::Label(int level) const {
  switch (basePassType) {
    case BasePassType::Campaign:
      return Format("{0}-{1}", WorldOf(level), level % kRoomsPerWorld);
    case BasePassType::Tower:
      // Milestones are world ids from 0, each worth ten floors: milestone 3 reads "40".
      return ToText((level + 1) * kFloorsPerWorld);
    default:
      return ToText(level);
  }
}

std::string BasePassController::Hint(int level) const {
  switch (basePassType) {
    case BasePassType::Campaign:
      return LocalizeUtils::GetLocalizeCommon("feature_unlock_requirement_clear_campaign",
                                              {WorldOf(level), level % kRoomsPerWorld});
    case BasePassType::Tower:
      return LocalizeUtils::GetLocalizeCommon("need_floor_to_unlock", {Label(level)});
    default:
      return LocalizeUtils::GetLocalizeCommon("need_level_to_unlock", {Label(level)});
  }
}

const AccountPassConfigData& BasePassController::Config() const {
  // A pass that this table does not hold falls back to the account pass's own table.
  const auto* table = ConfigUtils::GetDatabase<AllPassScriptableObject>()->GetBasePassConfig(basePassType);
  return table ? *table : ConfigUtils::GetDatabase<AccountPassScriptableObject>()->Config;
}

MilestonePassUserData& BasePassController::UserData() const {
  PlayerData& player = PlayerData::Manager();
  if (basePassType == BasePassType::Account) return *player.AccountPassRoamingData;
  return player.AllPassRoamingData->GetBasePassUserData(basePassType);
}

BasePassGroupController BasePassController::GetGroupController(int groupId) const {
  // The group must exist in the config, as the result of FindRow is dereferenced unchecked. Its
  // claims are created on first use, even if the caller only reads them.
  return {basePassType, *FindRow(Config().Groups, &AccountPassGroupConfigData::GroupId, groupId),
          UserData().GetOrCreateGroup(groupId)};
}

bool BasePassController::CanShowNoti() const {
  return std::ranges::any_of(
      Config().Groups, [this](const AccountPassGroupConfigData& group) { return CanShowNotiGroup(group.GroupId); });
}

bool BasePassController::IsUnlockFeatured(bool showNoti) const {
  switch (basePassType) {
    case BasePassType::Account:
      return Utils::IsUnlockFeature(EFeature::Account_Pass, showNoti);
    case BasePassType::Tower:
      return Utils::IsUnlockFeature(EFeature::Tower, showNoti);
    default:
      return false;
  }
}

namespace {

auto& Passes() { return PlayerData::Manager().AllPassRoamingData; }

/// Calls back with each of those groups, and with the milestone up to which it pays.
void ForLaterWorlds(const std::function<void(BasePassGroupController group, int upTo)>& use) {
  const BasePassController pass(BasePassType::Campaign);
  // Once settled, progress counts as -1, so groups that were not bought bring nothing more.
  const int reached = Passes()->hasSettledLaterWorlds ? -1 : pass.Level();
  BasePassUserData& claims = Passes()->GetBasePassUserData(BasePassType::Campaign);
  for (const AccountPassGroupConfigData& group :
       ConfigUtils::GetDatabase<AllPassScriptableObject>()->LaterWorlds.Groups) {
    AccountPassMilestoneGroupUserData& own = claims.GetOrCreateGroup(group.GroupId);
    // A bought group pays to its end, whatever was reached. At level 723, a group ending at 800
    // pays up to 800 if bought and up to 723 if not. This ignores the settled flag, so a group
    // bought later still pays.
    use({BasePassType::Campaign, group, own}, own.IsActivePremium_1() ? group.ToLevel : reached);
  }
}

void SettleLaterWorlds() {
  if (!std::exchange(Passes()->hasSettledLaterWorlds, true)) Passes().Save();
}

}  // namespace

// Asking can change the record: with nothing due, the matter is settled and saved at once.
bool LaterWorlds::AreDue() {
  bool areDue = false;
  ForLaterWorlds([&](const BasePassGroupController& group, int upTo) { areDue |= group.CanShowNotiGroup(upTo); });
  if (!areDue) SettleLaterWorlds();
  return areDue;
}

ItemList LaterWorlds::Take() {
  ItemList rewards;
  ForLaterWorlds([&](BasePassGroupController group, int upTo) {
    std::ranges::move(group.Take(upTo), std::back_inserter(rewards));
  });
  // Saves the flag together with the marks set by the loop. The caller must then hand out the
  // returned rewards, because a second call will not bring them again.
  Passes()->hasSettledLaterWorlds = true;
  Passes().Save();
  return Utils::CombineBaseItem(rewards);
}
