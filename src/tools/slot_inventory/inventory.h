#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "foundation/networking/network_behaviour.h"
#include "tools/slot_inventory/item.h"

class Inventory;
class InventoryState;
class RuntimeItemProxy;

/// The kind of a slot; none for one that takes anything.
using SlotKind = EntityRef<SlotRestriction>;

/// The slots that an inventory has.
class InventoryConfig : public DataEntity {
 public:
  static constexpr size_t kDefaultSlots = 10;

  void Reset() override;

  std::vector<SlotKind> SlotRestrictions = std::vector<SlotKind>(kDefaultSlots);
  FIELDS(InventoryConfig, SlotRestrictions)
};

/// Whatever owns an inventory, such as a player's avatar.
class IUseInventory {
 public:
  virtual ~IUseInventory() = default;

  Ref<::Inventory> Inventory;
  Ref<Transform> MyTransform;
};

/// An ordered list of slots, each with at most one stack. Events are raised in the middle of the operation that causes
/// them. An operation that counts items answers -1 when it is refused, or before the inventory is initialised.
class Inventory : public NetworkBehaviour {
 public:
  virtual void Initialize(Ref<IUseInventory> owner, bool resetContent, std::shared_ptr<InventoryConfig> config = {},
                          bool silent = false);
  virtual void Initialize(Ref<IUseInventory> owner, const InventoryState& state);
  virtual InventoryState ToState() const;

  bool IsInitialized() const { return initialized; }
  int MaxSlots() const { return m_maxSlots; }
  /// Only grows. The new slots take anything.
  void SetMaxSlots(int count);
  SlotKind RestrictionOf(int index) const;

  /// An empty slot gives a stack of size 0 without a definition.
  virtual ItemStack Get(int index) const;
  /// Compares titles, not keys.
  virtual bool Contains(const ItemDefinition& itemDefinition, int amount) const;
  virtual int GetItemCount(int itemDbKey) const;
  virtual int DoCount(int itemDbKey) const { return initialized ? GetItemCount(itemDbKey) : -1; }
  virtual int GetCountOfItem(int itemDbKey) const { return DoCount(itemDbKey); }
  virtual int GetCountOfItem(const ItemDefinition& definition) const { return GetItemCount(definition.DbKey()); }
  virtual int GetEmptySlotCount() const;
  virtual int GetIndexOfItem(int itemDbKey, int startIndex = 0) const;
  virtual std::vector<int> GetAllIndexOfItem(int itemDbKey) const;
  virtual int GetIndexOfItemNotFull(int itemDbKey, int startIndex = 0) const;
  /// The part of `fromSize` that does not fit on top of `destinationSize`.
  virtual int GetMergeRemainder(int fromSize, int destinationSize, int maxSize) const;
  /// The first empty slot that takes items of this kind.
  virtual int GetValidNullIndex(SlotKind restriction) const;
  virtual bool HasAnyOpenSlot(SlotKind restriction) const { return GetValidNullIndex(restriction) != -1; }
  int GetFirstEmptySlot(bool includeRestrictionSlots) const;
  virtual std::vector<int> GetAllSlotIndexOfType(SlotKind restriction) const;
  virtual int GetFirstSlotIndexOfType(SlotKind restriction, bool mustBeEmpty) const;
  virtual std::vector<int> GetAllIndexesWithRestriction(SlotKind restriction, bool includeNoRestriction) const;
  /// The equipped stacks: those in restricted slots.
  std::vector<ItemStack> GetRestrictionSlots() const;
  /// One free slot counts as enough. A size of 0 becomes 1.
  virtual bool StackCanFit(ItemStack& stack) const;
  /// Tries changes on a copy that nobody hears, and gives their verdict.
  bool Rehearse(const std::function<bool(Inventory&)>& changes) const;

  /// Tells nobody.
  virtual void Set(int index, std::optional<ItemStack> item) { Slot(index) = std::move(item); }
  /// Gives the amount that did not fit. A size of 0 counts as 1.
  virtual int DoAdd(ItemStack item, bool tryToMerge = true);
  /// Moves, swaps or merges. Gives the amount left behind.
  virtual int DoMove(Inventory& origin, Inventory& goal, int fromIndex, int toIndex);
  virtual int DoErase(int index);
  /// Gives the amount that was not taken.
  virtual int DoTake(const ItemDefinition& itemDefinition, int amountToRemove);
  virtual int DoTake(int inventoryIndex, int amountToRemove);
  /// Drops the stack into the world at the owner's feet.
  virtual Ref<RuntimeItemProxy> DoDiscard(int index);
  virtual bool DoSplit(int index);
  virtual bool DoUse(int index);
  void DoUpgrade(int index);

  // Requests to whoever has authority, which here runs them at once.
  virtual void CmdRequestMove(uint32_t originObjNetId, uint32_t goalObjNetId, int fromSlotIndex, int toSlotIndex,
                              int originBehaviorIndex, int goalBehaviorIndex);
  virtual void CmdRefreshSlotFromServer(int index) { Broadcast(index, false); }
  virtual void CmdRefreshAllFromServer();
  virtual void CmdRequestSplit(int index) { DoSplit(index); }
  virtual void CmdRequestDrop(int index) { DoDiscard(index); }
  virtual void CmdRequestUse(int index);
  /// Ends every change: it builds the slot anew from its definition, so an item's own stats do not carry over.
  virtual void RpcRemoteUpdateSlot(int index, int itemDbKey, int amount, bool flagAddRemove);
  /// Its place among the networked components of its object, which requests name it by.
  int BehaviourIndex() const;

  void OnStopClient() override;
  void OnStopServer() override { OnStopClient(); }
  void OnDestroy() override { OnDestroyed(*this); }

  Ref<IUseInventory> InventoryOwner;
  EntityRef<InventoryConfig> Configuration;
  std::vector<std::optional<ItemStack>> Content;
  std::vector<SlotKind> Restrictions;

  Event<int> OnChanged;
  /// The stacks carry the amount that came or went.
  Event<ItemStack> OnItemAdded;
  Event<ItemStack> OnItemRemoved;
  Event<Inventory&> OnDestroyed;
  Event<> OnInitialized;

 private:
  using SlotTest = std::function<bool(int index)>;

  std::optional<ItemStack>& Slot(int index) { return Content.at(static_cast<size_t>(index)); }
  bool IsEmpty(int index) const { return !Content.at(static_cast<size_t>(index)); }
  int KeyAt(int index) const;
  bool Accepts(int index, const ItemDefinition& definition) const;
  std::vector<int> SlotsWhere(const SlotTest& test) const;
  int FirstSlotWhere(const SlotTest& test, int startIndex = 0) const;
  int MergeIntoStacks(const ItemDefinitionPtr& definition, int remaining);
  void Broadcast(int index, bool flagAddRemove);
  void ChangedIfHeadless(int index);

  int m_maxSlots = 0;
  bool initialized = false;
  FIELDS(Inventory, Named("m_configuration", Configuration))
};
