#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

struct PaidFor;

/// A premium lane in one season of a pass. A payment opens it in the season in which it is made. If a wrong clock has
/// shown that one, the payment counts in the season that runs instead, unless it has paid half of the levels by then.
/// It pays each level once.
struct PassLane {
  void Buy() const;
  /// Opens the lane if a payment counts here, and closes it if that counts elsewhere.
  void PutOn() const;
  /// Before a season pays what it leaves: if the lane was opened only after the season's end, the next one has it.
  bool Leave() const;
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
  bool Takes(const PaidFor& paid) const;
  void Settle(PaidFor& paid) const;
};
