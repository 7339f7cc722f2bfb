#pragma once

#include <cstdint>
#include <optional>

/// The time of the frame loop, in seconds. Nothing in the game reads the system's clocks, so a run can be replayed.
namespace Clock {

/// Game time since the last frame; inside a physics step, the length of the step.
float DeltaTime();
/// `DeltaTime` without the time scale.
float UnscaledDeltaTime();
/// Game time since the start; inside a physics step, the time of that step.
double Time();
double UnscaledTime();
/// Like UnscaledTime, but it also counts stalls and the time that the app was suspended.
double RealTime();
int64_t FrameCount();

/// At 0 game time and physics stand still and frames go on. A change counts from the next frame.
float TimeScale();
void SetTimeScale(float scale);

constexpr float PhysicsStep() { return 0.02f; }
bool InPhysicsStep();
/// How far the frame is past the last physics step, in steps, from 0 to 1.
float PhysicsBlend();

constexpr int64_t kTicksPerSecond = 10'000'000;
/// The device's date, in 100 ns ticks since 0001-01-01 UTC.
int64_t UtcTicks();
/// How far the device's time zone is ahead of UTC.
int UtcOffsetSeconds();
/// Moves the device's date alone, as a player can in the system's settings.
void ShiftDate(double seconds);

}  // namespace Clock

namespace detail {

/// What Clock reads. Only the Engine advances it.
struct ClockState {
  void BeginFrame(double realSeconds);
  /// True if game time holds another whole step, which it then enters.
  bool NextPhysicsStep();

  double time = 0;
  double unscaledTime = 0;
  double realTime = 0;
  float delta = 0;
  float unscaledDelta = 0;
  float scale = 1;
  int64_t frame = 0;
  int64_t physicsSteps = 0;
  bool inPhysicsStep = false;
  std::optional<int64_t> virtualStartTicks;
  int64_t dateShiftTicks = 0;
};

}  // namespace detail
