/*
 * Builds the source texts that depend on a product, a mode, a level or an id. The battle outcomes
 * are joined from two enum names; the other functions fill a pattern from the header, whose
 * numbered places take the arguments in order.
 */
#include "services/analytics/analytics_sources.h"

#include "config/enums/game_mode.h"
#include "config/enums/tutorial_types.h"
#include "domain/records/account_record.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_enums.h"

namespace ZQAnalyticsServiceSource {
namespace {

// The text follows the enum names, so renaming a GameMode or an outcome would change what the
// reports receive.
std::string Outcome(GameResourceSource outcome, GameMode mode) {
  return EnumSnakeName(outcome) + "_" + EnumSnakeName(mode);
}

}  // namespace

std::string IapProductTracking(const std::string& productId) { return Format(iap_product_tracking, productId); }

std::string JoinCommunitySource(Community community) { return Format(joined_community, community); }

std::string GetTutorialSource(ETutorialCategory feature, int step) { return Format(tutorial_source, feature, step); }

// Level 3 and index 1 give "Account_Pass_3_1".
std::string GetAccountPassSource(int level, int index) { return Format(Account_Pass_Reward, level, index); }

std::string RewardVictoryTracking(GameMode mode) { return Outcome(GameResourceSource::WinGame, mode); }

std::string RewardDefeatTracking(GameMode mode) { return Outcome(GameResourceSource::LoseGame, mode); }

std::string GetBossRaidTreasurePlay(int id) { return Format(bossraid_treasureplay, id); }

}  // namespace ZQAnalyticsServiceSource
