#pragma once

#include <functional>
#include <string>

#include "platform/core/event.h"
#include "platform/core/ref.h"
#include "platform/core/task.h"

class Character;

/// A number of a clip's events, and the pause after the last of them.
struct ClipCue {
  std::string event = "shoot";
  int count = 1;
  float delay = 0;                   // on the game's clock
  std::function<void(int)> onEvent;  // with how many came before; also for those that come in the pause
};

/// Hears that event of the character's clips until the subscription goes.
Subscription OnClipEvent(const Character& character, std::string event, std::function<void()> reaction);

/// Ends when the character's clips have raised them all and the pause is over.
Task<> WaitForClip(Ref<Character> character, ClipCue cue, CancelToken token);
