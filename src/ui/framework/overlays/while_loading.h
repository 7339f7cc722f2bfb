#pragma once

#include "platform/core/cancel.h"
#include "platform/core/task.h"
#include "ui/framework/overlays/waiting_player.h"
#include "ui/framework/popup_utility.h"

/// Shows the small loading overlay for as long as the work takes, however it ends.
template <class T>
Task<T> WhileLoading(Task<T> work) {
  co_await PopupUtility::SetActiveMiniLoading(true);
  const WaitingPlayer player;
  try {
    co_await work;
  } catch (...) {  // It is thrown again below.
  }
  co_await player.HideSign();
  co_return co_await work;
}

/// Like `WhileLoading`, for what then opens something, or asks: that ends here if the player no longer waits for it.
template <class T>
Task<T> WhileAwaited(Task<T> work) {
  const WaitingPlayer player;
  co_await WhileLoading(work);
  if (player.IsGone()) throw Cancelled();
  co_return co_await work;
}
