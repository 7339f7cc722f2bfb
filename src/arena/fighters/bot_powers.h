#pragma once

#include <vector>

#include "server/arena/bot_profile_table.h"

class IAgentFactory;

/// Works out the power that the lists show for the arena's bots, from the builds with which they fight.
namespace BotPowers {

void FixPower(ArenaPvpBotProfileConfig& profiles);
void FixBot(std::vector<SerializeUserBotModels>& bots, IAgentFactory& factory);

}  // namespace BotPowers
