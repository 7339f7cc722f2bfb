#pragma once

#include <memory>

#include "combat/passives/passive.h"
#include "platform/scene/component.h"

class ItemState;
struct RarityAffixPreset;

/// The passive of a piece of gear.
class IEquipmentPassive : public virtual IPassive {
 public:
  /// Hands it the owned item and the affixes of the item's rarity.
  virtual void Load(std::shared_ptr<ItemState> item, const RarityAffixPreset& preset) = 0;
};

/// Stands in for the passive of gear that does nothing in battle.
class NullPassiveEquipment : public Component, public IEquipmentPassive {
 public:
  Task<> Initialize(Ref<CharacterActor> actor) override;
  void Load(std::shared_ptr<ItemState>, const RarityAffixPreset&) override {}
};
