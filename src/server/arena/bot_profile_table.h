#pragma once

#include <vector>

#include "config/core/table.h"
#include "config/enums/rank_tier.h"
#include "server/users/user_requests.h"

/// The builds with which the arena's bots fight.
class ArenaPvpBotProfileConfig : public BaseDatabaseScriptableObject {
 public:
  /// The first of the lowest tier stands in for one that is missing.
  const SerializeUserBotModels& GetBotProfile(RankTier rankTier, int id) const;

  std::vector<SerializeUserBotModels> m_SilverBot;
  std::vector<SerializeUserBotModels> m_GoldBot;
  std::vector<SerializeUserBotModels> m_DiamonBot;
  std::vector<SerializeUserBotModels> m_ChallengeBot;  // for all four of those tiers
  FIELDS(ArenaPvpBotProfileConfig, m_SilverBot, m_GoldBot, m_DiamonBot, m_ChallengeBot)
};
