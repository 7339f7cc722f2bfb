#pragma once

#include <functional>
#include <vector>

#include "combat/boons/boon_view.h"
#include "config/stage_events/stage_event_table.h"
#include "domain/run/game_progress.h"
#include "platform/core/task.h"

class BaseValkyrie;
class GameActor;

/// Offers the valkyrie's blessings, and keeps those that the run has taken. It is in the battle's scope.
class IValkyrieService {
 public:
  virtual ~IValkyrieService() = default;

  /// An offer, all of one rarity.
  virtual std::vector<ValkyrieBoonConfig> Roll(int count, ItemRarity& rarity) = 0;
  /// Gives the blessing, or stacks it.
  virtual Task<Ref<BaseValkyrie>> PickValkyrie(ValkyrieBoonConfig config, ItemRarity rarity, Ref<GameActor> agent) = 0;
  virtual Task<> ShowPopup(Ref<GameActor> gameActor, std::function<void(int)> acceptConstract) = 0;
  /// As rows for the hero's list of boons.
  virtual std::vector<BoonViewItemData> GetCurrentValkyries() const = 0;
  virtual std::vector<ValkyrieRuntime> GetValkyrieRuntimes() const = 0;
  virtual void SetRuntimes(std::vector<ValkyrieRuntime> list) = 0;
};
