/*
 * Picks a bot's build by tier and id, and returns a reference into the config's own lists.
 */
#include "server/arena/bot_profile_table.h"

REGISTER_TYPE(ArenaPvpBotProfileConfig)

const SerializeUserBotModels& ArenaPvpBotProfileConfig::GetBotProfile(RankTier rankTier, int id) const {
  // Tiers other than these three share the last list.
  const auto& bots = rankTier == RankTier::Silver    ? m_SilverBot
                     : rankTier == RankTier::Gold    ? m_GoldBot
                     : rankTier == RankTier::Diamond ? m_DiamonBot
                                                     : m_ChallengeBot;
  const auto bot = std::ranges::find(bots, id, &SerializeUserBotModels::Id);
  // An id missing from the gold list gives the first silver bot. An empty silver list makes `at`
  // throw.
  return bot != bots.end() ? *bot : m_SilverBot.at(0);
}
