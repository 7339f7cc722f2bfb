/*
 * Puts a claim in the global slot and puts the previous one back on destruction, so nested scopes
 * must end in reverse order.
 */
#include "server/cloud/claim_scope.h"

#include <utility>

#include "platform/core/global.h"

ClaimScope::ClaimScope(std::string id, int64_t time)
    : outer(std::exchange(Global<Claim>(), Claim{std::move(id), time})) {}

ClaimScope::~ClaimScope() { Global<Claim>() = std::move(outer); }

const ClaimScope::Claim& ClaimScope::Current() { return Global<Claim>(); }
