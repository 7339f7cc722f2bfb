/*
 * Runs the app's frames and clears its state away at both ends of a run. Frame fixes the order in
 * which engine systems (RunPhase), component hooks (Lifecycle) and waiting tasks get their turn.
 * Pause, focus and quit go through TellEveryone, to the components first and then to the event's
 * listeners.
 */
#include "platform/scene/engine.h"

#include <utility>

#include "platform/core/clock.h"
#include "platform/core/frame_loop.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/core/memory.h"
#include "platform/core/paths.h"
#include "platform/core/wait.h"
#include "platform/scene/lifecycle.h"
#include "platform/scene/scenes.h"

namespace {

void RunPhase(Phase phase) { Guarded("an engine system", FrameLoop::On(phase)); }

template <class... Args>
void TellEveryone(void (Component::*hook)(Args...), const Event<Args...>& event, Args... args) {
  auto components = Scenes::FindComponents<Component>();
  detail::Lifecycle::SortByExecutionOrder(components);
  for (const auto& component : components) {
    // An earlier hook may have destroyed this one since the list was made.
    if (!component) continue;
    try {
      (component.Get()->*hook)(args...);
    } catch (...) {
      Log::Exception("an app hook");
    }
  }
  Guarded("an app event", [&] { event(args...); });
}

}  // namespace

Engine::Engine(EngineOptions options) {
  // Has to come first: it resets the globals, and would wipe the options and start ticks that are
  // set below.
  ShutDownEngineState();
  Memory::ReturnLargeBlocks();
  Paths::SetData(options.dataFolder);
  Global<detail::ClockState>().virtualStartTicks = options.virtualStartTicks;
  Global<EngineOptions>() = std::move(options);
}

Engine::~Engine() {
  // The hooks need the scenes, which the next line destroys.
  TellEveryone(&Component::OnAppQuit, FrameLoop::OnAppQuit());
  ShutDownEngineState();
}

const EngineOptions& Engine::Options() { return Global<EngineOptions>(); }

void Engine::Frame(double seconds) {
  using detail::Tick;
  auto& clock = Global<detail::ClockState>();
  auto& lifecycle = Global<detail::Lifecycle>();
  clock.BeginFrame(seconds);
  detail::AdmitNewWaits();
  lifecycle.RunStarts();
  RunPhase(Phase::Input);

  // A loop, as one frame can owe several steps or none.
  while (clock.NextPhysicsStep()) {
    RunPhase(Phase::BeforePhysics);
    lifecycle.Run(Tick::PhysicsStep);
    RunPhase(Phase::Physics);
    detail::EndPhysicsWaits();
  }

  RunPhase(Phase::Services);
  detail::EndFrameWaits();
  lifecycle.Run(Tick::Frame);
  RunPhase(Phase::Animation);
  lifecycle.Run(Tick::LateFrame);
  // Before layout, so that a row that was destroyed leaves no gap for a frame.
  lifecycle.EndFrame();
  RunPhase(Phase::Layout);
  lifecycle.Run(Tick::EndOfFrame);
  detail::EndLateWaits();
  RunPhase(Phase::EndOfFrame);
  // Carries out what layout and the end-of-frame hooks asked to destroy.
  lifecycle.EndFrame();
}

void Engine::PassTime(double seconds) { Global<detail::ClockState>().realTime += seconds; }

void Engine::SetPaused(bool now) {
  // Repeating the same state tells nobody.
  if (std::exchange(paused, now) != now) TellEveryone(&Component::OnAppPause, FrameLoop::OnAppPause(), now);
}

void Engine::SetFocused(bool now) {
  if (std::exchange(focused, now) != now) TellEveryone(&Component::OnAppFocus, FrameLoop::OnAppFocus(), now);
}

void ShutDownEngineState() {
  // Tasks go first, so that none resumes into a half-destroyed world, and again for those that the hooks start.
  detail::Coroutine::DiscardAll();
  detail::DestroyAllScenes();
  detail::Coroutine::DiscardAll();
  // Runs pending destructions while the globals still exist, for the next line resets the
  // lifecycle too.
  Global<detail::Lifecycle>().EndFrame();
  ResetGlobals();
  detail::Coroutine::DiscardAll();
  // Once more, for globals that came back into use while the last tasks were discarded.
  ResetGlobals();
}
