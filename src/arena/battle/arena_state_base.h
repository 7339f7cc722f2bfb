#pragma once

#include "arena/duel/arena_battle_configuration.h"
#include "foundation/datalab/preset_ids.h"
#include "foundation/states/async_state_machine.h"

class ArenaAgentManager;
class ArenaMapManager;
class ArenaPvPConfig;

/// A stretch of an arena battle. See docs/arena.md.
class ArenaStateBase : public AsyncStateOf<ArenaBattleConfiguration> {
 public:
  void Inject(Scope& scope) override;

 protected:
  /// On the blackboards of both heroes, whose brains heed it.
  void Tell(PresetId flag, bool value) const;
  static const ArenaPvPConfig& Config();

  Ref<::ArenaAgentManager> ArenaAgentManager;
  Ref<ArenaMapManager> MapManager;
};
