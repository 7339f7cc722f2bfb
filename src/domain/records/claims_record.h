#pragma once

#include <string>
#include <vector>

#include "platform/data/fields.h"
#include "platform/data/json.h"

/// Something that the player has asked of the back end, which has not been answered yet.
struct PendingClaim {
  /// Claims of another account wait until it is signed in again.
  bool IsOf(const std::string& account) const { return userId.empty() || userId == account; }

  std::string id;
  std::string kind;  // the name of a ClaimKind
  Json details;
  int64_t time = 0;       // of the player's tap
  std::string userId;     // of the account that it was made with, which alone gets the answer
  bool isUnpaid = false;  // the save is from before it, and so still holds what it cost
  FIELDS(PendingClaim, id, kind, details, time, userId, isUnpaid)
};

/// What the back end owes an answer to. It is asked again until it gives one, also after a restart.
struct ClaimsRoamingData {
  /// `isKept` if it has brought what the back end gives only once. Forgets the oldest.
  void NoteSettled(PendingClaim claim, bool isKept);
  /// Asks again for whatever this save is too old to know of.
  void TakeOver(const ClaimsRoamingData& newer);

  std::vector<PendingClaim> Claims;
  std::vector<PendingClaim> Settled;  // those that an older save would lack
  std::vector<std::string> Answered;  // how the ids of all begin that have been settled
  FIELDS(ClaimsRoamingData, Claims, Settled, Answered)
};
