#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "combat/attributes/attribute_runtime.h"
#include "config/equipment/perk.h"
#include "foundation/inventory/item_definition.h"
#include "platform/core/event.h"

class IUseInventory;

using ItemDefinitionPtr = std::shared_ptr<ItemDefinition>;

/// Something that a hotbar slot can trigger.
class IUseableDataEntity {
 public:
  virtual ~IUseableDataEntity() = default;

  virtual int GetDbKey() const = 0;
  virtual std::string Title() const = 0;
  virtual void UseBegin(Ref<IUseInventory> user) = 0;
  virtual void UseFinish(Ref<IUseInventory> user) = 0;
  virtual void UseCancel(Ref<IUseInventory> user) = 0;

  std::string Icon;
  float UseCooldownTime = 0;  // seconds
};

/// An item that does something when it is used. What, is up to each kind.
class UseableItemDefinition : public ItemDefinition, public IUseableDataEntity {
 public:
  using IUseableDataEntity::Icon;
  int GetDbKey() const override { return DbKey(); }
  std::string Title() const override { return ItemDefinition::Title(); }

 private:
  FIELDS(UseableItemDefinition, Named("m_useCooldown", UseCooldownTime), Icon)
};

/// One item at run time: its definition, and the stats and perks that it has of its own.
class Item {
 public:
  using Attributes = std::vector<std::shared_ptr<AttributeRuntime>>;
  using Perks = std::vector<std::optional<PerkRuntime>>;

  Item(ItemDefinitionPtr definition, Attributes attributes, Perks perks);
  /// Equipment starts with its perks at level 1.
  explicit Item(ItemDefinitionPtr definition);
  virtual ~Item() = default;

  // Each is false when there is nothing to raise.
  virtual bool AddPerkLevel(int addend);
  virtual bool AddAttributeLevel(int addend);
  /// Raises the attack, or failing that the first perk.
  virtual bool AddLevel(int addend) { return AddAttributeLevel(addend) || AddPerkLevel(addend); }
  virtual void UpdateAttribute(std::shared_ptr<AttributeRuntime> attribute);
  virtual void UpdateAttribute(AttributeType type, int value);
  virtual int GetItemDefinitionId() const;
  virtual int GetCurrentLevel() const;

  ItemDefinitionPtr itemDefinition;
  Attributes attributes;
  Perks perks;
  Event<AttributeRuntime&> OnAttributeUpdated;

 private:
  std::shared_ptr<AttributeRuntime> Find(AttributeType type) const;
};

/// So many of one item.
struct ItemStack {
  ItemStack() = default;
  ItemStack(std::shared_ptr<Item> item, int stackSize = 1) : item(std::move(item)), stackSize(stackSize) {}
  /// A stack of a new item.
  static ItemStack Of(ItemDefinitionPtr definition, int stackSize) {
    return {std::make_shared<Item>(std::move(definition)), stackSize};
  }

  /// Null for an empty slot's placeholder.
  ItemDefinitionPtr Definition() const { return item ? item->itemDefinition : nullptr; }
  int GetTotalValue() const { return Definition() ? Definition()->value * stackSize : 0; }
  void SetStackSize(int amount) { stackSize = amount; }
  void Reset() { *this = {}; }

  std::shared_ptr<Item> item;
  int stackSize = 0;
};

/// One line of a loot table.
struct LootItem {
  std::string ToString() const;
  bool operator==(const LootItem&) const = default;

  EntityRef<ItemDefinition> Item;
  int Amount = 1;
  FIELDS(LootItem, Item, Amount)
};

/// Stacks of which one is drawn, each as likely as the next.
class LootTable : public DataEntity {
 public:
  /// Throws for an empty table.
  ItemStack GetLoot() const;

  std::vector<LootItem> Items;
  FIELDS(LootTable, Items)
};
