#pragma once

#include <set>
#include <string>

#include "meta/claims/claim_kind.h"
#include "platform/core/object.h"
#include "platform/core/ref.h"

struct PendingClaim;

/// Whatever a player gets from the back end, or pays there, is claimed through this: it is kept in the save before it
/// is asked for, and struck off together with what the answer brings. So neither a lost reply nor a game that is closed
/// in between costs or doubles it.
class ServerClaims : public Object {
 public:
  void Inject(Scope& scope) override;

  /// Gives the answer, once it has been settled. Without one the reply is null or a `BadResponse`, and the claim is
  /// asked for again.
  Task<ResponsePtr> Make(std::string kind, Json details);
  /// For what can be had only once: if the same claim waits for an answer, it is asked for again.
  Task<ResponsePtr> MakeOnce(std::string kind, Json details);
  /// Otherwise tells the player that what they claimed will come later.
  static bool HasAnswer(const ResponsePtr& reply);
  /// Asks for all that are waiting, in their order. False if the back end stayed silent: then it is not asked for the
  /// rest. A claim is asked for once at a time, except `atOnce`: that does not wait for an answer that may be lost.
  Task<bool> AskAgain(bool atOnce = false);

  /// In the menu, once it is open: as it comes in it closes every popup, and in a fight they have no place.
  static bool MayShowRewards();

  bool HasWaiting() const;
  bool IsWaiting(const std::string& kind) const;

 private:
  Task<ResponsePtr> Ask(std::string id, bool isLate, bool atOnce = false);
  /// If it fails, the claim waits for the next start.
  void Settle(PendingClaim claim, const ClaimKind& kind, const ClaimKind::Answer& answer);

  Ref<Scope> scope;
  std::set<std::string> asking;
  std::set<std::string> unsettled;  // in this session
};
