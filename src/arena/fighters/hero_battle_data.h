#pragma once

#include <memory>
#include <vector>

#include "arena/fighters/agent_factory.h"
#include "domain/records/user_models.h"

class ItemState;

/// The stored record of a player or a bot, made fit to fight with: what this version's tables lack is left out of it,
/// and the default hero stands in for one that they lack.
class HeroBattleData : public IAgentParam {
 public:
  explicit HeroBattleData(UserModels models);

  const UserHeroModels& Hero() const { return Models.Hero; }
  const UserInventoryModels& Inventories() const { return Models.Inventory; }

  /// Without equipment, the starter weapon alone.
  std::vector<std::shared_ptr<ItemState>> EquippedItems() const;
  /// The first weapon among them, or the starter weapon.
  std::shared_ptr<ItemState> Weapon() const;

  UserModels Models;
};
