#include "server/cloud/claim_scope.h"

#include <utility>

#include "platform/core/global.h"

namespace {

struct CurrentClaim {
  std::string id;
};

}  // namespace

ClaimScope::ClaimScope(std::string id) : outer(std::exchange(Global<CurrentClaim>().id, std::move(id))) {}

ClaimScope::~ClaimScope() { Global<CurrentClaim>().id = std::move(outer); }

const std::string& ClaimScope::Current() { return Global<CurrentClaim>().id; }
