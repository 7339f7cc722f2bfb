#pragma once

#include <string>

#include "platform/core/task.h"

/// Whoever waits behind the small loading sign for something to open. They are gone once they have dismissed the sign
/// or are in another scene. An answer that comes then is too late to open anything.
class WaitingPlayer {
 public:
  WaitingPlayer();
  bool IsGone() const;
  /// Takes the sign away. The one that shows after they have dismissed theirs belongs to something else, and stays.
  Task<> HideSign() const;

  /// They have dismissed the sign.
  static void Dismiss();

 private:
  int dismissals;
  std::string scene;
};
