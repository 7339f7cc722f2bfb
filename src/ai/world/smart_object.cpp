/*
 * Lets agents share the slots of an object. A slot goes from free to claimed to in use and back to
 * free: Claim, Use and Free test the step with Admits and take it with Change, which also tells
 * the behaviours. Ownership is kept apart from this; SetOwner sets it, and a claim leaves it
 * alone. The manager searches for objects around a point and frees, each frame, the slots whose
 * user is gone.
 */
#include "ai/world/smart_object.h"

#include "platform/math/scalar.h"

REGISTER_TYPE(SmartObjectDefinition)
REGISTER_COMPONENT(SmartObject)
REGISTER_COMPONENT(SmartObjectSlotOwnerSetter)
REGISTER_COMPONENT(SmartObjectsManager)

namespace {

using Slot = SmartObject::SmartObjectSlotData;
using Behaviours = std::vector<Ref<SmartObjectBehaviourBase>>;

bool IsFree(const Slot& slot) { return slot.state == SlotState::Free; }

bool Counts(const Slot& slot, SearchQueryOptions options, const SmartObject::User& asker) {
  switch (options) {
      // clang-format off
    case SearchQueryOptions::None: return true;
    case SearchQueryOptions::Owned: return slot.owner == asker.Get();
    case SearchQueryOptions::Free: return IsFree(slot);
    case SearchQueryOptions::FreeOrOwned: return IsFree(slot) || slot.owner == asker.Get();
      // clang-format on
  }
  return false;
}

bool Offers(const Behaviours& behaviours, const std::type_info& kind) {
  return std::ranges::any_of(behaviours, [&](const auto& each) { return each && detail::Identify(*each).As(kind); });
}

}  // namespace

void SmartObject::OnCreate() {
  if (!definition) throw std::invalid_argument("A smart object should have a definition");
  if (definition->slots.empty())
    throw std::invalid_argument("A smart object definition should have at least one slot.");
  // The slots are made before the manager hears of the object, so that a search finds it ready.
  for (const SlotDefinition& slot : definition->slots) AddSlot(slot);
  if (const Ref<SmartObjectsManager> manager = SmartObjectsManager::Instance()) manager->Add(*this);
}

void SmartObject::OnDestroy() {
  if (!SmartObjectsManager::IsInstanceValid()) return;
  if (const Ref<SmartObjectsManager> manager = SmartObjectsManager::Instance()) manager->Remove(*this);
}

// A wrong index is logged, not thrown; callers then do nothing or give a default.
bool SmartObject::CheckIndex(int index) const {
  if (index >= 0 && index < GetSlotCount()) return true;
  Log::Error("The smart object {} has no slot {}", Owner().name, index);
  return false;
}

int SmartObject::FindSlot(auto predicate) const {
  const auto found = std::ranges::find_if(slotData, predicate);
  return found != slotData.end() ? static_cast<int>(found - slotData.begin()) : -1;
}

Slot SmartObject::GetSlotData(int index) const { return CheckIndex(index) ? slotData[index] : Slot(); }

void SmartObject::RemoveSlotAtIndex(int index) {
  // Later slots move down by one, so an index kept from before may name another slot. No behaviour
  // is told.
  if (CheckIndex(index)) slotData.erase(slotData.begin() + index);
}

void SmartObject::SetOwner(User go, int slotIndex) {
  if (CheckIndex(slotIndex)) slotData[slotIndex].owner = std::move(go);
}

void SmartObject::SetOwnerOfAllSlots(const User& go) {
  for (Slot& slot : slotData) slot.owner = go;
}

bool SmartObject::Admits(int slot, SlotState state, const User& user, bool forceOwnership) const {
  if (!CheckIndex(slot)) return false;
  const Slot& data = slotData[slot];
  // With forceOwnership the slot needs an owner and it must be this user, so an unowned slot is
  // refused. Without it, the owner isn't looked at.
  return data.state == state && (!forceOwnership || (data.owner && data.owner == user));
}

