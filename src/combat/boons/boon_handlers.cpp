#include "combat/boons/boon_handlers.h"

#include <map>

#include "combat/actors/hero.h"
#include "combat/boons/spirit_orbs.h"

namespace BoonHandlers {
namespace {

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
  const Ref<Component> orbs = hero->GetComponentInChildren<ISpiritOrbs>().As<Component>();
  found->second(orbs ? orbs->Owner() : hero->Owner(), scope, hero);
}

}  // namespace BoonHandlers
