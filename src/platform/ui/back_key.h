#pragma once

/// Comes before the windows when the back key is pressed, as a list does that has dropped down.
class IBackKeyHandler {
 public:
  virtual ~IBackKeyHandler() = default;
  /// False leaves the key to the next.
  virtual bool HandleBackKey() = 0;
};
