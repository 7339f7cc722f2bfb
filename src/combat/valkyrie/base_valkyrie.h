#pragma once

#include <memory>

#include "combat/passives/gameplay_passive.h"
#include "config/equipment/passive_preset_table.h"

struct ValkyrieRuntime;

/// A valkyrie's blessing, which stays on the hero for the rest of the run. The same blessing at the same rarity stacks.
class BaseValkyrie : public BaseGameplayPassive {
 public:
  /// Takes the numbers of its rarity, and runs `OnLoadSuccess`.
  void SetData(PassiveRarityConfig config);
  /// Where the saved run records it.
  void SetRuntime(std::shared_ptr<ValkyrieRuntime> record) { runtime = std::move(record); }

  const PassiveRarityConfig& Config() const { return _config; }
  float GetValue(std::string_view key) const override { return _config.GetValue(key); }

 protected:
  std::shared_ptr<ValkyrieRuntime> runtime;

 private:
  PassiveRarityConfig _config;
};

namespace ValkyrieExtensions {

/// Gives the target the blessing, or another stack of the one that it has under that name and rarity.
Task<Ref<BaseValkyrie>> GrantValkyrie(std::shared_ptr<ValkyrieRuntime> runtime, Ref<Character> target,
                                      Ref<Scope> resolver);
/// Gives it one that has no key and no record, and so neither stacks nor is saved.
Task<Ref<IPassive>> AttachValkyrie(int id, ItemRarity rarity, Ref<Character> target, Ref<Scope> resolver);

}  // namespace ValkyrieExtensions
