#pragma once

#include <string>

/// While it lives, each request to the cloud functions that begins carries this id. The back end answers a known id as
/// it did the first time and does nothing again, so whoever did not get the answer may simply ask once more.
class ClaimScope {
 public:
  static constexpr char kHeader[] = "X-Claim-Id";

  explicit ClaimScope(std::string id);
  ClaimScope(const ClaimScope&) = delete;
  ~ClaimScope();

  /// Empty outside of any.
  static const std::string& Current();

 private:
  std::string outer;
};
