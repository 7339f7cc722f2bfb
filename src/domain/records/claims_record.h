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
  FIELDS(PendingClaim, id, kind, details)
};

/// What the back end owes an answer to. It is asked again until it gives one, also after a restart.
struct ClaimsRoamingData {
  std::vector<PendingClaim> Claims;
  FIELDS(ClaimsRoamingData, Claims)
};
