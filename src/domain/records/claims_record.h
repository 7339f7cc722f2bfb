#pragma once

#include <string>
#include <vector>

#include "platform/data/fields.h"
#include "platform/data/json.h"

/// Something that the player has asked of the back end, which has not been answered yet.
struct PendingClaim {
  std::string id;
  std::string kind;  // the name of a ClaimKind
  Json details;
  int64_t time = 0;  // of the player's tap
  FIELDS(PendingClaim, id, kind, details, time)
};

/// What the back end owes an answer to. It is asked again until it gives one, also after a restart.
struct ClaimsRoamingData {
  std::vector<PendingClaim> Claims;
  FIELDS(ClaimsRoamingData, Claims)
};
