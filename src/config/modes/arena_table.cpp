/*
 * Looks up the arena's bots, slots, boon weights and rewards by position, and checks the values
 * that these lookups and a match rely on. Init must run before the bots and the bracket rewards
 * are asked for, as both go through what it builds; slots, boon weights and top rewards are read
 * straight from their containers. GetRandomBot and GetBotConfig share GetBotsConfig, so an unknown
 * tier throws in both.
 */
#include "config/modes/arena_table.h"

#include <optional>
#include <stdexcept>

#include "config/core/table_rules.h"
#include "foundation/math/random_utils.h"

REGISTER_TYPE(ArenaPvPConfig)

namespace {

// Picks the smallest rankTop that still takes in the position, then gathers the rewards of the
// rows with that bound. With bounds 1, 3 and 10, position 2 falls under 3. Position 50 is past
// them all and takes the bound of the row listed last, the one case in which the rows' order
// decides the bound.
std::pair<bool, ItemList> RewardsOfPosition(const ArenaPvPConfig::TopRewards& byTier, RankTier tier, int rank) {
  const auto rows = byTier.find(tier);
  // Gives false and no items. The test for an empty list must come before back() is called below.
  if (rows == byTier.end() || rows->second.empty()) return {};

  std::optional<int> tightest;
  for (const RankItemRewards& row : rows->second) {
    if (row.rankTop >= rank && (!tightest || row.rankTop < *tightest)) tightest = row.rankTop;
  }
  const int rankTop = tightest.value_or(rows->second.back().rankTop);

  ItemList items;
  for (const RankItemRewards& row : rows->second) {
    // Several rows may share the bound; their rewards are added together.
    if (row.rankTop != rankTop) continue;
    for (const BaseItemConfig& reward : row.rewards) items.push_back(reward.GetBaseItem());
  }
  return {!items.empty(), items};
}

}  // namespace

std::string ModeConfig::ToString() const {
  return fmt::format(
      "ModeConfig {{ ticketPerDay = {}, startRankPoint = {}, totalBoons = {}, roundDuration = {}, "
      "overtimeDuration = {}, totalRound = {}, startRagePercent = {} }}",
      ticketPerDay, startRankPoint, totalBoons, roundDuration, overtimeDuration, totalRound, startRagePercent);
}

// Random leaves out its upper end, so the + 1 lets ChangeMax come up: 5 and 8 give 5, 6, 7 or 8.
int ArenaBotConfig::RandomChangePointPerday() const { return MathUtils::Random(ChangeMin, ChangeMax + 1); }

void ArenaPvPConfig::Init() {
  botsByTier.Build(botRankTiers, &ArenaBotRankTierConfig::Rank);
  daily.Build(todayRankRewards);
  season.Build(seasonRankRewards);
}

const ArenaBotConfig* ArenaPvPConfig::GetRandomBot(RankTier tier) const {
  return MathUtils::Random(GetBotsConfig(tier).Bots);
}

const ArenaBotConfig* ArenaPvPConfig::GetBotConfig(RankTier tier, int id) const {
  return FindRow(GetBotsConfig(tier).Bots, &ArenaBotConfig::Id, id);
}

const ArenaSlotConfig& ArenaPvPConfig::GetArenaSlotData(int slotIndex) const {
  // On an empty list at would throw as well; this only gives that case its own message.
  if (arenaSlotConfig.empty()) throw std::out_of_range("ArenaScoreItems is null");
  return arenaSlotConfig.at(slotIndex);
}

const BoonGenWeight& ArenaPvPConfig::GetBoonGenWeight(int boonTypeTag) const {
  if (boonGenWeights.empty()) throw std::out_of_range("BoonGenWeights is null");
  const BoonGenWeight* row = FindRow(boonGenWeights, &BoonGenWeight::boonTypeTag, boonTypeTag);
  if (!row) throw std::out_of_range(fmt::format("BoonGenWeight not found for boonTypeTag {0}", boonTypeTag));
  return *row;
}

std::pair<bool, ItemList> ArenaPvPConfig::GetTodayRewards(RankTier tier, int rank) const {
  return RewardsOfPosition(todayTopRewards, tier, rank);
}

std::pair<bool, ItemList> ArenaPvPConfig::GetSeasonRewards(RankTier tier, int rank) const {
  return RewardsOfPosition(seasonTopRewards, tier, rank);
}

void ArenaPvPConfig::CheckRules(TableRules& rules) const {
  // Ids are gathered over all tiers, so two bots may not share one even in different tiers,
  // although GetBotConfig searches a single tier.
  std::vector<int> botIds;
  for (const RankTier tier : EnumValues<RankTier>()) {
    const std::vector<ArenaBotConfig>& bots = GetBotsConfig(tier).Bots;
    rules.Covers(fmt::format("the list of {} bots", tier), bots, kBotsPerBoard);
    for (const ArenaBotConfig& bot : bots) {
      botIds.push_back(bot.Id);
      rules.Require(bot.ChangeMin <= bot.ChangeMax, "bot {} has no range of daily points", bot.Id);
    }
  }
  rules.Unique("botRankTiers", botIds);

  rules.Ascending("arenaSlotConfig", arenaSlotConfig, &ArenaSlotConfig::slotProbability);
  // Each slot ends a band and the ends ascend, so with 10, 40 and 100 the third band runs down to
  // the last position. Without a 100 the bottom of the board would belong to no slot.
  rules.Require(FindRow(arenaSlotConfig, &ArenaSlotConfig::slotProbability, 100), "no slot reaches the board's end");

  for (const ArenaSlotConfig& slot : arenaSlotConfig) {
    // If the least of the four is not negative, none of them is.
    const int least =
        std::min({slot.offenseWinPoint, slot.offenseLosePoint, slot.defenseWinPoint, slot.defenseLosePoint});
    rules.Require(least >= 0, "the slot up to {} % has points with a sign", slot.slotProbability);
  }
  // Testing the longer of the two covers both: 59 seconds pass, 60 do not.
  rules.Require(std::max(arenaModeConfigs.roundDuration, arenaModeConfigs.overtimeDuration) < 60,
                "the timer shows no minutes");

  rules.Unique("exchangeShopItems", exchangeShopItems, &ArenaExchangeShopItem::exchangeId);
  rules.Unique("boonGenWeights", boonGenWeights, &BoonGenWeight::boonTypeTag);
  rules.Drawable("boonGenWeights", boonGenWeights, &BoonGenWeight::weight);
  daily.Check("todayRankRewards", rules);
  season.Check("seasonRankRewards", rules);
}
