/*
 * Starts, lists, updates and removes the passives of one character. `Attach` keeps a passive in
 * `starting` until its `Initialize` ends and only then lists it, so updates and lookups pass it
 * over meanwhile. Callbacks may change the list, so the loops walk a copy and ask `IsListed`
 * before each call.
 */
#include "combat/passives/passive_source_handler.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "combat/passives/gameplay_passive.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(PassiveSourceHandler)

Ref<IPassive> IPassiveSourceHandler::FindByKey(std::string_view key) const {
  for (const Held& held : passives) {
    if (held.passive && held.passive->Key == key) return held.passive;
  }
  return nullptr;
}

Ref<IPassive> IPassiveSourceHandler::FindByType(const std::type_info& type) const {
  for (const Held& held : passives) {
    const IPassive* passive = held.passive.Get();
    if (passive && typeid(*passive) == type) return held.passive;
  }
  return nullptr;
}

void PassiveSourceHandler::Initialize(Ref<CharacterActor> actor) {
  this->actor = std::move(actor);
  passives.clear();
}

Task<> PassiveSourceHandler::Attach(Ref<IPassive> passive) {
  if (const Ref<Transform> place = passive->PassiveTransform()) {
    place->SetParent(GetTransform(), false);
    place->SetLocalPosition(Vec3(0));
    if (const auto placement = place->GetComponent<BasePassivePlacement>()) placement->Place(*place, *actor);
  }

  Held held{passive, passive.GetObject()->weak_from_this().lock()};
  const int ticket = ++attachCount;
  starting.emplace(ticket, passive);
  bool cancelled = false;
  try {
    cancelled = co_await passive->Initialize(actor).WasCancelled();
  } catch (...) {
    starting.erase(ticket);
    throw;
  }
  // `DettachAll` empties `starting`, so a ticket that is gone means that the passive was called
  // off while it started.
  const bool stillWanted = starting.erase(ticket) > 0 && IsAlive();
  // A cancelled start was never listed and gets no `OnRemoved`.
  if (cancelled || !passive) co_return;
  if (stillWanted) {
    passives.push_back(std::move(held));
  } else {
    passive->OnRemoved();
  }
}

void PassiveSourceHandler::Dettach(Ref<IPassive> passive) {
  std::shared_ptr<Object> share;
  if (const auto found = std::ranges::find(passives, passive, &Held::passive); found != passives.end()) {
    // The share moves to a local so that the passive outlives its entry until `OnRemoved` returns.
    // The entry goes first, so a callback no longer finds it listed.
    share = std::move(found->share);
    passives.erase(found);
  }
  if (passive) passive->OnRemoved();
}

void PassiveSourceHandler::DettachAll() {
  // Emptied before the calls, so that an `Attach` that resumes finds its ticket gone.
  for (const auto& [ticket, passive] : std::exchange(starting, {})) {
    if (passive) passive->CancelStart();
  }
  for (const Held& held : std::vector(passives)) {
    // An earlier `OnRemoved` may have detached this one already, and it must not be removed twice.
    if (IsListed(held.passive)) held.passive->OnRemoved();
  }
  passives.clear();
}

void PassiveSourceHandler::OnUpdate() {
  const std::vector<Held> due = passives;
  for (const Held& held : due | std::views::reverse) {
    if (IsListed(held.passive)) held.passive->OnUpdate();
  }
}

void PassiveSourceHandler::ReInitialize() {
  for (const Held& held : std::vector(passives)) {
    if (IsListed(held.passive)) held.passive->ReInitialize();
  }
}

bool PassiveSourceHandler::IsListed(const Ref<IPassive>& passive) const {
  return passive && std::ranges::find(passives, passive, &Held::passive) != passives.end();
}
