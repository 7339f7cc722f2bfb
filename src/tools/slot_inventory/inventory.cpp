/*
 * Keeps a row of slots, each empty or holding one stack, and carries out changes to them.
 * Restrictions runs parallel to Content by index and says what a slot takes. The Do methods refuse
 * to act on an uninitialized inventory. Those that alter a stack's place or size end in
 * RpcRemoteUpdateSlot, mostly by way of Broadcast, which sends only a key and an amount; the
 * receiver rebuilds the slot from these and raises the events.
 */
#include "tools/slot_inventory/inventory.h"

#include <algorithm>

#include "foundation/logging/debug.h"
#include "platform/scene/transform.h"
#include "tools/slot_inventory/corvane_inventory.h"
#include "tools/slot_inventory/inventory_state.h"
#include "tools/slot_inventory/runtime_item_proxy.h"

REGISTER_TYPE(InventoryConfig)
REGISTER_COMPONENT(Inventory)

namespace {

constexpr int kNothing = -1;

CategoryLogger Logger() { return LogManager::GetLogger<Inventory>(); }

// With a limit of 0, each round of DoAdd would store a stack of 0 and leave `remaining` as it was.
int StackLimit(const ItemDefinition& definition) { return std::max(definition.maxStackSize, 1); }

}  // namespace

void InventoryConfig::Reset() {
  DataEntity::Reset();
  SlotRestrictions.assign(kDefaultSlots, {});
}

void Inventory::Initialize(Ref<IUseInventory> owner, bool resetContent, std::shared_ptr<InventoryConfig> config,
                           bool silent) {
  if (config) Configuration = {config->DbKey()};
  if (!config) config = Configuration.Get();
  InventoryOwner = std::move(owner);
  Restrictions = config ? config->SlotRestrictions : InventoryConfig().SlotRestrictions;
  if (resetContent) Content.clear();
  // Slots are never cut off here. With 12 in Content and a layout of 10 there are still 12, and
  // the last two take anything.
  Content.resize(std::max(Content.size(), Restrictions.size()));
  m_maxSlots = std::max(static_cast<int>(Content.size()), 1);
  // A silent call sets up the slots but leaves `initialized` as it was, so a new inventory keeps
  // refusing changes.
  if (silent) return;
  initialized = true;
  OnInitialized();
}

void Inventory::Initialize(Ref<IUseInventory> owner, const InventoryState& state) {
  Configuration = {state.configDbKey};
  Content.clear();
  for (const ItemState& entry : state.items) {
    auto& slot = Content.emplace_back();
    // The empty slot has already been added, so the stacks after it keep their index.
    if (entry.DbKey == kNothing) continue;
    slot = ItemStack::Of(DataLab::Get<ItemDefinition>(entry.DbKey), static_cast<int>(entry.Quantity));
  }
  // No reset here, since it would clear the stacks just restored.
  Initialize(std::move(owner), false);
}

InventoryState Inventory::ToState() const { return InventoryState(*this, Content); }

void Inventory::OnStopClient() {
  m_maxSlots = 0;
  Content.clear();
  Restrictions.clear();
  initialized = false;
}

void Inventory::SetMaxSlots(int count) {
  if (count <= m_maxSlots) return;
  Content.resize(static_cast<size_t>(count));
  // Announces only the new slots: growing from 10 to 12 reports 10 and 11.
  for (int index = std::exchange(m_maxSlots, count); index < count; ++index) OnChanged(index);
}

// Queries

SlotKind Inventory::RestrictionOf(int index) const {
  return index < std::ssize(Restrictions) ? Restrictions.at(static_cast<size_t>(index)) : SlotKind();
}

bool Inventory::Accepts(int index, const ItemDefinition& definition) const {
  return !RestrictionOf(index) || RestrictionOf(index) == definition.restriction;
}

// Broadcast also asks this of slots that were just emptied, so the stack that Get gives for an
// empty slot must have an item to ask.
int Inventory::KeyAt(int index) const { return Get(index).item->GetItemDefinitionId(); }

std::vector<int> Inventory::SlotsWhere(const SlotTest& test) const {
  std::vector<int> slots;
  for (int index = 0; index < std::ssize(Content); ++index) {
    if (test(index)) slots.push_back(index);
  }
  return slots;
}

int Inventory::FirstSlotWhere(const SlotTest& test, int startIndex) const {
  for (int index = startIndex; index < std::ssize(Content); ++index) {
    if (test(index)) return index;
  }
  return kNothing;
}

// Gives a copy, so a new size has to be written through Slot. An index outside Content throws,
// since `at` checks it.
ItemStack Inventory::Get(int index) const {
  const auto& slot = Content.at(static_cast<size_t>(index));
  return slot && slot->Definition() ? *slot : ItemStack::Of(nullptr, 0);
}

