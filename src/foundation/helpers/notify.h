#pragma once

#include "platform/core/task.h"

/// An entry of the main menu's queue of popups and announcements.
class INotify {
 public:
  virtual ~INotify() = default;

  /// Lower comes first.
  virtual int Priority() const = 0;
  /// Shows the entry, and ends when it is done.
  virtual Task<> Action() = 0;
};

/// Orders the queue.
struct INotifyComparision {
  static int Compare(const INotify* x, const INotify* y) {
    if (!x || !y || x->Priority() == y->Priority()) return 0;
    return x->Priority() > y->Priority() ? 1 : -1;
  }

  /// For sorting any kind of pointer.
  bool operator()(const auto& x, const auto& y) const { return x && y && Compare(&*x, &*y) < 0; }
};
