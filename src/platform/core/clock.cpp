/*
 * Keeps the frame loop's time in one global state. BeginFrame advances it once per frame, then
 * NextPhysicsStep is called until it returns false; while a step is entered, DeltaTime and Time
 * answer for that step instead of the frame. Dates come from the system clock, or from a virtual
 * start plus the real time counted here.
 */
#include "platform/core/clock.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

#include "platform/core/clock_hold.h"
#include "platform/core/global.h"

namespace {

// After a stall the game slows down for a frame instead of leaping ahead, past whatever a shot would have hit.
constexpr double kLongestFrame = 0.05;
constexpr double kStep = 0.02;
static_assert(static_cast<float>(kStep) == Clock::PhysicsStep());
constexpr int64_t kUnixEpochTicks = 621'355'968'000'000'000;

detail::ClockState& State() { return Global<detail::ClockState>(); }

struct Hold {
  double left = 0;
};

// Multiplied from a count, so rounding errors do not add up over a long run.
double PhysicsTime() { return static_cast<double>(State().physicsSteps) * kStep; }

int64_t ToTicks(double seconds) { return std::llround(seconds * Clock::kTicksPerSecond); }

}  // namespace

float Clock::DeltaTime() { return InPhysicsStep() ? PhysicsStep() : State().delta; }
float Clock::UnscaledDeltaTime() { return State().unscaledDelta; }
double Clock::Time() { return InPhysicsStep() ? PhysicsTime() : State().time; }
double Clock::UnscaledTime() { return State().unscaledTime; }
double Clock::RealTime() { return State().realTime; }
int64_t Clock::FrameCount() { return State().frame; }
float Clock::TimeScale() { return State().scale; }
// Written so that NaN, like a negative scale, becomes 0.
void Clock::SetTimeScale(float scale) { State().scale = scale > 0 ? scale : 0; }
bool Clock::InPhysicsStep() { return State().inPhysicsStep; }

float Clock::PhysicsBlend() { return std::clamp(static_cast<float>((State().time - PhysicsTime()) / kStep), 0.f, 1.f); }

int64_t Clock::UtcTicks() {
  const auto& state = State();
  if (state.virtualStartTicks) return *state.virtualStartTicks + ToTicks(state.realTime) + state.dateShiftTicks;
  using Ticks = std::chrono::duration<int64_t, std::ratio<1, kTicksPerSecond>>;
  const auto sinceEpoch = std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch());
  return kUnixEpochTicks + sinceEpoch.count() + state.dateShiftTicks;
}

int Clock::UtcOffsetSeconds() {
  if (State().virtualStartTicks) return 0;
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  return static_cast<int>(local.tm_gmtoff);
}

void Clock::HoldFor(float seconds) {
  double& left = Global<Hold>().left;
  // With 0.1 s left, a request for 0.05 changes nothing; holds do not add up.
  left = std::max<double>(left, seconds);
}

void Clock::ShiftDate(double seconds) { State().dateShiftTicks += ToTicks(seconds); }

// A real frame of 0.2 s is cut to 0.05. With 0.03 of hold left and a scale of 0.5, game time gains
// (0.05 - 0.03) * 0.5 = 0.01, unscaled time 0.05 and real time the full 0.2.
void detail::ClockState::BeginFrame(double realSeconds) {
  const double seconds = std::min(realSeconds, kLongestFrame);
  double& hold = Global<Hold>().left;
  const double held = std::min(hold, seconds);
  hold -= held;
  const double played = (seconds - held) * scale;
  ++frame;
  realTime += realSeconds;
  unscaledTime += seconds;
  time += played;
  unscaledDelta = static_cast<float>(seconds);
  delta = static_cast<float>(played);
}

bool detail::ClockState::NextPhysicsStep() {
  // The tolerance lets a step run when summed frame times fall a rounding error short of its
  // boundary.
  inPhysicsStep = static_cast<double>(physicsSteps + 1) * kStep <= time + 1e-9;
  physicsSteps += inPhysicsStep;
  return inPhysicsStep;
}