// Matches by title and adds up the stacks: 3 and 4 together cover an amount of 5. An amount of 0
// is met even by an empty inventory.
bool Inventory::Contains(const ItemDefinition& itemDefinition, int amount) const {
  for (const auto& slot : Content) {
    if (slot && slot->Definition() && slot->Definition()->title == itemDefinition.title) amount -= slot->stackSize;
  }
  return amount <= 0;
}

int Inventory::GetItemCount(int itemDbKey) const {
  int count = 0;
  for (const int index : GetAllIndexOfItem(itemDbKey)) count += Get(index).stackSize;
  return count;
}

int Inventory::GetEmptySlotCount() const {
  return static_cast<int>(std::ranges::count(Content, false, &std::optional<ItemStack>::has_value));
}

int Inventory::GetIndexOfItem(int itemDbKey, int startIndex) const {
  return FirstSlotWhere([&](int index) { return !IsEmpty(index) && KeyAt(index) == itemDbKey; }, startIndex);
}

std::vector<int> Inventory::GetAllIndexOfItem(int itemDbKey) const {
  return SlotsWhere([&](int index) { return !IsEmpty(index) && KeyAt(index) == itemDbKey; });
}

int Inventory::GetIndexOfItemNotFull(int itemDbKey, int startIndex) const {
  const auto hasRoom = [&](int index) {
    const ItemStack stack = Get(index);
    return stack.Definition() && KeyAt(index) == itemDbKey && stack.stackSize < stack.Definition()->maxStackSize;
  };
  return FirstSlotWhere(hasRoom, startIndex);
}

// Moving 8 onto 95 with a limit of 99 leaves 4. The outer minimum matters when the destination is
// overfull: 8 onto 110 would give 19, but no more than the 8 can stay behind.
int Inventory::GetMergeRemainder(int fromSize, int destinationSize, int maxSize) const {
  return std::min(std::max(destinationSize + fromSize - maxSize, 0), fromSize);
}

int Inventory::GetValidNullIndex(SlotKind restriction) const {
  return FirstSlotWhere(
      [&](int index) { return IsEmpty(index) && (!RestrictionOf(index) || RestrictionOf(index) == restriction); });
}

int Inventory::GetFirstEmptySlot(bool includeRestrictionSlots) const {
  return FirstSlotWhere(
      [&](int index) { return IsEmpty(index) && (includeRestrictionSlots || !RestrictionOf(index)); });
}

std::vector<int> Inventory::GetAllSlotIndexOfType(SlotKind restriction) const {
  return SlotsWhere([&](int index) { return RestrictionOf(index) == restriction; });
}

int Inventory::GetFirstSlotIndexOfType(SlotKind restriction, bool mustBeEmpty) const {
  return FirstSlotWhere(
      [&](int index) { return RestrictionOf(index) == restriction && (!mustBeEmpty || IsEmpty(index)); });
}

std::vector<int> Inventory::GetAllIndexesWithRestriction(SlotKind restriction, bool includeNoRestriction) const {
  return SlotsWhere([&](int index) {
    return RestrictionOf(index) == restriction || (includeNoRestriction && !RestrictionOf(index));
  });
}

std::vector<ItemStack> Inventory::GetRestrictionSlots() const {
  std::vector<ItemStack> equipped;
  for (const int index : SlotsWhere([&](int slot) { return RestrictionOf(slot) && !IsEmpty(slot); })) {
    equipped.push_back(Get(index));
  }
  return equipped;
}

bool Inventory::StackCanFit(ItemStack& stack) const {
  if (!initialized || !stack.Definition()) return false;
  // A size of 0 counts as one, as in DoAdd. The caller's own stack is altered.
  if (stack.stackSize == 0) stack.stackSize = 1;
  return HasAnyOpenSlot(stack.Definition()->restriction) ||
         Rehearse([&](Inventory& copy) { return copy.DoAdd(stack) == 0; });
}

// Runs the changes on a temporary copy and keeps only the verdict. `initialized` is copied so that
// the Do methods act; the owner is not, so a rehearsal cannot include DoDiscard, which reads it.
bool Inventory::Rehearse(const std::function<bool(Inventory&)>& changes) const {
  const auto copy = MakeComponent<Inventory>();
  copy->Content = Content;
  copy->Restrictions = Restrictions;
  copy->initialized = initialized;
  return changes(*copy);
}

// An object can carry several network behaviours, so CmdRequestMove needs this index beside the
// network id to find the right inventory.
int Inventory::BehaviourIndex() const {
  const auto& behaviours = NetworkPipeline::GetNetworkBehaviours(*this);
  const auto found = std::ranges::find_if(behaviours, [this](const auto& other) { return other.Get() == this; });
  return found != behaviours.end() ? static_cast<int>(found - behaviours.begin()) : 0;
}

