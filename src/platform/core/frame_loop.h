#pragma once

#include "platform/core/event.h"

/// The points of a frame at which the engine's systems run, in order. docs/architecture.md shows where the
/// components' hooks and the waits lie between them.
enum class Phase {
  Input,
  BeforePhysics,  ///< Once a physics step, ahead of the components' OnPhysicsStep.
  Physics,        ///< Once a physics step, after it.
  Services,       ///< After the frame's physics steps: interpolation, network, asset loads.
  Animation,
  Layout,
  EndOfFrame,
};

/// Where engine systems hook into the frame. A system is a Global that subscribes when it is first used.
namespace FrameLoop {

/// An exception from a handler is logged and ends that phase for the frame, so a system that calls game code should
/// wrap each call in Guarded.
Event<>& On(Phase phase);

/// The app was sent to the background (true) or came back. Raised after the components' hook, as are the next two.
Event<bool>& OnAppPause();
Event<bool>& OnAppFocus();
Event<>& OnAppQuit();

}  // namespace FrameLoop
