#pragma once

#include <memory>

/// Whether an agent takes no damage, which is so while anybody holds a reason for it. Nobody can end another's.
class Immunity {
 public:
  /// Ends when it is emptied, or goes with its owner: a field, a coroutine or a callback.
  using Hold = std::shared_ptr<const void>;

  [[nodiscard]] Hold Begin() {
    Hold hold = reason.lock();
    if (!hold) reason = hold = std::make_shared<char>();
    return hold;
  }
  /// No hold counts any longer. For a new life.
  void EndAll() { reason.reset(); }

  operator bool() const { return !reason.expired(); }

 private:
  std::weak_ptr<const void> reason;  // all holds share it
};
