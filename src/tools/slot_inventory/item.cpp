/*
 * Gives each item stats and perks of its own beside its definition, and draws stacks from loot
 * tables. Attribute changes look up the item's own attribute object, change or replace it, and
 * then raise OnAttributeUpdated. An attribute that the item lacks is not created: the call leaves
 * the item as it was.
 */
#include "tools/slot_inventory/item.h"

#include <algorithm>
#include <cmath>

#include "config/equipment/base_equipment.h"
#include "platform/math/random.h"
#include "platform/math/scalar.h"

REGISTER_TYPE(LootTable)

Item::Item(ItemDefinitionPtr definition, Attributes attributes, Perks perks)
    : itemDefinition(std::move(definition)), attributes(std::move(attributes)), perks(std::move(perks)) {}

Item::Item(ItemDefinitionPtr definition) : itemDefinition(std::move(definition)) {
  // The cast gives null for other kinds of item and for a null definition, so their perks stay
  // empty.
  if (const auto* equipment = dynamic_cast<const BaseEquipment*>(itemDefinition.get())) perks = equipment->GetPerks();
}

bool Item::AddPerkLevel(int addend) {
  if (perks.empty() || !perks.front()) return false;
  // Only the first perk rises, and no event tells of it.
  perks.front()->level += addend;
  return true;
}

bool Item::AddAttributeLevel(int addend) {
  const auto attack = Find(AttributeType::Attack);
  if (!attack) return false;
  attack->SetBase(attack->Base() + static_cast<float>(addend));
  OnAttributeUpdated(*attack);
  return true;
}

// Puts the new object in the old one's place, so a pointer to the old one no longer follows this
// item. The argument must not be null.
void Item::UpdateAttribute(std::shared_ptr<AttributeRuntime> attribute) {
  const auto old = Find(attribute->Type);
  if (!old) return;
  *std::ranges::find(attributes, old) = attribute;
  OnAttributeUpdated(*attribute);
}

void Item::UpdateAttribute(AttributeType type, int value) {
  const auto attribute = Find(type);
  if (!attribute) return;
  attribute->SetBase(static_cast<float>(value));
  OnAttributeUpdated(*attribute);
}

int Item::GetItemDefinitionId() const { return itemDefinition ? itemDefinition->DbKey() : -1; }

int Item::GetCurrentLevel() const {
  const auto level = Find(AttributeType::Level);
  if (!level) return 0;
  // Infinity has no int value, so either sign of it gives the smallest int.
  return std::isinf(level->Base()) ? std::numeric_limits<int>::min() : Math::ToInt(level->Base());
}

std::shared_ptr<AttributeRuntime> Item::Find(AttributeType type) const {
  // Entries may be null and are skipped; of two with the same type the first counts.
  const auto found = std::ranges::find_if(attributes, [&](const auto& each) { return each && each->Type == type; });
  return found != attributes.end() ? *found : nullptr;
}

std::string LootItem::ToString() const {
  return fmt::format("LootItem {{ Item = {}, Amount = {} }}", Item ? Item->title : "", Amount);
}

ItemStack LootTable::GetLoot() const {
  const LootItem& loot = Random::Pick(Items);
  return ItemStack::Of(loot.Item.Get(), loot.Amount);
}