// Tests nothing, so callers check the index and the step first. The user is a copy: when a slot is
// freed its own reference is emptied, yet the listeners still learn who left.
void SmartObject::Change(int slot, SlotState state, User user) {
  slotData[slot].state = state;
  slotData[slot].user = state == SlotState::Free ? nullptr : user;

  // A copy, so that a listener may change the lists while they are being called. Behaviours of the
  // whole object come before those of the slot.
  Behaviours listeners = behaviors;
  for (const SlotSpecificSmartObjectBehavior& entry : slotBehaviors) {
    if (entry.slotIndex == slot) listeners.insert(listeners.end(), entry.behaviors.begin(), entry.behaviors.end());
  }
  for (const Ref<SmartObjectBehaviourBase>& listener : listeners) {
    if (!listener) continue;
    if (state == SlotState::Claimed) listener->OnClaimedByAgent(user, *this, slot);
    if (state == SlotState::InUse) listener->OnUsedByAgent(user, *this, slot);
    if (state == SlotState::Free) listener->OnFreedByAgent(user, *this, slot);
  }
}

bool SmartObject::Claim(int slot, User user, bool forceOwnership) {
  if (!Admits(slot, SlotState::Free, user, forceOwnership)) return false;
  Change(slot, SlotState::Claimed, std::move(user));
  return true;
}

bool SmartObject::Use(int slot, User user, bool forceOwnership) {
  // Only the user who claimed the slot may use it. Admits goes first because it checks the index.
  if (!Admits(slot, SlotState::Claimed, user, forceOwnership) || !(slotData[slot].user == user)) return false;
  Change(slot, SlotState::InUse, std::move(user));
  return true;
}

// Takes only a slot in use; one that is merely claimed is refused. The user isn't compared with
// the slot's own.
bool SmartObject::Free(int slot, User user, bool forceOwnership) {
  if (!Admits(slot, SlotState::InUse, user, forceOwnership)) return false;
  Change(slot, SlotState::Free, std::move(user));
  return true;
}

// Goes by ownership, not by use, and tries only the first slot owned: if that isn't in use, the
// answer is false.
bool SmartObject::Free(const User& user) {
  const int slot = GetFirstOwnedSlotIndex(user);
  return slot >= 0 && Free(slot, user, false);
}

void SmartObject::FreeAllSlots() {
  for (int slot = 0; slot < GetSlotCount(); ++slot) Free(slot, slotData[slot].user, false);
}

void SmartObject::FreeAllSlotsWithNullUsers() {
  for (int slot = 0; slot < GetSlotCount(); ++slot) {
    // Calls Change directly, because Free would refuse a slot that is only claimed. Listeners get
    // a null user.
    if (!IsFree(slotData[slot]) && !slotData[slot].user) Change(slot, SlotState::Free, nullptr);
  }
}

int SmartObject::GetFreeSlotIndex() const { return FindSlot(IsFree); }

int SmartObject::GetFreeWithoutOwnerSlotIndex() const {
  return FindSlot([](const Slot& slot) { return IsFree(slot) && !slot.owner; });
}

int SmartObject::GetFirstOwnedSlotIndex(const User& potentialOwner) const {
  return FindSlot([&](const Slot& slot) { return slot.owner == potentialOwner.Get(); });
}

