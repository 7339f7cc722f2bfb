#include <numeric>

#include "ai/actions/ai_action_base.h"
#include "ai/bosses/boss_3011/boss_3011_beams.h"
#include "foundation/helpers/component_utilities.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"

// Black Noon has the moves of the Unblinking, and one of its own.

/// Fans of beams out of its corona.
class Enemy3017FiveBeams : public TunedBeams<Enemy3017Config, &Enemy3017Config::fiveBeamsDamage> {};
REGISTER_COMPONENT(Enemy3017FiveBeams)

struct TurnConfig {
  float ChargedTime = 0;             // until the beams
  float DelayBeforeWarningTime = 0;  // out of that
  std::vector<float> BeamAngles;     // from straight up, in degrees
  float ActiveTime = 0;              // of the beams
  FIELDS(TurnConfig, ChargedTime, DelayBeforeWarningTime, BeamAngles, ActiveTime)
};

/// Turn by turn, in which the fans come in any order.
class AI3017FiveBeamsAction : public ScriptedAction {
 public:
  void OnInitialized() override {
    ScriptedAction::OnInitialized();
    _enemy3017FiveBeams = ComponentUtilities::GetComponentInBranch<Enemy3017FiveBeams>(*brain);
  }

  Task<> DoSkill(CancelToken token) override {
    co_await ScriptedAction::DoSkill(token);
    std::vector<size_t> _turnBeamShuffle(turnConfig.size());
    std::iota(_turnBeamShuffle.begin(), _turnBeamShuffle.end(), 0);
    Random::Shuffle(_turnBeamShuffle);
    for (size_t turn = 0; turn < turnConfig.size(); ++turn) {
      co_await ExecuteTurn(turnConfig[turn], turnConfig[_turnBeamShuffle[turn]].BeamAngles, token);
    }
  }

  void OnFinish() override {
    ScriptedAction::OnFinish();
    _enemy3017FiveBeams->Despawn();
  }

 private:
  Task<> ExecuteTurn(TurnConfig config, std::vector<float> beamAngles, CancelToken token) const {
    co_await _enemy3017FiveBeams->SpawnCenter(agent->MidPosition(), 0, token);
    co_await Delay(std::max(config.DelayBeforeWarningTime, 0.0f), token);
    co_await _enemy3017FiveBeams->SpawnWarning(std::move(beamAngles), token);
    co_await Delay(std::max(config.ChargedTime - config.DelayBeforeWarningTime, 0.0f), token);
    co_await _enemy3017FiveBeams->SpawnBeam(token);
    co_await Delay(config.ActiveTime, token);
    _enemy3017FiveBeams->Despawn();
  }

  std::vector<TurnConfig> turnConfig;
  FIELDS(AI3017FiveBeamsAction, turnConfig)

  Ref<Enemy3017FiveBeams> _enemy3017FiveBeams;
};
REGISTER_TYPE(AI3017FiveBeamsAction)
