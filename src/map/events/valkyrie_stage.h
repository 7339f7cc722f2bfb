#pragma once

#include "combat/valkyrie/valkyrie_service_interface.h"
#include "map/events/event_stage.h"

using PickValkyrieBoonDelegate = std::function<void(const ValkyrieBoonConfig&, ItemRarity)>;

/// The argument of "PopupValkyrieEventStage".
struct PopupValkyrieDataSource {
  std::vector<ValkyrieBoonConfig> boons;
  ItemRarity rarity{};
  PickValkyrieBoonDelegate onPick;
};

/// Draws the valkyrie's offers, and keeps the blessings that the run has taken, one record for each id and rarity.
class ValkyrieService : public Component, public IValkyrieService {
 public:
  /// Fewer than `count` when no more are left.
  std::vector<ValkyrieBoonConfig> Roll(int count, ItemRarity& rarity) override;
  Task<Ref<BaseValkyrie>> PickValkyrie(ValkyrieBoonConfig config, ItemRarity rarity, Ref<GameActor> agent) override;
  /// With nothing left to offer, it answers -1 at once.
  Task<> ShowPopup(Ref<GameActor> gameActor, std::function<void(int)> acceptConstract) override;
  std::vector<BoonViewItemData> GetCurrentValkyries() const override;
  std::vector<ValkyrieRuntime> GetValkyrieRuntimes() const override;
  /// The blessings that the hero holds go on writing to their records.
  void SetRuntimes(std::vector<ValkyrieRuntime> list) override;

  void Inject(Scope& scope) override;

 private:
  void OnPickValkyrie(const ValkyrieBoonConfig& config, ItemRarity rarity);
  /// Added if there is none.
  std::shared_ptr<ValkyrieRuntime> RecordOf(int id, ItemRarity rarity);

  Ref<Scope> resolver;
  std::vector<std::shared_ptr<ValkyrieRuntime>> valkyrieRuntime;
  Ref<GameActor> actor;
  std::function<void(int)> callbackfinish;
};

/// The valkyrie, who lets the hero pick one of a few blessings.
class ValkyrieGameEventStage : public BaseEventStage {
 public:
  Task<> Attach(Ref<IAgent> agent) override;
  void Inject(Scope& scope) override;

 private:
  void OnAcceptConstract(int id);

  Ref<IValkyrieService> _valkyrie;
};