// Changes

int Inventory::DoAdd(ItemStack item, bool tryToMerge) {
  if (!initialized) {
    Debug::LogWarning(Logger(), "Cannot Add to an uninitialized inventory.");
    return kNothing;
  }
  const ItemDefinitionPtr definition = item.Definition();
  if (!definition) return kNothing;

  int remaining = item.stackSize == 0 ? 1 : item.stackSize;
  if (tryToMerge) remaining = MergeIntoStacks(definition, remaining);
  // With a limit of 99 and three free slots, 250 is stored as 99, 99 and 52. With only two free
  // the loop stops and 52 is returned.
  while (remaining > 0) {
    const int index = GetValidNullIndex(definition->restriction);
    if (index == kNothing) break;
    const int rest = GetMergeRemainder(remaining, 0, StackLimit(*definition));
    Slot(index) = ItemStack(item.item, std::exchange(remaining, rest) - rest);
    OnItemAdded(Get(index));
    Broadcast(index, true);
  }
  return remaining;
}

int Inventory::MergeIntoStacks(const ItemDefinitionPtr& definition, int remaining) {
  // Ends because each round either fills a stack, which then no longer qualifies, or uses up
  // `remaining`.
  while (remaining > 0) {
    const int index = GetIndexOfItemNotFull(definition->DbKey());
    if (index == kNothing) break;
    const int rest = GetMergeRemainder(remaining, Slot(index)->stackSize, definition->maxStackSize);
    const int added = std::exchange(remaining, rest) - rest;
    Slot(index)->stackSize += added;
    ChangedIfHeadless(index);
    OnItemAdded(ItemStack::Of(definition, added));
    Broadcast(index, true);
  }
  return remaining;
}

// Gives 0 after a full move or a swap, the amount that stayed behind, or -1 for a refusal.
int Inventory::DoMove(Inventory& origin, Inventory& goal, int fromIndex, int toIndex) {
  if (!initialized || (&origin == &goal && fromIndex == toIndex)) return kNothing;
  const ItemDefinitionPtr moved = origin.Get(fromIndex).Definition();
  if (!moved) return kNothing;
  const ItemDefinitionPtr there = goal.Get(toIndex).Definition();
  auto& from = origin.Slot(fromIndex);
  auto& to = goal.Slot(toIndex);

  int leftBehind = 0;
  if (there == moved) {
    leftBehind = GetMergeRemainder(from->stackSize, to->stackSize, there->maxStackSize);
    // When everything fits, `from` is left with a stack of 0, which the broadcast below turns into
    // an empty slot.
    to->stackSize += std::exchange(from->stackSize, leftBehind) - leftBehind;
  } else if (!goal.Accepts(toIndex, *moved)) {
    // An empty goal reports the whole stack as left behind, an occupied one reports a refusal.
    return there ? kNothing : from->stackSize;
  } else if (there && !origin.Accepts(fromIndex, *there)) {
    return kNothing;
  } else {
    // Covers an empty goal as well: the origin then receives the emptiness.
    std::swap(from, to);
  }
  goal.Broadcast(toIndex, false);
  origin.Broadcast(fromIndex, false);
  return leftBehind;
}

int Inventory::DoErase(int index) {
  if (!initialized) return kNothing;
  // Emptied before the events, so listeners already find the slot without its stack.
  const auto removed = std::exchange(Slot(index), std::nullopt);
  OnChanged(index);
  if (removed) OnItemRemoved(*removed);
  Broadcast(index, false);
  return 0;
}

int Inventory::DoTake(const ItemDefinition& itemDefinition, int amountToRemove) {
  if (!initialized) return kNothing;
  // The list stays valid while stacks are taken, because an emptied slot keeps its place. Asking
  // for 10 with stacks of 4 and 3 returns 3.
  for (const int index : GetAllIndexOfItem(itemDefinition.DbKey())) {
    if (amountToRemove <= 0) break;
    const int taken = std::min(amountToRemove, Get(index).stackSize);
    DoTake(index, taken);
    amountToRemove -= taken;
  }
  return amountToRemove;
}

int Inventory::DoTake(int inventoryIndex, int amountToRemove) {
  if (!initialized || IsEmpty(inventoryIndex)) return kNothing;
  const ItemStack held = Get(inventoryIndex);
  // All or nothing: asking for 5 out of 3 takes none and returns 5.
  if (amountToRemove > held.stackSize) return amountToRemove;
  if (amountToRemove == held.stackSize) return DoErase(inventoryIndex);
  Slot(inventoryIndex)->stackSize -= amountToRemove;
  OnChanged(inventoryIndex);
  OnItemRemoved(ItemStack::Of(held.Definition(), amountToRemove));
  Broadcast(inventoryIndex, false);
  return 0;
}

