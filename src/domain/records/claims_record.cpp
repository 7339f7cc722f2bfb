#include "domain/records/claims_record.h"

#include <algorithm>

#include "platform/data/type_registry.h"

REGISTER_TYPE(ClaimsRoamingData)

void ClaimsRoamingData::NoteSettled(PendingClaim claim) {
  constexpr size_t kMost = 32;  // far fewer than the back end can answer again
  Settled.push_back(std::move(claim));
  if (Settled.size() > kMost) Settled.erase(Settled.begin());
}

void ClaimsRoamingData::TakeOver(const ClaimsRoamingData& newer) {
  const auto has = [](const std::vector<PendingClaim>& claims, const std::string& id) {
    return std::ranges::find(claims, id, &PendingClaim::id) != claims.end();
  };
  for (const auto* claims : {&newer.Settled, &newer.Claims}) {
    for (const PendingClaim& claim : *claims) {
      if (has(Claims, claim.id) || has(Settled, claim.id)) continue;
      Claims.push_back(claim);
      Claims.back().isUnpaid = true;
    }
  }
}
