#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

struct PassPayment;

/// A premium lane in one season of a pass. A payment opens it in the season in which it is made. If a wrong clock has
/// shown that one, the payment counts in the season that runs instead, unless it has paid half of the levels by then.
/// It pays each level once.
struct PassLane {
  void Buy() const;
  /// In this season alone: for a payment that was begun in it and made after its end.
  void Open() const;
  /// Opens the lane if a payment counts here, and closes it if that counts elsewhere.
  void PutOn() const;
  /// Before a season pays what the player leaves there: a payment that counts in one that runs now pays nothing of it.
  void Leave() const;
  /// What the payment has paid in one season counts as claimed in each.
  void Share(int level, bool& isClaimed) const;

  std::string product;
  bool& isOpen;
  int64_t& timeOpened;  // the moment of the payment that has opened it
  int64_t season;
  int64_t seasonEnd;
  size_t levels;  // how many it has

 private:
  PassPayment* OwnPayment() const;
  bool Takes(const PassPayment& paid) const;
  void Settle(PassPayment& paid) const;
};
