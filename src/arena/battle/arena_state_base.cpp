/*
 * Gives the battle states what they have in common: the two managers, resolved at injection, the
 * arena config, and a way to set one flag for both heroes.
 */
#include "arena/battle/arena_state_base.h"

#include "ai/engine/black_board.h"
#include "arena/battle/arena_map_manager.h"
#include "arena/fighters/arena_agent_manager.h"
#include "combat/actors/hero.h"
#include "config/core/config_utils.h"
#include "config/modes/arena_table.h"

void ArenaStateBase::Inject(Scope& scope) {
  ArenaAgentManager = scope.Resolve<::ArenaAgentManager>();
  MapManager = scope.Resolve<ArenaMapManager>();
}

// Both heroes must be spawned and have a `BlackBoard`, as neither is tested here.
void ArenaStateBase::Tell(PresetId flag, bool value) const {
  for (const Ref<Hero>& hero : {ArenaAgentManager->Player, ArenaAgentManager->Opponent}) {
    hero->GetComponent<BlackBoard>()->SetBool(flag, value);
  }
}

const ArenaPvPConfig& ArenaStateBase::Config() { return *ConfigUtils::GetDatabase<ArenaPvPConfig>(); }
