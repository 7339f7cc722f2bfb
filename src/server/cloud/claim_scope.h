#pragma once

#include <cstdint>
#include <string>

/// While it lives, each request to the cloud functions that begins carries this id. The back end answers a known id as
/// it did the first time and does nothing again, so whoever did not get the answer may simply ask once more. The time
/// is that of the player's tap, by which the back end tells what was asked for before a season's end.
class ClaimScope {
 public:
  static constexpr char kHeader[] = "X-Claim-Id";
  static constexpr char kTimeHeader[] = "X-Claim-Time";

  ClaimScope(std::string id, int64_t time);
  ClaimScope(const ClaimScope&) = delete;
  ~ClaimScope();

  struct Claim {
    std::string id;  // empty outside of any
    int64_t time = 0;
  };
  static const Claim& Current();

 private:
  Claim outer;
};
