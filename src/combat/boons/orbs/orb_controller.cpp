/*
 * Grows the ring of orbs and turns it round its owner. A request is first noted in `coming`;
 * `SpawnOrb` then makes a place, waits for an orb from the pool and only with that lets the place
 * into the ring. From there `OnLateFrame` sets the positions anew, and a place that has lost its
 * orb gets another through `OnTriggerCooldownComplete` without leaving the ring.
 */
#include "combat/boons/orbs/orb_controller.h"

#include <algorithm>
#include <set>

#include "combat/actors/character.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/boons/orbs/orb_base.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"

REGISTER_COMPONENT(OrbController)

namespace {

constexpr float kTimeBetweenOrbs = 0.2f;

}  // namespace

void OrbController::OnBind() {
  if (!owner) owner = GetComponentInParent<Character>();
}

void OrbController::Initialize(OrbType orbType, int count) {
  if (!orbParent) orbParent = SceneObject::Create("Orbs", owner->MyTransform())->GetTransform();
  SpawnInitialOrbs(orbType, count).Forget();
}

Task<> OrbController::SpawnInitialOrbs(OrbType orbType, int count) {
  // All are entered before the first wait, so that a `SpawnAdditionalOrbs` running in between
  // counts the whole batch against its limit.
  for (int i = 0; i < count; ++i) coming.insert(orbType);
  for (int i = 0; i < count; ++i) {
    co_await SpawnOrb(orbType);
    co_await Delay(kTimeBetweenOrbs, DestroyToken());
  }
}

Task<> OrbController::SpawnAdditionalOrbs() {
  const auto dosage = FindAbility<AddDosage52Ability>(owner);
  if (!dosage) co_return;
  // The types are copied out first, because `SpawnOrb` adds to `_orbPlaceHolders` during the loop
  // and would invalidate an iteration over it. A type without a place yet gets no orb here.
  std::set<OrbType> types;
  for (const Ref<OrbPlaceholder>& place : _orbPlaceHolders) types.insert(place->OrbType);
  for (const OrbType type : types) {
    if (GetOrbCount(type) + GetComingOrbCount(type) >= dosage->MaxOrbs) continue;
    coming.insert(type);
    co_await SpawnOrb(type);
  }
}

Task<> OrbController::SpawnOrb(OrbType orbType) {
  const Ref<OrbPlaceholder> place = SpawnOrbPlaceHolder();
  const Ref<OrbBase> orb = co_await SpawnOrb(orbType, place);
  // `extract` takes out a single entry, where `erase` by value would drop all of that type. A
  // failed spawn is taken out too, so it stops counting as on its way.
  coming.extract(orbType);
  if (!orb) co_return;
  place->InitializeOrb(owner, orb, orbType);
  _orbPlaceHolders.push_back(place);
  SortCircularArray(_orbPlaceHolders);
  ArrangeOrbs();
  place->OnTriggerCooldownComplete.Subscribe(this, &OrbController::OnTriggerCooldownComplete);
}

Ref<OrbPlaceholder> OrbController::SpawnOrbPlaceHolder() {
  return SceneObject::Create("OrbPlaceholder", orbParent)->AddComponent<OrbPlaceholder>();
}

Task<Ref<OrbBase>> OrbController::SpawnOrb(OrbType orbType, Ref<OrbPlaceholder> orbPlaceholder) {
  const auto request = co_await PoolManager::CreateSpawnRequest(TemplateOf(orbType))
                           .SetParent(orbPlaceholder->GetTransform())
                           .SetPersistent(true)
                           .SetCancellationToken(DestroyToken())
                           .CallRequest();
  co_return request.IsSuccess() ? request.Result->GetComponent<OrbBase>() : nullptr;
}

Task<> OrbController::OnTriggerCooldownComplete(Ref<OrbPlaceholder> orbPlaceholder) {
  if (!orbPlaceholder) co_return;
  const Ref<OrbBase> orb = co_await SpawnOrb(orbPlaceholder->OrbType, orbPlaceholder);
  if (orb) orbPlaceholder->InitializeOrb(owner, orb, orbPlaceholder->OrbType);
}

const AssetRef& OrbController::TemplateOf(OrbType orbType) const {
  switch (orbType) {
    case OrbType::Fire:
      return fireOrbTemplate;
    case OrbType::Ice:
      return iceOrbTemplate;
    case OrbType::Lightning:
      return lightningOrbTemplate;
    case OrbType::Poison:
      return poisonOrbTemplate;
    default:
      return basicOrbTemplate;
  }
}

// Counts places, so an orb that is hidden or gone still counts.
int OrbController::GetOrbCount(OrbType orbType) const {
  return static_cast<int>(std::ranges::count(_orbPlaceHolders, orbType, &OrbPlaceholder::OrbType));
}

void OrbController::ActivateAllOrbs() {
  for (const Ref<OrbPlaceholder>& place : _orbPlaceHolders) {
    if (place && place->Orb) place->Orb->SetActive(true);
  }
}

void OrbController::OnLateFrame() {
  GetTransform().SetRotation(RotationZ(0));
  if (!orbParent) return;
  orbParent->SetRotation(RotationZ(0));
  ArrangeOrbs();
}

void OrbController::ArrangeOrbs() {
  // Taken from the clock and not added up, so extra calls do not speed the ring up. At 20 degrees
  // a second, time 20 gives 400, hence 40, and four places stand at 40, 130, 220 and 310.
  auto angle = static_cast<float>(std::fmod(Clock::Time() * orbitSpeed, FULL_CIRCLE));
  for (const Ref<OrbPlaceholder>& place : _orbPlaceHolders) {
    place->GetTransform().SetPosition(CalculateOrbPosition(angle));
    angle += FULL_CIRCLE / static_cast<float>(_orbPlaceHolders.size());
  }
}

Vec3 OrbController::CalculateOrbPosition(float angle) const {
  // The body is drawn between two physics steps, and the ring goes with what is drawn.
  const Vec3 center = owner->characterActor->GetCenter(owner->GetTransform().Position());
  return center + Vec3(std::cos(glm::radians(angle)), std::sin(glm::radians(angle)), 0) * orbRadius;
}

// Where two neighbours match, the second is swapped with the next orb of another type further
// round: Fire, Fire, Ice, Ice becomes Fire, Ice, Fire, Ice. Pairs can remain, as they must when
// one type fills more than half the ring.
void OrbController::SortCircularArray(Places& list) {
  const size_t count = list.size();
  if (count < 2) return;
  for (size_t i = 0; i < count; ++i) {
    const size_t next = (i + 1) % count;
    if (list[i]->OrbType != list[next]->OrbType) continue;
    size_t j = (next + 1) % count;
    while (j != i && list[j]->OrbType == list[next]->OrbType) j = (j + 1) % count;
    if (j == i) return;
    std::swap(list[next], list[j]);
  }
}

void OrbController::OnDestroy() {
  // The list is emptied first, so that nothing called from `Despawn` finds the orbs still in the
  // ring.
  for (const Ref<OrbPlaceholder>& place : std::exchange(_orbPlaceHolders, {})) {
    if (place && place->Orb) PoolManager::Despawn(place->Orb->Owner());
  }
}
