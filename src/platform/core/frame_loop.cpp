/*
 * Holds the events of the frame's phases and of the app in one Global, so ResetGlobals drops their
 * handlers too.
 */
#include "platform/core/frame_loop.h"

#include <array>

#include "platform/core/global.h"

namespace {

struct FrameEvents {
  // Sized by the last phase, 6 + 1 = 7, so EndOfFrame must stay last.
  std::array<Event<>, static_cast<size_t>(Phase::EndOfFrame) + 1> phases;
  Event<bool> pause;
  Event<bool> focus;
  Event<> quit;
};

}  // namespace

Event<>& FrameLoop::On(Phase phase) { return Global<FrameEvents>().phases[static_cast<size_t>(phase)]; }
Event<bool>& FrameLoop::OnAppPause() { return Global<FrameEvents>().pause; }
Event<bool>& FrameLoop::OnAppFocus() { return Global<FrameEvents>().focus; }
Event<>& FrameLoop::OnAppQuit() { return Global<FrameEvents>().quit; }
