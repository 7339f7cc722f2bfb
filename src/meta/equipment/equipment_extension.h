#pragma once

#include <memory>
#include <vector>

class ItemState;
struct UserEquipmentModels;

namespace EquipmentExtension {

/// The gear of another player's profile, for show and for the arena. A profile without any has the starting weapon.
std::vector<std::shared_ptr<ItemState>> ToItemStates(const std::vector<UserEquipmentModels>& profile);

}  // namespace EquipmentExtension
