/*
 * Runs the time scale along a curve when asked. A request only sets `inSlowMotion`; `OnFrame`
 * starts `Run`, which clears it at the end. So a request that comes too early waits for
 * `frequency` to pass, and one made during a run is absorbed by it.
 */
#include "map/feedback/slow_motion_manager.h"

#include "combat/damage/formulas.h"
#include "combat/vitals/agent.h"
#include "combat/vitals/agent_vitals.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/math/scalar.h"

REGISTER_COMPONENT(SlowMotionManager)

void SlowMotionManager::OnEnemyGetDamage(const Damage& damage) {
  const Ref<AgentVitals> vitals = damage.Target->Vitals();
  if (vitals->TeamId() == Formulas::ENEMY_TEAM_ID && vitals->IsDead) DoSlowMotion();
}

void SlowMotionManager::OnFrame() {
  if (!inSlowMotion || !running.IsDone() || Clock::UnscaledTime() - lastSlowMotionTime < frequency) return;
  lastSlowMotionTime = Clock::UnscaledTime();
  running = Run();
}

Task<> SlowMotionManager::Run() {
  for (float elapsed = 0; elapsed < slowMotionLength && IsAlive();) {
    Clock::SetTimeScale(Math::Clamp01(slowMotionCurve.Evaluate(elapsed / slowMotionLength)));
    // Unscaled time, as the curve itself slows the scaled one.
    elapsed += Clock::UnscaledDeltaTime();
    co_await NextFrame();
  }
  Clock::SetTimeScale(1);
  inSlowMotion = false;
}
