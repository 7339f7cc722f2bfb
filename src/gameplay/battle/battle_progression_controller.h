#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"

class BattleData;
class BattleManager;
class IValkyrieService;
class UnitManager;

/// Takes a snapshot of a campaign run at each exit, and stores it so that a run that is interrupted can go on.
class BattleProgressionController : public Component {
 public:
  /// Copies the run into its snapshot.
  void SetProgress();
  /// Stores the snapshot as it was last taken, unless the run is over. Unless forced, not for the starting room, a run
  /// that is decided or one that was itself resumed. Whoever forces it has just taken one.
  void SaveGame(bool forceSave);
  void SetReRollBoonCount();

  void Inject(Scope& scope) override;
  void OnStart() override;
  void OnAppFocus(bool focused) override;
  void OnAppPause(bool paused) override;
  void OnAppQuit() override { SaveOnInterruption(); }

 private:
  /// Whether the run has been won, lost or left, after which no snapshot is stored.
  bool IsDecided() const;
  void SaveOnInterruption();
  bool IsToBeSaved(bool force) const;
  void OnNextMap();
  void OnRerollBoon(int64_t seed);
  void OnRollBoon(int64_t seed);

  Ref<BattleData> battleData;
  Ref<BattleManager> battleManager;
  Ref<UnitManager> unitManager;
  Ref<IValkyrieService> _valkyrie;
  FIELDS(BattleProgressionController)
};