// Tests the tags, then whether some slot fits the options, then the behaviour. The option None
// asks nothing of the slots. A behaviour of the whole object is reported without a slot list; one
// bound to slots comes with the indices that offer it.
SmartObject::FilterResult SmartObject::SupportsBehavior(const Query& query) const {
  if (!SupportsTagFilter(query.tagsToInclude, query.tagsToExclude)) return {};
  const bool needsFree = query.options == SearchQueryOptions::Free || query.options == SearchQueryOptions::FreeOrOwned;
  const auto counts = [&](const Slot& slot) { return Counts(slot, query.options, query.potentialOwner); };
  if ((needsFree || query.options == SearchQueryOptions::Owned) && FindSlot(counts) < 0) return {};
  if (!query.behavior) return {.isSupported = true};
  if ((!needsFree || GetFreeSlotIndex() >= 0) && Offers(behaviors, *query.behavior)) return {.isSupported = true};

  std::vector<int> slots;
  for (const SlotSpecificSmartObjectBehavior& entry : slotBehaviors) {
    if (needsFree && !(CheckIndex(entry.slotIndex) && IsFree(slotData[entry.slotIndex]))) continue;
    if (Offers(entry.behaviors, *query.behavior)) slots.push_back(entry.slotIndex);
  }
  return {!slots.empty(), !slots.empty(), slots};
}

Vec3 SmartObject::GetSlotPosition(int index) const {
  // A wrong index gives the world's origin, which the caller can't tell from a real position.
  return CheckIndex(index) ? GetTransform().TransformPoint(slotData[index].definition.positionOffset) : Vec3(0);
}

SmartObject::Stance SmartObject::GetAgentSlotPosition(int index) const {
  if (!CheckIndex(index)) return {};
  const SlotDefinition& slot = slotData[index].definition;
  // Both offsets are added in the object's own space, so they turn with it, and the slot's
  // rotation applies within the object's.
  return {GetTransform().TransformPoint(slot.positionOffset + slot.agentOffsetFromPosition),
          GetTransform().Rotation() * EulerDegrees(slot.agentRotation)};
}

SmartObject::Stance SmartObject::GetAgentSlotPosition(const User& owner) const {
  const int slot = GetFirstOwnedSlotIndex(owner);
  return slot >= 0 ? GetAgentSlotPosition(slot) : Stance();
}

std::optional<SlotDefinition> SmartObject::GetSlotDefinition(const User& owner) const {
  const int slot = GetFirstOwnedSlotIndex(owner);
  return slot >= 0 ? std::optional(GetSlotDefinition(slot)) : std::nullopt;
}

Vec3 SmartObject::GetClosestSlotPosition(const User& target, SearchQueryOptions queryOption) const {
  const Vec3 from = target->GetTransform().Position();
  // Stays infinite if no slot counts, so that the caller gets an infinite distance. The target
  // must not be null. On equal distances the earlier slot wins: 4, 2, 2 gives the second.
  Vec3 closest(Math::kInfinity);
  for (int slot = 0; slot < GetSlotCount(); ++slot) {
    if (!Counts(slotData[slot], queryOption, target)) continue;
    const Vec3 position = GetSlotPosition(slot);
    if (glm::distance(from, position) < glm::distance(from, closest)) closest = position;
  }
  return closest;
}

void SmartObjectSlotOwnerSetter::OnStart() {
  for (int slot = 0; slot < std::ssize(slotsOwners); ++slot) {
    // The place in the list is the slot's index. Owners beyond the last slot are logged and
    // skipped.
    GetComponent<SmartObject>()->SetOwner(slotsOwners[slot], slot);
  }
}

SmartObjectsManager::Matches SmartObjectsManager::GetSmartObjectsAroundPoint(Vec3 point, float radius,
                                                                             const SmartObject::Query& query) const {
  Matches matches;
  for (const Ref<SmartObject>& object : GetSmartObjectsAroundPoint(point, radius)) {
    SmartObject::FilterResult result = object->SupportsBehavior(query);
    if (result.isSupported) matches.emplace_back(object, std::move(result));
  }
  return matches;
}

void SmartObjectsManager::OnFrame() {
  smartObjects.Refresh();
  // Freeing calls behaviours, which may destroy an object further on, so the loop runs over a copy
  // and tests each one.
  for (const Ref<SmartObject>& object : smartObjects.Members()) {
    if (object) object->FreeAllSlotsWithNullUsers();
  }
}
