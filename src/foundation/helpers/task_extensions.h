#pragma once

#include "platform/core/task.h"

namespace TaskExtensions {

/// Waits for the task or the token, whichever comes first, and carries on quietly after a cancellation.
inline Task<> AutoCancel(const Task<>& task, const CancelToken& token) {
  return task.WithCancellation(token).WasCancelled();
}

/// With a result to deliver, the cancellation is passed on.
template <class T>
Task<T> AutoCancel(const Task<T>& task, const CancelToken& token) {
  return task.WithCancellation(token);
}

}  // namespace TaskExtensions
