/*
 * Every kind goes into one map by name, which the constructor fills and Find reads.
 */
#include "meta/claims/claim_kind.h"

#include <map>
#include <stdexcept>

namespace {

// Built on first use, so kinds can register during static initialisation in whatever order.
std::map<std::string, ClaimKind>& Kinds() {
  static std::map<std::string, ClaimKind> kinds;
  return kinds;
}

}  // namespace

ClaimKinds::ClaimKinds(std::initializer_list<ClaimKind> kinds) {
  for (const ClaimKind& kind : kinds) {
    if (!Kinds().emplace(kind.name, kind).second) throw std::logic_error("two kinds of claim named " + kind.name);
  }
}

const ClaimKind* ClaimKinds::Find(const std::string& name) {
  const auto found = Kinds().find(name);
  return found == Kinds().end() ? nullptr : &found->second;
}