Ref<RuntimeItemProxy> Inventory::DoDiscard(int index) {
  if (!initialized || IsEmpty(index)) return nullptr;
  const ItemStack dropped = Get(index);
  const Ref<RuntimeItemProxy> worldItem = CorvaneInventory::SpawnWorldItem(
      dropped.Definition(), InventoryOwner->MyTransform->Position(), dropped.stackSize);
  // What did not reach the world stays in its slot.
  if (!worldItem) return nullptr;
  Slot(index).reset();
  ChangedIfHeadless(index);
  OnItemRemoved(dropped);
  Broadcast(index, true);
  return worldItem;
}

bool Inventory::DoSplit(int index) {
  if (!initialized || Get(index).stackSize < 2) return false;
  const ItemStack whole = Get(index);
  if (!HasAnyOpenSlot(whole.Definition()->restriction)) {
    Debug::LogError(Logger(), "Inventory has no space to split stack");
    return false;
  }
  const int half = whole.stackSize / 2;
  // Merging is off, or the half could go straight back onto the stack it came from. A stack of 7
  // places 3 here and keeps 4 below, plus whatever found no room.
  const int unplaced = DoAdd(ItemStack::Of(whole.Definition(), half), false);
  if (unplaced == kNothing) return false;
  RpcRemoteUpdateSlot(index, whole.Definition()->DbKey(), whole.stackSize - half + unplaced, false);
  return true;
}

bool Inventory::DoUse(int index) {
  const auto usable = initialized ? std::dynamic_pointer_cast<IUseableDataEntity>(Get(index).Definition()) : nullptr;
  if (!usable) return false;
  // What a use costs is left to UseBegin; the stack is not reduced here.
  usable->UseBegin(InventoryOwner);
  ChangedIfHeadless(index);
  return true;
}

void Inventory::DoUpgrade(int index) {
  if (!initialized) return;
  const ItemStack stack = Get(index);
  if (!stack.Definition()) {
    return Debug::LogWarning(Logger(), fmt::format("Cannot upgrade a null item on index {}", index));
  }
  stack.item->AddLevel(1);
  Debug::Log(Logger(),
             fmt::format("Upgraded {} to level {}", stack.Definition()->title, stack.item->GetCurrentLevel()));
}

// Requests and broadcasts

void Inventory::CmdRequestMove(uint32_t originObjNetId, uint32_t goalObjNetId, int fromSlotIndex, int toSlotIndex,
                               int originBehaviorIndex, int goalBehaviorIndex) {
  if (!initialized) return;
  DoMove(*NetworkPipeline::GetNetworkBehaviour(originObjNetId, originBehaviorIndex).As<Inventory>(),
         *NetworkPipeline::GetNetworkBehaviour(goalObjNetId, goalBehaviorIndex).As<Inventory>(), fromSlotIndex,
         toSlotIndex);
}

void Inventory::CmdRefreshAllFromServer() {
  // Sent without the flag, so receivers update their slots without reporting items as added or
  // removed.
  for (int index = 0; initialized && index < std::ssize(Content); ++index) Broadcast(index, false);
}

void Inventory::CmdRequestUse(int index) {
  if (const ItemDefinitionPtr definition = Get(index).Definition(); definition && Contains(*definition, 1))
    DoUse(index);
}

void Inventory::Broadcast(int index, bool flagAddRemove) {
  // Reads the slot as it is now, so callers must change it first.
  RpcRemoteUpdateSlot(index, KeyAt(index), Get(index).stackSize, flagAddRemove);
}

void Inventory::RpcRemoteUpdateSlot(int index, int itemDbKey, int amount, bool flagAddRemove) {
  const ItemStack old = Get(index);
  // The server has reported the change where it made it.
  const bool reports = flagAddRemove && !isServer;
  if (itemDbKey == kNothing || amount == 0) {
    if (reports && old.Definition()) OnItemRemoved(old);
    Slot(index).reset();
  } else {
    Slot(index) = ItemStack::Of(DataLab::Get<ItemDefinition>(itemDbKey), amount);
    if (!old.Definition()) {
      // Needs no check for the server: DoAdd and MergeIntoStacks fill the slot before they
      // broadcast, so there `old` has a definition.
      if (flagAddRemove) OnItemAdded(Get(index));
    } else if (reports) {
      // Going from 3 to 8 reports 5 added, and from 8 to 3 reports 5 removed.
      const int gain = amount - old.stackSize;
      (gain >= 0 ? OnItemAdded : OnItemRemoved)(ItemStack::Of(old.Definition(), std::abs(gain)));
    }
  }
  OnChanged(index);
}

void Inventory::ChangedIfHeadless(int index) {
  if (CorvaneInventory::Get().headless) OnChanged(index);
}
