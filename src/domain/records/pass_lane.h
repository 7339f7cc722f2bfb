#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <utility>

struct PaidFor;

/// A premium lane in one season of a pass. A payment opens it in the season in which it is made. If a wrong clock has
/// shown that season, the payment also counts in those that run instead, until it settles in one: in which it has been
/// of use for some days, or has paid half of the levels. It pays each level once.
struct PassLane {
  void Buy() const;
  /// Opens the lane if a wrong clock keeps its payment from it.
  void PutOn() const;
  /// What the payment has paid in one season counts as claimed in each.
  void Share(int level, bool& isClaimed) const;

  std::string product;
  bool& isOpen;
  int64_t& timeOpened;  // 0 if it was paid for in another season
  int64_t season;
  int64_t seasonEnd;
  size_t levels;  // how many it has

 private:
  PaidFor* OwnPayment() const;
  void Settle(PaidFor& paid) const;
};

/// Closes a premium lane of a season that is over, and tells whether the next season has it: a payment that was put off
/// may have opened it only after the end.
inline bool LeaveLane(bool& isOpen, int64_t timeOpened, int64_t seasonEnd) {
  return timeOpened >= seasonEnd && std::exchange(isOpen, false);
}
