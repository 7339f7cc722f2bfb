#include "domain/records/claims_record.h"

#include <algorithm>

#include "platform/data/type_registry.h"

REGISTER_TYPE(ClaimsRoamingData)

namespace {

template <class T>
void Add(std::vector<T>& latest, T entry, size_t most) {
  latest.push_back(std::move(entry));
  if (latest.size() > most) latest.erase(latest.begin());
}

std::string ShortId(const PendingClaim& claim) { return claim.id.substr(0, claim.id.find('-')); }

}  // namespace

void ClaimsRoamingData::NoteSettled(PendingClaim claim, bool isKept) {
  constexpr size_t kMostKept = 32;
  constexpr size_t kMostAnswered = 1000;  // as many as the back end would answer again
  Add(Answered, ShortId(claim), kMostAnswered);
  if (isKept) Add(Settled, std::move(claim), kMostKept);
}

void ClaimsRoamingData::TakeOver(const ClaimsRoamingData& newer) {
  const auto has = [](const std::vector<PendingClaim>& claims, const std::string& id) {
    return std::ranges::find(claims, id, &PendingClaim::id) != claims.end();
  };
  for (const auto* claims : {&newer.Settled, &newer.Claims}) {
    for (const PendingClaim& claim : *claims) {
      // Another account's save, or another device's, may still hold one that has long been settled here.
      if (has(Claims, claim.id) || has(Settled, claim.id) || std::ranges::count(Answered, ShortId(claim)) > 0) continue;
      Claims.push_back(claim);
      Claims.back().isUnpaid = true;
    }
  }
}
