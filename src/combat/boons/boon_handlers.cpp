/*
 * Maps boon ids to the functions that attach their handlers, filled by Register and read at each
 * pick by Attach.
 */
#include "combat/boons/boon_handlers.h"

#include <map>

#include "combat/actors/hero.h"
#include "combat/boons/orbs/orb_controller.h"

namespace BoonHandlers {
namespace {

// Built on first use, because registrations run while other files' statics are still being
// initialised, in no fixed order.
std::map<int, Attacher>& Attachers() {
  static std::map<int, Attacher> attachers;
  return attachers;
}

}  // namespace

bool Register(int boonId, Attacher attach) {
  Attachers().insert_or_assign(boonId, std::move(attach));
  return true;
}

void Attach(int boonId, const Ref<Scope>& scope, const Ref<Hero>& hero) {
  const auto found = Attachers().find(boonId);
  if (found == Attachers().end()) return;
  found->second(hero->orbController ? hero->orbController->Owner() : hero->Owner(), scope, hero);
}

}  // namespace BoonHandlers
