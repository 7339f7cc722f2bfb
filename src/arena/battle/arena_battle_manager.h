#pragma once

#include "foundation/states/async_state_machine.h"
#include "platform/core/event.h"

class ArenaAgentManager;
class ArenaBattleConfiguration;
struct Damage;

/// Takes an arena battle through its rounds. A state that fails ends the battle without a result.
class ArenaGameStateMachine : public AsyncStateMachine {
 protected:
  void HandleError(std::exception_ptr error) override;
};

/// Runs the battle as its scene starts.
class ArenaBattleManager : public Object {
 public:
  void Inject(Scope& scope) override;
  Task<> StartAsync(CancelToken cancellation);
  /// After the result, whoever still falls ends the fight for both.
  void EndBattle();

 private:
  Ref<::ArenaAgentManager> ArenaAgentManager;
  Ref<ArenaBattleConfiguration> configuration;
  Ref<ArenaGameStateMachine> machine;
  Subscriptions kills;
};
