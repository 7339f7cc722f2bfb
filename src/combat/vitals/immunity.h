#pragma once

#include <memory>

/// Whether an agent takes no damage, which is so while anybody holds a reason for it. Nobody can end another's.
class Immunity {
 public:
  /// Ends when it is emptied, or goes with its owner: a field, a coroutine or a callback.
  using Hold = std::shared_ptr<const void>;

  [[nodiscard]] Hold Begin() {
    if (!reason) reason = std::make_shared<char>();
    return reason;
  }
  /// No hold counts any longer. For a new life.
  void EndAll() { reason.reset(); }

  operator bool() const { return reason.use_count() > 1; }

 private:
  std::shared_ptr<const void> reason;  // shared with its holds
};
