#pragma once

/// A popup that only asks something for the window below it. It goes with one that a season's end closes.
class IQuestion {
 public:
  virtual ~IQuestion() = default;
};
